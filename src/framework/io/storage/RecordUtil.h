#pragma once

#include <optional>
#include <string_view>

#include "base/Array.h"

/// Import of saves from other platforms; finds none on desktop.
class RecordUtil {
 public:
  static std::optional<Bytes> GetOldSave(std::string_view /*path*/) { return std::nullopt; }
};
