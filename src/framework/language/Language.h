#pragma once

#include <atomic>
#include <cstdint>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "base/Exceptions.h"
#include "framework/language/TranslationTable.h"
#include "framework/runtime/text/JLocale.h"

/// The language of the game. Texts are written in Japanese in the code, and that text is the key of its translation.
class Language {
 public:
  static constexpr int JAPANESE = 0, ENGLISH = 1;

  /// At start, when the game has put its texts in place.
  static void Init();

  // Which language
  static int Get();
  static int Get(const JLocale& locale);
  static bool Japanese() { return Get() == JAPANESE; }
  static bool English() { return Get() == ENGLISH; }
  /// Whether this is the Japanese edition.
  static bool JapanesePackage();
  /// Such as "ja-JP".
  static std::string GetLanguageCode();
  /// Texts are no longer than the Japanese ones.
  static bool IsShortWords() { return Japanese(); }
  /// Lines break at any character, not only between words.
  static bool IsJapaneseStyleTextLayout();
  /// The player has seen the list of languages: none of them counts as new any more.
  static void SaveNewLanguage();

  // Texts, from any thread (LanguageLookup.cpp)
  /// Translated, with the values of `arguments`, which tabs separate, in the places <0>, <1> and so on.
  static std::string LT(const std::string& text, const std::string& arguments = {});
  static std::string LT(const std::string& text, std::int64_t argument) { return LT(text, std::to_string(argument)); }
  static std::string LT(const std::string& text, const Exception& failure) { return LT(text, failure.ToString()); }
  /// As it is shown: a "\" is a yen sign, and a backspace character marks what is never translated. With `tabCheck` a
  /// row of labels that tabs separate may be translated one by one.
  static std::string TranslateText(const std::string& text, bool tabCheck);
  /// The same without the cache and without the framework's texts in further languages.
  static std::string CallTranslateText(const std::string& text, bool tabCheck);
  static bool GetTranslateEnable() { return translateEnable_; }
  static void SetTranslateEnable(bool enable);
  /// Drawing translates what it draws. Off while texts are drawn that are translated already.
  static inline bool InternalTranslateEnable = true;

  // Results of the last frames. Those of TranslateText have no `arguments`.
  static std::optional<std::string> GetTranslateCache(const std::string& source,
                                                      const std::optional<std::string>& arguments);
  static void SetTranslateCache(const std::string& source, const std::optional<std::string>& arguments,
                                const std::string& result);
  /// Once a frame.
  static void RemoveExpiredTranslateCache();
  /// After every change of the language or of a table.
  static void ClearCache();

  // The game's tables, at start: in each row a source and its translations
  static void SetTextTable(const Array<TranslationTable::Row>& rows);
  static void SetSoftLabelTable(const Array<TranslationTable::Row>& rows);

  // What the lookup reads, without a lock: to be changed only while no worker translates.
  /// The game's texts or those of the language pack, and the framework's own.
  static inline TranslationTable textTable_, builtInTextTable_;
  /// The sources that the language pack has; none while no pack is loaded.
  static inline std::optional<std::set<std::string>> langPackDefines_;
  /// For developers: regular expressions and what replaces them in texts that no table has.
  static inline std::vector<std::pair<std::string, std::string>> forceTranslateTable_;
  static inline bool forceTranslateEnable_ = false;

  // Not built yet: the tables above are not filled, and these three know no text.
  static std::string TranslateSoftLabel(const std::string& label) { return label; }
  static std::optional<std::string> TranslateConsoleText(const std::string& /*text*/) { return std::nullopt; }
  static std::optional<std::string> TranslateBuiltInMultiLangText(const std::string& /*text*/) { return std::nullopt; }

 private:
  static std::string TranslateLines(const std::string& text);
  static std::string TranslateLabels(const std::string& text, bool oneByOne);
  /// Tries the text whole, then with one closing tag less at a time.
  static std::string TranslateInsideTags(const std::string& text);
  /// Asks the tables in their order.
  static std::string LookUp(const std::string& text, bool force);
  static std::optional<std::string> LookUpBuiltIn(const std::string& source);
  static std::string ForceTranslate(const std::string& text);
  static std::string InConsoleWording(const std::string& text) { return TranslateConsoleText(text).value_or(text); }

  static inline std::atomic<bool> translateEnable_ = true;
  static inline int language_ = -1;  // not decided yet
};
