/*
 * Plays two fingers on a horizontal line and sends their touch events to the canvas. UpdateByKeys
 * and UpdateByWheel turn input into a distance, call Begin when no pinch is on, and then Spread,
 * which moves only the second finger. Without input the pinch stays open for a while, so that
 * separate steps make up one gesture.
 */
#include "framework/app/input/PinchEmulation.h"

#include <algorithm>
#include <cmath>

#include "engine/Screen.h"
#include "engine/input/Input.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/runtime/JSystem.h"

using engine::Input;
using engine::Screen;

namespace {

constexpr std::int64_t IDLE_MILLIS = 500;
/// Widths are given for a screen this wide.
constexpr int DESIGN_WIDTH = 1920, DESIGN_DISTANCE = 500;

bool IsPinchKeyHeld(std::initializer_list<int> keyCodes) { return std::ranges::any_of(keyCodes, Input::Key); }

}  // namespace

// Keys go before the stick. While a GUI is open only the stick counts, since the same keys may be
// typed as text there.
float PinchEmulation::ReadKeys() {
  const float stick = Config::JOYSTICK_ENABLE ? Canvas::GetJoystickAxis(Canvas::JOYSTICK_INDEX_StickRUp) : 0;
  if (IApplication::Exists() && IApplication::GetCurrentApp().IsGUIOpen()) return stick;
  if (IsPinchKeyHeld({'-', engine::key::KeypadMinus})) return 1;
  if (IsPinchKeyHeld({'+', engine::key::KeypadPlus})) return -1;
  // Some devices report the unshifted key instead of the plus sign.
  return stick == 0 && Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && IsPinchKeyHeld({':', '='}) ? -1 : stick;
}

float PinchEmulation::ReadDistance() {
  constexpr float weakest = 0.5f, step = -20;
  const float zoom = ReadKeys();
  // The sign turns here: 1, away from the world, brings the fingers together. At a width of 1920
  // that is -20 pixels a frame, at 960 it is -10.
  if (std::abs(zoom) >= weakest) return zoom * step * static_cast<float>(Screen::Width()) / DESIGN_WIDTH;

  // Keys and sticks are held, a wheel moves once a notch: some ten of these go through all zooms of the office.
  constexpr float unitsOfTurn = 220;
  const Ref<SurfaceBase> view = Canvas::GetInstance().GetGameView();
  if (!view || Config::APPLI_TYPE == Config::APPLITYPE_STEAM) return 0;
  // A turn of 0.1 at a scale ratio of 100 gives 22 pixels.
  return Input::Axis("Mouse ScrollWheel") * unitsOfTurn * view->GetScaleRatio() / 100;
}

void PinchEmulation::UpdateByKeys(bool zooms) {
  const float distance = zooms ? ReadDistance() : 0;
  if (distance == 0) return EndWhenIdle();

  const int width = Screen::Width();
  const auto x = static_cast<float>(width / 2), y = static_cast<float>(Screen::Height() / 2);
  const auto reach = static_cast<float>(width * DESIGN_DISTANCE / DESIGN_WIDTH);
  // Fingers that have met can't go on: they begin anew, apart.
  if (isOn_ && second_.x + distance < first_.x) End();
  // Fingers that are to close start twice as far apart, to have room. At a width of 1920 they
  // stand at 460 and 1460, those that are to open at 960 and 1460.
  if (!isOn_) Begin({distance < 0 ? x - reach : x, y}, {x + reach, y});
  Spread(distance);
}

void PinchEmulation::UpdateByWheel(float wheel) {
  constexpr float reach = 500, margin = 200, step = 200;
  if (wheel == 0) return EndWhenIdle();

  const int width = Screen::Width();
  // Starts at the left edge of the centred picture: a screen of 1920 with a picture of 1280 gives
  // 320, and the second finger stands at 820.
  const auto left = static_cast<float>((width - Resolution::GetWidth()) / 2);
  const auto y = static_cast<float>(Screen::Height() / 2);
  const float right = left + reach;
  const auto limit = static_cast<float>(width) - margin;
  if (!isOn_) Begin({left, y}, {right >= limit ? limit - 1 : right, y});
  Spread(wheel * step);
}

void PinchEmulation::Begin(engine::Vec2 first, engine::Vec2 second) {
  isOn_ = true;
  first_ = first;
  second_ = second;
  Send(MotionEvent::ACTION_DOWN, 1);
  Send(MotionEvent::ACTION_POINTER_2_DOWN, 2);
}

void PinchEmulation::Spread(float distance) {
  // The second finger stops at the first and can't pass it, as crossed fingers would grow apart
  // again.
  second_.x = std::max(second_.x + distance, first_.x);
  Send(MotionEvent::ACTION_MOVE, 2);
  time_ = JSystem::CurrentTimeMillis();
}

// A wheel turns in notches with empty frames between them. Ending at the first empty frame would
// make each notch a pinch of its own.
void PinchEmulation::EndWhenIdle() {
  if (isOn_ && JSystem::CurrentTimeMillis() - time_ >= IDLE_MILLIS) End();
}

void PinchEmulation::End() {
  Send(MotionEvent::ACTION_POINTER_2_UP, 2);
  isOn_ = false;
}

// No event goes out, so the surfaces have to be told to forget the fingers; otherwise they would
// keep touches that never end.
void PinchEmulation::Drop() {
  if (!std::exchange(isOn_, false)) return;
  SurfaceManagerBase* const surfaces = Canvas::GetInstance().GetSurfaceManager();
  if (!surfaces) return;
  for (const Ref<SurfaceBase>& surface : surfaces->GetSurfaceList()) surface->ForgetTouches();
}

void PinchEmulation::Send(int action, int fingers) const {
  MotionEvent event{action, {{0, first_.x, first_.y}}, true};
  if (fingers == 2) event.pointers.push_back({1, second_.x, second_.y});
  Canvas::GetInstance().OnTouchEvent(event);
}
