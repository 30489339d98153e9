#include <algorithm>

#include "framework/resources/ResourceManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/BattleSupport.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResCom.h"
#include "resources/ResDevelop.h"
#include "resources/ResEffect.h"

// What a blow or a shot is worth when it arrives, and how that is shown.

namespace {

int DamageDigitsOf(int match) {
  if (match == DevelopForm::MATCH_WEAK) return RESCOM_SEB_DAMAGE_NUM_WEAK;
  return match == DevelopForm::MATCH_STRONG ? RESCOM_SEB_DAMAGE_NUM_STRONG : RESCOM_SEB_DAMAGE_NUM;
}

}  // namespace

int DevelopForm::GetMatch(const Staff& staff) const {
  if (IsDebug() || !enemy_.currentIdea_) return MATCH_EVEN;
  return enemy_.currentIdea_->GetAttributeCompatibility(staff.GetAttribute());
}

int DevelopForm::GetHelpedMatch(const Staff& staff) const {
  const int match = GetMatch(staff);
  if (!isBetterCompatibility_) return match;
  return match == MATCH_WEAK ? MATCH_EVEN : MATCH_STRONG;
}

void DevelopForm::OnBlowArrived(int staffId, int power) {
  const Ref<Staff> staff = GetStaff(staffId);
  if (!staff) return;

  int damage = enemy_.GetDamage(power, GetHelpedMatch(*staff));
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
  OnStaffAttackHit(staffId, damage, 0, damage < 1 ? 0 : DamageDigitsOf(GetMatch(*staff)));
}

void DevelopForm::OnShotArrived(int staffId, int enemySkillDataId, int power) {
  const Ref<Staff> staff = GetStaff(staffId);
  if (!staff) return;

  int damage = (100 - damageReductionRate_) * power / 100;
  const SkillData* const skill = staff->GetSkill();
  if (skill && staff->IsAura() && staff->auraType_ == Staff::AURA_TYPE_NO_DAMAGE) {
    damage = std::max((100 - skill->auraRates_[SkillData::AURA_GUARD]) * damage / 100, 0);
  }
  const int x = GetTargetStaffX(*staff), feetY = GetStaffDrawY(staff->developStaffId_) + 33;
  AddEffect(battle_effects::BoardAnimation{x, feetY, RESDEVELOP_SEB_HIT_STAFF});
  damage = TryGuard(*staff, damage);

  if (damage < 1) {
    AddEffect(battle_effects::FireFlower{x, feetY, RESEFFECT_SEB_MISS});
  } else {
    const int digits = AppData::GetFig(damage);
    const int width = digits * Lib::GetSpriteWidth(apdat_->resCom_->seb[RESCOM_SEB_NUM_YELLOW_2], 0, 0);
    AddEffect(battle_effects::HoppingDigit{x + 1 - width / 2, feetY - 3, RESCOM_SEB_NUM4_RED, damage, digits});
  }
  OnEnemyAttackHit(staffId, enemySkillDataId, damage);
}

int DevelopForm::TryGuard(const Staff& target, int damage) {
  for (const int side : {-1, 0, 1}) {
    const Ref<Staff> guard = GetStaffAt(target.developStaffId_ + side);
    if (!guard || !guard->IsAlive()) continue;
    const SkillData* const skill = battling::SkillOfType(*guard, SkillData::TYPE_GUARD_BOTH_SIDES_STAFF);
    if (!skill) continue;
    const int roll = Lib::Random(100);
    if (roll >= SkillData::GUARD_SUCCESS_RATE) continue;

    AddToast(*guard, STR_SEB_FRAME_GUARD);
    return std::max(damage - damage * skill->effects_[SkillData::EFFECT_GUARD_VALUE][0] / 100, 0);
  }
  return damage;
}
