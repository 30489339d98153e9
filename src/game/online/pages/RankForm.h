#pragma once

#include <string>

#include "game/screens/MyFormBase.h"

/// Registers the high score with the service and shows the weekly and the all-time ranking.
class RankForm : public MyFormBase {
 public:
  static constexpr int STATE_TOP = 0, STATE_RANK = 2;

  RankForm();
  std::string GetTypeName() const override { return "RankForm"; }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;

  // For the opener, once the screen has closed
  bool registered_ = false;
  bool rankUp_ = false;  // one of the two ranks has improved
};
