/*
 * Finds the built-in translations for a language code by joining two files of a packaged archive
 * on their line index. One file is chosen by the code, the other holds the Japanese or English
 * sources. A code without a file gives an empty map, whereas a missing source file or a line
 * without a comma throws.
 */
#include "framework/language/packs/BuiltInPack.h"

#include "engine/system/PackagedData.h"
#include "framework/language/LanguageText.h"
#include "framework/resources/JarInflater.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace lang {

namespace {

std::map<int, std::string> ReadIndexedLines(const JarInflater& archive, const std::string& file) {
  const auto lines = StringUtil::LoadStringArray(archive, file);
  if (!lines) throw FileNotFoundException(file);
  std::map<int, std::string> texts;
  for (const std::string_view line : *lines) {
    const std::size_t comma = line.find(',');
    if (comma == line.npos) throw FormatException("a line of " + file + " has no comma");
    // Only the first comma separates, so the text may contain more of them. A repeated index
    // overwrites the earlier text.
    texts[JInteger::ParseInt(TrimAny(line.substr(0, comma), "\""))] = TrimAny(line.substr(comma + 1), "\"");
  }
  return texts;
}

}  // namespace

std::map<std::string, std::string> GetBuiltInLanguagePack(const std::string& code, bool japanese) {
  const auto content = engine::PackagedData::BuiltIn("NuvraLibrary.resource.langpack.bytes");
  if (!content) return {};
  const JarInflater archive(Bytes(content->begin(), content->end()));
  const std::string lower = StringEx::ToLowerCase(code);
  // "pt-BR" tries "pt-br.csv" and then "pt.csv"; a bare "zh" tries "zh-tw.csv" first.
  std::string file = (lower == "zh" ? "zh-tw" : lower) + ".csv";
  if (!archive.Exist(file)) file = BaseOf(lower) + ".csv";
  if (!archive.Exist(file)) return {};

  const std::map<int, std::string> translations = ReadIndexedLines(archive, file);
  std::map<std::string, std::string> pairs;
  for (const auto& [index, source] : ReadIndexedLines(archive, japanese ? "ja.csv" : "en.csv")) {
    if (translations.contains(index)) pairs[source] = translations.at(index);
  }
  return pairs;
}

}  // namespace lang
