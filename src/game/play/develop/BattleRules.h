#pragma once

#include <array>

#include "base/Array.h"
#include "game/play/develop/BattleConstants.h"

/// What blows, bugs, ideas and time are worth in the development battle: numbers in, numbers out. What begins with Draw
/// uses random ones. Rates, chances and boosts are percentages; an `attribute` is a member's job, a `match` a MATCH_*.
class BattleRules : public BattleConstants {
 public:
  // The team
  /// What a sequel takes over of its predecessor's parameter.
  static int GetInheritedParam(int previous);
  /// An ATTRIBUTE_BONUS_TYPE_*, by the number of members of each attribute.
  static int GetAttributeBonus(const std::array<int, 5>& members);
  /// Of every member's power.
  static int GetAttributeBonusRate(int attributeBonus);
  /// With the helper who improves it.
  static int GetHelpedMatch(int match);

  // Time
  /// What the gauge shows after that update of the fight; below 0 the time is up.
  static int GetTimeAfter(int update, int remainingTime, bool isDebug);

  // A blow that hits
  /// The rank experience; `enemyHp` is that before the hit.
  static int GetHitExp(int damage, int enemyHp);
  /// The gain for a parameter of the title, often 0 for a weak hit.
  static int DrawHitGain(int damage);
  /// The parameter that gets it.
  static int DrawHitParam(int attribute);
  /// What of the gain arrives there.
  static int GetParamGain(int gain, int attribute, int paramType, int skillBoost);
  /// The inspiration points of a hit on the bugs; 0 when it brings a treasure box instead.
  static int DrawInspiration(int damage);

  // Bugs
  /// That a hit makes some.
  static int GetBugChance(int jobSpeed, int match);
  static int DrawBugs(int ideaRank, int matchingScore, bool isSpecialDevelop);

  // The enemy's shot
  static int GetShotDamage(int power, int reductionRate);
  static int GetDamageInAura(int damage, int guardRate);
  static int GetDamageBehindGuard(int damage, int guardRate);

  // The end of a step
  /// An idea's bonus for its defeat: the more time is left, the higher.
  static int GetClearBonus(int bonus, int remainingTime);
  /// Into powers of ten, the highest first: 21 is 10, 10, 1.
  static Array<int> SplitParamStock(int stock);
  /// Much rank experience counts less on the first hardware.
  static int GetTaperedExp(int exp, int hardwareId);
  /// What stays of it when the time runs out; `paid` is the part that the company has already.
  static int GetTimeOutExp(int exp, int paid);
  /// The boxes that a win in the last minute adds.
  static int DrawLastMinuteBoxes(int remainingTime);

  // The choice of an idea
  /// The rank experience of a combination that is new.
  static int GetNewCombinationExp(int ideaRank);
  /// 0 to 6.
  static int GetMatchingBand(int matchingScore);
  /// Of the idea's own bonus. The more stable, the nearer to the middle of the band's range.
  static int DrawCombinationRate(int matchingBand, int stability);
  static int GetCombinationBonus(int bonus, int skillRate, int qualityRate);
};
