#pragma once

#include <string>

#include "game/screens/MyFormBase.h"

/// Recommends one of our other games, between the boot and the title.
class LineupForm : public MyFormBase {
 public:
  static constexpr int FORMID_LINEUP = 903;
  static constexpr int TYPE_MAIN = 0;

  explicit LineupForm(int type = TYPE_MAIN);
  std::string GetTypeName() const override { return "LineupForm"; }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool Finish() override;
  bool CheckMainWindow() const override { return false; }
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;

  const int type_;
};
