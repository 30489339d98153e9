#pragma once

#include "game/data/tables/BaseData.h"

class IdeaData;

/// An attack of the development battle's opponents.
class EnemySkillData : public BaseData {
 public:
  static constexpr int RANGE_ONE = 0, RANGE_ALL = 1;
  static constexpr int STATE_EFFECT_NONE = 0, STATE_EFFECT_SLEEP = 1, STATE_EFFECT_AURA = 2;

  void Load(StringArrayStream& columns) override;

  bool HasTargetAttributes() const;
  int GetPower(const IdeaData* idea) const;

  Array<int> targets_;  // staff attributes; -1 none
  std::int8_t range_ = RANGE_ONE;
  Array<int> power_;  // at idea rank 1 and 5
  int stateEffect_ = 0, stateEffectRate_ = 0;
  int attackRate_ = 0;
  int group_ = 0;  // used by the ideas of this skill group
};
