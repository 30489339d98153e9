/*
 * Forwards the static calls of Input and VirtualInput to the latches and keeps no state of its
 * own. Queries read InputLatch::Shown(), while synthetic events go to InputLatch::Receiver(), and
 * the two can be different latches. What is fed in here therefore shows in a query only after the
 * receiving latch has begun a new frame and is also the one shown.
 */
#include "engine/input/Input.h"

#include "engine/input/InputLatch.h"
#include "engine/input/VirtualInput.h"

namespace engine {

const std::vector<Touch>& Input::Touches() { return InputLatch::Shown().Touches(); }
void Input::SetMultiTouch(bool on) { InputLatch::Shown().multiTouch = on; }
bool Input::MultiTouch() { return InputLatch::Shown().multiTouch; }

// Button 0 is code 323, which LatchKeys() sets from the first touch.
bool Input::MouseButton(int button) { return Key(key::Mouse0 + button); }

Vec3 Input::MousePosition() {
  const Vec2 pointer = InputLatch::Shown().Pointer();
  return {pointer.x, pointer.y, 0};
}

bool Input::Key(int code) { return InputLatch::Shown().Held(code); }
bool Input::KeyDown(int code) { return InputLatch::Shown().Pressed(code); }
bool Input::KeyUp(int code) { return InputLatch::Shown().Released(code); }
bool Input::AnyKey() { return InputLatch::Shown().AnyHeld(); }
const std::string& Input::TypedText() { return InputLatch::Shown().TypedText(); }
float Input::Axis(std::string_view name) { return InputLatch::Shown().Axis(name); }

void VirtualInput::Press(float x, float y, int finger) { InputLatch::Receiver().FingerDown(finger, {x, y}); }
void VirtualInput::Move(float x, float y, int finger) { InputLatch::Receiver().FingerMove(finger, {x, y}); }
void VirtualInput::Release(int finger) { InputLatch::Receiver().FingerUp(finger); }

// Both events enter the queue at once. The latch refuses a release while the touch is still in
// Began, so it stays queued for the following frame.
void VirtualInput::Tap(float x, float y, int finger) {
  Press(x, y, finger);
  Release(finger);
}

// If the key is already held, the press changes nothing and the release takes effect in the next
// frame.
void VirtualInput::Key(int code) {
  HoldKey(code, true);
  HoldKey(code, false);
}

void VirtualInput::HoldKey(int code, bool down) { InputLatch::Receiver().Key(code, down); }
void VirtualInput::SetAxis(const std::string& name, float value) { InputLatch::Receiver().SetAxis(name, value); }
void VirtualInput::Type(std::string_view text) { InputLatch::Receiver().Type(text); }
void VirtualInput::Compose(std::string_view text) { InputLatch::Receiver().Compose(text); }

}  // namespace engine
