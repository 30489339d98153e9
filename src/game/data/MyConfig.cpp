#include "game/data/MyConfig.h"

#include "framework/io/codecs/Encrypter.h"
#include "framework/io/codecs/Keys.h"
#include "framework/io/storage/AssetReader.h"
#include "framework/language/Language.h"

std::vector<Config::Entry> MyConfig::Entries() {
  using namespace std::string_literals;
  return {
      // The product
      {"APPLI_TYPE", APPLITYPE_ANDROID},  // never change it: see Config.h
      {"APPLI_NAME", "Vantro_en"s},
      {"APPLI_TITLE", "Vantro"s},
      {"APPLI_VERSION", 251},
      {"PID", 99},
      {"BUILD_TIMESTAMP", "26/1/19 17:54"s},

      // Screen and texts
      {"FULLSCREEN", false},
      {"LOWDEPTH_TEST", false},
      {"LANGUAGE", -1},  // chosen at start
      {"LOCALIZE_FONT_SCALE", true},
      {"KOREAN_STR_SPLIT", true},
      {"OUTPUT_CSV_NAME", "Vantrelo"s},

      // A desktop has no panels of its own for text and languages. GUI_DIALOG stays off: with it, a dialog that blocks
      // would answer at once.
      {"GUI_INPUTPANEL", true},
      {"FORM_LANGUAGESELECT", true},
      {"JOYSTICK_ENABLE", true},

      // Service, store and adverts
      {"HTTPS", true},
      {"MULTI_USER_ENABLE", true},
      {"ICLOUD", false},
      {"PURCHASE_CONSUMABLE", true},
      {"ADMOB_ENABLE", ADVERTS},
      {"AD_SIZE", 0},
      {"AD_UNIT_ID", ""s},
      {"USE_ADVERTISING_ID", true},

      // For developers
      {"DEBUG", false},
      {"PTW", false},
      {"PRINT", false},
      {"FENRO_EDITOR", false},
      {"DEBUG_CMD", false},
      {"DEBUG_FAST", false},  // their keys are on every keyboard
      {"DEBUG_SLOW", false},
      {"SHOW_DEBUG", false},
      {"SHOW_FPS", false},
      {"SHOW_MEM", false},
      {"COUNT_ENABLE", false},
      {"USE_UNUSE_CHECK", false},
      {"TRACE_URL", true},
      {"DEBUG_UID", true},
      {"UID", "NULLGWDOCOMO"s},
  };
}

void MyConfig::InstallKeys() {
  Encrypter::SetEncryptionKey(Keys::Get("record"));
  AssetReader::SetSecurity({}, true);
}

std::string MyConfig::URL_HOWTO() { return HOST_SITE + "/android/howto/howto_gm" + std::to_string(PID); }

std::string MyConfig::URL_HOWTO_EN() { return HOST_SITE + "/android/en/howto/howto_gm" + std::to_string(PID); }

bool MyConfig::VARIDITY_PERIOD_ENABLE() { return Language::Japanese(); }

std::array<const char*, 2> MyConfig::DEBUG_SUBSCRIPTION_LIST() {
  if (DEBUG) return {"ON", "OFF"};
  return {"", ""};
}
