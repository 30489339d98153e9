/*
 * Parses the template that numbers the game's texts, and keeps its records in template order with
 * an index by id beside them. The constructor takes the rows from ReadRows: one with an id begins
 * a record, one without adds a source line to the record before it. The index holds places in the
 * vector instead of pointers, so it stays valid while the vector grows.
 */
#include "framework/language/packs/LangPackTemplate.h"

#include "framework/language/LanguageText.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

std::vector<LangPackRecord::Position> ParsePositions(const std::string& text) {
  std::vector<LangPackRecord::Position> positions;
  for (const std::string& pair : StringUtil::Cut(text, "&")) {
    const Array<std::string> numbers = StringUtil::Cut(pair, "-");
    if (numbers.Length() < 2) throw FormatException("\"" + pair + "\" is no position");
    positions.push_back({JInteger::ParseInt(numbers[0]), JInteger::ParseInt(numbers[1])});
  }
  if (positions.empty()) throw FormatException("a text of the template has no position");
  return positions;
}

}  // namespace

std::string LangPackTemplate::FileName(bool japanese) {
  return japanese ? "language_pack_template_ja.txt" : "language_pack_template_en.txt";
}

std::string LangPackTemplate::ReadPackagedText(bool japanese) {
  std::optional<std::string> text = lang::ReadPackagedText(FileName(japanese));
  if (!text) throw FileNotFoundException();
  return *std::move(text);
}

std::vector<LangPackTemplate::Row> LangPackTemplate::ReadRows(std::string_view text) {
  const auto take = [&](char end) {
    const std::size_t length = text.find(end);
    // Only the text field may be ended by the end of the template. It runs up to the line feed, so
    // it may contain commas itself.
    if (length == text.npos && end == ',') throw FormatException("a row of the template has too few fields");
    const std::string field(text.substr(0, length));
    text.remove_prefix(length == text.npos ? text.size() : length + 1);
    return field;
  };
  std::vector<Row> rows;
  while (!text.empty()) {
    Row& row = rows.emplace_back();
    row.id = StringUtil::Trim(take(','));
    row.file = StringEx::ToLowerCase(take(','));
    row.positions = take(',');
    row.text = take('\n');
  }
  return rows;
}

LangPackTemplate::LangPackTemplate(std::string_view text) {
  for (const Row& row : ReadRows(text)) {
    if (!row.id.empty()) {
      records_.push_back({JInteger::ParseInt(row.id), row.file, ParsePositions(row.positions)});
      // When an id is repeated, the index moves on to the later record, but both remain in All and
      // OfFile.
      places_[records_.back().Id] = records_.size() - 1;
    }
    // Further lines ahead of the first id have no record to join and are passed over.
    if (!records_.empty()) records_.back().From.push_back(row.text);
  }
}

bool LangPackTemplate::IsInRange(int id) const {
  constexpr int block = 512;  // the range ends with the block of the highest id
  // With 1000 as the highest id, 1000 / 512 is 1, so each number up to 1023 is accepted, even one
  // without a record.
  return id >= 0 && !places_.empty() && id / block <= places_.rbegin()->first / block;
}

std::vector<const LangPackRecord*> LangPackTemplate::OfFile(std::string_view file) const {
  std::vector<const LangPackRecord*> records;
  for (const LangPackRecord& record : records_) {
    if (record.File == file) records.push_back(&record);
  }
  return records;
}
