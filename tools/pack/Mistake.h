#pragma once

#include <string>

#include "base/Exceptions.h"

namespace pack {

/// Where a source says something.
struct Place {
  std::string file;
  int line = 0;  // 0: the file as a whole
};

/// A source is wrong: "assets/com/set.txt:12: no image 7".
class Mistake : public Exception {
 public:
  Mistake(const Place& place, const std::string& message)
      : Exception(place.file + (place.line > 0 ? ":" + std::to_string(place.line) : "") + ": " + message) {}
  std::string_view TypeName() const override { return "Mistake"; }
};

}  // namespace pack
