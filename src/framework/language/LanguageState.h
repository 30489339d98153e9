#pragma once

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "framework/language/FrameworkTexts.h"
#include "framework/language/LanguageList.h"
#include "framework/language/TranslateCache.h"
#include "framework/language/TranslationTable.h"
#include "framework/language/packs/LanguagePack.h"

/// Everything that depends on the selected language, as one value. The current one is never changed, only replaced, so
/// any thread reads it without a lock, and a switch that fails puts the former one back.
struct LanguageState {
  using Table = std::shared_ptr<const TranslationTable>;

  static Table Share(TranslationTable table) { return std::make_shared<const TranslationTable>(std::move(table)); }
  static std::shared_ptr<const LanguageState> Current();
  /// The state gets an empty cache.
  static void Replace(LanguageState state);
  static void Change(const std::function<void(LanguageState& state)>& change);

  // Read at start
  LanguageList list;
  LanguagePack::Formats formats;

  // The selection
  int priorityLanguage = -1;                 // overrides the device's language; -1: none
  std::string file;                          // the name that was selected
  std::string code, title;                   // of the pack; empty for a built-in language
  std::shared_ptr<const LanguagePack> pack;  // null for a built-in language
  int scale = LanguagePack::AUTO_SCALE;      // of the fonts in percent; a built-in language has none

  // The game's tables, and the sources whose translation in them comes from the pack
  Table texts = Share({}), softLabels = Share({});
  std::shared_ptr<const std::set<std::string>> packDefines = std::make_shared<std::set<std::string>>();
  std::shared_ptr<const FrameworkTexts> framework = std::make_shared<FrameworkTexts>();

  // For developers: regular expressions and what replaces them in texts that no table has
  bool isForced = false;
  std::vector<std::pair<std::string, std::string>> forcedRules;

  std::shared_ptr<TranslateCache> cache = std::make_shared<TranslateCache>();
  std::shared_ptr<TranslateCache> chanakyaCache = std::make_shared<TranslateCache>();
};
