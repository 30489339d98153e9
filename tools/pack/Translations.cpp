/*
 * Merges translation files into the entries that they belong to. JoinTranslations feeds each row
 * to the TranslationTable of its entry, gathers the mistakes of all files and makes the entries
 * only if there were none.
 */
#include "tools/pack/Translations.h"

#include <map>

#include "tools/pack/TextFile.h"

namespace pack {

namespace {

/// The first row of each source text, and the lines that they make.
class TranslationTable {
 public:
  void Add(const SourceRow& row) {
    if (row.cells.size() != 2 || row.cells[0].empty()) {
      throw Mistake(row.place, "a source, a tab and its translation are wanted");
    }
    // An existing row stays as it is, so `first` is the earliest row with this source. For a new
    // source it is the row itself, and the comparison below passes. An exact repeat is accepted
    // but adds no line.
    const auto [known, isNew] = rows_.emplace(row.cells[0], row);
    const SourceRow& first = known->second;
    if (first.cells != row.cells) {
      throw Mistake(row.place, "\"" + row.cells[0] + "\" is \"" + row.cells[1] + "\" here and \"" + first.cells[1] +
                                   "\" in " + first.place.Text());
    }
    if (isNew) lines_.push_back(Join(row.cells, "\t"));
  }

  Bytes MakeFile() const { return ToBytes(Join(lines_, "\n")); }

 private:
  std::map<std::string, SourceRow> rows_;
  std::vector<std::string> lines_;
};

// The slash makes the whole file name count: "a/old-japanese.tsv" goes to the English text.
std::string EntryFor(const std::string& file) {
  if (file.ends_with("/japanese.tsv")) return JAPANESE_FOLDER + "text.txt";
  return ENGLISH_FOLDER + (file.ends_with("/softkeys.tsv") ? "softkey.txt" : "text.txt");
}

}  // namespace

PackEntries JoinTranslations(const std::vector<std::string>& files) {
  std::map<std::string, TranslationTable> tables;
  std::vector<Mistake> mistakes;
  for (const std::string& file : files) {
    for (const SourceRow& row : ReadRows(file)) {
      // Only faulty rows are gathered. A file that ReadRows can't accept ends the call at once.
      try {
        tables[EntryFor(file)].Add(row);
      } catch (const Mistake& mistake) {
        mistakes.push_back(mistake);
      }
    }
  }
  if (!mistakes.empty()) throw Mistake(mistakes);

  PackEntries entries;
  for (const auto& [name, table] : tables) entries[name] = table.MakeFile();
  return entries;
}

}  // namespace pack
