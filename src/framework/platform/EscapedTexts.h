#pragma once

#include <optional>
#include <string>
#include <vector>

/// Reads several texts out of one, as the device hands them over: each in double quotes with a backslash before , & @
/// and \, joined by ","; an absent one is nothing at all.
struct EscapedTexts {
  using Texts = std::vector<std::optional<std::string>>;

  /// No texts without a list.
  static Texts Read(const std::optional<std::string>& list);
};
