/*
 * Loads a skill and carries out the two types that act on the battlefield when invoked, recovery
 * and attack. Passive skills and the other types return without effect.
 */
#include "game/data/tables/people/SkillData.h"

#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/data/tables/people/JobData.h"
#include "game/model/projects/Battlefield.h"
#include "game/model/staff/Staff.h"

void SkillData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, type_, scene_, target_, attribute_, effects_, auraRates_, flag_, explain_);
}

void SkillData::Invoke(Staff& staff) {
  if (IsPassive()) return;
  if (type_ == TYPE_RECOVERY_BOTH_SIDES_STAFF) {
    Battlefield::Get().RecoveryHpStaffAndBothSides(staff, effects_[EFFECT_RECOVERY][0]);
  } else if (type_ == TYPE_ATTACK_IDEA) {
    // The attack takes its attribute from the member's current job, not from the skill's own
    // attribute_.
    const int attribute = rows::Tables().jobData_[staff.jobId_]->jobGroup_;
    Battlefield::Get().BombAttack(effects_[EFFECT_ATTACK_DAMAGE][0], attribute, staff.id_);
  }
}
