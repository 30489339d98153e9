/*
 * Carries out the work on an idea with an item. Start() draws the outcome at once and spends the
 * item, elapsedTime_ then measures the progress, and Finish() applies the outcome fixed at the
 * start. The required time depends on the item's effect and, for a rank-up, on the idea's present
 * rank.
 */
#include "game/model/projects/Reinforce.h"

#include <algorithm>

#include "base/Numbers.h"
#include "game/data/GameWorld.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/screens/toolkit/Lib.h"

std::int64_t Reinforce::GetRequiredTime(ItemData* item, IdeaData* idea) {
  constexpr std::int64_t HOUR = 3600000;
  constexpr int INFINITY_HOURS = 5;
  static const Array<int> RANK_UP_HOURS{0, 3, 6, 9, 12, 0};  // by the present rank
  switch (item->reinforceEffect_) {
    case ItemData::REINFORCE_EFFECT_RANK_UP:
      // Rank 2 takes 6 hours, or 21600000 milliseconds. The rank has to be within 0 to 5.
      return RANK_UP_HOURS[idea->GetRank()] * HOUR;
    case ItemData::REINFORCE_EFFECT_INFINITY:
      return INFINITY_HOURS * HOUR;
    default:
      return 0;
  }
}

std::int64_t Reinforce::GetRemainingTime() const {
  const std::int64_t required = GetRequiredTime();
  return std::clamp<std::int64_t>(required - elapsedTime_, 0, required);
}

int Reinforce::GetProgressRate() const {
  return static_cast<int>(std::clamp<std::int64_t>(Div(elapsedTime_ * 100, GetRequiredTime()), 0, 100));
}

void Reinforce::Start(int teamRate) {
  DecideSuccess(item_->reinforceRate_ + teamRate);
  item_->Sub(1);
}

void Reinforce::DecideSuccess(int successRate) {
  const int draw = Lib::Random(101);
  // The draw can't exceed 100, so a rate of 100 or more can't fail.
  success_ = draw <= successRate;
}

void Reinforce::Finish() const {
  // A failure leaves the idea unchanged. After a success, each further call would raise the rank
  // again.
  if (!IsSuccess()) return;
  if (item_->reinforceEffect_ == ItemData::REINFORCE_EFFECT_INFINITY) idea_->Infinite();
  if (item_->reinforceEffect_ == ItemData::REINFORCE_EFFECT_RANK_UP) idea_->RankUp(1);
}

std::string Reinforce::GetResultStr() const {
  if (IsSuccess()) return item_->GetReinforceEffectExplain(idea_->GetRank());
  return GameWorld::LT("失敗してしまいました…\nｽﾀｯﾌのLvを上げて再挑戦しましょう");
}

void Reinforce::Serialize(SaveWriter& out) const {
  out.WriteInt(floor_);
  out.WriteRow(idea_);
  out.WriteRow(item_);
  out.WriteLong(elapsedTime_);
  out.WriteMark(success_);
}

void Reinforce::Deserialize(SaveReader& in) {
  // The tables must be loaded first, and the fields are read in the order of Serialize().
  const DataManager& tables = *DataManager::GetInstance();
  floor_ = in.ReadInt();
  idea_ = in.ReadRow(tables.ideaData_);
  item_ = in.ReadRow(tables.itemData_);
  elapsedTime_ = in.ReadLong();
  success_ = in.ReadMark();
}
