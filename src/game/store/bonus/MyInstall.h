#pragma once

#include "game/store/bonus/InstallManager.h"

/// The game's manager of the daily bonus.
class MyInstall : public InstallManager {
 public:
  /// Makes it on first use; from then on it is InstallManager's instance too.
  static MyInstall* GetInstance() {
    if (!instance_) instance_ = new MyInstall;
    return static_cast<MyInstall*>(instance_);
  }

 private:
  MyInstall();

  std::optional<RateTable> GetBonusItemRateTable() const override { return RateTable{{0, 100}, {100, 70}}; }
  /// The coins aren't clamped: the companion knows the limit.
  void ExecuteApplyBonus(BonusItem& item) override;
  void Provisioning(const BonusItem& item) override;
};
