#pragma once

#include <string>
#include <vector>

#include "base/Exceptions.h"

namespace pack {

/// Where a source says something.
struct Place {
  std::string Text() const {
    return file + (line > 0 ? ":" + std::to_string(line) : "") + (column.empty() ? "" : ": column " + column);
  }

  std::string file;
  int line = 0;        // 0: the file as a whole
  std::string column;  // its name, in a table
};

/// A source is wrong: "assets/com/set.txt:12: no image 7".
class Mistake : public Exception {
 public:
  Mistake(const Place& place, const std::string& message) : Exception(place.Text() + ": " + message) {}
  /// Several at once, a line for each.
  explicit Mistake(const std::vector<Mistake>& mistakes) : Exception(Lines(mistakes)) {}
  std::string_view TypeName() const override { return "Mistake"; }

 private:
  static std::string Lines(const std::vector<Mistake>& mistakes) {
    std::string lines;
    for (const Mistake& mistake : mistakes) lines += (lines.empty() ? "" : "\n") + mistake.Message();
    return lines;
  }
};

}  // namespace pack
