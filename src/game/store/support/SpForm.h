#pragma once

#include <exception>
#include <string>

#include "game/screens/MyFormBase.h"

/// The support screen: sends the saves to our support, and installs a save from there.
class SpForm : public MyFormBase {
 public:
  static constexpr int STATE_MAIN = 0, STATE_SEND = 1, STATE_RECV = 2;

  /// With a `failure` it also offers that one's text.
  explicit SpForm(const std::exception_ptr& failure = nullptr);
  std::string GetTypeName() const override { return "SpForm"; }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;
};
