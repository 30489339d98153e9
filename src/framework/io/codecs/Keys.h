#pragma once

#include <string_view>

#include "base/Array.h"

/// The keys of the scramblers, by the names that they have in assets/keys.txt.
class Keys {
 public:
  /// Throws InvalidOperationException that says what to add when the key is missing or unreadable.
  static const Bytes& Get(std::string_view name);

 private:
  static const std::string_view SETTINGS;
};
