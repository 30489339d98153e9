/*
 * Selects and draws rows of the master tables for the rules; the lists of rows hold pointers to
 * the tables' own rows, not copies. For a meeting, GetIdea turns points into a range of ranks and
 * GetIdeaOfRange draws from it. For recruiting, ChooseMeetingRecruitStaffDataId gathers
 * candidates, ChooseApplicant guards against an empty list and a colleague drawn twice, and
 * ChooseStaffData draws by the rates of RecruitRate. Two random sequences are in use, Random and
 * Lib::Random, so swapping one for the other changes the outcomes of both.
 */
#include <algorithm>
#include <functional>
#include <ranges>

#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/data/GameWorld.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/AreaData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/data/tables/events/TodayEventData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/toolkit/Lib.h"

namespace {

/// How the points of a meeting become the highest rank of its idea.
struct MeetingYield {
  int pointMax, step, minRank, rankCap;
};
constexpr MeetingYield NORMAL_MEETING_YIELD{90, 6, 1, 3}, SPECIAL_MEETING_YIELD{180, 12, 3, 5};

constexpr int ADVANCED_AREA_RATE = 110;  // percent
constexpr int RECRUIT_MIN_RANK = 3;
constexpr int FALLBACK_APPLICANT_ID = 27;

template <class Row>
Array<Row*> RowsWhere(const Table<Row>& table, auto test) {
  Array<Row*> rows;
  std::copy_if(table.begin(), table.end(), std::back_inserter(rows), test);
  return rows;
}

/// Ideas of different types never pass each other.
void SortRunsByRank(Array<IdeaData*>& ideas) {
  // A run is a stretch of neighbours of one type, and each is sorted by itself. Equal ranks keep
  // the order of the table.
  for (auto run = ideas.begin(); run != ideas.end();) {
    const auto end = std::find_if(run, ideas.end(), [&](IdeaData* idea) { return idea->type_ != (*run)->type_; });
    std::ranges::stable_sort(run, end, {}, &IdeaData::GetRank);
    run = end;
  }
}

/// Nothing when the list has no idea of its type.
void InsertBehindItsType(Array<IdeaData*>& ideas, IdeaData* idea) {
  // Searching backwards finds the last idea of the type, and base() is the place right behind it.
  // Ideas inserted one after another therefore keep their own order.
  const auto last = std::ranges::find(ideas.rbegin(), ideas.rend(), idea->type_, &IdeaData::type_);
  if (last != ideas.rend()) ideas.insert(last.base(), idea);
}

/// The larger key comes first.
int ProposalSortKey(const Proposal& proposal, int order) {
  const IdeaData& genre = *proposal.GetGenre();
  switch (order) {
    case GameWorld::PROPOSAL_ORDER_GENRE:
      return genre.id_;
    case GameWorld::PROPOSAL_ORDER_QUALITY:
      return proposal.quality_;
    case GameWorld::PROPOSAL_ORDER_STAMINA:
      return proposal.GetStaminaCost();
    case GameWorld::PROPOSAL_ORDER_BEST_RANK:
      // Negated because the sort puts larger keys first: a best rank of 1 comes before one of 5.
      return -genre.bestRank_;
    case GameWorld::PROPOSAL_ORDER_BOOM:
      return genre.GetBoom();
    case GameWorld::PROPOSAL_ORDER_KNOW_HOW:
      return genre.GetKnowHow();
    // All keys are equal for an unknown order, and the stable sort then leaves the list as it was.
    default:
      return 0;
  }
}

// The area counts only outside special meetings, and a staff row without a known area keeps its
// plain rate. In an advanced area 50 becomes 55, while 5 stays 5 because the division drops the
// fraction.
int RecruitRate(const StaffData& staff, bool isSpecialMeeting, const Table<AreaData>& areas) {
  if (isSpecialMeeting) return staff.GetHitRate(StaffData::HIT_RATE_SPECIAL_MEETING);
  const int rate = staff.GetHitRate(StaffData::HIT_RATE_ETC);
  const AreaData* area = areas.Find(staff.area_ - 1);
  return area && area->isAdvanced_ ? rate * ADVANCED_AREA_RATE / 100 : rate;
}

bool IsMeetingRecruit(const StaffData* staff) {
  if (staff->GetHitBonusRate() <= 0 && !staff->Check(StaffData::FLAG_RECRUIT)) return false;
  if (staff->Check(StaffData::FLAG_SPECIAL) || staff->rank_ < RECRUIT_MIN_RANK) return false;
  // ChooseMeetingRecruitStaffDataId draws by this same rate, so every candidate has a chance above
  // zero there.
  return staff->GetHitRate(StaffData::HIT_RATE_SPECIAL_MEETING) > 0;
}

}  // namespace

Array<IdeaData*> GameWorld::GetIdeaList(int type, bool all, bool activeOnly, bool containsZeroIdea) const {
  Array<IdeaData*> ideas, usedUp;
  for (IdeaData* idea : dataMan_->ideaData_) {
    // Activity matters for genres only; ideas of other types pass even with `activeOnly`.
    if (activeOnly && idea->type_ == IdeaData::TYPE_GENRE && !idea->active_) continue;
    if (type != IdeaData::TYPE_ALL && idea->type_ != type) continue;
    // An idea without stock stays only if it has been found and either never runs out or used-up
    // ones are wanted.
    if (!all && idea->GetNum() <= 0 && !(idea->find_ && (idea->IsInfinity() || containsZeroIdea))) continue;
    // Used-up ideas are collected apart, so that within their type they follow everything that can
    // still be used, whatever their rank.
    const bool isUsedUp = containsZeroIdea && !idea->IsInfinity() && idea->GetNum() == 0;
    (isUsedUp ? usedUp : ideas).push_back(idea);
  }
  SortRunsByRank(ideas);
  SortRunsByRank(usedUp);
  // A type whose listed ideas are all used up has nothing to stand behind, and so is missing from
  // the result.
  for (IdeaData* idea : usedUp) InsertBehindItsType(ideas, idea);
  return ideas;
}

Array<IdeaData*> GameWorld::GetStartIdeas(int type) const {
  return RowsWhere(dataMan_->ideaData_, [type](const IdeaData* idea) {
    return idea->type_ == type && idea->Check(IdeaData::FLAG_INIT_FIND);
  });
}

IdeaData* GameWorld::GetIdea(int totalIdeaPoint, int meetingMode) const {
  const MeetingYield& yield = meetingMode == 0 ? NORMAL_MEETING_YIELD : SPECIAL_MEETING_YIELD;
  // Both divisions drop the fraction, which sets where the ranks change. A normal meeting has 2000
  // / 84 = 23: 43 points give 989 / 1000 = 0 and rank 1, 44 give 1012 / 1000 = 1 and rank 2, and
  // 87 give rank 3, the cap.
  const int ranksPerThousand = 2000 / (yield.pointMax - yield.step);
  const int maxRank = std::min(yield.rankCap, totalIdeaPoint * ranksPerThousand / 1000 + yield.minRank);
  Log::Info("ポイント合計/ポイント最大値 = " + std::to_string(totalIdeaPoint) + "/" + std::to_string(yield.pointMax));
  Log::Info("アイデア最小ランク = " + std::to_string(yield.minRank) +
            ", アイデア最大ランク = " + std::to_string(maxRank));
  return GetIdeaOfRange(yield.minRank, maxRank);
}

IdeaData* GameWorld::GetIdeaOfRange(int minRank, int maxRank) const {
  // An idea not found yet can come up only if its row is flagged for meetings.
  const Array<IdeaData*> candidates = RowsWhere(dataMan_->ideaData_, [&](const IdeaData* idea) {
    const int rank = idea->GetRank();
    return minRank <= rank && rank <= maxRank && (idea->find_ || idea->Check(IdeaData::FLAG_MEETING));
  });
  if (!candidates.empty()) return candidates[Random(candidates.Length())];
  Log::Info("[AppData.getIdeaOfRange] アイデア取得失敗。");
  return dataMan_->ideaData_[Lib::Random(dataMan_->ideaData_.Length())];
}

Array<ItemData*> GameWorld::GetItemList(int flag, int maxRank) const {
  const Array<ItemData*> items = RowsWhere(dataMan_->itemData_, [&](const ItemData* item) {
    return item->Check(flag) && (item->rank_ == maxRank || item->rank_ == maxRank - 1);
  });
  // The fallback ignores the rank but not the flag, so the result is empty only when no item has
  // the flag.
  if (!items.empty()) return items;
  return RowsWhere(dataMan_->itemData_, [&](const ItemData* item) { return item->Check(flag); });
}

void GameWorld::CreateItemList(Array<ItemData*>& list, int flag, int rank) const {
  for (ItemData* item : dataMan_->itemData_) {
    if (item->Check(flag) && rank - 2 <= item->rank_ && item->rank_ <= rank) list.push_back(item);
  }
}

Array<ItemData*> GameWorld::GetItemVector(int type) const {
  Array<ItemData*> units;
  for (ItemData* item : dataMan_->itemData_) {
    // An item with a stock of 3 appears three times, so a uniform draw from this list favours what
    // is plentiful. A stock of 0 adds nothing.
    if (item->type_ == type) std::fill_n(std::back_inserter(units), item->GetNum(), item);
  }
  return units;
}

int GameWorld::GetItemsNum(int type) const { return GetItemVector(type).Length(); }

int GameWorld::GetTrophiesNum() const {
  return static_cast<int>(std::ranges::count_if(dataMan_->trophyData_, &TrophyData::IsComplete));
}

int GameWorld::GetTrophiesTotalPoint() const {
  int points = 0;
  for (const TrophyData* trophy : dataMan_->trophyData_) {
    if (trophy->IsComplete()) points += trophy->playPoint_;
  }
  return points;
}

StaffData* GameWorld::ChooseStaffData(const Array<StaffData*>& list, bool isSpecialMeeting) const {
  if (list.empty()) return nullptr;
  const auto rateOf = [&](const StaffData* staff) {
    return RecruitRate(*staff, isSpecialMeeting, dataMan_->areaData_);
  };
  // Without this branch the loop below would never end, since no roll is below a rate of 0.
  if (std::ranges::none_of(list, [&](const StaffData* staff) { return rateOf(staff) > 0; })) {
    return list[Lib::Random(list.Length())];
  }
  // Draws somebody evenly and accepts them with their rate in percent, else starts over. With
  // rates of 30 and 10 the first is chosen three times as often as the second; rates of 100 and
  // more are all accepted at once and so weigh the same.
  while (true) {
    const int drawn = Lib::Random(list.Length());
    const int roll = Lib::Random(100);
    if (roll < rateOf(list[drawn])) return list[drawn];
  }
}

StaffData& GameWorld::ChooseApplicant(const Array<StaffData*>& list, bool isSpecialMeeting) const {
  if (list.empty()) {
    Log::Info("指定した地域または、ランクのスタッフがいない。");
    return *dataMan_->staffData_[FALLBACK_APPLICANT_ID];
  }
  StaffData* const first = ChooseStaffData(list, isSpecialMeeting);
  if (!player_->IsExistStaff(first->id_)) return *first;
  Log::Info("ｽﾀｯﾌ重複したので再抽選");
  // This result is taken as it comes, even if it is a colleague again. The list isn't empty here,
  // so there is always somebody.
  return *ChooseStaffData(list, isSpecialMeeting);
}

int GameWorld::ChooseMeetingRecruitStaffDataId() const {
  const Array<StaffData*> candidates = RowsWhere(dataMan_->staffData_, IsMeetingRecruit);
  if (Config::DEBUG) {
    for (int i = 0; i < candidates.Length(); ++i)
      Log::Info("v[" + std::to_string(i) + "] = " + candidates[i]->lastName_);
  }
  return ChooseApplicant(candidates, true).id_;
}

Array<std::string> GameWorld::CreateTodaysInfoTextList() const {
  Array<std::string> lines;
  for (const TodayEventData* event : dataMan_->todayEventData_) {
    // One event can give several lines, as its text is cut at each break.
    if (event->CheckTerms()) std::ranges::move(StringUtil::Split(event->text_, "<br>"), std::back_inserter(lines));
  }
  return lines;
}

// The key reads the genre of each proposal, so none in the list may lack one.
void GameWorld::SortProposalList(std::span<Ref<Proposal>> list, int order) {
  std::ranges::stable_sort(list, std::greater(),
                           [order](const Ref<Proposal>& proposal) { return ProposalSortKey(*proposal, order); });
}
