/*
 * Computes what a company upgrade does and what its next level costs, all from its present level
 * lv_. Effects and item numbers run between a pair of table values, the first for level 1 and the
 * second for maxLv_. Other code asks by effect type through GetEffectPercent and needs no row. The
 * save holds the level and the new mark.
 */
#include "game/data/tables/company/ManagementData.h"

#include <algorithm>

#include "framework/runtime/math/Graph.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/model/company/Player.h"
#include "resources/ResCom.h"

namespace {

/// Fans come slowly at first.
constexpr int FANS_EDGING = -100;
constexpr int UPGRADE_ICON_SIZE = 18;

}  // namespace

ManagementData* ManagementData::FindByType(int effectType) {
  return rows::Tables().managementData_.FindIf([&](const ManagementData* row) { return row->type_ == effectType; });
}

void ManagementData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, cost_, explain_, unlockRank_, iconU_, iconV_, type_, effectValue_, age_, gender_, maxLv_,
               flag_, requireItems_, requireItemMinMaxNum_);
}

void ManagementData::NewGame() {
  lv_ = 1;
  new_ = true;
  newDelete_ = false;
}

void ManagementData::Serialize(SaveWriter& out) const {
  out.WriteInt(lv_);
  // Stored inverted, so 0 means new; Deserialize must mirror this.
  out.WriteInt(new_ ? 0 : 1);
}

void ManagementData::Deserialize(SaveReader& in) {
  lv_ = in.ReadInt();
  new_ = in.ReadInt() == 0;
}

bool ManagementData::IsUnlocked() const { return rows::Company().rank_ >= unlockRank_; }

// Neither checks nor pays anything; the caller does that first, as cost and items change with lv_.
void ManagementData::LevelUp() { lv_ = std::min(lv_ + 1, maxLv_); }

int ManagementData::GetEffectPercent(int type) {
  const ManagementData* upgrade = FindByType(type);
  // 100 percent leaves a value unchanged, so callers needn't handle a missing upgrade.
  return upgrade ? upgrade->GetEffectValueByLv() : 100;
}

int ManagementData::GetEffectValueByLv() const { return EffectAt(lv_); }

int ManagementData::GetEffectValueByOneLv() const { return EffectAt(lv_) - EffectAt(lv_ - 1); }

int ManagementData::EffectAt(int level) const {
  // Levels start at 1 but steps at 0: with maxLv_ 5, level 1 is step 0 and level 5 is step 4. Only
  // the fan upgrade bends the curve; the others pass 0.
  return Graph::Easing(effectValue_[0], effectValue_[1], maxLv_ - 1, level - 1,
                       type_ == EFFECT_TYPE_FANS_UP ? FANS_EDGING : 0);
}

// Grows in proportion to the level: the step from level 3 costs three times that from level 1.
int ManagementData::GetCost() const { return lv_ * (cost_ + Balance::UPGRADE_BASE_COST); }

int ManagementData::GetRequireItemNum(int index) const {
  const Array<int>& range = requireItemMinMaxNum_[index];
  // Uses the present level, so the first upgrade asks for range[0].
  return Graph::Easing(range[0], range[1], maxLv_ - 1, lv_ - 1, 0);
}

bool ManagementData::CheckTermRequireItem() const {
  return rows::HoldsItems(requireItems_, [this](int slot) { return GetRequireItemNum(slot); });
}

void ManagementData::DrawIcon(Graphics& g, int x, int y) const {
  rows::DrawCell(g, RESCOM_IMG_ICON_MANAGEMENT_LVUP, iconU_, iconV_, UPGRADE_ICON_SIZE, x, y);
}
