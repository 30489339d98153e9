#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Geometry.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
  int finger = 0;  // the lowest free number when it came down; the left mouse button is finger 0
  TouchPhase phase = TouchPhase::Began;
  float x = 0, y = 0;    // pixels, origin bottom left, y up
  float dx = 0, dy = 0;  // since the last frame
  float seconds = 0;     // since the last frame
};

/// Key codes of this layer: ASCII where a key has a character, these above it. A pad's button n is Pad0 + n.
namespace key {
enum Code : int {
  Backspace = 8,
  Tab = 9,
  Return = 13,
  Escape = 27,
  Space = 32,
  Delete = 127,
  Keypad0 = 256,
  KeypadPeriod = 266,
  KeypadDivide,
  KeypadMultiply,
  KeypadMinus,
  KeypadPlus,
  KeypadEnter,
  KeypadEquals,
  Up = 273,
  Down,
  Right,
  Left,
  Insert,
  Home,
  End,
  PageUp,
  PageDown,
  F1 = 282,
  F15 = 296,
  NumLock = 300,
  CapsLock,
  ScrollLock,
  RightShift,
  LeftShift,
  RightControl,
  LeftControl,
  RightAlt,
  LeftAlt,
  RightSystem = 310,
  LeftSystem,
  Mouse0 = 323,
  Pad0 = 330,
  Count = 350
};
/// The code of a name as scripts write it: "a", "escape", "up", "f1", "pad0"; 0 for an unknown one.
int FromName(std::string_view name);
}  // namespace key

/// Everything that fingers, mouse, keys and pads did, constant during a frame.
class Input {
 public:
  /// A finger that goes down and up within one frame is spread over two.
  static const std::vector<Touch>& Touches();
  static void SetMultiTouch(bool on);
  static bool MultiTouch();

  /// Button 0 mirrors the first touch.
  static bool MouseButton(int button);
  /// As touches count: y up.
  static Vec3 MousePosition();

  static bool Key(int code);
  static bool KeyDown(int code);
  static bool KeyUp(int code);
  /// Any key, pad button or mouse button is held.
  static bool AnyKey();
  /// The characters typed in this frame.
  static const std::string& TypedText();

  /// -1 to 1, unknown names are 0. "Mouse ScrollWheel" is 0.1 a notch; the pads' axes are listed in Pads.cpp.
  static float Axis(std::string_view name);
};

}  // namespace engine
