#pragma once

#include <functional>

/// The ways in which purchases and bonuses get the service's state saved.
class ServiceSaves {
 public:
  // The system save, and all saves. False, and logged, when that failed.
  static bool TrySave();
  static bool TrySaveAll();
  /// Runs `work` with reserved saves off and then writes the system save, also when `work` throws. Calls may nest.
  static void RunAndSave(const std::function<void()>& work);
};
