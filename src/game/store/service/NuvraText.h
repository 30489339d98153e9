#pragma once

#include <string>
#include <string_view>

/// Translates the texts of the service's screens.
class NuvraText {
 public:
  static std::string LT(std::string_view text);
  /// The tab-separated parts of `arg` fill "<0>", "<1>" and so on.
  static std::string LT(std::string_view text, std::string_view arg);
  static std::string LT(std::string_view text, int arg);
};
