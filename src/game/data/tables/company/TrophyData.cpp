#include "game/data/tables/company/TrophyData.h"

#include <algorithm>

#include "framework/language/Language.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/games/AwardData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"

namespace {

bool IsTrophyTermMet(int type, int value) {
  Player& company = rows::Company();
  switch (type) {
    case TrophyData::TERM_MONEY:
      return company.GetMoney() >= value;
    case TrophyData::TERM_STAFF_NUM:
      return company.staffs_.Size() >= value;
    case TrophyData::TERM_CONTINUE:
      return company.loginDays_ + 1 >= value;
    case TrophyData::TERM_TOTAL_DAYS:
      return company.totalPlayDays_ + 1 >= value;
    case TrophyData::TERM_RANK:
      return company.rank_ >= value;
    case TrophyData::TERM_DL:
      return company.GetBestDownloads() >= value;
    case TrophyData::TERM_STAFF_AVE_LV:
      return company.GetStaffsAverageLv() >= value;
    case TrophyData::TERM_GAMES_NUM:
      return rows::SavedInt(GameWorld::SAVEI_GAMES_NUM) >= value;
    case TrophyData::TERM_FURNITURES_NUM:
      return company.GetFurnituresNum() >= value;
    case TrophyData::TERM_GENRE_RANKING: {
      const int bestRank = rows::Tables().ideaData_[value]->bestRank_;
      return bestRank == 0 || bestRank == 1;
    }
    case TrophyData::TERM_FLOOR:
      return company.GetRoomsNum() >= value;
    case TrophyData::TERM_GAME_AWARDS:
      return rows::Tables().awardData_[value]->clear_;
    default:
      return false;
  }
}

}  // namespace

void TrophyData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, explain_, playPoint_, termScript_, progressText_, icon_);
}

void TrophyData::NewGame() {
  new_ = true;
  isComplete_ = newDelete_ = false;
}

void TrophyData::Serialize(SaveWriter& out) const {
  out.WriteMark(new_);
  out.WriteMark(isComplete_);
}

void TrophyData::Deserialize(SaveReader& in) {
  new_ = in.ReadMark();
  isComplete_ = in.ReadMark();
}

bool TrophyData::CheckTerm() const {
  if (termScript_.empty() || IsComplete()) return false;
  // The term first: this runs for every trophy on every tick, and the search through the prizes costs more.
  if (!IsTrophyTermMet(termScript_[0], termScript_[1]) || !IsGettable()) return false;
  rows::Trace("ﾄﾛﾌｨ[", id_, "] ｹﾞｯﾄ");
  return true;
}

bool TrophyData::IsGettable() const {
  return std::ranges::any_of(rows::Tables().prizeData_, [this](const PrizeData* prize) {
    return prize->find_ && std::ranges::find(prize->terms_, id_) != prize->terms_.end();
  });
}

std::string TrophyData::GetName() const {
  if (termScript_.empty()) return name_;
  if (termScript_[0] == TERM_GAME_AWARDS) return Language::LT(name_, rows::Tables().awardData_[termScript_[1]]->name_);
  if (termScript_[0] == TERM_GENRE_RANKING) return Language::LT(name_, rows::Tables().ideaData_[termScript_[1]]->name_);
  return name_;
}
