/*
 * Turns touch input into changes of a screen's state. Touch values are numbered fields that the
 * view reads and writes here; numbers without a case go on to MyFormBase. Touch events are sorted
 * by the id of the component touched: camera events drag or fling the list, shortcuts act on a
 * click, and the rest keep small flags and counters. Both the drag and the wheel end in ShiftList,
 * which keeps the scroll within the list.
 */
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/TouchEffect.h"
#include "game/screens/toolkit/ScrollList.h"
#include "game/subforms/Screen.h"

// Touch values

int SubForm::GetTouchValue(int type, int index) {
  switch (GameView::TypeOf(type)) {
    case GameView::VALUE_SELECT:
      return select_;
    // The menu's selection is kept by the menu form, so reads and writes of it are passed on, and
    // `index` matters just here and in the base.
    case GameView::VALUE_SELMENU:
      return formMan_->menuForm_->GetTouchValue(GameView::VALUE_SELMENU, index);
    case GameView::VALUE_SCROLL:
      return scrollValue_;
    case GameView::VALUE_PAGE:
      return page_;
    case GameView::VALUE_CURSOR_POS_X:
      return cursorPos_.x;
    case GameView::VALUE_SELBUTTON:
      return selButton_;
    case GameView::VALUE_FOCUS:
      return focus_;
    case VALUE_SELECT2:
      return select2_;
    case GameView::VALUE_1:  // kept by the screens that use it
    case VALUE_SELECT3:
    case VALUE_SELECT4:
      return 0;
    default:
      return MyFormBase::GetTouchValue(type, index);
  }
}

void SubForm::SetTouchValue(int type, int value) {
  switch (GameView::TypeOf(type)) {
    case GameView::VALUE_SELECT:
      return SelectByTouch(value);
    case GameView::VALUE_SELMENU:
      return formMan_->menuForm_->SetTouchValue(GameView::VALUE_SELMENU, value);
    case GameView::VALUE_PAGE:
      return TurnPageByTouch(value);
    case GameView::VALUE_SCROLL:
      scrollValue_ = value;
      return;
    case GameView::VALUE_CURSOR_POS_X:
      cursorPos_.x = value;
      return;
    case GameView::VALUE_SELBUTTON:
      selButton_ = value;
      return;
    case GameView::VALUE_FOCUS:
      focus_ = value;
      return;
    case VALUE_SELECT2:
      select2_ = value;
      return;
    // These writes are dropped on purpose of the case list: without it they would fall through to
    // MyFormBase.
    case GameView::VALUE_1:
    case GameView::VALUE_BUILDCATEGORY:
    case GameView::VALUE_SCROLL_DUMMY:
    case GameView::VALUE_TANSYUKU:
    case VALUE_SELECT3:
    case VALUE_SELECT4:
      return;
    default:
      return MyFormBase::SetTouchValue(type, value);
  }
}

// Turns a flat index into a grid position, row by row: with 4 columns, index 6 gives x 2 and y 1.
// With a single row, x is the index itself and y stays as it was.
void SubForm::SelectByTouch(int index) {
  select_ = index;
  isOnButton_ = false;
  // A screen without a grid has 0 columns, and the division below would fail.
  if (numMaxViewW_ < 1) return;
  if (numMaxViewH_ >= 2) {
    cursorPos_ = {index % numMaxViewW_, index / numMaxViewW_};
  } else {
    cursorPos_.x = index;
  }
}

// The new page starts at its first entry. The speed is cleared too, or a list still gliding would
// carry the new page away from its top.
void SubForm::TurnPageByTouch(int page) {
  page_ = page;
  select_ = touchScroll_ = 0;
  touchScrollSpeed_ = 0;
  if (numMaxViewW_ >= 1) cursorPos_ = {};
}

// Touch events

bool SubForm::OnTouchEvent(const TouchEvent& e) {
  const bool left = e.type == TouchEvent::TYPE_LEAVE || e.type == TouchEvent::TYPE_CANCEL;
  const bool held = e.type == TouchEvent::TYPE_ON;
  switch (e.component->id) {
    case GameView::ID_CAMERA:
      OnTouchCamera(e.type, 0, e);
      if (scrollList_) scrollList_->OnTouchEvent(e.type, e.component->value, e);
      if (scrollList2_) scrollList2_->OnTouchEvent(e.type, e.component->value, e);
      return false;
    case GameView::ID_DLGCMD:
      if (left) select2_ = -1;
      return true;
    case GameView::ID_KEYCLICK:
      // Held lights the button and leaving or cancelling puts it out; other events leave the light
      // as it is.
      if (left || held) buttonIsLight_ = held;
      return true;
    case GameView::ID_OVER:
      if (left) longTouchTime_ = 0;
      if (held) ++longTouchTime_;
      return true;
    case GameView::ID_SHORTCUT:
      if (e.type == TouchEvent::TYPE_CLICK) ClickShortcut(e.component->value);
      return false;
    case GameView::ID_BUTTON:
      return false;
    default:
      return true;
  }
}

bool SubForm::ProcessBackKey() {
  // Below another form the base decides. On top the key is always used up, and it counts as select
  // only where a tap anywhere would.
  if (!IsOnTop()) return MyFormBase::ProcessBackKey();
  if (view_->TakesTapAnywhere()) canvas_->KeyClick(Canvas::KEY_SELECT);
  return true;
}

void SubForm::ClickShortcut(int id) {
  // Removing all sub forms may release this screen while formMan_ is still needed on the next
  // line, so a reference is held until the end.
  const auto self = shared_from_this();
  switch (id) {
    case AppData::SHORTCUT_KETTEI:
      canvas_->KeyClick(Canvas::KEY_SELECT);
      break;
    case AppData::SHORTCUT_CLOSE:
      apdat_->RemoveAllSubForms(false);
      formMan_->menuForm_->SelectDevelopMenu();
      break;
    case AppData::SHORTCUT_INSTALL_BONUS:
      AppData::OpenBonus();
      break;
    case AppData::SHORTCUT_AGAIN:
      Push(LT("やりなおしますか？"), LT("はい\tいいえ"));
      break;
    default:
      break;
  }
}

// Plays the arrow's effect, flying left at -10 or right at 10, and returns the step of -1 or 1.
// The page itself is left to the caller.
int SubForm::ClickPageArrow(const TouchEvent& e) {
  constexpr int SPEED = 10;
  const TouchComponent& arrow = *e.component;
  const int step = arrow.value == GameView::KEYID_LEFT ? -1 : 1;
  const int picture = step < 0 ? GameView::TEX_LEFT_ARW_L : GameView::TEX_RIGHT_ARW_L;
  view_->AddEffect(TouchEffect::ID_BUTTON, arrow.paintX, arrow.paintY, picture, e.component)->vx_ = SPEED * step;
  return step;
}

// Dragging a list

void SubForm::OnTouchCamera(int type, int /*v*/, const TouchEvent& e) {
  const bool hasList = listBoxHeight_ >= 1 || listBoxWidth_ >= 1;
  switch (type) {
    case TouchEvent::TYPE_DOWN:
      // A new touch stops a gliding list, forgets the last drag and lets entries be tapped again.
      touchCameraPoint_.Clear();
      touchScrollSpeed_ = 0;
      touchDragDistance_ = 0;
      listTouchComponentEnable_ = true;
      break;
    case TouchEvent::TYPE_GRID_DRAG:
      if (hasList) DragList(listBoxHeight_ >= 1 ? e.dy : e.dx);
      touchCameraPoint_.Note({e.dx, e.dy});
      break;
    case TouchEvent::TYPE_UP:
      // Without movement the speed stays at the 0 set by TYPE_DOWN, so a plain tap starts no
      // glide.
      if (touchCameraPoint_.HasMoved()) {
        const Vector2D speed = touchCameraPoint_.GetSpeed();
        touchScrollSpeed_ = static_cast<float>(listBoxHeight_ >= 1 ? -speed.y : -speed.x);
        touchScrollDecimal_ = 0;
      }
      break;
    case TouchEvent::TYPE_WHEEL:
      if (!hasList) break;
      // The wheel uses dy for a sideways list as well, and it skips DragList because it is no drag
      // that could spoil a tap.
      ShiftList(e.dy);
      touchScrollSpeed_ = 0;
      scrollBarFrame_ = 0;
      break;
    default:
      break;
  }
}

void SubForm::DragList(int distance) {
  constexpr int LONGEST_TAP = 3;  // pixels
  ShiftList(distance);
  // The sum is signed: drags of 2 and 1 make 3 and still count as a tap, one more pixel makes 4
  // and turns taps off until the next TYPE_DOWN.
  touchDragDistance_ += distance;
  if (std::abs(touchDragDistance_) > LONGEST_TAP) listTouchComponentEnable_ = false;
}

void SubForm::ShiftList(int distance) {
  touchScroll_ += distance;
  if (listBoxHeight_ >= 1) return ClampListScroll();
  // Sideways the scroll runs from 0 down to minus the hidden width: 10 entries with 4 in view,
  // each 50 wide with a space of 2, give -312 to 0. The max keeps the lower bound from rising
  // above 0 for a short list, which std::clamp doesn't allow.
  const int hiddenColumns = std::max(numElements_ - numMaxViewW_, 0);
  touchScroll_ = std::clamp(touchScroll_, -hiddenColumns * (listBoxWidth_ + space_), 0);
}
