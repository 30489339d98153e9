/*
 * Runs the company's work that takes time: schedules in their slots, reinforcements of ideas by
 * floor, and the development of its platform. SetSchedule fills a slot, UpdateSchedule passes time
 * on, and completedScheduleStock_ keeps a finished schedule from being counted twice. A
 * reinforcement draws its success rate from the staff of its floor and stays in reinforces_ until
 * UpdateReinforce can show its end. Platform development keeps its contents, elapsed time and
 * knowledge on the player, and the getters derive progress from them.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/GameWorld.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/data/tables/people/ScheduleData.h"
#include "game/model/company/Player.h"
#include "game/model/company/Surroundings.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/projects/Reinforce.h"
#include "game/model/staff/Staff.h"
#include "game/screens/toolkit/FormOperations.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/SubForm.h"

namespace {

constexpr std::int64_t MINUTE_MILLIS = 60000;

/// A team's share of a reinforcement's chance rises in straight lines between these points.
struct TeamRate {
  int totalParam, percent;
};
// Must begin at 0 and rise, because the search takes the first point above the total and the one
// before it. A total of 27500 lies halfway between 5000 and 50000, so its rate is halfway from 30
// to 50: 40 percent.
constexpr std::array<TeamRate, 4> TEAM_RATES{{{0, 5}, {5000, 30}, {50000, 50}, {600000, 75}}};

bool IsScheduleSlot(int index) { return index >= 0 && index < Player::SCHEDULES_NUM; }

/// A row that runs outside the slots would never be offered again.
void CancelStraySchedules(const Player& player) {
  for (ScheduleData* schedule : DataManager::GetInstance()->scheduleData_) {
    if (!schedule->IsRunning() || player.ScheduleIndexOf(schedule) != -1) continue;
    schedule->Cancel();
    Log::Info("キャンセルされて、出てこなくなったスケジュールを復活: " + schedule->name_);
  }
}

void CompleteSchedule(ScheduleData& schedule) {
  schedule.BitOn(ScheduleData::FLAG_COMPLETE);
  ++schedule.completeNum_;
  if (schedule.IsSuccess()) ++schedule.successNum_;
  Log::Info("スケジュール完了: " + schedule.name_);
}

}  // namespace

void Player::SetSchedule(int scheduleDataId, int index) {
  ScheduleData* schedule = DataManager::GetInstance()->scheduleData_.Find(scheduleDataId);
  if (!schedule || !IsScheduleSlot(index) || schedules_[index]) return;
  schedules_[index] = schedule;
  // The result is decided from the avatar's parameters at the start. CompleteSchedule later just
  // reads it.
  schedule->DecideResult(avatar_->params_);
  schedule->Start();
}

int Player::ScheduleIndexOf(const ScheduleData* schedule) const {
  for (int i = 0; i < schedules_.Length(); ++i) {
    // Without the first test, a null schedule would match an empty slot.
    if (schedules_[i] && schedules_[i] == schedule) return i;
  }
  return -1;
}

ScheduleData* Player::GetSchedule(int index) const { return IsScheduleSlot(index) ? schedules_[index] : nullptr; }

void Player::RemoveSchedule(int index) {
  ScheduleData* schedule = GetSchedule(index);
  if (!schedule) return;
  // A row that left its slot while still running would be a stray to the next UpdateSchedule.
  schedule->Cancel();
  schedules_[index] = nullptr;
}

int Player::GetEmptySchedulesNum() const { return static_cast<int>(std::ranges::count(schedules_, nullptr)); }

void Player::UpdateSchedule(std::int64_t elapsedTime) {
  CancelStraySchedules(*this);
  for (int slot = 0; slot < schedules_.Length(); ++slot) {
    ScheduleData* schedule = schedules_[slot];
    // Update comes before the look into the stock, so a finished schedule that still sits in its
    // slot goes on receiving time but isn't completed again.
    if (!schedule || !schedule->Update(elapsedTime) || CheckcompletedScheduleStock(schedule)) continue;
    completedScheduleStock_.AddElement({schedule->id_, slot});
    CompleteSchedule(*schedule);
  }
}

bool Player::CheckcompletedScheduleStock(const ScheduleData* schedule) const {
  return std::ranges::any_of(completedScheduleStock_.Elements(),
                             [&](const CompletedSchedule& entry) { return entry.id_ == schedule->id_; });
}

int Player::CountFreeTeams() const {
  const auto isFree = [](const auto& room) { return room->GetStaffsNum() > 0 && !room->HasOwnProject(); };
  return static_cast<int>(std::ranges::count_if(rooms_, isFree));
}

Ref<Reinforce> Player::StartReinforce(IdeaData* idea, int floor, ItemData* item) {
  Room& room = *rooms_[floor];
  if (room.IsInReinforce()) return nullptr;

  Ref<Reinforce> reinforce = New<Reinforce>(floor, idea, item);
  reinforce->Start(GetReinforceTeamSuccessRate(floor));
  Log::Info(GameWorld::LT("ｱｲﾃﾞｱ強化: <0>", GameWorld::LT(reinforce->IsSuccess() ? "成功" : "失敗")));
  reinforces_[floor] = reinforce;
  room.OnStartReinforce();
  return reinforce;
}

int Player::GetReinforceTeamSuccessRate(int floor) const {
  const Room* room = GetRoom(floor);
  if (!room) return 0;
  int total = 0;
  // Empty seats are null. A room without staff totals 0 and still gets the 5 percent of the first
  // point.
  for (const Ref<Staff>& staff : room->staffs_) total += staff ? staff->GetTotalParam() : 0;

  for (std::size_t i = 1; i < TEAM_RATES.size(); ++i) {
    const TeamRate &from = TEAM_RATES[i - 1], &to = TEAM_RATES[i];
    if (total >= to.totalParam) continue;
    return Graph::Easing(from.percent, to.percent, to.totalParam - from.totalParam, total - from.totalParam, 0);
  }
  return TEAM_RATES.back().percent;
}

bool Player::CheckIdeaIsReinforcing(const IdeaData* idea) const {
  return std::ranges::any_of(reinforces_,
                             [idea](const Ref<Reinforce>& reinforce) { return reinforce && reinforce->idea_ == idea; });
}

void Player::UpdateReinforce(std::int64_t time) {
  for (int floor = 0; floor < reinforces_.Length(); ++floor) {
    // Holds its own reference, so the reinforcement outlives the clearing of its slot below.
    const Ref<Reinforce> reinforce = reinforces_[floor];
    if (!reinforce) continue;
    // The call that adds the last of the time doesn't end the reinforcement; a later one does.
    // While the office isn't running, a finished one waits in its slot.
    if (!reinforce->IsComplete()) {
      reinforce->elapsedTime_ += time;
    } else if (surroundings::IsOfficeRunning()) {
      reinforces_[floor] = nullptr;
      rooms_[floor]->OnEndReinforce();
      reinforce->Finish();
      FormOperations::Push(SubForm::CreateReinforceComplete(reinforce));
    }
  }
}

void Player::StartPlatformDevelop(FastVector<PlatformContentData*> contents, int floor, int platformKnowledgeValue) {
  Room& room = *rooms_[floor];
  if (room.IsInPlatformDevelop()) return;

  platformDevelopElapsedTime_ = 0;
  room.OnStartPlatformDevelop();
  platformContents_ = std::move(contents);
  for (PlatformContentData* content : platformContents_) {
    content->param_ = 0;
    content->UseDevelopGauge(1);
  }
  platformDevelopFrame_ = 0;
  avatar_->UsePlatformKnowledge(platformKnowledgeValue);
  // Kept because GetPlatformKnowledgeEffectRatio works from the amount put in.
  platformKnowledgeValue_ = platformKnowledgeValue;
}

std::int64_t Player::GetPlatformDevelopTotalTimeMillis() const {
  std::int64_t minutes = 0;
  for (const PlatformContentData* content : platformContents_) minutes += content->developTime_;
  return minutes * MINUTE_MILLIS;
}

int Player::GetPlatformDevelopProgressRate(std::int64_t now) const {
  return Lib::GetRatio(now, GetPlatformDevelopTotalTimeMillis());
}

std::int64_t Player::GetRemainingPlatformDevelopTime() const {
  return GetPlatformDevelopTotalTimeMillis() - platformDevelopElapsedTime_;
}

int Player::GetPlatformContentCount() const {
  const int contents = platformContents_.Size();
  // The result is the index of the content in work, from 0, as if each took equally long. With 3
  // contents, 90 minutes in total and 40 gone, 40 / 30 gives 1, the second. At 90 minutes the
  // clamp holds it at 2.
  const std::int64_t timeOfEach = Div(GetPlatformDevelopTotalTimeMillis(), contents);
  return static_cast<int>(GameWorld::Clamp(Div(platformDevelopElapsedTime_, timeOfEach), 0, contents - 1));
}

int Player::GetPlatformKnowledgeEffectRatio() const {
  // A product of 0 gives 50 percent, 50 gives 100 and 100 gives 150.
  return Graph::Easing(50, 150, 100, platformKnowledgeValue_ * Balance::PLATFORM_KNOWLEDGE_EFFECT_RATE, 0);
}
