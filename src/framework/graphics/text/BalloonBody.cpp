/*
 * Paints balloon bodies, either piece by piece from a sprite or as one stretched image cut from a
 * shared template. MakeTemplate draws strips of several widths with the same piece code and
 * records the sprite and density they were made for. DrawFromTemplate uses them only while both
 * still match, and otherwise returns false, so that its caller falls back to the pieces.
 */
#include <algorithm>
#include <array>
#include <bit>

#include "base/Numbers.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/graphics/text/Balloon.h"

// The body of a balloon: from the pieces of its sprite, or from the template.

namespace {

// Frames of the sprite
enum BalloonPiece { TOP_LEFT, TOP, TOP_RIGHT, LEFT, CENTER, RIGHT, BOTTOM_LEFT, BOTTOM, BOTTOM_RIGHT, TAIL };
/// From the tail's top left to its tip, and to the lower edge of the body that it covers.
constexpr float TAIL_TIP_X = 5, TAIL_OVERLAP = 4;
/// The tail keeps this far from the body's ends.
constexpr float TAIL_MARGIN = 4;

/// A row of the template holds a strip from each end of this table.
constexpr std::array STRIP_WIDTHS = {0, 10, 20, 30, 40, 50, 60, 70, 80, 90, 100, 110};
/// A body up to this width would show the squeezing of a wider strip.
constexpr float WIDEST_EXACT_BODY = 24;

struct BalloonTemplate {
  Ref<Image> image;
  Ref<Seb> seb;
  int bodyHeight = 0;
  int density = 0;           // of the display that it was made for
  std::vector<Rect> strips;  // by width
} balloonTemplate;

// Rounds up to a power of two: 111 becomes 128, and 128 stays.
int PowerOfTwoFrom(int length) { return static_cast<int>(std::bit_ceil(static_cast<unsigned>(length))); }

// Pairs the narrowest width with the widest, so each row takes the same room: 10 and 100 share
// one, 20 and 90 the next. A free unit between strips keeps smooth scaling from picking up a
// neighbour.
std::vector<Rect> ArrangeStrips(int height) {
  std::vector<Rect> strips;
  for (std::size_t row = 0; row < STRIP_WIDTHS.size() / 2; ++row) {
    const int narrow = STRIP_WIDTHS[row], wide = STRIP_WIDTHS.rbegin()[row], y = static_cast<int>(row) * (height + 1);
    // Width 0 is only the partner of the widest strip and gets no strip itself.
    if (narrow > 0) strips.emplace_back(0, y, narrow, height);
    strips.emplace_back(narrow > 0 ? narrow + 1 : 0, y, wide, height);
  }
  // The search in DrawFromTemplate needs them in order of width.
  std::ranges::sort(strips, {}, &Rect::Width);
  return strips;
}

}  // namespace

Ref<Seb> Balloon::GetDefaultSeb() {
  // Checks that the sprites are there before taking one from the list.
  return Nuvralib::resource && Nuvralib::BALLOON < Nuvralib::seb().Length() ? Nuvralib::Balloon() : nullptr;
}

Rectangle Balloon::GetBorderSizes(const ::Seb& seb) {
  const Rect corner = seb.GetBRect(TOP_LEFT);
  return {corner.Width, corner.Height, seb.GetBRect(TOP_RIGHT).Width, seb.GetBRect(BOTTOM_LEFT).Height};
}

// Pieces

void Balloon::DrawRepeat(Graphics& g, float x, float y, int width, int height, ::Seb& seb, int frame) {
  seb.DrawRepeatLayer(g, x, y, width, height, frame, 0);
}

void Balloon::DrawPieces(Graphics& g, ::Seb& seb, const RectF& body) {
  const RectangleF border = GetBorderSizes(seb);
  const float left = body.X + border.left, right = body.Right() - border.right;
  const float top = body.Y + border.top, bottom = body.Bottom() - border.bottom;
  // A body smaller than its corners gets a middle of 0. A negative size must not get through, as
  // -1 tells DrawRepeat to use the piece's own size.
  const int width = std::max(ToInt(right - left + 0.5f), 0), height = std::max(ToInt(bottom - top + 0.5f), 0);
  seb.Draw(g, body.X, body.Y, TOP_LEFT, ::Seb::ALL_LAYERS);
  DrawRepeat(g, left, body.Y, width, -1, seb, TOP);
  seb.Draw(g, right, body.Y, TOP_RIGHT, ::Seb::ALL_LAYERS);
  DrawRepeat(g, body.X, top, -1, height, seb, LEFT);
  DrawRepeat(g, left, top, width, height, seb, CENTER);
  DrawRepeat(g, right, top, -1, height, seb, RIGHT);
  seb.Draw(g, body.X, bottom, BOTTOM_LEFT, ::Seb::ALL_LAYERS);
  DrawRepeat(g, left, bottom, width, -1, seb, BOTTOM);
  seb.Draw(g, right, bottom, BOTTOM_RIGHT, ::Seb::ALL_LAYERS);
}

void Balloon::DrawTail(Graphics& g, ::Seb& seb, const RectF& body, float tipX) {
  const float left = tipX - TAIL_TIP_X, right = left + static_cast<float>(seb.GetBRect(TAIL).Width);
  // Drops the tail when borders have moved the body too far from the tip: with the tip at 0, the
  // body must begin at -9 or further left.
  if (left < body.X + TAIL_MARGIN || right > body.Right() - TAIL_MARGIN) return;
  seb.Draw(g, left, body.Bottom() - TAIL_OVERLAP, TAIL, ::Seb::ALL_LAYERS);
}

// The template

bool Balloon::HasTemplate() {
  const BalloonTemplate& made = balloonTemplate;
  // A new display density or default sprite makes the template stale until MakeTemplate runs
  // again.
  return made.image && !made.image->IsDisposed() && made.seb == GetDefaultSeb() &&
         made.density == Offscreen::DisplayDensity();
}

void Balloon::MakeTemplate() {
  if (balloonTemplate.image) balloonTemplate.image->Dispose();
  // Emptied first, so that without a sprite HasTemplate is false.
  balloonTemplate = {};
  const Ref<::Seb> seb = GetDefaultSeb();
  if (!seb) return;

  const Rectangle border = GetBorderSizes(*seb);
  const int bodyHeight = border.top + border.bottom, stripHeight = bodyHeight + TAIL_HEIGHT;
  const std::vector<Rect> strips = ArrangeStrips(stripHeight);
  const int rows = static_cast<int>(STRIP_WIDTHS.size()) / 2;
  const Ref<Image> image =
      Image::CreateImage(PowerOfTwoFrom(STRIP_WIDTHS.back() + 1), PowerOfTwoFrom((stripHeight + 1) * rows),
                         Image::Format::ARGB32, Image::Filter::Bilinear);
  // The strips are captured by value, so the callback doesn't depend on this method's locals.
  Offscreen::Render(image, [strips, bodyHeight](Graphics& g, Offscreen&) {
    // Passes the height of the body alone; the tail takes the rest of the strip.
    for (const Rect& strip : strips) DrawTemplate(g, strip.X, strip.Y, strip.Width, bodyHeight);
    return true;
  });
  image->SetName("Balloon");
  balloonTemplate = {image, seb, bodyHeight, Offscreen::DisplayDensity(), strips};
}

void Balloon::DrawTemplate(Graphics& g, int x, int y, int width, int height) {
  const Ref<::Seb> seb = GetDefaultSeb();
  if (!seb) return;
  const RectF body = Rect(x, y, width, height);
  DrawPieces(g, *seb, body);
  DrawTail(g, *seb, body, static_cast<float>(x + width / 2));
}

bool Balloon::DrawFromTemplate(Graphics& g, const RectF& body) const {
  const BalloonTemplate& made = balloonTemplate;
  // Extra space above or below, or a larger font, changes the height and so rules the template
  // out.
  if (!HasTemplate() || Seb != made.seb || ToInt(body.Height) != made.bodyHeight) return false;
  const int width = ToInt(body.Width);
  // Finds the narrowest strip that is wide enough: 43 takes the one of 50 and squeezes it. Above
  // 110 there is none.
  const auto strip = std::ranges::lower_bound(made.strips, width, {}, &Rect::Width);
  // Small bodies need an exact match: 20 has a strip, 23 is drawn from pieces.
  if (strip == made.strips.end() || (body.Width <= WIDEST_EXACT_BODY && strip->Width != width)) return false;
  // Only the width is scaled. The height is the strip's own, which includes the tail.
  g.DrawScaledImage(made.image, body.X, body.Y, body.Width, static_cast<float>(strip->Height), strip->X, strip->Y,
                    strip->Width, strip->Height);
  return true;
}
