#include "robot/Monkey.h"

#include <csignal>
#include <iostream>
#include <limits>
#include <map>
#include <random>

#include "engine/Screen.h"
#include "engine/gui/Dialogs.h"
#include "engine/input/Input.h"
#include "engine/input/VirtualInput.h"
#include "engine/system/Clock.h"
#include "framework/forms/FormManagerBase.h"
#include "game/model/company/Player.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "robot/Invariants.h"
#include "robot/OwnProcess.h"

namespace {

using std::chrono::hours, std::chrono::minutes, std::chrono::seconds;

constexpr int SHORTEST_LIFE = 500, LONGEST_LIFE = 12'000;  // frames
constexpr int PATIENCE = 4'000;        // frames on one screen, or away from the office before it looks for the way back
constexpr int LONGEST_OUTING = 8'000;  // frames away from the office
constexpr int HIGHEST_STACK = 50;      // screens; each look at other plans from a plan's decision adds three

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
  /// By which somebody changes the clock, in either direction.
  seconds ClockChange() { return Between(0, 1) ? Absence() : -Absence(); }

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
    // The service refuses the codes that it makes up or has used.
    for (const char* refusal : {"SupportRefusal: -200", "ｺｰﾄﾞ", "This code"}) robot_.ExpectFailure(refusal);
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
    if (FramesOut() > PATIENCE && dice_.Between(0, 1)) return GoBack();
    static constexpr Action ACTIONS[] = {{1100, &RandomPlay::TapArea}, {160, &RandomPlay::TapSomewhere},
                                         {360, &RandomPlay::PressKey}, {90, &RandomPlay::GoBack},
                                         {60, &RandomPlay::Drag},      {30, &RandomPlay::HoldSelect},
                                         {200, &RandomPlay::Wait},     {5, &RandomPlay::BeAway},
                                         {2, &RandomPlay::SetClock},   {4, &RandomPlay::Resize}};
    int total = 0;
    for (const Action& action : ACTIONS) total += action.weight;
    int draw = dice_.Between(0, total - 1);
    for (const Action& action : ACTIONS) {
      if ((draw -= action.weight) < 0) return (this->*action.run)();
    }
  }

  void Check() {
    const Ref<FormBase> top = robot_.Top();
    const Ref<GameForm> office = RefCast<GameForm>(top);
    if (!office && !RefCast<DevelopForm>(top) && robot_.FramesOnTop() > PATIENCE) {
      robot_.Fail("this screen can't be left");
    }
    if (FormManagerBase::GetInstance()->GetFormsNum() > HIGHEST_STACK) robot_.Fail("screens pile up");

    // For what the player has to put right the office opens a tab by itself, and rests while that slides in.
    const bool isQuiet =
        office && office->state_ == GameForm::STATE_NORMAL && !AppData::GetInstance()->frmMenu_->IsOpen();
    if (isQuiet) lastQuiet_ = engine::Player::Get().FrameCount();
    if (FramesOut() > LONGEST_OUTING) robot_.Fail("there is no way back to the office");
    isEntering_ |= office && office->state_ == GameForm::STATE_FADE_IN;
    if (isQuiet && robot_.FramesOnTop() >= 2) CheckCompany(robot_.Company());
  }

  std::int64_t FramesOut() const { return engine::Player::Get().FrameCount() - lastQuiet_; }

  void CheckCompany(Player& company) {
    if (const auto broken = Invariants::FindBroken(company)) robot_.Fail(*broken);
    // The office doesn't go on before these are put right.
    if (company.SearchCostOverRoom() != -1) robot_.Fail("the members of a floor cost more than it allows");
    if (company.SubStaffRoomCapacityIsOver()) robot_.Fail("the waiting room is too full");
    if (std::exchange(isEntering_, false) && company.ItemboxIsOverflowing()) robot_.Fail("the item box overflows");
    // Only a title and the first contract may lead into debt.
    const bool mayOwe =
        company.IsWaitingPlan() || AppData::GetInstance()->proposal_ || company.gameRecordList_.IsEmpty();
    const std::int64_t before = std::exchange(money_, company.GetMoney());
    if (money_ < std::min<std::int64_t>(before, 0) && !mayOwe) robot_.Fail("the company has spent more than it has");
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

  /// The steady clock goes on as before.
  void SetClock() {
    const std::int64_t steady = engine::Clock::SteadyNanos();
    const auto shift = dice_.ClockChange() - std::chrono::nanoseconds(steady);
    engine::Clock::Freeze(engine::Clock::NowMillis() + duration_cast<std::chrono::milliseconds>(shift).count());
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
  std::int64_t lastQuiet_ = engine::Player::Get().FrameCount();    // the last look at the quiet office
  std::int64_t money_ = std::numeric_limits<std::int64_t>::min();  // at that look
  bool isEntering_ = false;
  std::map<std::string, std::map<std::int64_t, int>> tries_;  // by screen and area
};

/// What a life leaves to the next one. It is in shared memory and true after every frame, since a kill gives no
/// warning.
struct Legacy {
  std::int64_t frames = 0, nowMillis = 0;
  std::int64_t savedPlayTime = -1;  // the last completed save has at least this much; -1: there is none
};

engine::Routine KeepLegacy(Legacy& legacy) {
  const AppData& world = *AppData::GetInstance();
  const auto saveStamp = [&] {
    return world.sysSave_ ? world.sysSave_->lngs[SaveSlots::SYSSAVEL_LAST_AUTO_SAVE_TIME] : 0;
  };
  std::int64_t lastStamp = saveStamp(), playTime = -1;
  for (;; co_await engine::NextFrame{}) {
    ++legacy.frames;
    legacy.nowMillis = engine::Clock::NowMillis();
    if (!world.sysSave_) continue;
    if (std::exchange(lastStamp, saveStamp()) != saveStamp()) legacy.savedPlayTime = playTime;
    if (world.sysSave_->ints[SaveSlots::SYSSAVEI_SAVE1_DATE] == -1) legacy.savedPlayTime = -1;
    playTime = world.player_ ? world.player_->GetPlayTime() : -1;
  }
}

void KillMeAfter(int millis) {
  sigevent kill{};
  kill.sigev_notify = SIGEV_SIGNAL;
  kill.sigev_signo = SIGKILL;
  timer_t timer{};
  const itimerspec delay{.it_value = {millis / 1000, millis % 1000 * 1'000'000}};
  if (timer_create(CLOCK_MONOTONIC, &kill, &timer) != 0 || timer_settime(timer, 0, &delay, nullptr) != 0) {
    throw RobotFailure("there is no timer");
  }
}

/// One process after another on the same data folder: the first plays the way to the scene, the others continue.
class Lives {
 public:
  Lives(const Scene& scene, Robot::Setup setup)
      : scene_(scene), setup_(std::move(setup)), reports_(setup_.reportFolder), dice_(setup_.seed) {
    setup_.paints = false;
  }

  std::int64_t Frames() const { return legacy_.frames; }

  /// A life that ends between two frames.
  bool Live(std::int64_t mostFrames) {
    const std::int64_t frames = std::min<std::int64_t>(mostFrames, dice_.Between(SHORTEST_LIFE, LONGEST_LIFE));
    return InOwnProcess([&](Robot& robot) {
      Enter(robot);
      RandomPlay(robot, setup_.seed).Until(engine::Player::Get().FrameCount() + frames);
      robot.Finish();
    });
  }

  /// A life that ends at any instruction, one in ten of them during the start.
  bool LiveUntilKilled() {
    const bool diesEarly = count_ > 0 && dice_.Between(0, 9) == 0;
    const int millis = dice_.Between(1, 700);
    const auto life = [&](Robot& robot) {
      if (diesEarly) KillMeAfter(2 * millis);
      Enter(robot);
      KillMeAfter(millis);
      RandomPlay play(robot, setup_.seed);
      while (!robot.HasQuit()) {
        AppData::GetInstance()->ReserveAutoSave();  // so that many kills hit a save
        play.Until(engine::Player::Get().FrameCount() + 40);
      }
    };
    return InOwnProcess(life, SIGKILL);
  }

 private:
  void Enter(Robot& robot) {
    if (count_ > 1) {
      Continue(robot);
    } else if (scene_.company) {
      robot.Start(scene_.company);
      robot.Save();
      legacy_.savedPlayTime = robot.Company().GetPlayTime();
    }
    if (count_ == 1) scene_.way(robot);
    engine::Player::Get().StartRoutine(KeepLegacy(legacy_));
  }

  void Continue(Robot& robot) const {
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    if (legacy_.savedPlayTime < 0) return;
    robot.WaitUntil([] { return AppData::GetInstance()->player_ != nullptr; });
    if (robot.Company().GetPlayTime() < legacy_.savedPlayTime) robot.Fail("the last save is lost");
  }

  bool InOwnProcess(const std::function<void(Robot&)>& life, int expectedSignal = 0) {
    setup_.reportFolder = reports_ + "/" + std::to_string(++count_);
    legacy_.nowMillis = setup_.player.startMillis;
    const auto failure = LiveInOwnProcess(setup_, life, expectedSignal);
    if (failure) std::cerr << "life " << count_ << " " << *failure << "\n";
    const seconds pause = dice_.Between(0, 9) > 0 ? dice_.Absence() : dice_.ClockChange();
    setup_.player.startMillis = legacy_.nowMillis + std::chrono::milliseconds(pause).count();
    setup_.seed = dice_.Between(0, 1'000'000);
    return !failure;
  }

  const Scene& scene_;
  Robot::Setup setup_;
  const std::string reports_;
  Dice dice_;
  const AcrossLives<Legacy> shared_;
  Legacy& legacy_ = *shared_;
  int count_ = 0;
};

}  // namespace

bool Monkey::Run(const Scene& scene, const Robot::Setup& setup, int frames) {
  Lives lives(scene, setup);
  while (lives.Frames() < frames) {
    if (!lives.Live(frames - lives.Frames())) return false;
  }
  return true;
}

bool Monkey::Kill(const Scene& scene, const Robot::Setup& setup, int kills) {
  Lives lives(scene, setup);
  while (kills-- > 0) {
    if (!lives.LiveUntilKilled()) return false;
  }
  return lives.Live(SHORTEST_LIFE);
}
