/*
 * Turns the direction of the mouse wheel into one arrow key. CountQuery notes requests for up and
 * down, IsUpright chooses the axis from them, and Presses compares the wanted key with the result.
 * A level press locks the axis for its form until Update sees another form or device.
 */
#include "framework/app/input/WheelKeys.h"

#include "engine/input/Input.h"
#include "framework/app/input/KInput.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormBase.h"
#include "framework/forms/touch/SurfaceManagerBase.h"

namespace key = engine::key;

void WheelKeys::Update(const FormBase* top) {
  const bool otherDevice = KInput::anyKey || KInput::anyJoystick;
  if (otherDevice || lockForm_.lock().get() != top) isLocked_ = false;
}

void WheelKeys::CountQuery(int key) {
  if (key == Canvas::KEY_UP || key == Canvas::KEY_DOWN) ++queries_;
}

bool WheelKeys::IsUpright(bool combination) const {
  const Ref<SurfaceBase> view = Canvas::GetInstance().GetGameView();
  // An orientation set by the game view outranks queries and lock: 1 is upright, other values
  // except 0 are level.
  const int orientation = view ? view->GetMouseWheelOrientation() : 0;
  if (orientation != 0) return orientation == 1;
  return queries_ > 0 && !combination && !isLocked_;
}

bool WheelKeys::Presses(int keyCode, bool combination, const FormBase* top) {
  const float wheel = KInput::GetMouseWheel();
  if (wheel == 0) return false;
  const bool upright = IsUpright(combination);
  const int pressed = upright ? (wheel < 0 ? key::Down : key::Up) : (wheel < 0 ? key::Right : key::Left);
  if (keyCode != pressed) return false;
  Keypad::InvalidKeyRepeat = true;
  if (!upright && !combination && top) {
    isLocked_ = true;
    lockForm_ = top->weak_from_this();
  }
  return true;
}
