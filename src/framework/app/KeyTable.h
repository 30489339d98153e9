#pragma once

#include <array>
#include <span>

#include "engine/Input.h"

/// Which keys of the keyboard the game knows.
struct KeyTable {
  /// Keys that do the same. The first one names the row.
  using Row = std::array<int, 4>;
  static std::span<const Row> Rows();
  /// The number of the bit in a key state, -1 for a key without one.
  static int GetKeyId(int keyCode);
};
