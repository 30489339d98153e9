/*
 * Turns boxes in GUI pixels into quads in clip space and adds them to the batch. BeginGroup and
 * EndGroup keep a stack of origins and bounds in the current draw state; DrawBox moves each box by
 * the top group's origin and cuts it to the bounds, so drawing depends on the groups open at that
 * moment.
 */
#include "engine/gui/Gui.h"

#include <algorithm>
#include <cmath>

#include "engine/render/DrawState.h"

namespace engine {
namespace {

/// One direction of a textured box: where it begins and ends, and what the texture shows there.
struct Edges {
  float from, to, textureFrom, textureTo;

  // Shortens the texture range in proportion: 0 to 100 showing 0 to 1, cut to 25 and 75, shows
  // 0.25 to 0.75. It works for a range that runs backwards too. A box wholly outside ends with
  // from not below to, which DrawBox drops.
  void Cut(float low, float high) {
    const float length = to - from, textureLength = textureTo - textureFrom;
    const float begin = std::max(from, low), end = std::min(to, high);
    if (begin > from) textureFrom = textureTo - textureLength * (to - begin) / length;
    if (end < to) textureTo -= textureLength * (to - end) / length;
    from = begin;
    to = end;
  }
};

}  // namespace

const Paint& GuiPaint() {
  static const Paint paint(RenderState{.depthAlways = true});
  return paint;
}

// Boxes are cut here and not by OpenGL, so that a new group doesn't end a batch.
void DrawBox(const Paint& paint, Source source, const Rect& box, const Rect& uv, Color color) {
  const RenderTexture* target = CurrentTarget();
  // Written as !(x > 0) so that NaN sizes are dropped along with zero and negative ones.
  if (!target || !(box.width > 0) || !(box.height > 0)) return;
  const GuiGroup& group = CurrentDrawState().group.Top();
  const float left = box.x + group.origin.x, top = box.y + group.origin.y;
  // The vertical texture range is swapped because uv counts from the lower edge while y runs down.
  Edges x{left, left + box.width, uv.x, uv.x + uv.width}, y{top, top + box.height, uv.y + uv.height, uv.y};
  x.Cut(group.left, group.right);
  y.Cut(group.top, group.bottom);
  if (!(x.from < x.to) || !(y.from < y.to)) return;

  // Pixels to clip space, with y turned over: on a target 200 wide, x = 150 becomes 0.5.
  const float across = 2 / static_cast<float>(target->Width()), down = -2 / static_cast<float>(target->Height());
  const float x0 = x.from * across - 1, x1 = x.to * across - 1, y0 = y.from * down + 1, y1 = y.to * down + 1;
  BatchVertex corners[] = {{{x0, y0, 0}, {x.textureFrom, y.textureFrom}, color},
                           {{x1, y0, 0}, {x.textureTo, y.textureFrom}, color},
                           {{x1, y1, 0}, {x.textureTo, y.textureTo}, color},
                           {{x0, y1, 0}, {x.textureFrom, y.textureTo}, color}};
  AddToBatch(paint, source, corners);
}

}  // namespace engine

namespace engine::gui {

Vec2 Style::Measure(std::string_view text) const {
  if (!font) return {};
  return {font->Width(text, size), font->Height(text, size)};
}

void BeginGroup(const Rect& box) {
  auto& groups = CurrentDrawState().group;
  groups.Push();
  GuiGroup& group = groups.Top();
  group.origin = {std::round(group.origin.x + box.x), std::round(group.origin.y + box.y)};  // as letters need it
  // A group can only narrow the outer one: inside 0 to 100, a box at 80 of width 50 ends at 100. A
  // negative size counts as zero.
  group.left = std::max(group.left, group.origin.x);
  group.top = std::max(group.top, group.origin.y);
  group.right = std::min(group.right, group.origin.x + std::max(box.width, 0.f));
  group.bottom = std::min(group.bottom, group.origin.y + std::max(box.height, 0.f));
}

void EndGroup() { CurrentDrawState().group.Pop(); }

void ResetGroups() { CurrentDrawState().group = {}; }

void DrawTexture(const Rect& box, const Texture& texture, const Rect& uv, bool blend, Color color) {
  // A copy, since the paint of GuiPaint is shared and mustn't keep this picture.
  Paint paint = GuiPaint();
  paint.SetPicture(texture);
  DrawBox(paint, blend ? Source::Picture : Source::SolidPicture, box, uv, color);
}

void FillRect(const Rect& box, Color color) { DrawBox(GuiPaint(), Source::Plain, box, {}, color); }

void Label(const Rect& box, std::string_view text, const Style& style) {
  if (!style.font) return;
  const Vec2 size = style.Measure(text);
  // Relies on the order of Align: MiddleRight is 5, so column 2 and row 1, which takes all the
  // spare width and half the spare height.
  const int column = static_cast<int>(style.align) % 3, row = static_cast<int>(style.align) / 3;
  const float x = box.x + (box.width - size.x) * static_cast<float>(column) / 2;
  const float y = box.y + (box.height - size.y) * static_cast<float>(row) / 2;
  style.font->Draw(text, x, y, style.size, style.fontStyle, style.color);
}

}  // namespace engine::gui
