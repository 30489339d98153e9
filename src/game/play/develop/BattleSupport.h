#pragma once

#include "game/data/World.h"
#include "game/data/tables/people/SkillData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"

/// What the sources of the battle screen share.
namespace battling {

using world::Company;
using world::Tables;
using world::Trace;

/// The title that is being made.
inline Proposal& Project() { return *AppData::GetInstance()->proposal_; }
inline IdeaData* Genre() { return Project().GetGenre(); }
inline int TitlesMade() { return AppData::GetInstance()->save_->ints[AppData::SAVEI_GAMES_NUM]; }

/// The member's skill when it is of this type, else null.
inline const SkillData* SkillOfType(const Staff& staff, int type) {
  const SkillData* skill = staff.GetSkill();
  return skill && skill->type_ == type ? skill : nullptr;
}

/// A full gauge fires such a skill; any other member gets an aura.
inline bool HasActiveSkill(const Staff& staff) {
  const SkillData* skill = staff.GetSkill();
  return skill && !skill->IsPassive() && !skill->IsTemp();
}

inline bool CanSpendAura(const Staff& staff) {
  return staff.GetHp() > 0 && !staff.Check(Staff::FLAG_SLEEPING) && staff.IsAuraGaugeMax();
}

}  // namespace battling
