/*
 * Loads a language pack from one or more sources and rewrites the game's text files with it. The
 * constructor reads the sources into the records of the English template, resolves references, and
 * then checks each translated record and enters it in places_ by file, line and segment. Convert
 * follows that index: it cuts a file into lines, and ConvertLine exchanges source segments for
 * translated ones. places_ points into records_, so no record may be added or moved once the index
 * is built. A faulty pack makes the constructor throw.
 */
#include "framework/language/packs/LanguagePack.h"

#include <algorithm>

#include "framework/language/LanguageText.h"
#include "framework/language/packs/PackRows.h"
#include "framework/language/packs/References.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

/// "fr-FR" of "FR-fr".
std::string NormalizedCode(const std::string& code) {
  const Array<std::string> parts = StringUtil::Cut(code, "-");
  // A code that doesn't consist of exactly two parts, such as "fr", stays as it was written.
  return parts.Length() == 2 ? StringEx::ToLowerCase(parts[0]) + "-" + StringEx::ToUpperCase(parts[1]) : code;
}

int ParseScale(std::string_view value) {
  if (value.ends_with('%')) value.remove_suffix(1);
  // "120%" gives 120, "auto" in any case gives AUTO_SCALE, and what is no number gives 100.
  return StringEx::EqualsIgnoreCase(value, "auto") ? LanguagePack::AUTO_SCALE : lang::TryParseInt(value).value_or(100);
}

/// A separator behind a backslash doesn't cut.
Array<std::string> CutSegments(const std::string& line, const std::string& separator) {
  Array<std::string> segments;
  for (const std::string& piece : StringUtil::Cut(line, separator)) {
    // With a comma as separator, "a\,b,c" becomes "a\,b" and "c". The backslash stays in the
    // segment, so joining the segments again restores the line.
    if (!segments.empty() && segments.back().ends_with('\\')) {
      segments.back() += separator + piece;
    } else {
      segments.push_back(piece);
    }
  }
  // Even an empty line has one segment, so that a record can stand at segment 0.
  if (segments.empty()) segments.emplace_back();
  return segments;
}

}  // namespace

LanguagePack::Formats LanguagePack::ReadFormats() {
  const auto character = [](const std::string& code) {
    // Separators are written as character codes: "9" is a tab.
    return JString::ValueOf(static_cast<char16_t>(JInteger::ParseInt(code)));
  };
  Formats formats;
  for (const std::string& line :
       StringUtil::Split(lang::ReadPackagedText("language_pack_format.txt").value_or(""), "\n", true)) {
    const Array<std::string> fields = StringUtil::Split(line, ",");
    if (fields.Length() < 3) throw FormatException("language_pack_format.txt の解析に失敗");
    formats[StringEx::ToLowerCase(fields[0])] = {character(fields[1]), character(fields[2]), fields.back() == "fixed"};
  }
  return formats;
}

LanguagePack::LanguagePack(const std::vector<Bytes>& sources, Formats formats)
    : formats_(std::move(formats)), records_(LangPackTemplate::ReadPackaged(false)) {
  // Later sources add to earlier ones. A text that is named again loses its former translation in
  // Read.
  for (const Bytes& source : sources) Read(lang::DecodeText(source));
  // Comes before the loop below, so that CheckFits and the index see the records as this call
  // leaves them.
  lang::ResolveReferences(records_);
  code_ = NormalizedCode(code_);
  if (title_.empty()) title_ = code_;
  for (const LangPackRecord& record : records_.All()) {
    if (record.To.empty()) continue;
    CheckFits(record);
    // When two records claim the same segment, emplace keeps the one that comes first in the
    // template.
    for (const auto& [line, segment] : record.Positions) places_[record.File][line].emplace(segment, &record);
  }
}

void LanguagePack::Read(const std::string& text) {
  LangPackRecord* current = nullptr;
  bool isPack = false;
  for (const lang::PackRow& row : lang::ReadPackRows(text)) {
    const std::optional<int> id = row.Id();
    // A single id or "@" key is enough to make the text a pack. ReadHeader is only reached by rows
    // without an id.
    isPack |= id || ReadHeader(row.key, row.value);
    if (id) {
      if (!records_.IsInRange(*id)) throw FormatException("This game has no text " + row.key + ".");
      // Null for a number in a gap of the template. The further lines of such a text are then
      // skipped along with it instead of joining the text before.
      current = records_.Find(*id);
      if (current) current->To.clear();
    }
    // A row with an empty key continues the current text; a doubled quote in its value stands for
    // one.
    if (current && (id || row.key.empty())) {
      current->To.push_back(lang::CompleteLine(*current, StringUtil::Replace(row.value, "\"\"", "\"")));
    }
  }
  if (!isPack) throw FormatException("This is not a language pack.");
}

bool LanguagePack::ReadHeader(const std::string& key, const std::string& value) {
  if (key == "@language") code_ = lang::CleanCode(value);
  if (key == "@title") title_ = value;
  if (key == "@scale") scale_ = ParseScale(value);
  const std::string_view product = key == "@appli" ? lang::FirstRunOf(value, "0123456789") : "";
  // A value without digits is passed over; otherwise its first run of digits has to fit an int.
  if (!product.empty() && !lang::TryParseInt(product)) throw FormatException("@appli is not the number of a game.");
  return key.starts_with('@');
}

/// A table whose columns have moved would stop the game at every start.
void LanguagePack::CheckFits(const LangPackRecord& record) const {
  const auto format = formats_.find(record.File);
  // In a file whose format is unknown or not fixed, a translation may have any number of lines.
  if (format == formats_.end() || !format->second.isFixed) return;
  const auto hasSeparator = [&](const std::string& line) {
    return line.find(format->second.segmentSeparator) != line.npos;
  };
  if (record.To.Length() == record.From.Length() && std::ranges::none_of(record.To, hasSeparator)) return;
  throw FormatException(lang::RecordKey(record.Id) + " must have " + std::to_string(record.From.Length()) +
                        " line(s) and no tab.");
}

// From the most specific to the most general: "zh-HK" gives "zh-HK", "zh-TW" and "zh".
std::vector<std::string> LanguagePack::Folders() const {
  std::vector<std::string> folders = {code_};
  if (code_ == "zh-SG") folders.emplace_back("zh-CN");
  if (code_ == "zh-HK" || code_ == "zh-MO") folders.emplace_back("zh-TW");
  if (code_.find('-') != code_.npos) folders.push_back(lang::BaseOf(code_));
  return folders;
}

Bytes LanguagePack::Convert(const std::string& file, Bytes data) const {
  constexpr std::string_view extension = ".txt";
  const std::string name = StringUtil::Replace(file.substr(file.rfind('/') + 1), "\r", "");
  if (!name.ends_with(extension)) return data;
  const std::string key = StringEx::ToLowerCase(name.substr(0, name.size() - extension.size()));
  // Both are needed: places_ tells what to replace, and the format tells how to cut the file.
  // Without either the data goes back untouched.
  if (!places_.contains(key) || !formats_.contains(key)) return data;

  const LangPackFormat& format = formats_.at(key);
  Array<std::string> lines = StringUtil::Cut(StringUtil::GetString(data), format.lineSeparator);
  for (const auto& [line, records] : places_.at(key)) {
    // Records for a line behind the end of the file are ignored, whereas a segment outside its
    // line throws in ConvertLine.
    if (line < lines.Length()) lines[line] = ConvertLine(lines[line], records, format.segmentSeparator);
  }
  return StringEx::GetBytes(lang::Join(lines, format.lineSeparator));
}

/// From the last segment to the first, so that a translation of another length moves no place that is still to come.
std::string LanguagePack::ConvertLine(const std::string& line, const LineRecords& records,
                                      const std::string& separator) {
  Array<std::string> segments = CutSegments(line, separator);
  for (auto place = records.rbegin(); place != records.rend(); ++place) {
    const auto& [segment, record] = *place;
    // Of 5 segments, a source of 2 lines can begin at segment 3 at the latest, since 5 - 2 = 3.
    if (segment > segments.Length() - record->From.Length()) {
      throw FormatException("The place of " + lang::RecordKey(record->Id) + " lies outside " + record->File + ".txt.");
    }
    const auto begin = segments.begin() + segment;
    // erase returns the place behind the removed segments, and the translation goes in there. In
    // a, b, c, d a record at segment 1 with two source lines and the translation X leaves a, X, d.
    segments.insert(segments.erase(begin, begin + record->From.Length()), record->To.begin(), record->To.end());
  }
  return lang::Join(segments, separator);
}
