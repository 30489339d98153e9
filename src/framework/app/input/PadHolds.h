#pragma once

#include <cstdint>

class FormBase;
class FormManagerBase;

/// Pad buttons that do something when they are held for a while, whatever screen is shown.
class PadHolds {
 public:
  /// Once a frame. True when a screen was opened, with which the frame's update ends.
  bool Update();

 private:
  bool HasLasted(std::int64_t millis);
  // The support screen, from the title
  static bool HoldsSupport(const FormBase& top);
  static bool OpenSupport(FormManagerBase& manager);
  // The developer's menu
  static bool HoldsMenu(const FormBase& top, const FormManagerBase& manager);
  void PressMenu();
  /// The developer's skip. True while the hold is in progress.
  bool UpdateSkip();

  std::int64_t beginTime_ = 0;  // of the hold in progress, 0: none
};
