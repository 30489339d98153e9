/*
 * Applies the results of hits, bonuses and attacks to the battle's numbers and starts the pictures
 * that go with them. Gains mostly travel as icons or numbers and are added by the hit methods, so
 * a parameter changes when its icon lands and the shown value then counts up to it. The same hit
 * means different things in the two phases: normally it wears down an idea and may create bugs,
 * while in debugging it removes bugs. A defeat fills paramStocks_, which LaunchClearBonuses then
 * sends out piece by piece. Formulas and draws mostly come from BattleRules.
 */
#include <algorithm>

#include "framework/runtime/math/FastMath.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/EnemySkillData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/play/develop/BattleRules.h"
#include "game/play/develop/BattleSupport.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/widgets/IdeaScores.h"
#include "resources/ResCom.h"
#include "resources/ResDevelop.h"
#include "resources/ResSound.h"

namespace {

/// The number of a hit with less damage flies less far.
constexpr int HEAVY_DAMAGE = 100;
/// A title with all parameters at this value gets the best comment.
constexpr int PRAISED_PARAM = 100;

// Shared by the parameters' display and the rank experience.
constexpr int COUNT_UP_UPDATES = 20;
// The bounce loses 1 per update, so a label comes to rest after 20 updates.
constexpr int LABEL_BOUNCE = 20, LABEL_BOUNCE_DEGREES = 25, BUG_SWING_UPDATES = 13;
// The cap is reached by pieces of 20 and more, since a piece's scale is ten times its value.
constexpr int ICON_LAUNCH_SPEED = -5, ICON_SCALE_MAX = 200;

/// The top left of a parameter's cell in the box.
Vector2D ParamCell(int type) {
  // The game's name takes the first cell, which moves the types on by one. Type 3 lies in the
  // right column, at x 120 and 18 below the box's top. GetGameParamDrawX and GetGameParamDrawY use
  // the same grid and have to change along with this.
  return {(type + 1) / 3 * 120, DevelopForm::GetBaseY(DevelopForm::LAYER_GAME_PARAM) + (type + 1) % 3 * 18};
}

}  // namespace

// Parameters

void DevelopForm::UpdateParamRanks() {
  // AddParam does not touch the ranks, so this has to run after the parameters have changed for
  // the project to show the right ones.
  for (int type = 0; type < PARAM_END; ++type) battling::Project().paramRanks_[type] = GetRankByParam(params_[type]);
}

int DevelopForm::GetParam(int type) const { return params_[type]; }

void DevelopForm::AddParam(int type, int value) {
  // The real value changes at once; only the display lags behind.
  params_[type] = std::min(params_[type] + value, PARAM_MAX);
  const int shown = displayParams_[type].now;
  // Counting starts again from the number on the screen, so a second gain during a count causes no
  // jump. The gain shown beside it is the full value, even when the maximum has cut off a part.
  displayParams_[type] = {.now = shown, .from = shown, .gain = value, .gainLeft = ADD_PARAM_FRAME_MAX};
}

void DevelopForm::UpdateDisplayParams() {
  for (int type = 0; type < PARAM_END; ++type) {
    ShownParam& shown = displayParams_[type];
    // Uses the frame before raising it: the first update still shows the old value and the 21st
    // reaches the real one. The frame then stays at 20, which keeps the display on it.
    shown.now = Graph::Easing(shown.from, params_[type], COUNT_UP_UPDATES, shown.frame, 80);
    shown.frame = std::min(shown.frame + 1, COUNT_UP_UPDATES);
    shown.gainLeft = std::max(shown.gainLeft - 1, 0);
  }
}

void DevelopForm::BounceParamLabel(int paramType) {
  paramStrSpeeds_[paramType] = LABEL_BOUNCE;
  paramStrFrames_[paramType] = 0;
}

void DevelopForm::UpdateParamLabels() {
  for (int type = 0; type < PARAM_END; ++type) {
    // The height of the swing is half the speed. After a fresh bounce the first update gives 0 and
    // the second, with speed 19 at 25 degrees, about 4 pixels. At speed 0 the label rests, though
    // the angle goes on growing.
    paramStrOffsetYs_[type] = ToInt(FastMath::Sin(paramStrFrames_[type]) * paramStrSpeeds_[type] * 0.5f);
    paramStrSpeeds_[type] = std::max(paramStrSpeeds_[type] - 1, 0);
    paramStrFrames_[type] += LABEL_BOUNCE_DEGREES;
  }
}

void DevelopForm::ShootToParamBox(int paramType, int staffId, int scale, int clearBonus, int value, int attribute) {
  // The target is the icon's place within the cell, not the cell's corner.
  const Vector2D to = ParamCell(paramType) + Vector2D(14, 11);
  ShootParamIcon(GetEnemyCenterX(), GetEnemyCenterY(), RESCOM_SEB_GAME_PARAM_ICON, paramType, staffId, to.x, to.y,
                 ICON_LAUNCH_SPEED, scale, clearBonus, value, attribute);
}

void DevelopForm::OnBonusIconHit(int attribute, int paramType, int value, int staffId) {
  // Stays at 100, which changes nothing, when the id names no member, as with a helper's bomb, or
  // when the member has no such skill.
  int boost = 100;
  if (const Ref<Staff> staff = GetStaff(staffId)) {
    battling::Trace("onBonusIconHit ", staff->GetFullName());
    if (const SkillData* skill = battling::SkillOfType(*staff, SkillData::TYPE_GAME_PARAM_BOOST)) {
      battling::Trace("onBonusIconHit skill 発動");
      boost = skill->effects_[SkillData::EFFECT_GAME_PARAM][paramType];
    }
  }
  AddParam(paramType, BattleRules::GetParamGain(value, attribute, paramType, boost));
  // A bounce under way is left alone, so that quick hits do not keep throwing the label back to
  // its start. OnClearBonusIconHit restarts it each time.
  if (paramStrSpeeds_[paramType] < 1) BounceParamLabel(paramType);
}

// The bonus of a defeat

void DevelopForm::AddParamStock(int type, int stock) { paramStocks_[type] += stock; }

Array<int> DevelopForm::SplitParamStock(int stock) { return BattleRules::SplitParamStock(stock); }

// To be called once per update until it returns false. The call that sends the last piece still
// returns true. The pieces are split anew from the stock each time and paramFrames_ counts those
// already sent, so the stock must not change in between.
bool DevelopForm::LaunchClearBonuses() {
  bool anyLeft = false;
  for (int type = 0; type < PARAM_END; ++type) {
    const Array<int> pieces = SplitParamStock(paramStocks_[type]);
    if (paramFrames_[type] >= pieces.Length()) continue;
    anyLeft = true;
    const int piece = pieces[paramFrames_[type]];
    // Larger pieces follow each other more slowly: with one digit a piece can leave on every 2nd
    // frame, with two digits on every 4th.
    if (frame2_ % (2 * AppData::GetFig(piece)) != 0) continue;
    // The piece travels as clearBonus and the ordinary value stays 0, which keeps it apart from
    // the gain of a hit.
    ShootToParamBox(type, STAFF_ID_CLEAR_BONUS, std::min(piece * 10, ICON_SCALE_MAX), piece, 0, 0);
    ++paramFrames_[type];
  }
  return anyLeft;
}

// Adds the piece as it is, without attribute or skill, and keeps a total for each parameter.
void DevelopForm::OnClearBonusIconHit(int add, int paramType) {
  AddParam(paramType, add);
  totalClearBonuses_[paramType] += add;
  BounceParamLabel(paramType);
  const Vector2D at = ParamCell(paramType) + Vector2D(28, 4);
  AddEffect(battle_effects::RisingNumber{at.x, at.y, add});
}

// The bonus of an idea

Array<int> DevelopForm::GetCombinationBonusParams(int ideaType) {
  const Proposal& project = battling::Project();
  const int band = BattleRules::GetMatchingBand(project.combinationScores_[0]);
  const int stability = project.combinationScores_[1];
  battling::Trace("matchingResult = ", band);
  // Drawn once before the loop, so that the parameters share one result instead of each having its
  // own luck.
  const int rate = BattleRules::DrawCombinationRate(band, stability);
  const int skillRate = GetCombinationSkillBonusRate();

  Array<int> bonus(PARAM_END);
  for (int type = 0; type < PARAM_END; ++type) {
    const int plain = project.GetIdea(ideaType)->GetBonusParam(type, rate, stability, battling::Genre());
    bonus[type] = BattleRules::GetCombinationBonus(plain, skillRate, qualityRate_);
  }
  battling::Trace("組合せﾎﾞｰﾅｽ倍率 = ", rate);
  return bonus;
}

// Only the best skill counts: members with 150 and 130 give 150, and nobody with a fitting skill
// gives 100. The member's attribute must suit the genre strongly; while a helper improves
// compatibility, an even match is enough.
int DevelopForm::GetCombinationSkillBonusRate() const {
  int best = 100;
  for (const Ref<Staff>& staff : staffs_) {
    const SkillData* skill = battling::SkillOfType(*staff, SkillData::TYPE_COMBI_BONUS_UP);
    if (!skill) continue;
    const int compatibility = battling::Genre()->GetAttributeCompatibility(staff->GetAttribute());
    if (compatibility == MATCH_STRONG || (isBetterCompatibility_ && compatibility == MATCH_EVEN)) {
      best = std::max(best, skill->effects_[SkillData::EFFECT_COMBI_BONUS][0]);
    }
  }
  return best;
}

// Rank experience

bool DevelopForm::CountUpRankExp() {
  // Returns true on 20 calls and false from the 21st on, provided frame4_ starts at 0.
  if (++frame4_ > COUNT_UP_UPDATES) return false;
  // What was paid for a new combination at the step's start is not taken back while the count catches up with it.
  const int paid = std::max(Graph::Easing(0, rankExp_, COUNT_UP_UPDATES, frame4_, 0), rankExpStock_);
  // Pays only what has been added since the last call. With 30 of 100 already paid, nothing is
  // added until the count passes 30, and the payments still end at 100 in all.
  battling::Company().AddRankExp(paid - rankExpStock_);
  rankExpStock_ = paid;
  return true;
}

// Hits on the enemy

void DevelopForm::OnStaffAttackHit(int staffId, int damage, int /*stateEffect*/, int seb) {
  // Outside debugging a hit is passed on even when the enemy is already down, because over-kill
  // and misses are handled there. In debugging a late hit leaves only the sound.
  if (!IsDebug()) {
    HitIdea(staffId, damage, seb);
  } else if (enemy_.IsAlive()) {
    HitBugs(damage);
  }
  apdat_->PlaySe(RESSOUND_SND_SE_BOMB_A);
}

void DevelopForm::HitIdea(int staffId, int damage, int seb) {
  // Must come before the damage, since the experience depends on the HP the enemy had left before
  // the hit.
  rankExp_ += BattleRules::GetHitExp(damage, enemy_.GetHp());
  enemy_.OnAttacked(damage);

  // The id has to belong to a member, because the result is used without a check; OnBlowArrived
  // makes sure of it.
  const Ref<Staff> staff = GetStaff(staffId);
  if (const int gain = BattleRules::DrawHitGain(damage); gain < 1) {
    battling::Trace("パラメータボーナス = 0");
  } else {
    const int paramType = BattleRules::DrawHitParam(staff->GetAttribute());
    LaunchAttackDamageNum(damage, staffId, staff->GetAttribute(), paramType, gain, seb);
    const SkillData* boost = battling::SkillOfType(*staff, SkillData::TYPE_GAME_PARAM_BOOST);
    // A rate of 100 leaves this parameter as it is, so the skill is not announced.
    if (boost && boost->effects_[SkillData::EFFECT_GAME_PARAM][paramType] != 100) {
      AddToast(*staff, STR_SEB_FRAME_PARAM_UP);
    }
  }

  // The bug chance needs an idea to work on; without one the hit ends here.
  if (!enemy_.currentIdea_) return;
  const int match = enemy_.GetCompatibility(*staff);
  // A chance of 30 lets about 30 hits in 100 go on to create bugs.
  if (AppData::Random(100) >= BattleRules::GetBugChance(staff->GetJobSpeed(), match)) return;
  const int bugs = DecideBugsNum();
  ShootParamIcon(GetEnemyCenterX(), GetEnemyCenterY(), RESDEVELOP_SEB_BUG, /*paramType=*/0, STAFF_ID_BUG, 36,
                 GetBaseY(LAYER_WORK_PLACE) + 36, ICON_LAUNCH_SPEED, /*scale=*/0, /*clearBonus=*/0, bugs,
                 /*attribute=*/0);
}

void DevelopForm::HitBugs(int damage) {
  RemoveBugs(damage);
  const int points = BattleRules::DrawInspiration(damage);
  // A hit brings either inspiration or, when the draw gives none, a treasure box.
  if (points == 0) return ObtainTreasureBox(true);
  AddEffect(battle_effects::InspirationBall{
      {GetEnemyCenterX(), GetEnemyCenterY()}, {157, GetBaseY(LAYER_WORK_PLACE) + 27}, points});
}

void DevelopForm::LaunchAttackDamageNum(int damage, int staffId, int attribute, int paramType, int bonusParam,
                                        int seb) {
  // The number flies off in a random direction, 35 pixels far, or 40 from a damage of 100 on. It
  // carries the parameter, the gain and the member along.
  const int angle = Lib::Random(360);
  const int reach = damage < HEAVY_DAMAGE ? 35 : 40;
  const Vector2D from{GetEnemyCenterX(), GetEnemyCenterY()};
  const Vector2D way{ToInt(reach * FastMath::Cos(angle)), ToInt(reach * FastMath::Sin(angle))};
  AddEffect(battle_effects::DamageNumber{.from = from,
                                         .to = from + way,
                                         .damage = damage,
                                         .seb = seb,
                                         .paramType = paramType,
                                         .staffId = staffId,
                                         .gain = bonusParam,
                                         .attribute = attribute});
}

void DevelopForm::DamageEnemy(int damage, int attribute, int staffId) {
  // In debugging the damage is a number of bugs, and RemoveBugs passes it on to the enemy as well.
  // Unlike HitIdea, this path gives no rank experience and makes no bugs.
  IsDebug() ? RemoveBugs(damage) : enemy_.OnAttacked(damage);
  if (const int gain = BattleRules::DrawHitGain(damage); gain > 0) {
    const int paramType = BattleRules::DrawHitParam(attribute);
    ShootToParamBox(paramType, staffId, /*scale=*/0, /*clearBonus=*/0, gain, attribute);
  }
  apdat_->PlaySe(RESSOUND_SND_SE_BOMB_A);
}

// The damage takes effect at once and the digits only show it. Marking them with isBombs puts them
// in the pass that is drawn last.
void DevelopForm::BombAttack(int damage, int attribute, int staffId) {
  DamageEnemy(damage, attribute, staffId);
  const int x = GetEnemyCenterX() - AppData::NumImageWidth(damage, RESCOM_SEB_NUM3) / 2;
  AddEffect(battle_effects::HoppingDigit{.x = x,
                                         .y = GetEnemyCenterY(),
                                         .seb = RESCOM_SEB_NUM3,
                                         .value = damage,
                                         .digits = AppData::GetFig(damage),
                                         .isBombs = true,
                                         .hasBlast = true});
}

// Bugs

int DevelopForm::DecideBugsNum() {
  IdeaData* const idea = enemy_.currentIdea_;
  if (!idea) return 0;
  return BattleRules::DrawBugs(idea->GetRank(), GetMatchingScore(battling::Genre(), idea), IsSpecialDevelop());
}

// Also takes negative numbers: 3 bugs and -10 leave 0, not -7.
void DevelopForm::AddBug(int num) { bug_.now = std::clamp(bug_.now + num, 0, BUG_MAX_NUM); }

void DevelopForm::OnBugHit(int num) {
  AddBug(num);
  // Restarting the angle and the swing together makes the number on the counter jump afresh with
  // each hit.
  bug_.frame = 0;
  bug_.swing = BUG_SWING_UPDATES;
}

void DevelopForm::RemoveBugs(int num) {
  // In debugging the bugs are the enemy, so its HP falls with them. It gets the full number, even
  // if fewer bugs are left.
  if (IsDebug()) enemy_.OnAttacked(num);
  AddBug(-num);
}

// The rate is the percentage that stays. From 15 bugs at 50, 750 / 100 = 7 stay and 8 are removed;
// from 5 bugs at 10 none stay.
void DevelopForm::MultiplyBugsNum(int rate) { RemoveBugs(GetBugsNum() - rate * GetBugsNum() / 100); }

// What the enemy reports

void DevelopForm::OnEnemyAttack(bool all) {
  const Vector2D smoke(GetEnemyX() + enemy_.x_ + 16, GetEnemyY() + enemy_.y_ + 24);
  AddEffect(battle_effects::BoardAnimation{smoke.x, smoke.y, RESDEVELOP_SEB_SMOKE});
  ChangeState(all ? STATE_ENEMY_ALL_ATTACK : STATE_ENEMY_ATTACK);
  for (const Ref<Staff>& staff : GetAliveStaffs()) {
    // The former state is saved so that the member can take it up again after the attack. A member
    // who is already waiting out an attack keeps the older backup, which a second attack would
    // otherwise overwrite with the waiting state itself. One who had not begun yet goes on with
    // charging.
    const int before = std::exchange(staff->developState_, Staff::DEVELOP_STATE_ENEMY_ATTACK_WAIT);
    if (before == Staff::DEVELOP_STATE_WAIT) {
      battling::Trace("開始直後に攻撃を受けて、待機状態");
      staff->developStateBackup_ = Staff::DEVELOP_STATE_CHARGE;
    } else if (before != Staff::DEVELOP_STATE_ENEMY_ATTACK_WAIT) {
      staff->developStateBackup_ = before;
    }
  }
}

void DevelopForm::OnEnemyAttackHit(int staffId, int enemySkillDataId, int power) {
  // Shots still in the air when the enemy falls do no harm and make no sound.
  if (enemy_.GetHp() < 1) return;
  const Ref<Staff> staff = GetStaff(staffId);
  staff->OnAttacked(power);
  staff->OnSpecialAttacked(battling::Tables().enemySkillData_[enemySkillDataId]);
  apdat_->PlaySe(RESSOUND_SND_SE_BOMB_B);
}

void DevelopForm::OnEnemyAttacked() {
  // A hit during a running gauge animation does not restart it, so the gauge keeps the ratio it
  // set out from.
  if (enemyHpGauge_.frame < ENEMY_HP_GAUGE_FRAME_MAX) return;
  enemyHpGauge_.oldRatio = enemy_.GetHpRatio();
  enemyHpGauge_.frame = 0;
}

void DevelopForm::OnEnemyDown() {
  if (IdeaData* const idea = enemy_.currentIdea_) {
    for (int type = 0; type < PARAM_END; ++type) {
      // The bonus depends on the time left, and is only stocked here; the parameters rise later,
      // as the icons of LaunchClearBonuses land.
      AddParamStock(type, BattleRules::GetClearBonus(idea->GetBonusParam(type, battling::Genre()), remainingTime_));
    }
    idea->AddKnowHow(1);
  }
  for (const Ref<Staff>& staff : staffs_) staff->OnFinishStep();
  // Ends a shake, which would otherwise leave the board off its place.
  drawOffsetX_ = drawOffsetY_ = 0;
  ChangeState(STATE_ENEMY_DESTROYED);
  battling::Trace("onEnemyDown");
}

void DevelopForm::ExecDevelopCompleteTalk() {
  StartEvent(EventIds::EV_DEVELOP_COMPLETE);
  // With equal values the first parameter wins.
  const int strongest = static_cast<int>(std::ranges::max_element(params_) - params_.begin());
  const bool isPraised = std::ranges::min(params_) >= PRAISED_PARAM;
  // The sum needs the events for the strongest parameter to be numbered in the order of the
  // parameters, beginning at EV_FITS_HIGH. A single parameter at 99 is enough to miss the praise.
  StartEvent(isPraised ? EventIds::EV_ALL_PARAMS_OVER_100 : EventIds::EV_FITS_HIGH + strongest);
}
