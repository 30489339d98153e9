#pragma once

#include "framework/forms/stock/LibraryFormBase.h"

/// Asks the player to restart the game, on consoles, where a program may not end itself. Nothing closes it.
class GameoverForm : public LibraryFormBase {
 public:
  GameoverForm() : LibraryFormBase(FORMID_GAMEOVER) {}
  std::string GetTypeName() const override { return "GameoverForm"; }

  bool Init() override;
  void Draw(Graphics& g) override;
};
