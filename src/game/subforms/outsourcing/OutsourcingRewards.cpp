/*
 * Decides what an outsourced job yields and hands it out. The company and its leader give a number
 * of downloads, the downloads give an amount, a chance or a rank for each kind of reward, and the
 * piece's script says which kinds are tried. The result is only a list until
 * GrantOutsourcingReward applies its entries one by one. A reward that stands for a table row
 * carries the row's id_, which is later used as an index, so ids and table positions must agree.
 */
#include "game/subforms/outsourcing/OutsourcingRewards.h"

#include <algorithm>
#include <array>

#include "framework/runtime/math/Graph.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/Lib.h"

namespace {

constexpr std::int64_t FEW_DOWNLOADS = 100, MANY_DOWNLOADS = 1'000'000, MOST_DOWNLOADS = 100'000'000;
/// By kind of reward: its value at each of those three counts.
constexpr std::array<std::array<std::int64_t, 3>, 10> REWARD_VALUE_TABLE{{
    {200, 10000, 100000},  // money
    {1, 50, 80},           // chance of a roulette spin, percent
    {1, 5, 5},             // rank of the genre
    {3, 5, 5},             // rank of the rare item
    {5, 30, 30},           // added to each helper's chance, percent
    {10, 100, 200},        // meeting points
    {10, 100, 1000},       // company experience
    {0, 0, 0},             // platform contents have no value
    {3, 5, 5},             // rank of the skill item
    {3, 5, 5},             // rank of the evolution item
}};
constexpr int LEAST_STRENGTH = 5, FULL_STRENGTH = 100;

int LeaderStrength(const Ref<Staff>& leader) {
  constexpr int PARAMS = 5, PARAM_MAX = 9999;
  int sum = 0;
  for (int type = 0; leader && type < PARAMS; ++type) {
    // Each of the five parameters adds from 1 to 20, so five at 9999 give 100. Without a leader
    // the loop does not run, and the clamp raises the 0 to 5.
    sum += Graph::Easing(LEAST_STRENGTH / PARAMS, FULL_STRENGTH / PARAMS, PARAM_MAX, leader->GetParam(type), 0);
  }
  return std::clamp(sum, LEAST_STRENGTH, FULL_STRENGTH);
}

/// Collects the rewards of one job, a script row at a time.
class RewardChooser {
 public:
  RewardChooser(const FriendCompany& company, std::int64_t downloads) : company_(company), downloads_(downloads) {}

  void Add(int type) {
    switch (type) {
      case ItemData::REWARD_MONEY:
      case ItemData::REWARD_RANK_EXP:
        return rewards_.push_back({type, Value(type)});
      case ItemData::REWARD_INSPIRATION_POINT:
        // Stored already doubled for a registered friend, 100 as 200, so neither drawing nor
        // granting may double it again.
        return rewards_.push_back({type, Value(type) * (company_.isRegisteredFriend_ ? 2 : 1)});
      case ItemData::REWARD_LOGIN_ROULETTE:
        // The roll lies from 0 to 99, so a value of 50 wins on 50 of 100 rolls. A lost roll adds
        // nothing.
        if (const int roll = Lib::Random(100); roll < Value(type)) rewards_.push_back({type, 1});
        return;
      case ItemData::REWARD_GENRE_IDEA:
        return AddOneOf(type, Genres(Value(type)));
      case ItemData::REWARD_HELPER:
        return AddOneOf(type, RollHelpers(Value(type)));
      case ItemData::REWARD_PLATFORM_KNOWLEDGE:
        for (int left = CountContents(); left > 0; --left) AddOneOf(type, Contents());
        return;
      case ItemData::REWARD_RARE_ITEM:
        return AddOneOf(type, Items(ItemData::FLAG_MEETING_RARE, Value(type)));
      case ItemData::REWARD_SKILL_ITEM:
        return AddOneOf(type, Items(ItemData::FLAG_MEETING_SKILL, Value(type)));
      case ItemData::REWARD_EVOLUTION_ITEM:
        return AddOneOf(type, Items(ItemData::FLAG_MEETING_EVOLUTION, Value(type)));
      default:
        // An unknown kind skips the table, where at() could throw, and is listed with 0. Granting
        // it does nothing.
        return rewards_.push_back({type, 0});
    }
  }

  const Array<OutsourcingReward>& Rewards() const { return rewards_; }

 private:
  int Value(int type) const { return static_cast<int>(GetRewardValue(type, downloads_)); }

  template <class Row>
  void AddOneOf(int type, const Array<Row*>& rows) {
    // With no candidates this script row gives no reward, which is one way for the whole list to
    // stay empty.
    if (rows.empty()) return;
    const int drawn = Lib::Random(rows.Length());
    rewards_.push_back({type, rows[drawn]->id_});
  }

  Array<IdeaData*> Genres(int rank) const {
    Array<IdeaData*> genres;
    for (IdeaData* idea : tables_.ideaData_) {
      if (idea->type_ != IdeaData::TYPE_GENRE || idea->GetRank() != rank) continue;
      // An idea for which IsInfinity holds is offered only until it has been found, while the
      // others can come up again.
      if (idea->Check(IdeaData::FLAG_MEETING) && (!idea->IsInfinity() || !idea->find_)) genres.push_back(idea);
    }
    return genres;
  }

  Array<HelperData*> RollHelpers(int bonus) const {
    Array<HelperData*> helpers;
    for (HelperData* helper : tables_.helperData_) {
      // Checked apart from the roll, because the bonus would otherwise give a chance to helpers
      // whose own rate is 0.
      if (helper->rate_ <= 0) continue;
      const int roll = Lib::Random(100);
      // Each helper rolls alone: a rate of 10 with a bonus of 30 passes on 40 of 100 rolls.
      // AddOneOf then draws one of those that passed.
      if (roll < bonus + helper->rate_) helpers.push_back(helper);
    }
    return helpers;
  }

  int CountContents() const {
    constexpr int KNOWLEDGE_PER_CONTENT = 8, MOST = 3;
    if (!company_.isRegisteredFriend_) return 1;
    // A friend's knowledge of 7 gives 1 content, 8 gives 2, and 16 or more gives 3.
    return std::clamp(1 + company_.avatar_->GetPlatformKnowledge() / KNOWLEDGE_PER_CONTENT, 1, MOST);
  }

  Array<PlatformContentData*> Contents() const {
    constexpr int LEVELS_AHEAD = 15;
    const int reach = company_.avatar_->GetLv() + LEVELS_AHEAD;
    Array<PlatformContentData*> contents;
    for (PlatformContentData* content : tables_.platformContentData_) {
      if (content->unlockRank_ <= reach && !content->IsDevelopGaugeMax()) contents.push_back(content);
    }
    return contents;
  }

  static Array<ItemData*> Items(int flag, int rank) {
    Array<ItemData*> items;
    // Starts at the wanted rank and climbs until a rank has items, never looking lower. The list
    // is still empty if no rank up to RANK_MAX has one.
    for (; items.empty() && rank <= ItemData::RANK_MAX; ++rank)
      AppData::GetInstance()->CreateItemList(items, flag, rank);
    return items;
  }

  const DataManager& tables_ = *DataManager::GetInstance();
  const FriendCompany& company_;
  const std::int64_t downloads_;
  Array<OutsourcingReward> rewards_;
};

}  // namespace

std::int64_t GetOutsourcingDownloads(const FriendCompany& company) {
  constexpr int FRIEND_DIVISOR = 8, STRANGER_DIVISOR = 16;
  const std::int64_t record = AppData::GetInstance()->save_->lngs[AppData::SAVEL_DOWNLOADS_MAX];
  // A record of 8,000,000 gives a registered friend a share of 1,000,000 and others 500,000,
  // reached at a strength of 100. Below, the share is raised to at least 100, so that a small
  // record does not turn the range upside down.
  const std::int64_t share = record / (company.isRegisteredFriend_ ? FRIEND_DIVISOR : STRANGER_DIVISOR);
  return Graph::Easing(FEW_DOWNLOADS, std::max(share, FEW_DOWNLOADS), FULL_STRENGTH, LeaderStrength(company.leader_),
                       0);
}

std::int64_t GetRewardValue(int rewardType, std::int64_t downloads) {
  // The kind is the row number, so the table must keep the order of the ItemData::REWARD_*
  // constants. A kind beyond its ten rows makes at() throw.
  const auto [few, many, most] = REWARD_VALUE_TABLE.at(static_cast<std::size_t>(rewardType));
  // The two stretches meet in the middle column. Money gives 200 at 100 downloads, 10000 at
  // 1,000,000 and 100000 at 100,000,000.
  return downloads <= MANY_DOWNLOADS
             ? Graph::Easing(few, many, MANY_DOWNLOADS - FEW_DOWNLOADS, downloads - FEW_DOWNLOADS, 0)
             : Graph::Easing(many, most, MOST_DOWNLOADS - MANY_DOWNLOADS, downloads - MANY_DOWNLOADS, 0);
}

Array<OutsourcingReward> ChooseOutsourcingRewards(const ItemData& ideaPiece, const FriendCompany& company,
                                                  std::int64_t downloads) {
  RewardChooser chooser(company, downloads);
  for (const Array<int>& row : ideaPiece.rewardScript_) chooser.Add(row[0]);
  // Rolls and draws can all come to nothing. Points depend on neither, so this adds one reward for
  // certain.
  if (chooser.Rewards().empty()) chooser.Add(ItemData::REWARD_INSPIRATION_POINT);
  return chooser.Rewards();
}

void GrantOutsourcingReward(const OutsourcingReward& reward) {
  Player& player = *AppData::GetInstance()->player_;
  DataManager& tables = *DataManager::GetInstance();
  const int value = static_cast<int>(reward.value);
  switch (reward.type) {
    case ItemData::REWARD_MONEY:
      player.AddMoney(reward.value);
      break;
    case ItemData::REWARD_LOGIN_ROULETTE:
      player.AddLoginRouletteCount(value);
      break;
    case ItemData::REWARD_GENRE_IDEA:
      player.AddIdea(value, 1);
      break;
    case ItemData::REWARD_HELPER:
      player.AddHelper(tables.helperData_[value]);
      StartEvent(EventIds::EV_ADD_MENU_HELPER);
      break;
    case ItemData::REWARD_INSPIRATION_POINT:
      player.AddInspirationPoint(value, false);
      break;
    case ItemData::REWARD_RANK_EXP:
      player.AddRankExp(value);
      break;
    case ItemData::REWARD_PLATFORM_KNOWLEDGE:
      tables.platformContentData_[value]->AddDevelopGauge(1);
      break;
    case ItemData::REWARD_RARE_ITEM:
    case ItemData::REWARD_SKILL_ITEM:
    case ItemData::REWARD_EVOLUTION_ITEM:
      player.AddItem(value);
      break;
    default:
      break;
  }
}
