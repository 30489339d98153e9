/*
 * Turns touches on the pad's areas into key events, mode changes and developers' switches.
 * OnTouchEvent first lets the id's own handler see each event, for long presses and held keys, and
 * then treats a click in one common way: ids up to ID_DEBUG send the area's key to the canvas,
 * higher ones go to OnClickDebug, and both get a press effect. Long presses share IsLongPress,
 * each with its own start time, and rely on repeated TYPE_ON events while the finger stays down.
 */
#include "engine/system/Clock.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/runtime/Log.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GamePad.h"
#include "game/screens/surfaces/SurfaceSheet.h"
#include "game/screens/surfaces/TouchEffectManager.h"
#include "game/store/shop/BillingForm.h"
#include "game/store/support/SpForm.h"

// What the pad's buttons do.

namespace {

constexpr int SUPPORT_PRESS_MILLIS = 5000, HIDE_ROW_PRESS_MILLIS = 1000;

}  // namespace

void GamePad::OnTouchEvent(const TouchEvent& e) {
  const int id = e.component->id;
  const bool isClick = e.type == TouchEvent::TYPE_CLICK;
  switch (id) {
    case ID_PAD_ON:
    case ID_PAD_OFF:
      // Returns at once, so these two buttons neither send a key nor show a press effect.
      return OnTouchPadMode(e);
    case ID_SOFT1:
      OnTouchSoft1(e);
      break;
    case ID_WEB:
      OnTouchWeb(e);
      break;
    case ID_SKIP:
    case ID_SLOW:
    case ID_DIALOG:
      OnTouchHeldKey(e);
      break;
    case ID_PAUSE:
      // Acts on the press and not on the click; the later click finds no case in OnClickDebug and
      // only adds the effect.
      if (e.type != TouchEvent::TYPE_DOWN) break;
      FormManager::GetInstance()->SetPause(!FormManager::GetInstance()->IsPause());
      effMan_->Clear();
      break;
  }
  if (!isClick) return;
  // Skip and slow also take the second branch, where nothing matches them: their keys have already
  // been handled by OnTouchHeldKey.
  id <= ID_DEBUG ? canvas_->KeyClick(e.component->value) : OnClickDebug(id);
  AddPressEffect(e.component);
}

bool GamePad::IsLongPress(const TouchEvent& e, std::optional<std::int64_t>& begin, int millis) const {
  const std::int64_t now = engine::Clock::BootMillis();
  if (e.type == TouchEvent::TYPE_DOWN) begin = now;
  if (e.type == TouchEvent::TYPE_LOST || e.type == TouchEvent::TYPE_CANCEL) begin.reset();
  // The limit itself isn't enough: with 5000 ms, a press begun at 1000 counts from 6001 on, at the
  // next TYPE_ON event.
  if (e.type != TouchEvent::TYPE_ON || !begin || now - *begin <= millis || !CheckFirstTouch(e.component->id))
    return false;
  // Without a start time the following TYPE_ON events fail the test above, so one press fires
  // once.
  begin.reset();
  return true;
}

/// In the coin shop a long press turns the history key into the way to the support.
void GamePad::OnTouchSoft1(const TouchEvent& e) {
  const Ref<BillingForm> store = RefCast<BillingForm>(FormManagerBase::FindTopForm());
  if (!store || !store->CheckPassWordState() || GetLabel(ID_SOFT1) != AppData::softLabels_[AppData::SOFT_RIREKI])
    return;
  if (IsLongPress(e, historyTouchBegin_, SUPPORT_PRESS_MILLIS)) {
    store->SetSoftLabel(AppData::SOFT_SUPPORT, AppData::SOFT_MODORU);
  }
}

/// On the title a long press opens the support screen.
void GamePad::OnTouchWeb(const TouchEvent& e) {
  if (!IsLongPress(e, webTouchBegin_, SUPPORT_PRESS_MILLIS)) return;
  FormManager& forms = *FormManager::GetInstance();
  if (forms.GetTopForm()->GetId() == AppData::FORMID_TITLE) forms.Push(New<SpForm>());
}

void GamePad::OnTouchHeldKey(const TouchEvent& e) {
  const int key = e.component->value;
  // A change of the form lets go of all keys.
  const bool wasDropped =
      e.type == TouchEvent::TYPE_ON && !canvas_->CheckKeyState(key) && CheckFirstTouch(e.component->id);
  // If the finger is still on the button but the canvas no longer holds the key, the key is
  // pressed again, so holding carries on across the change.
  if (e.type == TouchEvent::TYPE_DOWN || wasDropped) canvas_->KeyDown(key, true);
  if (e.type == TouchEvent::TYPE_LOST || e.type == TouchEvent::TYPE_CANCEL) canvas_->KeyUp(key);
}

void GamePad::OnTouchPadMode(const TouchEvent& e) {
  if (Config::DEBUG && !Config::PTW && IsLongPress(e, padTouchBegin_, HIDE_ROW_PRESS_MILLIS)) {
    hideDebugButton_ = !hideDebugButton_;
    // Drops the areas registered so far, since those of the row no longer match what will be
    // drawn.
    ClearTouchComponent();
  }
  if (e.type != TouchEvent::TYPE_CLICK) return;
  mode_ = e.component->id == ID_PAD_ON ? MODE_FULL : MODE_PLAIN;
  // The mode is already in force here; if saving fails, it stays so and the failure is only
  // logged.
  try {
    AppData::GetInstance()->sysSave_->ints[AppData::SYSSAVEI_PADMODE] = mode_;
    AppData::GetInstance()->SaveSystem();
  } catch (const Exception& failure) {
    Log::Info("pad mode", failure);
  }
}

void GamePad::OnClickDebug(int id) {
  switch (id) {
    case ID_HITTEST:
      visibleTouchRange_ = !visibleTouchRange_;
      break;
    case ID_OPTION:
      optionPage_ = (optionPage_ + 1) % optionPageMax_;
      break;
    case ID_LAYOUT:
      // Switches between 0 and 1, the two values that SetLayoutMode accepts.
      layoutMode_ = 1 - layoutMode_;
      SetLayoutMode(layoutMode_);
      break;
    case ID_CAPTCHA:
      FormManager::GetInstance()->Capture(canvas_->GetGameView(), {}, nullptr, false, true);
      break;
    case ID_HIDE:
      hide_ = !hide_;
      break;
    case ID_TEXTRECT:
      TextLayout::renderRectVisible_ = !TextLayout::renderRectVisible_;
      break;
  }
}

void GamePad::AddPressEffect(const Ref<TouchComponent>& area) {
  // Areas registered without a drawing point, such as the unseen one that brings the row back,
  // have nowhere to show a picture.
  if (area->paintX == TouchComponent::NOT_SET) return;
  const SurfaceSheet& sheet = SurfaceSheet::Pad();
  const int sprite = PressedSprite(area->id);
  effMan_->AddEffect(this, TouchEffect::ID_BUTTON, area->paintX + sheet[sprite].x, area->paintY + sheet[sprite].y, area,
                     sheet.Cut(sprite));
}
