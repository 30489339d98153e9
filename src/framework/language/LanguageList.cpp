/*
 * Builds the list of languages from the two built-in entries and the CSV files of the packaged
 * archive, then answers questions about it. Read collects the packs, sorts them by the priority in
 * the archive's configuration and splits them into offered and disabled ones. Match, IsDisabled
 * and IsSwitchable only read that result. The configuration has to be loaded before the sorting,
 * because priorities and flags both come from it.
 */
#include "framework/language/LanguageList.h"

#include <algorithm>

#include "framework/app/dialogs/Dialog.h"
#include "framework/language/LanguageText.h"
#include "framework/resources/JarInflater.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringEx.h"

namespace {

using SystemPack = Language::SystemPack;

// The flags are held by pointer, so their value at the time of the call counts. A code has to
// match in full apart from case: "zh" does not cover "zh-CN", and a code without an entry here is
// not left out.
constexpr std::pair<std::string_view, const bool*> BUILD_SWITCHES[] = {
    {"zh-CN", &Config::LANG_CN_ENABLE}, {"zh-HK", &Config::LANG_HK_ENABLE}, {"zh", &Config::LANG_TW_ENABLE},
    {"th", &Config::LANG_TH_ENABLE},    {"ko", &Config::LANG_KR_ENABLE},    {"fr", &Config::LANG_FR_ENABLE},
    {"de", &Config::LANG_DE_ENABLE},    {"it", &Config::LANG_IT_ENABLE},    {"es", &Config::LANG_ES_ENABLE},
    {"pt", &Config::LANG_PT_ENABLE},    {"ru", &Config::LANG_RU_ENABLE},    {"ar", &Config::LANG_AR_ENABLE},
    {"hi", &Config::LANG_HI_ENABLE},    {"tr", &Config::LANG_TR_ENABLE},    {"id", &Config::LANG_ID_ENABLE}};

bool IsLeftOutOfBuild(const std::string& code) {
  return std::ranges::any_of(
      BUILD_SWITCHES, [&](const auto& each) { return StringEx::EqualsIgnoreCase(code, each.first) && !*each.second; });
}

/// Files of the same title and code are one language. One with "(cpy)" in its name only fills the gaps of the other.
void AddPackFile(Array<SystemPack>& packs, const std::string& file, const Language::LanguagePackInfo& info) {
  const SystemPack pack{info.Title.value_or(""), file, info.Code.value_or("")};
  const auto known = std::ranges::find_if(packs, [&](const SystemPack& other) {
    return !other.file.starts_with('*') && other.title == pack.title && other.code == pack.code;
  });
  // The main file ends up in front whichever is read first: "fr.csv" and "fr(cpy).csv" give
  // "fr.csv,fr(cpy).csv" in both orders. ReadSystemPack depends on this order. Entries whose file
  // begins with '*' are not merged.
  if (known == packs.end()) return packs.push_back(pack);
  known->file = file.find("(cpy)") != file.npos ? known->file + "," + file : file + "," + known->file;
}

void ReadLanguageArchive(LanguageConfig& config, Array<SystemPack>& packs) {
  const std::optional<Bytes> content = lang::ReadPackaged(LanguageList::ARCHIVE);
  // Without an archive the configuration stays disabled and only the built-in languages remain.
  if (!content) return;
  config.enable_ = true;
  const JarInflater archive(*content);
  if (archive.Exist("config.inf")) config.Load(archive.GetData("config.inf").value());
  for (const std::string& file : archive.GetFiles()) {
    // Only CSV files at the top level of the archive are packs.
    if (file.find('/') != file.npos || !file.ends_with(".csv")) continue;
    AddPackFile(packs, file, Language::GetLanguagePackInfo(archive.GetData(file).value()));
  }
}

void ReportDamagedArchive(const std::exception& failure) {
  constexpr int pauseMillis = 1000;
  Log::Info(LanguageList::ARCHIVE, failure);
  // The dialog is for builds that print; elsewhere the log entry is the only sign. The pause gives
  // it a second on the screen before loading goes on.
  if (!Config::PRINT) return;
  Dialog dialog(Dialog::DIALOG_ERROR, "error");
  dialog.SetText(failure.what());
  dialog.Show();
  JThread::Sleep(pauseMillis);
}

/// Chinese packs are made for two countries; the others take the one with their script.
std::string CountryOfPacks(const std::string& language, const std::string& country) {
  if (language != "zh") return country;
  // Expects lower case. A device set to "zh-HK" is thus looked up as "zh-tw", and "zh-SG" as
  // "zh-cn".
  if (country == "sg") return "cn";
  return country == "hk" || country == "mo" ? "tw" : country;
}

}  // namespace

LanguageList LanguageList::Read() {
  LanguageList list;
  Array<SystemPack> packs = {{"日本語", Language::NUVRA_JAPANESE, "ja-JP"},
                             {"English", Language::NUVRA_ENGLISH, "en-US"}};
  try {
    ReadLanguageArchive(list.config, packs);
  } catch (const std::exception& failure) {
    // Packs that were added before the failure stay in the list, and so do the built-in ones.
    ReportDamagedArchive(failure);
  }
  const auto settingsOf = [&](const SystemPack& pack) { return list.config.GetLanguageSettings(pack.code); };
  // The sort is stable, so packs of equal priority keep their order: Japanese, English, then the
  // order of the archive.
  std::ranges::stable_sort(packs, std::greater(), [&](const SystemPack& pack) { return settingsOf(pack).priority_; });
  for (const SystemPack& pack : packs) {
    const bool isDisabled = settingsOf(pack).Check(LanguageConfig::Disable) || IsLeftOutOfBuild(pack.code);
    (isDisabled ? list.disabled : list.offered).push_back(pack);
  }
  return list;
}

const SystemPack* LanguageList::Match(const JLocale& locale) const {
  const std::string language = StringEx::ToLowerCase(locale.GetLanguage());
  // A null here sends the caller to its own fallback, so a build set to English does not pick
  // Japanese from the device.
  if (Config::LANGUAGE == Language::ENGLISH && language == "ja") return nullptr;
  const std::string wanted = language + "-" + CountryOfPacks(language, StringEx::ToLowerCase(locale.GetCountry()));
  const SystemPack *exact = nullptr, *sameLanguage = nullptr;
  for (const SystemPack& pack : offered) {
    const std::string code = StringEx::ToLowerCase(pack.code);
    if (code == wanted) exact = &pack;
    if (lang::BaseOf(code) == language) sameLanguage = &pack;
  }
  // A pack for both language and country beats one that shares only the language. The pointer
  // leads into `offered` and is good only as long as this list lives unchanged.
  return exact ? exact : sameLanguage;
}

bool LanguageList::IsDisabled(const std::string& file) const {
  // Compares the whole entry, so a pack made of two files has to be given as the joined name. A
  // file that is in neither list does not count as disabled.
  return std::ranges::count(disabled, file, &SystemPack::file) > 0;
}

bool LanguageList::IsSwitchable() const {
  return std::ranges::any_of(offered, [&](const SystemPack& pack) {
    return config.GetLanguageSettings(pack.code).Check(LanguageConfig::Switch);
  });
}
