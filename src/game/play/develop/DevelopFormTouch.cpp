/*
 * Turns touches and keys into battle commands and moves the sideways strip of helpers. Clicks on
 * members and helpers are obeyed while time remains and the time gauge can advance, but camera
 * events reach the strip regardless. The strip's position is touchScroll_, a pixel offset running
 * from 0 down to a negative limit; dragging, the wheel, the cursor keys and coasting change it,
 * and ClampHelperStrip bounds it. InitHelperStrip has to come first, and ScrollHorizontalList
 * supplies the cell width and gap the other steps calculate with.
 */
#include <algorithm>
#include <cstdlib>

#include "base/Numbers.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/touch/TouchEvent.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Surroundings.h"
#include "game/play/develop/BattleSupport.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/SubForm.h"

namespace {

constexpr int STRIP_CELLS_SHOWN = 6;
/// A touch that has moved the strip by more pixels is no tap.
constexpr int STRIP_TAP_SLACK = 3;
constexpr float STRIP_FRICTION = 1.2f, STRIP_REST_SPEED = 0.5f;

/// 1 for the right key, -1 for the left one, else 0.
int SidewaysKey(Canvas& canvas) {
  return canvas.CheckKeyRepeat(Canvas::KEY_RIGHT) ? 1 : canvas.CheckKeyRepeat(Canvas::KEY_LEFT) ? -1 : 0;
}

}  // namespace

// Members and helpers

bool DevelopForm::OnTouchEvent(const TouchEvent& e) {
  const TouchComponent& area = *e.component;
  if (area.id == GameView::ID_CAMERA) OnTouchCamera(e.type, 0, e);
  const bool isObeyed = e.type == TouchEvent::TYPE_CLICK && remainingTime_ > 0 && CanAdvanceTimeGauge();
  if (area.id == GameView::ID_DLGCMD) {  // the strip's label
    if (isObeyed) Push(SubForm::CreateSubForm(SubForm::TYPE_HELPER_SELECT));
    return false;  // the view would press the select key as well
  }
  if (!isObeyed || area.id != GameView::ID_LIST) return true;
  const int number = GameView::NumberOf(area.value);
  // Members and helpers share one list area. Numbers from HELPER_TOUCH_BASE up are helper rows, so
  // the base must stay above every member position.
  if (number >= HELPER_TOUCH_BASE) return OnTouchHelper(number - HELPER_TOUCH_BASE);
  if (view_->CheckMarker(area.GetKey())) OnTouchMember(number);
  return true;
}

void DevelopForm::OnTouchMember(int position) {
  select_ = position;
  surroundings::StartHint(EventIds::EV_FIRST_DEVELOP_SELECT_CHARA);
  // FireSkill makes its own aura check, so tapping a member who is not ready merely selects them.
  FireSkill(*staffs_[position]);
}

// The row is an index into the helper table, not into helperList_, which is filtered and
// reordered. It stays selected even if the helper is refused, in which case the result is false.
bool DevelopForm::OnTouchHelper(int row) {
  selectHelper_ = row;
  battling::Trace("selectHelper_ = ", row);
  HelperData* const helper = battling::Tables().helperData_[row];
  if (helper->GetNum() < 1 || helper->IsUsed()) {
    // Having none left takes precedence over having been used when both are true.
    Push(SubForm::CreateDialog(
        LT(helper->GetNum() < 1 ? "助っ人がいません。" : "同じ助っ人は\n一度まで使用できます。")));
    return false;
  }
  // Clearing comes before the push so that the new dialog is not among the forms cleared.
  apdat_->RemoveAllSubForms(false);
  return Push(SubForm::CreateHelperUseDialog(helper));
}

int DevelopForm::GetTouchValue(int type, int index) {
  switch (GameView::TypeOf(type)) {
    case GameView::VALUE_HELPER:
      return selectHelper_;
    case GameView::VALUE_SELMENU:
      return apdat_->frmMenu_->GetTouchValue(GameView::VALUE_SELMENU, index);
    case GameView::VALUE_SELECT:
      return select_;
  }
  return MyFormBase::GetTouchValue(type, index);
}

// VALUE_SELECT serves both kinds of target: HELPER_TOUCH_BASE + 3 sets selectHelper_ to 3 and
// leaves select_ alone.
void DevelopForm::SetTouchValue(int type, int value) {
  switch (GameView::TypeOf(type)) {
    case GameView::VALUE_HELPER:
      selectHelper_ = value;
      return;
    case GameView::VALUE_SELMENU:
      return apdat_->frmMenu_->SetTouchValue(GameView::VALUE_SELMENU, value);
    case GameView::VALUE_SELECT:
      if (value >= HELPER_TOUCH_BASE) return SetTouchValue(GameView::VALUE_HELPER, value - HELPER_TOUCH_BASE);
      select_ = value;
      return;
  }
  MyFormBase::SetTouchValue(type, value);
}

/// Somebody must be alive.
void DevelopForm::MoveMemberCursor() {
  const int step = SidewaysKey(*canvas_);
  if (step == 0) return;
  // Moves at least once, wrapping at the ends. A lone survivor who is already selected is reached
  // again after a full circle; with nobody alive the loop would not end.
  do {
    select_ = Lib::Wrap(select_ + step, 0, staffs_.Length() - 1);
  } while (!staffs_[select_]->IsAlive());
}

// The helper strip

void DevelopForm::InitHelperStrip() {
  helperList_.clear();
  for (HelperData* helper : battling::Tables().helperData_) {
    // While develop_ is set the used marks are kept, so rebuilding the strip does not make a
    // helper available a second time.
    if (!develop_) helper->ResetUsed();
    if (helper->IsFind()) helperList_.push_back(helper);
  }
  RefreshHelperList();
  numMaxViewW_ = STRIP_CELLS_SHOWN;
  numElements_ = helperList_.Length();
  touchScroll_ = scrollValue_ = selectHelper_ = 0;
  touchScrollSpeed_ = 0;
  cursorPos_ = {};
}

// The later partition dominates: helpers with FLAG_PRESIDENT lead, and within both groups those in
// stock precede the others. Stability keeps the previous order among equals, so swapping the two
// steps would change the result.
void DevelopForm::RefreshHelperList() {
  std::ranges::stable_partition(helperList_, [](const HelperData* helper) { return helper->GetNum() > 0; });
  std::ranges::stable_partition(helperList_,
                                [](const HelperData* helper) { return helper->Check(HelperData::FLAG_PRESIDENT); });
}

void DevelopForm::OnTouchCamera(int type, int /*v*/, const TouchEvent& e) {
  battling::Trace("type = ", type);
  if (type == TouchEvent::TYPE_DOWN) {
    touchCameraPoint_.Clear();
    touchDragDistance_ = 0;
  } else if (type == TouchEvent::TYPE_GRID_DRAG) {
    battling::Trace("TYPE_GRID_DRAG");
    DragHelperStrip(e);
  } else if (type == TouchEvent::TYPE_UP) {
    if (touchCameraPoint_.HasMoved()) {
      touchScrollDecimal_ = 0;
      // Negated because CoastHelperStrip subtracts the speed from touchScroll_. The fraction left
      // from an earlier coast is dropped just before.
      touchScrollSpeed_ = static_cast<float>(-touchCameraPoint_.GetSpeed().x);
    }
  } else if (type == TouchEvent::TYPE_WHEEL) {
    touchScroll_ += e.dy;
    ClampHelperStrip();
  }
}

void DevelopForm::DragHelperStrip(const TouchEvent& e) {
  // There is no scroll limit to calculate until ScrollHorizontalList has set a cell width.
  if (listBoxWidth_ > 0) {
    touchScroll_ += e.dx;
    battling::Trace("listBoxWidth_ > 0");
    battling::Trace("touchScroll_ = ", touchScroll_);
    ClampHelperStrip();
    // Grows even when the clamp holds the strip in place, so pulling against its end is not
    // mistaken for a tap. It is a net distance: 5 right and 5 left give 0.
    touchDragDistance_ += e.dx;
  }
  touchCameraPoint_.Note({e.dx, e.dy});
}

bool DevelopForm::IsHelperStripDragged() const {
  return view_->CheckFirstTouch(GameView::ID_CAMERA) && std::abs(touchDragDistance_) > STRIP_TAP_SLACK;
}

// Stores the cell size, applies a key or else one step of coasting, and returns the key handled or
// 0. With a width of 40 and a gap of 5, an offset of -100 makes 100 / 45 = 2 the first cell shown.
int DevelopForm::ScrollHorizontalList(int w, int space) {
  listBoxWidth_ = w;
  space_ = space;
  int firstShown = std::abs(touchScroll_) / (w + space);
  const int step = SidewaysKey(*canvas_);
  if (step != 0) {
    firstShown = MoveHelperCursor(step, firstShown);
  } else if (touchScrollSpeed_ != 0) {
    CoastHelperStrip();
  }
  scrollValue_ = AppData::Clamp(firstShown, 0, numElements_ - numMaxViewW_);
  // Also repairs the positive offset that MoveHelperCursor produces at the last helper when there
  // are fewer helpers than visible cells.
  ClampHelperStrip();
  return step > 0 ? Canvas::KEY_RIGHT : step < 0 ? Canvas::KEY_LEFT : 0;
}

// Stops any coasting and scrolls just far enough to show the cursor. With six cells shown and a
// pitch of 45, moving to cell 7 sets the offset to (5 - 7) * 45 = -90, which shows cells 2 to 7.
int DevelopForm::MoveHelperCursor(int step, int firstShown) {
  const int pitch = listBoxWidth_ + space_, last = std::max(numElements_ - 1, 0);
  const int cursor = cursorPos_.x = Lib::Wrap(cursorPos_.x + step, 0, last);
  touchScrollSpeed_ = 0;
  if (cursor == 0 || cursor == last) {
    firstShown = cursor == 0 ? 0 : numElements_ - numMaxViewW_;
    touchScroll_ = -firstShown * pitch;
  } else if (cursor >= firstShown + numMaxViewW_) {
    touchScroll_ = (numMaxViewW_ - 1 - cursor) * pitch;
  } else if (cursor * pitch < -touchScroll_) {
    touchScroll_ = -cursor * pitch;
  }
  return firstShown;
}

// A speed of 12 moves the strip by 12, then 10, then about 8.3, until it falls below the rest
// speed. Whole pixels are taken out and the fraction is carried over, so slow movement is not
// lost.
void DevelopForm::CoastHelperStrip() {
  touchScrollDecimal_ += touchScrollSpeed_;
  touchScrollSpeed_ /= STRIP_FRICTION;
  if (std::abs(touchScrollSpeed_) < STRIP_REST_SPEED) touchScrollSpeed_ = 0;
  const int pixels = ToInt(touchScrollDecimal_);
  touchScroll_ -= pixels;
  touchScrollDecimal_ -= pixels;
}

void DevelopForm::ClampHelperStrip() {
  // Ten helpers with six shown hide four, so a pitch of 45 allows offsets from -180 to 0. Six or
  // fewer pin the strip at 0, and the max keeps the lower bound from rising above the upper one.
  const int hidden = std::max(numElements_ - numMaxViewW_, 0);
  touchScroll_ = std::clamp(touchScroll_, -hidden * (listBoxWidth_ + space_), 0);
}
