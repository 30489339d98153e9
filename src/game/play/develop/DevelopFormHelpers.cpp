/*
 * Decides whether a called helper would be of use and carries out what the helper does. NeedsHelp
 * is the question to ask beforehand; TakeHelp applies the effect without asking it again. TakeHelp
 * picks the action by effectType_ and leaves most of the arithmetic to the functions above, which
 * act through the form's own methods. Effects that would be lost when the step begins again are
 * remembered in stepHelpers_, and those that last for the step also set flags which other parts of
 * the battle read.
 */
#include <algorithm>

#include "framework/runtime/Extensions.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/company/ManagementData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/data/tables/people/JobData.h"
#include "game/model/people/Avatar.h"
#include "game/play/develop/BattleSupport.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/develop/Treasure.h"
#include "game/screens/toolkit/Lib.h"

namespace {

/// The company rank at which a parameter effect reaches its largest value.
constexpr int FULL_EFFECT_RANK = 98;
// Both are added after the other arithmetic, so even a parameter of 0 rises by 20.
constexpr int PARAM_RISE_BASE = 20, PRESIDENT_HEAL_BASE = 20;
// The bounds for the boxes of one call, whatever the enemy's rank.
constexpr int HELPER_BOXES_MIN = 2, HELPER_BOXES_MAX = 4;
constexpr int HELPER_DAMAGE_REDUCTION = 50;  // percent

// Draws anew on each call, so a caller that needs the value twice has to keep it.
int DrawEffectValue(const HelperData& helper) {
  return AppData::Random(helper.effect_[HelperData::EFFECT_MIN], helper.effect_[HelperData::EFFECT_MAX]);
}

// With a parameter of 150, an effectRate of 10 and an upgrade of 120 the rise is 10 * 150 / 100 =
// 15, then 120 * 15 / 100 = 18, plus 20, which makes 38. Each division drops the remainder, so
// small parameters may gain only the base.
void RaiseGameParam(DevelopForm& battle, int type, const Array<int>& range) {
  const int effectRate = Graph::Easing(range[0], range[1], FULL_EFFECT_RANK, +battling::Company().rank_, 0);
  int rate = 100;
  if (const ManagementData* upgrade = ManagementData::FindByType(ManagementData::EFFECT_TYPE_HELPER_EFFECT_UP)) {
    rate = upgrade->GetEffectValueByLv();
    battling::Trace("経営の助っ人の効果up");
  }
  const int param = battle.GetParam(type);
  const int rise = rate * (effectRate * param / 100) / 100 + PARAM_RISE_BASE;
  battling::Trace("param = ", param, "\neffectRate = ", effectRate, "\nrate = ", rate, "\nparam上昇値 = ", rise);
  battle.AddParam(type, rise);
}

void HealTeam(DevelopForm& battle, const HelperData& helper) {
  // The president heals a fixed number of points that grows with the avatar's stamina; other
  // helpers heal a drawn percentage. The last argument tells RecoveryHpAllStaffs which of the two
  // it gets.
  if (helper.Check(HelperData::FLAG_PRESIDENT)) {
    const int points = battling::Company().avatar_->GetParam(Avatar::PARAM_STAMINA) + PRESIDENT_HEAL_BASE;
    battle.RecoveryHpAllStaffs(points, DevelopForm::RECOVERY_VALUE_TYPE_ABS);
  } else {
    const int percent = DrawEffectValue(helper);
    battle.RecoveryHpAllStaffs(percent, DevelopForm::RECOVERY_VALUE_TYPE_RATE);
  }
}

void ThrowBomb(DevelopForm& battle, const Array<int>& range, int attribute) {
  // The helper's id stands in for a member's, since the bomb belongs to nobody in the team. The
  // attribute takes part in choosing the parameter that gains from the hit.
  const int power = Lib::Random(range[0], range[1]);
  battle.BombAttack(power, attribute, DevelopForm::STAFF_ID_HELPER);
}

void DropBoxes(DevelopForm& battle, int kind) {
  // The number of boxes follows the enemy's rank, so without an idea there is nothing to drop.
  if (!battle.enemy_.currentIdea_) return;
  const int rank = battle.enemy_.GetRank();
  const int drawn = AppData::Random(rank - 1, rank + 1);
  // A drawn 0 becomes 2 and a drawn 6 becomes 4.
  const int count = std::clamp(drawn, HELPER_BOXES_MIN, HELPER_BOXES_MAX);
  for (int i = 0; i < count; ++i) battle.ObtainTreasureBox(battle.isGetTreasureDirectly_, kind);
}

/// The battle's record has the parameters, the bugs and the members, but neither the enemy nor the step's boxes.
bool IsLostWithStep(int effectType) {
  using H = HelperData;
  // A new effect type that changes the enemy, the boxes or a setting of the step belongs in this
  // list, because TakeHelp remembers only the listed ones.
  return Extensions::IsAny(
      effectType, {H::EFFECT_TYPE_TREASURE_GET, H::EFFECT_TYPE_LIKE_AND_DISLIKE_UP, H::EFFECT_TYPE_BOMB_A,
                   H::EFFECT_TYPE_BOMB_B, H::EFFECT_TYPE_BOMB_C, H::EFFECT_TYPE_TREASURE_ITEM_GET,
                   H::EFFECT_TYPE_TREASURE_MONEY_GET, H::EFFECT_TYPE_ENEMY_HP_UP, H::EFFECT_TYPE_DAMAGE_REDUCTION});
}

void StrengthenEnemy(Enemy& enemy, int hp) {
  if (!enemy.IsAlive()) return;  // a bomb may have been quicker when the step began again
  // The maximum goes up first, so that there is room for recovering the same amount.
  enemy.AddMaxHp(hp);
  enemy.RecoveryHp(hp);
}

}  // namespace

// Changes nothing in the battle. Only effects that can be wasted are checked; for the others the
// answer is yes.
bool DevelopForm::NeedsHelp(const HelperData& helper) const {
  switch (helper.effectType_) {
    case HelperData::EFFECT_TYPE_RECOVERY_ALL:
      return !IsAllStaffsHpMax();
    case HelperData::EFFECT_TYPE_AURA_ALL:
      return !AllStaffsAreAura();
    case HelperData::EFFECT_TYPE_BUG_HALF:
    case HelperData::EFFECT_TYPE_BUG_ONE_TENTH:
      return GetBugsNum() > 0;
    case HelperData::EFFECT_TYPE_REVIVAL_ALL:
      battling::Trace("effectType_ == EFFECT_TYPE_REVIVAL_ALL");
      if (!AllStaffsAreAlive()) return true;
      battling::Trace("全員生きてる");
      return false;
    default:
      return true;
  }
}

void DevelopForm::TakeHelp(HelperData& helper) {
  RefreshHelperList();  // this may have been the last call
  // Erasing first keeps a helper in the list once, at the place of the latest call. The list holds
  // plain pointers, so the helper's record must outlive it.
  std::erase(stepHelpers_, &helper);
  if (IsLostWithStep(helper.effectType_)) stepHelpers_.push_back(&helper);
  switch (helper.effectType_) {
    case HelperData::EFFECT_TYPE_FITS_UP:
    case HelperData::EFFECT_TYPE_IMPACT_UP:
    case HelperData::EFFECT_TYPE_USABILITY_UP:
    case HelperData::EFFECT_TYPE_SOCIAL_UP:
    case HelperData::EFFECT_TYPE_STABILITY_UP:
      // The difference is used as the parameter's index, so these five effect types must stay
      // consecutive and in the order of the parameters.
      return RaiseGameParam(*this, helper.effectType_ - HelperData::EFFECT_TYPE_FITS_UP, helper.effect_);
    case HelperData::EFFECT_TYPE_RECOVERY_ALL:
      return HealTeam(*this, helper);
    case HelperData::EFFECT_TYPE_AURA_ALL:
      return StartAllStaffsAura();
    case HelperData::EFFECT_TYPE_BOMB_A:
      return ThrowBomb(*this, helper.effect_, JobData::ATTRIBUTE_PROGRAMMER);
    case HelperData::EFFECT_TYPE_BOMB_B:
      return ThrowBomb(*this, helper.effect_, JobData::ATTRIBUTE_PLANNER);
    case HelperData::EFFECT_TYPE_BOMB_C:
      return ThrowBomb(*this, helper.effect_, JobData::ATTRIBUTE_NETWORK);
    case HelperData::EFFECT_TYPE_TREASURE_ITEM_GET:
      return DropBoxes(*this, Treasure::TYPE_ITEM);
    case HelperData::EFFECT_TYPE_TREASURE_MONEY_GET:
      return DropBoxes(*this, Treasure::TYPE_MONEY);
    case HelperData::EFFECT_TYPE_BUG_HALF:
      // The argument is the percentage of bugs that remains, not the part that goes; 10 leaves a
      // tenth.
      return MultiplyBugsNum(50);
    case HelperData::EFFECT_TYPE_BUG_ONE_TENTH:
      return MultiplyBugsNum(10);
    case HelperData::EFFECT_TYPE_ENEMY_HP_UP:
      return StrengthenEnemy(enemy_, DrawEffectValue(helper));
    case HelperData::EFFECT_TYPE_REVIVAL_ALL:
      return RevivalAllStaffs(DrawEffectValue(helper));
    // These last for the rest of the step.
    case HelperData::EFFECT_TYPE_TREASURE_GET:
      // The flag covers the boxes still to come, as DropBoxes hands it on; the call below deals
      // with those already lying there.
      helper.active_ = isGetTreasureDirectly_ = true;
      return MoveTreasuresToChest();
    case HelperData::EFFECT_TYPE_LIKE_AND_DISLIKE_UP:
      // Read by GetHelpedMatch for the damage and by GetCombinationSkillBonusRate for the
      // combination bonus.
      helper.active_ = isBetterCompatibility_ = true;
      return;
    case HelperData::EFFECT_TYPE_DAMAGE_REDUCTION:
      helper.active_ = true;
      return SetDamageReductionRate(HELPER_DAMAGE_REDUCTION);
  }
}
