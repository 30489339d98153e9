#pragma once

#include <array>
#include <optional>

#include "engine/Geometry.h"

/// What the pad's buttons and sticks do, by index.
class JoystickState {
 public:
  enum Index : int {
    A, B, X, Y, StickL, StickR, L, R, ZL, ZR, Plus, Minus, Left, Up, Right, Down,
    StickLLeft, StickLUp, StickLRight, StickLDown, StickRLeft, StickRUp, StickRRight, StickRDown,
    MAX = 24
  };

  /// Once per frame: samples the pad and works out edges and repeats.
  void Update();
  void Reset();

  bool Press(int index) const { return press_.at(static_cast<std::size_t>(index)) > 0; }
  bool Down(int index) const { return down_.at(static_cast<std::size_t>(index)); }
  bool Up_(int index) const { return up_.at(static_cast<std::size_t>(index)); }
  int PressCount(int index) const { return press_.at(static_cast<std::size_t>(index)); }
  float Analog(int index, bool deadZone) const;

  /// Confirm and cancel change places.
  bool keyReverse_ = false;
  int KeyOK() const { return keyReverse_ ? B : A; }
  int KeyCancel() const { return keyReverse_ ? A : B; }

 private:
  std::array<int, MAX> press_{};
  std::array<bool, MAX> down_{}, up_{};
};
