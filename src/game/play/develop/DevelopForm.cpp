/*
 * Carries a development battle from its start to its end and drives its updates. Init takes the
 * battle left in develop_ or builds a new one, and both pass through Restore before the board, the
 * enemy and the helper strip are set up. Update settles the menus first, then calls _update, which
 * runs the fight, the state machine and the effects in that order. Fight and state machine meet in
 * ChangeState, through which a time-out ends the step. Finish empties develop_, so that the next
 * Init starts a new battle unless a save has filled it again.
 */
#include "game/play/develop/DevelopForm.h"

#include <algorithm>

#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "game/data/tables/company/ManagementData.h"
#include "game/data/tables/events/EventData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/office/Room.h"
#include "game/play/develop/BattleRules.h"
#include "game/play/develop/BattleSupport.h"
#include "game/play/office/GameForm.h"
#include "game/screens/Counter.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/SubForm.h"
#include "resources/ResCom.h"
#include "resources/ResDevelop.h"
#include "resources/ResEffect.h"
#include "resources/ResSound.h"

namespace {

/// The result with which the command menu ends the battle at once.
constexpr int COMMAND_END_BATTLE = 1;
/// Updates in one frame while a developer holds key 4, or 4 and 6.
constexpr int FAST_UPDATES = 20, FASTEST_UPDATES = 400;

/// A member below this percentage of its HP brings up the advice on recovery.
constexpr int WORRYING_HP_RATIO = 30;
/// From a member's place to where it begins to walk in.
constexpr VecF2D ENTRY_OFFSET{-20, 5};

constexpr int DELAYED_HP_LAG = 10;
/// A value of the state's counter that ends the pause after a step's count-ups.
constexpr int CLEAR_PAUSE_SKIPPED = 60;

int UpdatesInThisFrame(Canvas& canvas) {
  if (!Config::DEBUG || !canvas.CheckKeyState(Canvas::KEY_4)) return 1;
  return canvas.CheckKeyState(Canvas::KEY_6) ? FASTEST_UPDATES : FAST_UPDATES;
}

// A sequel starts with a share that grows with the predecessor's rank: a value of 300 at rank 2
// gives 2 * 5 * 300 / 100 = 30. Only a series title has its lastGame_ read here.
Array<int> StartingParams(const Proposal& project) {
  Array<int> params(DevelopForm::PARAM_END);
  if (!project.IsSeries()) return params;
  for (int type = 0; type < params.Length(); ++type) {
    params[type] = BattleRules::GetInheritedParam(project.lastGame_->params_[type]);
  }
  return params;
}

}  // namespace

Battlefield& Battlefield::Get() { return *AppData::GetInstance()->frmDevelop_; }

// Life

DevelopForm::DevelopForm()
    : MyFormBase(AppData::FORMID_DEVELOP), music_(RESSOUND_SND_BGM_MAIN_B_MAE, RESSOUND_SND_BGM_MAIN_B_USHIRO) {}

bool DevelopForm::Init() {
  MyFormBase::Init();
  displayParams_ = {};
  started_ = develop_ != nullptr;
  if (develop_) {
    Restore(*develop_);
    if (IsStepState(state_)) {  // its enemy and its boxes are gone: it begins again
      state_ = STATE_ENEMY_APPEAR;
      // The defeat that won these stocks will be fought for again, so what had not yet flown to
      // the box is dropped.
      paramStocks_ = paramFrames_ = totalClearBonuses_ = Array<int>(PARAM_END);
    }
    for (int type = 0; type < PARAM_END; ++type) displayParams_[type].now = params_[type];
    battling::Trace("DevelopForm.init(): セーブデータから");
  } else {
    SetUpNewBattle();
  }
  ResetBoard();
  ResetStep();
  InitTreasures();

  enemy_ = {};
  enemy_.SetDevelopForm(this);
  enemy_.ReadyToNextStep();
  // This needs the HP that ReadyToNextStep has just set. Both ratios start level with it, so the
  // delayed bar has nothing to catch up with.
  enemyHpGauge_ = {.oldRatio = enemy_.GetHpRatio(), .delayedRatio = enemy_.GetHpRatio() * EnemyHpGauge::DELAYED_UNIT};
  for (const Ref<Staff>& staff : staffs_) staff->SetEnemy(&enemy_);

  qualityRate_ = ManagementData::GetEffectPercent(ManagementData::EFFECT_TYPE_GAME_QUALITY_UP);
  NameSteps();
  InitHelperStrip();
  CountAttributes();
  if (Config::DEBUG) {
    for (int& param : params_) param += apdat_->plusGameParam_;
  }
  // A continued battle keeps the state it was saved in, or the enemy's entrance chosen above; only
  // a new one opens with the wipe.
  if (!develop_) ChangeState(STATE_WIPE);

  IApplication::SetOrientation(apdat_->sysSave_->ints[AppData::SYSSAVEI_SCREEN_ORIENTATION]);
  SetSoftLabel(AppData::SOFT_STATE, AppData::SOFT_MENU);
  return InitOffScreen();
}

// Fills a Develop record and hands it to Restore, the same way a loaded battle takes. The state of
// -1 lasts until Init changes to STATE_WIPE.
void DevelopForm::SetUpNewBattle() {
  Room* const room = battling::Company().GetRoom(apdat_->save_->ints[AppData::SAVEI_DEVELOP_ROOM]);
  if (!room) throw InvalidOperationException("the floor of the battle doesn't exist");

  Develop battle;
  battle.state_ = -1;
  battle.room_ = room;
  battle.floor_ = room->floor_;
  battle.staffs_ = room->GetCloneStaffsVector().ToArray();
  battle.params_ = battle.oldParams_ = StartingParams(battling::Project());
  battle.paramStocks_ = battle.paramFrames_ = battle.totalClearBonuses_ = Array<int>(PARAM_END);
  Restore(battle);

  // The middle of the team, the left one of two: position 2 of five members, 1 of four, 0 of one.
  const int caller = (staffs_.Length() - 1) / 2;
  for (int position = 0; position < staffs_.Length(); ++position) {
    Staff& staff = *staffs_[position];
    staff.SetPos(GetStaffDrawX(position), GetStaffDrawY(position));
    staff.ofx_ = ENTRY_OFFSET.x;
    staff.ofy_ = ENTRY_OFFSET.y;
    staff.ReadyToDevelop(position == caller);
  }
}

/// Nothing of the last battle may show, however that one ended.
void DevelopForm::ResetBoard() {
  frame_ = frame2_ = frame3_ = 0;
  workInt_ = {};
  select_ = 0;
  subForm_ = commandMenuForm_ = nullptr;
  darken_ = false;
  paramStrOffsetYs_ = paramStrSpeeds_ = paramStrFrames_ = {};

  effects_.clear();
  effectQueue_.clear();
  f_ = -1;
  numberEffects_ = {};
  smokeTextBuffer_.clear();
  strings_.clear();
}

void DevelopForm::NameSteps() {
  stepIdeaNames_ = {"", "", "", LT("おつかれさま"), LT("ﾃﾞﾊﾞｯｸﾞ"), LT("ﾃﾞﾊﾞｯｸﾞ終了")};
  const Proposal& project = battling::Project();
  // While an idea is still being chosen, its step has no name to show yet, so the names end one
  // step earlier.
  const int lastBegun = state_ == STATE_IDEA_COMBINATION ? step_ - 1 : step_;
  // A sequel knows its genre and content from the start, hence the higher lower bound. The upper
  // bound keeps the fixed captions of the later steps from being overwritten when step_ is already
  // past STEP_METHOD.
  const int lastKnown = std::clamp(lastBegun, project.IsSeries() ? STEP_CONTENT : STEP_GENRE, STEP_METHOD);
  for (int step = STEP_GENRE; step <= lastKnown; ++step) stepIdeaNames_[step] = project.GetIdeaName(step);
}

bool DevelopForm::Resume() {
  MyFormBase::Resume();
  return true;
}

bool DevelopForm::Finish() {
  MyFormBase::Finish();
  enemy_.OnFinish();
  helperList_.clear();
  effects_.clear();
  offscreen_ = Lib::Dispose(offscreen_);
  // Init takes a non-null develop_ for a battle to continue, so leaving it here would bring this
  // one back.
  develop_.reset();
  return true;
}

bool DevelopForm::GiveUp() {
  // Project() dereferences this pointer, so nothing below may ask for the title any more.
  apdat_->proposal_ = nullptr;
  apdat_->RemoveAllEffects(AppData::FORMID_DEVELOP);
  battling::Company().DecideWeather();
  battling::Company().RemoveAllTreasureBoxesAt(Player::TREASURE_BOX_GAME_DEVELOP);
  formMan_->menuForm_->SelectDevelopMenu();
  const bool hasLeft = formMan_->ChangeCurrentForm(apdat_->frmGame_);
  apdat_->AutoSave();  // a battle that still ran would hold it back
  return hasLeft;
}

void DevelopForm::StartDebug() {
  // Comes before the change of state, since IsDebug() goes by step_ alone.
  step_ = STEP_DEBUG;
  ChangeState(STATE_READY_NEXT_STEP);
  ++debugCount_;
  subForm_ = nullptr;  // else a time-out would take the notice that led here for its own
  for (const Ref<Staff>& staff : staffs_) {
    staff->attackCharge_ = 0;
    staff->DecidePower();
    staff->developState_ = Staff::DEVELOP_STATE_SIT_DOWN;
    staff->isProduceBug_ = false;
  }
  apdat_->AutoSave();
}

// The floor number from the save answers as long as no room is linked.
int DevelopForm::GetTeamFloor() const { return room_ ? room_->floor_ : floor_; }

bool DevelopForm::IsSpecialDevelop() const { return battling::Project().Check(Proposal::FLAG_SPECIAL_DEVELOP); }

bool DevelopForm::IsFestivalDevelop() const { return battling::Project().Check(Proposal::FLAG_FESTIVAL_DEVELOP); }

// The frame

bool DevelopForm::Update() {
  MyFormBase::Update();
  // Taking the menu out of the member makes its result count once; the next frame finds null.
  const Ref<SubForm> closedMenu = std::exchange(commandMenuForm_, nullptr);
  if (closedMenu && closedMenu->GetResult() == COMMAND_END_BATTLE) {
    LeaveChairs();
    RemoveAllEffects();
    ChangeState(STATE_ALL_CLEAR);
  }
  darken_ = false;
  music_.Play();

  if (AppData::IsPushSoftLabel(AppData::SOFT_MENU)) {
    darken_ = true;
    commandMenuForm_ = SubForm::CreateDevelopCommandMenu(IsDebug());
    return Push(commandMenuForm_);
  }
  if (AppData::IsPushSoftLabel(AppData::SOFT_STATE)) {
    darken_ = true;
    return Push(SubForm::CreateStaffStateList(GetTeamFloor(), 0, true));
  }
  // The check before every update stops a fast-forward as soon as an event or another form lies on
  // top, so the battle doesn't run on beneath it.
  for (int left = UpdatesInThisFrame(*canvas_); left > 0 && AppData::IsTopForm(this); --left) _update(left);
  return true;
}

bool DevelopForm::_update(int /*frameCount*/) {
  ReleaseQueuedEffect();
  // Comes before UpdateState, so a time-out found by the gauge is handled by the new state in the
  // same update.
  if (started_) UpdateFight();
  UpdateDisplayParams();
  UpdateState();
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) SkipClearTexts();
  AdvanceAnimations();
  UpdateSmokeText();
  UpdateEffect();
  return true;
}

void DevelopForm::UpdateFight() {
  for (const Ref<Staff>& staff : staffs_) staff->Update();
  enemy_.Update(GetEnemyX(), GetEnemyY());
  UpdateTimeGauge();
  if (!IsDebug()) JudgeTreasures();

  if (IsAllStaffsDowned()) {
    // The exchange sets the flag as it reads it; without it the event would start again at every
    // update while the team is down.
    if (!std::exchange(allStaffsDownTalk_, true)) StartEvent(EventIds::EV_ALL_STAFFS_DOWN);
  } else if (!IsDebug() && IsFighting()) {
    MoveMemberCursor();
    StartFightEvents();
  }
  ScrollHorizontalList(HELPER_CELL_WIDTH, HELPER_CELL_PITCH - HELPER_CELL_WIDTH);
}

// The time is up below 0, not at 0. From 100, with one tick each 4 updates, that is the 101st
// tick; while debugging, with 2 a tick, it is the 51st, which gives -2. The value is then put back
// to 0.
void DevelopForm::UpdateTimeGauge() {
  if (!CanAdvanceTimeGauge()) return;
  remainingTime_ = BattleRules::GetTimeAfter(frame_, remainingTime_, IsDebug());
  if (remainingTime_ >= 0) return;
  remainingTime_ = 0;
  for (const Ref<Staff>& staff : staffs_) staff->OnFinishStep();
  ChangeState(STATE_STEP_END_WAITING);
}

void DevelopForm::StartFightEvents() {
  const auto startOnce = [this](int eventId, auto concerns) {
    EventData* const event = battling::Tables().eventData_.Find(eventId);
    if (event && !event->IsExecuted() && std::ranges::any_of(staffs_, concerns)) event->StartEvent();
  };
  startOnce(EventIds::EV_FIRST_AURA_FULL, [](const Ref<Staff>& staff) { return staff->IsAuraGaugeMax(); });
  startOnce(EventIds::EV_FIRST_DEVELOP_HP_DOWN, [](const Ref<Staff>& staff) {
    // Members who are down have 0 and don't count; 29 percent brings the advice, 30 does not.
    const int ratio = staff->GetHpRatio();
    return ratio > 0 && ratio < WORRYING_HP_RATIO;
  });
}

// The key hides the texts in any state, but only in STATE_STEP_CLEAR does it also bring the old
// parameters level with the new ones and jump to the end of the pause.
void DevelopForm::SkipClearTexts() {
  clearAlpha_ = stepStrAlpha_ = 0;
  if (state_ != STATE_STEP_CLEAR) return;
  oldParams_ = params_;
  UpdateParamRanks();
  frame2_ = CLEAR_PAUSE_SKIPPED;
}

void DevelopForm::AdvanceAnimations() {
  CountUp(frame_);
  apdat_->resEffect_->seb[RESEFFECT_SEB_AURA]->Frame();
  apdat_->resCom_->seb[RESCOM_SEB_SLEEP]->Frame();
  apdat_->resDevelop_->seb[RESDEVELOP_SEB_SLEEP_STAFF]->Frame();
  apdat_->resDevelop_->seb[RESDEVELOP_SEB_AURA_STR]->Frame();
  UpdateParamLabels();

  int& delayed = enemyHpGauge_.delayedRatio;
  // Closes a tenth of the gap at each update: after a fall from 100 to 50 percent the first step
  // is 5 percent. The division drops fractions, so in whole percents the bar would halt up to 9
  // short; in units of 1/4096 that rest is invisible.
  delayed += (enemy_.GetHpRatio() * EnemyHpGauge::DELAYED_UNIT - delayed) / DELAYED_HP_LAG;
  enemyHpGauge_.frame = std::min(enemyHpGauge_.frame + 1, ENEMY_HP_GAUGE_FRAME_MAX);

  // Outside the enemy's attacks the shake is cleared at each update, so the board can't stay
  // displaced.
  if (state_ != STATE_ENEMY_ATTACK && state_ != STATE_ENEMY_ALL_ATTACK) drawOffsetX_ = drawOffsetY_ = 0;
  ++bug_.frame;
  bug_.swing = std::max(bug_.swing - 1, 0);
}
