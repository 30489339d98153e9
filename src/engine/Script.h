#pragma once

#include <deque>
#include <string>
#include <string_view>

namespace engine {

class Player;

/// The commands of a headless run, one a line:
///   wait FRAMES | tap X Y | press X Y | move X Y | release | key NAME | text WORDS | answer NUMBER [TEXT]
///   pause | jump SECONDS | resume | picture FILE.png | see X Y RRGGBB | quit
/// "#" begins a comment. `answer` is what the next dialog gets: its button or row counted from 1, 0 for none. Dialogs
/// can be operated by hand as well. A run ends after the last line. It fails where `see` finds another colour, and when
/// the program ends before.
class Script {
 public:
  /// Throws FormatException naming the first line that can't be understood.
  explicit Script(std::string_view text);

  /// Carries out everything up to the next wait.
  void Step(Player& player);
  /// Nothing is left to be done or waited for.
  bool Finished() const { return commands_.empty() && waiting_ == 0; }

  struct Command {
    std::string name;
    float x = 0, y = 0;  // or one number in x
    std::string text;
  };

 private:
  std::deque<Command> commands_;
  int waiting_ = 0;
};

}  // namespace engine
