#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "framework/language/TranslationTable.h"

class LanguagePack;

/// The framework's own texts in one language.
struct FrameworkTexts {
  /// Texts and labels only: those of the pack, else the English ones.
  explicit FrameworkTexts(const LanguagePack* pack = nullptr);
  /// All four tables. `japanese` decides for a language code that isn't known here.
  FrameworkTexts(const LanguagePack* pack, const std::string& code, bool japanese);

  /// Whether the framework has this source in further languages by itself. A line break may be written as "\n".
  static bool IsMultiLangSource(std::string_view text);
  /// None when a controller has no wording of its own for the text.
  std::optional<std::string> FindConsoleWording(const std::string& text) const;

  TranslationTable texts, softLabels;
  /// A few texts in Chinese, Korean and Thai, and those of the built-in packs.
  TranslationTable multiLang;
  /// Empty unless the game runs on a console or the editor pretends so.
  TranslationTable consoleWording;
};
