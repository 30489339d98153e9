#pragma once

#include <array>

#include "game/model/staff/StaffConstants.h"
#include "game/subforms/SubFormFactories.h"

/// Books what a power-up has brought, frame by frame: hit points and aura, then experience, then the parameters.
class StaffGain {
 public:
  StaffGain(Ref<Staff> staff, const StaffStatusOptions& options);

  /// `skips`: select was pressed. True when the member has just reached the job's last level.
  bool Update(bool skips);
  /// Whether any of these StaffStatusStep bits is set.
  bool IsIn(int steps) const { return (steps_ & steps) != 0; }

  // What the status screen shows of it
  int ExpRate() const { return expRate_; }
  int PendingHp() const;
  int PendingAura() const;
  int LevelsGained() const { return levelsGained_; }
  int LevelUpFrame() const { return levelUpFrame_; }
  int ShownParam(int param) const { return rows_.at(param).shown; }
  int Rise(int param) const { return rows_.at(param).rise; }
  /// In pixels, 0 or less.
  int RiseOffset(int param) const { return rows_.at(param).offset / PIXEL; }

 private:
  static constexpr int PIXEL = 4096;
  static constexpr int RECOVERY_FRAMES = 20, LEVEL_UP_FRAMES = 30, COUNT_DELAY = 20;
  /// Hit points have no row on the screen.
  static constexpr int JUMPING_ROWS = StaffConstants::PARAM_HP;

  struct Row {
    int itemBonus = 0;
    int shown = 0, rise = 0, uncounted = 0;
    int offset = 0, speed = -2 * PIXEL;  // of its jump
  };

  void Recover();
  bool PayExperience(bool skips);
  void EndPayment();
  void ShowLevelUp(bool skips);
  void StartRises();
  void CountRises(bool skips);
  void Jump();
  void Count(int most);

  const Ref<Staff> staff_;
  const int expRate_;
  const int firstHp_, lastHp_, firstAura_, auraStock_;

  int steps_ = SubFormFactories::STAFF_STATUS_STEP_GET_EXP;
  int frame_ = 0;  // of the payment, then of the rises
  int levelsGained_ = 0, levelUpFrame_ = 0;
  std::array<Row, StaffConstants::PARAM_END> rows_;
  int lastJumping_ = 0;
};
