#include "framework/language/Language.h"

#include "framework/app/IApplication.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/StringEx.h"

void Language::Init() {
  language_ = -1;
  ClearCache();
  if (!IApplication::Exists()) return;
  IApplication::GetCurrentApp().AddUpdatedEvent(&language_, "expire", RemoveExpiredTranslateCache);
}

int Language::Get() {
  if (language_ != -1) return language_;
  language_ = Config::LANGUAGE;
  const bool offersChoice = Config::LANG_EN_ENABLE && Config::TRANSLATE;
  if (language_ == -1) language_ = offersChoice ? Get(JLocale::GetDefault()) : JAPANESE;
  return language_;
}

int Language::Get(const JLocale& locale) {
  return locale == JLocale::JAPAN || locale == JLocale::JAPANESE ? JAPANESE : ENGLISH;
}

bool Language::JapanesePackage() {
  constexpr int withoutEditions = 122, japaneseOnly = 8;
  const std::string package = NuvraPlugin::GetPackageName();
  if (package.empty() || Config::PID == withoutEditions) return Japanese();
  if (package.ends_with("ja") || package.ends_with("jaL")) return true;
  if (package.ends_with("en") || package.ends_with("enL")) return false;
  return Config::PID == japaneseOnly || Japanese();
}

std::string Language::GetLanguageCode() { return Japanese() ? "ja-JP" : "en-US"; }

bool Language::IsJapaneseStyleTextLayout() {
  const std::string language = StringEx::ToLowerCase(GetLanguageCode().substr(0, 2));
  return language == "ja" || language == "zh" || language == "th" || language == "ar";
}

void Language::SaveNewLanguage() {
  constexpr int languages = 2;  // those that are built in
  PlayerPrefs::SetInt("_language_pack_new", languages);
  PlayerPrefs::Save();
}
