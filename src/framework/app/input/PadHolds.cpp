/*
 * Watches for pad buttons held for some time and then opens the support screen, presses the menu
 * key or switches the skip on. Update tries the support screen first and leaves the others alone
 * while its buttons are held. The holds share the single start time beginTime_, which Update
 * clears once none is in progress.
 */
#include "framework/app/input/PadHolds.h"

#include <utility>

#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/runtime/JSystem.h"

namespace {

constexpr int SUPPORT_MILLIS = 4001, DEBUG_MILLIS = 401;
constexpr const char* SUPPORT_FORM = "form.SpForm";

bool IsTitle(const FormBase& form) { return form.GetTypeName().find("Title") != std::string::npos; }

bool IsHeld(int button) { return Canvas::GetInstance().GetJoystickPress(button); }

}  // namespace

bool PadHolds::Update() {
  FormManagerBase* const manager = IApplication::GetCurrentApp().GetFormManager();
  const Ref<FormBase> top = manager ? manager->GetTopForm() : nullptr;
  if (!top) {
    beginTime_ = 0;
    return false;
  }
  if (HoldsSupport(*top)) return HasLasted(SUPPORT_MILLIS) && OpenSupport(*manager);
  const bool holdsMenu = Config::DEBUG && HoldsMenu(*top, *manager);
  if (holdsMenu && HasLasted(DEBUG_MILLIS)) PressMenu();
  // Has a side effect besides its answer: it switches joystickSkip_ on and off.
  const bool holdsSkip = Config::DEBUG && UpdateSkip();
  if (!holdsMenu && !holdsSkip) beginTime_ = 0;
  return false;
}

// The first call starts the clock and answers false. For a hold begun at 10000, 401 ms have lasted
// from 10401 on. Callers must ask only while the button is held.
bool PadHolds::HasLasted(std::int64_t millis) {
  const std::int64_t now = JSystem::CurrentTimeMillis();
  if (beginTime_ == 0) beginTime_ = now;
  return now - beginTime_ >= millis;
}

bool PadHolds::HoldsSupport(const FormBase& top) {
  const SoftLabels::Label& left = Canvas::GetInstance().GetSoftLabelL();
  // A label that isn't set compares as unequal, so it ends here too.
  if (left != "ｻｲﾄ" || !IsTitle(top)) return false;
  return IsHeld(Canvas::JOYSTICK_INDEX_L) || IsHeld(Canvas::JOYSTICK_INDEX_ZL);
}

bool PadHolds::OpenSupport(FormManagerBase& manager) {
  const auto& forms = IApplication::GetEntryAssembly().forms;
  const auto support = forms.find(SUPPORT_FORM);
  // Without such a form nothing opens, and Update lets the frame go on.
  if (support == forms.end()) return false;
  manager.Push(support->second());
  return true;
}

bool PadHolds::HoldsMenu(const FormBase& top, const FormManagerBase& manager) {
  // A key code assigned to the button by the screen goes before the developer's menu.
  const bool hasOwnKey = Canvas::GetInstance().GetJoystick2Keycode(Canvas::JOYSTICK_INDEX_ZL) != 0;
  return !hasOwnKey && IsHeld(Canvas::JOYSTICK_INDEX_ZL) && !IsTitle(top) && manager.GetFormsNum() == 1;
}

void PadHolds::PressMenu() {
  // Another press of the menu needs a whole new hold.
  beginTime_ = 0;
  Canvas::GetInstance().KeyClick(Canvas::KEY_0);
  Canvas::GetInstance().SetInputGuardJoystick();
}

bool PadHolds::UpdateSkip() {
  Canvas& canvas = Canvas::GetInstance();
  if (canvas.GetJoystick2Keycode(Canvas::JOYSTICK_INDEX_ZR) != 0) return false;
  if (!IsHeld(Canvas::JOYSTICK_INDEX_ZR)) {
    // Its release is no input for the screens.
    if (std::exchange(canvas.joystickSkip_, false)) canvas.inputGuardJoystickAppFrame_ = IApplication::TotalFrames();
    return false;
  }
  if (!canvas.joystickSkip_) canvas.joystickSkip_ = HasLasted(DEBUG_MILLIS);
  // Once the skip is on, the clock is no longer needed; the skip itself lasts until the button is
  // let go.
  return !canvas.joystickSkip_;
}
