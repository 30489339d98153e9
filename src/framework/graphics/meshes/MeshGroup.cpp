/*
 * Gathers primitives into shared vertex and index lists that are drawn in one call. Record hands
 * out spans that locate a primitive's indexes; Remove only marks those indexes, and CloseGaps
 * later packs the lists and corrects the remaining spans. Draw closes the gaps first, so that no
 * mark reaches the driver.
 */
#include "framework/graphics/meshes/MeshGroup.h"

#include <algorithm>

#include "engine/render/Draw.h"

namespace {

constexpr int REMOVED = -1;  // in place of an index

}  // namespace

void MeshGroup::Reset() {
  vertices_.clear();
  texturePoints_.clear();
  colors_.clear();
  indices_.clear();
  // Records share these spans. Without this, a later delete would write into indexes that are gone
  // or belong to other primitives.
  for (const std::shared_ptr<Span>& span : recorded_) span->group = nullptr;
  recorded_.clear();
  hasRemovals_ = false;
}

void MeshGroup::Add(const Primitive& primitive, float depth, float depthScale) {
  // Taken before the vertices are added: with 8 present, a triangle 0, 1, 2 is stored as 8, 9, 10.
  const int first = GetVertexCount();
  for (const engine::Vec3& vertex : primitive.vertices) {
    vertices_.push_back({vertex.x, vertex.y, depth + vertex.z * depthScale});
  }
  texturePoints_.insert(texturePoints_.end(), primitive.texturePoints.begin(), primitive.texturePoints.end());
  colors_.insert(colors_.end(), primitive.colors.begin(), primitive.colors.end());
  for (const int index : primitive.indices) indices_.push_back(first + index);
}

std::shared_ptr<MeshGroup::Span> MeshGroup::Record(int indexCount) {
  return recorded_.emplace_back(std::make_shared<Span>(Span{this, GetIndexCount() - indexCount, indexCount}));
}

void MeshGroup::Remove(Span& span) {
  // The list keeps its length here, so that the positions in other spans still hold.
  std::fill_n(indices_.begin() + span.first, span.count, REMOVED);
  span.group = nullptr;
  hasRemovals_ = true;
}

void MeshGroup::CloseGaps() {
  if (!hasRemovals_) return;
  // Removed spans must go first: the walk below waits for each span's start in turn and would move
  // a removed one as well.
  std::erase_if(recorded_, [](const std::shared_ptr<Span>& span) { return !span->group; });

  // Vertices that are still in use move down.
  std::vector<int> place(vertices_.size(), REMOVED);
  // Marks each vertex that some index still uses; the next loop replaces the mark with its new
  // place.
  for (const int index : indices_) {
    if (index != REMOVED) place[index] = 0;
  }
  std::size_t kept = 0;
  for (std::size_t i = 0; i < place.size(); ++i) {
    if (place[i] == REMOVED) continue;
    vertices_[kept] = vertices_[i];
    texturePoints_[kept] = texturePoints_[i];
    if (!colors_.empty()) colors_[kept] = colors_[i];
    place[i] = static_cast<int>(kept++);
  }
  vertices_.resize(kept);
  texturePoints_.resize(kept);
  if (!colors_.empty()) colors_.resize(kept);

  // So do the indexes, and with them what is recorded: it lies in the same order.
  auto span = recorded_.begin();
  int keptIndices = 0;
  for (int i = 0; i < GetIndexCount(); ++i) {
    // Has to come before the index is moved. If the first 6 indexes were removed, the span that
    // began at 6 is met with keptIndices 0 and now begins at 0.
    if (span != recorded_.end() && (*span)->first == i) (*span++)->first = keptIndices;
    if (indices_[i] != REMOVED) indices_[keptIndices++] = place[indices_[i]];
  }
  indices_.resize(keptIndices);
  hasRemovals_ = false;
}

void MeshGroup::Draw(const engine::Mat4& transform) {
  CloseGaps();
  engine::DrawTriangles(vertices_, texturePoints_, colors_, indices_, transform);
}
