/*
 * Answers which language the game is in, from two sources: the current LanguageState, which may
 * carry a priority language and a code, and a built-in language that is decided once from the
 * build or the device's locale. The priority language overrides the built-in one. Without a code
 * in the state, the code follows from the Japanese-or-English answer, and the enum value, text
 * layout, calendar style and settings are derived from the code. Editor emulation is independent
 * of this and comes from a preference.
 */
#include "framework/language/Language.h"

#include <algorithm>

#include "engine/system/Preferences.h"
#include "framework/language/LanguageState.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/StringEx.h"

namespace {

using Languages = Language::Languages;

constexpr std::pair<std::string_view, Languages> LANGUAGES_BY_CODE[] = {
    {"ja", Languages::Japanese},   {"en", Languages::English}, {"zh", Languages::TraditionalChinese},
    {"ko", Languages::Korean},     {"th", Languages::Thai},    {"fr", Languages::French},
    {"de", Languages::German},     {"it", Languages::Italian}, {"es", Languages::Spanish},
    {"pt", Languages::Portuguese}, {"ru", Languages::Russian}, {"ar", Languages::Arabic},
    {"hi", Languages::Hindi},      {"tr", Languages::Turkish}, {"id", Languages::Indonesia}};

/// By the beginning of the code; the first that fits counts.
constexpr std::pair<std::string_view, const char*> TITLES_BY_CODE[] = {
    {"ja", "日本語"},     {"zh-cn", "中文(简体)"}, {"zh-sg", "中文(简体)"}, {"zh-hk", "中文(香港繁體)"},
    {"zh", "中文(繁體)"}, {"ko", "한국어"}};

bool CodeIsOneOf(std::initializer_list<std::string_view> languages) {
  // Only the first two characters count, so "zh-HK" matches "zh"; a shorter code is compared
  // whole.
  return std::ranges::count(languages, StringEx::ToLowerCase(Language::GetLanguageCode().substr(0, 2))) > 0;
}

bool EditorEmulates(std::string_view device) {
  return Config::FENRO_EDITOR &&
         StringEx::EqualsIgnoreCase(engine::Preferences::GetString("JOYSTICK_EMULATION"), device);
}

}  // namespace

int Language::Get() {
  const int priority = LanguageState::Current()->priorityLanguage;
  return priority != -1 ? priority : GetBaseLanguage();
}

int Language::GetBaseLanguage() {
  if (language_ != -1) return language_;
  // The result stays in language_, so the locale isn't asked again while that holds a value. A
  // language fixed by the build wins over the device, and a build without English or without
  // translation is Japanese on every device.
  if (Config::LANGUAGE != -1) return language_ = Config::LANGUAGE;
  const bool offersChoice = Config::LANG_EN_ENABLE && Config::TRANSLATE;
  return language_ = offersChoice ? Get(JLocale::GetDefault()) : JAPANESE;
}

int Language::Get(const JLocale& locale) {
  const int priority = LanguageState::Current()->priorityLanguage;
  if (priority != -1) return priority;
  return locale == JLocale::JAPAN || locale == JLocale::JAPANESE ? JAPANESE : ENGLISH;
}

bool Language::JapanesePackage() {
  constexpr int withoutEditions = 122, japaneseOnly = 8;
  const std::string package = StringEx::ToLowerCase(NuvraPlugin::GetPackageName());
  if (package.empty() || Config::PID == withoutEditions) return Japanese();
  if (package.ends_with("ja") || package.ends_with("jal")) return true;
  if (package.ends_with("en") || package.ends_with("enl")) return false;
  // Reached by names with neither ending. A PID of 8 then counts as Japanese even while the game
  // is in English; others follow the current language.
  return Config::PID == japaneseOnly || Japanese();
}

std::string Language::GetLanguageCode() {
  // Holding the pointer keeps one state for both the test and the copy, even if another thread's
  // call meets a switch in between.
  const std::shared_ptr<const LanguageState> state = LanguageState::Current();
  if (!state->code.empty()) return state->code;
  return Japanese() ? "ja-JP" : "en-US";
}

Languages Language::GetLanguage() {
  const std::string code = StringEx::ToLowerCase(GetLanguageCode());
  // Has to come before the loop, where the prefix "zh" would make it TraditionalChinese.
  if (code == "zh-cn") return Languages::Chinese;
  for (const auto& [start, language] : LANGUAGES_BY_CODE) {
    if (code.starts_with(start)) return language;
  }
  return Languages::Other;
}

std::optional<std::string> Language::GetTitle(const std::string& code) {
  const std::string lower = StringEx::ToLowerCase(code);
  // An exact match, so "en-gb" gets no title, whereas the table goes by prefix and "ja-jp" fits
  // "ja".
  if (lower == "en" || lower == "en-us") return "English";
  for (const auto& [start, title] : TITLES_BY_CODE) {
    if (lower.starts_with(start)) return title;
  }
  return std::nullopt;
}

std::string Language::GetFolder(int language) { return language == JAPANESE ? "Japanese.lproj" : "English.lproj"; }

// Upper and lower case matter here: "en-US" is also the spelling that GetLanguageCode falls back
// on for English.
bool Language::IsUSA() { return !Japanese() && GetLanguageCode() == "en-US" && translateEnable_; }
bool Language::IsShortWords() { return Japanese() || LanguageState::Current()->scale >= 100; }
bool Language::IsJapaneseStyleTextLayout() { return CodeIsOneOf({"ja", "zh", "th", "ar"}); }
bool Language::IsJapaneseStyleCalendar() { return CodeIsOneOf({"ja", "zh", "ko"}); }
bool Language::IsWakachiStyle() { return !CodeIsOneOf({"ja", "zh", "th"}); }

LanguageConfig::Settings Language::GetSettings() {
  return LanguageState::Current()->list.config.GetLanguageSettings(GetLanguageCode());
}

bool Language::IsLanguageCreate() { return Config::DEBUG; }
bool Language::IsJoystickEmulation() { return EditorEmulates("joystick"); }
bool Language::IsKeyboardEmulation() { return EditorEmulates("keyboard"); }
