#pragma once

#include <string>
#include <unordered_map>

#include "base/Array.h"

/// Translations by their source text.
class TranslationTable {
 public:
  /// The Japanese source, then its translation. Shorter rows are left out.
  using Row = Array<std::string>;

  /// For marked-up texts: a source is also found with its colours in the other notation, with its open tags closed and
  /// with wave dashes for tildes. Position tags are dropped. With `yen` a backslash stands for a yen sign.
  static TranslationTable OfTexts(const Array<Row>& rows, bool yen);
  /// For labels, in which a backslash always stands for a yen sign.
  static TranslationTable OfLabels(const Array<Row>& rows);

  /// The first translation of a source counts.
  void Add(std::string source, std::string translation) { rows_.emplace(std::move(source), std::move(translation)); }
  /// The last one counts.
  void Put(const std::string& source, std::string translation) { rows_[source] = std::move(translation); }
  /// Null when there is none.
  const std::string* Find(const std::string& source) const;
  bool IsEmpty() const { return rows_.empty(); }

 private:
  std::unordered_map<std::string, std::string> rows_;
};
