/*
 * Turns keys, drags, flings and the wheel into a cursor and a pixel offset for a grid of items.
 * Touch events change the offset at once or leave a speed behind, which Update then uses up bit by
 * bit. Update also moves the cursor by keys, derives the selected index and the first visible
 * line, and brings the offset back into range. The drawing methods register the touch areas, and
 * items get none while a drag is under way.
 */
#include "game/screens/toolkit/ScrollList.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/Graphics.h"
#include "framework/runtime/math/Graph.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "game/screens/toolkit/Windows.h"

namespace {

/// A touch that has moved further scrolls and chooses nothing.
constexpr float LIST_TAP_SLACK = 3;
// Below this speed a fling stops, as dividing alone would not bring it to 0 for a long time.
constexpr float FLING_SPEED_MIN = 0.5f;

}  // namespace

ScrollList::ScrollList(int width, int height, int elementsNum, int elementsMaxNum, int lineHeight, int lineSpace)
    : width_(width),
      height_(height),
      elementsNum_(elementsNum),
      elementsMaxNum_(elementsMaxNum),
      lineHeight_(lineHeight),
      lineSpace_(lineSpace) {}

// Measures

int ScrollList::GetLinesNum() const { return Div(elementsMaxNum_ + width_ - 1, width_); }

// Just the last line can be shorter: 10 items in 4 columns make lines of 4, 4 and 2.
int ScrollList::GetLineElementsNum(int lineNo) const {
  return lineNo == GetLinesNum() - 1 ? GetLastLineElementsNum() : width_;
}

int ScrollList::GetLastLineElementsNum() const {
  const int rest = Rem(elementsMaxNum_, width_);
  // No remainder means that the last line is full, not empty.
  return rest == 0 ? width_ : rest;
}

int ScrollList::GetCurrentColumnElementsNum() const {
  if (width_ == 0) return -1;
  // Columns beyond the end of the last line have one line less. With 10 items in 4 columns,
  // columns 0 and 1 have 3 lines, columns 2 and 3 have 2.
  return cursorX_ < GetLastLineElementsNum() ? GetLinesNum() : GetLinesNum() - 1;
}

// Keys and scrolling

int ScrollList::Update() {
  Canvas& canvas = Canvas::GetInstance();
  // The first key wins if both repeat in the same update; 0 means neither.
  const auto firstRepeated = [&canvas](int key, int otherKey) {
    return canvas.CheckKeyRepeat(key) ? key : canvas.CheckKeyRepeat(otherKey) ? otherKey : 0;
  };

  int firstLine = Div(std::abs(touchScroll_), GetElementHeight());
  const int vertical = firstRepeated(Canvas::KEY_DOWN, Canvas::KEY_UP);
  if (vertical != 0) {
    firstLine = MoveLine(vertical == Canvas::KEY_DOWN ? 1 : -1, firstLine);
  } else {
    Glide();
  }
  const int horizontal = firstRepeated(Canvas::KEY_RIGHT, Canvas::KEY_LEFT);
  if (horizontal != 0) MoveColumn(horizontal == Canvas::KEY_RIGHT ? 1 : -1);

  select_ = cursorX_ + cursorY_ * width_;
  // Here elementsNum_ is compared with the visible lines, so it acts as a number of lines.
  scrollValue_ = std::clamp(firstLine, 0, std::max(elementsNum_ - height_, 0));
  // MoveLine and Glide may leave the offset outside its range. With 2 lines in a window of 5,
  // moving to the last line sets it to three lines above the start, and this makes it 0 again.
  ScrollTo(touchScroll_);
  const bool isKeyHeld = canvas.CheckKeyState(Canvas::KEY_DOWN) || canvas.CheckKeyState(Canvas::KEY_UP);
  FadeScrollBar(touchScrollSpeed_ != 0 || GameView::GetInstance()->CheckFirstTouch(GameView::ID_CAMERA) || isKeyHeld);
  return vertical | horizontal;
}

int ScrollList::MoveLine(int step, int firstLine) {
  const int lastLine = std::max(GetLinesNum() - 1, 0), pitch = GetElementHeight();
  cursorY_ = Lib::Wrap(cursorY_ + step, 0, lastLine);
  // The last line may end left of the cursor's column, so the cursor moves to its last item.
  if (cursorY_ == lastLine) cursorX_ = std::max(std::min(cursorX_, GetLastLineElementsNum() - 1), 0);
  // A key stops a fling, which would carry the list away from the cursor.
  touchScrollSpeed_ = 0;

  if (cursorY_ == 0 || cursorY_ == lastLine) {
    firstLine = cursorY_ == 0 ? 0 : GetLinesNum() - height_;
    touchScroll_ = -firstLine * pitch;
  } else if (cursorY_ * pitch < -touchScroll_) {
    // The cursor's line is cut off at the top or lies above, so it becomes the first one shown.
    touchScroll_ = -cursorY_ * pitch;
  } else if (cursorY_ >= firstLine + height_) {
    touchScroll_ = (height_ - 1 - cursorY_) * pitch;
  }
  return firstLine;
}

void ScrollList::MoveColumn(int step) {
  cursorX_ = Lib::Wrap(cursorX_ + step, 0, std::max(GetCurrentLineElementsNum() - 1, 0));
}

void ScrollList::Glide() {
  if (touchScrollSpeed_ == 0) return;
  // The offset is in whole pixels, so the fraction that ToInt drops is kept for the next update.
  // Slow flings would otherwise stall.
  touchScrollDecimal_ += touchScrollSpeed_;
  touchScrollSpeed_ /= flingDamping_;
  if (std::abs(touchScrollSpeed_) < FLING_SPEED_MIN) touchScrollSpeed_ = 0;
  const int pixels = ToInt(touchScrollDecimal_);
  touchScrollDecimal_ -= static_cast<float>(pixels);
  touchScroll_ -= pixels;
}

void ScrollList::ScrollTo(int offset) {
  // With 10 lines, 4 of them visible and 20 pixels each, the offset may go from -120 to 0. If
  // everything fits it stays 0.
  const int hiddenLines = std::max(GetLinesNum() - height_, 0);
  touchScroll_ = std::min(std::max(offset, -hiddenLines * GetElementHeight()), 0);
}

void ScrollList::FadeScrollBar(bool isMoving) {
  // Movement sets the frame to -10, and the fade begins when it has counted up to 0. The bar stays
  // at alpha 128 afterwards and doesn't vanish.
  scrollBarFrame_ = isMoving ? -BAR_FADE_DELAY : std::min(scrollBarFrame_ + 1, BAR_FADE_LENGTH);
  scrollBarAlpha_ = Graph::Easing(255, 128, BAR_FADE_LENGTH, scrollBarFrame_, -80);
}

void ScrollList::ScrollDown() {
  touchScroll_ -= GetElementHeight();
  Update();
}

void ScrollList::ResetScroll() {
  touchScroll_ = select_ = scrollValue_ = cursorX_ = cursorY_ = 0;
  Update();
}

// Touches

void ScrollList::OnTouchEvent(int type, int /*v*/, const TouchEvent& e) {
  switch (type) {
    case TouchEvent::TYPE_DOWN:
      touchCameraPoint_.Clear();
      touchDragDistance_ = 0;
      // Each new touch may choose an item again until it proves to be a drag.
      listTouchComponentEnable_ = true;
      break;
    case TouchEvent::TYPE_GRID_DRAG:
      Drag({e.dx, e.dy});
      break;
    case TouchEvent::TYPE_UP:
      if (touchCameraPoint_.HasMoved()) {
        touchScrollDecimal_ = 0;
        // The sign is turned because Glide subtracts the speed: an upward swipe has a negative y
        // and must go on lowering the offset.
        touchScrollSpeed_ = static_cast<float>(-touchCameraPoint_.GetSpeed().y);
      }
      break;
    case TouchEvent::TYPE_WHEEL:
      ScrollTo(touchScroll_ + e.dy);
      touchScrollSpeed_ = 0;
      // Starts the fade from full alpha without the delay that follows other movement.
      scrollBarFrame_ = 0;
      break;
  }
}

void ScrollList::Drag(Vector2D step) {
  ScrollTo(touchScroll_ + step.y);
  // The sum is signed, so a finger that trembles 2 down and 2 up is back at 0 and still counts as
  // a tap.
  touchDragDistance_ += static_cast<float>(step.y);
  if (std::abs(touchDragDistance_) > LIST_TAP_SLACK) listTouchComponentEnable_ = false;
  touchCameraPoint_.Note(step);
}

// Drawing

void ScrollList::DrawScrollBar(Graphics& g, int x, int y) const {
  Windows::DrawScrollBar(g, x, y, 5, GetAreaHeight(), GetLinesNum(), height_, scrollValue_, scrollBarAlpha_);
}

void ScrollList::AddAreaTouch(Graphics& g, int x, int y, int w, int value) const {
  if (GameView::GetInstance()->CheckFirstTouch(GameView::ID_CAMERA)) {
    // The drag keeps the list wherever the finger goes.
    GameView::AddTouch(g, GameView::ID_CAMERA, -1000, -1000, 2000, 2000, value,
                       TouchOption::Drag(1, 1, TouchOption::FLAG_CANCEL_SCREEN_LIMIT));
  } else {
    GameView::AddTouch(g, GameView::ID_CAMERA, x, y, w, GetAreaHeight(), value,
                       TouchOption::Drag(1, 1, TouchOption::FLAG_THROUGH));
  }
}

void ScrollList::ClipRect(Graphics& g, int x, int y, int w) const { ClipRect(g, x, y, w, GetAreaHeight() + 1); }

void ScrollList::ClipRect(Graphics& g, int x, int y, int w, int h) const { g.ClipRect(x, y, w, h, true); }

void ScrollList::PopClip(Graphics& g) const { g.PopClip(); }

void ScrollList::AddElementTouch(Graphics& g, int x, int y, int w, int h, int topY, int areaH, int index,
                                 int flag) const {
  AddElementTouch(g, x, y, w, h, topY, areaH, index, flag, GameView::VALUE_SELECT);
}

void ScrollList::AddElementTouch(Graphics& g, int x, int y, int w, int h, int topY, int areaH, int index, int flag,
                                 int value) const {
  AddElementTouch(g, x, y, w, h, topY, areaH, index, flag, value, GameView::ID_LIST);
}

void ScrollList::AddElementTouch(Graphics& g, int x, int y, int w, int h, int topY, int areaH, int index, int flag,
                                 int value, int id) const {
  constexpr int overhang = 2;
  if (!listTouchComponentEnable_) return;
  // An item half scrolled out can be touched just where it shows, plus 2 pixels. With a band from
  // 100 to 180, an item at 90 of height 20 gets the area from 98 to 110.
  const int top = std::max(y, topY - overhang), bottom = std::min(y + h, topY + areaH + overhang);
  if (bottom <= top) return;
  // Index and value share one number, so the index must not reach the bits of the value.
  GameView::AddTouch(g, id, x, top, w, bottom - top, index | value, TouchOption::Create(flag).Margin(0, 0, 0, 0));
}

void ScrollList::AddElementtouch(Graphics& g, int x, int y, int w, int topY, int index) const {
  AddElementTouch(g, x, y, w, GetElementHeight(), topY, GetAreaHeight(), index);
}
