#include "game/play/develop/BattleRules.h"

#include <algorithm>
#include <cstdint>

#include "framework/runtime/math/Graph.h"
#include "game/data/GameWorld.h"
#include "game/data/tables/people/JobData.h"
#include "game/screens/toolkit/Lib.h"

namespace {

/// A sequel starts with this percentage of each parameter of its predecessor, for each quality rank of that parameter.
constexpr int INHERITED_PER_RANK = 5;

/// Members of each attribute.
constexpr std::array NICE_COMBINATION{0, 3, 5, 2, 2};
/// By ATTRIBUTE_BONUS_TYPE_.
constexpr std::array ATTRIBUTE_BONUS_RATES{100, 50, 105, 110};

/// Updates between two ticks of the time gauge, and what a tick takes.
constexpr int GAUGE_INTERVAL = 4, GAUGE_TICK = 1, GAUGE_TICK_DEBUG = 2;

constexpr int DAMAGE_PER_RANK_EXP = 10, HEAVY_HIT_GAIN_MAX = 300;
/// The parameters that a hit can raise, by job attribute.
const Array<Array<int>> ATTACK_BONUS_PARAM_TYPE_LIST{{0, 1, 2, 3, 4}, {0, 2, 4}, {0, 1, 4}, {0, 1, 3}, {0, 3, 4}};
/// A debugging hit gives inspiration so many times in 101, else a box. Each bug that it fixes may give a point.
constexpr int INSPIRATION_CHANCE = 96, INSPIRATION_PERCENT = 68;

/// The factor of a hit's chance to make bugs, by the member's compatibility with the idea.
constexpr std::array BUG_RATES{6, 1, 3};

// By the band of the idea's matching score
constexpr int MATCHING_BAND_WIDTH = 20, MATCHING_BANDS = 7;
constexpr std::array<int, MATCHING_BANDS> BUG_COMBI_RATES{160, 148, 136, 124, 112, 100, 88};
constexpr std::array<std::array<int, 2>, MATCHING_BANDS> IDEA_MATCHING_BONUS_RATES{
    {{10, 40}, {40, 60}, {50, 80}, {75, 100}, {90, 115}, {120, 150}, {240, 280}}};

/// Rank experience above `from` grows evenly to `to`, which it reaches `span` points later.
struct ExpTaper {
  int from, to, span;
};
/// By hardware; the later ones have none.
constexpr std::array<ExpTaper, 2> EXP_TAPERS{{{300, 1000, 5000}, {800, 3000, 7500}}};
constexpr int TIME_OUT_EXP_DIVISOR = 4;
/// A win with at most this time left gives one more box, so many times in 101.
constexpr int LAST_MINUTE = 10, LAST_MINUTE_BOX_CHANCE = 51;

}  // namespace

// The team

int BattleRules::GetInheritedParam(int previous) {
  return Develop::GetRankByParam(previous) * INHERITED_PER_RANK * previous / 100;
}

int BattleRules::GetAttributeBonus(const std::array<int, 5>& members) {
  if (members[JobData::ATTRIBUTE_PROGRAMMER] == 0) return ATTRIBUTE_BONUS_TYPE_NO_PROGRAMMER;
  if (members == NICE_COMBINATION) return ATTRIBUTE_BONUS_TYPE_NICE_COMBI;
  return std::ranges::min(members) > 0 ? ATTRIBUTE_BONUS_TYPE_ALL_ATTRIBUTE : ATTRIBUTE_BONUS_TYPE_NONE;
}

int BattleRules::GetAttributeBonusRate(int attributeBonus) { return ATTRIBUTE_BONUS_RATES.at(attributeBonus); }

int BattleRules::GetHelpedMatch(int match) { return match == MATCH_WEAK ? MATCH_EVEN : MATCH_STRONG; }

// Time

int BattleRules::GetTimeAfter(int update, int remainingTime, bool isDebug) {
  if (update % GAUGE_INTERVAL != 0) return remainingTime;
  return remainingTime - (isDebug ? GAUGE_TICK_DEBUG : GAUGE_TICK);
}

// A blow that hits

int BattleRules::GetHitExp(int damage, int enemyHp) { return std::clamp(damage / DAMAGE_PER_RANK_EXP, 0, enemyHp); }

int BattleRules::DrawHitGain(int damage) {
  const int divisor = GameWorld::Random(4, 10);
  const std::int64_t weight = damage / 20;
  return damage / divisor + static_cast<int>(std::min<std::int64_t>(weight * weight / 2, HEAVY_HIT_GAIN_MAX));
}

int BattleRules::DrawHitParam(int attribute) {
  const Array<int>& types = ATTACK_BONUS_PARAM_TYPE_LIST[attribute];
  return types[GameWorld::Random(types.Length())];
}

int BattleRules::GetParamGain(int gain, int attribute, int paramType, int skillBoost) {
  const int share = gain * ATTACK_BONUS_PARAM_RATIO_LIST.at(attribute).at(paramType) / 100;
  return std::max(share * skillBoost / 100, 1);
}

int BattleRules::DrawInspiration(int damage) {
  if (GameWorld::Random(101) >= INSPIRATION_CHANCE) return 0;
  int points = 0;
  for (int tries = 0; tries < damage; ++tries) points += Lib::Random(100) < INSPIRATION_PERCENT;
  return std::max(points, 1);
}

// Bugs

/// Slow members and those whom the idea doesn't suit slip more often.
int BattleRules::GetBugChance(int jobSpeed, int match) {
  return Graph::Easing(9, 4, 100, jobSpeed, 0) * BUG_RATES.at(match);
}

int BattleRules::DrawBugs(int ideaRank, int matchingScore, bool isSpecialDevelop) {
  const int luck = GameWorld::Random(-3, 2);
  const int bugs = std::max(luck + ideaRank * BUG_COMBI_RATES[GetMatchingBand(matchingScore)] / 100, 1);
  return isSpecialDevelop ? 2 * bugs : bugs;
}

// The enemy's shot

int BattleRules::GetShotDamage(int power, int reductionRate) { return (100 - reductionRate) * power / 100; }

int BattleRules::GetDamageInAura(int damage, int guardRate) { return std::max((100 - guardRate) * damage / 100, 0); }

int BattleRules::GetDamageBehindGuard(int damage, int guardRate) {
  return std::max(damage - damage * guardRate / 100, 0);
}

// The end of a step

int BattleRules::GetClearBonus(int bonus, int remainingTime) { return bonus * (remainingTime + 100) / 100; }

Array<int> BattleRules::SplitParamStock(int stock) {
  Array<int> pieces;
  for (int piece = 1; stock > 0; stock /= 10, piece *= 10) pieces.insert(pieces.begin(), stock % 10, piece);
  return pieces;
}

int BattleRules::GetTaperedExp(int exp, int hardwareId) {
  if (!Lib::CheckLength(EXP_TAPERS, hardwareId)) return exp;
  const auto [from, to, span] = EXP_TAPERS[hardwareId];
  return exp < from ? exp : Graph::Easing(from, to, span, exp - from, 0);
}

int BattleRules::GetTimeOutExp(int exp, int paid) { return paid + (exp - paid) / TIME_OUT_EXP_DIVISOR; }

int BattleRules::DrawLastMinuteBoxes(int remainingTime) {
  return remainingTime <= LAST_MINUTE && GameWorld::Random(101) < LAST_MINUTE_BOX_CHANCE ? 1 : 0;
}

// The choice of an idea

int BattleRules::GetNewCombinationExp(int ideaRank) { return ideaRank * ideaRank * 5 + 2; }

int BattleRules::GetMatchingBand(int matchingScore) {
  return std::clamp(matchingScore / MATCHING_BAND_WIDTH, 0, MATCHING_BANDS - 1);
}

int BattleRules::DrawCombinationRate(int matchingBand, int stability) {
  const auto [low, high] = IDEA_MATCHING_BONUS_RATES.at(matchingBand);
  const int draws = stability + 1;
  int sum = 0;
  for (int draw = 0; draw < draws; ++draw) sum += GameWorld::Random(low, high);
  return draws < 1 ? 0 : sum / draws;
}

int BattleRules::GetCombinationBonus(int bonus, int skillRate, int qualityRate) {
  return std::max(qualityRate * (skillRate * bonus / 100) / 100, 0);
}
