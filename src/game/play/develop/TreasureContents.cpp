/*
 * Rolls what a dropped box holds. Draw hands each type to its own function or formula, and the
 * answer combines type, value and rank. Money and meeting points keep `maxRank` as their rank,
 * while items, résumés, ideas and idea pieces roll theirs around a base in DrawBoxRank. Ideas,
 * helpers and idea pieces fall back on an item box, special commands on money, so a caller must go
 * by the returned type and not by the one it asked for.
 */
#include "game/play/develop/TreasureContents.h"

#include <algorithm>
#include <iterator>

#include "base/Numbers.h"
#include "game/data/tables/company/AreaData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/FestivalData.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/FestivalManager.h"
#include "game/model/people/Avatar.h"
#include "game/play/develop/BattleSupport.h"
#include "game/play/develop/Treasure.h"
#include "game/screens/toolkit/Lib.h"

namespace {

/// By rank.
constexpr std::array<std::array<int, 2>, 6> TREASURE_MONEY_RANGE_TABLE{
    {{0, 0}, {100, 200}, {250, 500}, {600, 1200}, {2000, 4500}, {5000, 9500}}};
constexpr int BOX_RANK_MAX = 6, ITEM_BOX_RANK_MAX = 7;

constexpr int APPLICANT_RANK_MAX = 4;
/// Percent of the applicants of rank 4 and of rank 3 in whose place a lesser one comes.
constexpr int RANK_4_LOWERED = 92, RANK_3_LOWERED = 40;
/// No special command drops of which the company holds so many.
constexpr int COMMANDS_ENOUGH = 5;

template <class Row, class Test>
Array<Row*> RowsThat(const Table<Row>& table, Test test) {
  Array<Row*> rows;
  std::copy_if(table.begin(), table.end(), std::back_inserter(rows), test);
  return rows;
}

// With the defaults, base 5 and luck 1 give 6; base 1 and luck -1 give 0, which the clamp raises
// to 1.
int DrawBoxRank(int base, int least = -1, int most = 1, int limit = BOX_RANK_MAX) {
  const int luck = Lib::Random(least, most);
  return std::clamp(base + luck, 1, limit);
}

TreasureContents DrawMoneyBox(int maxRank) {
  const auto [least, most] = TREASURE_MONEY_RANGE_TABLE.at(maxRank);
  // Integer division drops the last digit: a roll of 1234 pays 1230.
  const int amount = AppData::Random(least, most) / 10 * 10;
  battling::Trace("[お金ゲット] ", amount);
  return {Treasure::TYPE_MONEY, amount, maxRank};
}

/// The festival that the title is made for. An ordinary plan has none, though it may come from a festival's hour.
const FestivalData* GetFestival() {
  if (!battling::Project().Check(Proposal::FLAG_FESTIVAL_DEVELOP)) return nullptr;
  return battling::Tables().festivalData_.Find(FestivalManager::GetInstance()->GetFestivalDataId());
}

TreasureContents DrawItemBox(int maxRank) {
  const FestivalData* festival = GetFestival();
  // Outside a festival the test fails for every row, and a festival may have no item within its
  // rate. Both leave the list empty, and the general development list takes over.
  Array<ItemData*> items = RowsThat(battling::Tables().itemData_, [&](const ItemData* item) {
    return festival && item->Check(ItemData::FLAG_FESTIVAL) && item->rank_ <= festival->rareRate_;
  });
  if (items.empty()) items = AppData::GetInstance()->GetItemList(ItemData::FLAG_DEVELOP, maxRank);
  const ItemData* item = items[AppData::Random(items.Length())];
  battling::Trace("[ｱｲﾃﾑゲット] ｱｲﾃﾞｱﾗﾝｸ = ", maxRank, ", ｱｲﾃﾑ = ", item->name_, ", ﾗﾝｸ = ", item->rank_);

  // A festival or hardware with FLAG_ALL_MODELS rolls above the base instead of around it: rate 6
  // with luck 2 gives 8, cut to 7. This is the rank of the box; the item keeps its own.
  const bool isBetter = festival || battling::Project().hardware_->Check(HardwareData::FLAG_ALL_MODELS);
  const int base = festival ? festival->rareRate_ : maxRank;
  const int rank = isBetter ? DrawBoxRank(base, 1, 2, ITEM_BOX_RANK_MAX) : DrawBoxRank(base, -1, 1, ITEM_BOX_RANK_MAX);
  return {Treasure::TYPE_ITEM, item->id_, rank};
}

/// The best rank of those who apply. It grows with the president's charisma.
int DrawApplicantRank() {
  // Adding 1000 first keeps `fame` at 1 or more while charisma isn't negative, so the logarithm
  // doesn't get 0. Charisma 0 gives fame 1 and a usual rank of 1; charisma 1800 gives fame 10 and
  // 2.7 + 1 = 3.7 before ToInt.
  const int fame = (battling::Company().avatar_->GetParam(Avatar::PARAM_CHARISMA) * 5 + 1000) / 1000;
  const int usual = ToInt(AppData::Log10(fame) * 270 / 100 + 1);
  const int luck = AppData::Random(-1, 1);
  int rank = std::clamp(usual + luck, 1, APPLICANT_RANK_MAX);
  // The order matters: an applicant lowered from 4 to 3 still faces the next test and may drop
  // again. Neither step goes below 1.
  if (rank == 4 && Lib::Random(100) < RANK_4_LOWERED) rank -= Lib::Random(1, 3);
  if (rank == 3 && Lib::Random(100) < RANK_3_LOWERED) rank -= Lib::Random(1, 2);
  return rank;
}

// `maxRank` shapes the box, not the applicant, whose rank is limited by DrawApplicantRank.
TreasureContents DrawResumeBox(int maxRank) {
  const DataManager& tables = battling::Tables();
  const int bestRank = DrawApplicantRank();
  const Array<StaffData*> candidates = RowsThat(tables.staffData_, [&](const StaffData* row) {
    // Areas count from 1, so the test for 0 must come first or the index would be -1.
    return row->rank_ <= bestRank && (row->area_ == 0 || tables.areaData_[row->area_ - 1]->isAdvanced_);
  });
  const StaffData& applicant = AppData::GetInstance()->ChooseApplicant(candidates, false);
  battling::Trace("[応募書類ゲット] ｱｲﾃﾞｱﾗﾝｸ = ", maxRank, ", ｽﾀｯﾌ = ", applicant.lastName_,
                  ", ﾗﾝｸ  = ", applicant.rank_);
  return {Treasure::TYPE_RESUME, applicant.id_, DrawBoxRank(maxRank)};
}

TreasureContents DrawMeetingBox(int maxRank) {
  const Array<IdeaData*> ideas = RowsThat(battling::Tables().ideaData_, [=](const IdeaData* idea) {
    return idea->GetRank() == maxRank || idea->GetRank() == maxRank - 1;
  });
  if (ideas.empty()) return DrawItemBox(maxRank);
  const IdeaData* idea = ideas[AppData::Random(ideas.Length())];
  battling::Trace("[会議ゲット] ｱｲﾃﾞｱﾗﾝｸ = ", maxRank, ", ｱｲﾃﾞｱ = ", idea->name_, ", ﾗﾝｸ = ", idea->GetRank());
  return {Treasure::TYPE_MEETING, idea->id_, DrawBoxRank(maxRank)};
}

TreasureContents DrawHelperBox(int maxRank) {
  const Table<HelperData>& helpers = battling::Tables().helperData_;
  // The loop below ends on a hit alone, so without a positive rate it would run forever.
  if (!helpers.FindIf([](const HelperData* helper) { return helper->rate_ > 0; })) return DrawItemBox(maxRank);
  // Each pass tries the helpers in turn, each with its chance in a thousand. Earlier rows are
  // favoured: of two helpers with rate 500, the first comes in two of three cases.
  const HelperData* found = nullptr;
  while (!found) found = helpers.FindIf([](const HelperData* helper) { return Lib::Random(1000) < helper->rate_; });
  return {Treasure::TYPE_HELPER, found->id_, TreasureContents::NO_RANK};
}

TreasureContents DrawCommandBox(int maxRank) {
  Array<int> kinds;
  for (int kind = 0; kind < Player::RELEASE_OPTION_EVENT_END; ++kind) {
    if (battling::Company().GetReleaseOptionEventNum(kind) < COMMANDS_ENOUGH) kinds.push_back(kind);
  }
  if (kinds.empty()) return DrawMoneyBox(maxRank);
  return {Treasure::TYPE_SPECIAL_COMMAND, kinds[Lib::Random(kinds.Length())], TreasureContents::NO_RANK};
}

TreasureContents DrawIdeaPieceBox(int maxRank) {
  const ItemData* piece = battling::Genre()->GetIdeaPiece();
  if (!piece) return DrawItemBox(maxRank);
  return {Treasure::TYPE_IDEA_PIECE, piece->id_, DrawBoxRank(maxRank)};
}

// Both divisions drop their fraction: `maxRank` 1 to 5 gives the factors 1, 2, 2, 3 and 4. With
// `maxRank` 3 and a company of rank 9 that is 2 * (2 + 5) = 14 points.
int MeetingPointsInBox(int maxRank) { return (maxRank * 60 / 100 + 1) * (battling::Company().GetRank() / 4 + 5); }

}  // namespace

TreasureContents TreasureContents::Draw(int type, int maxRank) {
  // clang-format off
  switch (type) {
    case Treasure::TYPE_MONEY:           return DrawMoneyBox(maxRank);
    case Treasure::TYPE_RESUME:          return DrawResumeBox(maxRank);
    case Treasure::TYPE_ITEM:            return DrawItemBox(maxRank);
    case Treasure::TYPE_MEETING:         return DrawMeetingBox(maxRank);
    case Treasure::TYPE_HELPER:          return DrawHelperBox(maxRank);
    case Treasure::TYPE_SPECIAL_COMMAND: return DrawCommandBox(maxRank);
    case Treasure::TYPE_IDEA_PIECE:      return DrawIdeaPieceBox(maxRank);
    case Treasure::TYPE_MEETING_POINT:   return {type, MeetingPointsInBox(maxRank), maxRank};
    default:                             return {type, 1, NO_RANK};  // a coin or a speed-up ticket
  }
  // clang-format on
}
