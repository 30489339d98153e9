/*
 * Books a release in a fixed order: a record stamped with the current time joins the player's
 * list, the counters rise, the platforms' intimacy shifts, the stored best of each parameter is
 * raised where it is beaten, and the other floors recover. Code that wants to compare a title with
 * the old bests must do so before this runs.
 */
#include "game/subforms/develop/Release.h"

#include <algorithm>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/Lib.h"

namespace {

/// In percent, for each platform that a title passes over.
constexpr int INTIMACY_LOSS_CHANCE = 30;
/// What the floors that didn't make the title recover, in percent.
constexpr int RECOVERY_RATE = 20;

void ShiftIntimacies(const Proposal& project) {
  for (PlatformData* platform : DataManager::GetInstance()->platformData_) {
    if (platform->id_ == project.platformId_) {
      // The gain follows the mean parameter in whole numbers: a total of 250 over 4 parameters
      // counts as 62.
      platform->PlusIntimacyByQuality(project.GetTotalParams() / project.params_.Length());
      continue;
    }
    // The draw is repeated per platform, so one release can cost several of them intimacy.
    const int draw = Lib::Random(100);
    if (draw < INTIMACY_LOSS_CHANCE) platform->MinusIntimacy();
  }
}

void RestOtherFloors() {
  const AppData& world = *AppData::GetInstance();
  for (const auto& room : world.player_->rooms_) {
    if (room->floor_ != world.save_->ints[AppData::SAVEI_LAST_TEAM]) room->RecoveryAllStaffsHp(RECOVERY_RATE);
  }
}

}  // namespace

void RecordRelease(const Proposal& project) {
  AppData& world = *AppData::GetInstance();
  world.player_->AddGameRecord(New<GameRecord>(project, world.player_->GetCurrentTime()));
  ++world.save_->ints[AppData::SAVEI_GAMES_NUM];
  ++project.hardware_->developCount_;
  ShiftIntimacies(project);
  for (int param = 0; param < project.params_.Length(); ++param) {
    int& best = world.save_->ints[AppData::SAVEI_BEST_FITS + param];
    best = std::max(best, project.params_[param]);
  }
  RestOtherFloors();
}
