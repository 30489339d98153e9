#include <algorithm>
#include <regex>

#include "base/Text.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/language/Language.h"
#include "framework/language/TranslateCache.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

// From a source text to what is shown. A step that finds nothing hands its text back as it got it.

namespace {

/// Screens still ask not to press the power key while they save; it does no harm any more, and nobody is told.
constexpr std::string_view POWER_KEY_WARNING = "電源キーを押さないでください。";
constexpr char NEVER_TRANSLATED = '\b';
/// How tables spell a tab and a line break.
constexpr std::string_view TAB = "¥t", BREAK = "<br>";

TranslateCache& Cache() {
  static TranslateCache& cache = *new TranslateCache;  // workers may outlive the program's statics
  return cache;
}

std::string WithoutMarksAtEnds(std::string text) {
  text.erase(text.find_last_not_of(NEVER_TRANSLATED) + 1);
  return text.erase(0, text.find_first_not_of(NEVER_TRANSLATED));
}

/// Tables have "<co=0070ff>" for "<co=0070FF>".
std::string WithLowerCaseColors(std::string text) {
  constexpr std::string_view tag = "<co=";
  for (std::size_t at = text.find(tag); at != text.npos; at = text.find(tag, at + 1)) {
    const std::size_t end = text.find_first_not_of("0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ", at + tag.size());
    if (end == text.npos || text[end] != '>') continue;
    text.replace(at, end - at, StringEx::ToLowerCase(text.substr(at, end - at)));
  }
  return text;
}

/// Of the "<po=...>" at the front; 0 without one.
std::size_t PositionTagLength(std::string_view text) {
  const std::size_t end = text.starts_with("<po=") ? text.find('>') : text.npos;
  return end == text.npos ? 0 : end + 1;
}

/// Of a tag such as "</co>" at the end; 0 without one.
std::size_t CloseTagLength(std::string_view text) {
  const std::size_t begin = text.ends_with('>') ? text.rfind("</") : text.npos;
  if (begin == text.npos) return 0;
  const std::string_view name = text.substr(begin + 2, text.size() - begin - 3);
  const bool isName = !name.empty() && std::ranges::all_of(name, [](char c) { return c >= 'a' && c <= 'z'; });
  return isName ? text.size() - begin : 0;
}

/// Patterns count characters, not bytes.
std::wstring ToWide(std::string_view text) {
  const std::u32string characters = ToUtf32(text);
  return {characters.begin(), characters.end()};
}

std::string FromWide(const std::wstring& text) { return ToUtf8(std::u32string(text.begin(), text.end())); }

}  // namespace

std::string Language::LT(const std::string& text, const std::string& arguments) {
  if (std::optional<std::string> known = GetTranslateCache(text, arguments)) return std::move(*known);
  const std::string result = StringUtil::Replace(TranslateText(text, true), arguments);
  SetTranslateCache(text, arguments, result);
  return result;
}

std::string Language::TranslateText(const std::string& text, bool tabCheck) {
  if (text.empty()) return text;
  // What the cache knows of a row of labels is the result with `tabCheck`.
  const bool usesCache = tabCheck || text.find('\t') == text.npos;
  if (auto known = usesCache ? GetTranslateCache(text, std::nullopt) : std::nullopt) return std::move(*known);

  std::string result = CallTranslateText(text, tabCheck);
  if (result == text || (langPackDefines_ && !langPackDefines_->contains(text))) {
    if (const auto builtIn = TranslateBuiltInMultiLangText(text)) result = InConsoleWording(*builtIn);
  }
  if (usesCache) SetTranslateCache(text, std::nullopt, result);
  return result;
}

std::string Language::CallTranslateText(const std::string& text, bool tabCheck) {
  if (text == POWER_KEY_WARNING) return {};
  std::string source = StringUtil::Replace(text, "\\", "¥");
  if (!forceTranslateEnable_ && std::erase(source, NEVER_TRANSLATED) > 0) return source;
  source = WithoutMarksAtEnds(source);
  if (!translateEnable_) return InConsoleWording(source);
  source = WithLowerCaseColors(source);
  return source.find('\t') == source.npos ? TranslateLines(source) : TranslateLabels(source, tabCheck);
}

std::string Language::TranslateLines(const std::string& text) {
  const std::string joined = StringUtil::Replace(StringUtil::Replace(text, "\r\n", BREAK), "\n", BREAK);
  for (const std::string& source : {text, joined}) {
    if (const std::string result = TranslateInsideTags(source); result != source) return result;
  }
  return text;
}

std::string Language::TranslateLabels(const std::string& text, bool oneByOne) {
  const std::string whole = StringUtil::Replace(text, "\t", TAB);
  for (const std::string& source : {whole, StringUtil::Replace(whole, "\n", BREAK)}) {
    const std::string result = TranslateInsideTags(source);
    if (result != source) return StringUtil::Replace(result, TAB, "\t");
  }
  if (!oneByOne) return text;
  std::string labels;
  for (const std::string& label : StringUtil::Split(text, "\t")) labels += '\t' + TranslateInsideTags(label);
  return labels.substr(1);
}

std::string Language::TranslateInsideTags(const std::string& text) {
  for (std::string source = text;;) {
    const std::string result = LookUp(source, forceTranslateEnable_);
    if (result != source) return result + text.substr(source.size());
    const std::size_t tag = CloseTagLength(source);
    if (tag == 0) return text;
    source.resize(source.size() - tag);
  }
}

std::string Language::LookUp(const std::string& text, bool force) {
  const std::string position = text.substr(0, PositionTagLength(text)), source = text.substr(position.size());
  if (const TranslationTable::Row* const row = textTable_.Find(source)) {
    const std::string& target = (*row)[1];
    return position + InConsoleWording(target.substr(PositionTagLength(target)));
  }
  if (const auto builtIn = LookUpBuiltIn(source)) return position + InConsoleWording(*builtIn);
  const std::string label = InConsoleWording(TranslateSoftLabel(source));
  return position + (force ? ForceTranslate(label) : label);
}

std::optional<std::string> Language::LookUpBuiltIn(const std::string& source) {
  constexpr int packColumn = 2;
  const TranslationTable::Row* const row = Japanese() ? nullptr : builtInTextTable_.Find(source);
  if (!row || row->Length() <= ENGLISH) return std::nullopt;
  if (langPackDefines_ && packColumn < row->Length()) return (*row)[packColumn];
  return (*row)[Get() < row->Length() ? Get() : ENGLISH];
}

std::string Language::ForceTranslate(const std::string& text) {
  std::wstring result = ToWide(text);
  for (const auto& [pattern, replacement] : forceTranslateTable_) {
    const std::wregex expression(ToWide(pattern));
    if (!std::regex_search(result, expression)) continue;
    result = std::regex_replace(result, expression, ToWide(LookUp(replacement, false)));
  }
  return FromWide(result);
}

// The switch and the cache

void Language::SetTranslateEnable(bool enable) {
  if (translateEnable_.exchange(enable) == enable) return;
  TextLayout::ClearCache();
  ClearCache();
}

std::optional<std::string> Language::GetTranslateCache(const std::string& source,
                                                       const std::optional<std::string>& arguments) {
  return Cache().Get(source, arguments);
}

void Language::SetTranslateCache(const std::string& source, const std::optional<std::string>& arguments,
                                 const std::string& result) {
  Cache().Set(source, arguments, result);
}

void Language::RemoveExpiredTranslateCache() { Cache().RemoveExpired(); }
void Language::ClearCache() { Cache().Clear(); }
