/*
 * Drives a battle as a state machine, from the entry of the team through the steps to the finished
 * title. UpdateState hands an update to the method of the current state, which counts its own time
 * and moves on through ChangeState. Some states have phases inside them, kept in processStep_ or
 * workInt_[INT_STEP]. Experience gathers in rankExp_ during a step, is counted up on screen and is
 * cleared in BookStep before the next step. States that open a window keep it in subForm_ and take
 * a set pointer on their next update as the sign that it has closed.
 */
#include <algorithm>

#include "framework/app/screen/Canvas.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Surroundings.h"
#include "game/play/develop/BattleRules.h"
#include "game/play/develop/BattleSupport.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/develop/Treasure.h"
#include "game/subforms/SubForm.h"
#include "resources/ResHuman.h"

// A step runs: appear, wait (with attacks), destroyed, end waiting, (time-out,) clear, treasure box, idea combination,
// bonus, ready. After the method step and after each debugging comes "all clear" instead of an idea.

namespace {

// The updates that a state takes
constexpr int ENEMY_APPEAR_UPDATES = 41, ENEMY_ATTACK_UPDATES = 31, READY_UPDATES = 21, ENEMY_LEAVE_UPDATES = 41,
              CLEAR_HOLD_UPDATES = 40, CLEAR_PAUSE_UPDATES = 6, BONUS_BOX_UPDATES = 41, IDEA_BONUS_UPDATES = 41;
constexpr int SHAKE_START = 21, RANK_EXP_DELAY = 40, BONUS_BOX_INTERVAL = 5, HURRIED_ENTRY_PASSES = 4;
// Taken off 255 per update: the clear picture is gone after 26 updates, the step text after 13, so
// the former sets the length of the fade.
constexpr int CLEAR_FADE = 10, STEP_TEXT_FADE = 20;

enum AppearPhase : int { APPEAR_ENTERING, APPEAR_COUNTING };
enum StepEndPhase : int { STEP_END_LAST_BLOWS, STEP_END_ENEMY_LEAVING };

constexpr int FULL_TIME = 100;
constexpr int FIRST_CLEAR_IDEA_GET_KNOW_HOW = 5;

bool IsUnbeatenGenre(const IdeaData* idea) { return idea && idea->type_ == IdeaData::TYPE_GENRE && !idea->clear_; }

// A genre is no combination, and one that is already known doesn't count. The answer changes as
// soon as FindCombi has registered the idea, so ResetStep keeps it in isFirstIdeaCombi_.
bool IsNewCombination(const IdeaData* idea) {
  return idea && idea->type_ != IdeaData::TYPE_GENRE && !battling::Genre()->CheckFindCombi(idea->id_);
}

/// Back to what the member did before the enemy's attack. One that the attack brought down goes on falling.
void ReturnToWork(Staff& staff) {
  // Being without HP isn't enough to be skipped: a member still in the attack's waiting state gets
  // the old state back as well.
  const bool stands = staff.GetHp() > 0 && staff.developState_ != Staff::DEVELOP_STATE_DOWN;
  if (!stands && staff.developState_ != Staff::DEVELOP_STATE_ENEMY_ATTACK_WAIT) return;
  battling::Trace("スタッフ： ", staff.GetFullName(), " ", Staff::DEVELOP_STATE_STR.at(staff.developState_), " -> ",
                  Staff::DEVELOP_STATE_STR.at(staff.developStateBackup_));
  staff.developState_ = staff.developStateBackup_;
  // The backup covers the state but not the picture, so the typing picture has to be set again.
  if (staff.developState_ == Staff::DEVELOP_STATE_CHARGE) staff.sebId_ = RESHUMAN_SEB_TYPING_UP;
}

}  // namespace

// Entering a state, even the current one, restarts frame2_, frame3_ and the inner phase. A caller
// that wants another start value must set it afterwards. frame4_ and processStep_ are left alone
// and need resetting by hand.
void DevelopForm::ChangeState(int state) {
  if (state == STATE_WIPE) InitWipe();
  state_ = state;
  frame2_ = frame3_ = 0;
  workInt_[INT_STEP] = 0;
}

// Depends on the numeric order of the state constants, so a new state must be placed with this
// range in mind.
bool DevelopForm::IsStepState(int state) {
  return state >= STATE_ENEMY_APPEAR && state <= STATE_STEP_CLEAR && state != STATE_READY_NEXT_STEP;
}

bool DevelopForm::CanAdvanceTimeGauge() const {
  return state_ == STATE_ENEMY_WAIT && enemy_.IsAlive() && !IsAllStaffsDowned();
}

// Null while debugging, which has no idea of its own. Steps beyond the method step otherwise keep
// the method's idea.
IdeaData* DevelopForm::GetCurrentStepIdea() const {
  return IsDebug() ? nullptr : battling::Project().GetIdea(std::min(step_, STEP_METHOD));
}

void DevelopForm::UpdateState() {
  // clang-format off
  switch (state_) {
    case STATE_WIPE:                        return UpdateWipe();
    case STATE_STAFF_ENTRY:                 return UpdateStaffEntry();
    case STATE_ENEMY_APPEAR:                return UpdateEnemyAppear();
    case STATE_ENEMY_WAIT:                  return UpdateEnemyWait();
    case STATE_ENEMY_ATTACK:
    case STATE_ENEMY_ALL_ATTACK:            return UpdateEnemyAttack();
    case STATE_ENEMY_DESTROYED:             return UpdateEnemyDestroyed();
    case STATE_READY_NEXT_STEP:             return UpdateReadyNextStep();
    case STATE_STEP_END_WAITING:            return UpdateStepEndWaiting();
    case STATE_TIMEOUT:                     return UpdateTimeout();
    case STATE_STEP_CLEAR:                  return UpdateStepClear();
    case STATE_ALL_CLEAR:                   return UpdateAllClear();
    case STATE_GET_TREASURE_BOX:            return UpdateGettingTreasureBox();
    case STATE_IDEA_COMBINATION:            return UpdateIdeaCombination();
    case STATE_WAITING_FOR_ADD_BONUS_PARAM: return UpdateWaitingForBonus();
  }
  // clang-format on
}

// The beginning of a step

void DevelopForm::UpdateStaffEntry() {
  // Holding the select key runs four passes in one update. The flag is gathered over all of them,
  // so a member who begins to charge in the third pass still holds up this update, and the fight
  // can begin with the next one at the earliest.
  bool allSeated = true;
  for (int passes = canvas_->CheckKeyState(Canvas::KEY_SELECT) ? HURRIED_ENTRY_PASSES : 1; passes > 0; --passes) {
    for (const Ref<Staff>& staff : staffs_) {
      staff->Update();
      allSeated &= staff->developState_ == Staff::DEVELOP_STATE_CHARGE;
    }
  }
  if (!allSeated) return;
  started_ = true;
  ShowAttributeBonus();
  processStep_ = APPEAR_ENTERING;
  ChangeState(STATE_ENEMY_APPEAR);
}

void DevelopForm::UpdateReadyNextStep() {
  if (++frame2_ < READY_UPDATES) return;
  ResetStep();
  enemy_.ReadyToNextStep();
  enemyHpGauge_.oldRatio = enemy_.GetHpRatio();
  // Left set, this would make the next UpdateIdeaCombination pass without opening its window.
  isIdeaSelected_ = false;
  stepHelpers_.clear();
  isTreasureBoxJudged_.assign(isTreasureBoxJudged_.size(), false);
  ResetTreasureGetRate();
  for (const Ref<Staff>& staff : staffs_) {
    // The fallen get up again for the new step; those still standing receive nothing here.
    if (!staff->IsAlive()) staff->RecoverHp(1);
  }
  ChangeState(STATE_ENEMY_APPEAR);
}

void DevelopForm::ResetStep() {
  frame4_ = processStep_ = 0;
  remainingTime_ = FULL_TIME;
  clearAlpha_ = stepStrAlpha_ = 255;
  allStaffsDownTalk_ = false;
  tempTreasureStock_.clear();
  // What was found before this step. A save made during the step writes these values instead of
  // the present ones, because loading it starts the step again. So this has to be taken before
  // UpdateEnemyAppear hands out the first box.
  beforeStep_ = {battling::Company().GetTreasureBoxesNumAt(Player::TREASURE_BOX_GAME_DEVELOP), isGottenResume_,
                 isGottenMeeting_, isGottenIdeaPiece_};
  rankExp_ = rankExpStock_ = 0;
  isFirstIdeaCombi_ = IsNewCombination(GetCurrentStepIdea());

  isGetTreasureDirectly_ = isBetterCompatibility_ = false;
  damageReductionRate_ = 0;
  for (HelperData* helper : battling::Tables().helperData_) helper->active_ = false;
}

void DevelopForm::UpdateEnemyAppear() {
  // The second phase is entered just for a new combination: its reward is counted up first, and
  // the fight waits until CountUpRankExp returns false.
  if (processStep_ == APPEAR_COUNTING) {
    if (!CountUpRankExp()) BeginFight();
    return;
  }
  if (++frame2_ < ENEMY_APPEAR_UPDATES) return;
  for (const Ref<Staff>& staff : staffs_) staff->OnStartStep();
  if (IsUnbeatenGenre(enemy_.currentIdea_)) ObtainTreasureBox(false, Treasure::TYPE_COIN);
  if (!isFirstIdeaCombi_) return BeginFight();

  // Known from its reward on: a battle that was saved before that still pays it.
  battling::Genre()->FindCombi(enemy_.currentIdea_->id_);
  ObtainTreasureBox(false, Treasure::TYPE_ITEM);
  frame4_ = 0;
  rankExp_ = BattleRules::GetNewCombinationExp(enemy_.currentIdea_->GetRank());
  processStep_ = APPEAR_COUNTING;
}

void DevelopForm::BeginFight() {
  ChangeState(STATE_ENEMY_WAIT);
  // The list is emptied before the first effect runs. A helper therefore acts once, and an effect
  // that touches stepHelpers_ can't disturb this loop.
  for (HelperData* helper : std::exchange(stepHelpers_, {})) helper->ExeEffect();
}

// The fight, which the members and the enemy lead themselves

void DevelopForm::UpdateEnemyWait() {
  if (IsAllStaffsDowned()) ChangeState(STATE_STEP_END_WAITING);
}

void DevelopForm::UpdateEnemyAttack() {
  drawOffsetX_ = drawOffsetY_ = 0;
  // Tested before the counter rises, so an attack on everyone shakes the screen for frame2_ 21 to
  // 30, the last 10 of its 31 updates.
  if (state_ == STATE_ENEMY_ALL_ATTACK && frame2_ >= SHAKE_START) Shake();
  if (++frame2_ < ENEMY_ATTACK_UPDATES) return;
  ChangeState(STATE_ENEMY_WAIT);
  for (const Ref<Staff>& staff : staffs_) ReturnToWork(*staff);
}

// The end of a step

void DevelopForm::UpdateEnemyDestroyed() {
  // True as long as there are bonuses to launch; frame2_ paces them. The launch counts are emptied
  // afterwards so that the next clear starts from zero.
  if (LaunchClearBonuses()) {
    ++frame2_;
    return;
  }
  paramFrames_ = Array<int>(PARAM_END);
  ChangeState(STATE_STEP_END_WAITING);
}

void DevelopForm::UpdateStepEndWaiting() {
  if (workInt_[INT_STEP] == STEP_END_ENEMY_LEAVING) {
    if (++frame2_ >= ENEMY_LEAVE_UPDATES) ChangeState(STATE_TIMEOUT);
    return;
  }
  using namespace battle_effects;
  // Blows and numbers still in the air must land first, since the result of the step is judged
  // below.
  if (HasEffect<Attack>() || HasEffect<Homing>() || HasEffect<DamageNumber>()) return;
  frame2_ = 0;
  // Must happen once per step. Both ways out below ensure it: one changes the phase, the other the
  // state.
  rankExp_ = BattleRules::GetTaperedExp(rankExp_, battling::Project().hardware_->id_);

  if (IsTimedOut()) {
    enemy_.OnTimeout();
    if (!IsDebug()) LoseTreasures();
    rankExp_ = BattleRules::GetTimeOutExp(rankExp_, rankExpStock_);
    frame4_ = 0;
    workInt_[INT_STEP] = STEP_END_ENEMY_LEAVING;
    return;
  }
  // When the whole team is down the enemy is still alive, so that ending gets no banner.
  if (!enemy_.IsAlive()) QueueClearBanner(IsUnbeatenGenre(enemy_.currentIdea_));
  // Survives ChangeState, which doesn't reset frame4_. The time-out above starts from 0 instead.
  frame4_ = -RANK_EXP_DELAY;
  ChangeState(STATE_STEP_CLEAR);
}

void DevelopForm::UpdateTimeout() {
  surroundings::StartHint(EventIds::EV_FIRST_TIME_OUT);
  // The first update opens the window. With the pointer set, the next one cleans up and goes on.
  if (!subForm_) {
    subForm_ = SubForm::CreateTimeout(IsDebug());
    Push(subForm_);
    return;
  }
  subForm_ = nullptr;
  // Already faded out, so UpdateStepClear goes straight to the counting after a time-out.
  clearAlpha_ = stepStrAlpha_ = 0;
  ChangeState(STATE_STEP_CLEAR);
}

void DevelopForm::UpdateStepClear() {
  clearAlpha_ = std::max(clearAlpha_ - CLEAR_FADE, 0);
  stepStrAlpha_ = std::max(stepStrAlpha_ - STEP_TEXT_FADE, 0);
  if (clearAlpha_ > 0 || stepStrAlpha_ > 0) return;

  UpdateParamRanks();
  const bool isHolding = !IsTimedOut() && frame3_++ < CLEAR_HOLD_UPDATES;
  const bool showsBanner = enemy_.GetHp() < 1 && HasEffect<battle_effects::BannerLetter>();
  // Called on its own line so that experience counts up even while the hold or the banner lasts;
  // inside the condition it would be skipped. With nothing else to wait for, the hold takes 40
  // updates and the pause 6, and the step is booked on the 47th.
  const bool isCounting = CountUpRankExp();
  if (isHolding || showsBanner || isCounting || frame2_++ < CLEAR_PAUSE_UPDATES) return;
  BookStep();
}

void DevelopForm::BookStep() {
  rankExp_ = rankExpStock_ = 0;
  paramStocks_ = totalClearBonuses_ = Array<int>(PARAM_END);
  // The present values become the base against which the next step is compared, once the stocks
  // are empty.
  oldParams_ = params_;

  if (enemy_.GetHp() < 1) {
    IdeaData* const idea = enemy_.currentIdea_;
    // The exchange marks the idea as cleared and tells whether it was before, so the know-how is
    // paid for the first victory alone.
    if (idea && !std::exchange(idea->clear_, true)) idea->AddKnowHow(FIRST_CLEAR_IDEA_GET_KNOW_HOW);
    treasuresNum_ = BattleRules::DrawLastMinuteBoxes(remainingTime_);
    // A defeat of the whole team skips the treasure box state. A time-out with someone standing
    // falls through to it.
    MoveTreasuresToChest();
  } else if (IsAllStaffsDowned()) {
    LeaveStep();
    return LoseTreasures();
  }
  ChangeState(STATE_GET_TREASURE_BOX);
}

void DevelopForm::UpdateGettingTreasureBox() {
  // One box at frame2_ 0, 5, 10 and so on. Three boxes are out by 10, yet the state lasts until
  // 41; with ten the last comes at 45 and the step ends in the same update. After a time-out
  // without boxes it ends at once.
  if (treasuresNum_ > 0 && frame2_ % BONUS_BOX_INTERVAL == 0) {
    ObtainTreasureBox(true);
    --treasuresNum_;
  }
  if (treasuresNum_ > 0 || (frame2_ < BONUS_BOX_UPDATES && !IsTimedOut())) {
    ++frame2_;
  } else if (LeaveStep()) {
    LeaveChairs();
  }
}

bool DevelopForm::LeaveStep() {
  // Has to be read before AdvanceStep changes step_.
  const bool isLast = step_ == STEP_METHOD || step_ == STEP_DEBUG;
  AdvanceStep();
  ChangeState(isLast ? STATE_ALL_CLEAR : STATE_IDEA_COMBINATION);
  apdat_->AutoSave();  // or the next start would fight this step again
  return isLast;
}

// Between the steps

void DevelopForm::UpdateIdeaCombination() {
  // LeaveStep has already advanced step_, so this is the step to come. Just content and method
  // need an idea chosen here.
  if (step_ != STEP_CONTENT && step_ != STEP_METHOD) return ChangeState(STATE_WAITING_FOR_ADD_BONUS_PARAM);
  if (step_ == STEP_CONTENT && battling::Project().IsSeries()) {
    ChangeState(STATE_WAITING_FOR_ADD_BONUS_PARAM);
    StartEvent(EventIds::EV_FIRST_CONTENT_AUTO_SELECT);
    return;
  }

  // A set pointer means that the window was opened on an earlier update and has closed. The flag
  // is also saved, so a resumed battle doesn't ask twice.
  if (std::exchange(subForm_, nullptr)) isIdeaSelected_ = true;
  if (!isIdeaSelected_) {
    subForm_ = SubForm::CreateCombinationProposal(step_, staffs_);
    Push(subForm_);
    return;
  }

  stepIdeaNames_[step_] = battling::Project().GetIdeaName(step_);
  // The exchange uses up skip_, so the shortcut applies to one choice.
  if (!develop_ || !std::exchange(develop_->skip_, false)) return ChangeState(STATE_WAITING_FOR_ADD_BONUS_PARAM);
  ChangeState(STATE_READY_NEXT_STEP);
  // Set after ChangeState, which would zero it. The next update reaches READY_UPDATES and prepares
  // the step without the usual wait.
  frame2_ = READY_UPDATES - 1;
}

void DevelopForm::UpdateWaitingForBonus() {
  if (++frame2_ >= IDEA_BONUS_UPDATES) ChangeState(STATE_READY_NEXT_STEP);
}

// The end of the battle

void DevelopForm::LeaveChairs() {
  for (const Ref<Staff>& staff : staffs_) {
    staff->EndAura();
    staff->RecoverBodyState();
    staff->frame_ = staff->frame2_ = staff->sebFrame_ = staff->attackCharge_ = 0;
    staff->sebId_ = RESHUMAN_SEB_WALK_RIGHT;
    staff->developState_ = Staff::DEVELOP_STATE_LEAVE_CHAIR;
  }
}

void DevelopForm::UpdateAllClear() {
  // Finishes directly if there are no bugs or debugging has taken place. Otherwise the notice
  // opens first, and the update after it arrives here with subForm_ set.
  if (subForm_ || debugCount_ > 0 || GetBugsNum() < 1) return FinishTitle();
  subForm_ = SubForm::CreateDevelopStepComplete(LT("バグがあるのでデバッグします"), IsDebug());
  Push(subForm_);
}

void DevelopForm::FinishTitle() {
  Proposal& project = battling::Project();
  const bool isRedebugged = debugCount_ > 1;
  subForm_ = nullptr;
  std::ranges::copy(params_, apdat_->gameParams_.begin());
  apdat_->RemoveAllEffects(AppData::FORMID_DEVELOP);
  project.params_ = params_;
  for (const Ref<Staff>& staff : staffs_) staff->OnFinishDevelop();
  battling::Company().DecideWeather();

  // With two titles made this gives 3, a tab and the name, the two parts meant for <0> and <1> in
  // the text.
  const std::string title =
      StringUtil::Join("\t", battling::TitlesMade() + 1, project.GetName(Proposal::NAME_TYPE_GAME));
  const std::string text = LT(isRedebugged ? "<0>作目 <1>\nﾃﾞﾊﾞｯｸﾞ完了!" : "<0>作目 <1>\n開発完了!", title);
  darken_ = true;
  Push(SubForm::CreateDevelopComplete(room_, GetBugsNum(), isRedebugged, text));
}
