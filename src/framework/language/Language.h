#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "base/Array.h"
#include "base/Exceptions.h"
#include "framework/language/LanguageConfig.h"
#include "framework/runtime/text/JLocale.h"

class Graphics;

/// The language of the game. Texts are written in Japanese in the code, and that text is the key of its translation.
/// Questions and translations may come from any thread; the UI thread makes the changes.
class Language {
 public:
  static constexpr int JAPANESE = 0, ENGLISH = 1;
  // clang-format off
  enum class Languages {
    Japanese, English, Chinese, TraditionalChinese, Korean, Thai, French, German, Italian, Spanish, Portuguese, Russian,
    Arabic, Hindi, Turkish, Indonesia, Other
  };
  // clang-format on

  /// The names by which the built-in languages are selected.
  static constexpr const char *NUVRA_JAPANESE = "*Japanese", *NUVRA_ENGLISH = "*English";
  /// The player's own pack, in the data folder.
  static constexpr const char* CUSTOM_LANG_FILE = "_custom_lang_pack.csv";
  static constexpr const char *PREF_LANG_PACK = "_language_pack", *PREF_LANG_MATCH = "_language_pack_match",
                              *PREF_LAST_LOCALE = "_language_pack_locale",
                              *PREF_CUSTOM_LANG_LOCATION = "_language_pack_location",
                              *PREF_LANG_NEW = "_language_pack_new", *PREF_USER_CHANGED = "_language_pack_userchanged";
  static constexpr int LANGUAGENEW_STATE_INIT = 0, LANGUAGENEW_STATE_NONE = 1, LANGUAGENEW_STATE_DISP = 2;

  /// A source text, then its translation.
  using Row = Array<std::string>;
  /// A language that the program brings along. `file` is its name for SetLanguagePack.
  struct SystemPack {
    std::string title, file, code;
  };
  /// The header of a pack.
  struct LanguagePackInfo {
    std::optional<std::string> Author, Code, Title, Appli, Version, Scale;
  };
  /// A pack for a translator to fill in. `copyData` is a second file with what other products have translated.
  struct TranslatorSheet {
    std::string file, orgData;
    std::optional<std::string> copyData;
  };

  // Start (LanguageStart.cpp)
  /// Lists the languages and selects the stored one, or the device's. The game has put its texts in place before.
  static void Init();
  /// Before another game runs in the same process.
  static void InitStaticFields();

  // Which language (Language.cpp)
  /// JAPANESE, or ENGLISH for every translation.
  static int Get();
  static int Get(const JLocale& locale);
  static bool Japanese() { return Get() == JAPANESE; }
  static bool English() { return Get() == ENGLISH; }
  /// Whether this is the Japanese edition.
  static bool JapanesePackage();
  /// Such as "ja-JP".
  static std::string GetLanguageCode();
  static Languages GetLanguage();
  /// What the language of this code calls itself; none for most.
  static std::optional<std::string> GetTitle(const std::string& code);
  /// Where packaged files have their variants for a built-in language.
  static std::string GetFolder(int language = Get());
  static bool IsUSA();
  /// Texts are no longer than the Japanese ones.
  static bool IsShortWords();
  /// Lines break at any character, not only between words.
  static bool IsJapaneseStyleTextLayout();
  static bool IsJapaneseStyleCalendar();
  /// Blanks separate the words.
  static bool IsWakachiStyle();
  static LanguageConfig::Settings GetSettings();
  /// Whether the player is offered other languages.
  static bool IsLanguageSwitch() { return GetSettings().Check(LanguageConfig::Switch); }
  /// Whether translators' sheets may be made.
  static bool IsLanguageCreate();
  // The input device that the editor emulates.
  static bool IsJoystickEmulation();
  static bool IsKeyboardEmulation();

  // Switching (LanguageSelection.cpp)
  /// Highest priority first.
  static Array<SystemPack> GetSystemLanguagePackFiles();
  /// `file` names a built-in language, files of "language.dat" or, in any other form, the player's own pack; `data` is
  /// the pack, else it is read from its place. `save` keeps the choice for later starts. When it fails all stays as it
  /// was, and the player is told what is wrong with a pack of their own.
  static bool SetLanguagePack(const std::optional<std::string>& file, const std::optional<Bytes>& data, bool save);
  /// The name that was last selected; empty without one.
  static std::string GetLanguagePackFile();
  /// The name under which the player's own pack was stored.
  static std::optional<std::string> GetCustomLanguagePackLocation();
  /// Where packaged files have their variants for the loaded pack, best first.
  static std::vector<std::string> GetLanguagePackFolders();
  /// A text file of an archive with the translations of the loaded pack in their places.
  static Bytes ConvertLanguagePack(const std::string& file, Bytes data);

  // Packs (packs/)
  static LanguagePackInfo GetLanguagePackInfo(std::span<const std::uint8_t> data);
  /// Every text of the game, in Japanese or English. The last two digits of `version` are the minor version.
  static TranslatorSheet MakeLangPackTemplate(bool japanese, int version, bool separate = false);

  // The badge that tells of languages which the player hasn't seen yet (LanguageStart.cpp)
  static void CheckNewLanguage();
  static void SetNewLanguageState(int state) { newState_ = state; }
  static int GetNewLanguageState() { return newState_; }
  /// The player has seen the list.
  static void SaveNewLanguage();
  static void DeleteNewLanguage();
  /// A frame of -1 is the badge's own.
  static void DrawNewLanguage(Graphics& g, int x, int y, int yFrame, int sebFrame);

  // Texts (LanguageLookup.cpp)
  /// Translated, with the values of `arguments`, which tabs separate, in the places <0>, <1> and so on.
  static std::string LT(const std::string& text, const std::string& arguments = {});
  static std::string LT(const std::string& text, std::int64_t argument) { return LT(text, std::to_string(argument)); }
  static std::string LT(const std::string& text, const Exception& failure) { return LT(text, failure.ToString()); }
  /// As it is shown: a "\" is a yen sign, and a backspace character marks what is never translated. With `tabCheck` a
  /// row of labels that tabs separate may be translated one by one.
  static std::string TranslateText(const std::string& text, bool tabCheck);
  /// The same without the cache and without the framework's texts in further languages.
  static std::string CallTranslateText(const std::string& text, bool tabCheck);
  static std::string TranslateSoftLabel(const std::string& label);
  /// The wording for a controller, while its hints are shown.
  static std::optional<std::string> TranslateConsoleText(const std::string& text);
  /// One of the few texts that the framework has in further languages.
  static std::optional<std::string> TranslateBuiltInMultiLangText(const std::string& text);
  static bool GetTranslateEnable() { return translateEnable_; }
  static void SetTranslateEnable(bool enable);
  /// Drawing translates what it draws. Off while texts are drawn that are translated already.
  static inline bool InternalTranslateEnable = true;

  // Results of the last frames. Those of TranslateText have no `arguments`.
  static std::optional<std::string> GetTranslateCache(const std::string& source,
                                                      const std::optional<std::string>& arguments);
  static void SetTranslateCache(const std::string& source, const std::optional<std::string>& arguments,
                                const std::string& result);
  /// The cached result of TranslateText, without a copy; null when there is none.
  static std::shared_ptr<const std::string> FindTranslation(std::string_view text);
  /// Once a frame.
  static void RemoveExpiredTranslateCache();
  static void ClearCache();

  // The game's tables (LanguageTables.cpp). Rows without a translation are left out.
  static void SetTextTable(const Array<Row>& rows);
  static void SetSoftLabelTable(const Array<Row>& rows);
  static void ClearTextTable() { SetTextTable({}); }
  static void ClearSoftLabelTable() { SetSoftLabelTable({}); }
  /// Installs those of "xls.dat", unless the game has registered its own way to do that.
  static void LoadTranslateTable();
  static void RegistTranslateTable(std::function<void()> method) { translateTableMethod_ = std::move(method); }
  /// For developers: also translates what saves hold of the master data, and applies "force_translation.txt".
  static void StartForceTranslation();
  /// For developers: a page of the framework's Japanese texts for each frame.
  static void DrawDisplay_BUILTIN_TRANSLATE_TABLE(Graphics& g, int viewW, int viewH, int frame);

  // Hindi is drawn with a legacy font that has its glyphs at Latin code points (LanguageHindi.cpp). UI thread only.
  /// Whether texts are converted for that font.
  static bool CheckHindi() { return UnicodeToChanakyaEnable && GetLanguageCode() == "hi"; }
  static std::string UnicodeToChanakya(const std::string& text);
  static inline bool UnicodeToChanakyaEnable = true;
  /// For a scope in which texts are measured or drawn that are converted already.
  class ChanakyaOff {
   public:
    ChanakyaOff() { UnicodeToChanakyaEnable = false; }
    ~ChanakyaOff() { UnicodeToChanakyaEnable = before_; }
    ChanakyaOff(const ChanakyaOff&) = delete;
    ChanakyaOff& operator=(const ChanakyaOff&) = delete;

   private:
    bool before_ = UnicodeToChanakyaEnable;
  };
  /// The visible ASCII characters; none without any.
  static std::optional<std::string> ExtractAlphabet(const std::string& text);
  static bool IsAlphabetOnly(const std::string& text);
  static bool IsAlphabetInHindi(const std::string& text) { return CheckHindi() && ExtractAlphabet(text); }

 private:
  static int GetBaseLanguage();
  static void ApplyPriority(const std::string& file);
  /// Later sources win; without any, the language is a built-in one.
  static void LoadLanguagePack(const std::vector<Bytes>& sources);
  /// From "xls.dat", in the variant of the current language and with the translations of the loaded pack. A table
  /// whose file is missing stays.
  static void InstallGameTables();

  static inline std::atomic<int> language_ = -1;  // of the build or the device; not decided yet
  static inline std::atomic<bool> translateEnable_ = true, initialized_ = false;
  static inline std::function<void()> translateTableMethod_;
  static inline int newState_ = LANGUAGENEW_STATE_INIT, newFrame_ = 0;
};
