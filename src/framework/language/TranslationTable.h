#pragma once

#include <string>
#include <unordered_map>

#include "base/Array.h"

/// Translations by their source text.
class TranslationTable {
 public:
  /// The Japanese source, then its translations.
  using Row = Array<std::string>;

  /// Of rows with the same source the first one counts.
  void Add(const Row& row) { rows_.emplace(row[0], row); }
  /// Null when there is none.
  const Row* Find(const std::string& source) const { return rows_.contains(source) ? &rows_.at(source) : nullptr; }

 private:
  std::unordered_map<std::string, Row> rows_;
};
