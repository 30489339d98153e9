#pragma once

#include <deque>
#include <string>
#include <string_view>

namespace engine {

class Player;

/// Fingers and keys without a person, for scripts and tests. Window pixels, origin top left; seen from the next frame on.
class VirtualInput {
 public:
  static void Press(float x, float y, int finger = 0);
  static void Move(float x, float y, int finger = 0);
  static void Release(int finger = 0);
  static void Tap(float x, float y);
  /// Down in the next frame, up in the one after.
  static void Key(int code);
  static void HoldKey(int code, bool down);
  static void SetAxis(const std::string& name, float value);
  static void Type(std::string_view text);
};

/// The commands of a headless run, one a line:
///   wait FRAMES | tap X Y | press X Y | move X Y | release | key NAME | text WORDS | answer BUTTON [TEXT]
///   pause | resume | picture FILE.png | quit
/// "#" begins a comment. `answer` is what the next dialog gets. A run ends after the last line.
class Script {
 public:
  /// Throws FormatException naming the first line that can't be understood.
  explicit Script(std::string_view text);

  /// Carries out everything up to the next wait. False when the script has ended.
  bool Step(Player& player);

 private:
  struct Command {
    std::string name;
    std::string text;
    float x = 0, y = 0;
    int count = 0;
  };
  std::deque<Command> commands_;
  int waiting_ = 0;
};

}  // namespace engine
