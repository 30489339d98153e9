/*
 * Tracks a trophy from its table row to its completion. CheckTerm is the gate: it passes a trophy
 * that is not complete, whose term is met and which a found prize asks for, but it leaves the
 * marking to the caller through SetComplete. GetProgress measures the term, and IsTermMet compares
 * either that measure or a live company value with the goal.
 */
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

// Reads termScript_[0] unchecked, so the script must not be empty; CheckTerm makes sure of that
// before it gets here through IsTermMet.
std::optional<std::int64_t> TrophyData::GetProgress() const {
  constexpr int UNRANKED = 999;
  const Player& company = rows::Company();
  switch (termScript_[0]) {
    case TERM_MONEY:
      return rows::SavedLong(GameWorld::SAVEL_MONEY_MAX);
    case TERM_STAFF_NUM:
      return company.GetStaffsNum();
    case TERM_CONTINUE:
      return rows::SavedInt(GameWorld::SAVEI_LOGIN_DAYS_MAX) + 1;
    case TERM_TOTAL_DAYS:
      return company.totalPlayDays_ + 1;
    case TERM_RANK:
      return company.GetRank();
    case TERM_DL:
      return rows::SavedLong(GameWorld::SAVEL_DOWNLOADS_MAX);
    case TERM_STAFF_AVE_LV:
      return company.GetStaffsAverageLv();
    case TERM_GAMES_NUM:
      return rows::SavedInt(GameWorld::SAVEI_GAMES_NUM);
    case TERM_FURNITURES_NUM:
      return company.GetFurnituresNum();
    case TERM_GENRE_RANKING: {
      const IdeaData& genre = *rows::Tables().ideaData_[termScript_[1]];
      // A genre without a rank yet reports 999, which keeps it from passing the "rank 1 or better"
      // test in IsTermMet.
      return genre.IsFirst() ? UNRANKED : genre.bestRank_;
    }
    case TERM_FLOOR:
      return company.GetRoomsNum();
    case TERM_GAME_AWARDS:
      return rows::Tables().awardData_[termScript_[1]]->clear_;
    default:
      return std::nullopt;
  }
}

// Money, staff, login days and downloads are asked of the company itself, while GetProgress takes
// some of them from saved records. A money record from earlier therefore does not meet the term by
// itself.
bool TrophyData::IsTermMet() const {
  const Player& company = rows::Company();
  const int value = termScript_[1];
  switch (termScript_[0]) {
    case TERM_MONEY:
      return company.GetMoney() >= value;
    case TERM_STAFF_NUM:
      return company.staffs_.Size() >= value;
    case TERM_CONTINUE:
      return company.loginDays_ + 1 >= value;
    case TERM_DL:
      return company.GetBestDownloads() >= value;
    case TERM_GENRE_RANKING:
      // Ranks count downwards, so a smaller number is better and the script's second number is the
      // genre's row, not a goal.
      return GetProgress() <= 1;
    case TERM_GAME_AWARDS:
      return GetProgress() == 1;
    default:
      // An unknown kind of term gives an empty optional, which compares less than any number, so
      // such a trophy is never earned.
      return GetProgress() >= value;
  }
}

bool TrophyData::CheckTerm() const {
  if (termScript_.empty() || IsComplete()) return false;
  // The term first: this runs for every trophy on every tick, and the search through the prizes costs more.
  if (!IsTermMet() || !IsGettable()) return false;
  rows::Trace("ﾄﾛﾌｨ[", id_, "] ｹﾞｯﾄ");
  return true;
}

// Searches the found prizes for one that lists this trophy's id; until such a prize is found, a
// met term earns nothing.
bool TrophyData::IsGettable() const {
  return std::ranges::any_of(rows::Tables().prizeData_, [this](const PrizeData* prize) {
    return prize->find_ && std::ranges::find(prize->terms_, id_) != prize->terms_.end();
  });
}

// For award and genre terms the name is a pattern that takes the name of the row given by the
// script's second number.
std::string TrophyData::GetName() const {
  if (termScript_.empty()) return name_;
  if (termScript_[0] == TERM_GAME_AWARDS) return Language::LT(name_, rows::Tables().awardData_[termScript_[1]]->name_);
  if (termScript_[0] == TERM_GENRE_RANKING) return Language::LT(name_, rows::Tables().ideaData_[termScript_[1]]->name_);
  return name_;
}
