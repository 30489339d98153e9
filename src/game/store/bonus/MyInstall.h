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
  MyInstall() = default;
};
