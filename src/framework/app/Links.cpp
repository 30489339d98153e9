/*
 * Rewrites links into web addresses and opens them. Open hands a link to the UI thread, where
 * OpenNow raises the browser event, notes the frame, resolves the link and passes the result to
 * the device. Resolve works only from its arguments: a link into the phone's store becomes a web
 * page, and other links get the player's language.
 */
#include "framework/app/Links.h"

#include <algorithm>
#include <cctype>
#include <string_view>

#include "engine/Device.h"
#include "framework/app/Canvas.h"
#include "framework/app/IApplication.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/language/Language.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Log.h"

namespace {

// Pages that aren't there yet: the device says so.
constexpr const char* STORE_PAGE = "https://store.invalid/store/apps/details?id=";
constexpr const char* GAME_SERVICE = "https://games.invalid/";
// "%3D" and "%26" are an escaped "=" and "&", which keep the campaign data inside the one referrer
// parameter. Resolve puts the product id right behind, so 12 ends it in "gm12".
constexpr const char* REFERRER = "&referrer=utm_source%3Dappli%26utm_medium%3Dhouse_ad%26utm_campaign%3Dgm";

/// Of the game that a link into the phone's store names; empty for other links.
std::string PackageOf(const std::string& url) {
  constexpr std::string_view storeLink = "market://details?id=";
  const std::size_t link = url.find(storeLink);
  if (link == url.npos) return {};
  const auto begin = url.begin() + static_cast<std::ptrdiff_t>(link + storeLink.size());
  // The name ends at the first character outside this set: "id=com.a.b&x=1" gives "com.a.b". The
  // parameter is unsigned because isalnum is undefined for negative values.
  return {begin, std::find_if_not(begin, url.end(), [](unsigned char c) {
            return std::isalnum(c) || c == '.' || c == '_' || c == '<' || c == '>';
          })};
}

/// Behind the other parameters but in front of the place on the page.
std::string WithLanguage(const std::string& url, const std::string& language) {
  const std::string parameter = (url.find('?') == url.npos ? "?_lh=" : "&_lh=") + language;
  // Without a '#', rfind gives npos, the largest size, and min turns it into the end of the link.
  // "page?b=1#top" becomes "page?b=1&_lh=ja-JP#top".
  const std::size_t place = std::min(url.rfind('#'), url.size());
  return url.substr(0, place) + parameter + url.substr(place);
}

void OpenNow(const std::string& url) {
  // The event carries the link as the caller gave it, before Resolve changes it.
  FormManagerBase::ProcessEvent(AppEventType::Browser, url);
  Canvas::lastOpenBrowserFrame_ = IApplication::TotalFrames();
  const std::string address = Links::Resolve(url, Links::CurrentSettings());
  Log::Println("[OpenURL] " + address);
  engine::Device::Get().OpenUrl(address);
}

}  // namespace

Links::Settings Links::CurrentSettings() {
  return {Config::URL_SITE, Config::JUMP_TO_PLAY_STORE, NuvraPlugin::GetPackageName(), Config::PID,
          Language::GetLanguageCode()};
}

std::string Links::Resolve(const std::string& url, const Settings& settings) {
  if (const std::string package = PackageOf(url); !package.empty()) {
    return STORE_PAGE + package + REFERRER + std::to_string(settings.productId);
  }
  // Only the exact address of the site leads to the store; a link to a page below it stays as it
  // is.
  const bool opensStore = settings.siteIsStore && url == settings.site;
  return WithLanguage(opensStore ? STORE_PAGE + settings.packageName : url, settings.language);
}

std::string Links::Review() {
  return std::string(GAME_SERVICE) + "?gid=" + std::to_string(Config::PID) +
         "&lh=" + (Language::Japanese() ? "ja" : "en") + "&action=write-review";
}

bool Links::Open(const std::string& url) {
  try {
    // The task owns a copy of the link, so it doesn't depend on the caller's string.
    Host::Get().RunOnUiThread([url] { OpenNow(url); }, true);
    return true;
  } catch (const Exception&) {
    Log::Info("ブラウザの起動に失敗しました。" + url, std::current_exception());
    return false;
  }
}
