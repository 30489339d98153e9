/*
 * Works out the numbers of a fight for one member: how fast it charges, how hard it throws, what a
 * hit costs it and what its aura adds. DecidePower stores the strength of the next throw in
 * power_, and Attack or ShootBug later hands the member to the battlefield. A hit goes through
 * OnAttacked, which lowers hp_, feeds the aura gauge and switches to the damage state. StartAura
 * and EndAura set the aura's time and type, which the speed and power formulas read through
 * HasAura. The factors are integer percents applied one after another, so changing the order of
 * the divisions changes the results.
 */
#include <algorithm>

#include "game/data/tables/company/ManagementData.h"
#include "game/data/tables/games/EnemySkillData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/model/company/Surroundings.h"
#include "game/model/projects/Battlefield.h"
#include "game/model/staff/StaffSupport.h"
#include "resources/ResHuman.h"
#include "resources/ResSound.h"

namespace {

using staffing::Phrase;

constexpr int HIT_PHRASES[]{Phrase::UGE, Phrase::ITETE, Phrase::OUCH, Phrase::GESSORI};
constexpr int AURA_PHRASES[]{Phrase::OMAKASEARE, Phrase::AURA_HATSUDOU};
constexpr int HIT_PHRASE_CHANCE = 31, AURA_PHRASE_CHANCE = 51;  // in 101
constexpr std::array THROW_SOUNDS{RESSOUND_SND_SE_THROW_SHORT_A, RESSOUND_SND_SE_THROW_SHORT_B,
                                  RESSOUND_SND_SE_THROW_SHORT_C};

// UpdateCharge counts both down, so ticks spent striking or reeling from a hit don't use them up.
constexpr int AURA_TICKS = 140, STUN_TICKS = 50;
constexpr int AURA_POWER_FACTOR = 3, BUG_SPEED_FACTOR = 3;
/// The aura gauge gains this for each percent of hit points lost, and of that the usual percentage without a skill.
constexpr int AURA_PER_DAMAGE = 4, USUAL_AURA_CHARGE = 80;
constexpr int DEBUG_POWER_MAX = 5;
/// Percent, by job group.
constexpr std::array DEBUG_APTITUDES{100, 150, 100, 50, 150};

constexpr int HIT_SPRITE_FRAME = 3;

bool HasAura(const Staff& staff, int type) { return staff.IsAura() && staff.auraType_ == type; }

/// With the company's upgrade and the member's own rate for that SkillData::AURA_.
int StrengthenByAura(const Staff& staff, int value, int rate) {
  // The company's percent comes first and the skill's rate second, each rounded down: 30 at 120 %
  // is 36, and a rate of 150 makes that 54. Without a skill the 36 stands.
  const SkillData* skill = staff.GetSkill();
  value = value * ManagementData::GetEffectPercent(ManagementData::EFFECT_TYPE_AURA_EFFECT_UP) / 100;
  return skill ? skill->auraRates_[rate] * value / 100 : value;
}

/// Percent: the best boost of that parameter from the member's own skill or a neighbour's.
int ParamBoost(const Staff& staff, int type) {
  // Boosts don't add up: 120 from one neighbour and 150 from the other give 150. Starting at 100
  // means that no skill can lower a parameter.
  int boost = 100;
  for (int position = staff.developStaffId_ - 1; position <= staff.developStaffId_ + 1; ++position) {
    const Ref<Staff> member = Battlefield::Get().GetStaffAt(position);
    if (!member || !staffing::HasSkill(*member, SkillData::TYPE_STAFF_PARAM_BOOST)) continue;
    const SkillData* skill = member->GetSkill();
    // A passive skill counts at all times, any other only while its owner's aura is running.
    if (skill->IsPassive() || member->IsAura()) {
      boost = std::max(boost, skill->effects_[SkillData::EFFECT_STAFF_PARAM][type]);
    }
  }
  return boost;
}

int RollDebugPower(const Staff& staff) {
  // A draw of 3 with an effect of 150 gives 4, and an aptitude of 50 halves it to 2. A draw of 1
  // at 100 and 50 would round down to 0, so the result is held at 1 or more.
  const int drawn = GameWorld::Random(1, DEBUG_POWER_MAX);
  const int power = staffing::SkillEffect(staff, SkillData::TYPE_DEBUG_BOOST, SkillData::EFFECT_DEBUG) * drawn / 100;
  return std::max(power * DEBUG_APTITUDES.at(staff.GetAttribute()) / 100, 1);
}

int RollAttackPower(const Staff& staff) {
  const auto& weights = staffing::ATTACK_POWER_PARAM_RATIO_TABLE.at(staff.GetAttribute());
  int weighted = 0;
  // The loop stops before PARAM_HP, so hit points don't add to the power.
  for (int type = 0; type < Staff::PARAM_HP; ++type) {
    weighted += weights[type] * (staff.GetParam(type) * ParamBoost(staff, type) / 100) / 100;
  }
  // Dividing by 500 turns the weighted sum into an average: parameters of 50 throughout sum to
  // 250, and a combination ratio of 100 gives 50. Luck then spreads that from 40 to 60.
  const int usual = weighted * Battlefield::Get().GetAttributeCombiBonusRatio() / 500;  // the weights add up to 500 %
  const int luck = GameWorld::Random(80, 120);
  const int power = std::max(usual * luck / 100, 1);
  if (!HasAura(staff, Staff::AURA_TYPE_POWER_UP)) return power;
  return StrengthenByAura(staff, power * AURA_POWER_FACTOR, SkillData::AURA_POWER);
}

void Throw(Staff& staff, bool isBug) {
  Battlefield::Get().OnStaffThrow(staff, isBug);
  // Zero starts the flash that AdvanceAttackFlash counts on from here.
  staff.attack_frame_frame_ = 0;
  const int sound = GameWorld::Random(THROW_SOUNDS.size());
  surroundings::PlaySe(THROW_SOUNDS.at(sound));
}

}  // namespace

int Staff::GetSpeed() const {
  const int jobSpeed = GetJobSpeed();
  // A job speed of 50 gives 10, and 100 gives 15. With the speed aura the 15 is doubled by 100 / 2
  // + 150 = 200 %, before the aura's own strengthening.
  int speed = (jobSpeed * 10 - 500) / 100 + 10;
  if (HasAura(*this, AURA_TYPE_SPEED_UP)) {
    speed = StrengthenByAura(*this, speed * (jobSpeed / 2 + 150) / 100, SkillData::AURA_SPEED);
  }
  if (isProduceBug_) speed *= BUG_SPEED_FACTOR;
  speed = speed * ManagementData::GetEffectPercent(ManagementData::EFFECT_TYPE_DEVELOP_SPEED_UP) / 100;
  return speed * staffing::SkillEffect(*this, SkillData::TYPE_DEVELOP_SPEED_UP, SkillData::EFFECT_DEVELOP_SPEED) / 100;
}

void Staff::DecidePower() {
  // isProduceBug_ has to be settled before this call. StartAura doesn't roll again, so a power
  // aura that begins during a charge leaves the stored power_ as it is.
  if (isProduceBug_) {
    power_ = Battlefield::Get().DecideBugsNum();
  } else {
    power_ = Battlefield::Get().IsDebug() ? RollDebugPower(*this) : RollAttackPower(*this);
  }
}

void Staff::Attack() { Throw(*this, false); }

void Staff::ShootBug() { Throw(*this, true); }

void Staff::OnAttacked(int power) {
  // Restarting frame2_ gives each hit the full length of the damage state, even when the member is
  // still reeling from the last one.
  frame2_ = damagedFrame_ = 0;
  const int defence = ManagementData::GetEffectPercent(ManagementData::EFFECT_TYPE_DEFENCE_UP);
  // A defence of 100 lets the whole power through, and 120 lets through 80 %.
  hp_ = std::max(hp_ - power * (200 - defence) / 100, 0);

  // At least 1, so that a maximum below 100 doesn't divide by zero. With a maximum of 500, one
  // percent is 5, so a power of 60 counts as 12 percent and offers the gauge 4 * 12 = 48 at an
  // aura rate of 100. The power is taken before defence.
  const int onePercent = std::max(GetParam(PARAM_HP) / 100, 1);
  const int auraRate = ManagementData::GetEffectPercent(ManagementData::EFFECT_TYPE_AURA_RATE_UP);
  AddAuraGauge(AURA_PER_DAMAGE * auraRate * (power / onePercent) / 100);

  staffing::StartSprite(*this, RESHUMAN_SEB_WOW_TORNADE, HIT_SPRITE_FRAME, 0);
  developState_ = DEVELOP_STATE_DAMAGE;
  if (staffing::Chance(HIT_PHRASE_CHANCE)) AddFukidashi_(HIT_PHRASES);
}

void Staff::OnSpecialAttacked(const EnemySkillData* enemySkillData) {
  // The effects are bits, so one attack can bring both sleep and an aura, and a single roll
  // decides for the two together.
  const int effect = enemySkillData->stateEffect_;
  if (effect == EnemySkillData::STATE_EFFECT_NONE) return;
  // The roll is in 101, so the added 1 makes a rate of 100 certain.
  if (!staffing::Chance(enemySkillData->stateEffectRate_ + 1)) return;

  if (effect & EnemySkillData::STATE_EFFECT_SLEEP) {
    // The flag leaves developState_ alone. It makes UpdateCharge count bodyStateTime_ down instead
    // of charging, until RecoverBodyState clears it.
    BitOn(FLAG_SLEEPING);
    bodyStateTime_ = STUN_TICKS;
    staffing::StartSprite(*this, RESHUMAN_SEB_WAIT_UP, 0, 1);
  }
  if (effect & EnemySkillData::STATE_EFFECT_AURA) StartAura();
}

void Staff::RecoverBodyState() {
  bodyStateTime_ = 0;
  BitOff(FLAG_SLEEPING);
  staffing::StartSprite(*this, RESHUMAN_SEB_TYPING_UP, sebFrame_, std::max(GetSpeed(), 1));
}

void Staff::AddAuraGauge(int value) {
  const int rate =
      staffing::SkillEffect(*this, SkillData::TYPE_AURA_CHARGE_UP, SkillData::EFFECT_AURA_CHARGE, USUAL_AURA_CHARGE);
  // A gain of 50 at the usual 80 percent adds 40. The clamp keeps the gauge in range for negative
  // values too.
  auraGauge_ = std::clamp(auraGauge_ + value * rate / 100, 0, AURA_GAUGE_MAX);
}

void Staff::StartAura(bool useGauge) {
  auraTime_ = AURA_TICKS;
  auraType_ = GameWorld::Random(AURA_TYPE_END);
  // EndAura halves this again, so the two have to stay in step.
  if (auraType_ == AURA_TYPE_SPEED_UP) sebFrameInterval_ *= 2;
  if (staffing::Chance(AURA_PHRASE_CHANCE)) AddFukidashi_(AURA_PHRASES);
  if (useGauge) auraGauge_ = 0;
}

void Staff::EndAura() {
  // UpdateCharge calls this on every waking tick with auraTime_ at 1 or less, so the halving must
  // depend on HasAura, which is asked before auraTime_ is cleared.
  if (HasAura(*this, AURA_TYPE_SPEED_UP)) sebFrameInterval_ /= 2;
  auraTime_ = 0;
}
