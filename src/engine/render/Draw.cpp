/*
 * Turns immediate drawing calls into batch vertices. Begin sets how many corners a primitive
 * takes, Vertex stamps each corner with the colour and texture point set last, and the corner that
 * completes a primitive sends it to AddToBatch. DrawTriangles skips this collecting and passes a
 * whole mesh at once. Both transform positions here on the CPU, so a changed matrix needs no new
 * batch.
 */
#include "engine/render/Draw.h"

#include <algorithm>
#include <array>

#include "engine/render/DrawState.h"

namespace engine {
namespace {

/// The primitive that is being collected.
struct Corners {
  int needed = 4, count = 0;
  Color color;
  Vec2 texturePoint;
  std::array<BatchVertex, 4> vertices;
};
Corners corners;

}  // namespace

void PushMatrix() { CurrentDrawState().matrix.Push(); }

void PopMatrix() { CurrentDrawState().matrix.Pop(); }

void LoadPixelMatrix() {
  const RenderTexture* target = CurrentTarget();
  // Without a target there is no size to map, so the matrix stays as it is.
  if (!target) return;
  // Slightly deeper than the nominal range, so that boxes on the very ends are drawn.
  constexpr float NEAR = 2, FAR = -101;
  CurrentDrawState().matrix.Top() =
      Mat4::Orthographic(0, static_cast<float>(target->Width()), 0, static_cast<float>(target->Height()), NEAR, FAR);
}

void Begin(Primitive primitive) {
  constexpr int CORNERS[] = {2, 3, 4};
  corners.needed = CORNERS[static_cast<int>(primitive)];
  corners.count = 0;
}

void SetColor(Color color) { corners.color = color; }

void TexCoord(float u, float v) { corners.texturePoint = {u, v}; }

void Vertex(float x, float y, float z) {
  DrawState& state = CurrentDrawState();
  BatchVertex& vertex = corners.vertices[corners.count++];
  vertex.position = state.matrix.Top() * Vec3{x, y, z};
  vertex.texturePoint = corners.texturePoint;
  vertex.color = state.vertexColor ? corners.color : Color{};
  if (corners.count < corners.needed) return;
  // Counting starts over after each complete primitive, so eight vertices after one Begin(Quads)
  // make two quads.
  corners.count = 0;
  AddToBatch(state.paint, state.source, std::span(corners.vertices).first(corners.needed));
}

// Drops the corners of an unfinished primitive: a fifth vertex of Quads draws nothing.
void End() { corners.count = 0; }

void DrawTriangles(std::span<const Vec3> vertices, std::span<const Vec2> texturePoints, std::span<const Color> colors,
                   std::span<const int> triangles, const Mat4& transform) {
  const auto fits = [&](std::size_t size) { return size == 0 || size == vertices.size(); };
  const auto isVertex = [&](int index) { return index >= 0 && static_cast<std::size_t>(index) < vertices.size(); };
  // This comes first because the loop below and CountPixels index without checks of their own.
  if (!fits(texturePoints.size()) || !fits(colors.size()) || !std::ranges::all_of(triangles, isVertex)) {
    throw ArgumentOutOfRangeException("a triangle lacks a vertex");
  }
  DrawState& state = CurrentDrawState();
  const Mat4 view = state.matrix.Top() * transform;
  // Can be reused because AddToBatch copies the vertices into the batch.
  static std::vector<BatchVertex> moved;  // keeps its memory
  moved.clear();
  for (std::size_t i = 0; i < vertices.size(); ++i) {
    moved.push_back({.position = view * vertices[i],
                     .texturePoint = texturePoints.empty() ? Vec2() : texturePoints[i],
                     .color = colors.empty() || !state.vertexColor ? Color() : colors[i]});
  }
  AddToBatch(state.paint, state.source, moved, triangles);
}

}  // namespace engine
