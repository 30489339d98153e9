/*
 * Derives the addresses of package, scripts, data and web pages from the hosts, the product number
 * and the kind of build, and stores them in configuration keys. Init works out the package address
 * first, cuts its folder off and builds most of the others on that. The helpers read the keys
 * directly, so overrides have to be applied before Init runs.
 */
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"

namespace {

std::string Product() { return std::to_string(Config::PID); }

std::string PackageAddress(const std::string& sourceUrl) {
  const bool packaged =
      Config::APPLI_TYPE >= Config::APPLITYPE_ANDROID && Config::APPLI_TYPE <= Config::APPLITYPE_STEAM;
  return packaged ? Config::HOST_DOWNLOAD + "/gm" + Product() + "/" + Config::APPLI_NAME + ".jar" : sourceUrl;
}

/// "https://host/" of an address on that host.
std::string RootOf(const std::string& address) {
  const std::size_t scheme = address.find("://");
  return address.substr(0, address.find('/', scheme == address.npos ? 0 : scheme + 3)) + "/";
}

std::string PortalPage() {
  return Config::DEBUG ? Config::HOST_PORTAL_TEST + "/cs/cpsite.html?id=53fxa978476"
                       : Config::HOST_PORTAL + "/cs/cpsite.html?id=52wmx731968";
}

std::string AndroidPage(bool japanesePackage) {
  // This build goes to the portal whatever the language of the package.
  if (Config::BUILD_TYPE == Config::BUILDTYPE_SUGO) return PortalPage();
  std::string page = Config::HOST_SITE + "/android/";
  if (Config::BUILD_TYPE == Config::BUILDTYPE_AMAZON) page += "amazon/";
  if (Config::BUILD_TYPE == Config::BUILDTYPE_AU) page += "au/";
  // The store folder precedes the language, as in "/android/amazon/en/".
  return page + (japanesePackage ? "" : "en/") + "?pid=" + Product() + "&from=on50";
}

std::string SitePage(const std::string& root, bool japanesePackage) {
  switch (Config::APPLI_TYPE) {
    case Config::APPLITYPE_ANDROID:
      return AndroidPage(japanesePackage);
    case Config::APPLITYPE_IPHONE:
      return Config::HOST_SITE + (japanesePackage ? "/iphone/" : "/iphone/en/") + "?pid=" + Product() + "&from=on50";
    case Config::APPLITYPE_STEAM:
      return Config::HOST_STORE + "/developer/";
    default:
      return root + "?" + Config::CGI_COMMON_QUERY + "&from=gm" + Product();
  }
}

}  // namespace

void Config::Init(const std::string& sourceUrl) {
  URL_PACKAGE = PackageAddress(sourceUrl);
  // Keeps the last slash, since names are appended directly. With no slash, npos + 1 wraps to 0
  // and the folder is empty.
  const std::string folder = URL_PACKAGE.substr(0, URL_PACKAGE.rfind('/') + 1);
  const std::string scripts = APPLI_TYPE == APPLITYPE_ANDROID ? folder : folder + "../../cgi/";
  const std::string query = "?" + CGI_COMMON_QUERY + "&pid=" + Product();
  URL_REGIST = scripts + "regist.php" + query;
  URL_RANKING = scripts + "ranking.php" + query;
  URL_REGIST_SCORE = scripts + "regist_score.php" + query;
  URL_GET_SCORE = scripts + "get_score.php" + query;
  URL_SP = folder + "save.php" + query;
  URL_DATA = folder + "903/";
  URL_PHP = folder + "php/";
  URL_SITE = SitePage(RootOf(folder), Host::Get().JapanesePackage());
  URL_REVIEW = HOST_SITE + "/review/?gid=" + Product() + "&action=write-review";

  // Replaying selects the test account host even outside DEBUG; the notification host below
  // depends on DEBUG alone.
  const std::string& account = DEBUG || Host::Get().IsReplaying() ? HOST_ACCOUNT_TEST : HOST_ACCOUNT;
  NUVRA_ACOUNT_SERVER = account + "/web/";
  NUMB_SERVER = account + "/ncmb/";
  NUVRA_NOTIFICATION_SERVER = (DEBUG ? HOST_NOTIFICATION_TEST : HOST_NOTIFICATION) + "/android/notification/cgi/";

  if (BUILD_TYPE == BUILDTYPE_HATCH) GUI_INPUTPANEL = GUI_DIALOG = FORM_LANGUAGESELECT = true;
  if (IsConsole()) SCREEN_ROTATION = false;
}
