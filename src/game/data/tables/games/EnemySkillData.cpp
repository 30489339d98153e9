/*
 * Loads an opponent's attack and answers for its targets and power, the latter scaled by the rank
 * of an idea.
 */
#include "game/data/tables/games/EnemySkillData.h"

#include <algorithm>

#include "game/data/tables/StringArrayStream.h"
#include "game/data/tables/games/IdeaData.h"

namespace {

constexpr int POWER_EDGING = -70;

}  // namespace

void EnemySkillData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, targets_, range_, power_, stateEffect_, stateEffectRate_, attackRate_, group_);
}

bool EnemySkillData::HasTargetAttributes() const {
  // False for an empty list as well as for one filled with -1.
  return std::ranges::any_of(targets_, [](int attribute) { return attribute != -1; });
}

int EnemySkillData::GetPower(const IdeaData* idea) const {
  // The idea must not be null, as its rank picks the point between the two powers.
  return idea->GetEasingValue(power_[0], power_[1], POWER_EDGING);
}
