#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/Array.h"

/// One translatable text.
struct LangPackRecord {
  struct Position {
    int Line, Segment;  // from 0
  };

  int Id = 0;
  std::string File;  // in lower case, without its extension
  std::vector<Position> Positions;
  Array<std::string> From, To;  // the lines of the source, at least one, and of the translation
};

/// Gives every translatable text of the game the number by which packs name it. There is one in Japanese and one in
/// English, with the same numbers. A row for each text:
///
///     id,file,line-segment[&line-segment...],text
///     ,,,a further line, which is the next segment in the file
class LangPackTemplate {
 public:
  /// Stands for the framework's built-in tables. There only the number of positions counts: the rows that a text
  /// serves.
  static constexpr const char* FRAMEWORK_FILE = "lib.language";

  /// The fields of a row; `id` is empty for a further line.
  struct Row {
    std::string id, file, positions, text;
  };

  static std::string FileName(bool japanese);
  /// Throws FileNotFoundException when the program has none.
  static std::string ReadPackagedText(bool japanese);
  static LangPackTemplate ReadPackaged(bool japanese) { return LangPackTemplate(ReadPackagedText(japanese)); }
  static std::vector<Row> ReadRows(std::string_view text);

  /// Throws FormatException for a faulty row.
  explicit LangPackTemplate(std::string_view text);

  /// Whether a pack may name this number. Texts that were taken out leave gaps.
  bool IsInRange(int id) const;
  /// Null when there is none.
  const LangPackRecord* Find(int id) const { return places_.contains(id) ? &records_[places_.at(id)] : nullptr; }
  LangPackRecord* Find(int id) { return places_.contains(id) ? &records_[places_.at(id)] : nullptr; }
  // In the order of the template
  const std::vector<LangPackRecord>& All() const { return records_; }
  std::vector<const LangPackRecord*> OfFile(std::string_view file) const;

 private:
  std::vector<LangPackRecord> records_;
  std::map<int, std::size_t> places_;  // by id; of two records with one id the later counts
};
