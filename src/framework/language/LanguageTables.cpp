/*
 * Reads the game's translation tables out of packaged archives and installs them in the current
 * LanguageState. LoadTranslateTable runs translateTableMethod_ if one is set and otherwise
 * InstallGameTables, which passes the rows of two files to SetSoftLabelTable and SetTextTable and
 * then records which sources the pack has changed. StartForceTranslation extends the text table
 * that is current at that moment, so it belongs after the loading: a later SetTextTable would drop
 * what it added. The archive's useLanguagePack_ switch decides for each read whether the pack
 * takes part.
 */
#include <algorithm>
#include <map>

#include "base/Text.h"
#include "framework/graphics/Graphics.h"
#include "framework/language/BuiltInTexts.h"
#include "framework/language/Language.h"
#include "framework/language/LanguageState.h"
#include "framework/language/LanguageText.h"
#include "framework/resources/JarInflater.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

/// A row for each line, empty ones too; none without the file.
std::optional<Array<Language::Row>> ReadTableRows(const JarInflater& archive, const std::string& file) {
  if (!archive.Exist(file)) return std::nullopt;
  const Array<std::string> lines = StringUtil::LoadStringArray(archive, file).value();
  Array<Language::Row> rows;
  for (const std::string& line : lines) {
    // Only in text.txt does a backslash with an "n" stand for a line break inside a field.
    rows.push_back(StringUtil::Cut(file == "text.txt" ? StringUtil::Replace(line, "\\n", "\n") : line, "\t"));
  }
  return rows;
}

// A missing row and a row without a second field both count as an empty translation, so tables of
// different lengths can be compared line by line.
std::string TranslationInRow(const Array<Language::Row>& rows, int line) {
  return line < rows.Length() && rows[line].Length() > 1 ? rows[line][1] : "";
}

bool IsBeyondLatin1(std::string_view text) {
  return std::ranges::any_of(ToUtf32(text), [](char32_t c) { return c > 0xff; });
}

/// The short Japanese texts of the master data with their twins in the current language.
std::map<std::string, std::string> ReadMasterDataTwins() {
  constexpr int longest = 127;
  constexpr std::string_view japaneseFolder = "japanese.lproj/";
  std::map<std::string, std::string> twins;
  const std::optional<Bytes> content = lang::ReadPackaged("xls.bytes");
  if (!content) return twins;
  JarInflater archive(*content);
  const auto readFields = [&](const std::string& file, bool usePack) {
    // Both files come from the same archive, so the switch is set anew before each read: off for
    // the Japanese side, on for its twin.
    archive.useLanguagePack_ = usePack;
    return StringUtil::Cut(StringUtil::GetString(archive.GetData(file).value()), "\t");
  };
  for (const std::string& file : archive.GetFiles()) {
    if (!file.starts_with(japaneseFolder)) continue;
    const std::string twin = "english.lproj/" + file.substr(japaneseFolder.size());
    if (!archive.Exist(twin)) continue;
    const Array<std::string> japanese = readFields(file, false), english = readFields(twin, true);
    // Fields belong together by their position alone, so the shorter file sets the limit.
    for (int i = 0; i < std::min(japanese.Length(), english.Length()); ++i) {
      const std::string& source = japanese[i];
      const bool isShortLine = StringEx::Length(source) <= longest && source.find('\n') == source.npos;
      // Equal pairs would translate nothing. When a source occurs again with another twin, the
      // later one replaces the earlier.
      if (source != english[i] && isShortLine && IsBeyondLatin1(source)) twins[source] = english[i];
    }
  }
  return twins;
}

/// Lines `pattern TAB replacement`; "//" begins a comment.
std::vector<std::pair<std::string, std::string>> ReadForcedRules() {
  std::vector<std::pair<std::string, std::string>> rules;
  for (const std::string& line : StringUtil::Cut(lang::ReadPackagedText("force_translation.txt").value_or(""), "\n")) {
    const Array<std::string> fields = StringUtil::Split(line, "\t");
    if (fields.Length() < 2 || fields[0].empty() || fields[0].starts_with("//")) continue;
    // The last field is the replacement, so a row "a TAB b TAB c" turns a into c. When Japanese()
    // holds, patterns with a character above U+00FF are left out.
    if (!Language::Japanese() || !IsBeyondLatin1(fields[0])) rules.emplace_back(fields[0], fields.back());
  }
  return rules;
}

}  // namespace

void Language::SetTextTable(const Array<Row>& rows) {
  const LanguageState::Table table = LanguageState::Share(TranslationTable::OfTexts(rows, !Japanese()));
  LanguageState::Change([&](LanguageState& state) { state.texts = table; });
}

void Language::SetSoftLabelTable(const Array<Row>& rows) {
  const LanguageState::Table table = LanguageState::Share(TranslationTable::OfLabels(rows));
  LanguageState::Change([&](LanguageState& state) { state.softLabels = table; });
}

void Language::LoadTranslateTable() {
  if (translateTableMethod_) return translateTableMethod_();
  try {
    InstallGameTables();
  } catch (const std::exception& failure) {
    // A failure ends here and is only logged. A table that was installed before it stays, since
    // each one is published on its own.
    Log::Info("LoadTranslateTable", failure);
  }
}

void Language::InstallGameTables() {
  const std::optional<Bytes> content = lang::ReadPackaged("xls.dat");
  if (!content) return;
  JarInflater archive(*content);
  const auto defines = std::make_shared<std::set<std::string>>();
  for (const auto& [file, install] :
       {std::pair("softkey.txt", &SetSoftLabelTable), std::pair("text.txt", &SetTextTable)}) {
    archive.useLanguagePack_ = true;
    const std::optional<Array<Row>> rows = ReadTableRows(archive, file);
    if (!rows) continue;
    install(*rows);
    // Without a pack there is no difference to look for. With one, the file is read a second time
    // with the switch off, and the two readings are compared line by line.
    if (!LanguageState::Current()->pack) continue;
    archive.useLanguagePack_ = false;
    const Array<Row> plain = ReadTableRows(archive, file).value();
    for (int line = 0; line < rows->Length(); ++line) {
      const bool isChanged = TranslationInRow(*rows, line) != TranslationInRow(plain, line);
      // The source is stored as it stands in the row, without the colour and yen rewriting that
      // the keys of the table go through.
      if (isChanged && !(*rows)[line].empty()) defines->insert((*rows)[line][0]);
    }
  }
  // Published even when it is empty, so that the sources of a former pack don't linger.
  LanguageState::Change([&](LanguageState& state) { state.packDefines = defines; });
}

void Language::StartForceTranslation() {
  // A copy, because the current table is shared and const. Add keeps a translation that is already
  // there, so the twins only fill gaps.
  TranslationTable texts = *LanguageState::Current()->texts;
  if (!Japanese()) {
    for (const auto& [source, twin] : ReadMasterDataTwins()) texts.Add(source, twin);
  }
  LanguageState::Change([&](LanguageState& state) {
    state.texts = LanguageState::Share(std::move(texts));
    state.forcedRules = ReadForcedRules();
    state.isForced = true;
  });
}

void Language::DrawDisplay_BUILTIN_TRANSLATE_TABLE(Graphics& g, int viewW, int viewH, int frame) {
  constexpr int lineHeight = 12, columns = 2;
  if (!Japanese()) return Log::Println("DrawDisplay_BUILTIN_TRANSLATE_TABLE    [not japanese]");
  g.SetColor(255, 255, 255, 0);
  // A height of 120 gives 120 / 12 * 2 = 20 entries a frame. Frame 1 then begins at entry 20, and
  // the remainder below wraps round at the end of the table. Entry 3 of a frame lands in the
  // second column of the second line.
  const int count = viewH / lineHeight * columns;
  for (int i = 0; i < count; ++i) {
    const std::size_t row = static_cast<std::size_t>(frame * count + i) % std::size(BUILTIN_TRANSLATE_TABLE);
    g.DrawString(BUILTIN_TRANSLATE_TABLE[row].japanese, static_cast<float>(i % columns * (viewW / columns)),
                 static_cast<float>(i / columns * lineHeight));
  }
}
