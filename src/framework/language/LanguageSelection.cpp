/*
 * Switches the program to another language and remembers the choice. SetLanguagePack reads the
 * sources, sets the priority between Japanese and translated texts, builds the pack and its tables
 * in LoadLanguagePack, and only then stores and reports the choice. A failure on the way puts back
 * the earlier state and font scale. A pack name stands for a built-in language, for one or two
 * files of the packaged archive, or for a pack of the player's own, and this kind decides where
 * the data comes from.
 */
#include <algorithm>
#include <cctype>

#include "base/Numbers.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/graphics/text/Font.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/io/storage/Storage.h"
#include "framework/language/Language.h"
#include "framework/language/LanguageState.h"
#include "framework/language/LanguageText.h"
#include "framework/platform/AnalyticsTracker.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/resources/JarInflater.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

enum class PackKind { BuiltIn, System, Custom };

bool IsSystemPackFile(std::string_view file) {
  constexpr std::string_view extension = ".csv";
  if (file.size() <= extension.size() || !file.ends_with(extension)) return false;
  file.remove_suffix(extension.size());
  // With no slash or inner dot allowed, a path does not pass as a file of the archive and is
  // treated as custom. Parentheses are needed for "(cpy)".
  return std::ranges::all_of(
      file, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-' || c == '(' || c == ')'; });
}

PackKind KindOfPack(const std::string& file) {
  if (file == Language::NUVRA_JAPANESE || file == Language::NUVRA_ENGLISH) return PackKind::BuiltIn;
  const Array<std::string> files = StringUtil::Cut(file, ",");
  // Two names are allowed because a pack can be a main file joined with one that fills its gaps.
  return files.Length() <= 2 && std::ranges::all_of(files, IsSystemPackFile) ? PackKind::System : PackKind::Custom;
}

/// The file that only fills gaps comes first.
std::vector<Bytes> ReadSystemPack(const std::string& files) {
  std::vector<Bytes> sources;
  if (files.empty()) return sources;
  const std::optional<Bytes> content = lang::ReadPackaged(LanguageList::ARCHIVE);
  if (!content) throw FileNotFoundException(LanguageList::ARCHIVE);
  const JarInflater archive(*content);
  for (const std::string& file : StringUtil::Cut(files, ",")) {
    const std::optional<SharedBytes> source = archive.GetData(file);
    // Only the first name, the main file, has to exist. A missing second file just leaves the gaps
    // open.
    if (!source && sources.empty()) throw FileNotFoundException(file);
    // Inserting at the front reverses the order of the name: "fr.csv,fr(cpy).csv" gives the copy
    // first and "fr.csv" last.
    if (source) sources.insert(sources.begin(), source->Copy());
  }
  return sources;
}

/// None when the player has no pack of their own.
std::optional<std::vector<Bytes>> ReadPackSources(const std::string& file, const std::optional<Bytes>& data) {
  const PackKind kind = KindOfPack(file);
  // An empty vector means a valid choice without a pack, unlike nullopt, which makes
  // SetLanguagePack give up.
  if (kind == PackKind::BuiltIn) return std::vector<Bytes>();
  // Data handed in by the caller takes precedence over the archive and the stored copy.
  if (data) return std::vector<Bytes>{*data};
  if (kind == PackKind::System) return ReadSystemPack(file);
  const std::optional<Bytes> stored = Storage::Read(Storage::MEDIA_DATAFOLDER, false, Language::CUSTOM_LANG_FILE);
  if (!stored) return std::nullopt;
  return std::vector<Bytes>{*stored};
}

/// In percent: how much room the English has of what the translation needs, over some of the longer texts.
int MeasureFontScale(const LanguagePack& pack) {
  constexpr int shortest = 50, longest = 199, wantedSamples = 20, smallest = 75, nearlyFull = 96;
  std::vector<const LangPackRecord*> samples = pack.Records().OfFile("text");
  std::erase_if(samples, [](const LangPackRecord* record) {
    const int length = StringEx::Length(record->From[0]);
    return record->From.Length() != 1 || record->To.Length() != 1 || length < shortest || length > longest;
  });
  if (samples.empty()) return 100;

  const Font font;
  const auto width = [&](const std::string& text) { return font.StringWidth(TextLayout::RemoveTag(text)); };
  // Spreads the samples over the whole pack. 100 texts give a step of 5 and 20 samples; 39 texts
  // give a step of 1, so all 39 are measured.
  const std::size_t step = std::max<std::size_t>(samples.size() / wantedSamples, 1);
  int sum = 0, count = 0;
  for (std::size_t i = 0; i < samples.size(); i += step, ++count) {
    // An English text 300 wide with a translation 400 wide counts as 75.
    sum += Div(width(samples[i]->From[0]) * 100, width(samples[i]->To[0]));
  }
  // Averages from 96 up are treated as fitting, and nothing shrinks below 75: an average of 97
  // gives 100, 88 stays 88, and 60 becomes 75.
  return sum / count >= nearlyFull ? 100 : std::max(sum / count, smallest);
}

int FontScaleOf(const LanguagePack& pack) {
  constexpr float thaiFactor = 0.85f;  // its signs stand above and below the line
  int scale = pack.Scale() == LanguagePack::AUTO_SCALE ? MeasureFontScale(pack) : pack.Scale();
  // A pack's own scale of zero or less means full size.
  if (scale < 1) scale = 100;
  const bool isThai = StringEx::ToLowerCase(pack.Code()).starts_with("th");
  // For Thai a scale of 100 becomes 85. The lower bound keeps very small scales from being cut to
  // 0.
  return isThai ? std::max(ToInt(static_cast<float>(scale) * thaiFactor), 1) : scale;
}

void RememberChoice(const std::string& file, bool save, bool byPlayer) {
  // A choice by the player is noted even when it is not to be saved; the pack itself is stored
  // only with `save`. The custom location is written for custom packs alone, so it outlasts a
  // change to another language.
  if (!save && !byPlayer) return;
  if (byPlayer) PlayerPrefs::SetInt(Language::PREF_USER_CHANGED, 1);
  if (save) PlayerPrefs::SetString(Language::PREF_LANG_PACK, file);
  if (save && KindOfPack(file) == PackKind::Custom) PlayerPrefs::SetString(Language::PREF_CUSTOM_LANG_LOCATION, file);
  PlayerPrefs::Save();
}

void TrackChoice(PackKind kind, const std::string& file) {
  // The code comes from the current state, so this may run only after the new pack is loaded.
  const std::string page = kind == PackKind::BuiltIn ? file : LanguageState::Current()->code;
  AnalyticsTracker::GetInstance().TrackPageView(true, AnalyticsTracker::FRAMEWORK_ID, {page});
}

void DispatchPageViews(PackKind kind) {
  Log::Println(kind == PackKind::BuiltIn ? "DispatchPageView[SetLanguagePack    MultiType]"
                                         : "DispatchPageView[SetLanguagePack]");
  AnalyticsTracker::GetInstance().DispatchPageView();
}

void TellOfBrokenPack(const std::exception& failure) {
  const std::string_view message = StringUtil::Trim(failure.what());
  Dialog dialog(Dialog::DIALOG_INFO, "Error");
  dialog.SetText(message.empty() ? "An error has occurred." : std::string(message));
  dialog.Show();
}

}  // namespace

// A null `file` leaves the priority between the languages as it is and loads under an empty name.
// Returns false when there is no custom pack to read or when loading fails.
bool Language::SetLanguagePack(const std::optional<std::string>& file, const std::optional<Bytes>& data, bool save) {
  Log::Println("SetLanguagePack[" + file.value_or("null") + "]");
  const std::string name = file.value_or("");
  const PackKind kind = KindOfPack(name);
  // A full copy, taken before anything changes, so that the handler below can restore it.
  const LanguageState before = *LanguageState::Current();
  const int fontScale = Font::requestFontScale_;
  try {
    const std::optional<std::vector<Bytes>> sources = ReadPackSources(name, data);
    // Nothing has been changed up to here, so there is nothing to restore.
    if (!sources) return false;
    // Has to come before the loading, because the tables built there depend on whether the
    // language is Japanese.
    if (file) ApplyPriority(name);
    LoadLanguagePack(*sources);
    // The player's pack is stored only once it has loaded, so a broken one does not replace the
    // copy that is there.
    if (save && kind == PackKind::Custom)
      Storage::Write(Storage::MEDIA_DATAFOLDER, false, CUSTOM_LANG_FILE, sources->back());
  } catch (const std::exception& failure) {
    LanguageState::Replace(before);
    Font::SetScale(fontScale);
    Log::Info("SetLanguagePack", failure);
    if (kind == PackKind::Custom) TellOfBrokenPack(failure);
    return false;
  }
  // The name is entered only after success. For a system pack a known title for its code replaces
  // the one in the pack.
  LanguageState::Change([&](LanguageState& state) {
    state.file = name;
    if (kind == PackKind::System) state.title = GetTitle(state.code).value_or(state.title);
  });
  // Texts laid out so far belong to the old language and font scale.
  TextLayout::ClearCache();
  NuvraPlugin::SetLanguage(Get());
  // While Init runs `initialized_` is false, so the choice made at the start does not count as the
  // player's.
  RememberChoice(name, save, file && initialized_);
  TrackChoice(kind, name);
  if (save) DispatchPageViews(kind);
  return true;
}

/// Sets whether texts are Japanese or translated, whatever the device says.
void Language::ApplyPriority(const std::string& file) {
  const int base = GetBaseLanguage();
  const bool toJapanese = file == NUVRA_JAPANESE || (file.empty() && base == JAPANESE);
  const int wanted = toJapanese ? JAPANESE : ENGLISH;
  LanguageState::Change([&](LanguageState& state) {
    // -1 leaves the decision to the base language. On a Japanese base "fr.csv" sets ENGLISH; on an
    // English base it sets -1. Dropping the old pack here means the table loading below runs
    // without it.
    state.priorityLanguage = wanted == base ? -1 : wanted;
    state.pack = nullptr;
  });
  if (toJapanese) {
    ClearSoftLabelTable();
    ClearTextTable();
  }
  if (base == JAPANESE && file == NUVRA_ENGLISH) LoadTranslateTable();
}

void Language::LoadLanguagePack(const std::vector<Bytes>& sources) {
  // Without sources there is no pack, as for the built-in languages. An error in the data is
  // thrown here, before this method has touched the state.
  const auto pack =
      sources.empty() ? nullptr : std::make_shared<const LanguagePack>(sources, LanguageState::Current()->formats);
  // The readers of packaged files follow the current state: the pack has to be in it before the tables are read.
  LanguageState::Change([&](LanguageState& state) {
    state.pack = pack;
    state.code = pack ? pack->Code() : "";
    state.title = pack ? pack->Title() : "";
    state.scale = LanguagePack::AUTO_SCALE;
  });
  LanguageState::Change([&](LanguageState& state) {
    state.framework = std::make_shared<FrameworkTexts>(pack.get(), GetLanguageCode(), Japanese());
  });
  InstallGameTables();

  // Resets what the last pack set, so that a language without a pack returns below with full-size
  // text.
  Font::SetScale(100);
  Font::SetOffset(0);
  if (!pack) return;
  // Measured after the reset, so the scale of the last pack is no longer set while widths are
  // taken.
  const int scale = FontScaleOf(*pack);
  LanguageState::Change([&](LanguageState& state) { state.scale = scale; });
  Font::SetScale(scale);
}

// Disabled languages are not included.
Array<Language::SystemPack> Language::GetSystemLanguagePackFiles() { return LanguageState::Current()->list.offered; }

std::string Language::GetLanguagePackFile() { return LanguageState::Current()->file; }

std::optional<std::string> Language::GetCustomLanguagePackLocation() {
  if (!PlayerPrefs::HasKey(PREF_CUSTOM_LANG_LOCATION)) return std::nullopt;
  return PlayerPrefs::GetString(PREF_CUSTOM_LANG_LOCATION);
}

std::vector<std::string> Language::GetLanguagePackFolders() {
  const std::shared_ptr<const LanguagePack> pack = LanguageState::Current()->pack;
  return pack ? pack->Folders() : std::vector<std::string>();
}

Bytes Language::ConvertLanguagePack(const std::string& file, Bytes data) {
  const std::shared_ptr<const LanguagePack> pack = LanguageState::Current()->pack;
  // Without a pack the data goes back unchanged.
  return pack ? pack->Convert(file, std::move(data)) : data;
}
