/*
 * Brings the language system up at program start and looks after the badge that announces new
 * languages. Init clears the state, reads the list of languages, picks one from the stored choice
 * or the device's locale, and loads it with a built-in language as fallback. Stored preferences
 * carry the choice from one run to the next. The badge compares the number of languages last seen
 * with the number now offered, so the list must be in the state before CheckNewLanguage runs.
 */
#include "framework/app/IApplication.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/graphics/text/Font.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/language/Language.h"
#include "framework/language/LanguageState.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"

namespace {

constexpr std::string_view EXPIRY_EVENT = "expire translations";

bool StoredChoiceHolds(const LanguageList& list, const JLocale& locale) {
  const std::string file = PlayerPrefs::GetString(Language::PREF_LANG_PACK);
  const bool isMatched = PlayerPrefs::GetInt(Language::PREF_LANG_MATCH) != 0;
  // A built-in language that was only the fallback gives way to a pack that an update brings.
  const bool isChosen =
      !file.empty() && (!file.starts_with('*') || PlayerPrefs::GetInt(Language::PREF_USER_CHANGED) != 0);
  // The choice falls as soon as one condition fails. After a change of the device from "fr" to
  // "de" the stored French pack is dropped and the matching starts again.
  return list.IsSwitchable() && (isMatched || isChosen) && !list.IsDisabled(file) &&
         PlayerPrefs::GetString(Language::PREF_LAST_LOCALE) == locale.ToString();
}

/// The stored language while that holds, else the device's. None when the build offers no language.
std::optional<std::string> ChooseAtStart(const LanguageList& list) {
  const JLocale& locale = JLocale::GetDefault();
  if (PlayerPrefs::HasKey(Language::PREF_LANG_PACK) && !StoredChoiceHolds(list, locale)) {
    Log::Println("PlayerPrefs.DeleteKey(PREF_LANG_PACK)");
    PlayerPrefs::DeleteKey(Language::PREF_LANG_PACK);
  }
  // Must follow the check above: stored earlier, the locale would equal itself and a change would
  // go unnoticed.
  PlayerPrefs::SetString(Language::PREF_LAST_LOCALE, locale.ToString());
  if (!PlayerPrefs::HasKey(Language::PREF_LANG_PACK)) {
    const Language::SystemPack* const match = list.Match(locale);
    // Noted for the next start, where StoredChoiceHolds tells a real match from a fallback.
    PlayerPrefs::SetInt(Language::PREF_LANG_MATCH, match ? 1 : 0);
    if (list.offered.empty()) return std::nullopt;
    // Without a match the first offered language is taken, which has the highest priority.
    PlayerPrefs::SetString(Language::PREF_LANG_PACK, (match ? *match : list.offered[0]).file);
  }
  return PlayerPrefs::GetString(Language::PREF_LANG_PACK);
}

int CountOfLanguages() { return LanguageState::Current()->list.offered.Length(); }

}  // namespace

void Language::Init() {
  // Until this is true again, SetLanguagePack does not record its calls as choices of the player.
  initialized_ = false;
  // This comes before the state is read below, so with multiple packages the game's tables are
  // dropped as well.
  if (Config::MULTIPLE_PACKAGE) InitStaticFields();
  // Of what was there only the game's tables stay.
  const std::shared_ptr<const LanguageState> before = LanguageState::Current();
  LanguageState::Replace({.texts = before->texts, .softLabels = before->softLabels});
  language_ = -1;

  const LanguageList list = LanguageList::Read();
  const std::optional<std::string> choice = ChooseAtStart(list);
  // The formats have to be in the state before SetLanguagePack, which builds the pack with them.
  LanguageState::Change([&](LanguageState& state) {
    state.list = list;
    state.formats = LanguagePack::ReadFormats();
  });
  // The choice is already in the preferences, so it is not saved again. If it cannot be loaded,
  // the built-in language is saved in its place.
  if (!SetLanguagePack(choice, std::nullopt, false)) {
    SetLanguagePack(Japanese() ? NUVRA_JAPANESE : NUVRA_ENGLISH, std::nullopt, true);
  }

  if (IApplication::Exists()) {
    // The address of `language_` and the event name identify the handler; InitStaticFields removes
    // it with the same pair.
    IApplication::GetCurrentApp().AddUpdatedEvent(&language_, EXPIRY_EVENT, RemoveExpiredTranslateCache);
  }
  CheckNewLanguage();
  const bool isDeveloper = Config::DEBUG || Host::Get().IsReplaying();
  if (isDeveloper && PlayerPrefs::GetString("DEVCMD_FORCE_TRANSLATION") == "on") StartForceTranslation();
  initialized_ = true;
}

void Language::InitStaticFields() {
  LanguageState::Replace({});
  language_ = -1;
  translateEnable_ = true;
  translateTableMethod_ = nullptr;
  Font::SetScale(100);
  Font::SetOffset(0);
  if (IApplication::Exists()) IApplication::GetCurrentApp().RemoveUpdatedEvent(&language_, EXPIRY_EVENT);
}

// The badge for new languages

void Language::CheckNewLanguage() {
  // The comparison is made only while the state is still the initial one, so a later Init does not
  // bring back a badge already dealt with.
  if (newState_ != LANGUAGENEW_STATE_INIT) return;
  if (!PlayerPrefs::HasKey(PREF_LANG_NEW)) {
    Log::Println("PlayerPrefs[PREF_LANG_NEW]    Not");
    newState_ = LANGUAGENEW_STATE_DISP;
    return;
  }
  const int seen = PlayerPrefs::GetInt(PREF_LANG_NEW), count = CountOfLanguages();
  if (seen != count) {
    Log::Println("[CheckNewLanguage]    langs.Length(" + std::to_string(count) + ")    prev(" + std::to_string(seen) +
                 ")");
  }
  // With 5 seen and 7 offered the badge appears. An equal or smaller number shows nothing.
  newState_ = seen < count ? LANGUAGENEW_STATE_DISP : LANGUAGENEW_STATE_NONE;
}

void Language::SaveNewLanguage() {
  newState_ = LANGUAGENEW_STATE_NONE;
  PlayerPrefs::SetInt(PREF_LANG_NEW, CountOfLanguages());
  PlayerPrefs::Save();
  Log::Println(std::string("SaveNewLanguage(") + PREF_LANG_NEW + ", " + std::to_string(CountOfLanguages()) + ")");
}

// Forgets the stored number only. `newState_` stays, so a badge that is hidden now remains hidden.
void Language::DeleteNewLanguage() {
  PlayerPrefs::DeleteKey(PREF_LANG_NEW);
  PlayerPrefs::Save();
}

void Language::DrawNewLanguage(Graphics& g, int x, int y, int yFrame, int sebFrame) {
  constexpr int frames = 16, framesPerPixel = 8, below = 16;
  if (newState_ != LANGUAGENEW_STATE_DISP) return;
  // Advances once per call, even when the caller passes its own frames.
  newFrame_ = (newFrame_ + 1) % frames;
  // The frame divided by 8 is 0 or 1 for the own counter, so the badge bobs by one pixel: with y =
  // 100 and frame 9 it is drawn at 100 + 16 - 1 = 115. A frame of -1 selects the own counter.
  const int rise = (yFrame == -1 ? newFrame_ : yFrame) / framesPerPixel;
  Nuvralib::DrawNewText(g, static_cast<float>(x) - 0.5f, static_cast<float>(y + below - rise),
                        sebFrame == -1 ? newFrame_ : sebFrame, 0.75f);
}
