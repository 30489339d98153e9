#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/runtime/containers/FastVector.h"
#include "game/model/office/Node.h"
#include "game/model/office/Vector2D.h"
#include "game/model/staff/StaffConstants.h"

class Avatar;
class Enemy;
class EnemySkillData;
class Graphics;
class IdeaData;
class ItemData;
class JobData;
class Room;
class SaveReader;
class SaveWriter;
class SkillData;
class StaffData;

/// An employee on a floor or in the waiting room, a copy of one in a battle or a scene, or a friend's leader.
class Staff : public StaffConstants, public std::enable_shared_from_this<Staff> {
 public:
  // StaffRecord.cpp
  /// -1 gives a blank member, to be read from a save.
  explicit Staff(int staffDataID = -1);
  Staff(const Staff&) = delete;
  Staff& operator=(const Staff&) = delete;
  static Ref<Staff> CreateStaff(int staffDataID) { return New<Staff>(staffDataID); }
  /// A copy for a battle or a scene, with a unique id of its own. Never put one on a tile.
  Ref<Staff> Clone();

  void BitOn(int bit) { flag_ |= bit; }
  void BitOff(int bit) { flag_ &= ~bit; }
  bool Check(int bit) const { return (flag_ & bit) != 0; }
  bool IsSubStaff() const { return Check(FLAG_WAITING_ROOM); }
  bool IsLeader() const { return Check(FLAG_LEADER); }
  void SetLeader(bool leader) { leader ? BitOn(FLAG_LEADER) : BitOff(FLAG_LEADER); }
  void SetRoom(Room* room) { room_ = room; }
  /// -1 without a floor.
  int GetFloor() const;
  int GetRoomType() const { return 0; }

  const std::string& GetFirstName() const { return firstName_; }
  const std::string& GetLastName() const { return lastName_; }
  void SetFirstName(std::string name) { firstName_ = std::move(name); }
  void SetLastName(std::string name) { lastName_ = std::move(name); }
  std::string GetFullName() const;
  std::string GetProfile(int type) const;
  int GetCost() const { return cost_; }
  void SubCost(int value);
  bool IsFavorite(const ItemData* item, bool containsHobby = true) const;
  bool IsHobby(const ItemData* item) const;

  int GetExp() const { return exp_; }
  int GetExpStock() const { return expStock_; }
  void AddExpStock(int exp);
  /// One step of the flow from the stock. True when the level rose.
  bool UpdateExp();
  /// Takes one step's worth from the stock without crediting it.
  int ExpendExpStock();
  /// The experience that leads to `lv` from the level below.
  static int GetLvExp(int lv);
  int GetLvExpRatio() const;
  int GetRemaingExpNextLv() const;
  bool IsJobLvMax() const;

  int GetParam(int type) const { return GetParam(type, level_); }
  int GetParam(int type, int level) const;
  int GetBaseParam(int type) const { return GetBaseParam(type, level_); }
  int GetBaseParam(int type, int level) const;
  int GetJobParam(int type, int level) const;
  /// With the hit points.
  int GetTotalParam() const;
  /// Without them.
  int GetParamAvg() const;
  void AddParam(int type, int value);
  void AddItemEffectParam(int type, int value) { itemEffectParams_[type] += value; }
  int GetMotivation() const;
  int GetMotivationParamUpRatio() const;
  void PlusProposalChoiceCount();

  int GetHp() const { return hp_; }
  void SetHp(int hp) { hp_ = hp; }
  int GetHpRatio() const;
  /// True when the hit points are full.
  bool RecoverHp(int value);
  void RecoverHpMax();
  void ClampHpMax();
  void AddRecoveryHpStock(int value);
  void UpdateRecoveryHp();

  JobData* GetJob() const;
  int GetJobId() const { return jobId_; }
  void SetJobId(int jobId) { jobId_ = jobId; }
  std::string GetJobName() const;
  int GetJobType() const;
  int GetJobIcon() const;
  int GetJobMaxLv() const;
  int GetJobSpeed() const;
  bool IsJobRankMax() const;
  /// The job group.
  int GetAttribute() const;
  std::string GetAttributeNameWithPic() const;

  /// Null without a skill.
  SkillData* GetSkill() const;
  void ChangeSkill(int skillId) { skillId_ = skillId; }
  /// Spends a full aura gauge.
  void UseSkill();

  bool IsEvolutionItem(const ItemData* item) const;
  int GetEvolutionItemDataId(int index) const;
  FastVector<ItemData*> GetEvolutionItemList() const;
  void ThrowEvolutionItem(int index) { evolutionItemStates_ |= 1 << index; }
  bool IsEvolutionItemThrown(int index) const { return (evolutionItemStates_ & 1 << index) != 0; }
  int GetEvolutionItemThrownNum() const;
  bool IsAllEvolutionItemsThrown() const { return GetEvolutionItemThrownNum() == EVOLUTION_ITEMS_NUM; }
  int GetRemaingEvolveCount() const;
  void SubEvolvedCount(int value) { evolvedCount_ -= value; }
  /// How many evolutions more all jobs ahead would take; below 1 the remaining ones are enough.
  int GetMissingEvolveCount() const;
  bool IsEvolutionOk() const;
  /// Null at the last job.
  JobData* GetEvolutionJob() const;
  std::string GetEvolutionJobName() const;
  void EvolveJob();

  // StaffBehaviour.cpp
  void Update();
  void ChangeState(int state);
  int GetState() const { return state_; }
  int GetMoveMode() const { return moveMode_; }
  bool IsSitting() const { return Check(FLAG_SITTING); }
  bool IsTyping() const { return Check(FLAG_TYPING); }
  bool IsReservedTalk() const { return Check(FLAG_RESERVED_TALK); }
  void ReserveTalk() { BitOn(FLAG_RESERVED_TALK); }
  bool HasObj() const { return objIndex_.x != -1 && objIndex_.y != -1; }
  void ResetObjIndex() { objIndex_ = {-1, -1}; }

  void GotoDesk();
  void GotoEquip();
  /// Gives up the equipment at objIndex_ without counting a use.
  void ReleaseReservation();
  void OnStartTyping();
  void OnEndTyping();
  void OnOpenDoor();
  void OnPunch();
  void OnEquipDestroyed();
  void OnDeskDestroyed();
  void OnColleagueRemoved();
  void OnRemovedFromCurrentFloor();
  void Dismissal();

  // StaffTalk.cpp
  void GotoTalk();
  void OnInvitedTalk(const Staff* staff);
  void OnFinishTalk();

  // StaffWalking.cpp
  void SetPos(float x, float y) { x_ = x, y_ = y; }
  /// To the goal of the move mode.
  void SearchRoute();
  bool SearchRoute(int startX, int startY, int goalX, int goalY);
  void AddRouteNode(Vector2D node);
  void ReadyToNextNode();
  void Move();
  void OnArriveNextNode(int goalX, int goalY);
  void OnArriveGoal();
  bool IsDash() const { return Check(FLAG_PLANNING | FLAG_PLATFORM_DEVELOP | FLAG_REINFORCE); }

  // StaffPlanning.cpp
  void OnStartTeamWork();
  void OnEndTeamWork();
  /// Begins a plan, or goes on with the one that the member has begun elsewhere.
  void OnStartPlanning();
  void OnEndPlanning();
  void OnStartPlatformDevelop();
  void OnEndPlatformDevelop();
  void OnStartReinforce();
  void OnEndReinforce();

  /// Of this round of planning; it may be handed in already.
  bool HasPlan() const { return targetQualityPoint_ > 0; }
  void ForgetPlan() { targetQualityPoint_ = 0; }
  void UpdatePlanning2(std::int64_t elapsedTime);
  /// It is written and will be handed in at the desk.
  bool IsPlanDue() const;
  int DecideTargetQualityPoint() const;
  void RaisePlanQualityBySkill(IdeaData* genre);
  int GetPlanningFinishFrameTime() const;
  std::int64_t GetPlanningFinishMilliSecondsTime() const;
  int GetPlanningRate() const;
  void AddPlatformContentParam();

  void AddMeetingPointGauge(int value);
  void AddInspirationPoint(int min, int max);
  /// A random draw, with the company's president in the chair.
  int GetIdeaPoint() const;
  int GetIdeaPoint(const Ref<Avatar>& avatar) const;
  void UpdateMeeting();

  // StaffBattleStates.cpp
  void ReadyToDevelop(bool isFukidashiCaller);
  void SetEnemy(Enemy* enemy) { enemy_ = enemy; }
  void UpdateDevelop();
  int GetDevelopState() const { return developState_; }
  bool IsAlive() const { return hp_ >= 1 || developState_ != DEVELOP_STATE_DOWN; }
  void OnStartStep();
  void OnFinishStep();
  void OnFinishDevelop();
  /// Writes hit points and aura gauge back to the original.
  void OverwriteOriginalFields();
  void ChangeStateToWait();
  void ChangeStateToDown();

  // StaffBattle.cpp
  int GetSpeed() const;
  int GetPower() const { return power_; }
  void DecidePower();
  void Attack();
  void ShootBug();
  void OnAttacked(int power);
  void OnSpecialAttacked(const EnemySkillData* enemySkillData);
  void RecoverBodyState();

  void AddAuraGauge(int value);
  bool IsAuraGaugeMax() const { return auraGauge_ >= AURA_GAUGE_MAX; }
  bool IsAura() const { return auraTime_ > 0; }
  void StartAura(bool useGauge = true);
  void EndAura();

  // StaffDrawing.cpp
  int GetSebId() const { return sebId_; }
  void ChangeSeb(int sebId) { sebId_ = sebId; }
  void AdvanceSebFrame(int interval);

  // At the member's own position
  void Draw(Graphics& g);
  void Draw(Graphics& g, int ofx, int ofy);
  void DrawScale(Graphics& g, int scale);
  // At a given position
  void Draw(Graphics& g, int x, int y, int sebId) { Draw(g, x, y, sebId, sebFrame_); }
  void Draw(Graphics& g, int x, int y, int sebId, int frame) { Draw(g, x, y, 0, 0, sebId, frame); }
  void Draw(Graphics& g, int x, int y, int ofx, int ofy, int sebId, int frame);
  void DrawScale(Graphics& g, int x, int y, int scale) { DrawScale(g, x, y, scale, sebId_); }
  void DrawScale(Graphics& g, int x, int y, int scale, int sebId);
  // A staff type, or the first character picture
  static void DrawStaff(Graphics& g, int x, int y, int seb);
  static void DrawStaff(Graphics& g, int x, int y, int seb, int staffDataId, int frame = 0);
  static void DrawStaffScale(Graphics& g, int x, int y, int seb, int scale);
  static void DrawStaffScale(Graphics& g, int x, int y, int seb, int scale, int staffDataId, int frame = 0);

  void DrawHpGauge(Graphics& g, int ofx, int ofy);
  void DrawPlanningFukidashi(Graphics& g, int ofx, int ofy);
  void DrawMeetingPointGauge(Graphics& g, int ofx, int ofy);
  void DrawAura(Graphics& g, int ofx, int ofy);

  // The text balloon. Of a list one text is drawn at random.
  void AddFukidashi(std::string_view str, int color);
  void AddFukidashi(std::span<const std::string_view> strList);
  void AddFukidashi(std::span<const std::string_view> strList, int color);
  void UpdateFukidashi();
  void DrawFukidashi(Graphics& g, int ofx, int ofy);
  // The balloon of the phrases in Phrases::FUKIDASHI
  void AddFukidashi_(int id, int delay, int offsetY);
  void AddFukidashi_(std::span<const int> ids, int delay = 0, int offsetY = 0);
  void UpdateFukidashi_();
  void DrawFukidashi_(Graphics& g, int ofx, int ofy);
  void DrawFukidashiAt(Graphics& g, int x, int y);

  // StaffSave.cpp
  void Serialize(SaveWriter& out) const;
  void Deserialize(SaveReader& in);
  /// After all blocks of the save are read.
  void DeserializeFinal();
  // The short record that friends receive
  void SerializeLeaderData(SaveWriter& out) const;
  void DeserializeLeaderData(SaveReader& in);

  // Who and where
  StaffData* staffData_ = nullptr;
  int uniqueId_ = 0;
  std::string firstName_, lastName_;
  Room* room_ = nullptr;  // null in the waiting room
  int floor_ = 0;         // as read from the save; ask GetFloor()
  int id_ = -1;           // the slot on the floor or the place in the waiting room
  int deskId_ = -1;       // in the floor's objChips_
  int flag_ = FLAG_NEW | FLAG_NEW_FUKIDASHI;
  int cost_ = 0;

  // Growth
  int jobId_ = 0, skillId_ = -1;
  int level_ = 1, exp_ = 0, expStock_ = 0;
  int expendStep_ = 8192;  // experience that flows in one step, in 4096ths
  int nextLvExp_ = 0;      // only saved
  Array<int> params_;      // counters of the status screen; GetParam() doesn't read them
  Array<int> itemEffectParams_ = Array<int>(PARAM_END);
  int proposalChoiceCount_ = 0;  // motivation
  FastVector<int> masterJobIdList_;
  int evolutionItemStates_ = 0;  // a bit for each item that was given
  int evolvedCount_ = 0;

  // Hit points
  int hp_ = 100;
  int recoveryHpStock_ = 0;
  int frameToStartRecovery_ = 0, frameToHideHpGauge_ = 0;
  int recoveryEffectFrame_ = -1;

  // Behaviour
  int state_ = STATE_WAIT_BACK_OF_DOOR, moveMode_ = MOVE_MODE_GOTO_DESK;
  int frame_ = 0;              // ticks in the state
  Vector2D objIndex_{-1, -1};  // the tile of the goal
  Vector2D oldIndex_{-1, -1};  // the tile whose list holds the member
  int colleagueId_ = -1;       // slot of the talk partner
  int typingFrame_ = 0, talkFrame_ = 0, waitingBackOfDoorFrame_ = 0;

  // Walking
  float x_ = 0, y_ = 0;    // the feet, in room-local pixels
  float dx_ = 0, dy_ = 0;  // step of one tick
  float speed_ = 0;
  Array<Node> route_;  // the next waypoint first
  std::optional<Node> lastNode_;
  int moveFrame_ = 0;

  // Planning
  int planQuality_ = 0, targetQualityPoint_ = 0;
  int planningRate_ = 0, oldPlanningRate_ = 0;
  std::int64_t planningElapsedTime_ = 0, planningTotalElapsedTime_ = 0;  // milliseconds
  int planningEndDelayFrame_ = -1;                                       // -1 until the plan is complete
  int meetingPointGauge_ = 0, lastMeetingPoint_ = 0, meetingPointFrame_ = 0;

  // In STATE_MEETING
  int processStep_ = MEETING_STEP_ENTERING;
  int oldState_ = 0, oldSebId_ = 0;
  float vx_ = 0, vy_ = 0, dx2_ = 0, dy2_ = 0, accel_ = 0.5f;

  // As a copy in a battle
  std::weak_ptr<Staff> original_;
  int originalUnipueId_ = -1;  // as read from the save
  Enemy* enemy_ = nullptr;
  int developStaffId_ = 0;  // position in the team, which has no gaps
  int developState_ = DEVELOP_STATE_ENTRY, developStateBackup_ = DEVELOP_STATE_ENTRY;
  int frame2_ = 0, damagedFrame_ = 0;
  int attackCharge_ = 0, power_ = 0;
  int attack_frame_frame_ = -1;  // of the attack flash
  int auraGauge_ = 0, auraType_ = 0, auraTime_ = 0;
  int bodyStateTime_ = 0;  // ticks of stun left
  bool stepFinished_ = false, isProduceBug_ = false, isFukidashiCaller_ = false;

  // Drawing
  int sebId_ = 4, sebFrame_ = 0, sebFrameInterval_ = 1;
  int reservedSebId_ = -1;  // follows when the animation wraps
  float ofx_ = 0, ofy_ = 0;
  int alpha_ = 255, scale_ = 100;
  std::array<int, 2> lastDrawPos_{};

  struct TextBalloon {
    std::string text_;
    int frame_ = 0;  // ticks left
    int color_ = 0;
  };
  struct PhraseBalloon {
    int id_ = 0;
    int frame_ = 0;  // ticks left
    int delay_ = 0, offsetY_ = 0;
  };
  TextBalloon fukidashi_;
  PhraseBalloon phraseFukidashi_;

 private:
  // The states of the office (StaffBehaviour.cpp, StaffTalk.cpp)
  void CheckMoveStop();
  /// False when the tick ends here.
  bool UpdateState();
  void UpdateMove();
  void UpdateWork();
  void UseEquip();
  void InviteStaffToTalk();
  void Talk();
  void FlyAway();
  void Wait();
  bool Wander();
  void StayHome();

  // The states of the battle (StaffBattleStates.cpp)
  void UpdateEntry();
  void UpdateEieio();
  void UpdateSitDown();
  void UpdateCharge();
  void UpdateAttack();
  void UpdateDamage();
  void UpdateLeaveChair();
};
