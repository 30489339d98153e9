#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/Ref.h"

class FormBase;

/// Screens of the framework that the application host opens. They belong to a higher layer: these factories are defined
/// in forms/stock/.
struct StockScreens {
  /// A message over the current screen. `onFinish`, which may be null, gets the answer when it closes.
  using Dialog =
      std::function<Ref<FormBase>(int kind, const std::string& title, const std::string& text,
                                  const std::optional<std::string>& buttons, std::function<void(int result)> onFinish)>;
  static Dialog dialog;

  /// Asks the player to restart the game.
  static std::function<Ref<FormBase>()> gameover;

  /// Lets a developer lock and unlock achievements.
  static std::function<Ref<FormBase>()> trophyManagement;

  /// Asks for a review. `width` and `height` are the game's view in design units.
  using Review = std::function<Ref<FormBase>(int width, int height, bool fadeIn)>;
  static Review review;

  /// Lets the player choose a language. Writes its answer into the two `results`, see NuvraPlugin::StartLanguagePanel.
  using LanguageSelect = std::function<Ref<FormBase>(const std::vector<std::string>& languages, int index,
                                                     const std::string& customPackLocation,
                                                     Ref<std::vector<std::optional<std::string>>> results)>;
  static LanguageSelect languageSelect;
};
