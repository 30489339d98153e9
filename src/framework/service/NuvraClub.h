#pragma once

#include <string>

/// Our companion app.
class NuvraClub {
 public:
  static constexpr const char* APP_NAME = "ヌブラクラブ";
  static inline const std::string PACKAGE_NAME = "net.nuvrawerk.android.nuvraclub";
  static inline const std::string CLASS_NAME = PACKAGE_NAME + ".Main", LOBI_CLASS_NAME = PACKAGE_NAME + ".LobiMain";

  /// Its guide page, in the language that the game had when it first asked.
  static const std::string& SITE_URL();
  /// True when its screen was open.
  static bool FinishActivity();
};
