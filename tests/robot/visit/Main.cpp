/*
 * Runs the visit tool: it brings the game to a named scene and then hands it over, takes a picture
 * or lets a monkey play, or it plays a whole career for its figures. Run answers help and list
 * itself and passes the rest through Parse to Visit, which branches to PlayCareer for the name
 * "career". Errors thrown on the way end up in Run as a message and status 1. Games use a
 * TestFolder for their data, apart from the balance run, which is given its own folder.
 */
#include "engine/Main.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <iostream>

#include "base/Exceptions.h"
#include "engine/system/Files.h"
#include "robot/Monkey.h"
#include "robot/Scene.h"
#include "robot/career/Balance.h"
#include "robot/career/Career.h"
#include "robot/career/Ledger.h"
#include "support/TestFolder.h"

namespace {

constexpr const char* HELP = R"(visit SCENE: plays the way to a screen of the game in a window, then hands over.
  --list            name all scenes
  --language ja|en
  --size WxH
  --picture FILE    without a window: save a picture of the screen, tell what is on it, and end
  --frames N        wait so long before that (15)
  --monkey SEED     without a window: play on at random for so many frames, and fail on any fault
visit career: plays a new company without a window, two sittings a day, and prints its figures rank by rank.
  --rank N          up to this company rank (30)
  --seed S
  --lives N         in place of figures: is killed so often right after a save, and must find everything again
  --accept          plays what the test of the balance plays, says what has changed, and makes it the sound figures
The columns of a career; most are means over the titles of a rank:)";

// What the command line asks for. The initial values are the defaults that the help text promises,
// such as rank 30.
struct Wishes {
  Robot::Setup setup;
  std::string scene, picture;
  int frames = Scene::OPENING_FRAMES;
  std::optional<int> monkeySeed;
  int rank = 30, lives = 0;
  bool accepts = false;
};

// Picks out the options of this tool and leaves the rest, such as --size, to the engine's own
// parser. A number that std::stoi cannot read throws, and Run reports it.
Wishes Parse(const std::vector<std::string>& arguments) {
  Wishes wishes;
  std::vector<std::string> others;
  for (std::size_t i = 0; i < arguments.size(); ++i) {
    // An option that stands last has no value. "--frames" at the end is therefore not taken here
    // but goes to the engine with the others.
    const bool hasValue = i + 1 < arguments.size();
    if (hasValue && arguments[i] == "--language") {
      wishes.setup.language = arguments[++i];
    } else if (hasValue && arguments[i] == "--picture") {
      wishes.picture = arguments[++i];
    } else if (hasValue && arguments[i] == "--frames") {
      wishes.frames = std::stoi(arguments[++i]);
    } else if (hasValue && arguments[i] == "--monkey") {
      wishes.monkeySeed = std::stoi(arguments[++i]);
    } else if (hasValue && arguments[i] == "--rank") {
      wishes.rank = std::stoi(arguments[++i]);
    } else if (hasValue && arguments[i] == "--lives") {
      wishes.lives = std::stoi(arguments[++i]);
    } else if (arguments[i] == "--accept") {
      wishes.accepts = true;
    } else if (hasValue && arguments[i] == "--seed") {
      wishes.setup.seed = std::stoi(arguments[++i]);
    } else {
      others.push_back(arguments[i]);
    }
  }
  // A reference into the setup, so the changes below reach the robot.
  engine::PlayerOptions& player = wishes.setup.player = engine::ParseCommandLine(others);
  if (player.launchArguments.size() != 1) throw ArgumentException("name one scene, see --help");
  // Takes the scene name out and leaves the launch arguments empty, so that the game does not
  // receive it as an argument of its own.
  wishes.scene = std::exchange(player.launchArguments, {}).front();
  // A picture or a monkey needs no window; without either the player keeps an ordinary one.
  player.headless = player.lockstep = !wishes.picture.empty() || wishes.monkeySeed;
  return wishes;
}

int AcceptBalance() {
  const std::string figures = career::PlayForBalance(engine::PackagedData::Folder() + "/../robot/visit/balance");
  // The comparison is printed before the new figures are kept, because keeping them replaces what
  // they are compared with. A difference is reported but does not change the status.
  std::cout << figures << career::CompareWithSound(figures);
  career::KeepAsSound(figures);
  return 0;
}

int PlayCareer(Wishes wishes) {
  if (wishes.accepts) return AcceptBalance();
  const TestFolder folder;
  Robot::Setup& setup = wishes.setup;
  // Drops the player options from the command line in favour of the robot's defaults. Seed and
  // language stay, as they belong to the setup itself.
  setup.player = Robot::Setup().player;
  setup.player.dataFolder = folder.Path();
  setup.reportFolder = engine::PackagedData::Folder() + "/../robot/visit/career-" + std::to_string(setup.seed);
  // With lives above 0 the rank is not used; otherwise a run without a result counts as failed.
  const bool isWell = wishes.lives > 0 ? career::RunInLives(setup, wishes.lives, std::cout)
                                       : career::Run(setup, wishes.rank, std::cout).has_value();
  return isWell ? 0 : 1;
}

int Visit(Wishes wishes) {
  // Must come before the lookup, since "career" is a mode and not a scene.
  if (wishes.scene == "career") return PlayCareer(wishes);
  const Scene& scene = Scene::Named(wishes.scene);
  const TestFolder folder;
  wishes.setup.player.dataFolder = folder.Path();
  wishes.setup.reportFolder = engine::PackagedData::Folder() + "/../robot/visit";
  if (wishes.monkeySeed) {
    // The monkey's seed takes the place of --seed and also names the report folder: seed 7 in
    // scene "support" reports to visit/support-7. Here the frames are the length of the random
    // play.
    wishes.setup.seed = *wishes.monkeySeed;
    wishes.setup.reportFolder += "/" + wishes.scene + "-" + std::to_string(*wishes.monkeySeed);
    return Monkey::Run(scene, wishes.setup, wishes.frames) ? 0 : 1;
  }
  Robot& robot = *new Robot(wishes.setup);  // ends with the process
  scene.Reach(robot);
  if (wishes.picture.empty()) return robot.HandOver();

  // Lets the screen run for the wished frames before the picture is taken, 15 if none were given.
  robot.Step(wishes.frames);
  engine::Files::Replace(wishes.picture, engine::EncodePng(engine::Player::Get().Screenshot()));
  std::cout << robot.Describe() << "\n";
  robot.Finish();
  return 0;
}

int Run(const std::vector<std::string>& arguments) {
  // Help is found anywhere among the arguments, while --list counts just as the first one.
  if (arguments.empty() || std::ranges::count(arguments, "--help") > 0) {
    std::cout << HELP << "\n";
    career::Ledger::WriteLegend(std::cout);
    return 0;
  }
  if (arguments[0] == "--list") {
    for (const Scene& scene : Scene::All()) std::cout << scene.name << "\n";
    return 0;
  }
  try {
    return Visit(Parse(arguments));
  } catch (...) {
    std::cerr << CurrentExceptionText() << "\n";
    return 1;
  }
}

}  // namespace

int main(int argc, char** argv) {
  // The two pointers form a range, so the vector holds the arguments without the program's name.
  const int status = Run({argv + 1, argv + argc});
  // _Exit does not flush streams, so output still buffered would be lost without this.
  std::cout.flush();
  std::_Exit(status);  // workers may still run
}
