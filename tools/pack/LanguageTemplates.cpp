/*
 * Numbers the texts that a language pack can replace and lists them in a Japanese and an English
 * template, beside a file of formats. MakeLanguageTemplates leads one TemplateWriter through the
 * texts of the code, of the framework and of the master tables; each step appends to the same
 * lists, which MakeFiles joins at the end. Ids are either hashed from the source text or reckoned
 * from table, row and field. A hashed id that is taken moves on by one, so the order of the texts
 * within a source bears on their ids.
 */
#include "tools/pack/LanguageTemplates.h"

#include <algorithm>
#include <optional>
#include <set>
#include <span>

#include "framework/language/BuiltInTexts.h"
#include "tools/pack/TextFile.h"

namespace pack {

namespace {

// Each source of texts has a range of ids. The highest ones belong to the tables, whose rows are never taken out: a
// pack that names a text which is gone stays within the template's range, and still loads.
constexpr int HASHED_IDS = 100'000'000;
constexpr int FIRST_SOFTKEY_ID = 1 * HASHED_IDS, FIRST_TEXT_ID = 2 * HASHED_IDS;
constexpr int FIRST_FRAMEWORK_LABEL_ID = 3 * HASHED_IDS, FIRST_FRAMEWORK_TEXT_ID = 4 * HASHED_IDS;
// The highest id of a table text is 1,000,000,000 + (99 * 10,000 + 9,999) * 1,000 + 999 =
// 1,999,999,999, which still fits an int of 32 bits. Raising one of the limits breaks that and
// moves the ids.
constexpr int FIRST_TABLE_ID = 10 * HASHED_IDS, MOST_TABLES = 100, MOST_ROWS = 10'000, MOST_FIELDS = 1000;

/// FNV-1a.
std::uint32_t HashOfSource(std::string_view source) {
  std::uint32_t hash = 2166136261;
  // The bytes must be unsigned: a signed char above 127 would be extended with ones and give
  // Japanese texts other ids. The product wraps at 32 bits, as the hash requires.
  for (const unsigned char byte : source) hash = (hash ^ byte) * 16777619;
  return hash;
}

/// The segment that the program counts for a field; none for a field that a backslash in front of a tab joins with its
/// neighbour.
std::optional<int> SegmentOfField(const std::vector<std::string>& fields, std::size_t field) {
  // A backslash at the end of the last field joins nothing, as no tab follows it.
  const auto isJoinedWithNext = [&](std::size_t index) {
    return index + 1 < fields.size() && fields[index].ends_with('\\');
  };
  if (isJoinedWithNext(field) || (field > 0 && isJoinedWithNext(field - 1))) return std::nullopt;
  int segment = 0;
  // A joined pair counts once. In the fields "a", "b\", "c", "d" the last one has segment 2: "a"
  // adds one, "b\" nothing and "c" one.
  for (std::size_t index = 0; index < field; ++index) segment += !isJoinedWithNext(index);
  return segment;
}

// Add puts one line in each template, so both have the same ids in the same order. The tables are
// held by reference and must outlive the writer.
class TemplateWriter {
 public:
  explicit TemplateWriter(const PackEntries& tables) : tables_(tables) {}

  void AddCodeTexts(const std::string& name, int firstId) {
    const std::vector<std::string> lines = Lines(ENGLISH_FOLDER + name + ".txt");
    if (!lines.empty()) formats_.push_back(name + ",10,9");
    for (std::size_t line = 0; line < lines.size(); ++line) {
      const std::vector<std::string> fields = SplitCells(lines[line]);
      // A source that ends in a backslash would run into its English across the tab, so such a
      // line gets no record.
      if (!SegmentOfField(fields, 1)) continue;
      // The position is the line, counted from 0, and segment 1, the English behind its source.
      Add(TakeHashedId(firstId, fields[0]), name, std::to_string(line) + "-1", fields[0], fields[1]);
    }
  }

  /// A record has a position for each row that it serves.
  void AddFrameworkTexts(std::span<const BuiltInText> table, int firstId) {
    std::set<std::string_view> added;
    for (const auto& [japanese, english] : table) {
      // The first row of a source decides its English; further rows with the same Japanese just
      // add positions, so three of them give "0-0&0-0&0-0".
      if (!added.insert(japanese).second) continue;
      const std::vector<std::string> positions(std::ranges::count(table, japanese, &BuiltInText::japanese), "0-0");
      Add(TakeHashedId(firstId, japanese), "lib.language", Join(positions, "&"), japanese, english);
    }
  }

  void AddTables() {
    int number = 0;
    // The number grows for a table without English too, because it is part of the ids: a table put
    // in front of others or taken out would shift those behind it.
    for (const std::string& file : Lines("scr.inf")) AddTable(file, number++);
  }

  PackEntries MakeFiles() const {
    return {{"language_pack_template_ja.txt", ToBytes(Join(japanese_, "\n"))},
            {"language_pack_template_en.txt", ToBytes(Join(english_, "\n"))},
            {"language_pack_format.txt", ToBytes(Join(formats_, "\n"))}};
  }

 private:
  void AddTable(const std::string& file, int number) {
    const std::string name = file.substr(0, file.rfind('.'));
    const std::vector<std::string> japaneseRows = Lines(file), englishRows = Lines(ENGLISH_FOLDER + file);
    if (!englishRows.empty()) formats_.push_back(name + ",10,9,fixed");
    // Rows and fields that one language lacks have nothing to be compared with and are left out.
    for (std::size_t row = 0; row < std::min(japaneseRows.size(), englishRows.size()); ++row) {
      const std::vector<std::string> japanese = SplitCells(japaneseRows[row]), english = SplitCells(englishRows[row]);
      for (std::size_t field = 0; field < std::min(japanese.size(), english.size()); ++field) {
        const std::optional<int> segment =
            japanese[field] == english[field] ? std::nullopt : SegmentOfField(english, field);
        if (!segment) continue;
        // Checked before the id is made, since a larger row or field would run into the ids of its
        // neighbour. A large table passes as long as its texts lie within the limits.
        if (number >= MOST_TABLES || row >= MOST_ROWS || field >= MOST_FIELDS)
          throw Mistake({file}, "is too large for the ids of its texts");
        // Field 3 of row 5 in table 2 gets 1,000,000,000 + (2 * 10,000 + 5) * 1,000 + 3 =
        // 1,020,005,003.
        const auto id = FIRST_TABLE_ID + (number * MOST_ROWS + row) * MOST_FIELDS + field;
        Add(static_cast<int>(id), name, std::to_string(row) + "-" + std::to_string(*segment), japanese[field],
            english[field]);
      }
    }
  }

  /// None without the file.
  std::vector<std::string> Lines(const std::string& file) const {
    const auto found = tables_.find(file);
    return found == tables_.end() ? std::vector<std::string>()
                                  : SplitLines({found->second.begin(), found->second.end()});
  }

  int TakeHashedId(int firstId, std::string_view source) {
    // The remainder is taken after each step, so an id that moves on stays within its range.
    // Whichever text comes first keeps the id of its hash.
    for (std::uint32_t hash = HashOfSource(source);; ++hash) {
      const int id = firstId + static_cast<int>(hash % HASHED_IDS);
      if (hashedIds_.insert(id).second) return id;
    }
  }

  void Add(int id, const std::string& file, const std::string& positions, std::string_view japanese,
           std::string_view english) {
    const std::string start = std::to_string(id) + "," + file + "," + positions + ",";
    japanese_.push_back(start + std::string(japanese));
    english_.push_back(start + std::string(english));
  }

  const PackEntries& tables_;
  std::vector<std::string> japanese_, english_, formats_;
  std::set<int> hashedIds_;
};

}  // namespace

PackEntries MakeLanguageTemplates(const PackEntries& tables) {
  TemplateWriter writer(tables);
  writer.AddCodeTexts("softkey", FIRST_SOFTKEY_ID);
  writer.AddCodeTexts("text", FIRST_TEXT_ID);
  // The loader fills the framework's texts before its labels, each from the last record left that has its source.
  writer.AddFrameworkTexts(BUILTIN_SOFTLABEL_TABLE, FIRST_FRAMEWORK_LABEL_ID);
  writer.AddFrameworkTexts(BUILTIN_TRANSLATE_TABLE, FIRST_FRAMEWORK_TEXT_ID);
  writer.AddTables();
  return writer.MakeFiles();
}

}  // namespace pack
