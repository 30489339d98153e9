/*
 * Lays a list out as a grid of numMaxViewW_ columns, moves a cursor through it by keys and scrolls
 * so that the cursor's row shows. ScrollList works in pixels: touchScroll_ runs from 0 down to a
 * negative limit, and scrollValue_ is the top row worked out from it. UpdateScrollList works in
 * whole rows and sets scrollValue_ without the pixel position. Both paths share cursorPos_ and the
 * helpers that wrap it at the ends and fit it to a short last row.
 */
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/CursorFrame.h"

// The grid

int SubForm::GetLinesNum() const { return Div(numMaxElements_ + numMaxViewW_ - 1, numMaxViewW_); }

int SubForm::GetLineElementsNum(int lineNo) const {
  const int lines = GetLinesNum();
  if (lines == 0) return 0;
  // Ten elements in rows of four make three lines, and the last one holds 10 - 2 * 4 = 2.
  return lineNo < lines - 1 ? numMaxViewW_ : numMaxElements_ - (lines - 1) * numMaxViewW_;
}

int SubForm::GetCurrentColumnElementsNum() const {
  if (numMaxViewW_ == 0) return -1;
  const int lines = GetLinesNum();
  // Columns past the end of the last row are one shorter: with ten elements in rows of four,
  // columns 0 and 1 have three and columns 2 and 3 have two.
  return cursorPos_.x < GetLineElementsNum(lines - 1) ? lines : std::max(lines - 1, 0);
}

// Moving through it

int SubForm::ScrollList(int h, int space, bool forceScroll, bool keyEnable, bool upDown) {
  // MoveList works out the row pitch from these two, so they are stored first.
  listBoxHeight_ = h;
  space_ = space;
  const int moved = MoveList(keyEnable ? ReadListKeys() : ListKeys(), forceScroll, upDown);
  if (keyEnable) SelectAtCursor();
  FadeScrollBar(keyEnable && IsUpOrDownHeld());
  return moved;
}

void SubForm::ScrollListAndButton(int h, int space) {
  const ListKeys keys = ReadListKeys();
  const int lastRow = std::max(GetLinesNum() - 1, 0);
  if (!isOnButton_) {
    // A key that would wrap the cursor goes to the button instead. ScrollList then runs with its
    // keys off, so the cursor keeps its row.
    isOnButton_ = (keys.down && cursorPos_.y == lastRow) || (keys.up && cursorPos_.y == 0);
  } else if (keys.down || keys.up) {
    isOnButton_ = false;
    cursorPos_.y = keys.down ? lastRow : 0;  // from where the key wraps round
  }
  // On leaving the button, ScrollList reads the keys again and StepCursorRow does the wrap, so
  // Down goes from the last row to row 0.
  ScrollList(h, space, false, !isOnButton_);
}

int SubForm::UpdateScrollList() {
  const int moved = MoveListByRows(ReadListKeys());
  SelectAtCursor();
  return moved;
}

std::optional<int> SubForm::TakeSortOrder() {
  // Emptying form_ first means that the result of one menu is taken only once.
  const Ref<MyFormBase> menu = std::exchange(form_, nullptr);
  if (!menu || menu->GetResult() == -1) return std::nullopt;
  cursorPos_ = {};
  select_ = scrollValue_ = touchScroll_ = 0;
  touchScrollSpeed_ = 0;
  return menu->GetResult();
}

int SubForm::MoveList(ListKeys keys, bool forceScroll, bool upDown) {
  constexpr float FRICTION = 1.2f;
  int moved = MoveListVertically(keys, forceScroll, FRICTION);
  moved |= MoveCursorSideways(keys, upDown);
  ClampListScroll();
  return moved;
}

int SubForm::MoveListByRows(ListKeys keys) {
  int moved = 0;
  if (keys.down || keys.up) {
    StepCursorRow(keys.down ? 1 : -1);
    KeepCursorInLastRow();
    const int lastTop = std::max(GetLinesNum() - numMaxViewH_, 0);
    // Scrolls no further than needed. With three rows in view from row 0, a cursor on row 3 gives
    // 3 - 3 + 1 = 1; a cursor above the top row becomes the top row.
    const int showingCursor = std::min(std::max(scrollValue_, cursorPos_.y - numMaxViewH_ + 1), cursorPos_.y);
    scrollValue_ = std::min(showingCursor, lastTop);
    moved = keys.down ? Canvas::KEY_DOWN : Canvas::KEY_UP;
  }
  return moved | MoveCursorSideways(keys, false);
}

SubForm::ListKeys SubForm::ReadListKeys() const {
  return {canvas_->CheckKeyRepeat(Canvas::KEY_DOWN), canvas_->CheckKeyRepeat(Canvas::KEY_UP),
          canvas_->CheckKeyRepeat(Canvas::KEY_RIGHT), canvas_->CheckKeyRepeat(Canvas::KEY_LEFT)};
}

bool SubForm::IsUpOrDownHeld() const {
  return canvas_->CheckKeyState(Canvas::KEY_DOWN) || canvas_->CheckKeyState(Canvas::KEY_UP);
}

int SubForm::MoveListVertically(ListKeys keys, bool forceScroll, float friction) {
  const int pitch = listBoxHeight_ + space_, lines = GetLinesNum();
  int top = Div(std::abs(touchScroll_), pitch);
  if (keys.down || keys.up) {
    StepCursorRow(keys.down ? 1 : -1);
    // Forced scrolling puts the cursor's row at the top, so Down wraps once no full view is left
    // below: with ten rows and four in view, row 7 becomes row 0.
    if (keys.down && forceScroll && cursorPos_.y > lines - numMaxViewH_) cursorPos_.y = 0;
    KeepCursorInLastRow();

    const int row = cursorPos_.y;
    if (row == 0 || row == lines - 1) {
      // Negative when the rows don't fill the view; the clamps on scrollValue_ and touchScroll_
      // bring that back to 0.
      top = row == 0 ? 0 : lines - numMaxViewH_;
      touchScroll_ = -top * pitch;
    } else if (row >= top + numMaxViewH_) {
      // Puts the row at the bottom of the view: row 4 with four in view and a pitch of 40 gives
      // -40.
      touchScroll_ = (numMaxViewH_ - 1 - row) * pitch;
    } else if (row * pitch < -touchScroll_ || forceScroll) {
      touchScroll_ = -row * pitch;
    }
    // A key stops a list that is still coasting.
    touchScrollSpeed_ = 0;
  } else {
    CoastList(friction);
  }
  scrollValue_ = std::max(std::min(top, numElements_ - numMaxViewH_), 0);
  return keys.down ? Canvas::KEY_DOWN : keys.up ? Canvas::KEY_UP : 0;
}

int SubForm::MoveCursorSideways(ListKeys keys, bool upDown) {
  if (keys.right) {
    if (++cursorPos_.x >= GetCurrentLineElementsNum()) {
      cursorPos_.x = 0;
      if (upDown) StepCursorRow(1);
    }
    return Canvas::KEY_RIGHT;
  }
  if (keys.left) {
    if (--cursorPos_.x < 0) {
      // The row changes first, because the new column is the last one of the row arrived at.
      if (upDown) StepCursorRow(-1);
      cursorPos_.x = std::max(GetCurrentLineElementsNum() - 1, 0);
    }
    return Canvas::KEY_LEFT;
  }
  return 0;
}

void SubForm::StepCursorRow(int step) {
  const int lastRow = std::max(GetLinesNum() - 1, 0);
  cursorPos_.y += step;
  if (cursorPos_.y < 0) {
    cursorPos_.y = lastRow;
  } else if (step > 0 && cursorPos_.y > lastRow) {
    cursorPos_.y = 0;
  }
}

// The last row may be shorter than the others.
void SubForm::KeepCursorInLastRow() {
  if (cursorPos_.y == GetLinesNum() - 1) cursorPos_.x = std::min(cursorPos_.x, GetCurrentLineElementsNum() - 1);
}

void SubForm::CoastList(float friction) {
  constexpr float SLOWEST = 0.5f;
  if (touchScrollSpeed_ == 0) return;
  touchScrollDecimal_ += touchScrollSpeed_;
  // Division alone would not end the coast soon, hence the cut: a speed of 1 falls to 0.83, 0.69,
  // 0.58 and 0.48, which becomes 0.
  touchScrollSpeed_ /= friction;
  if (std::abs(touchScrollSpeed_) < SLOWEST) touchScrollSpeed_ = 0;
  const int pixels = ToInt(touchScrollDecimal_);
  // The fraction is kept for the next call, so slow movement isn't lost.
  touchScrollDecimal_ -= static_cast<float>(pixels);
  touchScroll_ -= pixels;
}

void SubForm::ClampListScroll() {
  // With ten rows, four in view and a pitch of 40, touchScroll_ stays between -240 and 0.
  const int hiddenRows = std::max(GetLinesNum() - numMaxViewH_, 0);
  touchScroll_ = std::min(std::max(touchScroll_, -hiddenRows * (listBoxHeight_ + space_)), 0);
}

void SubForm::FadeScrollBar(bool keysHeld) {
  constexpr int FRAMES = 10;  // for which it stays opaque, and then fades
  const bool moves = touchScrollSpeed_ != 0 || view_->CheckFirstTouch(GameView::ID_CAMERA) || keysHeld;
  // Counts from -10 to 10 after the last movement, and any movement starts it again.
  scrollBarFrame_ = moves ? -FRAMES : std::min(scrollBarFrame_ + 1, FRAMES);
  scrollBarAlpha_ = Graph::Easing(255, 128, FRAMES, scrollBarFrame_, -80);
}

// Its touch areas and its cursor

void SubForm::AddScrollListTouch(Graphics& g, int x, int y, int w, int h, int topY, int areaH, int index,
                                 std::optional<int> flag, std::optional<int> value, std::optional<int> id) {
  constexpr int RIM = 2;
  if (IsMenuSliding() || !listTouchComponentEnable_) return;
  // Cuts the area to the visible part of the list and its rim, so a row scrolled out of view can't
  // be touched.
  const int top = std::max(y, topY - RIM), bottom = std::min(y + h, topY + areaH + RIM);
  if (bottom <= top) return;
  const int flags = flag.value_or(TouchOption::FLAG_THROUGH | TouchOption::FLAG_MAX_PRIORITY);
  // The index and the value share one int, so the index must keep to bits that the value leaves
  // clear.
  view_->AddTouch(g, id.value_or(GameView::ID_LIST), x, top, w, bottom - top,
                  index | value.value_or(GameView::VALUE_SELECT), TouchOption::Create(flags).Margin(0, 0, 0, 0));
}

void SubForm::AddScrollListAreaTouch(Graphics& g, int x, int y, int w, int h) {
  if (IsMenuSliding()) return;
  if (view_->CheckFirstTouch(GameView::ID_CAMERA)) {
    // The drag goes on when the finger leaves the list.
    view_->AddTouch(g, GameView::ID_CAMERA, -1000, -1000, 2000, 2000, 0,
                    TouchOption::Drag(1, 1, TouchOption::FLAG_CANCEL_SCREEN_LIMIT));
  } else {
    view_->AddTouch(g, GameView::ID_CAMERA, x, y, w, h, 0, TouchOption::Drag(1, 1, TouchOption::FLAG_THROUGH));
  }
}

void SubForm::DrawCursorRect(Graphics& g, int dx, int dy, int width, int height, bool finger, bool addLR) const {
  DrawCursorFrame(g, dx, dy, width, height, frame_, finger, addLR);
}

void SubForm::DrawSubMenuCursor(Graphics& g, int x, int y, bool finger, bool addLR) const {
  DrawCursorRect(g, x, y, 171, 26, finger, addLR);
}
