/*
 * Builds triangles and textured polygons and sends them through DrawShape or DrawFaces.
 * DrawPolygons is the centre: it checks the caller's indexes, moves the vertices into local
 * coordinates, maps texture points from design units to the texture and fills faces_.
 * DrawImageRepeat and DrawImageArc only prepare vertices and texture points for it, both using the
 * start of FAN as index list.
 */
#include <algorithm>
#include <cmath>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Profiler.h"
#include "framework/runtime/math/JMath.h"
#include "framework/runtime/math/NuvraMath.h"

// Triangles and polygons, and the images drawn as such.

using engine::Vec2;
using engine::Vec3;

void Graphics::FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3) {
  float x = x1, y = y1;
  const LocalCoordinationGuard place(*this, x, y);
  // The guard may have set x and y to 0 after moving the origin to the first corner; the other
  // corners must then move along. For corners at (10, 20) and (30, 20), dx is -10 and dy is -20,
  // so the second becomes (20, 0). Without a local matrix both are 0.
  const float dx = x - x1, dy = y - y1;
  AddFace({{x, y}, {x2 + dx, y2 + dy}, {x3 + dx, y3 + dy}});
  DrawShape("* FillTriangle");
}

void Graphics::FillTriangle(float x1, float y1, float x2, float y2, float x3, float y3, int color) {
  const ColorGuard guard(*this, color);
  FillTriangle(x1, y1, x2, y2, x3, y3);
}

namespace {

/// Triangles around the first vertex.
constexpr std::size_t FAN_POINTS = 7;  // the middle, four corners and both edges of an arc
// A fan of n points uses the first (n - 2) * 3 entries: 4 points take 6, which is a rectangle, and
// 7 take all 15.
constexpr int FAN[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6};

/// Indexes come from the caller's data.
template <class T>
const T& At(std::span<const T> values, int index) {
  // A negative index turns into a huge unsigned number, so one comparison catches both ends.
  if (static_cast<std::size_t>(index) >= values.size()) {
    throw IndexOutOfRangeException("vertex " + std::to_string(index) + " of " + std::to_string(values.size()));
  }
  return values[static_cast<std::size_t>(index)];
}

/// `margin`: by how much images are grown beyond the place that was asked for.
Vec2 TopLeft(std::span<const Vec3> vertices, float margin) {
  // Needs at least one vertex; DrawPolygons returns on an empty list before it calls this.
  Vec2 corner{vertices.front().x, vertices.front().y};
  for (const Vec3& vertex : vertices) corner = {std::min(corner.x, vertex.x), std::min(corner.y, vertex.y)};
  // With a margin of 1, an image asked for at 100 has its leftmost vertex at 99, and the margin
  // leads back to 100.
  return {corner.x + margin, corner.y + margin};
}

/// Pixels of the texture for each unit of the design size.
Vec2 PixelsPerUnit(const Image& image) {
  // A texture 512 wide with a design width of 256 gives 2.
  return {static_cast<float>(image.GetWidth()) / static_cast<float>(image.GetDesignWidth()),
          static_cast<float>(image.GetHeight()) / static_cast<float>(image.GetDesignHeight())};
}

float Area(const Vec2& a, const Vec2& b, const Vec2& c) {
  return NuvraMath::GetTriangleArea(a.x, a.y, b.x, b.y, c.x, c.y);
}

}  // namespace

void Graphics::DrawPolygons(const Ref<Image>& image, std::span<const Vec3> vertices, std::span<const Vec2> texCoords,
                            std::span<const int> colors, std::span<const int> indices, std::optional<Vec2> pivot) {
  const Profiler::Controller sample = Profiler::BeginSample("DrawPolygons");
  if (vertices.empty()) return;
  // Without texture points the polygons are drawn as a plain shape, even if an image was passed.
  const bool textured = image && !texCoords.empty();
  TextureArea texture;
  if (textured) {
    image->CheckUse();
    texture = FindTexture(image, {});
    if (!texture.image->GetImage()) return;
    texture.image->GetImage()->NoteDraw(false);
  }

  const Vec2 corner = pivot.value_or(TopLeft(vertices, GetImageExpand() / 2));
  float x = corner.x, y = corner.y;
  const LocalCoordinationGuard place(*this, x, y);
  const Vec2 density = textured ? PixelsPerUnit(*image) : Vec2();
  // Used where the caller gives no colours for the vertices. With an image it is the neutral
  // colour, not the context's.
  const engine::Color color = image ? engine::Color() : ArgbToColor(color_);
  const auto addCorner = [&](int index) {
    const Vec3& vertex = At(vertices, index);
    // The vertex is counted from the corner and then placed where the guard put that corner. Depth
    // isn't transformed.
    const Vec2 point = GetTransPoint(vertex.x - corner.x + x, vertex.y - corner.y + y);
    const Vec2 texturePoint = textured ? At(texCoords, index) : Vec2();
    faces_.Add({point.x, point.y, vertex.z},
               textured ? texture.PointAt(texturePoint.x * density.x, texturePoint.y * density.y) : Vec2(),
               colors.empty() ? color : ArgbToColor(At(colors, index)));
  };
  // At throws on a bad index, and the corners added until then must not reach the next draw.
  const Finally clear([this] { faces_.Clear(); });  // of a list that breaks off
  float pixels = 0;
  // One or two indexes left over at the end are ignored.
  for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
    const int a = indices[i], b = indices[i + 1], c = indices[i + 2];
    // The last corner goes in twice to fill the four places of a quad.
    for (const int index : {a, b, c, c}) addCorner(index);
    // The unchecked access relies on addCorner, which has just tested the same indexes against
    // texCoords.
    if (textured) pixels += Area(texCoords[a], texCoords[b], texCoords[c]);
  }
  // Must stay in force during DrawFaces, as it adds the image's own queue to the context's for
  // this draw.
  const RenderQueueGuard queue(*this, GetRenderQueue() + (textured ? image->GetRenderQueue() : 0));
  DrawFaces(texture.image, "* DrawPolygons");
  if (textured) {
    // The area was summed in design units; at a density of 2 by 2, an area of 100 counts as 400
    // pixels.
    CountImage(*image, ToInt(pixels * density.x * density.y));
  } else if (Config::COUNT_ENABLE) {
    ++Config::drawShapeCount_;
  }
}

void Graphics::DrawImageRepeat(const Ref<Image>& image, float x, float y, int sx, int sy, int width, int height) {
  if (!IsPresent(image)) return;
  image->CheckUse();
  // Lets the source run past the edge of the picture and start over: with a picture 64 wide, a
  // width of 200 shows it three times and a bit.
  image->SetWrapMode(true);
  const RectF target(x, y, static_cast<float>(width), static_cast<float>(height)), source = Rect(sx, sy, width, height);
  const std::array<Vec3, 4> vertices{
      {{x, y}, {target.Right(), y}, {target.Right(), target.Bottom()}, {x, target.Bottom()}}};
  const std::array<Vec2, 4> texturePoints{{{source.X, source.Y},
                                           {source.Right(), source.Y},
                                           {source.Right(), source.Bottom()},
                                           {source.X, source.Bottom()}}};
  // The place is passed as pivot because these vertices aren't grown, so TopLeft would add a
  // margin that they don't have.
  DrawPolygons(image, vertices, texturePoints, {}, std::span(FAN).first(6), Vec2{x, y});
}

void Graphics::DrawImageArc(const Ref<Image>& image, float x, float y, float startAngle, float arcAngle) {
  if (!IsPresent(image)) return;
  image->CheckUse();
  DrawImageArc(image, x, y, 0, 0, image->GetDesignWidth(), image->GetDesignHeight(), startAngle, arcAngle);
}

void Graphics::DrawImageArc(const Ref<Image>& image, float x, float y, int sx, int sy, int width, int height,
                            float startAngle, float arcAngle) {
  // The limit of one turn also keeps the points within FAN_POINTS, since no more than four corners
  // can lie between the two edges.
  const float sweep = std::min(std::abs(arcAngle), 360.f);
  if (!IsPresent(image) || sweep < 0.1f) return;
  // A negative arc is turned into a positive one from its other end. A start of 90 with an arc of
  // -120 begins at -30, which becomes 330, and sweeps 120.
  float start = std::fmod(arcAngle < 0 ? startAngle + arcAngle : startAngle, 360.f);
  if (start < 0) start += 360;

  // A fan around the middle: the edges of the arc and the corners between them.
  const float sourceX = static_cast<float>(width) / 2, sourceY = static_cast<float>(height) / 2;
  // Only the vertices are grown by the expansion; the texture points keep to the source rectangle.
  const float radiusX = sourceX + GetImageExpand() / 2, radiusY = sourceY + GetImageExpand() / 2;
  std::array<Vec3, FAN_POINTS> vertices;
  std::array<Vec2, FAN_POINTS> texturePoints;
  std::size_t count = 0;
  const auto add = [&](float right, float down) {  // -1 to 1 across the image
    vertices[count] = {x + sourceX + radiusX * right, y + sourceY + radiusY * down, 0};
    texturePoints[count++] = {static_cast<float>(sx) + sourceX * (1 + right),
                              static_cast<float>(sy) + sourceY * (1 + down)};
  };
  const auto addRim = [&](float angle) {
    const double radians = JMath::ToRadians(angle);
    // Measured in half widths and half heights, so that the rim is at 1 whatever the shape of the
    // image.
    const float right = static_cast<float>(std::cos(radians)) / radiusX,
                up = static_cast<float>(std::sin(radians)) / radiusY;
    // Dividing by the larger part pushes the point out to the rim. For radii of 100 and 50, 45
    // degrees gives about 0.0071 and 0.0141, hence (0.5, -1): on the top edge, halfway to the
    // right. Up is negated because y grows downwards.
    const float reach = std::max(std::abs(right), std::abs(up));
    add(right / reach, -up / reach);
  };
  add(0, 0);
  addRim(start);
  const float corner = static_cast<float>(JMath::ToDegrees(std::atan2(radiusY, radiusX)));
  // The arc may run beyond 360, so the corners are tried for a second turn. With radii 100 and 50,
  // corner is about 26.6; an arc from 330 to 450 takes 333.4 and then 386.6. The rising order
  // keeps the fan from folding over.
  for (const float turn : {0.f, 360.f}) {
    for (const float angle : {corner, 180 - corner, 180 + corner, 360 - corner}) {
      // Both comparisons are strict, so a corner that coincides with an edge of the arc isn't
      // added twice.
      if (turn + angle > start && turn + angle < start + sweep) addRim(turn + angle);
    }
  }
  addRim(start + sweep);
  // In the example there are 5 points: the middle, two edges and two corners. That makes 3
  // triangles and 9 indexes.
  DrawPolygons(image, std::span(vertices).first(count), std::span(texturePoints).first(count), {},
               std::span(FAN).first((count - 2) * 3), Vec2{x, y});
}
