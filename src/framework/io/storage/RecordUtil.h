#pragma once

#include <optional>
#include <string_view>

#include "base/Array.h"

/// Saves that an older edition left on another platform: here there are none.
class RecordUtil {
 public:
  static std::optional<Bytes> GetOldSave(std::string_view /*path*/) { return std::nullopt; }
};
