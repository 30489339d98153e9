#pragma once

#include "framework/service/LineupManager.h"

/// The game's adverts for our other games.
class MyLineup : public LineupManager {
 public:
  /// Makes it on first use; from then on it is LineupManager's instance too.
  static MyLineup* GetInstance() {
    if (!instance_) instance_ = new MyLineup;
    return static_cast<MyLineup*>(instance_.load());
  }

  /// Draws one entry to show. On a worker.
  void Start() { LineupManager::Start(1); }

 private:
  MyLineup() = default;
};
