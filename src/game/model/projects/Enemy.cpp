/*
 * Runs the opponent of one battle step as a state machine, from its entrance through waiting,
 * attacks and damage to its explosion or departure. ReadyToNextStep picks the idea, the hit points
 * and a schedule of attacks. Update then fires the attack that is due and advances the state,
 * while hits arrive through OnAttacked. Effects on the team and the screen go out through the
 * Battlefield, so SetDevelopForm has to come before these calls.
 */
#include "game/model/projects/Enemy.h"

#include <algorithm>

#include "base/Numbers.h"
#include "framework/runtime/math/FastMath.h"
#include "game/data/World.h"
#include "game/data/tables/games/EnemySkillData.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Surroundings.h"
#include "game/model/projects/Battlefield.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/screens/Counter.h"
#include "resources/ResSound.h"

namespace {

constexpr int ENEMY_HP_MAX = 999999;
// Percent that HP and power gain
constexpr int STRENGTH_PER_GRADE = 50, STRENGTH_PER_SEQUEL = 10, SPECIAL_STRENGTH = 180;
/// A platform adds one HP for so many users, from that many HP on.
constexpr int USERS_PER_HP = 12000, LEAST_USERS_HP = 20;

/// The value of the time gauge around which the last attack comes.
constexpr int LAST_ATTACK_TIMING = 10;
constexpr int SKILL_PASSES = 10;
/// An attack on all is considered so many times in 101.
constexpr int ALL_ATTACK_CHANCE = 51;

constexpr int ENEMY_ATTACK_FRAMES = 10, ENEMY_DAMAGE_FRAMES = 12, EXPLOSION_FADE = 4;
constexpr int MASCOT_JUMP_SPEED = -12;

const Proposal& ProjectOfBattle() { return *world::World().proposal_; }

int SequelCount(const Proposal& project) { return project.IsSeries() ? project.lastGame_->seriesCount_ : 0; }

// 50 percent more for each grade: at grade 2, 100 becomes 200.
int StrengthByGrade(const Proposal& project, int value) {
  return value * (project.grade_ * STRENGTH_PER_GRADE + 100) / 100;
}

// The sequel bonus grows with the square of the count. For a special development with a count of
// 3, 100 becomes 180 and then 342, as 3 * 3 * 10 + 100 is 190 percent.
int StrengthByKind(const Proposal& project, int value) {
  if (project.Check(Proposal::FLAG_SPECIAL_DEVELOP)) value = value * SPECIAL_STRENGTH / 100;
  const int sequels = SequelCount(project);
  return value * (sequels * sequels * STRENGTH_PER_SEQUEL + 100) / 100;
}

int OpponentHp(const IdeaData& idea) {
  const Proposal& project = ProjectOfBattle();
  const int hp = StrengthByKind(project, StrengthByGrade(project, idea.GetHp()) + project.hardware_->GetPlusIdeaHp());
  // Added after the percentages, so grade and sequels don't multiply it. 240000 users bring 20 HP;
  // 239999 would bring 19, which is below the least amount and counts as nothing.
  const auto usersHp = world::Tables().platformData_[project.platformId_]->GetUsersNum() / USERS_PER_HP;
  return usersHp >= LEAST_USERS_HP ? hp + static_cast<int>(usersHp) : hp;
}

/// The first candidate is the plain attack, which follows every other one.
const EnemySkillData* DrawEnemySkill(const Array<const EnemySkillData*>& candidates, const EnemySkillData* previous) {
  // The candidates must not be empty; SetupAttackParams returns early when they are.
  const EnemySkillData* const plain = candidates[0];
  if (previous && previous != plain) return plain;
  const EnemySkillData* choice = plain;
  // Passes go on until one of them draws something other than the plain attack. Within a pass a
  // later candidate replaces an earlier one, so the order of the table matters.
  for (int pass = 0; pass < SKILL_PASSES && choice == plain; ++pass) {
    for (const EnemySkillData* skill : candidates) {
      if (skill->range_ == EnemySkillData::RANGE_ALL && GameWorld::Random(101) >= ALL_ATTACK_CHANCE) continue;
      if (GameWorld::Random(101) <= skill->attackRate_) choice = skill;
    }
  }
  return choice;
}

Battlefield::Team DrawTargets(const Battlefield& battle, const EnemySkillData& skill) {
  Battlefield::Team targets;
  const auto aimAt = [&](const Battlefield::Team& group) {
    if (skill.range_ == EnemySkillData::RANGE_ALL) {
      targets.insert(targets.end(), group.begin(), group.end());
    } else if (!group.empty()) {
      targets.push_back(group[GameWorld::Random(group.Length())]);
    }
  };
  // A skill without target attributes aims at the whole living team. Otherwise it aims at one
  // group per attribute, so a skill for single targets can still hit one member of each group. An
  // empty group adds nobody.
  if (!skill.HasTargetAttributes()) aimAt(battle.GetAliveStaffs());
  for (const int attribute : skill.targets_) {
    if (attribute != -1) aimAt(battle.GetTargetAttributeStaffs(attribute));
  }
  return targets;
}

}  // namespace

void Enemy::ReadyToNextStep() {
  const int step = frmDevelop_->GetStep();
  // The bugs have no idea, and this null is what the other methods know them by.
  currentIdea_ = step < Battlefield::STEP_END ? ProjectOfBattle().GetIdea(step) : nullptr;
  if (currentIdea_) {
    maxHp_ = OpponentHp(*currentIdea_);
    currentIdea_->destroyed_ = false;
  } else if (step < Battlefield::STEP_END) {
    // A step without an idea still gets an opponent, which falls to one point of damage.
    maxHp_ = 1;
  } else if (step == Battlefield::STEP_DEBUG) {
    // One hit point for each bug.
    maxHp_ = frmDevelop_->GetBugsNum();
  }
  hp_ = maxHp_;
  // Has to follow the choice of currentIdea_, whose skill group and rank shape the schedule.
  SetupAttackParams();

  EnterState(STATE_APPEAR);
  x_ = y_ = ofx_ = ofy_ = frame_ = blockIndex_ = appearFrame_ = 0;
  alpha_ = 255;
  fukidashiFrame_ = -1;
  nuvrakunPos_ = {0, MASCOT_START_Y};
  // From 125 and with a gain of 1 per update, the mascot climbs 12 + 11 + ... + 1 = 78 pixels to
  // 47, then falls. The drawing tells the two phases apart by the sign of this speed.
  nuvrakunVy_ = MASCOT_JUMP_SPEED;
  CreateIdeaImage();
}

// Attacks

void Enemy::SetupAttackParams() {
  attackParams_.clear();
  nextAttackTimingIndex_ = 0;
  if (!currentIdea_) return;
  Array<const EnemySkillData*> candidates;
  for (const EnemySkillData* skill : world::Tables().enemySkillData_) {
    if (skill->group_ == currentIdea_->skillGroup_) candidates.push_back(skill);
  }
  if (candidates.empty()) return;

  const int extra = GameWorld::Random(3);
  const int entries = currentIdea_->GetRank() + extra + 1 + SequelCount(ProjectOfBattle());
  const EnemySkillData* skill = nullptr;
  // The gauge runs down, so the earliest attack has the highest value. With rank 2, an extra of 1
  // and no sequels there are 4 entries: three attacks around 60, 35 and 10, and the closing one. A
  // single entry means no attack at all.
  for (int later = entries - 2; later >= 0; --later) {
    const int timing = GameWorld::Random(-5, 5) + later * (100 / entries) + LAST_ATTACK_TIMING;
    skill = DrawEnemySkill(candidates, skill);
    attackParams_.push_back({timing, 1, skill->id_});
  }
  attackParams_.push_back({0, 1, -1});  // never fires
}

int Enemy::GetAttackParam(int index, int paramType) const {
  return attackParams_.empty() ? 0 : attackParams_[index].at(paramType);
}

void Enemy::SetAttacked(int index) { attackParams_[index][ATTACK_PARAM_ATTACKED] = 0; }

bool Enemy::IsAttackDue() const {
  if (attackParams_.empty() || hp_ < 1 || !frmDevelop_->IsFighting()) return false;
  const auto& next = attackParams_[nextAttackTimingIndex_];
  const int timing = next[ATTACK_PARAM_TIMING];
  // Compares with <= because the gauge may pass the exact value between updates. One entry is
  // tested per update, so a second one that is due waits for the next.
  return timing > 0 && next[ATTACK_PARAM_ATTACKED] == 1 && frmDevelop_->GetRemainingTime() <= timing;
}

void Enemy::Attack() {
  // The next entry must be a real attack, since the closing one has no skill row. The id is kept
  // because DrawFukidashi looks up the skill's name by it.
  attackType_ = GetAttackParam(nextAttackTimingIndex_, ATTACK_PARAM_SKILL_ID);
  EnemySkillData* const skill = world::Tables().enemySkillData_[attackType_];
  for (const Ref<Staff>& target : DrawTargets(*frmDevelop_, *skill)) {
    // The power is drawn anew for each target, so the members of one attack can take different
    // amounts.
    frmDevelop_->OnEnemyShot(*target, attackType_, GetAttackPower(skill));
  }
  frmDevelop_->OnEnemyAttack(skill->range_ == EnemySkillData::RANGE_ALL);
  fukidashiFrame_ = 0;
  surroundings::PlaySe(RESSOUND_SND_SE_PURIN_A);
}

int Enemy::GetAttackPower(EnemySkillData* skill) const {
  const Proposal& project = ProjectOfBattle();
  // Needs an idea, so it is not for the bugs. With a graded power of 200, a reduction of 10
  // percent and 15 from the hardware, the power is 15 + 180 = 195. A special development makes
  // that 351. Luck comes last and is not multiplied.
  const int graded = StrengthByGrade(project, skill->GetPower(currentIdea_));
  const int power =
      project.hardware_->GetPlusIdeaPower() + graded * (100 - currentIdea_->GetEnemyAttackDownRatio()) / 100;
  const int luck = GameWorld::Random(-5, 5);
  return StrengthByKind(project, power) + luck;
}

int Enemy::GetRank() const {
  if (currentIdea_) return currentIdea_->GetRank();
  const Array<IdeaData*>& ideas = ProjectOfBattle().ideas_;
  int sum = 0;
  // A missing idea counts as rank 1: ranks 3, none and 2 give 6 / 3 = 2.
  for (const IdeaData* idea : ideas) sum += idea ? idea->GetRank() : 1;
  return sum / ideas.Length();
}

int Enemy::GetCompatibility(const Staff& staff) const {
  return currentIdea_ ? currentIdea_->GetAttributeCompatibility(staff.GetAttribute()) : IdeaData::ATTRIBUTE_NORMAL;
}

// Hit points

int Enemy::GetDamage(int power, int compatibility) const {
  return currentIdea_ ? currentIdea_->GetDamage(power, compatibility) : power;
}

void Enemy::OnAttacked(int damage) {
  frmDevelop_->OnEnemyAttacked();
  hp_ = std::max(hp_ - damage, 0);
  frame2_ = 0;
  // A blow may still land during the explosion. Stopping here keeps OnEnemyDown from being
  // reported twice.
  if (!IsAlive()) return;
  if (hp_ < 1) {
    state_ = STATE_EXPLOSION;
    if (currentIdea_) currentIdea_->destroyed_ = true;
    frmDevelop_->OnEnemyDown();
  } else if (state_ != STATE_ATTACK) {
    state_ = STATE_DAMAGE;
  }
}

int Enemy::GetHpRatio() const { return maxHp_ < 1 ? 0 : hp_ * 100 / maxHp_; }

// Leaves hp_ as it is. A negative value lowers the maximum, though not below 1.
void Enemy::AddMaxHp(int value) { maxHp_ = std::clamp(maxHp_ + value, 1, ENEMY_HP_MAX); }

// The lower limit of 1 means that a negative value can't defeat the enemy here; that goes through
// OnAttacked, which starts the explosion.
void Enemy::RecoveryHp(int value) { hp_ = GameWorld::Clamp(hp_ + value, 1, maxHp_); }

// The states

void Enemy::Update(int ofx, int ofy) {
  if (IsAttackDue()) {
    Attack();
    SetAttacked(nextAttackTimingIndex_);
    // Stops at the closing entry, whose timing of 0 keeps IsAttackDue false for the rest of the
    // step.
    nextAttackTimingIndex_ = std::min(nextAttackTimingIndex_ + 1, GetAttacksNum() - 1);
    EnterState(STATE_ATTACK);
  }
  // clang-format off
  switch (state_) {
    case STATE_APPEAR:    UpdateAppear(ofx, ofy);                           break;
    case STATE_WAIT:      y_ = ToInt(2 * FastMath::Sin(frame_ * 10 % 360)); break;
    case STATE_ATTACK:    UpdateAttack();                                   break;
    case STATE_DAMAGE:    UpdateDamage();                                   break;
    case STATE_EXPLOSION: UpdateExplosion();                                break;
    case STATE_LEAVE:     nuvrakunPos_.y += nuvrakunVy_++;                  break;
  }
  // clang-format on
  if (fukidashiFrame_ >= 0 && ++fukidashiFrame_ >= FUKIDASHI_FRAME_MAX) fukidashiFrame_ = -1;
  CountUp(frame_);
}

void Enemy::UpdateAppear(int ofx, int ofy) {
  // The swarm has no blocks to lay out, so a plain count of updates ends its entrance.
  if (frmDevelop_->IsDebug()) {
    if (++appearFrame_ >= SWARM_APPEAR_FRAMES) EnterState(STATE_WAIT);
    return;
  }
  // Two counts with a row, then two without: the seven rows come at frame_ 0, 1, 4, 5, 8, 9 and
  // 12.
  if (frame_ / 2 % 2 != 0) return;
  // The centre of the row: at block 10 it is row 2, so 14 + 3 = 17 pixels below `ofy`.
  const int y = ofy + blockIndex_ / BLOCK_WIDTH * BLOCK_SIZE + BLOCK_SIZE / 2;
  for (int column = 0; column < BLOCK_WIDTH; ++column, ++blockIndex_) {
    frmDevelop_->OnEnemyBlockAppear(ofx + column * BLOCK_SIZE + BLOCK_SIZE / 2, y);
  }
  if (blockIndex_ >= BLOCK_WIDTH * BLOCK_HEIGHT) EnterState(STATE_WAIT);
}

void Enemy::UpdateAttack() {
  fukidashiOfy_ = frame3_ * -2;
  if (++frame2_ < ENEMY_ATTACK_FRAMES) return;
  frame3_ = 1 - frame3_;
  EnterState(STATE_WAIT);
}

void Enemy::Shake() {
  ofx_ = GameWorld::Random(-3, 3);
  ofy_ = GameWorld::Random(-3, 3);
}

void Enemy::UpdateDamage() {
  Shake();
  if (++frame2_ < ENEMY_DAMAGE_FRAMES) return;
  // Waiting doesn't touch the shake offsets, so without this the card would stay out of place.
  ofx_ = ofy_ = 0;
  EnterState(STATE_WAIT);
}

void Enemy::UpdateExplosion() {
  const bool bursts = alpha_ > 0 && frame2_ % 3 == 0;
  if (bursts || frame2_ % 5 == 0) surroundings::PlaySe(RESSOUND_SND_SE_BOMB_A);
  ++frame2_;
  Shake();
  for (int left = bursts ? GameWorld::Random(1, 2) : 0; left > 0; --left) frmDevelop_->OnEnemyBurst();

  // From 255 in steps of 4, the value falls below 0 at the 64th update, which sets the length of
  // the explosion.
  alpha_ -= EXPLOSION_FADE;
  if (alpha_ >= 0) return;
  alpha_ = 0;
  // The state changes before the battle is told, so IsDestroyed already holds inside
  // OnEnemyDestroy.
  EnterState(STATE_DESTROYED);
  frmDevelop_->OnEnemyDestroy();
}
