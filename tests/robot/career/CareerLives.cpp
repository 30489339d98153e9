/*
 * Plays one company through a chain of processes, each cut off right after one of its saves, and
 * checks what the next one finds. RunInLives starts the lives; in each, the WatchLife routine runs
 * beside the sitting that plays. Legacy, in memory that the processes share, carries the ledger
 * and the clock from life to life, while Notes keeps the promises in two files of the report
 * folder. WatchLife compares the company with the old notes before it writes new ones.
 */
#include <array>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <random>
#include <utility>

#include "engine/Player.h"
#include "engine/system/Clock.h"
#include "game/model/company/Player.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/subforms/SubForm.h"
#include "robot/OwnProcess.h"
#include "robot/career/Career.h"
#include "robot/career/Judgement.h"
#include "robot/career/Ledger.h"
#include "robot/career/Promises.h"
#include "robot/career/Sitting.h"

namespace career {
namespace {

using std::chrono::hours, std::chrono::minutes, std::chrono::seconds;

constexpr int SAVES_MAX = 5;  // of a life
constexpr std::array<seconds, 5> PAUSES{seconds(5), seconds(50), minutes(3), minutes(40), hours(9)};

/// What a life leaves to the next one, beside its files.
struct Legacy {
  Ledger ledger;
  std::int64_t nowMillis = 0;
};

/// A list of promises as it was at the last save, for the next life.
class Note {
 public:
  explicit Note(std::string path) : path_(std::move(path)) {}

  void Remove() const { std::remove(path_.c_str()); }
  // The stream closes on return, so the lines are in the file before Die, whose fflush doesn't
  // reach C++ file streams.
  void Write(const Promises& promises) const {
    std::ofstream out(path_);
    for (const std::string& line : promises) out << line << "\n";
  }
  // A file that doesn't exist reads as an empty set, as in the first life, since RunInLives
  // removes both notes.
  Promises Read() const {
    Promises promises;
    std::ifstream in(path_);
    for (std::string line; std::getline(in, line);) promises.insert(line);
    return promises;
  }

 private:
  const std::string path_;
};

struct Notes {
  explicit Notes(const std::string& folder) : belongings(folder + "/belongings"), screens(folder + "/screens") {}
  Note belongings, screens;
};

// _Exit runs no destructors and no exit handlers, so nothing can still be saved on the way out.
[[noreturn]] void Die(int status) {
  std::fflush(nullptr);
  std::_Exit(status);
}

void RequireNone(const std::string& difference, const char* complaint) {
  if (difference.empty()) return;
  std::cerr << complaint << "\n" << difference;
  Die(1);
}

std::int64_t SaveStamp() { return World().sysSave_->lngs[SaveSlots::SYSSAVEL_LAST_AUTO_SAVE_TIME]; }

bool IsSaveScreenOnTop() {
  const int type = SubForm::TypeOf(FormManager::GetInstance()->GetTopForm().get());
  return type == SubForm::TYPE_AUTO_SAVE || type == SubForm::TYPE_SAVE;
}

bool IsOfficeQuiet() {
  const GameForm& office = *World().frmGame_;
  const Player& firm = Firm();
  return AppData::IsTopForm(&office) && office.state_ == GameForm::STATE_NORMAL && firm.delayEventStock_.IsEmpty() &&
         !firm.HasWaitingScreens() && !firm.meeting_ && !firm.continueDevelop_;
}

/// Compares the company with the notes, takes new ones at each save, and ends the life at the last.
engine::Routine WatchLife(const Notes& notes, int saves, std::int64_t& nowMillis) {
  constexpr int QUIET_FRAMES = 60;
  while (!World().player_) co_await engine::NextFrame{};
  Promises belongings = notes.belongings.Read();
  if (!belongings.empty()) {
    RequireNone(Difference(belongings, ListBelongings()), "the company isn't as it was saved:");
  }

  Promises awaited = notes.screens.Read();
  std::int64_t lastStamp = SaveStamp();
  for (int quietFrames = 0;; co_await engine::NextFrame{}) {
    nowMillis = engine::Clock::NowMillis();
    Promises toCome = ListScreensToCome();
    for (const std::string& screen : toCome) awaited.erase(screen);
    quietFrames = IsOfficeQuiet() ? quietFrames + 1 : 0;
    // Equality gives one check for each quiet stretch: by its 60th frame in a row, the noted
    // screens must all have turned up.
    if (quietFrames == QUIET_FRAMES) RequireNone(Difference(awaited, {}), "these screens were still to come:");

    // exchange hands back the stamp of the frame before, so each new stamp is seen once.
    if (std::exchange(lastStamp, SaveStamp()) != SaveStamp()) {
      // Screens that are still awaited stay promised, or a life that ends before they show would
      // lose them from the notes.
      toCome.insert(awaited.begin(), awaited.end());
      notes.screens.Write(toCome);
      // The list taken a frame earlier, under the save screen, has precedence over the company as
      // it is now.
      notes.belongings.Write(belongings.empty() ? ListBelongings() : belongings);
      if (--saves == 0) Die(0);
    }
    // The office may go on within the update that saves.
    belongings = IsSaveScreenOnTop() ? ListBelongings() : Promises();
  }
}

}  // namespace

bool RunInLives(Robot::Setup setup, int lives, std::ostream& out) {
  const AcrossLives<Legacy> shared;
  Legacy& legacy = *shared;
  const Notes notes(setup.reportFolder);
  notes.belongings.Remove();
  notes.screens.Remove();
  std::mt19937_64 dice(setup.seed);
  setup.paints = false;
  for (int life = 1; life <= lives; ++life, ++setup.seed, ++legacy.ledger.sitting) {
    // From 1 to 5: a draw of 12 gives 1 + 12 % 5 = 3.
    const int saves = 1 + static_cast<int>(dice() % SAVES_MAX);
    setup.language = life % 2 ? "ja" : "en";
    const auto failure = LiveInOwnProcess(setup, [&](Robot& robot) {
      engine::Player::Get().StartRoutine(WatchLife(notes, saves, legacy.nowMillis));
      Sitting(robot, legacy.ledger, Ledger::RANK_MAX).Play();
    });
    if (failure) {
      std::cerr << "life " << life << " " << *failure << "\n";
      return false;
    }
    const seconds pause = PAUSES[dice() % PAUSES.size()];
    // WatchLife updates nowMillis in each frame, so a pause of 50 seconds starts the next life
    // 50,000 ms after the last frame seen.
    setup.player.startMillis = legacy.nowMillis + std::chrono::milliseconds(pause).count();
  }
  legacy.ledger.WriteSummary(out);
  return true;
}

}  // namespace career
