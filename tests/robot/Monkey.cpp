#include "robot/Monkey.h"

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstring>
#include <iostream>
#include <map>
#include <random>

#include "base/Exceptions.h"
#include "base/Finally.h"
#include "engine/Screen.h"
#include "engine/gui/Dialogs.h"
#include "engine/input/Input.h"
#include "engine/input/VirtualInput.h"
#include "engine/system/Clock.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/surfaces/GameView.h"
#include "robot/Invariants.h"

namespace {

using std::chrono::hours, std::chrono::minutes, std::chrono::seconds;

constexpr int SHORTEST_LIFE = 500, LONGEST_LIFE = 12'000;  // frames
constexpr int PATIENCE = 4'000;                            // frames on one screen

class Dice {
 public:
  explicit Dice(std::uint64_t seed) : generator_(seed) {}

  int Between(int low, int high) { return low + static_cast<int>(generator_() % (high - low + 1)); }
  template <class List>
  auto OneOf(const List& list) {
    return list[Between(0, static_cast<int>(std::size(list)) - 1)];
  }
  /// Mostly minutes or hours, sometimes days.
  seconds Absence() {
    constexpr seconds LONGEST[] = {minutes(1), minutes(20), hours(3), hours(10), hours(80)};
    return seconds(Between(1, static_cast<int>(OneOf(LONGEST).count())));
  }

 private:
  std::mt19937_64 generator_;
};

/// One life of the monkey.
class RandomPlay {
 public:
  RandomPlay(Robot& robot, std::uint64_t seed) : robot_(robot), dice_(seed) {}

  /// Ends early when the monkey has quit the game.
  void Until(std::int64_t lastFrame) {
    robot_.ExpectQuit();
    try {
      while (engine::Player::Get().FrameCount() < lastFrame) {
        PrepareAnswers();
        Act();
        Check();
      }
    } catch (const RobotQuit&) {
    }
  }

 private:
  struct Action {
    int weight;
    void (RandomPlay::*run)();
  };

  void Act() {
    static constexpr Action ACTIONS[] = {{1100, &RandomPlay::TapArea},   {160, &RandomPlay::TapSomewhere},
                                         {360, &RandomPlay::PressKey},   {90, &RandomPlay::GoBack},
                                         {60, &RandomPlay::Drag},        {30, &RandomPlay::HoldSelect},
                                         {200, &RandomPlay::Wait},       {5, &RandomPlay::BeAway},
                                         {1, &RandomPlay::SetClockBack}, {2, &RandomPlay::Resize}};
    int total = 0;
    for (const Action& action : ACTIONS) total += action.weight;
    int draw = dice_.Between(0, total - 1);
    for (const Action& action : ACTIONS) {
      if ((draw -= action.weight) < 0) return (this->*action.run)();
    }
  }

  void Check() {
    const Ref<FormBase> top = robot_.Top();
    const bool mayLast = RefCast<GameForm>(top) || RefCast<DevelopForm>(top);
    if (!mayLast && robot_.FramesOnTop() > PATIENCE) robot_.Fail("this screen can't be left");
    const Ref<GameForm> office = RefCast<GameForm>(top);
    if (!office || office->state_ != GameForm::STATE_NORMAL || robot_.FramesOnTop() < 2) return;
    if (const auto broken = Invariants::FindBroken(robot_.Company())) robot_.Fail(*broken);
  }

  /// For the text panels and dialogs of the device.
  void PrepareAnswers() {
    constexpr const char* TEXTS[] = {
        "", "Robo", "7", "100101", "WELCOME", " ", "<co=1>%s<0>\\,\"'", "A rather long name for so small a field"};
    engine::Dialogs::ForgetAnswers();
    engine::Dialogs::AnswerNext(0, dice_.OneOf(TEXTS));
    // A panel that has refused a text says so and asks again.
    for (int i = 0; i < 40; ++i) engine::Dialogs::AnswerNext(0, "7");
  }

  /// The less tried of a few areas.
  void TapArea() {
    const auto& areas = GameView::GetInstance()->GetComponents();
    if (areas.empty()) return TapSomewhere();
    std::map<std::int64_t, int>& tries = tries_[robot_.ScreenName()];
    Ref<TouchComponent> best;
    for (int i = 0; i < 3; ++i) {
      const Ref<TouchComponent> area = dice_.OneOf(areas);
      if (!best || tries[area->GetKey()] < tries[best->GetKey()]) best = area;
    }
    ++tries[best->GetKey()];
    const int id = best->id, value = best->value;
    const bool tapsTwice = best->Check(TouchOption::FLAG_MARKER) && dice_.Between(0, 2) > 0;
    if (!robot_.TryTap(id, value)) return robot_.Step();
    if (tapsTwice) robot_.TryTap(id, value);
  }

  engine::Vec2 SomePoint() {
    const int x = dice_.Between(0, engine::Screen::Width() - 1);
    const int y = dice_.Between(0, engine::Screen::Height() - 1);
    return {static_cast<float>(x), static_cast<float>(y)};
  }

  void TapSomewhere() {
    const engine::Vec2 point = SomePoint();
    engine::VirtualInput::Tap(point.x, point.y);
    robot_.Step(dice_.Between(2, 3));
  }

  void Drag() {
    const engine::Vec2 from = SomePoint(), to = SomePoint();
    const int frames = dice_.Between(1, 8);
    engine::VirtualInput::Press(from.x, from.y);
    robot_.Step(dice_.Between(1, 12));
    for (int frame = 1; frame <= frames; ++frame) {
      const float part = static_cast<float>(frame) / static_cast<float>(frames);
      engine::VirtualInput::Move(std::lerp(from.x, to.x, part), std::lerp(from.y, to.y, part));
      robot_.Step();
    }
    engine::VirtualInput::Release();
    robot_.Step();
  }

  void PressKey() {
    constexpr const char* KEYS[] = {"return", "return", "return", "return", "up",        "down",
                                    "down",   "left",   "right",  "right",  "left-shift"};
    robot_.Press(dice_.OneOf(KEYS));
  }

  void GoBack() { robot_.Press(dice_.Between(0, 3) > 0 ? "right-shift" : "escape"); }

  void HoldSelect() {
    engine::VirtualInput::HoldKey(engine::key::Return, true);
    robot_.Step(dice_.Between(5, 60));
    engine::VirtualInput::HoldKey(engine::key::Return, false);
    robot_.Step();
  }

  void Wait() { robot_.Step(dice_.Between(1, 30)); }
  void BeAway() { robot_.Away(dice_.Absence()); }

  void SetClockBack() {
    const std::int64_t steady = engine::Clock::SteadyNanos();
    const auto shift = std::chrono::nanoseconds(steady) + dice_.Absence();
    engine::Clock::Freeze(engine::Clock::NowMillis() - duration_cast<std::chrono::milliseconds>(shift).count());
    engine::Clock::Advance(steady);
  }

  void Resize() {
    constexpr std::pair<int, int> SIZES[] = {{240, 400}, {480, 800}, {360, 780}, {600, 800}, {640, 360}, {320, 240}};
    const auto [width, height] = dice_.OneOf(SIZES);
    engine::Screen::SetResolution(width, height, false);
    robot_.Step(2);
  }

  Robot& robot_;
  Dice dice_;
  std::map<std::string, std::map<std::int64_t, int>> tries_;  // by screen and area
};

/// What a life leaves to the process that started it.
struct Legacy {
  std::int64_t frames, nowMillis;
};

void EnterScene(Robot& robot, const Scene& scene) {
  if (scene.company) {
    robot.Start(scene.company);
    robot.Save();
  }
  scene.way(robot);
}

void EnterSavedGame(Robot& robot) {
  robot.GoToTitle();
  robot.Tap("ゲームスタート");
}

/// `scene` is null in all lives but the first.
[[noreturn]] void LiveAtRandom(const Robot::Setup& setup, const Scene* scene, int frames, Legacy& legacy) {
  try {
    Robot& robot = *new Robot(setup);  // never destroyed: the program is killed
    scene ? EnterScene(robot, *scene) : EnterSavedGame(robot);
    const std::int64_t firstFrame = engine::Player::Get().FrameCount();
    RandomPlay(robot, setup.seed).Until(firstFrame + frames);
    legacy = {engine::Player::Get().FrameCount() - firstFrame, engine::Clock::NowMillis()};
    robot.Finish();
    std::_Exit(0);
  } catch (...) {
    std::cerr << CurrentExceptionText() << std::endl;
    std::_Exit(1);
  }
}

}  // namespace

bool Monkey::Run(const Scene& scene, Robot::Setup setup, int frames) {
  void* const shared = mmap(nullptr, sizeof(Legacy), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  const Finally unmap([&] { munmap(shared, sizeof(Legacy)); });
  Legacy& legacy = *new (shared) Legacy{};
  const std::string reports = setup.reportFolder;
  Dice dice(setup.seed);
  setup.paints = false;

  for (int life = 1; frames > 0; ++life) {
    setup.reportFolder = reports + "/" + std::to_string(life);
    const int length = std::min(frames, dice.Between(SHORTEST_LIFE, LONGEST_LIFE));
    std::fflush(nullptr);
    const pid_t child = fork();
    if (child == 0) LiveAtRandom(setup, life == 1 ? &scene : nullptr, length, legacy);

    int status = 0;
    waitpid(child, &status, 0);
    if (status != 0) {
      std::cerr << "life " << life << " " << (WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "failed") << "\n";
      return false;
    }
    frames -= static_cast<int>(legacy.frames);
    setup.player.startMillis = legacy.nowMillis + std::chrono::milliseconds(dice.Absence()).count();
    setup.seed = dice.Between(0, 1'000'000);
  }
  return true;
}
