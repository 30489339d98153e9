#pragma once

#include <optional>
#include <string>
#include <vector>

#include "tools/pack/Geometry.h"
#include "tools/pack/Mistake.h"

namespace pack {

/// The words of one line of a set.txt, taken from left to right. What a line lacks or has too much is a mistake.
class Words {
 public:
  Words(Place place, const std::string& line);

  const Place& At() const { return place_; }
  [[noreturn]] void Fail(const std::string& message) const { throw Mistake(place_, message); }

  bool IsEmpty() const { return next_ == words_.size(); }
  std::string Take(const char* what);
  /// Takes the next word when it is this one.
  bool TakeIf(const std::string& word);
  int TakeNumber(const char* what);
  Range TakeRange(const char* what);                // "3" or "3-9"
  std::vector<Range> TakeRanges(const char* what);  // "3,5-9"
  Point TakePoint(const char* what);                // "-12,-30"
  Size TakeSize(const char* what);                  // "24x32"
  std::optional<Size> TakeSizeIf();
  /// Names of constants, which are written in capitals.
  std::vector<std::string> TakeConstants();

 private:
  std::string Next() const { return IsEmpty() ? "" : words_[next_]; }

  Place place_;
  std::vector<std::string> words_;
  std::size_t next_ = 0;
};

}  // namespace pack
