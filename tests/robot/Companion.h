#pragma once

#include <optional>
#include <string>

#include "engine/device/DesktopDevice.h"

/// A device on which our companion app is installed. It grants `coins` once a day.
struct Companion : engine::DesktopDevice {
  /// Becomes the program's device.
  static Companion& Install();
  Ref<engine::DeviceWork> LaunchBonusFlow(const std::string& data, int requestCode) override;
  bool CloseNuvraClub() override { return std::exchange(isOpen, false); }

  int coins = 3;
  bool isOpen = false, damagesRecord = false;
};
