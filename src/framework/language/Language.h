#pragma once

#include <cstdint>
#include <string>

#include "base/Exceptions.h"
#include "framework/runtime/JLocale.h"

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
  /// The player has seen the list of languages: none of them counts as new any more.
  static void SaveNewLanguage();

  // Texts
  /// Translated, with the values of `arguments`, which tabs separate, in the places <0>, <1> and so on.
  static std::string LT(const std::string& text, const std::string& arguments = {});
  static std::string LT(const std::string& text, std::int64_t argument) { return LT(text, std::to_string(argument)); }
  static std::string LT(const std::string& text, const Exception& failure) { return LT(text, failure.ToString()); }
  /// As it is shown: a "\" is a yen sign, and a backspace character marks what is never translated. With `tabCheck` a
  /// row of labels that tabs separate may be translated one by one.
  static std::string TranslateText(const std::string& text, bool tabCheck);
  static bool GetTranslateEnable() { return translateEnable_; }
  static void SetTranslateEnable(bool enable) { translateEnable_ = enable; }
  /// Drawing translates what it draws. Off while texts are drawn that are translated already.
  static inline bool InternalTranslateEnable = true;

 private:
  static inline bool translateEnable_ = true;
  static inline int language_ = -1;  // not decided yet
};
