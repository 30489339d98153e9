#pragma once

#include <optional>
#include <string>
#include <vector>

#include "tools/pack/Mistake.h"

namespace pack {

/// A column of a table, as tables.txt describes it: "bonus:int[5][2]". assets/README.md explains the types.
struct Column {
  enum class Kind { ROW, KEY, INT, LONG, TEXT, PLAIN };

  static Column Parse(const Place& place, const std::string& word);

  /// Whether the source has a column "name.en" beside this one.
  bool HasEnglish() const { return kind == Kind::TEXT; }
  /// The fields that the program reads for a cell. A list is its count followed by its values; with a `joiner` these
  /// share one field.
  std::vector<std::string> MakeFields(const Place& place, const std::string& cell) const;

  std::string name;
  Kind kind = Kind::INT;
  std::vector<std::optional<int>> lengths;  // of nested lists, outermost first; none: any length
  std::string joiner;
};

}  // namespace pack
