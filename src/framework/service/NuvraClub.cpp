#include "framework/service/NuvraClub.h"

#include "framework/language/Language.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Config.h"

const std::string& NuvraClub::SITE_URL() {
  static const std::string url =
      Config::HOST_CLUB_GUIDE + "/android/nuvraclub/" + (Language::Japanese() ? "guide.html" : "guide_en.html");
  return url;
}

bool NuvraClub::FinishActivity() { return NuvraPlugin::CloseNuvraClub(); }
