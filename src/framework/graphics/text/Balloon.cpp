/*
 * Measures, clips and paints a balloon, at once or later. On the GUI, Draw goes straight to Show;
 * into a picture, Queue stores a copy as a Task, which passes through the same Draw when the
 * picture is shown. Show picks the font size first, since measuring reads the font that is set,
 * and then hands one Shape to clipping, body, text and sides so that they agree. The borders are
 * shared by all balloons, while clip and masks belong to each.
 */
#include "framework/graphics/text/Balloon.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <memory>
#include <utility>

#include "base/Finally.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/text/Markup.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/language/Language.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/resources/sprites/Seb.h"

// Shapes are in the balloon's own units, with the tip of the tail at 0, 0.

namespace {

/// The size that the body's pieces are made for, and the one below which a text never shrinks.
constexpr int BALLOON_TEXT_SIZE = 9, SMALLEST_BALLOON_TEXT = 5;
/// The text reaches this far into the side pieces, on both sides together.
constexpr int TEXT_OVERHANG = 3;
constexpr float TEXT_TOP = 4;
/// How far around the balloon the clip reaches when nothing cuts it.
constexpr float CLIP_REACH = 200;

// Marks a missing edge, since any ordinary number could be a real one. NaN equals nothing, not
// even itself, so test it with isnan.
constexpr float NO_BORDER = std::numeric_limits<float>::quiet_NaN();
RectangleF borders{NO_BORDER, NO_BORDER, NO_BORDER, NO_BORDER};

bool HasBorders() {
  return !(std::isnan(borders.left) && std::isnan(borders.top) && std::isnan(borders.right) &&
           std::isnan(borders.bottom));
}

// Maps just two opposite corners, which describes the box as long as the matrix only scales and
// moves.
RectangleF Mapped(const Matrix& matrix, RectangleF box) {
  matrix.MapPoints(box.left, box.top);
  matrix.MapPoints(box.right, box.bottom);
  return box;
}

/// Moves a body inside the borders; right and bottom win where there is no room.
void KeepInBorders(RectF& body, const Matrix& toBalloon) {
  // A NaN would spread through the matrix into the other coordinate of its corner. The zeros put
  // in its place are never used, as the tests below look at the unmapped edges.
  const auto orZero = [](float edge) { return std::isnan(edge) ? 0 : edge; };
  const auto [left, top, right, bottom] = borders;
  const RectangleF edges = Mapped(toBalloon, {orZero(left), orZero(top), orZero(right), orZero(bottom)});
  // The later clamp wins. With edges 0 and 40, a body 50 wide at -25 first goes to 0 and then to
  // -10, so its right end is at 40.
  if (!std::isnan(left)) body.X = Balloon::ClampMin(body.X, edges.left);
  if (!std::isnan(right)) body.X = Balloon::ClampMax(body.X, edges.right - body.Width);
  if (!std::isnan(top)) body.Y = Balloon::ClampMin(body.Y, edges.top);
  if (!std::isnan(bottom)) body.Y = Balloon::ClampMax(body.Y, edges.bottom - body.Height);
}

// Right and bottom are cut first and then cap left and top, so a box outside the limit gets size 0
// and not a negative one: 0 to 10 within 20 to 30 gives 10 to 10.
RectangleF Within(const RectangleF& box, const RectangleF& limit) {
  const float right = std::min(box.right, limit.right), bottom = std::min(box.bottom, limit.bottom);
  return {std::min(std::max(box.left, limit.left), right), std::min(std::max(box.top, limit.top), bottom), right,
          bottom};
}

/// Narrows the balloon's visible `box` and the `clip` around it. False when the mask hides the balloon.
bool ApplyMask(const RectangleF& mask, RectangleF& box, RectangleF& clip) {
  // A mask beside the box still narrows the clip, because icons and custom drawing can reach out
  // of the box.
  const bool isLeft = mask.right < box.left, isRight = box.right < mask.left;
  const bool isAbove = mask.bottom < box.top, isBelow = box.bottom < mask.top;
  if (const int sides = isLeft + isRight + isAbove + isBelow; sides > 0) {
    // Past a corner, no single straight cut would fit, so the clip stays as it is.
    if (sides > 1) return true;
    if (isLeft) clip.left = std::max(clip.left, mask.right);
    if (isRight) clip.right = std::min(clip.right, mask.left);
    if (isAbove) clip.top = std::max(clip.top, mask.bottom);
    if (isBelow) clip.bottom = std::min(clip.bottom, mask.top);
    return true;
  }
  const bool coversLeft = mask.left <= box.left, coversRight = box.right <= mask.right;
  const bool coversTop = mask.top <= box.top, coversBottom = box.bottom <= mask.bottom;
  // Three covered sides leave one rectangle at the fourth. Four leave nothing, and fewer would
  // leave a shape that a clip can't express.
  if (coversLeft + coversRight + coversTop + coversBottom != 3) return false;
  // The side not covered is where the balloon remains visible. A box from 0 to 100 under a mask
  // from 60 to 120 that covers its height ends at 60. The box shrinks along with the clip, so the
  // next mask is judged against what is left.
  if (!coversBottom) box.top = clip.top = mask.bottom;
  if (!coversTop) box.bottom = clip.bottom = mask.top;
  if (!coversLeft) box.right = clip.right = mask.left;
  if (!coversRight) box.left = clip.left = mask.right;
  return true;
}

RectangleF EdgesOf(const RectF& rect) { return {rect.X, rect.Y, rect.Right(), rect.Bottom()}; }

bool HasTags(const std::string& text) { return text.find('<') != text.npos; }

// Must choose as DrawText does between plain and tagged strings, or the body won't fit the text.
int BalloonTextWidth(const Font& font, const std::string& text) {
  return HasTags(text) ? font.StringWidth2(text) : font.StringWidth(text);
}

}  // namespace

struct Balloon::Shape {
  RectF body;
  RectangleF inner;  // the body without its border pieces
  float overhang;    // of the text, on each side
  float textTop;
  int fontSize;
};

/// A balloon that waits in a picture. Its clip and masks stay in the picture's design units.
class Balloon::Task : public BalloonRenderTask {
 public:
  Task(const Balloon& balloon, engine::Vec2 place, float density)
      : balloon_(balloon), place_(place), density_(density), toPixels_(Matrix::Scale(density, density)) {}

  void Show(Graphics& g, const ShownPicture& picture) override {
    // The picture's scale counts only during this draw; without the restore it would multiply up
    // from one showing to the next.
    const float scale2 = std::exchange(balloon_.scale2_, balloon_.scale2_ * picture.scale);
    const Finally restore([&] { balloon_.scale2_ = scale2; });
    const engine::Vec2 place = picture.Place(place_.x, place_.y), origin = picture.Place(0, 0);
    // Takes clip and masks from design units to pixels, then through the picture's scale and
    // shift. Draw advances the Frame of the copy, not that of the balloon which was queued.
    balloon_.Draw(g, place.x, place.y,
                  Matrix(toPixels_).PostScale(picture.scale, picture.scale).PostTranslate(origin.x, origin.y));
  }

  void Transform(const engine::Mat4& transform) override {
    const auto moved = [&](float x, float y) {
      // The engine's y runs the other way, so the sign is turned going in and coming out.
      const engine::Vec3 point = transform * engine::Vec3{x, -y, 0};
      return engine::Vec2{point.x, -point.y};
    };
    // Two points are enough to read off a scale and a shift: if 0, 0 lands on 10, 5 and 1, 1 on
    // 12, 7, the scale is 2 and the shift 10, 5.
    const engine::Vec2 origin = moved(0, 0), unit = moved(1, 1);
    toPixels_.PostScale(unit.x - origin.x, unit.y - origin.y).PostTranslate(origin.x, origin.y);
    place_ = moved(place_.x, place_.y);
  }

  // The area comes in pixels; at density 2, an edge at 40 is stored as 20.
  void Mask(const Rect& area) override { balloon_.maskList_.push_back(EdgesOf(area / density_)); }

 private:
  Balloon balloon_;
  engine::Vec2 place_;  // pixels
  float density_;
  Matrix toPixels_;
};

Balloon::Balloon(const std::string& text, int color) : TextColor(color), Seb(GetDefaultSeb()) { SetText(text); }

void Balloon::Init(const Balloon& from) {
  *this = from;
  // With 0, FitFontSize returns FontSize unchanged.
  WidthMax = 0;
}

// Settings

void Balloon::SetText(const std::string& text) { text_ = Language::LT(text); }

void Balloon::SetSpace(int left, int right, int top, int bottom, Render render) {
  left_ = {left};
  right_ = {right};
  topSpace_ = top;
  bottomSpace_ = bottom;
  render_ = std::move(render);
}

void Balloon::SetSpace(Ref<::Seb> leftSeb, int leftFrame, Ref<::Seb> rightSeb, int rightFrame, int top, int bottom,
                       Render render) {
  // Clears both sides first, so a null sprite leaves neither an old icon nor its space.
  SetSpace(0, 0, top, bottom, std::move(render));
  // The extra unit separates icon and text: an icon 12 wide takes 13.
  if (leftSeb) left_ = {leftSeb->GetBRect(leftFrame).Width + 1, leftSeb, leftFrame};
  if (rightSeb) right_ = {rightSeb->GetBRect(rightFrame).Width + 1, rightSeb, rightFrame};
}

void Balloon::SetShadow(bool show, int color) {
  isShadow_ = show;
  shadowColor_ = color;
}

// Replaces the clip set before, whereas masks add up.
void Balloon::SetClip(int x, int y, int width, int height) { clip_ = EdgesOf(Rect(x, y, width, height)); }

void Balloon::AddMask(int x, int y, int width, int height) { maskList_.push_back(EdgesOf(Rect(x, y, width, height))); }

// The parameters come as left, right, top, bottom, but the rectangle is filled as left, top,
// right, bottom.
void Balloon::SetBorder(float left, float right, float top, float bottom) { borders = {left, top, right, bottom}; }

// Drawing

void Balloon::Draw(Graphics& g, float x, float y, const Matrix& matrix) {
  if (g.IsGUI()) {
    Show(g, x, y, matrix);
  } else if (g.GetRenderImage()) {
    // The matrix isn't passed on, as the Task builds its own when it is shown.
    Queue(g, x, y);
  } else {
    // Without a place to draw, Frame doesn't advance.
    return;
  }
  ++Frame;
}

void Balloon::Queue(Graphics& g, float x, float y) const {
  // The scale is in percent: 200 is density 2.
  const float density = g.GetScale() / 100;
  Balloon queued;
  queued.Init(*this);
  // The clip in force now is stored with the copy, since it will be gone when the picture is
  // shown. An active clip goes before the image's own; with neither, that of SetClip stays.
  if (g.IsClipEnable()) {
    queued.clip_ = EdgesOf(g.GetRenderRect() / density);
  } else if (const RectF& clip = g.GetImageClip(); !clip.IsEmpty()) {
    queued.clip_ = EdgesOf(RectF(clip.X + g.GetOriginFX(), clip.Y + g.GetOriginFY(), clip.Width, clip.Height));
  }
  const LocalCoordinationGuard local(g, x, y);
  // A sample box shows how much the current transform stretches. The smaller ratio is taken to
  // keep the balloon's proportions: 90 by 20 gives 1.5 and 1, so 1.
  const RectangleF sample = g.GetTransRect(0, 0, 60, 20);
  queued.Scale *= std::min(sample.Width() / 60, sample.Height() / 20);
  g.GetRenderImage()->AddBalloonRenderTask(std::make_unique<Task>(queued, g.GetTransPoint(x, y), density));
}

void Balloon::Show(Graphics& g, float x, float y, const Matrix& matrix) const {
  const float scale = Scale * scale2_;
  // Written this way to turn away NaN too, and to keep the divisions below from a zero.
  if (!(scale > 0)) return;
  // The inverse of the move and scale for drawing: with the tip at 100 and scale 2, an edge at 140
  // becomes 20.
  const Matrix toBalloon = Matrix(matrix).PostTranslate(-x, -y).PostScale(1 / scale, 1 / scale);
  const MatrixGuard scaled(g, Matrix::Scale(scale, scale));
  const LocalCoordinationGuard local(g, x, y);
  const int fontSize = FitFontSize(g);
  // Has to come before Measure, which takes the text's width from the font of g.
  const FontGuard font(g, fontSize);
  const Shape shape = Measure(g, fontSize, toBalloon);
  const std::optional<RectangleF> visible = FindClip(shape, toBalloon);
  if (!visible) return;

  const ClipGuard clip(g, visible->left, visible->top, visible->Width(), visible->Height());
  DrawBody(g, shape);
  DrawText(g, shape);
  DrawSides(g, shape);
}

int Balloon::FitFontSize(const Graphics& g) const {
  if (WidthMax <= 0) return FontSize;
  const float room = Scale * scale2_ * static_cast<float>(WidthMax);
  Font font = g.GetFont();
  int size = FontSize;
  // The smallest size is returned unmeasured, even if the text is still too wide. A FontSize
  // already at or below it is kept.
  for (; size > SMALLEST_BALLOON_TEXT; --size) {
    font.SetSize(size);
    if (static_cast<float>(BalloonTextWidth(font, text_)) <= room) break;
  }
  return size;
}

Balloon::Shape Balloon::Measure(const Graphics& g, int fontSize, const Matrix& toBalloon) const {
  const Rectangle border = Seb ? GetBorderSizes(*Seb) : Rectangle();
  const int textWidth = BalloonTextWidth(g.GetFont(), text_);
  // Rounded down to an even number, the rest hanging over equally: a text of 40 gives a span of 36
  // and 2 on each side. The max keeps very short or empty texts from a negative span.
  const int span = std::max((textWidth - TEXT_OVERHANG) / 2 * 2, 0);
  const int width = border.left + left_.space + span + right_.space + border.right;
  // Only larger fonts change the height: size 12 adds 3. Smaller ones are centred by DrawText
  // instead.
  const int height = border.top + topSpace_ + std::max(fontSize - BALLOON_TEXT_SIZE, 0) + bottomSpace_ + border.bottom;
  // The bottom is left above 0 by the tail's height. A width of 50 runs from -26 to 24.
  RectF body = Rect(-(width / 2) - 1, -height - TAIL_HEIGHT, width, height);
  // Moves the body but not the tip. The inner box and the text's top are worked out afterwards and
  // so follow it.
  KeepInBorders(body, toBalloon);

  const RectangleF sizes = border;
  const RectangleF inner{body.X + sizes.left, body.Y + sizes.top, body.Right() - sizes.right,
                         body.Bottom() - sizes.bottom};
  return {body, inner, static_cast<float>(textWidth - span) / 2, body.Y + TEXT_TOP + static_cast<float>(topSpace_),
          fontSize};
}

std::optional<RectangleF> Balloon::FindClip(const Shape& shape, const Matrix& toBalloon) const {
  RectangleF box = EdgesOf(shape.body);
  if (isTail_) box.bottom += TAIL_HEIGHT;
  RectangleF clip{box.left - CLIP_REACH, box.top - CLIP_REACH, box.right + CLIP_REACH, box.bottom + CLIP_REACH};
  if (clip_) {
    clip = Within(clip, Mapped(toBalloon, *clip_));
    box = Within(box, clip);
  }
  for (const RectangleF& mask : maskList_) {
    if (!ApplyMask(Mapped(toBalloon, mask), box, clip)) return std::nullopt;
  }
  // The clip and not the box, which would cut off what the sides draw beyond the body.
  return clip;
}

void Balloon::DrawBody(Graphics& g, const Shape& shape) const {
  if (!Seb) return;
  // The template has its tail built in at the middle, so it serves neither a balloon without one
  // nor a body that borders may have pushed aside.
  if (isTail_ && !HasBorders() && DrawFromTemplate(g, shape.body)) return;
  DrawPieces(g, *Seb, shape.body);
  if (isTail_) DrawTail(g, *Seb, shape.body, 0);
}

void Balloon::DrawText(Graphics& g, const Shape& shape) const {
  const float x = shape.inner.left + static_cast<float>(left_.space) - shape.overhang;
  // Centres a smaller font in the usual line: size 5 goes down by 2.
  const float y = shape.textTop + static_cast<float>(std::max(BALLOON_TEXT_SIZE - shape.fontSize, 0)) / 2;
  const auto draw = [&](const std::string& text, float lower) {
    // Asks text_ and not the argument, so that a shadow which lost its tags is still drawn by the
    // same call as the text above it.
    HasTags(text_) ? g.DrawString2(text, x, y + lower) : g.DrawString(text, x, y + lower);
  };
  if (isShadow_) {
    // Pictographs are left out of the shadow. The switch is shared by all text, so it must be put
    // back.
    const bool showedIcons = std::exchange(TextLayout::pictographVisible_, false);
    const Finally restore([showedIcons] { TextLayout::pictographVisible_ = showedIcons; });
    static std::string plain;  // keeps its memory from frame to frame
    // A colour tag would otherwise override the shadow's colour.
    Markup::Remove(Markup::Tags::Color, text_, plain);
    g.SetColor(shadowColor_);
    draw(plain, 0.5f);
    // The second, nearer pass is spared on weak devices.
    if (!NuvraPlugin::IsWeakDrawDevice()) draw(plain, 0.25f);
  }
  g.SetColor(TextColor);
  draw(text_, 0);
}

void Balloon::DrawSides(Graphics& g, const Shape& shape) const {
  const float top = shape.inner.top - 4, bottom = shape.inner.bottom + 5;
  // Widened by the overhang, the rooms end exactly where the text begins and start again where it
  // ends.
  const float left = shape.inner.left - shape.overhang, right = shape.inner.right + shape.overhang;
  const RectangleF leftRoom{left, top, left + static_cast<float>(left_.space), bottom};
  const RectangleF rightRoom{right - static_cast<float>(right_.space), top, right, bottom};
  const auto drawIcon = [&](const Side& side, float x) {
    if (!side.icon) return;
    const RectF bounds = side.icon->GetBRect(side.frame);
    const float y = shape.textTop + (static_cast<float>(g.GetFont().GetHeight()) - bounds.Height) / 2;
    // Subtracting the bounds' origin puts the icon's visible box, not its anchor, at the wanted
    // place.
    side.icon->Draw(g, x - bounds.X, y - bounds.Y, side.frame, ::Seb::ALL_LAYERS);
  };
  drawIcon(left_, leftRoom.left);
  drawIcon(right_, rightRoom.left + 1);
  if (render_) render_(g, shape.textTop, leftRoom, rightRoom, Frame);
}
