/*
 * Builds the addresses of this game's page and of other apps' store pages, and opens the latter in
 * the browser.
 */
#include "game/subforms/bonus/AppLinks.h"

#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/runtime/Config.h"
#include "framework/service/LocalTransport.h"
#include "game/data/tables/company/Install.h"

bool HasAppPage() { return !LocalTransport::IsLocal(Config::HOST_SITE); }

std::string GetAppPageUrl(std::string_view field) {
  if (!HasAppPage()) return "";
  // `field` is added as it is, so it must come as a finished name and value.
  return Config::HOST_SITE + "/appli/?gid=" + std::to_string(Config::PID) + "&" + std::string(field);
}

void OpenStorePage(const Install& app, std::string_view place) {
  const std::string package = IApplication::GetPackageName();
  const std::string lastWord = package.substr(package.rfind('.') + 1);  // without a dot: all of it
  // %3D and %26 are an escaped = and &, which keep the whole referrer a single field of the
  // store's address.
  Canvas::GetInstance().OpenBrowser("market://details?id=" + app.GetAppID() +
                                    "&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_content%3D" + lastWord +
                                    "_" + std::string(place) + "%26utm_campaign%3Dbanner");
}
