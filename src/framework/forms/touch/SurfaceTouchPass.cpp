/*
 * Turns raw motion events into enter, down, drag, click and similar events for single areas.
 * Between passes only the first and the last motion event are kept. DoBegin resets the buffers,
 * after which ProcessTouchDown and DoEvent fill taskBuffer_. Two lists, searched by area key,
 * carry the state from pass to pass: startTouchList_ holds where a touch began, and lastTouchList_
 * tells which areas it was on already.
 */
#include <algorithm>
#include <utility>

#include "base/Numbers.h"
#include "framework/forms/touch/SurfaceBase.h"

// Queues touches between passes and dispatches them to components.

namespace {

/// Passes that ignore touches after a screen has changed.
constexpr int FRAMES_AFTER_CLEAR = 2;

bool IsNear(const TouchPoint& start, const Point& at) {
  const int dx = start.x - at.X, dy = start.y - at.Y;
  // Compares squares, which spares the root. A point exactly at the click distance is no longer
  // near.
  return dx * dx + dy * dy < SurfaceBase::CLICK_DISTANCE * SurfaceBase::CLICK_DISTANCE;
}

}  // namespace

// Between the passes

void SurfaceBase::OnReceiveTouchEvent(const MotionEvent& event) {
  // Events that arrive during a pass wait, so that start_ and last_ stay the same for all areas
  // asked in it.
  if (inPass_) return delayed_.push_back(event);
  last_ = event;
  // The first event stays while later ones replace last_. A down and an up between two passes are
  // therefore still seen as a whole tap.
  if (!start_) start_ = event;
  if (IsMultiTouchEnable()) pinch_.Track(event);
}

void SurfaceBase::ClearTouchEvent() {
  touch_ = false;
  // Surfaces with "Pad" in their type name drop the touch but don't ignore the passes that follow.
  if (GetTypeName().find("Pad") != std::string::npos) return;
  clearTouchEvent_ = true;
  invalidTouchFrames_ = FRAMES_AFTER_CLEAR;
}

void SurfaceBase::ForgetTouches() {
  // Unlike CancelVanished, this sends no cancel events.
  startTouchList_.clear();
  lastTouchList_.clear();
}

// Begin

void SurfaceBase::DoBegin() {
  inPass_ = true;
  taskBuffer_.clear();
  touchEvents_.clear();
  std::ranges::stable_sort(components_, {}, [](const auto& component) { return component->GetPriority(); });
  // Has to follow the clearing of touchEvents_, since the cancel events go straight into it.
  CancelVanished(startTouchList_);
  CancelVanished(lastTouchList_);
  if (!last_) return;
  lastTouchX = LastPlace().X;
  lastTouchY = LastPlace().Y;
}

void SurfaceBase::CancelVanished(TouchPoints& points) {
  // One area that is still registered keeps the whole list. Only when none is left do all entries
  // get their cancel, the newest first.
  const bool anyThere = std::ranges::any_of(components_, [&](const auto& c) { return points.Has(c->GetKey()); });
  if (anyThere) return;
  for (auto point = points.rbegin(); point != points.rend(); ++point) {
    touchEvents_.push_back({TouchEvent::TYPE_CANCEL, point->component});
  }
  points.clear();
}

void SurfaceBase::ProcessTouchDown() {
  // Taken out at once, so that it is pressed in one pass only.
  const Ref<TouchComponent> component = std::exchange(touchDownComponent_, nullptr);
  if (!component) return;
  // Without any motion event the start is the origin.
  const std::optional<MotionEvent>& event = last_ ? last_ : last2_;
  const Point at = event ? ToLocal(event->GetX(), event->GetY()) : Point();
  Add(TouchEvent::TYPE_ENTER, component);
  AddDown(component);
  startTouchList_.emplace_back(component, at.X, at.Y);
}

// One area

TouchEvent& SurfaceBase::Add(TouchEvent::Type type, const Ref<TouchComponent>& component) {
  return taskBuffer_.emplace_back(TouchEvent{type, component});
}

void SurfaceBase::AddDown(const Ref<TouchComponent>& component) {
  // Remembered for IsOtherTouch, which compares later touches with it.
  touchDownComponentId_ = component->id;
  Add(TouchEvent::TYPE_DOWN, component);
}

bool SurfaceBase::StartsIn(const TouchComponent& component) const {
  // Reads start_ unchecked, so a motion event must have come in before.
  return start_->action == MotionEvent::ACTION_DOWN && CheckTouchComponent(component, start_->GetX(), start_->GetY());
}

bool SurfaceBase::IsOtherTouch(const TouchComponent& component) const {
  // After a down on id 7, a move over an area with id 9 is refused, but one with id 7 and another
  // value is accepted. With no down recorded, the area is compared with itself and so passes.
  return component.Check(TouchOption::FLAG_SAME_ID) && last_->action != MotionEvent::ACTION_DOWN &&
         touchDownComponentId_.value_or(component.id) != component.id;
}

bool SurfaceBase::DoEvent(const Ref<TouchComponent>& component) {
  if (!last_ || !IsHit(*component, LastPlace()) || IsOtherTouch(*component)) return false;
  // An index, because an iterator might not survive the events added below. OnPinch finds this
  // area's own events by it.
  const std::size_t firstEvent = taskBuffer_.size();
  switch (last_->action) {
    case MotionEvent::ACTION_DOWN:
      OnDown(component);
      break;
    case MotionEvent::ACTION_MOVE:
      OnMove(component);
      break;
    case MotionEvent::ACTION_UP:
      OnUp(component);
      break;
    default:
      break;
  }
  OnPinch(component, firstEvent);
  // True ends the search in DoEvents; an area with FLAG_THROUGH reports false although its events
  // are queued.
  return !component->Check(TouchOption::FLAG_THROUGH);
}

void SurfaceBase::OnDown(const Ref<TouchComponent>& component) {
  if (lastTouchList_.Has(component->GetKey())) return;
  Add(TouchEvent::TYPE_ENTER, component);
  // An area that already has a start, such as the one ProcessTouchDown has pressed, gets no second
  // down.
  if (startTouchList_.Has(component->GetKey())) return;
  AddDown(component);
  startTouchList_.emplace_back(component, LastPlace().X, LastPlace().Y);
}

void SurfaceBase::OnMove(const Ref<TouchComponent>& component) {
  const std::int64_t key = component->GetKey();
  if (lastTouchList_.Has(key)) {
    TouchPoint* const start = startTouchList_.Find(key);
    // An area on which the touch began is dragged; one that it merely passes over gets a move.
    start ? Drag(component, *start) : void(Add(TouchEvent::TYPE_MOVE, component));
    return;
  }
  Add(TouchEvent::TYPE_ENTER, component);
  if (!StartsIn(*component)) return;
  AddDown(component);
  const Point from = ToLocal(start_->GetX(), start_->GetY());
  TouchEvent& drag = Add(TouchEvent::TYPE_DRAG, component);
  // The down and this move fell between two passes, so the way since the down is told at once:
  // from 10 to 25 gives dx 15.
  drag.dx = LastPlace().X - from.X;
  drag.dy = LastPlace().Y - from.Y;
  startTouchList_.Remove(key);
  startTouchList_.emplace_back(component, LastPlace().X, LastPlace().Y);
}

void SurfaceBase::OnUp(const Ref<TouchComponent>& component) {
  const std::int64_t key = component->GetKey();
  if (lastTouchList_.Has(key)) {
    TouchPoint* const start = startTouchList_.Find(key);
    // Near its start the touch is a click, otherwise a last drag. Without a start only the up
    // follows.
    if (start && IsNear(*start, LastPlace())) {
      Add(TouchEvent::TYPE_CLICK, component);
    } else if (start) {
      Drag(component, *start);
    }
    Add(TouchEvent::TYPE_UP, component);
    return;
  }
  // The area was not touched in the pass before, so all its events are made up here. A tap that
  // began in it gets down, click, up, leave and lost; a finger that came from elsewhere gets
  // enter, up and leave.
  const bool wholeTap = StartsIn(*component);
  if (wholeTap) {
    AddDown(component);
    Add(TouchEvent::TYPE_CLICK, component);
  } else {
    Add(TouchEvent::TYPE_ENTER, component);
  }
  Add(TouchEvent::TYPE_UP, component);
  Add(TouchEvent::TYPE_LEAVE, component);
  if (wholeTap) Add(TouchEvent::TYPE_LOST, component);
}

void SurfaceBase::OnPinch(const Ref<TouchComponent>& component, std::size_t firstEvent) {
  // From pixels to surface units: 150 pixels at a ratio of 200 are 75.
  const int distance = ToInt(static_cast<double>(pinch_.Distance()) * 100 / static_cast<double>(scaleRatio_));
  const bool isInside = std::ranges::all_of(pinch_.Begin(), [&](const Point& point) {
    return CheckTouchComponent(*component, static_cast<float>(point.X), static_cast<float>(point.Y));
  });
  if (pinch_.Distance() == 0 || !isInside) return;

  const auto first = taskBuffer_.begin() + static_cast<std::ptrdiff_t>(firstEvent);
  // The pinch goes before the first event that isn't positive, so that it arrives before the touch
  // ends: enter, up, leave becomes enter, pinch, up, leave.
  auto place = std::find_if_not(first, taskBuffer_.end(), [](const TouchEvent& e) { return e.IsPositive(); });
  TouchEvent event{TouchEvent::TYPE_PINCH_START, component};
  event.pinchPointBegin_ = pinch_.Begin();
  event.pinchPointNow_ = pinch_.Now();
  // Inserting makes the old position invalid, so the returned one is used; one further puts the
  // pinch after its start.
  if (pinch_.HasStarted()) place = taskBuffer_.insert(place, event) + 1;
  event.type = TouchEvent::TYPE_PINCH;
  event.pinch = distance;
  taskBuffer_.insert(place, event);
  pinch_.Reported();
}
