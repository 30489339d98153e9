/*
 * Describes one skill as a table row: what type it is, when and on whom it works, and how strong
 * it is. The type selects the action, while the strengths lie in effects_ under a separate
 * numbering, so code such as Invoke has to pair the two itself.
 */
#pragma once

#include "game/data/tables/BaseData.h"

class Staff;

/// A staff member's skill.
class SkillData : public BaseData {
 public:
  static constexpr int TYPE_GAME_PARAM_BOOST = 0, TYPE_ATTACK_IDEA = 1, TYPE_DEVELOP_SPEED_UP = 2,
                       TYPE_RECOVERY_BOTH_SIDES_STAFF = 3, TYPE_STAFF_PARAM_BOOST = 4, TYPE_TREASURE_RANK_UP = 5,
                       TYPE_GUARD_BOTH_SIDES_STAFF = 6, TYPE_QUALITY_UP = 7, TYPE_POWER_UP_BOOST = 8,
                       TYPE_COMBI_BONUS_UP = 9, TYPE_MEETING_POINT_UP = 10, TYPE_DEBUG_BOOST = 11, TYPE_OVER_KILL = 12,
                       TYPE_AURA_CHARGE_UP = 13;
  // These positions don't follow the TYPE_* numbers: TYPE_ATTACK_IDEA is 1, but its damage is at
  // position 6.
  static constexpr int EFFECT_GAME_PARAM = 0, EFFECT_STAFF_PARAM = 1, EFFECT_TREASURE_RANK = 2,
                       EFFECT_DEVELOP_SPEED = 3, EFFECT_GUARD_VALUE = 4, EFFECT_RECOVERY = 5, EFFECT_ATTACK_DAMAGE = 6,
                       EFFECT_COMBI_BONUS = 7, EFFECT_MEETING_POINT = 8, EFFECT_DEBUG = 9, EFFECT_POWER_UP = 10,
                       EFFECT_PLAN_QUALITY = 11, EFFECT_AURA_CHARGE = 12;
  static constexpr int SCENE_DEVELOPING = 0, SCENE_MAIN = 1, SCENE_PLANNING = 2, SCENE_POWER_UP = 3;
  static constexpr int TARGET_SELF = 0, TARGET_TEAM = 1, TARGET_OTHER = 2;
  static constexpr int AURA_SPEED = 0, AURA_POWER = 1, AURA_GUARD = 2, AURA_END = 3;
  // Bits that can be combined: 3 means both passive and temporary. A new flag needs the next free
  // power of two.
  static constexpr int FLAG_PASSIVE = 1, FLAG_TEMP = 2, FLAG_DISPLAY_START_DEVELOP = 4;
  // Frames of the sprite that names a skill in the battle.
  static constexpr int STR_SEB_FRAME_PARAM_UP = 2, STR_SEB_FRAME_GUARD = 3, STR_SEB_FRAME_QUALITY_UP = 4,
                       STR_SEB_FRAME_OVER_KILL = 5, STR_SEB_FRAME_SPEED_UP = 6, STR_SEB_FRAME_DEBUG_UP = 7,
                       STR_SEB_FRAME_RECOVERY = 8, STR_SEB_FRAME_SPECIAL_AURA = 9;

  void Load(StringArrayStream& columns) override;

  bool IsPassive() const { return Check(FLAG_PASSIVE); }
  /// It works while the member's aura lasts.
  bool IsTemp() const { return Check(FLAG_TEMP); }
  /// The member uses it in the development battle.
  void Invoke(Staff& staff);

  int type_ = 0, scene_ = 0, target_ = 0, attribute_ = 0;
  // Each entry is a list of its own; Invoke uses the first value, so the entries it reads must not
  // be empty.
  Array<Array<int>> effects_;  // by EFFECT_*
  Array<int> auraRates_;       // by AURA_*
  std::string explain_;
};
