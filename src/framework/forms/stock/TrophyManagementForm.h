#pragma once

#include <string>

#include "base/Array.h"
#include "framework/forms/stock/LibraryFormBase.h"

/// For developers: lists the achievements, and unlocks or resets one or all of them.
class TrophyManagementForm : public LibraryFormBase {
 public:
  TrophyManagementForm() : LibraryFormBase(FORMID_TROPHY_MANAGER) {}
  std::string GetTypeName() const override { return "TrophyManagementForm"; }

  /// Shown for a second at the bottom.
  void Log(std::string text);

  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;

 private:
  /// The entries that follow the achievements.
  enum Command : int { ALL_UNLOCK, ALL_RESET, THANKS_RESET, COMMANDS };
  static constexpr int STEP = 11;

  void Toggle(const std::string& id);
  void Execute(int command);
  void DrawEntry(Graphics& g, int entry, const std::string& text, int x, int y, int touchHeight) const;

  Array<std::string> trophyList_;
  std::string log_;
  int logTime_ = 0;
};
