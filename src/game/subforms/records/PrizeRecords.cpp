#include "game/subforms/records/PrizeRecords.h"

#include <algorithm>
#include <optional>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/data/tables/games/AwardData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/Lib.h"

namespace {

void OfferPrizeAgain(PrizeData& prize, Player& player) {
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
  if (!prize.IsComplete() || player.IsExistStaff(prize.prizeId_)) return;
  Lib::Log("景品キャラが社内にいない");
  int& replaced = AppData::GetInstance()->save_->ints[AppData::SAVEI_PRIZE_FOLLOW_FLAG];
  const int bit = 1 << prize.id_ % 32;
  if (replaced & bit) return;
  replaced |= bit;
  Lib::Log("景品キャラ補償");
  OfferPrizeAgain(prize, player);
}

/// For the placeholders of its progress text; none for an unknown kind of term.
std::optional<std::string> GetTrophyProgress(const Array<int>& term) {
  constexpr int UNRANKED = 999;
  const AppData& world = *AppData::GetInstance();
  const Player& player = *world.player_;
  switch (term[0]) {
    case TrophyData::TERM_MONEY:
      return AppData::CommaSeparate(world.save_->lngs[AppData::SAVEL_MONEY_MAX]);
    case TrophyData::TERM_STAFF_NUM:
      return std::to_string(player.GetStaffsNum());
    case TrophyData::TERM_CONTINUE:
      return std::to_string(world.save_->ints[AppData::SAVEI_LOGIN_DAYS_MAX] + 1);
    case TrophyData::TERM_TOTAL_DAYS:
      return std::to_string(player.totalPlayDays_ + 1);
    case TrophyData::TERM_RANK:
      return std::to_string(player.GetRank());
    case TrophyData::TERM_DL:
      return AppData::CommaSeparate(world.save_->lngs[AppData::SAVEL_DOWNLOADS_MAX]);
    case TrophyData::TERM_STAFF_AVE_LV:
      return std::to_string(player.GetStaffsAverageLv());
    case TrophyData::TERM_GAMES_NUM:
      return std::to_string(world.save_->ints[AppData::SAVEI_GAMES_NUM]);
    case TrophyData::TERM_FURNITURES_NUM:
      return std::to_string(player.GetFurnituresNum());
    case TrophyData::TERM_GENRE_RANKING: {
      const IdeaData& genre = *world.dataMan_->ideaData_[term[1]];
      return std::to_string(genre.IsFirst() ? UNRANKED : genre.bestRank_);
    }
    case TrophyData::TERM_FLOOR:
      return std::to_string(player.GetRoomsNum());
    case TrophyData::TERM_GAME_AWARDS: {
      const AwardData& award = *world.dataMan_->awardData_[term[1]];
      return award.name_ + "\t" + AppData::LT(award.clear_ ? "済み" : "していません");
    }
    default:
      return std::nullopt;
  }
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
  const std::optional<std::string> progress = GetTrophyProgress(trophy.termScript_);
  return progress ? AppData::LT(trophy.progressText_, *progress) : AppData::LT(trophy.progressText_);
}
