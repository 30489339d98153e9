/*
 * Turns the touches of a frame into motion events for the Canvas. Update has them sorted by phase,
 * then sends downs, moves, cancels and ups in this order. Invalidate switches to a state in which
 * only lifted and canceled fingers are passed on, both as cancels; it lasts until CheckReleased
 * finds the screen untouched.
 */
#include "framework/app/input/TouchInput.h"

#include <cmath>
#include <utility>

#include "engine/Screen.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"

using engine::Input;
using engine::Screen;
using engine::Touch;
using engine::TouchPhase;

namespace {

/// The screen settles first.
constexpr int FIRST_FRAME = 11;
constexpr std::size_t MOST_FINGERS_OF_DEVELOPER = 2;

// An empty list sends nothing, so callers may pass lists that hold no finger.
void Send(int action, std::vector<MotionEvent::Pointer> pointers) {
  if (!pointers.empty()) Canvas::GetInstance().OnTouchEvent({action, std::move(pointers)});
}

/// `action` with the bits of the fingers.
void SendFurther(int action, std::vector<MotionEvent::Pointer> pointers) {
  // Each finger sets the bit 8 + id: fingers 0 and 2 add 0x100 and 0x400, together 0x500. The low
  // byte keeps the action itself.
  for (const MotionEvent::Pointer& pointer : pointers) action |= static_cast<int>(256u << (pointer.id & 31));
  Send(action, std::move(pointers));
}

// Needs at least one pointer; SendDown and SendUp return early on an empty list.
std::vector<MotionEvent::Pointer> AllButFirst(const std::vector<MotionEvent::Pointer>& pointers) {
  return {pointers.begin() + 1, pointers.end()};
}

}  // namespace

std::span<const Touch> TouchInput::Fingers() {
  if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) return {};
  return Input::Touches();
}

engine::Vec2 TouchInput::PlaceOf(const Touch& touch) {
  // Touches count y from the bottom: at a height of 1080, y = 1000 becomes 80.
  return {touch.x, static_cast<float>(Screen::Height()) - touch.y};
}

void TouchInput::Update() {
  if (canvas_.touchCancel_ || IApplication::TotalFrames() < FIRST_FRAME) return;

  const Changes changes = Sort();
  if (invalid_) return SendEnd(changes);
  SendDown(changes);
  // Fingers at rest are part of it: a pinch needs both.
  if (changes.anyMoved) Send(MotionEvent::ACTION_MOVE, changes.held);
  Send(MotionEvent::ACTION_CANCEL, changes.canceled);
  SendUp(changes);
}

TouchInput::Changes TouchInput::Sort() {
  Changes changes;
  // One finger too many in a debug build sets touchCancel_, which makes the next Update return at
  // once. This last round cancels the fingers already down; one that has just begun was never
  // announced and is left out.
  if (Config::DEBUG && Fingers().size() > MOST_FINGERS_OF_DEVELOPER) {
    canvas_.touchCancel_ = true;
    for (const Touch& touch : Fingers()) {
      if (touch.phase != TouchPhase::Began) changes.canceled.push_back(PointerOf(touch));
    }
    return changes;
  }
  for (const Touch& touch : Fingers()) {
    const MotionEvent::Pointer pointer = PointerOf(touch);
    if (touch.phase == TouchPhase::Ended) {
      changes.up.push_back(pointer);
    } else if (touch.phase == TouchPhase::Canceled) {
      changes.canceled.push_back(pointer);
    } else {
      // A finger that has just begun is listed here and in `down`, so its down must be sent before
      // the move that includes it.
      changes.held.push_back(pointer);
    }
    if (touch.phase == TouchPhase::Began) changes.down.push_back(pointer);
    if (touch.phase == TouchPhase::Moved) changes.anyMoved = true;
  }
  return changes;
}

MotionEvent::Pointer TouchInput::PointerOf(const Touch& touch) {
  const engine::Vec2 place = PlaceOf(touch);
  // A movement shorter than one pixel is scaled by touch.seconds: 0.5 over 0.02 seconds becomes
  // 0.01. From one pixel on it is passed whole.
  const bool trembles = std::hypot(touch.dx, touch.dy) < 1;
  const float share = trembles ? touch.seconds : 1;
  return {touch.finger, std::trunc(place.x), std::trunc(place.y), touch.dx * share, touch.dy * share, touch.seconds};
}

void TouchInput::SendDown(const Changes& changes) {
  if (changes.down.empty()) return;
  // While another finger moves, the first one need not be down.
  if (changes.anyMoved) return SendFurther(MotionEvent::ACTION_POINTER_DOWN, changes.down);
  const MotionEvent::Pointer& first = changes.down.front();
  canvas_.AddTouchEffect(first.x, first.y);
  Send(MotionEvent::ACTION_DOWN, {first});
  SendFurther(MotionEvent::ACTION_POINTER_DOWN, AllButFirst(changes.down));
}

void TouchInput::SendUp(const Changes& changes) {
  if (changes.up.empty()) return;
  if (changes.anyMoved) return SendFurther(MotionEvent::ACTION_POINTER_UP, changes.up);
  // The reverse of SendDown: the first finger goes last, so that ACTION_UP closes the gesture. If
  // fingers 1 and 4 lift together, 4 is sent as a pointer up, then 1 as the up.
  SendFurther(MotionEvent::ACTION_POINTER_UP, AllButFirst(changes.up));
  Send(MotionEvent::ACTION_UP, {changes.up.front()});
}

/// The soft keys keep their touch when a screen changes, and have to let it go.
void TouchInput::SendEnd(const Changes& changes) {
  Send(MotionEvent::ACTION_CANCEL, changes.up);
  Send(MotionEvent::ACTION_CANCEL, changes.canceled);
}

void TouchInput::Invalidate() {
  invalid_ = true;
  Pointers canceled;
  for (const Touch& touch : Fingers()) {
    const MotionEvent::Pointer pointer = PointerOf(touch);
    if (touch.phase == TouchPhase::Canceled) canceled.push_back({pointer.id, pointer.x, pointer.y});
  }
  Send(MotionEvent::ACTION_CANCEL, std::move(canceled));
}

void TouchInput::CheckReleased() {
  // The mouse button counts too, since Fingers is empty on a desktop even while the button is
  // held.
  if (Fingers().empty() && !Input::MouseButton(0)) invalid_ = false;
}
