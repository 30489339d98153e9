#pragma once

#include <optional>
#include <string>

#include "framework/forms/panel/MainPanel.h"

namespace panel {

/// The text panel with the defaults for the game's names.
class MainPanel : public nfw::panel::MainPanel {
 public:
  static constexpr int DEFAULT_MAX_LENGTH = 14;

  MainPanel() = default;
  MainPanel(const std::string& label, const std::string& defaultText, int maxLength = DEFAULT_MAX_LENGTH)
      : nfw::panel::MainPanel(label, defaultText, maxLength, KANA, std::nullopt) {}
};

}  // namespace panel
