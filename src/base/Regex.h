#pragma once

#include <memory>
#include <string>
#include <string_view>

/// A regular expression, which counts characters and not bytes. Only its .cpp includes <regex>, which costs seconds of
/// compile time wherever it is used.
class Regex {
 public:
  /// Throws std::regex_error.
  explicit Regex(std::string_view pattern);

  bool Finds(std::string_view text) const;
  /// What the first group of the first match holds; empty without a match.
  std::string FirstGroup(std::string_view text) const;
  /// With every match replaced; "$1" in the replacement stands for the first group.
  std::string Replace(std::string_view text, std::string_view replacement) const;

 private:
  struct Expression;
  std::shared_ptr<const Expression> expression_;
};
