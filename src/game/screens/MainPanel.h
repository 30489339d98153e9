#pragma once

#include <optional>
#include <string>

#include "framework/forms/panel/MainPanel.h"
#include "framework/language/Language.h"

namespace panel {

/// The text panel for the game's names. It tells how long they may be.
class MainPanel : public nfw::panel::MainPanel {
 public:
  static constexpr int DEFAULT_MAX_LENGTH = 14;

  MainPanel() = default;
  MainPanel(const std::string& label, const std::string& defaultText, int maxLength = DEFAULT_MAX_LENGTH)
      : nfw::panel::MainPanel(LabelOf(label, maxLength), defaultText, maxLength, KANA, std::nullopt) {}

 private:
  static std::string LabelOf(const std::string& label, int maxLength) {
    const int letters = Language::Japanese() ? maxLength / 2 : maxLength;
    return Language::LT("<0>(全角<1>文字)", label + "\t" + std::to_string(letters));
  }
};

}  // namespace panel
