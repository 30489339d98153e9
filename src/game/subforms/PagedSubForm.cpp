/*
 * Moves the cursor through a grid whose entries are spread over several pages. Keys, arrow clicks
 * and tabs may each change page_, and CountPageElements then gives the inherited list code the
 * size of the new page. That count must follow every change of page_, which has to stay an index
 * into doubleIntAry_.
 */
#include "game/subforms/PagedSubForm.h"

#include "game/subforms/Screen.h"
#include "game/subforms/widgets/Arrows.h"

void PagedSubForm::SetTouchValue(int type, int value) {
  SubForm::SetTouchValue(type, value);
  // After the base class has taken the value, or the old page would be counted.
  if (GameView::TypeOf(type) == GameView::VALUE_PAGE) CountPageElements();
}

bool PagedSubForm::OnTouchEvent(const TouchEvent& e) {
  if (e.component->id != GameView::ID_ARROW) return SubForm::OnTouchEvent(e);
  // Left to the view, a touch on an arrow would also press the key that moves the cursor.
  if (e.type != TouchEvent::TYPE_CLICK) return false;
  TurnPage(ClickPageArrow(e));
  SelectAtCursor();
  formMan_->DrawAllForms();
  return false;
}

void PagedSubForm::DrawPageArrows(Graphics& g, int leftX, int rightX, int y) const {
  constexpr int OUTSIDE = 30, INSIDE = 2;
  // 0 for ten frames, then 1 for ten, so both arrows swing outwards together.
  const int bob = frame_ % 20 / 10;
  const auto option = [](int left, int right) {
    return TouchOption::Create(TouchOption::FLAG_MAX_PRIORITY).Margin(left, right, 10, 10);
  };
  DrawArrowPair(g, GameView::ID_ARROW, leftX - bob, rightX + bob, y, option(OUTSIDE, INSIDE), option(INSIDE, OUTSIDE));
}

int PagedSubForm::UpdateScrollPageList(int h, int space) {
  if (numMaxElements_ == 0) return 0;
  listBoxHeight_ = h;
  space_ = space;
  const int moved = MovePageList(ReadListKeys());
  SelectAtCursor();
  FadeScrollBar(IsUpOrDownHeld());
  return moved;
}

int PagedSubForm::MovePageList(ListKeys keys) {
  constexpr float FRICTION = 1.75f;
  int moved = MoveListVertically(keys, false, FRICTION);
  if (keys.right) {
    // With a single page TurnPage only resets the column, so the cursor wraps within its row.
    if (++cursorPos_.x >= GetCurrentLineElementsNum()) TurnPage(1);
    moved |= Canvas::KEY_RIGHT;
  } else if (keys.left) {
    if (--cursorPos_.x < 0) {
      TurnPage(-1);
      // The row is now that of the new page, and an empty one would give -1.
      cursorPos_.x = std::max(GetCurrentLineElementsNum() - 1, 0);
    }
    moved |= Canvas::KEY_LEFT;
  }
  ClampListScroll();
  return moved;
}

void PagedSubForm::TurnPage(int step) {
  cursorPos_.x = 0;
  if (numMaxPages_ > 1) {
    cursorPos_.y = scrollValue_ = touchScroll_ = 0;
    touchScrollSpeed_ = 0;
  }
  // When all pages are empty this ends where it began.
  for (int tries = numMaxPages_; tries > 0; --tries) {
    // Adding the number of pages keeps the remainder from being negative: from page 0 of 4, step
    // -1 gives 3.
    page_ = (page_ + step + numMaxPages_) % numMaxPages_;
    if (!doubleIntAry_[page_].empty()) break;
  }
  CountPageElements();
}

void PagedSubForm::CountPageElements() { numElements_ = numMaxElements_ = doubleIntAry_[page_].Length(); }
