/*
 * Reads the list of tables, checks the tab-separated source of each table against its columns and
 * turns it into one text for each language. MakeTables takes the descriptions from ReadTableList
 * and builds a TableReader for each. Its constructor does all the reading and checking, so both
 * texts are ready once it returns. Column cuts the cells into fields, and the finished rows gather
 * in two lists that grow together. Nothing here catches a Mistake, so the first one ends the whole
 * call.
 */
#include "tools/pack/Tables.h"

#include <algorithm>
#include <set>

#include "tools/pack/Column.h"
#include "tools/pack/TextFile.h"
#include "tools/pack/Words.h"

namespace pack {

namespace {

using Fields = std::vector<std::string>;

struct TableDescription {
  std::string name;
  std::vector<Column> columns;
};

/// A table begins with its name at the start of a line; indented lines go on with its columns.
std::vector<TableDescription> ReadTableList(const std::string& file) {
  std::vector<TableDescription> tables;
  int number = 0;
  for (const std::string& line : SplitLines(ReadText(file))) {
    // The number goes up before blank lines are skipped, so that a mistake names the line as an
    // editor shows it.
    Words words({file, ++number}, line);
    if (words.IsEmpty()) continue;
    // Only a leading space marks a line that goes on. Any other line gives its first word as a
    // table name, and the words after it are already columns.
    if (!line.starts_with(' ')) tables.push_back({words.Take("name")});
    if (tables.empty()) words.Fail("an indented line belongs to a table");
    while (!words.IsEmpty()) tables.back().columns.push_back(Column::Parse(words.At(), words.Take("column")));
  }
  return tables;
}

/// Turns the source of one table into its lines in both languages.
class TableReader {
 public:
  // The expected header is built before the file is read, because the message about a missing
  // header row quotes it. The reader keeps a reference to the table, which must outlive it.
  TableReader(const TableDescription& table, const std::string& file) : table_(table) {
    for (const Column& column : table_.columns) {
      header_.push_back(column.name);
      if (column.HasEnglish()) header_.push_back(column.name + ".en");
    }
    const std::vector<SourceRow> rows = ReadRows(file);
    if (rows.empty()) throw Mistake({file}, "the header row is missing: " + Join(header_, " "));
    CheckHeader(rows[0]);
    for (std::size_t i = 1; i < rows.size(); ++i) AddRow(rows[i]);
  }

  std::string Japanese() const { return Join(japanese_, "\n"); }
  std::string English() const { return Join(english_, "\n"); }

 private:
  // Finds the first place where the expected and the actual header part. If "id name name.en" is
  // expected and the row has just "id name", the first two agree and the message asks for name.en
  // as column 3. When the expected names run out first, the same number points at the surplus
  // column.
  void CheckHeader(const SourceRow& row) const {
    const auto [wanted, found] = std::ranges::mismatch(header_, row.cells);
    const std::string column = "column " + std::to_string(wanted - header_.begin() + 1);
    if (wanted != header_.end()) throw Mistake(row.place, column + " must be " + *wanted + ", as in " + TABLE_LIST);
    if (found != row.cells.end()) throw Mistake(row.place, column + " isn't in " + TABLE_LIST);
  }

  void AddRow(const SourceRow& row) {
    if (row.cells.size() != header_.size()) {
      throw Mistake(row.place,
                    std::to_string(row.cells.size()) + " cells for " + std::to_string(header_.size()) + " columns");
    }
    // `cell` walks the source while the loop walks the columns, and a column with English takes
    // two cells. With the columns id and name, where name has English, id reads cell 0 and name
    // reads cells 1 and 2. The check of the row's size above keeps the index in range.
    Fields japanese, english;
    std::size_t cell = 0;
    const auto placeOf = [&](std::size_t index) { return Place{row.place.file, row.place.line, header_[index]}; };
    for (const Column& column : table_.columns) {
      const Fields fields = column.MakeFields(placeOf(cell), row.cells[cell]);
      CheckId(column, placeOf(cell), fields[0]);
      if (column.HasEnglish()) ++cell;
      // Without an English cell the index hasn't moved, so the twin is made from the Japanese cell
      // again and both languages get the same fields.
      const Fields twin = column.MakeFields(placeOf(cell), row.cells[cell]);
      CheckTwin(column, placeOf(cell), fields, twin);
      ++cell;
      japanese.push_back(Join(fields, "\t"));
      english.push_back(Join(twin, "\t"));
    }
    // Rows are added only after all their columns have passed, and CheckId relies on this: until
    // then the size of the list is the number of the current row.
    japanese_.push_back(Join(japanese, "\t"));
    english_.push_back(Join(english, "\t"));
  }

  // Rows count from 0 without the header, so the first row below it must have the id "0" in a ROW
  // column. The comparison is between texts, so "00" fails. All KEY columns of a table share one
  // set of keys.
  void CheckId(const Column& column, const Place& place, const std::string& id) {
    const std::string position = std::to_string(japanese_.size());
    if (column.kind == Column::Kind::ROW && id != position) throw Mistake(place, "this is row " + position);
    if (column.kind != Column::Kind::KEY) return;
    if (id.starts_with('-')) throw Mistake(place, id + " is below 0");
    if (!keys_.insert(id).second) throw Mistake(place, id + " again");
  }

  /// A single text may be empty in English only: the words around an answer differ between the languages.
  static void CheckTwin(const Column& column, const Place& place, const Fields& fields, const Fields& twin) {
    // In a column with lengths the first field is the number of texts, and it must be equal in
    // both languages.
    if (column.lengths.empty() || twin[0] == fields[0]) return;
    throw Mistake(place, twin[0] + " texts for " + fields[0] + " in Japanese");
  }

  const TableDescription& table_;
  std::vector<std::string> header_;
  std::vector<std::string> japanese_, english_;
  std::set<std::string> keys_;
};

}  // namespace

PackEntries MakeTables(const std::string& folder, std::vector<std::string>& files) {
  PackEntries entries;
  std::vector<std::string> names;
  files.push_back(folder + "/" + TABLE_LIST);
  for (const TableDescription& table : ReadTableList(folder + "/" + TABLE_LIST)) {
    const std::string file = folder + "/" + table.name + ".tsv", name = table.name + ".txt";
    // Each path is noted before its file is read, so the caller's list also holds the source that
    // caused a Mistake.
    files.push_back(file);
    names.push_back(name);
    const TableReader reader(table, file);
    const Bytes japanese = ToBytes(reader.Japanese()), english = ToBytes(reader.English());
    entries[name] = japanese;
    if (english != japanese) entries[ENGLISH_FOLDER + name] = english;
  }
  // The names keep the order of the table list, whatever order the entries have.
  entries["scr.inf"] = ToBytes(Join(names, "\n"));
  return entries;
}

}  // namespace pack
