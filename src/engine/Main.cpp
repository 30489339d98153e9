/*
 * Takes a program from its command line to its exit status. RunProgram sets up the process, parses
 * the options and then checks font, data folder and saves before it creates the player; the order
 * matters, since each check relies on the ones before it to report its own failure. Problems end
 * in a message on the terminal, for some also in a window, and in status 2. Each way out goes
 * through Leave, which runs no destructors.
 */
#include "engine/Main.h"

#include <SDL.h>
#include <malloc.h>

#include <algorithm>
#include <charconv>
#include <csignal>
#include <cstdio>
#include <cstdlib>

#include "base/Exceptions.h"
#include "engine/device/Device.h"
#include "engine/render/Font.h"
#include "engine/system/Console.h"
#include "engine/system/Files.h"
#include "engine/system/PackagedData.h"

namespace engine {

namespace {

constexpr int JAPANESE = 0, ENGLISH = 1;

constexpr std::string_view HELP = R"(Options:
  --size WxH      the size of the window
  --data FOLDER   where saves and settings are kept, instead of the user's own folder
  --headless      run without a display, as fast as possible
  --script FILE   carry out the commands of this file, then end
  --start MILLIS  the time at which a headless run begins, in milliseconds since 1970
  -h, --help      show this text
Anything else is handed to the application.)";

void ParseSize(const std::string& text, PlayerOptions& options) {
  constexpr int LARGEST = 8192;
  int end = 0;
  // %n stores how much was read and isn't part of the count: "480x800px" stops at 7 of 9
  // characters and is refused. Four digits at the most keep the numbers from overflowing.
  const int count = std::sscanf(text.c_str(), "%4dx%4d%n", &options.width, &options.height, &end);
  const bool valid = count == 2 && end == static_cast<int>(text.size()) && options.width > 0 && options.height > 0;
  if (!valid || std::max(options.width, options.height) > LARGEST) {
    throw ArgumentException("--size needs something like 480x800, not " + text);
  }
}

std::int64_t ParseMillis(const std::string& text) {
  // 9'000'000'000'000 ms are 9.0e18 ns, just below the 64-bit limit of about 9.22e18.
  constexpr std::int64_t LATEST = 9'000'000'000'000;  // the clock counts nanoseconds in 64 bits
  std::int64_t millis = 0;
  // Stops at the first character that isn't a digit, so `end` must be compared as well: "12x"
  // parses as 12 without an error.
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), millis);
  if (error != std::errc() || end != text.data() + text.size() || millis < 0 || millis > LATEST) {
    throw ArgumentException("--start needs milliseconds since 1970, not " + text);
  }
  return millis;
}

[[noreturn]] void Leave(int status) {
  // _Exit doesn't flush the streams of the C library, so what was printed into a pipe or file
  // would be lost without this.
  std::fflush(nullptr);
  std::_Exit(status);
}

/// Takes the folder of the saves for this process. Empty, or for the player why the game can't start.
std::string FindObstacle(bool japanese) {
  // Failures of these calls become a text too, so that the caller has a single way to refuse. The
  // saves are locked only once the data folder is known to exist.
  try {
    if (!Files::Exists(PackagedData::Folder())) {
      return japanese ? "「Data」フォルダがありません。\n./run で起動すると、元に戻ります。"
                      : "The folder \"Data\" is missing.\nStart ./run to get it back.";
    }
    if (Files::LockDataFolder()) return {};
    return (japanese ? "ゲームはもう起動しています。\nセーブの場所：\n"
                     : "The game is running already with the saves in\n") +
           Files::DataFolder();
  } catch (const Exception& failure) {
    return (japanese ? "セーブを置く場所がありません。\n" : "The game has no place for its saves.\n") +
           failure.Message();
  }
}

/// All that a refused start shows.
class Refusal : public Application {
 public:
  explicit Refusal(std::string text) : text_(std::move(text)) {}
  void HostStart() override {
    Device::Get().ShowDialog(0, Device::Get().ProductName(), text_, std::nullopt);
    // Without this request the player would keep running with nothing left to show.
    Player::Get().RequestQuit();
  }

 private:
  const std::string text_;
};

/// On the terminal, and in a window for whoever has started the program by its icon.
[[noreturn]] void Refuse(const PlayerOptions& options, const std::string& text) {
  Console::Error(text);
  // The lambda may refer to `text`, because Run has returned before this statement ends.
  if (!options.headless) Player(options, [&] { return std::make_unique<Refusal>(text); }).Run();
  Leave(2);
}

/// Without the font only the system's message box can tell the player, and that seldom has Japanese letters.
void CheckFont(const PlayerOptions& options, bool japanese) {
  try {
    // The result isn't needed: this call only finds out whether loading throws.
    Font::Load("Fonts/default");
  } catch (const Exception& failure) {
    const std::string command = "sudo apt install --reinstall fonts-migmix";
    const std::string text = "The game's font is missing.\nThis command brings it back:\n" + command;
    Console::Error(failure.Message());
    // The terminal gets the player's language, the message box below the English text.
    Console::Error(japanese ? "ゲームのフォントがありません。\n次のコマンドで元に戻ります：\n" + command : text);
    if (!options.headless) {
      SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, options.title.c_str(), text.c_str(), nullptr);
    }
    Leave(2);
  }
}

}  // namespace

PlayerOptions ParseCommandLine(const std::vector<std::string>& arguments) {
  PlayerOptions options;
  for (std::size_t i = 0; i < arguments.size(); ++i) {
    const std::string& argument = arguments[i];
    // Moves `i` onto the value, so that the loop doesn't read it as an argument of its own. It
    // must be called once per option; a second call would take the next word.
    const auto value = [&]() -> const std::string& {
      // An empty one comes from a script's unset variable: the user's own saves aren't meant.
      if (i + 1 == arguments.size() || arguments[i + 1].empty()) throw ArgumentException(argument + " needs a value");
      return arguments[++i];
    };
    if (argument == "--headless") {
      options.headless = true;
    } else if (argument == "--size") {
      ParseSize(value(), options);
    } else if (argument == "--data") {
      options.dataFolder = value();
    } else if (argument == "--script") {
      options.script = value();
    } else if (argument == "--start") {
      options.startMillis = ParseMillis(value());
    } else if (argument.starts_with("-")) {
      // Also catches a lone "-" and negative numbers, so launch arguments can't begin with a dash.
      throw ArgumentException("unknown option " + argument + ", see --help");
    } else {
      options.launchArguments.push_back(argument);
    }
  }
  // Worked out after the loop, because --headless and --script may come in either order.
  options.lockstep = options.headless && !options.script.empty();
  return options;
}

void ReturnLargeBlocks() {
  // Blocks from 512 KiB up get a mapping of their own, which free() hands back. Setting the
  // threshold also stops glibc from raising it by itself as large blocks are freed.
  mallopt(M_MMAP_THRESHOLD, 512 << 10);
  mallopt(M_TRIM_THRESHOLD, 2 << 20);
}

void RunProgram(int argc, char** argv, const ApplicationFactory& factory) {
  ReturnLargeBlocks();
  // A reader of the output or a server may go away; the write that notices it reports it.
  std::signal(SIGPIPE, SIG_IGN);
  const std::vector<std::string> arguments(argv + 1, argv + argc);
  // Looked for before parsing, so that help appears even beside an unknown option or one without
  // its value.
  if (std::ranges::any_of(arguments, [](const std::string& word) { return word == "--help" || word == "-h"; })) {
    Console::Line(HELP);
    Leave(0);
  }
  try {
    const PlayerOptions options = ParseCommandLine(arguments);
    // Must come before FindObstacle, which locks the folder of the saves and names it in its
    // message.
    if (!options.dataFolder.empty()) Files::SetDataFolder(options.dataFolder);
    // For dialogs that come before the application has chosen its language.
    const bool japanese = Device::Get().Locale()[0] == "ja";
    Device::Get().Init(japanese ? JAPANESE : ENGLISH, false);
    // Comes before any Refuse, whose dialog is drawn by the player and needs the font.
    CheckFont(options, japanese);
    if (const std::string obstacle = FindObstacle(japanese); !obstacle.empty()) Refuse(options, obstacle);
    Player player(options, factory);
    // Leaves while `player` still exists, so its destructor doesn't run and can't wait for
    // threads. The status is the one that Run returns.
    Leave(player.Run());
  } catch (const Exception& e) {
    Console::Error(e.Message());
  } catch (...) {
    Console::Error(CurrentExceptionText());
  }
  Leave(2);
}

}  // namespace engine
