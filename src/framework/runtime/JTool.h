#pragma once

#include "base/Array.h"

class JTool {
 public:
  /// An array in as many dimensions as there are counts: MakeArray<int>(3, 4) holds three arrays of four zeros.
  template <class T, class... Counts>
  static auto MakeArray(int count, Counts... counts) {
    if constexpr (sizeof...(counts) == 0) {
      return Array<T>(count);
    } else {
      const auto inner = MakeArray<T>(counts...);
      return Array<std::remove_const_t<decltype(inner)>>(count, inner);
    }
  }
};
