/*
 * Turns a script into a queue of commands and carries them out between frames. The constructor
 * parses every line against FORMS before anything runs, so a mistake shows up at once. Step then
 * takes commands from the front until a wait stops it, and Run passes each to the virtual input,
 * the dialogs, the clock or the player.
 */
#include "engine/Script.h"

#include <charconv>

#include "base/Numbers.h"
#include "engine/Player.h"
#include "engine/gui/Dialogs.h"
#include "engine/input/Input.h"
#include "engine/input/VirtualInput.h"
#include "engine/system/Clock.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

struct Form {
  std::string_view name;
  int numbers;
  enum { NoText, MayHaveText, NeedsText } text;
};

constexpr Form FORMS[] = {
    {"wait", 1, Form::NoText},    {"tap", 2, Form::NoText},         {"press", 2, Form::NoText},
    {"move", 2, Form::NoText},    {"release", 0, Form::NoText},     {"key", 0, Form::NeedsText},
    {"text", 0, Form::NeedsText}, {"answer", 1, Form::MayHaveText}, {"pause", 0, Form::NoText},
    {"resume", 0, Form::NoText},  {"picture", 0, Form::NeedsText},  {"quit", 0, Form::NoText},
    {"jump", 1, Form::NoText},    {"see", 2, Form::NeedsText},
};

std::string_view Trim(std::string_view text) {
  // With the carriage return, so that files with Windows line ends work.
  constexpr std::string_view BLANKS = " \t\r";
  const std::size_t first = text.find_first_not_of(BLANKS);
  return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(BLANKS) - first + 1);
}

// Expects a trimmed line: "tap 10 20" gives "tap" and leaves "10 20".
std::string_view TakeWord(std::string_view& line) {
  const std::string_view word = line.substr(0, line.find_first_of(" \t"));
  line = Trim(line.substr(word.size()));
  return word;
}

bool TakeNumber(std::string_view& line, float& number) {
  const std::string_view word = TakeWord(line);
  const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
  // The whole word must be a number: "12px" is refused, and so are negative numbers and a missing
  // word.
  return error == std::errc() && end == word.data() + word.size() && number >= 0;
}

bool IsColor(std::string_view text) {
  // Lower case only: "FF8000" is refused.
  return text.size() == 6 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

bool Parse(std::string_view line, Script::Command& command) {
  command.name = TakeWord(line);
  for (const Form& form : FORMS) {
    if (form.name != command.name) continue;
    if (form.numbers > 0 && !TakeNumber(line, command.x)) return false;
    if (form.numbers > 1 && !TakeNumber(line, command.y)) return false;
    command.text = line;
    if (command.name == "key" && key::FromName(line) == 0) return false;
    if (command.name == "see" && !IsColor(line)) return false;
    // What is left after the numbers must suit the form, so "wait 5 x" fails and "answer 1" passes
    // without text.
    return line.empty() ? form.text != Form::NeedsText : form.text != Form::NoText;
  }
  return false;
}

/// A little off is the same colour: machines smooth edges in their own ways.
bool Sees(const Pixmap& picture, const Script::Command& command) {
  constexpr int MOST_OFF = 32;
  // The script counts y from the top, but a pixmap begins with its lowest row: at height 800, y 0
  // is row 799.
  const int color = std::stoi(command.text, nullptr, 16), row = picture.height - 1 - ToInt(command.y);
  for (int i = 0; i < 3; ++i) {
    const int there = picture.rgba.at((std::size_t(row) * picture.width + ToInt(command.x)) * 4 + i);
    // Takes red, green and blue in turn: "ff8000" gives 255, 128 and 0, and a green from 96 to 160
    // passes.
    if (std::abs(there - (color >> (16 - 8 * i) & 0xFF)) > MOST_OFF) return false;
  }
  return true;
}

void Run(const Script::Command& command, Player& player) {
  const std::string& name = command.name;
  if (name == "tap") VirtualInput::Tap(command.x, command.y);
  if (name == "press") VirtualInput::Press(command.x, command.y);
  if (name == "move") VirtualInput::Move(command.x, command.y);
  if (name == "release") VirtualInput::Release();
  if (name == "key") VirtualInput::Key(key::FromName(command.text));
  if (name == "text") VirtualInput::Type(command.text);
  // The script counts from 1, the dialogs from 0; "answer 0" becomes -1, which stands for none.
  if (name == "answer") Dialogs::AnswerNext(ToInt(command.x) - 1, command.text);
  // Multiplied in 64 bits, as 3 seconds in nanoseconds are already too many for 32.
  if (name == "jump") Clock::Advance(ToInt(command.x) * std::int64_t{1'000'000'000});
  if (name == "pause") player.Pause();
  if (name == "resume") player.Resume();
  if (name == "picture") Files::Replace(command.text, EncodePng(player.Screenshot()));
  // Looks at the picture presented last. After a tap the script has to wait, or it sees the
  // picture from before.
  if (name == "see" && !Sees(player.Screenshot(), command)) {
    throw InvalidOperationException("the script looks in vain for " + command.text + " at " +
                                    std::to_string(ToInt(command.x)) + " " + std::to_string(ToInt(command.y)));
  }
  if (name == "quit") player.RequestQuit();
}

}  // namespace

Script::Script(std::string_view text) {
  for (int number = 1; !text.empty(); ++number) {
    const std::string_view line = text.substr(0, text.find('\n'));
    // The last line may lack a line break, so no more is removed than there is.
    text.remove_prefix(std::min(text.size(), line.size() + 1));
    const std::string_view content = Trim(line);
    if (content.empty() || content.starts_with('#')) continue;
    Command command;
    if (!Parse(content, command)) {
      throw FormatException("line " + std::to_string(number) +
                            " of the script can't be understood: " + std::string(line));
    }
    commands_.push_back(command);
  }
}

void Script::Step(Player& player) {
  // After "wait 2" the next call returns here, and the one after it counts down to 0 and goes on
  // with the commands. "wait 0" doesn't stop the loop below.
  if (waiting_ > 0 && --waiting_ > 0) return;
  while (!commands_.empty() && waiting_ == 0) {
    const Command command = commands_.front();
    commands_.pop_front();
    if (command.name == "wait") {
      waiting_ = ToInt(command.x);
    } else {
      Run(command, player);
    }
  }
}

}  // namespace engine
