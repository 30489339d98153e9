#include "game/subforms/develop/Release.h"

#include <algorithm>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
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

Ref<GameRecord> MakeGameRecord(const Proposal& project, std::int64_t now) {
  const Ref<GameRecord> record = New<GameRecord>();
  record->params_ = project.params_;
  record->name_ = project.GetOriginalName();
  record->releaseDate_ = now;
  record->hardwareId_ = project.hardware_->id_;
  record->genreId_ = project.GetIdea(IdeaData::TYPE_GENRE)->id_;
  record->contentId_ = project.GetIdea(IdeaData::TYPE_CONTENT)->id_;
  record->methodId_ = project.GetIdea(IdeaData::TYPE_METHOD)->id_;
  record->platformId_ = project.platformId_;
  record->developPolicy_ = project.developPolicy_;
  record->weeklyRank_ = project.GetWeeklyRankMax();
  if (project.IsSeries()) record->seriesCount_ = project.lastGame_->seriesCount_ + 1;
  return record;
}

void ShiftIntimacies(const Proposal& project) {
  for (PlatformData* platform : DataManager::GetInstance()->platformData_) {
    if (platform->id_ == project.platformId_) {
      platform->PlusIntimacyByQuality(project.GetTotalParams() / project.params_.Length());
      continue;
    }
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
  const Ref<GameRecord> record = MakeGameRecord(project, world.player_->GetCurrentTime());
  if (project.IsSeries()) project.lastGame_->isMadeSeries_ = true;
  world.player_->AddGameRecord(record);
  ++world.save_->ints[AppData::SAVEI_GAMES_NUM];
  ++project.hardware_->developCount_;
  ShiftIntimacies(project);
  for (int param = 0; param < project.params_.Length(); ++param) {
    int& best = world.save_->ints[AppData::SAVEI_BEST_FITS + param];
    best = std::max(best, project.params_[param]);
  }
  RestOtherFloors();
}
