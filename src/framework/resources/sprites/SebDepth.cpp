/*
 * Splits the layers of a frame into groups at its mark layers and draws each group at its own
 * depth. Whole frames and single layers pass through the last RenderAnchor: a single layer is
 * drawn there at once, while a frame is split by GetDepthInfo and handed on to RenderGroup.
 * DepthMethod is shared by all animations and, when set, replaces the groups' own depths.
 */
#include <cmath>

#include "framework/graphics/Graphics.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/resources/sprites/SpriteBounds.h"

int Seb::defaultDepth_ = 0;
std::function<float(float x, float y)> Seb::DepthMethod;

namespace {

bool IsMark(const Sprite& sprite) {
  return sprite.TexId == Sprite::TEXID_HIDELINE || sprite.TexId == Sprite::TEXID_HIDERECT;
}

// Only heights are scaled: Y 5 and V 3 at scale 2 run from 10 to 16. A mark without extent still
// yields one line, all zero.
std::vector<DepthInfo::Line> DepthLines(const Sprite& mark, int scale) {
  const int x = mark.X, y = mark.Y * scale;
  std::vector<DepthInfo::Line> lines;
  if (mark.U != 0 || mark.V != 0) lines.push_back({x, y, x + mark.U, (mark.Y + mark.V) * scale});
  if (mark.W != 0 || mark.H != 0) lines.push_back({x, y, x + mark.W, (mark.Y + mark.H) * scale});
  if (lines.empty()) lines.emplace_back();
  return lines;
}

Rect BoundOf(std::span<const Sprite> sprites) {
  SpriteBounds bounds;
  for (const Sprite& sprite : sprites) {
    if (sprite.IsDrawn()) bounds.Add({sprite.X, sprite.Y, sprite.W + 1, sprite.H + 1});
  }
  return bounds.ToRect();
}

}  // namespace

std::vector<DepthInfo> Seb::GetDepthInfo(int frame, int scale, int defaultDepth, int ignoreDepth) {
  frame = GetRemoveFlipFrame(frame);
  if (frame < 0 || frame >= GetMaxFrame()) return {};
  const int standardDepth = (defaultDepth == DEFAULT_DEPTH ? defaultDepth_ : defaultDepth) * scale;

  const auto shown = GetSprites(frame);
  const std::vector<Sprite> sprites(shown.begin(), shown.end());
  const int layers = static_cast<int>(sprites.size());
  std::vector<DepthInfo> groups;
  DepthInfo group{.depth = standardDepth};
  // One step past the last layer, so that the last group is closed too.
  for (int i = 0; i <= layers; ++i) {
    if (i < layers && !IsMark(sprites[i])) {
      // Layers that draw nothing are cut off only at the head of a group; later ones stay in it.
      if (!sprites[i].IsDrawn() && group.start == i) ++group.start;
      continue;
    }
    if (i > group.start) {
      group.length = i - group.start;
      group.bound = BoundOf(std::span(sprites).subspan(group.start, group.length));
      groups.push_back(group);
    }
    if (i == layers) break;

    const Sprite& mark = sprites[i];
    group = {.start = i + 1, .depth = standardDepth};
    if (mark.TexId == Sprite::TEXID_HIDELINE) {
      group.depthLines = DepthLines(mark, scale);
      continue;
    }
    // A mark of height 1 gives its Y as the depth, any other its height: Y 40 with H 1 means 40,
    // with H 30 it means 30.
    const int depth = mark.H == 1 ? mark.Y : mark.H;
    group.isDefaultDepth = depth == ignoreDepth;
    if (!group.isDefaultDepth) group.depth = depth * scale;
    group.x = mark.X + mark.W / 2;
    group.y = mark.Y + mark.H - 1;
  }
  return groups;
}

void Seb::Render(Graphics& g, const PointF& place, float depth, int frame) {
  RenderLayer(g, place, depth, frame, ALL_LAYERS);
}

void Seb::Render(Graphics& g, const PointF& place, float depth, int frame, const DepthInfo& group) {
  // With a depth function `depth` is not used; the function alone places the group.
  RenderGroup(g, place, DepthMethod ? 0 : depth, frame, group, 0);
}

void Seb::RenderLayer(Graphics& g, const PointF& place, float depth, int frame, int layer) {
  RenderAnchor(g, place, depth, frame, layer, 0);
}

void Seb::RenderAnchor(Graphics& g, const PointF& place, float depth, int anchor) {
  PushThisFrameRender();
  RenderAnchor(g, place, depth, currentFrame_, anchor);
}

void Seb::RenderAnchor(Graphics& g, const PointF& place, float depth, int frame, int anchor) {
  RenderAnchor(g, place, depth, frame, ALL_LAYERS, anchor);
}

void Seb::RenderAnchor(Graphics& g, const PointF& place, float depth, int frame, int layer, int anchor) {
  float base = std::isnan(depth) ? place.Y : depth;
  if (layer != ALL_LAYERS) {
    g.SetDepth(base);
    return DrawAnchor(g, place.X, place.Y - place.H, frame, layer, anchor);
  }
  // The function gives full depths, so the base is only the shift from its value at the place. If
  // it gives 100 there and 112 at a group's point, depth 50 makes the base -50 and puts the group
  // at 62.
  if (DepthMethod) base = std::isnan(depth) ? 0 : depth - DepthMethod(place.X, place.Y);
  for (const DepthInfo& group : GetDepthInfo(frame, 1)) RenderGroup(g, place, base, frame, group, anchor);
}

/// The group's own depth, or what the depth function makes of its point, is added to `depth`.
void Seb::RenderGroup(Graphics& g, const PointF& place, float depth, int frame, const DepthInfo& group, int anchor) {
  // The height is left out here, so a lifted picture keeps the depth of its place.
  const float x = place.X + static_cast<float>(group.x), y = place.Y + static_cast<float>(group.y);
  g.SetDepth(depth + (DepthMethod ? DepthMethod(x, y) : static_cast<float>(group.depth)));
  for (int i = group.start; i <= group.GetLast(); ++i) DrawAnchor(g, place.X, place.Y - place.H, frame, i, anchor);
}
