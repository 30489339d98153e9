#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "framework/runtime/Config.h"

/// The game's configuration. Keys of the framework are read through either class once the start has applied Entries().
class MyConfig : public Config {
 public:
  /// The game's values of the framework's keys, for its GameModule.
  static std::vector<Entry> Entries();
  /// Sets the key of the records and packs. Before the first of them is read.
  static void InstallKeys();

  static constexpr int SCREEN_WIDTH = 240, SCREEN_HEIGHT = 240;
  /// Whether a strip of the screen is kept for banners.
  static inline bool ADVERTS = false;
  /// Of the full-screen advert during the start. Empty: there is none.
  static inline std::string INTERSTITIAL_UNIT_ID;
  /// The store's public key, which verifies purchases. Empty unless a build names a store.
  static inline std::string BASE64_PUBLIC_KEY;
  /// For this user the companies of these friends become close partners at once. Empty: for nobody.
  static inline std::string FAVOURED_USER_ID;
  static inline std::vector<int> FAVOURED_FRIEND_IDS;

  /// Below the game's title on the help screen.
  static inline std::string CREDIT_LINE = "(C) Nuvrawerk";

  // The how-to pages, without their ending
  static std::string URL_HOWTO();
  static std::string URL_HOWTO_EN();
  /// Whether the coin screens show how long bought coins are valid.
  static bool VARIDITY_PERIOD_ENABLE();

  // For developers
  static inline bool DEBUG_DEVINFO = false;  // logs the size of each save
  static inline bool DEBUG_WINDOW = false, SHOW_TIME = false;
  static inline int DEBUG_SUBSCRIPTION_MODE = 0, DEBUG_AD_OFF_MODE = 0;
  static std::array<const char*, 2> DEBUG_SUBSCRIPTION_LIST();
  static inline std::int64_t updataTime_ = 0, drawTime_ = 0;  // ms of the last frame
};
