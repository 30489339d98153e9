/*
 * Opens links in the form that suits the platform. Open lets ForThisStore choose the link, then
 * runs OpenNow on the UI thread, which announces the event, completes the address with Resolve and
 * gives it to the device. Resolve turns a store's own link into a web page with a referrer and
 * adds the language to the others. On iPhone, FindIosPage looks up the matching page in the game
 * service's list of apps.
 */
#include "framework/app/services/Links.h"

#include <algorithm>
#include <cctype>
#include <string_view>

#include "engine/device/Device.h"
#include "framework/app/IApplication.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/language/Language.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/service/NuvraBase.h"

namespace {

/// There is none yet: the device says so.
constexpr const char* IOS_STORE = "https://iosstore.invalid/";
// Has to stay at the end of the address and without a closing part, because Resolve appends the
// product id directly: 12 makes it end in "gm12".
constexpr const char* REFERRER = "&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_campaign%3Dgm";

/// The package name in a store link; empty for other links.
std::string PackageOf(const std::string& url) {
  constexpr std::string_view storeLink = "market://details?id=";
  const std::size_t link = url.find(storeLink);
  if (link == url.npos) return {};
  const auto begin = url.begin() + static_cast<std::ptrdiff_t>(link + storeLink.size());
  return {begin, std::find_if_not(begin, url.end(), [](unsigned char c) {
            return std::isalnum(c) || c == '.' || c == '_' || c == '<' || c == '>';
          })};
}

std::string StorePage(const std::string& package) { return Config::HOST_STORE + "/store/apps/details?id=" + package; }

/// Behind the other parameters but in front of the place on the page.
std::string WithLanguage(const std::string& url, const std::string& language) {
  const std::string parameter = (url.find('?') == url.npos ? "?_lh=" : "&_lh=") + language;
  // Without "#" rfind returns npos, the largest value, which min turns into the end of the text.
  // "page?a=1#top" with "ja-JP" becomes "page?a=1&_lh=ja-JP#top".
  const std::size_t place = std::min(url.rfind('#'), url.size());
  return url.substr(0, place) + parameter + url.substr(place);
}

std::string IosPage(const std::string& id, bool japanese) {
  return std::string(IOS_STORE) + (japanese ? "jp/" : "") + "app/id" + id + "?mt=8";
}

/// None when a developer was told that the link leads nowhere.
std::optional<std::string> ForThisStore(const std::string& url) {
  const bool opensStore = Config::JUMP_TO_PLAY_STORE && url == Config::URL_SITE;
  if (opensStore && Config::Platform() == Config::Platforms::Android) return StorePage(NuvraPlugin::GetPackageName());

  const std::string package = PackageOf(url);
  // Only an iPhone configuration with a client needs to translate a package name; in other cases
  // the link goes on unchanged.
  if (Config::APPLI_TYPE != Config::APPLITYPE_IPHONE || !NuvraBase::Exists() || package.empty()) return url;
  const Array<GameAppli> apps = NuvraBase::GetInstance().GetAppList(false, false);
  if (const auto page = Links::FindIosPage(package, apps, Language::Japanese())) return page;
  // Outside debugging a failed lookup still yields a store address, with an empty id. A debug
  // configuration shows the dialog instead, and the missing value makes Open return false.
  if (!Config::DEBUG) return IosPage("", false);
  Dialog dialog(Dialog::DIALOG_ERROR, "OpenBrowser");
  dialog.SetText("ﾊﾟｯｹｰｼﾞ「" + package +
                 "」からAppleIdへの変換に失敗しました。\n共有DBに登録されているか確認してください。");
  dialog.Show();
  return std::nullopt;
}

void OpenNow(const std::string& url) {
  FormManagerBase::ProcessEvent(AppEventType::Browser, url);
  Canvas::lastOpenBrowserFrame_ = IApplication::TotalFrames();
  const std::string address = Links::Resolve(url, Language::GetLanguageCode(), Config::PID);
  Log::Println("[OpenURL] " + address);
  engine::Device::Get().OpenUrl(address);
}

}  // namespace

bool Links::Open(const std::string& url) {
  try {
    const std::optional<std::string> link = ForThisStore(url);
    // The link is captured by copy, so the action doesn't depend on this function's variables.
    if (link) Host::Get().RunOnUiThread([link] { OpenNow(*link); }, true);
    return link.has_value();
  } catch (...) {
    Log::Info("ブラウザの起動に失敗しました。" + url, std::current_exception());
    return false;
  }
}

std::string Links::Review() {
  return Config::HOST_SERVICE + "/?gid=" + std::to_string(Config::PID) + "&lh=" + (Language::Japanese() ? "ja" : "en") +
         "&action=write-review";
}

std::string Links::Resolve(const std::string& url, const std::string& language, int productId) {
  const std::string package = PackageOf(url);
  return package.empty() ? WithLanguage(url, language) : StorePage(package) + REFERRER + std::to_string(productId);
}

std::optional<std::string> Links::FindIosPage(const std::string& package, const Array<GameAppli>& apps, bool japanese) {
  std::optional<std::string> first;
  for (const GameAppli& app : apps) {
    const bool matches =
        StringEx::EqualsIgnoreCase(app.AndPkg, package) || StringEx::EqualsIgnoreCase(app.IOSPkg, package);
    // An entry may match by either package name, in any case of letters, but is of no use without
    // an iOS id.
    if (!matches || app.IOSId.empty()) continue;
    const bool isJapanese = app.Language == "ja";
    // An entry in the wanted language wins at once; the first other match is kept as a fallback.
    // For Japanese, "en" with id 11 followed by "ja" with id 22 gives 22; without the second entry
    // it gives 11.
    if (isJapanese == japanese) return IosPage(app.IOSId, isJapanese);
    if (!first) first = IosPage(app.IOSId, isJapanese);
  }
  return first;
}
