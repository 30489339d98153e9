/*
 * Compares the prizes already found with what the company still owns, and puts missing ones back
 * into the player's queue of prize events. It also words the progress toward a trophy, where a
 * game award counts as done or not done instead of showing a number.
 */
#include "game/subforms/records/PrizeRecords.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/data/tables/games/AwardData.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/Lib.h"

namespace {

void OfferPrizeAgain(PrizeData& prize, Player& player) {
  // Clearing the completion keeps ReplaceLostFurniture from queuing the same piece again on its
  // next call.
  prize.SetComplete(false);
  prize.get_ = true;
  player.prizeEvent_.AddElement(&prize);
}

void ReplaceLostFurniture(PrizeData& prize, Player& player) {
  if (!prize.IsComplete() || player.HasEquip(prize.prizeId_)) return;
  Lib::Log("けいひんがっと");
  OfferPrizeAgain(prize, player);
}

void ReplaceLostMember(PrizeData& prize, Player& player) {
  if (!prize.CheckTrophy() || player.IsExistStaff(prize.prizeId_)) return;
  Lib::Log("景品キャラが社内にいない");
  // A prize still marked here is yet to be handed over, so it returns before its one replacement
  // is used up.
  if (prize.get_) return Lib::Log("初めての取得");
  int& replaced = AppData::GetInstance()->save_->ints[AppData::SAVEI_PRIZE_FOLLOW_FLAG];
  // `%` binds tighter than `<<`: id 5 gives 1 << 5 = 32. The bit lives in the save data, so it
  // outlasts the session.
  const int bit = 1 << prize.id_ % 32;
  if (replaced & bit) return;
  replaced |= bit;
  Lib::Log("景品キャラ補償");
  OfferPrizeAgain(prize, player);
}

}  // namespace

void ReplaceLostPrizes() {
  Player& player = *AppData::GetInstance()->player_;
  const Table<PrizeData>& prizes = DataManager::GetInstance()->prizeData_;
  for (PrizeData* prize : prizes) {
    if (prize->find_ && prize->type_ == PrizeData::PRIZE_FURNITURE) ReplaceLostFurniture(*prize, player);
  }
  for (PrizeData* prize : prizes) {
    if (prize->find_ && prize->type_ == PrizeData::PRIZE_CHARA) ReplaceLostMember(*prize, player);
  }
}

std::string GetTrophyProgressText(const TrophyData& trophy) {
  const std::int64_t progress = trophy.GetProgress().value_or(0);
  if (trophy.termScript_[0] != TrophyData::TERM_GAME_AWARDS) {
    return AppData::LT(trophy.progressText_, AppData::CommaSeparate(progress));
  }
  const AwardData& award = *DataManager::GetInstance()->awardData_[trophy.termScript_[1]];
  // The tab separates the arguments for the text's two placeholders.
  return AppData::LT(trophy.progressText_, award.name_ + "\t" + AppData::LT(progress > 0 ? "済み" : "していません"));
}
