/*
 * Records each address the game opens instead of opening it, in one static list that later
 * installs share and do not clear.
 */
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/device/DesktopDevice.h"

/// Notes the addresses that the game opens.
class Browser : public engine::DesktopDevice {
 public:
  static std::vector<std::string>& Install() {
    engine::Device::Set(std::make_unique<Browser>());
    return pages_;
  }
  bool OpenUrl(const std::string& url) override { return pages_.push_back(url), true; }

 private:
  static inline std::vector<std::string> pages_;
};
