#pragma once

#include <array>

#include "base/Array.h"
#include "base/Ref.h"
#include "game/model/office/Vector2D.h"

class Battlefield;
class EnemySkillData;
class Graphics;
class IdeaData;
class Image;
class Staff;

/// The opponent of one step of the development battle: an idea's card, or the swarm of bugs.
class Enemy {
 public:
  static constexpr int STATE_APPEAR = 0, STATE_WAIT = 1, STATE_ATTACK = 2, STATE_DAMAGE = 3, STATE_EXPLOSION = 4,
                       STATE_DESTROYED = 5, STATE_LEAVE = 6;
  static constexpr int ATTACK_NORMAL = 0, ATTACK_SPECIAL = 1;
  /// Positions in a scheduled attack: the value of the time gauge, 1 while it is pending, the skill.
  static constexpr int ATTACK_PARAM_TIMING = 0, ATTACK_PARAM_ATTACKED = 1, ATTACK_PARAM_SKILL_ID = 2,
                       ATTACK_PARAM_END = 3;
  static constexpr int CARD_IMAGE_WIDTH = 33, CARD_IMAGE_HEIGHT = 49;
  /// The card appears block by block: pixels of a block, blocks across and down.
  static constexpr int BLOCK_SIZE = 7, BLOCK_WIDTH = 5, BLOCK_HEIGHT = 7;
  static constexpr int FUKIDASHI_FRAME_MAX = 40, SWARM_APPEAR_FRAMES = 20;
  /// Where the mascot comes up from and pulls the card down to.
  static constexpr int MASCOT_START_Y = 125;

  // Enemy.cpp
  void SetDevelopForm(Battlefield* form) { frmDevelop_ = form; }
  void ReadyToNextStep();
  void Update(int ofx, int ofy);
  void OnTimeout() { state_ = STATE_LEAVE; }
  void OnFinish() { ReleaseIdeaImage(); }
  int GetState() const { return state_; }
  bool IsAlive() const { return state_ != STATE_EXPLOSION && state_ != STATE_DESTROYED; }
  bool IsDestroyed() const { return state_ == STATE_DESTROYED; }

  void Attack();
  void SetAttacked(int index);
  /// 0 without a schedule.
  int GetAttackParam(int index, int paramType) const;
  int GetAttacksNum() const { return attackParams_.Length(); }
  /// Includes a random draw.
  int GetAttackPower(EnemySkillData* skill) const;
  /// Of its idea; the bugs have the average of the title's.
  int GetRank() const;
  /// How it takes the member's blows: an IdeaData::ATTRIBUTE_*.
  int GetCompatibility(const Staff& staff) const;

  int GetDamage(int power, int compatibility) const;
  void OnAttacked(int damage);
  int GetHp() const { return hp_; }
  int GetMaxHp() const { return maxHp_; }
  int GetHpRatio() const;
  void AddMaxHp(int value);
  void RecoveryHp(int value);

  // EnemyDrawing.cpp
  void CreateIdeaImage();
  void ReleaseIdeaImage();
  void Draw(Graphics& g, int ofx, int ofy);
  void DrawFukidashi(Graphics& g, int ofx, int ofy);

  Battlefield* frmDevelop_ = nullptr;
  IdeaData* currentIdea_ = nullptr;  // null for the bugs
  int hp_ = 100, maxHp_ = 100;
  int state_ = STATE_WAIT;
  int frame_ = 0;
  int frame2_ = 0;  // updates in the state

  Array<std::array<int, ATTACK_PARAM_END>> attackParams_;
  int nextAttackTimingIndex_ = 0;
  int attackType_ = 0;  // skill of the current attack

  int x_ = 0, y_ = 0;
  int ofx_ = 0, ofy_ = 0;  // shake
  int alpha_ = 255;
  Ref<Image> ideaImage_;
  int blockIndex_ = 0;   // blocks of the card that have appeared
  int appearFrame_ = 0;  // of the bugs
  int fukidashiFrame_ = -1, fukidashiOfy_ = 0;
  int frame3_ = 0;  // 0 or 1: the balloon's height changes with each attack
  // The mascot that carries the card away
  Vector2D nuvrakunPos_;
  int nuvrakunVy_ = 0;

 private:
  void SetupAttackParams();
  bool IsAttackDue() const;
  void EnterState(int state) { state_ = state, frame2_ = 0; }
  void Shake();
  void UpdateAppear(int ofx, int ofy);
  void UpdateAttack();
  void UpdateDamage();
  void UpdateExplosion();

  void DrawCard(Graphics& g, Vector2D at) const;
  void DrawLeaving(Graphics& g, Vector2D at, int ofx, int ofy) const;
  void DrawSwarm(Graphics& g, Vector2D at) const;
};
