/*
 * Tracks how many of an item the company and the shop hold, and derives prices, power-up values,
 * texts and icons from its row. Pieces enter through Add, which checks the room in the company's
 * box, and leave through Sub. Buy joins the two stocks, taking one from the shop once Add has
 * accepted it. Both counts and find_ are saved.
 */
#include "game/data/tables/company/ItemData.h"

#include <algorithm>

#include "framework/graphics/Graphics.h"
#include "framework/language/Language.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/data/tables/people/SkillData.h"
#include "game/model/company/Player.h"

namespace {

/// A power-up costs this percentage of the level's square more.
constexpr int POWER_UP_LEVEL_PERCENT = 120;

}  // namespace

void ItemData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, rank_, currency_, price_, explain_, terms_, type_, iconU_, iconV_, exp_, powerupCost_, flag_,
               effectType_, effectValue_, numInit_, stockMax_, reloadTime_, rewardScript_, reinforceEffect_,
               reinforceRate_);
}

void ItemData::NewGame() {
  find_ = false;
  // Going through Add marks items that the player starts with as found, while a numInit_ of 0
  // leaves find_ false. The company's itemCapacity_ must be set by now, since Add compares against
  // it.
  Add(numInit_);
  stocksNum_ = 0;
}

void ItemData::Serialize(SaveWriter& out) const {
  out.WriteInt(num_);
  out.WriteInt(stocksNum_);
  out.WriteBool(find_);
}

void ItemData::Deserialize(SaveReader& in) {
  // The same range that Add and Sub keep.
  num_ = in.ReadIntIn(0, NUM_MAX);
  stocksNum_ = in.ReadInt();
  find_ = in.ReadBool();
}

bool ItemData::Add(int num, bool force) {
  if (num == 0) return true;
  // The capacity covers all items together. With 48 of 50 places taken, 2 more fit, but 3 are
  // refused as a whole and nothing changes.
  if (!force && rows::Company().GetItemStock() + num > rows::Company().itemCapacity_) return false;
  // Pieces above NUM_MAX are lost though the call still returns true: 995 plus 10 gives 999.
  num_ = std::clamp(num_ + num, 0, NUM_MAX);
  find_ = true;
  return true;
}

void ItemData::Sub(int num) { num_ = std::clamp(num_ - num, 0, NUM_MAX); }

bool ItemData::CheckTerms() const { return Check(FLAG_SHOP) && GameWorld::CheckDateTerms(terms_); }

int ItemData::GetPrice() const {
  // The lower limit keeps a cheap item from becoming free when the percentage rounds down to 0.
  return rows::Company().IsSaleDay() ? std::max(price_ * Balance::SALE_DAY_PERCENT / 100, 1) : price_;
}

// Starts from the table price, so a sale day doesn't lower what the player gets.
int ItemData::GetSellPrice() const { return std::max(price_ / Balance::SELL_PRICE_DIVISOR, 1); }

bool ItemData::Buy() {
  // Add comes first, so a full box leaves the shop's stock untouched. An empty stock doesn't
  // refuse the purchase; it just stays at 0.
  if (!Add(1)) return false;
  stocksNum_ = std::max(stocksNum_ - 1, 0);
  return true;
}

void ItemData::ReloadStock(int num) { stocksNum_ = std::min(std::max(stocksNum_ + num, 0), stockMax_); }

int ItemData::GetPowerUpCost(int staffLv) const {
  // With a powerupCost_ of 100, level 3 costs 110 (9 * 120 / 100 rounds down to 10) and level 10
  // costs 220.
  return powerupCost_ + staffLv * staffLv * POWER_UP_LEVEL_PERCENT / 100;
}

int ItemData::GetExp(const SkillData* skill) const {
  if (!skill || skill->type_ != SkillData::TYPE_POWER_UP_BOOST) return exp_;
  // The effect is the whole percentage, not an addition: 150 turns 50 points into 75.
  return skill->effects_[SkillData::EFFECT_POWER_UP][0] * exp_ / 100;
}

std::string ItemData::GetRewardStr() const {
  Array<std::string> names;
  // Only the first number of each reward names its kind.
  for (const Array<int>& reward : rewardScript_) names.push_back(Language::LT(REWARD_LIST[reward[0]]));
  return Language::LT("発見:<0>", StringUtil::Join(Language::LT("・"), names));
}

std::string ItemData::GetReinforceEffectExplain(int ideaRank) const {
  const std::string& text = REINFORCE_EFFECT_EXPLAIN[reinforceEffect_];
  // Only the rank-up text has a <0> to fill, so ideaRank is ignored for the others.
  return reinforceEffect_ == REINFORCE_EFFECT_RANK_UP ? Language::LT(text, ideaRank) : text;
}

void ItemData::DrawIcon(Graphics& g, int x, int y) const {
  rows::DrawCell(g, ICON_TEX_ID_LIST[type_], iconU_, iconV_, ICON_WIDTH, x, y);
}

void ItemData::DrawScaledIcon(Graphics& g, int x, int y, int w, int h) const {
  // iconU_ and iconV_ count cells, while this call wants pixels: cell (2, 1) starts at (72, 36).
  g.DrawScaledImage(rows::CommonImage(ICON_TEX_ID_LIST[type_]), x, y, w, h, iconU_ * ICON_WIDTH, iconV_ * ICON_HEIGHT,
                    ICON_WIDTH, ICON_HEIGHT);
}
