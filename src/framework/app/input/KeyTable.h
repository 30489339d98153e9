#pragma once

#include <array>
#include <span>

#include "engine/input/Input.h"

/// Which keys of the keyboard the game knows.
struct KeyTable {
  static constexpr int F6 = engine::key::F1 + 5, F11 = engine::key::F1 + 10, F12 = engine::key::F1 + 11;

  /// Keys that do the same. The first one names the row.
  using Row = std::array<int, 4>;
  static std::span<const Row> Rows();
  /// The number of the bit in a key state, -1 for a key without one.
  static int GetKeyId(int keyCode);
};
