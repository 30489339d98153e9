#pragma once

#include <atomic>
#include <string>
#include <string_view>

/// Translates the texts in saves while Config::SAVEDATA_LOCALIZE is on. Numbers, web addresses, order numbers and long
/// texts stay as they are. The table is "translate_table.txt": a line for each text, a tab before its translation, line
/// feeds and tabs within them as "\n" and "\t".
class SaveTexts {
 public:
  static std::string ReadTranslate(std::string text);
  /// In developer runs: puts a new text into the table, to be translated there.
  static void WriteTranslate(std::string_view text);

  static std::atomic<bool> TranslateEnable;
};
