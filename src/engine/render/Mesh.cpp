/*
 * Stores triangles in GPU buffers and draws them with the current draw state. Set checks the
 * indexes, then copies each vertex array behind the previous one into a single buffer and records
 * the layout in a vertex array object. DrawNow binds that object and adds the paint and the
 * matrix. The index count is what marks a mesh as drawable, so it is set after the buffers are
 * filled.
 */
#include "engine/render/Mesh.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/render/DrawState.h"

namespace engine {
namespace {

enum Attribute : GLuint { POSITION, TEXTURE_POINT, COLOR };  // as the program numbers them

template <class T>
std::size_t Size(std::span<const T> values, std::size_t count) {
  return std::min(values.size(), count) * sizeof(T);
}

/// Copies one array behind the others and makes it an attribute of the vertices.
template <class T>
void SetAttribute(GLuint location, std::span<const T> values, std::size_t count, std::size_t& offset) {
  if (values.empty()) return glDisableVertexAttribArray(location);
  glBufferSubData(GL_ARRAY_BUFFER, offset, Size(values, count), values.data());
  // The number of floats follows from the type: 3 for Vec3, 2 for Vec2, 4 for Color. The stride of
  // 0 means that the values are tightly packed.
  glVertexAttribPointer(location, sizeof(T) / sizeof(float), GL_FLOAT, GL_FALSE, 0,
                        reinterpret_cast<const void*>(offset));
  glEnableVertexAttribArray(location);
  offset += Size(values, count);
}

}  // namespace

void Mesh::Set(std::span<const Vec3> vertices, std::span<const Vec2> texturePoints, std::span<const Color> colors,
               std::span<const int> triangles) {
  // Emptied first, so that an early return or an exception leaves a mesh that draws nothing.
  Clear();
  if (triangles.empty()) return;
  const auto [lowest, highest] = std::ranges::minmax(triangles);
  // The highest index decides how much is copied: triangles 0 1 2 and 2 1 3 need 4 vertices,
  // however many the arrays hold.
  const std::size_t count = static_cast<std::size_t>(highest) + 1;
  const auto fits = [&](std::size_t size) { return size == 0 || size >= count; };
  if (lowest < 0 || vertices.size() < count || !fits(texturePoints.size()) || !fits(colors.size())) {
    throw ArgumentOutOfRangeException("a triangle of the mesh lacks a vertex");
  }
  // True for a new mesh and also when its objects belong to another window, since vertex array
  // objects are not shared between contexts.
  if (vertexArray_.Get() == 0) {
    vertexArray_ = GlName(GlName::Kind::VertexArray);
    vertexBuffer_ = GlName(GlName::Kind::Buffer);
    indexBuffer_ = GlName(GlName::Kind::Buffer);
    if (vertexArray_.Get() == 0) return;
  }

  glBindVertexArray(vertexArray_.Get());
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_.Get());
  // Reserves room for all arrays at once. Four vertices with every attribute take 48 + 32 + 64 =
  // 144 bytes, at offsets 0, 48 and 80.
  glBufferData(GL_ARRAY_BUFFER, Size(vertices, count) + Size(texturePoints, count) + Size(colors, count), nullptr,
               GL_DYNAMIC_DRAW);
  std::size_t offset = 0;
  SetAttribute(POSITION, vertices, count, offset);
  SetAttribute(TEXTURE_POINT, texturePoints, count, offset);
  SetAttribute(COLOR, colors, count, offset);
  // The vertex array object remembers this binding, so it must still be bound here; DrawNow then
  // needs no binding of its own for the indexes.
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_.Get());
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, triangles.size_bytes(), triangles.data(), GL_DYNAMIC_DRAW);
  indexCount_ = static_cast<int>(triangles.size());
  hasColors_ = !colors.empty();
}

void Mesh::DrawNow(const Mat4& transform) const {
  if (indexCount_ == 0 || vertexArray_.Get() == 0 || !IsPainting()) return;
  // What was queued earlier has to reach the target before this mesh does.
  Flush();
  DrawState& state = CurrentDrawState();
  const CountedDraw count(indexCount_);
  UsePaint(state.paint, state.source, state.matrix.Top() * transform);
  glBindVertexArray(vertexArray_.Get());
  // The vertex array object keeps the switch from the last draw, so it is set both ways. The
  // constant white is not part of that object and has to be given again.
  if (hasColors_ && state.vertexColor) {
    glEnableVertexAttribArray(COLOR);
  } else {
    glDisableVertexAttribArray(COLOR);
    glVertexAttrib4f(COLOR, 1, 1, 1, 1);
  }
  glDrawElements(GL_TRIANGLES, indexCount_, GL_UNSIGNED_INT, nullptr);
}

}  // namespace engine
