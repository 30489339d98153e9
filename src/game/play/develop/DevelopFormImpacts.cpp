/*
 * Turns throws and shots into flying effects and works out the damage when they land. The starting
 * methods store the power and the ids in the effect, and the arrival methods take the same values
 * and look the member up again by id, since the battle goes on during the flight. On arrival the
 * damage passes through matches, reductions, auras and guards, the picture of the hit or miss is
 * added, and the final number goes to OnStaffAttackHit or OnEnemyAttackHit, which change the
 * battle's state.
 */
#include <algorithm>

#include "framework/resources/ResourceManager.h"
#include "game/data/tables/people/SkillData.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/BattleRules.h"
#include "game/play/develop/BattleSupport.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResCom.h"
#include "resources/ResDevelop.h"
#include "resources/ResEffect.h"

// Blows and shots set out, and what they are worth when they arrive.

namespace {

// Chooses the digits by how the member's attribute meets the enemy, so the player can read the
// match from the number.
int DamageDigitsOf(int match) {
  if (match == DevelopForm::MATCH_WEAK) return RESCOM_SEB_DAMAGE_NUM_WEAK;
  return match == DevelopForm::MATCH_STRONG ? RESCOM_SEB_DAMAGE_NUM_STRONG : RESCOM_SEB_DAMAGE_NUM;
}

}  // namespace

// Setting out

void DevelopForm::OnStaffThrow(const Staff& staff, bool isBug) {
  const Vector2D from(GetStaffDrawX(staff.developStaffId_) + 20, GetStaffDrawY(staff.developStaffId_) + 6);
  const Vector2D to(GetEnemyCenterX(), GetEnemyCenterY());
  // A thrown bug travels as an icon under STAFF_ID_BUG with the member's power as its value, like
  // the bugs that HitIdea sends out. A normal throw keeps the member's own id, which OnBlowArrived
  // needs.
  if (isBug) {
    ShootParamIcon(from.x, from.y, RESDEVELOP_SEB_BUG, /*paramType=*/0, STAFF_ID_BUG, to.x, to.y, /*speed=*/-2,
                   /*scale=*/0, /*clearBonus=*/0, staff.power_, /*attribute=*/0);
  } else {
    AddEffect(battle_effects::Attack{.flight = {from, to}, .power = staff.power_, .staffId = staff.id_});
  }
  const int digits = AppData::GetFig(staff.power_), x = from.x - (digits == 1 ? 1 : 4);
  AddEffect(battle_effects::HoppingDigit{x, from.y, RESCOM_SEB_NUM01, staff.power_, digits});
}

// The power is fixed when the shot leaves. Reductions, auras and guards count as they stand when
// it arrives.
void DevelopForm::OnEnemyShot(const Staff& target, int enemySkillDataId, int power) {
  const Vector2D from(GetEnemyCenterX(), GetEnemyCenterY()), to(GetTargetStaffX(target), GetTargetStaffY(target));
  AddEffect(battle_effects::Attack{
      .flight = {from, to}, .power = power, .staffId = target.id_, .isEnemys = true, .skillId = enemySkillDataId});
}

void DevelopForm::OnEnemyBurst() {
  const int x = GetEnemyCenterX() + AppData::Random(-15, 15);
  const int y = GetEnemyCenterY() + AppData::Random(-25, 25);
  const int variant = Lib::Random(2);
  // Both effects share one random point, so that the flash and the wave belong together.
  AddEffect(battle_effects::ShockWave{x, y, variant});
  AddEffect(battle_effects::FireFlower{x, y, RESEFFECT_SEB_FIRE});
}

// Arriving

int DevelopForm::GetMatch(const Staff& staff) const { return IsDebug() ? MATCH_EVEN : enemy_.GetCompatibility(staff); }

// The damage is worked out from this match, while the look of the digits follows the plain one
// from GetMatch.
int DevelopForm::GetHelpedMatch(const Staff& staff) const {
  const int match = GetMatch(staff);
  return isBetterCompatibility_ ? BattleRules::GetHelpedMatch(match) : match;
}

void DevelopForm::OnBlowArrived(int staffId, int power) {
  const Ref<Staff> staff = GetStaff(staffId);
  // A blow whose member can no longer be found ends here without any effect.
  if (!staff) return;

  int damage = enemy_.GetDamage(power, GetHelpedMatch(*staff));
  // Several blows can be in the air when the enemy falls. The late ones count as misses, unless
  // the member has the over-kill skill.
  if (enemy_.GetHp() < 1) {
    if (battling::SkillOfType(*staff, SkillData::TYPE_OVER_KILL)) {
      AddToast(*staff, STR_SEB_FRAME_OVER_KILL);
    } else {
      damage = 0;
    }
  }
  const int y = GetEnemyCenterY();
  AddEffect(battle_effects::BoardAnimation{GetEnemyX(), y, RESDEVELOP_SEB_HIT_ENEMY});
  if (damage < 1) AddEffect(battle_effects::FireFlower{GetEnemyCenterX(), y, RESEFFECT_SEB_MISS});
  // A miss is reported too, with 0 damage and 0 for the digits.
  OnStaffAttackHit(staffId, damage, 0, damage < 1 ? 0 : DamageDigitsOf(GetMatch(*staff)));
}

void DevelopForm::OnShotArrived(int staffId, int enemySkillDataId, int power) {
  const Ref<Staff> staff = GetStaff(staffId);
  if (!staff) return;

  int damage = BattleRules::GetShotDamage(power, damageReductionRate_);
  const SkillData* const skill = staff->GetSkill();
  // The skill must exist, because the aura's guard rate is read from it.
  if (skill && staff->IsAura() && staff->auraType_ == Staff::AURA_TYPE_NO_DAMAGE) {
    damage = BattleRules::GetDamageInAura(damage, skill->auraRates_[SkillData::AURA_GUARD]);
  }
  const int x = GetTargetStaffX(*staff), feetY = GetStaffDrawY(staff->developStaffId_) + 33;
  AddEffect(battle_effects::BoardAnimation{x, feetY, RESDEVELOP_SEB_HIT_STAFF});
  // The order matters: first the reduction for the whole step, then the member's aura, and only
  // then a guard, who works on what is left.
  damage = TryGuard(*staff, damage);

  if (damage < 1) {
    AddEffect(battle_effects::FireFlower{x, feetY, RESEFFECT_SEB_MISS});
  } else {
    const int digits = AppData::GetFig(damage);
    // The width of the whole number, used to centre it on the member.
    const int width = digits * Lib::GetSpriteWidth(apdat_->resCom_->seb[RESCOM_SEB_NUM_YELLOW_2], 0, 0);
    AddEffect(battle_effects::HoppingDigit{x + 1 - width / 2, feetY - 3, RESCOM_SEB_NUM4_RED, damage, digits});
  }
  // Also called when the damage is 0, because the shot's special effect on the member does not
  // depend on the damage.
  OnEnemyAttackHit(staffId, enemySkillDataId, damage);
}

// Asks the left neighbour, the target and the right neighbour in turn, skipping empty seats and
// fallen members. Each one with the skill gets a roll of 30 percent and the first success ends the
// search, so guards never add up. With two such members the chance is 1 - 0.7 * 0.7, or 51
// percent.
int DevelopForm::TryGuard(const Staff& target, int damage) {
  constexpr int GUARD_SUCCESS_RATE = 30;
  for (const int side : {-1, 0, 1}) {
    const Ref<Staff> guard = GetStaffAt(target.developStaffId_ + side);
    if (!guard || !guard->IsAlive()) continue;
    const SkillData* const skill = battling::SkillOfType(*guard, SkillData::TYPE_GUARD_BOTH_SIDES_STAFF);
    if (!skill) continue;
    const int roll = Lib::Random(100);
    if (roll >= GUARD_SUCCESS_RATE) continue;

    AddToast(*guard, STR_SEB_FRAME_GUARD);
    return BattleRules::GetDamageBehindGuard(damage, skill->effects_[SkillData::EFFECT_GUARD_VALUE][0]);
  }
  return damage;
}
