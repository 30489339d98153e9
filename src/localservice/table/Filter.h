#pragma once

#include <compare>
#include <optional>
#include <string>
#include <vector>

#include "localservice/table/Row.h"

namespace localservice {

/// The terms of a search or a ranking: "column operator value", joined by commas. A term without a value is no
/// condition, and a data column counts as 1 when it has data, else as 0.
class Filter {
 public:
  /// Throws Refusal or FormatException for anything else.
  explicit Filter(const std::string& where);

  bool Accepts(const Row& row) const;
  /// The value that a term demands of a column with "=".
  std::optional<std::string> Demanded(const std::string& column) const;

 private:
  struct Term {
    std::partial_ordering Compare(const Row& row) const;

    std::string column, value;
    bool (*holds)(std::partial_ordering);
  };

  void Add(const std::string& term);

  std::vector<Term> terms_;
};

}  // namespace localservice
