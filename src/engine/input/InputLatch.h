#pragma once

#include <bitset>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/input/Input.h"

namespace engine {

/// Keys that change a text, as they stand between the characters of InputLatch::Typing().
enum class EditKey : char { Left = 1, Right, Home, End, All, Backspace = 8, Delete = 127 };

/// Buffers touch, key, pad and input-method events and exposes them frame by frame. A finger or key changes once a
/// frame: what comes quicker waits for the next one. The application has one latch, each dialog one of its own.
class InputLatch {
 public:
  static constexpr std::int64_t MOUSE = -1;  // its source number, which no finger has

  static InputLatch& OfApplication();
  /// The latch that gets all events now.
  static InputLatch& Receiver();
  static void SetReceiver(InputLatch& latch);
  /// The latch from which Input answers now.
  static InputLatch& Shown();
  static void SetShown(InputLatch& latch);

  // Events. Positions in window pixels from the top left; a source is whatever tells one finger from the others.
  void FingerDown(std::int64_t source, Vec2 position);
  void FingerMove(std::int64_t source, Vec2 position);
  void FingerUp(std::int64_t source);
  void PointerMove(Vec2 position) { pointer_ = position; }
  void Key(int code, bool down);
  void KeyRepeat(int code);
  void Edit(EditKey key);
  void Type(std::string_view text);
  void Compose(std::string_view text) { composition_ = text; }
  /// The input method's text counts as typed in this frame.
  void SettleComposition();
  void SetAxis(std::string_view name, float value);
  /// Input moves elsewhere: touches are cancelled and keys released in the next frame.
  void Interrupt();

  /// Begins a frame `seconds` after the last.
  void Latch(float seconds, int screenHeight);

  // The frame
  const std::vector<Touch>& Touches() const { return touches_; }
  bool Held(int code) const { return IsKey(code) && held_[code]; }
  bool Pressed(int code) const { return IsKey(code) && pressed_[code]; }
  bool Released(int code) const { return IsKey(code) && released_[code]; }
  bool AnyHeld() const { return held_.any(); }
  Vec2 Pointer() const { return shownPointer_; }
  float Axis(std::string_view name) const;
  const std::string& TypedText() const { return typedText_; }
  /// Typed characters and EditKeys in their order.
  const std::string& Typing() const { return typing_; }
  /// The input method's uncommitted text.
  const std::string& Composition() const { return shownComposition_; }

  /// A text field at this place waits for text: without one, keys are keys and no input method is in the way.
  void AskForText(const Rect& field) { textField_ = field; }
  const std::optional<Rect>& TextField() const { return textField_; }

  bool multiTouch = true;

 private:
  enum class Change { Down, Move, Up, Cancel };
  struct FingerEvent {
    std::int64_t source;
    Change change;
    Vec2 position;
  };
  struct KeyEvent {
    int code;
    bool down;
  };

  static bool IsKey(int code) { return code > 0 && code < key::Count; }
  void AgeTouches(float seconds);
  bool Apply(const FingerEvent& event, int screenHeight);
  bool Apply(const KeyEvent& event);
  Touch* FindTouch(std::int64_t source);
  int FreeFinger() const;
  void LatchKeys();
  void LatchTyping();

  std::vector<FingerEvent> fingerEvents_;
  std::vector<KeyEvent> keyEvents_;
  std::string newTyping_, composition_;
  std::map<std::string, float, std::less<>> axes_;
  float wheel_ = 0;
  Vec2 pointer_;

  std::vector<Touch> touches_;
  std::vector<std::int64_t> sources_;  // of the touches
  std::bitset<key::Count> held_, pressed_, released_;
  std::string typing_, typedText_, shownComposition_;
  std::map<std::string, float, std::less<>> shownAxes_;
  Vec2 shownPointer_;
  std::optional<Rect> textField_;
};

}  // namespace engine
