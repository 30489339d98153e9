/*
 * Works out the ground on which a touch area answers, and where the thumb of a scroll bar lies.
 * WithMargins widens a rectangle by the margins of its id, CutToScreen trims edges to the screen,
 * and SplitOverlap divides what two areas both claim. IsMeantFor judges touches in a margin that
 * land on something else. Margins and rules come from one constant table indexed by id, and
 * nothing is kept between calls; SplitOverlap changes the areas it is given.
 */
#include "game/screens/surfaces/TouchAreas.h"

#include <algorithm>
#include <cstdint>

namespace {

struct TouchParams {
  std::array<int, 4> margin;  // left, right, top, bottom
  bool collides;              // shares the ground with areas of its id
  bool staysOnScreen;
};

// The position of a row is the id, so the order must follow the ID_ constants. A negative margin
// shrinks the area: ID_SLIST with x = 100 and w = 50 reaches from 20 to 140.
constexpr std::array<TouchParams, 35> TOUCHPARAMS{{
    {{10, 10, 10, 10}, true, true},     // ID_TITLEMENU
    {{120, 120, 120, 20}, true, true},  // ID_DLGPAGE
    {{31, 31, 18, 18}, true, true},     // ID_DLGCMD
    {{16, 16, 8, 8}, true, true},       // ID_DLGSEL
    {{}, false, true},                  // ID_KEYCLICK
    {{}, true, true},                   // ID_KEYPRESS
    {{}, true, true},                   // ID_KEYDOWN
    {{}, true, true},                   // ID_KEYUP
    {{40, 40, 10, 10}, true, true},     // ID_MAINMENU
    {{40, 40, 10, 10}, true, true},     // ID_SUBMENU
    {{240, 240, 10, 10}, true, true},   // ID_LIST
    {{80, -10, 3, 3}, true, true},      // ID_SLIST
    {{20, 40, 0, 0}, false, true},      // ID_VSCROLLBAR
    {{}, false, false},                 // ID_VSCROLLBTN
    {{20, 40, 0, 0}, false, true},      // ID_VSCROLLBAR2
    {{20, 40, 0, 0}, false, true},      // ID_VSCROLLBAR3
    {{}, false, true},                  // ID_UNMARKER
    {{}, false, true},                  // ID_CAMERA
    {{}, true, true},                   // ID_ARROW
    {{}, false, false},                 // ID_TRACKBAR
    {{}, true, true},                   // ID_PLUS
    {{}, true, true},                   // ID_MINUS
    {{}, true, true},                   // ID_OVER
    {{}, true, true},                   // ID_ARROWPRESS
    {{}, true, true},                   // ID_ARROWPRESS_L
    {{}, true, true},                   // ID_ARROWPRESS_R
    {{}, true, true},                   // ID_NOTES
    {{}, true, true},                   // ID_ARROW_UD_PRESS
    {{}, false, true},                  // ID_SHORTCUT
    {{10, 10, 10, 10}, true, false},    // ID_ENTER
    {{}, true, true},                   // ID_DRUG_CLICK
    {{}, true, true},                   // ID_BUTTON
    {{}, true, true},                   // ID_SCREEN_SHOT
    {{}, true, true},                   // ID_TANSYUKU
    {{}, true, true},                   // ID_USE_COIN
}};

bool HasParams(int id) { return id >= 0 && id < std::ssize(TOUCHPARAMS); }

const TouchParams& ParamsOf(int id) {
  if (!HasParams(id)) throw IndexOutOfRangeException("touch id " + std::to_string(id));
  return TOUCHPARAMS[id];
}

/// The framework's buttons bring ids of their own, which collide with nothing.
bool CollidesWith(const TouchComponent& area, int id) {
  if (!HasParams(id)) return false;
  // Going through 32 unsigned bits leaves the upper half zero, so ids 32 to 34 cannot be named
  // here; the 64-bit type keeps the shift by them defined.
  const std::uint64_t named = static_cast<std::uint32_t>(area.option.collisionBits);
  return (id == area.id && TOUCHPARAMS[id].collides) || (named >> id & 1) != 0;
}

/// An area along one direction.
struct Span {
  // References into the area itself, so that ShareOverlap, which takes its spans by value, still
  // changes the area.
  int& start;
  int& length;
  int drawnStart, drawnEnd;

  int End() const { return start + length; }
  bool IsDrawnBefore(const Span& other) const { return drawnEnd <= other.drawnStart; }
};

Span Across(TouchComponent& area) { return {area.x, area.width, area.drawn.Left(), area.drawn.Right()}; }
Span Down(TouchComponent& area) { return {area.y, area.height, area.drawn.Top(), area.drawn.Bottom()}; }

/// They meet in the middle of their overlap, but no margin reaches into what the other one shows.
void ShareOverlap(Span first, Span second, bool knowsDrawn) {
  // The end is kept first, because moving the start below would move End() too. With 0 to 100 and
  // 80 to 160 the overlap is 20 and the border 90; if the first is drawn up to 93 and the second
  // from 95, the border becomes 93.
  const int end = second.End(), overlap = first.End() - second.start;
  int border = first.End() - overlap / 2;
  if (knowsDrawn && first.IsDrawnBefore(second)) border = std::clamp(border, first.drawnEnd, second.drawnStart);
  first.length = border - first.start;
  second.start = border;
  second.length = end - border;
}

}  // namespace

Edges TouchAreas::WithMargins(int id, int x, int y, int w, int h, const TouchOption& option) {
  const auto [left, right, top, bottom] = option.margin.value_or(ParamsOf(id).margin);
  return {x - left, y - top, x + w + right, y + h + bottom};
}

Edges TouchAreas::CutToScreen(int id, const TouchOption& option, Edges edges, int width, int height) {
  if (!ParamsOf(id).staysOnScreen || option.Check(TouchOption::FLAG_CANCEL_SCREEN_LIMIT)) return edges;
  return {std::max(edges.left, 0), std::max(edges.top, 0), std::min(edges.right, width),
          std::min(edges.bottom, height)};
}

void TouchAreas::SplitOverlap(TouchComponent& newer, TouchComponent& older) {
  if (!CollidesWith(newer, older.id) && !CollidesWith(older, newer.id)) return;
  if (newer.GetPriority() != older.GetPriority()) return;
  if (!GameView::CheckHitRect(newer.x, newer.y, newer.width, newer.height, older.x, older.y, older.width,
                              older.height)) {
    return;
  }
  // A drawn width of 0 in either area counts as unknown, and then the start positions alone decide
  // the order.
  const bool knowsDrawn = newer.drawn.Width > 0 && older.drawn.Width > 0;
  // What is drawn side by side stays so, even where the margins of both begin at the edge of the screen.
  const auto inOrder = [&](Span a, Span b) {
    const bool isApart = knowsDrawn && (a.IsDrawnBefore(b) || b.IsDrawnBefore(a));
    const bool isFirst = isApart ? a.IsDrawnBefore(b) : a.start < b.start;
    return std::tuple(isFirst ? a : b, isFirst ? b : a, isApart);
  };
  const auto [left, right, isApartAcross] = inOrder(Across(older), Across(newer));
  const auto [upper, lower, isApartDown] = inOrder(Down(older), Down(newer));
  const int across = left.End() - right.start, down = upper.End() - lower.start;
  const bool isOneColumn = newer.x == older.x && newer.width == older.width;
  const bool isOneRow = newer.y == older.y && newer.height == older.height;
  // If they are drawn apart in just one direction, the split goes that way. Otherwise areas of one
  // row split across, others of one column down, and the rest where the overlap is smaller: 10
  // across and 30 down gives a split across.
  const bool splitsAcross = isApartAcross == isApartDown ? isOneRow || (across < down && !isOneColumn) : isApartAcross;
  splitsAcross ? ShareOverlap(left, right, knowsDrawn) : ShareOverlap(upper, lower, knowsDrawn);
}

// True for a touch outside what the area itself shows that lands on what the other one shows. If
// the other also lies under the area's centre, as a panel does under its button, the margin still
// counts as the area's own.
bool TouchAreas::IsMeantFor(const TouchComponent& other, const TouchComponent& area, const Point& at) {
  const Rect &shown = other.drawn, &own = area.drawn;
  const Point middle = own.Center();
  const bool isGround = shown.Contains(middle.X, middle.Y);  // on which the area lies
  const bool isMargin = own.Width > 0 && !own.Contains(at.X, at.Y);
  return isMargin && !isGround && shown.Contains(at.X, at.Y) && other.Contains(at.X, at.Y);
}

std::optional<GameView::Thumb> TouchAreas::ThumbOf(int top, int height, int first, int items, int visible) {
  // At least one place, so that an empty list does not divide by zero.
  const int places = std::max({items, visible, 1});
  const int thumbTop = top + first * height / places;
  // With top 10, height 100, 20 items and 5 visible, first = 5 gives a thumb at 35 of length 25.
  // With first = 15 it starts at 85 and is cut to 24, one short of the bar's end.
  const int length = std::min(visible * height / places, top + height - 1 - thumbTop);
  if (length < 1) return std::nullopt;
  return GameView::Thumb{thumbTop, length};
}

bool TouchAreas::IsScrollBar(int id) {
  return id == GameView::ID_VSCROLLBAR || id == GameView::ID_VSCROLLBAR2 || id == GameView::ID_VSCROLLBAR3;
}
