#pragma once

#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/data/AppData.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"

/// What the sources of the battle's rules share.
namespace battling {

inline DataManager& Tables() { return *DataManager::GetInstance(); }
inline Player& Company() { return *AppData::GetInstance()->player_; }
/// The title that is being made.
inline Proposal& Project() { return *AppData::GetInstance()->proposal_; }
inline IdeaData* Genre() { return Project().GetIdea(IdeaData::TYPE_GENRE); }
inline int TitlesMade() { return AppData::GetInstance()->save_->ints[AppData::SAVEI_GAMES_NUM]; }

/// The member's skill when it is of this type, else null.
inline const SkillData* SkillOfType(const Staff& staff, int type) {
  const SkillData* skill = staff.GetSkill();
  return skill && skill->type_ == type ? skill : nullptr;
}

/// A full gauge fires such a skill; any other member gets an aura.
inline bool HasActiveSkill(const Staff& staff) { return staff.GetSkill() && !staff.GetSkill()->IsPassive(); }

inline bool CanSpendAura(const Staff& staff) {
  return staff.GetHp() > 0 && !staff.Check(Staff::FLAG_SLEEPING) && staff.IsAuraGaugeMax();
}

/// A line of the debug log, made of texts and numbers.
template <class... Parts>
void Trace(const Parts&... parts) {
  if (Config::PRINT) Log::Info(StringUtil::Join("", parts...));
}

/// Starts an event that only explains something: its failure is logged and the battle goes on.
void StartHint(int eventId);

}  // namespace battling
