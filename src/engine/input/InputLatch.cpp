/*
 * Collects events in queues and turns them into a steady state once a frame. The event methods
 * mostly fill fingerEvents_, keyEvents_, newTyping_ and axes_; Latch() then moves these into the
 * members that the getters read. A finger or key event that would hide an earlier change of the
 * same frame stays queued. Fingers have to be latched before keys, because the left mouse button
 * is derived from the first touch.
 */
#include "engine/input/InputLatch.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {

constexpr std::string_view WHEEL = "Mouse ScrollWheel";

InputLatch* receiver = nullptr;
InputLatch* shown = nullptr;

std::optional<EditKey> EditKeyOf(int code) {
  constexpr std::pair<int, EditKey> KEYS[] = {{key::Left, EditKey::Left},           {key::Right, EditKey::Right},
                                              {key::Home, EditKey::Home},           {key::End, EditKey::End},
                                              {key::Backspace, EditKey::Backspace}, {key::Delete, EditKey::Delete}};
  for (const auto& [key, edit] : KEYS) {
    if (key == code) return edit;
  }
  return std::nullopt;
}

// Without the cast, the bytes of UTF-8 sequences would be negative where char is signed and would
// count as control characters.
bool IsControl(char c) { return static_cast<unsigned char>(c) < ' ' || c == 127; }

bool IsGone(const Touch& touch) { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled; }

/// Hands the events to `apply` in order and keeps those that it rejects, and all later ones of the same finger or key.
template <class Event, class Apply>
void Consume(std::vector<Event>& events, auto Event::*owner, Apply apply) {
  // The first `kept` slots hold the events that wait, so the list is compacted in place. With
  // Down, Move and Up of one finger, Down is applied, Move is rejected, and Up waits behind Move
  // without being tried. Another finger's events still go through.
  std::size_t kept = 0;
  for (const Event event : events) {
    const auto end = events.begin() + kept;
    const bool waits =
        std::any_of(events.begin(), end, [&](const Event& other) { return other.*owner == event.*owner; });
    if (waits || !apply(event)) events[kept++] = event;
  }
  events.resize(kept);
}

}  // namespace

InputLatch& InputLatch::OfApplication() {
  static InputLatch latch;
  return latch;
}

// Until SetReceiver() is called, the application's latch serves. Only the address is kept, so a
// latch that is set here must outlive its use.
InputLatch& InputLatch::Receiver() { return receiver ? *receiver : OfApplication(); }
void InputLatch::SetReceiver(InputLatch& latch) { receiver = &latch; }
InputLatch& InputLatch::Shown() { return shown ? *shown : OfApplication(); }
void InputLatch::SetShown(InputLatch& latch) { shown = &latch; }

void InputLatch::FingerDown(std::int64_t source, Vec2 position) {
  fingerEvents_.push_back({source, Change::Down, position});
}

void InputLatch::FingerMove(std::int64_t source, Vec2 position) {
  fingerEvents_.push_back({source, Change::Move, position});
}

void InputLatch::FingerUp(std::int64_t source) { fingerEvents_.push_back({source, Change::Up, {}}); }

void InputLatch::Key(int code, bool down) {
  // Apply() indexes the bitsets with the code unchecked, so codes outside 1 to 349 must not enter
  // the queue.
  if (!IsKey(code)) return;
  keyEvents_.push_back({code, down});
  // The edit goes into the typing at once, even if the key event itself has to wait for a later
  // frame.
  if (down) KeyRepeat(code);
}

void InputLatch::KeyRepeat(int code) {
  if (const std::optional<EditKey> edit = EditKeyOf(code)) Edit(*edit);
}

void InputLatch::Edit(EditKey key) {
  // During a composition, editing keys leave the typing alone. The enum's values are control
  // characters, which lets them share one string with the text.
  if (composition_.empty()) newTyping_ += static_cast<char>(key);
}

void InputLatch::Type(std::string_view text) {
  for (const char c : text) {
    // Control characters are dropped because they would read as EditKeys in Typing().
    if (!IsControl(c)) newTyping_ += c;
  }
  // Has to follow the loop: SettleComposition() passes composition_ itself as the text.
  composition_.clear();
}

void InputLatch::SettleComposition() {
  Type(composition_);
  // Adds to the current frame's typing and empties newTyping_, so the next LatchTyping() doesn't
  // deliver the same text again.
  typing_ += std::exchange(newTyping_, {});
  shownComposition_.clear();
}

void InputLatch::SetAxis(std::string_view name, float value) {
  if (name == WHEEL) {
    // Notches add up between frames, whereas other axes keep just their latest value.
    wheel_ += value;
    return;
  }
  const auto found = axes_.find(name);
  if (found == axes_.end()) {
    axes_.emplace(name, value);
  } else {
    found->second = value;
  }
}

void InputLatch::Interrupt() {
  // Pending events are discarded first, then an end is queued for whatever is still down. The
  // getters keep their answers until the next Latch().
  fingerEvents_.clear();
  for (std::size_t i = 0; i < touches_.size(); ++i) {
    if (!IsGone(touches_[i])) fingerEvents_.push_back({sources_[i], Change::Cancel, {}});
  }
  keyEvents_.clear();
  for (int code = 0; code < key::Count; ++code) {
    if (held_[code]) keyEvents_.push_back({code, false});
  }
  newTyping_.clear();
  composition_.clear();
  axes_.clear();
  wheel_ = 0;
}

void InputLatch::Latch(float seconds, int screenHeight) {
  // Must come first: it turns Began into Stationary and removes ended touches, which are the two
  // states that make finger events wait.
  AgeTouches(seconds);
  Consume(fingerEvents_, &FingerEvent::source, [&](const FingerEvent& event) { return Apply(event, screenHeight); });
  LatchKeys();
  LatchTyping();
  // The copy also removes last frame's wheel value, and after Interrupt() it empties the shown
  // axes. The wheel is added afterwards, since the copy would overwrite it.
  if (!axes_.empty() || !shownAxes_.empty()) shownAxes_ = axes_;
  if (wheel_ != 0) shownAxes_[std::string(WHEEL)] = std::exchange(wheel_, 0);
  // Flips y: at a height of 600, 100 from the top becomes 500 from the bottom.
  shownPointer_ = {pointer_.x, static_cast<float>(screenHeight) - pointer_.y};
  // A text field has to ask again in each frame.
  textField_.reset();
}

float InputLatch::Axis(std::string_view name) const {
  const auto found = shownAxes_.find(name);
  return found == shownAxes_.end() ? 0 : std::clamp(found->second, -1.0f, 1.0f);
}

void InputLatch::AgeTouches(float seconds) {
  // Runs backwards so that erasing doesn't skip an element. touches_ and sources_ share their
  // indices and must shrink together.
  for (std::size_t i = touches_.size(); i-- > 0;) {
    if (!IsGone(touches_[i])) continue;
    touches_.erase(touches_.begin() + i);
    sources_.erase(sources_.begin() + i);
  }
  for (Touch& touch : touches_) {
    touch.phase = TouchPhase::Stationary;
    touch.dx = touch.dy = 0;
    touch.seconds = seconds;
  }
}

/// False when the event has to wait for the next frame.
bool InputLatch::Apply(const FingerEvent& event, int screenHeight) {
  Touch* const touch = FindTouch(event.source);
  const float x = event.position.x, y = static_cast<float>(screenHeight) - event.position.y;
  if (event.change == Change::Down) {
    // A second Down of a finger that is already down is swallowed; one whose touch has just ended
    // waits until AgeTouches() has removed it.
    if (touch) return !IsGone(*touch);
    // The ignored finger gets no touch, so its later moves and release are discarded below.
    if (!multiTouch && !touches_.empty()) return true;
    touches_.push_back({FreeFinger(), TouchPhase::Began, x, y});
    sources_.push_back(event.source);
    pointer_ = event.position;
    return true;
  }
  if (!touch || IsGone(*touch)) return true;
  // Began must last a whole frame, so even a move waits.
  if (touch->phase == TouchPhase::Began) return false;
  if (event.change != Change::Move) {
    touch->phase = event.change == Change::Up ? TouchPhase::Ended : TouchPhase::Canceled;
    return true;
  }
  if (x == touch->x && y == touch->y) return true;
  touch->phase = TouchPhase::Moved;
  // Several moves in a frame add up: from 10 to 14 and then to 20 gives a dx of 10.
  touch->dx += x - touch->x;
  touch->dy += y - touch->y;
  touch->x = x;
  touch->y = y;
  if (touch == &touches_.front()) pointer_ = event.position;
  return true;
}

bool InputLatch::Apply(const KeyEvent& event) {
  if (held_[event.code] == event.down) return true;
  // The key has already changed in this frame. A second change would leave it both pressed and
  // released.
  if (pressed_[event.code] || released_[event.code]) return false;
  held_[event.code] = event.down;
  (event.down ? pressed_ : released_).set(event.code);
  return true;
}

Touch* InputLatch::FindTouch(std::int64_t source) {
  const auto found = std::ranges::find(sources_, source);
  return found == sources_.end() ? nullptr : &touches_[found - sources_.begin()];
}

int InputLatch::FreeFinger() const {
  // With fingers 0 and 2 present, the result is 1. An ended touch keeps its number until it is
  // removed.
  int finger = 0;
  while (std::ranges::any_of(touches_, [&](const Touch& touch) { return touch.finger == finger; })) ++finger;
  return finger;
}

void InputLatch::LatchKeys() {
  pressed_.reset();
  released_.reset();
  Consume(keyEvents_, &KeyEvent::code, [&](const KeyEvent& event) { return Apply(event); });
  // Not queued: if the button has already changed in this frame, the refusal is harmless, as the
  // next frame derives the state from the touches again.
  Apply(KeyEvent{key::Mouse0, !touches_.empty() && !IsGone(touches_.front())});
}

void InputLatch::LatchTyping() {
  typing_.clear();
  std::swap(typing_, newTyping_);
  typedText_.clear();
  for (const char c : typing_) {
    if (!IsControl(c)) typedText_ += c;
  }
  shownComposition_ = composition_;
}

}  // namespace engine
