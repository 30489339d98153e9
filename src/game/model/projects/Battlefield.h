#pragma once

#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"

class Graphics;
class HelperData;
class IdeaData;
class Staff;

/// The development battle as its opponent and the members know it: they ask it about the fight and tell it what they
/// do. The battle screen implements it.
class Battlefield {
 public:
  using Team = Array<Ref<Staff>>;

  static constexpr int STEP_GENRE = 0, STEP_CONTENT = 1, STEP_METHOD = 2, STEP_END = 3, STEP_DEBUG = 4,
                       STEP_DEBUG_END = 5;

  /// There is one for all battles. Defined with the screen.
  static Battlefield& Get();

  // The fight
  virtual int GetStep() const = 0;
  virtual bool IsDebug() const = 0;
  /// Null in the debug steps.
  virtual IdeaData* GetCurrentStepIdea() const = 0;
  /// Between the enemy's entrance and the end of the step, its attacks included.
  virtual bool IsFighting() const = 0;
  virtual int GetRemainingTime() const = 0;
  virtual int GetBugsNum() const = 0;
  /// Draws the number of bugs that one slip makes.
  virtual int DecideBugsNum() = 0;

  // The team
  /// Null for a position without a member.
  virtual Ref<Staff> GetStaffAt(int position) const = 0;
  virtual Team GetAliveStaffs() const = 0;
  /// The living members of that job attribute.
  virtual Team GetTargetAttributeStaffs(int attribute) const = 0;
  /// Percent of every member's power.
  virtual int GetAttributeCombiBonusRatio() const = 0;

  // What the members and the enemy do
  /// The member throws its blow, or a bug.
  virtual void OnStaffThrow(const Staff& staff, bool isBug) = 0;
  /// A block of the enemy's card appears around that point.
  virtual void OnEnemyBlockAppear(int x, int y) = 0;
  virtual void OnEnemyShot(const Staff& target, int enemySkillDataId, int power) = 0;
  /// After the shots.
  virtual void OnEnemyAttack(bool all) = 0;
  virtual void OnEnemyAttacked() = 0;
  virtual void OnEnemyDown() = 0;
  virtual void OnEnemyBurst() = 0;
  /// Its explosion has ended.
  virtual void OnEnemyDestroy() = 0;

  // What helpers and skills do
  /// Whether a call of the helper would do anything now.
  virtual bool NeedsHelp(const HelperData& helper) const = 0;
  /// The helper has come, and does what its row says.
  virtual void TakeHelp(HelperData& helper) = 0;
  virtual void BombAttack(int damage, int attribute, int staffId) = 0;
  /// `value` in percent.
  virtual void RecoveryHpStaffAndBothSides(const Staff& staff, int value) = 0;

  // For the enemy's drawing
  virtual void DrawBugScale(Graphics& g, int x, int y, int frame, int scale) = 0;
  /// A text for the next pass on the screen, over the board's picture. With a `fitWidth` it is squeezed to that width.
  virtual void AddString(std::string_view str, int color, int x, int y, int anchor, int fitWidth = 0) = 0;

 protected:
  ~Battlefield() = default;
};
