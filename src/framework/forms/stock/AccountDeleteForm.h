#pragma once

#include <optional>
#include <string>

#include "framework/forms/FormBase.h"

/// Deletes the player's account and all records after several confirmations, and ends the game.
class AccountDeleteForm : public FormBase {
 public:
  static constexpr int TYPE_GAME_ACCOUNT = 0;

  // Not built yet
  /// `operationMode` and `other` go to the service; the touch ids are those of the game's buttons and switches.
  AccountDeleteForm(int type, std::string operationMode, std::optional<std::string> other, int touchDlgCmd,
                    int touchSwitch);
  std::string GetTypeName() const override { return "AccountDeleteForm"; }
};
