/*
 * Finds the text to show for a source text. A Lookup takes hold of one language state and asks its
 * tables in a fixed order: the game's own texts, the framework's texts, soft labels and, when the
 * state is forced, pattern rules. Fill and Translate put the cache in front, while ByTables goes
 * past it. On the way the text is brought into the spelling of the tables, and a result equal to
 * its source counts as not found. The Language functions at the end create a short-lived Lookup or
 * work on the cache directly.
 */
#include <algorithm>

#include "base/Regex.h"
#include "base/Text.h"
#include "framework/app/input/Joystick.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/language/Language.h"
#include "framework/language/LanguageState.h"
#include "framework/language/LanguageText.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

/// Screens still ask not to press the power key while they save; it does no harm any more, and nobody is told.
constexpr std::string_view POWER_KEY_WARNING = "電源キーを押さないでください。";
// A text with this character is returned as it is, minus the mark, unless the state forces
// translation.
constexpr char NEVER_TRANSLATED = '\b';
/// How tables spell a tab.
constexpr std::string_view TAB = "¥t";

std::string WithoutMarksAtEnds(std::string text) {
  // For a text made of marks only, npos + 1 wraps to 0 and the whole text is erased.
  text.erase(text.find_last_not_of(NEVER_TRANSLATED) + 1);
  return text.erase(0, text.find_first_not_of(NEVER_TRANSLATED));
}

/// Tables have "<co=0070ff>" for "<co=0070FF>".
std::string WithLowerCaseColors(std::string text) {
  constexpr std::string_view tag = "<co=";
  for (std::size_t at = text.find(tag); at != text.npos; at = text.find(tag, at + 1)) {
    const std::size_t end = text.find_first_not_of("0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ", at + tag.size());
    // Only digits and upper-case letters up to the '>' qualify, so a color that already has a
    // lower-case letter is left alone. The replacement has the same length, which keeps the search
    // position right.
    if (end == text.npos || text[end] != '>') continue;
    text.replace(at, end - at, StringEx::ToLowerCase(text.substr(at, end - at)));
  }
  return text;
}

/// Of a tag such as "</co>" at the end; 0 without one.
std::size_t CloseTagLength(std::string_view text) {
  const std::size_t begin = text.ends_with('>') ? text.rfind("</") : text.npos;
  if (begin == text.npos) return 0;
  // Cuts off "</" and '>'. For "abc</co>" `begin` is 3, the name is "co" and the length returned
  // is 5.
  const std::string_view name = text.substr(begin + 2, text.size() - begin - 3);
  const bool isName = !name.empty() && std::ranges::all_of(name, [](char c) { return c >= 'a' && c <= 'z'; });
  return isName ? text.size() - begin : 0;
}

// The first range runs from hiragana to the end of the basic kanji block, the second covers
// half-width katakana. Hangul lies above the first range, so Korean text does not count. Only the
// debug log in Translate depends on this.
bool HasKanaOrKanji(std::string_view text) {
  return std::ranges::any_of(ToUtf32(text),
                             [](char32_t c) { return (c >= U'ぁ' && c <= U'鿿') || (c >= U'ｦ' && c <= U'ﾝ'); });
}

/// From a source text to what is shown, with the tables of one state. A step that finds nothing hands its text back.
class Lookup {
 public:
  std::string Fill(const std::string& text, const std::string& arguments) const {
    // The arguments are part of the key, so a filled text has its own entry. Translate stores the
    // unfilled one under a key without arguments, and another call with different arguments can
    // reuse it.
    const TranslateCache::Request request = RequestFor(text, arguments);
    if (std::optional<std::string> known = state_->cache->Get(request)) return std::move(*known);
    const std::string result = StringUtil::Replace(Translate(text, true), arguments);
    state_->cache->Set(request, result);
    return result;
  }

  std::string Translate(const std::string& text, bool tabCheck) const {
    if (text.empty()) return text;
    // What the cache knows of a row of labels is the result with `tabCheck`.
    if (!tabCheck && text.find('\t') != text.npos) return InAnyLanguage(text, false);
    const TranslateCache::Request request = RequestFor(text, std::nullopt);
    if (std::optional<std::string> known = state_->cache->Get(request)) return std::move(*known);
    const std::string result = InAnyLanguage(text, tabCheck);
    state_->cache->Set(request, result);
    // Debug builds report source texts in Japanese script that came back unchanged, which shows
    // gaps in the tables.
    if (Config::DEBUG && result == text && !Language::Japanese() && HasKanaOrKanji(text)) {
      Log::Println("Not translated: " + text);
    }
    return result;
  }

  std::string ByTables(const std::string& text, bool tabCheck) const {
    if (text == POWER_KEY_WARNING) return {};
    // The tables use the yen sign where code has a backslash, as in TAB, so this has to come
    // before the tables are asked.
    std::string source = StringUtil::Replace(text, "\\", "¥");
    // std::erase also removes the marks, so the text returned here is already free of them. In the
    // forced state the condition stops before the erase, and the next step strips marks at the
    // ends only.
    if (!state_->isForced && std::erase(source, NEVER_TRANSLATED) > 0) return source;
    source = WithoutMarksAtEnds(source);
    if (!Language::GetTranslateEnable()) return InConsoleWording(source);
    source = WithLowerCaseColors(source);
    return source.find('\t') == source.npos ? Lines(source) : Labels(source, tabCheck);
  }

  // The game's own label wins even in Japanese. After that Japanese labels stay as they are; with
  // a pack loaded the multi-language table is asked before the framework's soft labels. An unknown
  // label comes back unchanged.
  std::string SoftLabel(const std::string& label) const {
    if (label.empty() || !Language::GetTranslateEnable()) return label;
    if (const std::string* const own = state_->softLabels->Find(label)) return *own;
    if (Language::Japanese()) return label;
    if (const auto builtIn = state_->pack ? MultiLang(label) : std::nullopt) return InConsoleWording(*builtIn);
    const std::string* const builtIn = state_->framework->softLabels.Find(label);
    return builtIn ? *builtIn : label;
  }

  // Tables may hold a line break as a tag, so a text that is not found as written is tried in that
  // form too.
  std::optional<std::string> MultiLang(const std::string& text) const {
    const TranslationTable& table = state_->framework->multiLang;
    const std::string* found = table.Find(text);
    if (!found) found = table.Find(lang::WithBreakTags(text));
    return found ? std::optional(*found) : std::nullopt;
  }

  std::optional<std::string> ConsoleWording(const std::string& text) const {
    // The other wording is used only while a joystick is shown; without one the caller keeps its
    // text.
    if (state_->framework->consoleWording.IsEmpty() || !Joystick::IsShown()) return std::nullopt;
    return state_->framework->FindConsoleWording(text);
  }

  // The input device belongs to the key because console wording can give the same source a
  // different result on another device.
  static TranslateCache::Request RequestFor(std::string_view source, std::optional<std::string_view> arguments) {
    return {source, arguments, Host::Get().InputDevice()};
  }

 private:
  /// Where a pack leaves a text to the English tables, the framework may have it in the pack's language.
  std::string InAnyLanguage(const std::string& text, bool tabCheck) const {
    const std::string result = ByTables(text, tabCheck);
    // A text stays open when the tables changed nothing, or when a pack is loaded that does not
    // define it. In the second case `result` may be English, and it is kept only if MultiLang
    // finds nothing.
    const bool isOpen = result == text || (state_->pack && !state_->packDefines->contains(text));
    const std::optional<std::string> builtIn = isOpen ? MultiLang(text) : std::nullopt;
    return builtIn ? InConsoleWording(*builtIn) : result;
  }

  std::string Lines(const std::string& text) const {
    // The form as written comes first, then the one with break tags. If neither changes, the
    // caller gets its text back with the original line breaks.
    for (const std::string& source : {text, lang::WithBreakTags(text)}) {
      if (const std::string result = InsideTags(source); result != source) return result;
    }
    return text;
  }

  std::string Labels(const std::string& text, bool oneByOne) const {
    const std::string whole = StringUtil::Replace(text, "\t", TAB);
    // A row may be one entry in the tables, so "Yes\tNo" is first asked as "Yes¥tNo". Only when
    // that fails, and `oneByOne` allows it, are "Yes" and "No" translated separately.
    for (const std::string& source : {whole, StringUtil::Replace(whole, "\n", "<br>")}) {
      const std::string result = InsideTags(source);
      if (result != source) return StringUtil::Replace(result, TAB, "\t");
    }
    if (!oneByOne) return text;
    Array<std::string> labels = StringUtil::Split(text, "\t");
    for (std::string& label : labels) label = InsideTags(label);
    return lang::Join(labels, "\t");
  }

  /// Tries the text whole, then with one closing tag less at a time.
  std::string InsideTags(const std::string& text) const {
    for (std::string source = text;;) {
      const std::string result = AskTables(source, state_->isForced);
      // The closing tags taken off so far are put back behind the translation. "Save</b></co>" is
      // asked whole, then as "Save</b>", then as "Save", and the last result gets "</b></co>"
      // appended. The loop ends because the source shrinks each time.
      if (result != source) return result + text.substr(source.size());
      const std::size_t tag = CloseTagLength(source);
      if (tag == 0) return text;
      source.resize(source.size() - tag);
    }
  }

  std::string AskTables(const std::string& text, bool force) const {
    // The position tag is not part of the key. The one in the source text is kept, and one in the
    // game's translation is dropped in its favor.
    const std::string position = text.substr(0, lang::PositionTagLength(text)), source = text.substr(position.size());
    if (const std::string* const own = state_->texts->Find(source)) {
      return position + InConsoleWording(own->substr(lang::PositionTagLength(*own)));
    }
    const std::string* const builtIn = Language::Japanese() ? nullptr : state_->framework->texts.Find(source);
    if (builtIn) return position + InConsoleWording(*builtIn);
    const std::string label = InConsoleWording(SoftLabel(source));
    return position + (force ? Forced(label) : label);
  }

  std::string Forced(std::string text) const {
    for (const auto& [pattern, replacement] : state_->forcedRules) {
      const Regex expression(pattern);
      // Rules apply one after another to the result so far. The replacement is itself translated,
      // but with `force` off, since a rule that matched its own replacement would otherwise
      // recurse without end.
      if (expression.Finds(text)) text = expression.Replace(text, AskTables(replacement, false));
    }
    return text;
  }

  std::string InConsoleWording(const std::string& text) const { return ConsoleWording(text).value_or(text); }

  // Holding the state keeps its tables and cache alive and together, even if another language is
  // set during the lookup.
  const std::shared_ptr<const LanguageState> state_ = LanguageState::Current();
};

}  // namespace

std::string Language::LT(const std::string& text, const std::string& arguments) {
  return Lookup().Fill(text, arguments);
}

std::string Language::TranslateText(const std::string& text, bool tabCheck) {
  return Lookup().Translate(text, tabCheck);
}

std::string Language::CallTranslateText(const std::string& text, bool tabCheck) {
  // Skips the cache as well as the multi-language table that Translate falls back on.
  return Lookup().ByTables(text, tabCheck);
}

std::string Language::TranslateSoftLabel(const std::string& label) { return Lookup().SoftLabel(label); }

std::optional<std::string> Language::TranslateConsoleText(const std::string& text) {
  return Lookup().ConsoleWording(text);
}

std::optional<std::string> Language::TranslateBuiltInMultiLangText(const std::string& text) {
  return Lookup().MultiLang(text);
}

// The switch and the cache

void Language::SetTranslateEnable(bool enable) {
  // Laid-out text is dropped only when the switch really changes, so repeated calls cost little.
  if (translateEnable_.exchange(enable) != enable) TextLayout::ClearCache();
}

std::optional<std::string> Language::GetTranslateCache(const std::string& source,
                                                       const std::optional<std::string>& arguments) {
  return LanguageState::Current()->cache->Get(Lookup::RequestFor(source, arguments));
}

void Language::SetTranslateCache(const std::string& source, const std::optional<std::string>& arguments,
                                 const std::string& result) {
  LanguageState::Current()->cache->Set(Lookup::RequestFor(source, arguments), result);
}

// Looks only in the cache and does not translate. It finds entries stored without arguments.
std::shared_ptr<const std::string> Language::FindTranslation(std::string_view text) {
  return LanguageState::Current()->cache->Find(Lookup::RequestFor(text, std::nullopt));
}

void Language::RemoveExpiredTranslateCache() {
  const std::shared_ptr<const LanguageState> state = LanguageState::Current();
  state->cache->RemoveExpired();
  state->chanakyaCache->RemoveExpired();
}

// The Chanakya cache is left alone: its conversions depend on the text and not on the tables.
void Language::ClearCache() { LanguageState::Current()->cache->Clear(); }
