/*
 * Provides the fixed locales and finds the default one, which comes from the editor's preference
 * if that is set and else from the Java side. The answer is kept for the life of the process, so a
 * later change of the setting has no effect on it.
 */
#include "framework/runtime/text/JLocale.h"

#include <mutex>
#include <optional>

#include "engine/system/Preferences.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JavaPlugin.h"

const JLocale JLocale::CANADA("en", "CA"), JLocale::CANADA_FRENCH("fr", "CA"), JLocale::CHINA("zh", "CN"),
    JLocale::CHINESE("zh"), JLocale::ENGLISH("en"), JLocale::FRANCE("fr", "FR"), JLocale::FRENCH("fr"),
    JLocale::GERMAN("de"), JLocale::GERMANY("de", "DE"), JLocale::ITALIAN("it"), JLocale::ITALY("it", "IT"),
    JLocale::JAPAN("ja", "JP"), JLocale::JAPANESE("ja"), JLocale::KOREA("ko", "KR"), JLocale::KOREAN("ko"),
    JLocale::PRC("zh", "CN"), JLocale::ROOT(""), JLocale::SIMPLIFIED_CHINESE("zh", "CN"), JLocale::TAIWAN("zh", "TW"),
    JLocale::TRADITIONAL_CHINESE("zh", "TW"), JLocale::UK("en", "GB"), JLocale::US("en", "US");

namespace {

JLocale AskForLocale() {
  const std::string emulated = Config::FENRO_EDITOR ? engine::Preferences::GetString("LANGUAGE_EMULATION") : "";
  if (!emulated.empty()) {
    // Splits at the first hyphen: "en-US" gives "en" and "US", while "ja" is taken whole with no
    // country.
    const std::size_t hyphen = emulated.find('-');
    return JLocale(emulated.substr(0, hyphen), hyphen == std::string::npos ? "" : emulated.substr(hyphen + 1));
  }
  const auto [language, country] = JavaPlugin::GetDefaultLocale();
  return JLocale(language, country);
}

}  // namespace

const JLocale& JLocale::GetDefault() {
  static std::mutex mutex;
  static std::optional<JLocale> locale;
  if (const std::lock_guard lock(mutex); locale) return *locale;
  JLocale asked = AskForLocale();  // waits for the UI thread, which may come here too: not under the lock
  const std::lock_guard lock(mutex);
  // Two threads may both have asked; the first to store wins. The value isn't replaced afterwards,
  // so references handed out stay valid without the lock.
  if (!locale) locale = std::move(asked);
  return *locale;
}

std::string JLocale::ToString() const { return country_.empty() ? language_ : language_ + "-" + country_; }
