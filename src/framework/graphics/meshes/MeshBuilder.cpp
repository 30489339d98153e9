/*
 * Sorts the primitives of one material into layers, and within a layer into groups of limited
 * size. AddTriangles takes layer, depth and depth scale from the manager, adds to the first group
 * with room and, while recording is on, notes the new indexes. Reset empties the groups but keeps
 * them for the next frame.
 */
#include "framework/graphics/meshes/MeshBuilder.h"

#include <algorithm>

#include "framework/graphics/images/Image.h"
#include "framework/graphics/meshes/Material.h"
#include "framework/graphics/meshes/MeshManager.h"

MeshGroup& MeshBuilder::Layer::Ready() {
  while (current < groups.size() && groups[current]->IsFull()) ++current;
  if (current == groups.size()) groups.push_back(std::make_unique<MeshGroup>());
  return *groups[current];
}

int MeshBuilder::Layer::GetIndexCount() const {
  int count = 0;
  for (const auto& group : groups) count += group->GetIndexCount();
  return count;
}

MeshBuilder::MeshBuilder(MeshManager& manager, Ref<Material> material)
    : manager_(manager), material_(std::move(material)) {}

MeshBuilder::~MeshBuilder() = default;

void MeshBuilder::Reset() {
  for (Layer& layer : layers_) {
    for (const auto& group : layer.groups) group->Reset();
    layer.current = 0;
  }
  image_ = nullptr;
}

void MeshBuilder::AddTriangles(std::span<const engine::Vec3> vertices, std::span<const engine::Vec2> texturePoints,
                               std::span<const engine::Color> colors, std::span<const int> indices) {
  // The material holds its image only weakly; this reference keeps it alive until Reset.
  if (!image_) image_ = material_->GetImage();
  // Without colours the group's colour list stays empty, which means white.
  if (!HasVertexColor()) colors = {};
  MeshGroup& group = GetLayer(manager_.GetDepthLayer()).Ready();
  group.Add({vertices, texturePoints, colors, indices}, manager_.StepDepth(), manager_.DepthScale());
  // Must follow Add, as Record takes the last indexes of the group.
  if (manager_.meshRecord_) manager_.meshRecord_->Add(group.Record(static_cast<int>(indices.size())));
}

MeshBuilder::Layer& MeshBuilder::GetLayer(int number) {
  const auto layer = std::ranges::find(layers_, number, &Layer::number);
  // A deque keeps its elements in place when one is added at the end, so pointers to layers stay
  // valid.
  return layer != layers_.end() ? *layer : layers_.emplace_back(number);
}

int MeshBuilder::GetTriangleCount() const {
  int count = 0;
  for (const Layer& layer : layers_) count += layer.GetIndexCount();
  return count / 3;
}

int MeshBuilder::GetVertexCount() const {
  int count = 0;
  for (const Layer& layer : layers_) {
    for (const auto& group : layer.groups) count += group->GetVertexCount();
  }
  return count;
}

bool MeshBuilder::HasVertexColor() const { return material_->GetShader()->State().vertexColor; }
