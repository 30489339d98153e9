/*
 * Makes touch events of a desktop's mouse. Read takes a frame from the device or, in the editor,
 * from a recording, and Update derives a press from its buttons and position. UpdatePress compares
 * that with what was last told and sends down, move or up to the canvas.
 */
#include "framework/app/input/MousePointer.h"

#include <cmath>

#include "engine/Screen.h"
#include "engine/input/Input.h"
#include "framework/app/IApplication.h"
#include "framework/app/debug/ActionReplay.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/touch/SurfaceManagerBase.h"

using engine::Input;

namespace {

ReplayFrame ReadDevice(bool capture) {
  ReplayFrame frame{.capture = capture};
  const engine::Vec3 position = Input::MousePosition();
  frame.position = {position.x, position.y, position.z};
  for (const int button : {0, 1}) frame.buttons.at(static_cast<std::size_t>(button)).held = Input::MouseButton(button);
  return frame;
}

}  // namespace

ReplayFrame MousePointer::Read(bool capture) {
  isReplayed_ = false;
  if (Config::FENRO_EDITOR) {
    // Returning before Push and Pop leaves the recording where it is.
    const FormManagerBase* const manager = FormManagerBase::GetInstance();
    // A recording stands still while pictures are taken.
    if (manager && manager->IsCapturing()) return ReadDevice(capture);
    if (!manager || !manager->IsPause()) ActionReplay::Push(capture);
    if (std::optional<ReplayFrame> replayed = ActionReplay::Pop()) {
      isReplayed_ = true;
      // Unless recorded captures are enabled, the wish of the present run replaces the recorded
      // one.
      if (!ActionReplay::IsCaptureEnabled()) replayed->capture = capture;
      return *replayed;
    }
    if (ActionReplay::IsFinished()) IApplication::GetCurrentApp().Terminate();
  }
  return ReadDevice(capture);
}

void MousePointer::Update(const ReplayFrame& mouse) {
  const bool left = mouse.buttons[0].held;
  right_ = mouse.buttons[1].held;
  // The device counts y from the bottom, the canvas from the top: at a height of 1080, 1000
  // becomes 80.
  const float x = mouse.position[0], y = static_cast<float>(engine::Screen::Height()) - mouse.position[1];

  Canvas& canvas = Canvas::GetInstance();
  SurfaceManagerBase* const surfaces = canvas.GetSurfaceManager();
  // The right button acts as a press only over a component that takes right clicks. Elsewhere it
  // is just remembered in right_.
  const bool rightOnArea = surfaces && surfaces->CheckTouchRightComponent(static_cast<int>(x), static_cast<int>(y));
  if (left || right_) canvas.SetCurrentInputDevice(InputDevices::Mouse, x, y);
  UpdatePress(left || (right_ && rightOnArea), right_ && rightOnArea, x, y);
}

void MousePointer::UpdatePress(bool pressed, bool isRightClick, float x, float y) {
  const bool wasPressed = std::exchange(isPressed_, pressed);
  if (!pressed && !wasPressed) return;
  // Measured from the position last sent, not from the last frame, so slow drags add up: at 0.4
  // pixels a frame, the third frame sends a move.
  const bool moved = std::abs(x - x_) >= 1 || std::abs(y - y_) >= 1;
  if (pressed && wasPressed && !moved) return;
  x_ = x;
  y_ = y;
  if (!wasPressed) Canvas::GetInstance().AddTouchEffect(x, y);
  const int held = wasPressed ? MotionEvent::ACTION_MOVE : MotionEvent::ACTION_DOWN;
  Send(pressed ? held : MotionEvent::ACTION_UP, isRightClick);
}

void MousePointer::Send(int action, bool isRightClick) const {
  Canvas::GetInstance().OnTouchEvent({action, {{0, x_, y_}}, true, isRightClick});
}
