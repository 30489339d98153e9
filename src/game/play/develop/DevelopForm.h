#pragma once

#include <algorithm>
#include <array>
#include <deque>
#include <memory>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/graphics/offscreen/Offscreen.h"
#include "framework/runtime/containers/FastVector.h"
#include "game/model/office/Vector2D.h"
#include "game/model/projects/Battlefield.h"
#include "game/model/projects/Develop.h"
#include "game/model/projects/Enemy.h"
#include "game/play/develop/BattleConstants.h"
#include "game/play/develop/BattleEffectKind.h"
#include "game/play/develop/OpeningWipe.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/toolkit/DragStep.h"
#include "game/screens/toolkit/Effects.h"
#include "game/screens/toolkit/MusicWithOpening.h"

class HelperData;
class Room;
class SaveReader;
class SaveWriter;
class SubForm;
class Treasure;

/// The development battle: the staff of one floor make a title by fighting one enemy for each step. One object serves
/// all battles; Init and Finish bracket each.
///
/// A member has two numbers: a `staffId` is its slot on the floor, an `index` or `position` its place in the team.
class DevelopForm : public MyFormBase, public Battlefield, public BattleConstants {
 public:
  /// The board's size. It is centred in a wider view and as high as the view.
  static constexpr int VIEW_W = 240;
  static inline int VIEW_H = 240;

  // DevelopForm.cpp: life and update
  DevelopForm();
  std::string GetTypeName() const override { return "DevelopForm"; }
  /// Continues develop_ when there is one, else starts a new battle.
  bool Init() override;
  bool Update() override;
  /// One update of the battle.
  bool _update(int frameCount);
  bool Resume() override;
  bool Finish() override;
  /// Drops the project and its boxes and returns to the office.
  bool GiveUp();
  void StartDebug();
  int GetTeamFloor() const;
  bool IsSpecialDevelop() const;
  bool IsFestivalDevelop() const;

  // DevelopFormSteps.cpp: the step machine
  void ChangeState(int state);
  void ChangeStep(int step) { step_ = step; }
  void AdvanceStep() { ++step_; }
  int GetStep() const override { return step_; }
  int GetState() const { return state_; }
  int GetRemainingTime() const override { return remainingTime_; }
  bool IsDebug() const override { return step_ > STEP_END; }
  bool IsFighting() const override { return state_ >= STATE_ENEMY_WAIT && state_ <= STATE_ENEMY_ALL_ATTACK; }
  /// From the enemy's entrance until the step is booked. After a restart all of that begins anew.
  bool IsInStep() const { return IsAlive() && IsStepState(state_); }
  /// The step is booked, and its boxes still fly to the chest.
  bool OwesBoxes() const { return IsAlive() && state_ == STATE_GET_TREASURE_BOX; }
  /// The fight is running: the enemy waits and lives, and a member stands.
  bool CanAdvanceTimeGauge() const;
  bool HelperIsShutdown() const { return remainingTime_ <= HELPER_SHUTDOWN_TIME; }
  IdeaData* GetCurrentStepIdea() const override;

  // DevelopFormRules.cpp: parameters, hits, bugs and the enemy's reports. BattleRules tells what they are worth.
  /// The quality rank of a parameter's value, 0 to 6.
  static int GetRankByParam(int param) { return Develop::GetRankByParam(param); }
  void UpdateParamRanks();
  int GetParam(int type) const;
  void AddParam(int type, int value);
  void AddParamStock(int type, int stock);
  static Array<int> SplitParamStock(int stock);
  /// Draws the bonus for the project's idea of that type.
  Array<int> GetCombinationBonusParams(int ideaType);
  int GetCombinationSkillBonusRate() const;
  void OnStaffAttackHit(int staffId, int damage, int stateEffect, int seb);
  void LaunchAttackDamageNum(int damage, int staffId, int attribute, int paramType, int bonusParam, int seb);
  void DamageEnemy(int damage, int attribute, int staffId);
  void BombAttack(int damage, int attribute, int staffId) override;
  void OnBonusIconHit(int attribute, int paramType, int value, int staffId);
  void OnClearBonusIconHit(int add, int paramType);
  int DecideBugsNum() override;
  int GetBugsNum() const override { return bug_.now; }
  void AddBug(int num);
  void OnBugHit(int num);
  /// While debugging, the swarm's HP too.
  void RemoveBugs(int num);
  /// `rate` in percent.
  void MultiplyBugsNum(int rate);
  void OnEnemyAttack(bool all) override;
  void OnEnemyAttackHit(int staffId, int enemySkillDataId, int power);
  void OnEnemyAttacked() override;
  void OnEnemyDown() override;
  void OnEnemyDestroy() override { frame2_ = 0; }
  void SetDamageReductionRate(int rate) { damageReductionRate_ = rate; }
  void ExecDevelopCompleteTalk();

  // DevelopFormTeam.cpp: members, auras and recovery. A lookup that finds nobody answers null.
  const Team& GetStaffsVector() const { return staffs_; }
  Ref<Staff> GetStaff(int staffId) const;
  Ref<Staff> GetStaffAt(int position) const override;
  Ref<Staff> GetStaffRandom() const;
  Ref<Staff> GetStaffCloneRandom() const;
  Team GetAliveStaffs() const override;
  Ref<Staff> GetAliveStaffRandom() const;
  Team GetTargetAttributeStaffs(int attribute) const override;
  Ref<Staff> GetTargetAttributeStaffRandom(int attribute) const;
  Array<int> GetStaffDataIdList() const;
  int CountAttributeNumOf(int attribute) const;
  /// As counted when the battle began.
  int GetAttributeNumOf(int attribute) const;
  int GetAttributeCombiBonusRatio() const override;
  /// Also true for an empty team.
  bool IsAllStaffsDowned() const;
  bool AllStaffsAreAlive() const;
  bool IsAllStaffsHpMax() const;
  bool AllStaffsAreAura() const;
  int GetAuraGaugeMaxStaffsNum() const;
  /// Fires every full gauge and answers how many.
  int StartAuraAllStaffs();
  /// Every living member gets an aura without spending the gauge.
  void StartAllStaffsAura();
  void ChargeAllStaffsAuraMax();
  /// `valueType` is a RECOVERY_VALUE_TYPE; a `value` of -1 restores all HP.
  void RecoveryHpStaffs(const Team& staffs, int value, int valueType);
  void RecoveryHpAllStaffs(int value, int valueType);
  void RecoveryHpMaxAllStaffs() { RecoveryHpAllStaffs(-1, RECOVERY_VALUE_TYPE_RATE); }
  void RecoveryHpStaffAndBothSides(const Staff& staff, int value) override;
  void RevivalAllStaffs(int recoveryHpRate);

  // DevelopFormHelpers.cpp: the effects of the guests whom the player calls
  bool NeedsHelp(const HelperData& helper) const override;
  void TakeHelp(HelperData& helper) override;

  // DevelopFormTreasures.cpp. With `directGet` a box flies straight to the chest instead of the row.
  /// Of a random type, or none.
  void ObtainTreasureBox(bool directGet);
  void ObtainTreasureBox(bool directGet, int type);
  /// To the base rate of this kind of development and this step.
  void ResetTreasureGetRate();
  void MoveTreasuresToChest();
  void OnTreasureBoxArrived(Treasure& treasure);
  /// In the chest, while the step can have to begin again.
  int CountBoxesOfStep() const;

  // DevelopFormSave.cpp: the suspended battle in the game save
  void Serialize(SaveWriter& out) const;
  /// Leaves the battle in develop_ for the next Init.
  void Deserialize(SaveReader& in);
  /// Links it to the floors and their staff, once those are loaded.
  void DeserializeFinal();

  // DevelopFormTouch.cpp: touches, keys and the helper strip
  bool OnTouchEvent(const TouchEvent& e) override;
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;

  // DevelopFormLayout.cpp: places on the board
  static int GetBaseX(int /*layer*/) { return 0; }
  static int GetBaseY(int layer);
  /// The board's left edge in the view.
  int GetBoardX() const;
  static int GetEnemyX();
  static int GetEnemyY();
  static int GetEnemyCenterX();
  static int GetEnemyCenterY();
  int GetStaffDrawX(int index) const;
  int GetStaffDrawY(int index) const;
  /// Where the enemy's shots land.
  int GetTargetStaffX(const Staff& staff) const;
  int GetTargetStaffY(const Staff& staff) const;
  static int GetGameParamDrawX(int type, int ofx);
  static int GetGameParamDrawY(int type, int ofy);
  static int GetTreasureBoxDrawX(int ofx);
  static int GetTreasureBoxDrawY(int ofy);
  static int GetBugDrawCenterX(int ofx);
  static int GetBugDrawCenterY(int ofy);
  /// Where the step's boxes wait, in a row above the board.
  Vector2D GetTreasurePlace(int index) const;

  // DevelopFormDrawing.cpp: the pass on the screen
  void Draw(Graphics& g) override;
  /// Also puts the members on the line from which they walk in.
  bool InitOffScreen();
  void AddString(std::string_view str, int color, int x, int y, int anchor, int fitWidth = 0) override;

  /// 0 or 1, in turn: captions bob by it.
  int GetBobY() const { return frame_ / 10 % 2; }
  /// The frame of the icon that the member throws.
  int GetBlowIcon(const Staff& staff) const;

  // DevelopFormPieces.cpp: what other screens draw too
  void DrawBug(Graphics& g, int x, int y, int frame) { DrawBugScale(g, x, y, frame, 100); }
  void DrawBugScale(Graphics& g, int x, int y, int frame, int scale) override;
  /// The more bugs, the larger.
  void DrawBugScale(Graphics& g, int x, int y, int frame);
  void DrawHelpersNum(Graphics& g, int x, int y);
  // A board of fixed size and its pieces, which no screen shows at present
  void DrawMain(Graphics& g);
  static int GetOffsetY() { return 25; }
  void DrawCursorRect(Graphics& g, int x, int y, int w, int h);
  void DrawInspirationPointRatio(Graphics& g, int x, int y);
  void DrawInspirationPointGauge(Graphics& g, int x, int y);

  // DevelopFormEffects.cpp. `formId` is ignored: these effects belong to the battle.
  void AddEffect(const BattleEffect& effect, int formId = 0);
  template <class Kind>
  bool HasEffect() const {
    return std::ranges::any_of(effects_,
                               [](const BattleEffect& effect) { return std::holds_alternative<Kind>(effect); });
  }
  void UpdateEffect();
  void RemoveEffect(int index);
  void RemoveAllEffects();
  /// An icon that flies to (tx, ty) and adds its value there; a negative `speed` backs away first.
  void ShootParamIcon(int x, int y, int seb, int paramType, int staffId, int tx, int ty, int speed, int scale,
                      int clearBonus, int value, int attribute);
  void AddJumpNumberEffect(int value, int x, int y, int seb) { numberEffects_.AddJumpNumberEffect(value, x, y, seb); }
  void AddSmokeText(std::string_view text);
  void Shake();
  /// The box is one of this step and has not been lost.
  bool HoldsTreasure(const Ref<Treasure>& treasure) const;

  // DevelopFormImpacts.cpp: blows and shots set out and reach their goal
  void OnStaffThrow(const Staff& staff, bool isBug) override;
  void OnEnemyShot(const Staff& target, int enemySkillDataId, int power) override;
  void OnEnemyBlockAppear(int x, int y) override { AddEffect(battle_effects::BlockFlash{x, y}); }
  void OnEnemyBurst() override;
  void OnBlowArrived(int staffId, int power);
  void OnShotArrived(int staffId, int enemySkillDataId, int power);

  std::unique_ptr<Develop> develop_;  // the battle of a loaded save, until Finish
  int step_ = STEP_GENRE;
  int state_ = -1;
  int remainingTime_ = 100;  // of the step
  Room* room_ = nullptr;
  Team staffs_;  // battle copies of the floor's staff, in desk order
  Enemy enemy_;
  Array<int> params_ = Array<int>(PARAM_END);
  BugCounter bug_;
  int debugCount_ = 0;  // debug phases started
  bool isIdeaSelected_ = false;
  bool isFirstIdeaCombi_ = false;  // the step's idea makes a combination that is new
  // What helpers have done, for the rest of the step
  bool isGetTreasureDirectly_ = false, isBetterCompatibility_ = false;
  int damageReductionRate_ = 0;  // percent
  /// Those who are paid, but whose effect isn't in the save. Should the step have to begin again, they help then.
  Array<HelperData*> stepHelpers_;

 private:
  struct RecordedText {
    std::string text;
    int color, x, y, anchor, fitWidth;
  };
  struct SmokeText {
    std::string text;
    int frame = 0;
  };
  /// A parameter as the board shows it.
  struct ShownParam {
    int now = 0;                 // the value shown, which glides from `from` to the parameter
    int from = 0, frame = 0;     // at the last gain; updates since then
    int gain = 0, gainLeft = 0;  // that gain, and the updates for which it still shows
  };
  struct EnemyHpGauge {
    int frame = 0, oldRatio = 0;  // updates since a hit, and the percentage before it
    int delayedRatio = 0;         // follows the enemy's HP, in parts of a percent
    static constexpr int DELAYED_UNIT = 4096;
  };

  // DevelopForm.cpp
  void SetUpNewBattle();
  void ResetBoard();
  void NameSteps();
  void UpdateFight();
  void UpdateTimeGauge();
  void StartFightEvents();
  void SkipClearTexts();
  void AdvanceAnimations();

  // DevelopFormSteps.cpp: one for each state
  static bool IsStepState(int state);
  void UpdateState();
  void UpdateStaffEntry();
  void UpdateEnemyAppear();
  void UpdateEnemyWait();
  void UpdateEnemyAttack();
  void UpdateEnemyDestroyed();
  void UpdateReadyNextStep();
  void UpdateStepEndWaiting();
  void UpdateTimeout();
  void UpdateStepClear();
  void UpdateAllClear();
  void UpdateGettingTreasureBox();
  void UpdateIdeaCombination();
  void UpdateWaitingForBonus();
  // And their parts
  /// What lasts for one step: the time, the helpers' effects, the rank experience.
  void ResetStep();
  void BeginFight();
  bool IsTimedOut() const { return remainingTime_ < 1 && enemy_.GetHp() > 0; }
  void BookStep();
  /// To the next idea's choice, or to the end. True at the end.
  bool LeaveStep();
  void LeaveChairs();
  void FinishTitle();

  // DevelopFormRules.cpp
  void HitIdea(int staffId, int damage, int seb);
  void HitBugs(int damage);
  /// Launches the next pieces of paramStocks_. False when none were left.
  bool LaunchClearBonuses();
  /// From the enemy to the parameter's place in the box.
  void ShootToParamBox(int paramType, int staffId, int scale, int clearBonus, int value, int attribute);
  void BounceParamLabel(int paramType);
  void UpdateDisplayParams();
  void UpdateParamLabels();
  /// One update of the count-up that pays rankExp_. False once it is over.
  bool CountUpRankExp();

  // DevelopFormTeam.cpp
  void CountAttributes();
  void ShowAttributeBonus();
  void FireSkill(Staff& staff);
  void ShowRecovery(const Staff& staff);

  // DevelopFormTreasures.cpp
  void InitTreasures();
  /// Rolls for a box at each judge point that the enemy's HP has passed.
  void JudgeTreasures();
  int ChooseTreasureType() const;
  void LoseTreasures();

  // DevelopFormSave.cpp
  void Restore(const Develop& saved);

  // DevelopFormTouch.cpp
  void OnTouchMember(int position);
  bool OnTouchHelper(int row);
  void MoveMemberCursor();
  void InitHelperStrip();
  /// The president first, helpers without calls last.
  void RefreshHelperList();
  void DragHelperStrip(const TouchEvent& e);
  /// The finger on the strip moves it, and means no helper.
  bool IsHelperStripDragged() const;
  /// Answers the first cell shown.
  int MoveHelperCursor(int step, int firstShown);
  void CoastHelperStrip();
  void ClampHelperStrip();
  void OnTouchCamera(int type, int v, const TouchEvent& e);
  /// Keys and fling of the helper strip. Answers the key that moved its cursor, or 0.
  int ScrollHorizontalList(int w, int space);

  // DevelopFormLayout.cpp
  Vector2D GetStaffBoxPos(int index) const;

  // DevelopFormDrawing.cpp
  void _draw(Graphics& g);
  void DrawSpaceBg(Graphics& g);
  void DrawBoardPicture(Graphics& g);
  void DrawStrings(Graphics& g);
  void DrawFirstCombination(Graphics& g);
  void DrawRankExp(Graphics& g);
  void DrawTreasureList(Graphics& g);
  void DrawStaffAuraOrSkillStrs(Graphics& g);
  void AddHelperListTouch(Graphics& g);
  void AddScrollListAreaTouch(Graphics& g, int x, int y, int w, int h);
  void InitWipe();
  /// At its end it starts the staff's entry and the opening event.
  void UpdateWipe();
  void DrawWipe(Graphics& g);

  // DevelopFormBoard.cpp
  bool DynamicRender(Graphics& g, Offscreen& offscreen);
  Offscreen::Layout GetLayoutMethod() const;
  void DrawBg(Graphics& g, int width);
  void DrawGameParamBox(Graphics& g);
  void DrawGameName(Graphics& g, int x, int y);
  void DrawGameParam(Graphics& g, int type, int x, int y);
  void DrawWorkPlace(Graphics& g);
  void DrawTimeGauge(Graphics& g, int x, int y);
  void DrawBug(Graphics& g, int x, int y);
  void DrawEnemyStatus(Graphics& g, int x, int y);
  void DrawHorizontalDelayMeter(Graphics& g, int x, int y, int width, int ratio, int delayedRatio);
  void DrawTarget(Graphics& g, int x, int y);
  void DrawTreasureBox(Graphics& g, int x, int y);
  void DrawStepIdeaName(Graphics& g, int x, int y);
  void DrawMeetingPoint(Graphics& g, int x, int y);
  void DrawHelperList(Graphics& g);
  void DrawHelperCell(Graphics& g, const HelperData& helper, int x, int y, int stripX);

  // DevelopFormStaffArea.cpp: the members on the board
  void DrawStaffArea(Graphics& g);
  void DrawStaffBox(Graphics& g, Staff& staff, int x, int y, int index);
  void DrawDownedStaff(Graphics& g, Staff& staff, int x, int y);
  /// A tap on the member would fire the aura or the skill.
  bool OffersSkill(const Staff& staff) const;
  void DrawWorkstation(Graphics& g, Staff& staff, int x, int y);
  void DrawStaff(Graphics& g, Staff& staff, int x, int y);
  void DrawChargeGauge(Graphics& g, const Staff& staff, int x, int y);
  void DrawVerticalGauge(Graphics& g, int x, int y, int width, int height, int ratio, int barColor);
  void DrawHpGauge(Graphics& g, const Staff& staff, int x, int y);
  void DrawLikeAndDislike(Graphics& g, const Staff& staff, int x, int y);
  void DrawMatchMark(Graphics& g, const Staff& staff, int x, int y);
  void DrawSkillHintAndFlash(Graphics& g, const Staff& staff, int x, int y);
  void DrawCharge(Graphics& g, const Staff& staff, int x, int y);
  /// Until the first card has come, the levels stand over the members, where the idea's plate would be.
  bool ShowsLevels() const {
    return state_ == STATE_STAFF_ENTRY || (state_ == STATE_ENEMY_APPEAR && step_ == STEP_GENRE);
  }
  void DrawLevel(Graphics& g, const Staff& staff, int x, int y);

  // DevelopFormImpacts.cpp
  /// A MATCH_*; even against the bugs.
  int GetMatch(const Staff& staff) const;
  /// One better while the helper of that effect is at work.
  int GetHelpedMatch(const Staff& staff) const;
  /// What is left of the damage after the member or a neighbour has tried to guard.
  int TryGuard(const Staff& target, int damage);

  // DevelopFormEffects.cpp
  /// Every third call moves a record from effectQueue_ to effects_.
  void ReleaseQueuedEffect();
  /// Queues the banner of a cleared step.
  void QueueClearBanner(bool firstClear);
  /// A caption (STR_SEB_FRAME_*) over the member.
  void AddToast(const Staff& staff, int frame);
  /// Flies the box from its start to its end; a flight of the same box that still runs is dropped.
  void AddTreasureFlight(const Ref<Treasure>& treasure, int fromX, int fromY, int toX, int toY);
  /// False when that has removed it.
  bool AdvanceEffect(int index);
  void DrawEffect(Graphics& g);
  void UpdateSmokeText();
  void DrawSmokeText(Graphics& g, int ofx, int ofy);

  // The step machine
  int frame_ = 0;
  int frame2_ = 0, frame3_ = 0;  // of the state
  int frame4_ = 0;               // of the rank experience's count-up
  int processStep_ = 0;          // the phase of the enemy's entrance
  std::array<int, INT_END> workInt_{};
  bool started_ = false;  // all members have sat down
  bool allStaffsDownTalk_ = false;
  int floor_ = 0;           // as read from a save
  MusicWithOpening music_;  // never restarted: its opening plays once a run
  Ref<SubForm> subForm_, commandMenuForm_;
  std::array<std::string, STEP_DEBUG_END + 1> stepIdeaNames_;
  int clearAlpha_ = 255, stepStrAlpha_ = 255;
  bool darken_ = false;

  // Parameters and bonuses
  Array<int> paramStocks_ = Array<int>(PARAM_END);        // won by a defeat, still to fly to the parameter box
  Array<int> paramFrames_ = Array<int>(PARAM_END);        // pieces of each stock that were launched
  Array<int> totalClearBonuses_ = Array<int>(PARAM_END);  // arrived in this step
  Array<int> oldParams_ = Array<int>(PARAM_END);          // at the end of the last step
  std::array<ShownParam, PARAM_END> displayParams_{};
  std::array<int, PARAM_END> paramStrOffsetYs_{}, paramStrSpeeds_{}, paramStrFrames_{};  // the labels' bounce
  EnemyHpGauge enemyHpGauge_;
  int qualityRate_ = 100;  // percent of a combination bonus
  int rankExp_ = 0;        // earned in this step
  int rankExpStock_ = 0;   // the part of it that is paid out
  std::array<int, 5> attributeNumList_{};
  int attributeCombiBonus_ = ATTRIBUTE_BONUS_TYPE_NONE;

  // Treasures
  int treasureGetRate_ = 0;                     // chance in percent at the next judge point
  Array<bool> isTreasureBoxJudged_;             // by judge point of the step
  std::array<int, 10> treasureRankUpValues_{};  // by treasure type
  int treasuresNum_ = 0;                        // bonus boxes still to drop
  FastVector<Array<int>> treasureStock_;        // records of the boxes that went straight to the chest
  Array<Ref<Treasure>> tempTreasureStock_;      // the boxes of this step
  bool isGottenResume_ = false, isGottenMeeting_ = false, isGottenIdeaPiece_ = false;
  /// As the step began. A save amid it stores these.
  struct {
    int boxes = 0;  // in the chest
    bool resume = false, meeting = false, ideaPiece = false;
  } beforeStep_;
  bool isNoResumeAndMeeting_ = false;
  int treasureBoxFrame_ = -1;

  // Cursors and the helper strip
  int select_ = 0;        // a position in the team
  int selectHelper_ = 0;  // a helper's row
  Array<HelperData*> helperList_;
  Vector2D cursorPos_;
  int listBoxWidth_ = 0, space_ = 0, numMaxViewW_ = 0, numElements_ = 0;
  int scrollValue_ = 0;  // the first cell shown
  int touchScroll_ = 0;  // pixels, 0 or less
  float touchScrollSpeed_ = 0, touchScrollDecimal_ = 0;
  int touchDragDistance_ = 0;
  DragStep touchCameraPoint_;

  // Effects
  Array<BattleEffect> effects_;
  std::deque<BattleEffect> effectQueue_;
  int f_ = -1;             // updates since the queue was filled; -1 while it is idle
  Effects numberEffects_;  // holds jumping numbers only
  std::deque<SmokeText> smokeTextBuffer_;
  int drawOffsetX_ = 0, drawOffsetY_ = 0;  // the shake

  // Drawing
  Ref<Offscreen> offscreen_;
  Array<RecordedText> strings_;
  OpeningWipe wipe_;
};
