/*
 * Closes a touch pass by turning the events gathered per area into one queue and emptying it. With
 * a new motion event, the pass first marks the areas it has left, renews the held areas and moves
 * taskBuffer_ into touchEvents_; hold events and places are added even when nothing new came. Each
 * event leaves the queue before its handler runs, so the query methods see only those behind it.
 * At the end, even after an exception, the state of the pass is reset and events that came
 * meanwhile are replayed.
 */
#include <algorithm>
#include <utility>

#include "base/Finally.h"
#include "engine/input/Input.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/touch/SurfaceBase.h"

// The end of a touch pass: derives leave and hold events and delivers all events to their handlers.

namespace {

template <class Test>
SurfaceBase::Events Select(SurfaceBase::Events events, int type, Test isMeant) {
  // The events are a copy, so nothing leaves the queue.
  std::erase_if(events, [&](const TouchEvent& event) {
    return (type != SurfaceBase::ANY_TYPE && event.type != type) || !isMeant(*event.component);
  });
  return events;
}

std::optional<TouchEvent> FirstOf(const SurfaceBase::Events& events) {
  return events.empty() ? std::nullopt : std::optional(events.front());
}

}  // namespace

void SurfaceBase::DoEnd() {
  const Finally end([this] { EndPass(); });
  const bool clears = std::exchange(clearTouchEvent_, false);
  if (clears) EndTouches();
  if (invalidTouchFrames_ > 0) {
    --invalidTouchFrames_;
    last_.reset();
    // Leave events that EndTouches has just queued are kept even in an ignored frame.
    if (!clears) touchEvents_.clear();
  }
  const std::size_t firstEvent = touchEvents_.size();
  if (last_) EndRecord();
  AddOnEvents(firstEvent);
  PlaceEvents();
  // Chosen once, so a handler that changes the hooks or the top form doesn't alter who filters the
  // rest of this pass.
  const OnTouchEventDelegate hook = FindHook();
  // A handler may inspect the events still queued.
  while (!touchEvents_.empty()) {
    const TouchEvent event = std::move(touchEvents_.front());
    touchEvents_.erase(touchEvents_.begin());
    Deliver(event, hook);
  }
}

void SurfaceBase::EndTouches() {
  AddLeaveEvents();
  ForgetTouches();
  touchEvents_ = std::exchange(taskBuffer_, {});
}

void SurfaceBase::EndRecord() {
  // The order matters: leave events need the old lastTouchList_, which RenewHeldPoints replaces,
  // and that in turn reads taskBuffer_ before TakeOverEvents empties it.
  AddLeaveEvents();
  RenewHeldPoints();
  TakeOverEvents();
  const int action = last_->action;
  touch_ = action == MotionEvent::ACTION_DOWN || action == MotionEvent::ACTION_MOVE;
  if (!touch_) ForgetTouches();
}

void SurfaceBase::AddLeaveEvents() {
  for (auto point = lastTouchList_.rbegin(); point != lastTouchList_.rend(); ++point) {
    const std::int64_t key = point->GetKey();
    const auto latest = std::find_if(taskBuffer_.rbegin(), taskBuffer_.rend(),
                                     [key](const TouchEvent& event) { return event.component->GetKey() == key; });
    const bool found = latest != taskBuffer_.rend();
    const Ref<TouchComponent> component = GetComponent(point->component->id, point->component->value);
    // A positive latest event means the area is still held, and an area missing from the current
    // list gets no leave event.
    if ((found && latest->IsPositive()) || !component) continue;
    // The base() of a reverse iterator points just behind its event: with the latest event at
    // index 1, leave goes to 2 and lost to 3, ahead of later events of other areas.
    auto place = found ? latest.base() : taskBuffer_.end();
    place = taskBuffer_.insert(place, {TouchEvent::TYPE_LEAVE, component}) + 1;
    if (startTouchList_.Has(key)) taskBuffer_.insert(place, {TouchEvent::TYPE_LOST, component});
  }
}

void SurfaceBase::RenewHeldPoints() {
  lastTouchList_.clear();
  for (const Ref<TouchComponent>& component : components_) {
    const bool isHeld = std::ranges::any_of(
        taskBuffer_, [&](const TouchEvent& event) { return event.component == component && event.IsPositive(); });
    if (isHeld) lastTouchList_.emplace_back(component, LastPlace().X, LastPlace().Y);
  }
  // An area that the touch has left loses its start mark, so CheckFirstTouch no longer finds it in
  // the list.
  std::erase_if(startTouchList_, [this](const TouchPoint& point) { return !lastTouchList_.Has(point.GetKey()); });
}

void SurfaceBase::TakeOverEvents() {
  // While two fingers pinch nothing else happens.
  if (std::ranges::any_of(taskBuffer_, &TouchEvent::IsPinch)) {
    std::erase_if(taskBuffer_, [](const TouchEvent& event) {
      return !event.IsPinch() && event.type != TouchEvent::TYPE_LEAVE && event.type != TouchEvent::TYPE_LOST;
    });
  }
  std::ranges::move(taskBuffer_, std::back_inserter(touchEvents_));
  taskBuffer_.clear();
}

void SurfaceBase::AddOnEvents(std::size_t firstEvent) {
  for (const TouchPoint& point : lastTouchList_) {
    const Ref<TouchComponent> registered = GetComponent(point.component->id, point.component->value);
    // Taken anew for each point, since insert invalidates iterators.
    const auto first = touchEvents_.begin() + static_cast<std::ptrdiff_t>(firstEvent);
    auto place = std::find_if(first, touchEvents_.end(), [](const TouchEvent& event) { return event.IsPositive(); });
    if (place != touchEvents_.end()) ++place;
    touchEvents_.insert(place, {TouchEvent::TYPE_ON, registered ? registered : point.component});
  }
}

void SurfaceBase::PlaceEvents() {
  // Without a new motion event, hold events get the place and speed of the newest earlier one.
  const std::optional<MotionEvent>& newest = last_ ? last_ : last2_;
  if (!newest) return;
  const Point at = ToLocal(newest->GetX(), newest->GetY());
  for (TouchEvent& event : touchEvents_) {
    if (event.type == TouchEvent::TYPE_CANCEL) continue;
    event.x = at.X;
    event.y = at.Y;
    event.speedX = newest->SpeedX();
    event.speedY = newest->SpeedY();
  }
}

SurfaceBase::OnTouchEventDelegate SurfaceBase::FindHook() {
  // Expired hooks must go first: they lock to null and would match when there is no top form.
  std::erase_if(touchEventHooks_, [](const Hook& hook) {
    const auto form = hook.form.lock();
    return !form || form->GetProcessMode() == FormBase::MODE_FINISH;
  });
  const Ref<FormBase> top = FormManagerBase::FindTopForm();
  const auto found = std::find_if(touchEventHooks_.rbegin(), touchEventHooks_.rend(),
                                  [&](const Hook& hook) { return hook.form.lock() == top; });
  return found == touchEventHooks_.rend() ? nullptr : found->method;
}

void SurfaceBase::Deliver(const TouchEvent& event, const OnTouchEventDelegate& hook) {
  const TouchOption& option = event.component->option;
  if (option.Check(TouchOption::FLAG_CANCEL_TOUCH)) return;
  // An area's own handler bypasses the hook, and such an event neither obeys nor ends
  // touchCancelOnce.
  if (option.onTouchEvent) return option.onTouchEvent(event);
  if (hook && !hook(event)) return;
  if (touchCancelOnce) {
    const bool begins = event.type == TouchEvent::TYPE_DOWN || event.type == TouchEvent::TYPE_LEAVE ||
                        event.type == TouchEvent::TYPE_CANCEL;
    if (!begins) return;
    touchCancelOnce = false;
  }
  if (event.component->id == scrollBackgroundId_) return OnScrollBg(event);
  OnTouchEvent(event);
}

void SurfaceBase::EndPass() {
  if (last_) last2_ = std::move(last_);
  start_.reset();
  last_.reset();
  touchEvents_.clear();
  inPass_ = false;
  // By now inPass_ is false and last_ is empty, so the replayed events count for the next pass.
  // The qualified call skips overrides.
  for (const MotionEvent& event : std::exchange(delayed_, {})) SurfaceBase::OnReceiveTouchEvent(event);
  EndTouchDown();
}

void SurfaceBase::EndTouchDown() {
  // The id outlives the release by one pass: the pass that finds no touch sets the flag, and the
  // next one erases the id.
  if (erasesTouchDownId_) touchDownComponentId_.reset();
  const bool released = engine::Input::Touches().empty() && !engine::Input::MouseButton(0);
  erasesTouchDownId_ = touchDownComponentId_ && released;
}

// Events that wait

SurfaceBase::Events SurfaceBase::GetTouchEventsId(int id, int type) const {
  return Select(touchEvents_, type, [id](const TouchComponent& area) { return area.id == id; });
}

SurfaceBase::Events SurfaceBase::GetTouchEventsKey(std::int64_t key, int type) const {
  return Select(touchEvents_, type, [key](const TouchComponent& area) { return area.GetKey() == key; });
}

SurfaceBase::Events SurfaceBase::GetTouchEventsFlag(int flag, int type) const {
  return Select(touchEvents_, type, [flag](const TouchComponent& area) { return area.Check(flag); });
}

std::optional<TouchEvent> SurfaceBase::GetTouchEventId(int id, int type) const {
  return FirstOf(GetTouchEventsId(id, type));
}

std::optional<TouchEvent> SurfaceBase::GetTouchEventKey(std::int64_t key, int type) const {
  return FirstOf(GetTouchEventsKey(key, type));
}

std::optional<TouchEvent> SurfaceBase::GetTouchEventFlag(int flag, int type) const {
  return FirstOf(GetTouchEventsFlag(flag, type));
}
