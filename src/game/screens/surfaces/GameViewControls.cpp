/*
 * Draws the controls, highlights and marker that go with a touch area. DrawControl runs before an
 * area is registered and may rewrite the request, so that a bar is touched at its thumb, or far
 * around it during a drag. DrawHighlight runs once the origin has been added and puts marker
 * frames into delayPaintBuffer_, which DrawMarkers empties at the end of the frame. The pulses
 * follow loopFrame_, the marker its own counter markComponentFrame_.
 */
#include <cmath>
#include <numbers>

#include "base/Numbers.h"
#include "framework/graphics/GraphicsGuards.h"
#include "game/screens/Counter.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/surfaces/SurfaceSheet.h"
#include "game/screens/surfaces/TouchAreas.h"
#include "game/screens/toolkit/Palette.h"

// What the view draws for an area by itself: bars, buttons, arrows, highlights and the marker.

namespace {

constexpr int HIGHLIGHT_COLOR = Palette::Rgb(239, 154, 22), DRAGGED_THUMB_COLOR = Palette::Rgb(240, 130, 0);
constexpr int SCROLL_STYLE_BOXED = 0, SCROLL_STYLE_LINED = 1;
constexpr std::array MARKER_ALPHAS{255, 224, 192, 160, 128, 96};  // as its ring grows

/// Only the middle is stretched, so that a tall frame doesn't cover what it marks.
void DrawMarkerPart(Graphics& g, int x, int y, int w, int h, int sprite) {
  constexpr int rim = 5;
  TouchEffect::Button part = SurfaceSheet::View().Cut(sprite);
  // These are copies, because draw overwrites part.source. The rim is cut in proportion: a part 20
  // high with a source height of 0.5 gives up 0.125 at either end for 5 drawn units.
  const auto [left, top, width, height] = part.source;
  const float cutRim = height * rim / part.height;
  const auto draw = [&](int drawnTop, int drawnHeight, float cutTop, float cutHeight) {
    part.source = {left, top + cutTop, width, cutHeight};
    part.Draw(g, x, drawnTop, w, drawnHeight);
  };
  draw(y, rim, 0, cutRim);
  draw(y + rim, h - 2 * rim, cutRim, height - 2 * cutRim);
  draw(y + h - rim, rim, height - cutRim, cutRim);
}

void DrawMarkerFrame(Graphics& g, int x, int y, int w, int h) {
  constexpr int capWidth = 5;
  // The frame stands 3 units outside the rectangle and its parts join without a gap. For x = 100
  // and w = 40 they cover 97 to 102, 102 to 138 and 138 to 143.
  DrawMarkerPart(g, x - 3, y - 3, capWidth, h + 6, GameView::TEX_MARKER_LEFT);
  DrawMarkerPart(g, x + 2, y - 3, w - 4, h + 6, GameView::TEX_MARKER_CENTER);
  DrawMarkerPart(g, x + w - 2, y - 3, capWidth, h + 6, GameView::TEX_MARKER_RIGHT);
}

void DrawMarker(Graphics& g, int x, int y, int w, int h, int frame) {
  constexpr int largeSize = 31;
  const bool isLarge = w >= largeSize && h >= largeSize;
  if (isLarge) x += 4, y += 3, w -= 8, h -= 6;
  // A step lasts 3 frames for a large marker and 2 for a small one. Frame 7 of a large marker is
  // step 2, with alpha 192 and a second frame 2 units further out. At step 0 both frames would
  // coincide, so one is drawn.
  const int ring = frame / (isLarge ? 3 : 2) % std::ssize(MARKER_ALPHAS);
  const RenderModeGuard fading(g, Graphics::OP_ADD, MARKER_ALPHAS[ring], 255 - MARKER_ALPHAS[ring]);
  DrawMarkerFrame(g, x, y, w, h);
  if (ring > 0) DrawMarkerFrame(g, x - ring, y - ring, w + 2 * ring, h + 2 * ring);
}

}  // namespace

void GameView::DrawControl(Graphics& g, Request& area) {
  constexpr int signInset = 15;
  const int middle = area.y + area.h / 2;
  if (area.id == ID_TRACKBAR) {
    DrawTrackBar(g, area);
  } else if (area.id == ID_PLUS) {
    DrawImage(g, area.x + signInset, middle, CheckTouch(area.id, area.value) ? TEX_PLUS_L : TEX_PLUS);
  } else if (area.id == ID_MINUS) {
    DrawImage(g, area.x + area.w - signInset, middle, CheckTouch(area.id, area.value) ? TEX_MINUS_L : TEX_MINUS);
  } else if (TouchAreas::IsScrollBar(area.id)) {
    DrawScrollBar(g, area);
  }
}

void GameView::DrawTrackBar(Graphics& g, Request& area) {
  if (!area.option.dragCell) throw ArgumentException("a track bar needs cells");
  const int top = area.y + (area.h - 4) / 2;
  g.SetColor(Palette::DEF_COLOR_BLACK);
  // Two bars, the taller one a unit shorter at either end, give the line rounded ends.
  g.FillRect(area.x + 1, top, area.w - 2, 4);
  g.FillRect(area.x, top + 1, area.w, 2);

  // The cells divide the width into columns - 1 steps. With w = 102 and 11 columns a step is 10,
  // so value 3 puts the thumb 30 units to the right. The area then shrinks to 32 units around it.
  const int thumbX = area.x + GetDrawnValue(area.value) * Div(area.w - 2, area.option.dragCell->columns - 1);
  DrawImage(g, thumbX, top + 2, TEX_TRACK_BAR);
  area.x = thumbX - 15;
  area.w = 32;
}

void GameView::DrawScrollBar(Graphics& g, Request& area) {
  TouchOption& option = area.option;
  const int items = option.args[0], visible = option.args[1];
  const bool isDragged = visible < items && CheckFirstTouch(area.id, area.value);
  if (isDragged) ClearMarker();
  addScrollMargin_ = option.Check(TouchOption::FLAG_SCROLL_BAR_ADD_MARGIN);
  if (area.id == ID_VSCROLLBAR3) return;

  const int style = area.id == ID_VSCROLLBAR ? SCROLL_STYLE_BOXED : SCROLL_STYLE_LINED;
  const std::optional<Thumb> thumb = DrawVerticalScroll(g, area.x, area.y, area.w, area.h, GetDrawnValue(area.value),
                                                        items - 1, visible, isDragged, style);
  // Without a thumb the request keeps the rectangle of the whole bar.
  if (!thumb) return;
  if (!isDragged) {
    area.y = thumb->top, area.w = 5, area.h = thumb->length;
    return;
  }
  if (visible == 1) {
    // With one visible item the drag reports a row directly. The cells need absolute positions,
    // because _addTouch later shifts the area but not dragCell.
    option.dragCell = {area.x + g.GetOriginX(), area.y + g.GetOriginY(), area.w, area.h, 0, items};
  } else {
    // The finger's way for one item: a bar of 200 with a thumb of 50 and 30 hidden items gives 5.
    // It must be worked out before area.h is overwritten below; isDragged guarantees a divisor
    // above zero.
    const float step = static_cast<float>(area.h - thumb->length) / (items - visible);
    option.dragGridH = step > 0 ? step : 1;
  }
  // The drag stays on the bar wherever the finger goes.
  option.flag |= TouchOption::FLAG_MAX_PRIORITY | TouchOption::FLAG_CANCEL_SCREEN_LIMIT;
  area.x -= 30, area.y = -1000, area.w = 125, area.h = 2000;
}

std::optional<GameView::Thumb> GameView::DrawVerticalScroll(Graphics& g, int x, int y, int w, int h, int value,
                                                            int maximum, int largeChange, bool touch, int type) {
  if (type == SCROLL_STYLE_BOXED) {
    x += 1, h -= 2;
    g.DrawRect2(x, y, w, h, Palette::DEF_SCROLL_BAR_BORDER_COLOR);
    g.FillRect(x + 1, y + 1, w - 2, h - 2, Palette::DEF_SCROLL_BAR_BG_COLOR);
  } else {
    constexpr int ground = Palette::Rgb(168, 95, 80), line = Palette::Rgb(202, 150, 66);
    g.FillRect(x, y - 1, w + 2, h + 2, ground);
    g.FillRect(x + w / 2, y, 1, h - 2, line);
    g.FillRect(x, y, w, 1, line);
    g.FillRect(x, y + h - 3, w, 1, line);
  }
  const std::optional<Thumb> thumb = TouchAreas::ThumbOf(y, h, value, maximum + 1, largeChange);
  const int color = touch ? DRAGGED_THUMB_COLOR : Palette::DEF_SCROLL_BAR_COLOR;
  if (thumb) g.FillRect(x + 1, thumb->top + 1, w - 2, thumb->length - 1, color);
  return thumb;
}

void GameView::DrawArrow(Graphics& g, int id, int value, int frame, int& x, int& y, Rect& bounds) {
  const bool pointsLeft = frame == 0 || frame == 3;
  const int resting = pointsLeft ? TEX_LEFT_ARW : TEX_RIGHT_ARW,
            pressed = pointsLeft ? TEX_LEFT_ARW_L : TEX_RIGHT_ARW_L;
  const int sprite = CheckTouch(id, value) ? pressed : resting;
  const ImageRect image = GetImageRect(sprite);
  // Moves the arrow so that its middle meets that of the bounds. With x = 40, bounds from 50 to 70
  // and an image from 0 to 30, x becomes 45 and both middles lie at 60.
  x += ToInt(bounds.X - x + bounds.Width / 2 - (image.x + image.width / 2));
  y += ToInt(bounds.Y - y + bounds.Height / 2 - (image.y + image.height / 2));
  DrawImage(g, x, y, sprite);

  bounds = {ToInt(x + image.x), ToInt(y + image.y), ToInt(image.width), ToInt(image.height)};
  if (id == ID_DLGPAGE) return;
  // The area gains 30 units on the side it reaches to and 10 on the other. The L and R ids fix
  // that side, whichever way the arrow points.
  const bool reachesLeft = id == ID_ARROWPRESS_L || (pointsLeft && id != ID_ARROWPRESS_R);
  bounds = {bounds.X - (reachesLeft ? 30 : 10), bounds.Y - 10, bounds.Width + 40, bounds.Height + 20};
}

void GameView::DrawHighlight(Graphics& g, const Request& area, const Frame& frame) {
  const TouchOption& option = area.option;
  if (option.Check(TouchOption::FLAG_MARKER) && CheckMarker(area.id, area.value) && !IsTouch()) {
    delayPaintBuffer_.push_back({area.x, area.y, area.w, area.h, frame.scale});
  }
  if (!option.Check(TouchOption::FLAG_TOUCH_F_RECT | TouchOption::FLAG_TOUCH_RECT | TouchOption::FLAG_TOUCH_LIGHT))
    return;

  // The rectangle already contains the origin, which would otherwise be added twice. A delayed
  // request may also bring a scale other than the current one of g.
  const AbsoluteOriginGuard origin(g, 0, 0);
  const ScaleGuard scale(g, g.IsGUI() ? frame.scale : g.GetScale());
  const auto fill = [&](int color, int srcRatio, int dstRatio) {
    const RenderModeGuard blended(g, Graphics::OP_ADD, srcRatio, dstRatio);
    const Array<int>& box = option.args;
    if (box.empty()) return g.FillRect(area.x, area.y, area.w, area.h, color);
    g.FillRect(box[0] + frame.originX, box[1] + frame.originY, box[2], box[3], color);
  };
  // The low 16 bits are compared with the stored value; an area of value 0 never counts as chosen.
  const auto isChosen = [&] { return area.value != 0 && Get(area.value) == (area.value & 0xFFFF); };

  if (option.Check(TouchOption::FLAG_TOUCH_F_RECT) && !isChosen()) {
    constexpr int pulseFrames = 45, strongest = 96;
    // Half a sine wave in 45 frames: nothing at frame 0, nearly 96 at frame 22, then back towards
    // nothing.
    const int strength = ToInt(std::sin(loopFrame_ % pulseFrames * std::numbers::pi / pulseFrames) * strongest);
    fill(HIGHLIGHT_COLOR, strength, 255 - strength);
  }
  if (option.Check(TouchOption::FLAG_TOUCH_RECT)) {
    const int inset = loopFrame_ / 12 % 2;
    g.DrawRect2(area.x + inset, area.y + inset, area.w - 2 * inset, area.h - 2 * inset, HIGHLIGHT_COLOR);
  }
  if (option.Check(TouchOption::FLAG_TOUCH_LIGHT) && CheckTouch(area.id, area.value)) fill(Graphics::WHITE, 64, 255);
}

/// After all surfaces have drawn, in pixels of the screen.
void GameView::DrawMarkers(Graphics& g) {
  for (const MarkerPaint& marker : std::exchange(delayPaintBuffer_, {})) {
    const ScaleGuard scale(g, marker.scale);
    // The origin is divided by the scale that will multiply it: at 200, a surface at 100 needs 50.
    const AbsoluteOriginGuard origin(g, GetX() * 100 / marker.scale, GetY() * 100 / marker.scale);
    DrawMarker(g, marker.x, marker.y, marker.w, marker.h, markComponentFrame_);
    // Counting here lets the animation rest while no marker is drawn.
    CountUp(markComponentFrame_);
  }
}
