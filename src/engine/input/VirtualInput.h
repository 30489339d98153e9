#pragma once

#include <string>
#include <string_view>

namespace engine {

/// Fingers and keys without a person, for scripts and tests. Window pixels, origin top left; seen from the next frame
/// on.
class VirtualInput {
 public:
  static constexpr int MOUSE = -1;  // as a finger: the left button
  static void Press(float x, float y, int finger = 0);
  static void Move(float x, float y, int finger = 0);
  static void Release(int finger = 0);
  /// Down in the next frame, up in the one after.
  static void Tap(float x, float y, int finger = 0);
  static void Key(int code);
  static void HoldKey(int code, bool down);
  /// Holds until it is set again; "Mouse ScrollWheel" only for the next frame.
  static void SetAxis(const std::string& name, float value);
  static void Type(std::string_view text);
  /// What an input method shows before it is settled by Type(); "" ends it.
  static void Compose(std::string_view text);
};

}  // namespace engine
