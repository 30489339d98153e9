/*
 * Holds the one Device that the program talks to, and answers for links, clipboard, clock,
 * parameters and launch arguments on a Linux desktop. Callers reach the object through
 * Device::Get, and Device::Set swaps it. An address passes from OpenUrl to OpenOutside, which
 * checks scheme and characters before SDL gets it; LaunchMailer takes the same path. What comes
 * from the Player falls back to plain defaults while there is none, except in RequestPermission.
 */
#include "engine/device/DesktopDevice.h"

#include <SDL.h>
#include <unistd.h>

#include <algorithm>
#include <cctype>
#include <cstdlib>
#include <sstream>
#include <thread>

#include "engine/Player.h"
#include "engine/Screen.h"
#include "engine/Window.h"
#include "engine/system/Clock.h"
#include "engine/system/Console.h"
#include "engine/system/Percent.h"
#include "engine/system/Preferences.h"

namespace engine {

namespace {

// The pointer lives on the heap and is never deleted, so destructors of other statics can still
// ask the device while the program exits.
std::unique_ptr<Device>& TheDevice() {
  static auto& device = *new std::unique_ptr<Device>(std::make_unique<DesktopDevice>());
  return device;
}

// std::tolower is undefined for negative values, so the lambda takes unsigned char: bytes of UTF-8
// text may be negative as plain char.
std::string Lower(std::string text) {
  std::ranges::transform(text, text.begin(), [](unsigned char c) { return std::tolower(c); });
  return text;
}

/// Of a "scheme://user@host:port/path" address.
std::string HostOf(const std::string& url) {
  const std::size_t slashes = url.find("://");
  if (slashes == url.npos) return {};
  std::string host = url.substr(slashes + 3);
  // The path goes first, so that an '@' or ':' in it isn't taken for the end of the user or the
  // start of the port.
  host = host.substr(0, host.find_first_of("/?#"));
  // Without an '@', rfind gives npos, and npos + 1 wraps to 0: the whole text stays.
  host = host.substr(host.rfind('@') + 1);
  return Lower(host.substr(0, host.find(':')));
}

/// Links come from servers, and the program that opens them would open local files as well.
bool MayBeOpened(const std::string& url) {
  const std::string scheme = Lower(url.substr(0, url.find(':')));
  const bool known = scheme == "http" || scheme == "https" || scheme == "mailto";
  // Refuses spaces, control characters and DEL. Bytes above 127 pass, so unescaped UTF-8 is
  // accepted.
  return known && std::ranges::all_of(url, [](unsigned char c) { return c > ' ' && c != 127; });
}

/// SDL hands every address to this program, and answers success also when it isn't there.
bool HasOpener() {
  const char* const path = std::getenv("PATH");
  std::istringstream folders(path ? path : "");
  for (std::string folder; std::getline(folders, folder, ':');) {
    if (access((folder + "/xdg-open").c_str(), X_OK) == 0) return true;
  }
  return false;
}

bool OpenOutside(const std::string& url) {
  if (!MayBeOpened(url)) {
    Console::Error("not opened, since it is no web or mail address: " + url);
    return false;
  }
  // Without a window the address is only logged and counts as opened. The check above comes first,
  // so a refused address fails here too.
  if (!Player::Exists() || Player::Get().Headless()) {
    Console::Line("opened: " + url);
    return true;
  }
  if (HasOpener() && SDL_OpenURL(url.c_str()) == 0) return true;
  Console::Error("xdg-open can't open " + url.substr(0, url.find('?')));  // behind it a login page has its keys
  return false;
}

// Before a Player exists, default options answer, so that names and arguments can be asked for at
// any time.
const PlayerOptions& Options() {
  static const PlayerOptions& standard = *new PlayerOptions();
  return Player::Exists() ? Player::Get().Options() : standard;
}

// A job that has ended before it began: whoever polls IsRunning goes straight on to the result, a
// code with an empty message and no reward.
class NotInstalled : public DeviceWork {
  bool IsRunning() override { return false; }
  std::string GetResult() override { return R"("-2","",)"; }
};

}  // namespace

Device& Device::Get() { return *TheDevice(); }

// Destroys the device before it, so references from an earlier Get are no longer valid.
void Device::Set(std::unique_ptr<Device> device) {
  TheDevice() = device ? std::move(device) : std::make_unique<DesktopDevice>();
}

void DesktopDevice::Finish() {
  Dialogs::Close();
  Preferences::Save();
}

std::string DesktopDevice::ProductName() { return Options().title; }
std::string DesktopDevice::PackageName() { return Options().packageName; }

// The library answers 0 when it can't tell the number.
int DesktopDevice::ProcessorCount() { return std::max(1u, std::thread::hardware_concurrency()); }

std::string DesktopDevice::OpenGlExtensions() { return Window::Current() ? "GL_OES_depth24" : ""; }

void DesktopDevice::Vibrate(const std::vector<std::int64_t>& /*millis*/) { Console::Line("the device vibrates"); }

bool DesktopDevice::SetClockTime(std::int64_t millis, int /*precision*/) {
  // Only the distance to the boot clock is kept. Set to 1,000,000 when the boot clock shows
  // 400,000, it stores 600,000; five seconds later GetClockTime gives 1,005,000, whatever happened
  // to the wall clock.
  clockOffset_ = millis - Clock::BootMillis();
  return true;
}

std::int64_t DesktopDevice::GetClockTime() {
  // Read once, so that the test and the sum see the same value while another thread sets the
  // clock.
  const std::int64_t offset = clockOffset_;
  return offset == NOT_SET ? Clock::NowMillis() : offset + Clock::BootMillis();
}

int DesktopDevice::AppWidth() { return Screen::Width(); }
int DesktopDevice::AppHeight() { return Screen::Height(); }

float DesktopDevice::ScaleRatio(int width, int height, int /*unused*/, int bannerHeight) {
  if (width <= 0 || height <= 0) return 100;
  // The tighter side decides. On a screen of 1280 x 720 with a `bannerHeight` of -120, a picture
  // of 640 x 480 could grow to 200 percent in width but to 125 in height, so the answer is 125.
  return std::min(AppWidth() * 100.0f / width, (AppHeight() + bannerHeight) * 100.0f / height);
}

void DesktopDevice::SetParam(const std::string& key, const std::string& value) { params_[key] = value; }

std::string DesktopDevice::GetParam(const std::string& key) {
  const auto found = params_.find(key);
  if (found != params_.end()) return found->second;
  // The fallback counts only until SetParam has stored something under that key, even an empty
  // text.
  return key == "ADMOB_SCREEN_HEIGHT" ? std::to_string(AppHeight()) : "";
}

std::optional<std::string> DesktopDevice::LaunchArguments() {
  if (Options().launchArguments.empty()) return std::nullopt;
  std::string text;
  for (const std::string& argument : Options().launchArguments) {
    // An empty argument adds a pair of quotes, so `text` is empty only before the first argument.
    if (!text.empty()) text += ' ';
    // Quotes keep an argument whole that is empty or has a space, also the wide Japanese one: the
    // arguments a, b c and an empty one become a "b c" "".
    const bool oneWord =
        !argument.empty() && argument.find(' ') == argument.npos && argument.find("\u3000") == argument.npos;
    text += oneWord ? argument : '"' + argument + '"';
  }
  return text;
}

bool DesktopDevice::OpenUrl(const std::string& url) {
  // The ending is reserved for names that never exist. A mail address has no "://", so its host is
  // empty and it passes on.
  if (HostOf(url).ends_with(".invalid")) {
    ShowToast(Say("このページはまだありません", "This page does not exist yet"), 0);
    return false;
  }
  if (!OpenOutside(url)) {
    ShowToast(Say("ページを開けませんでした", "Couldn't open the page"), 0);
    return false;
  }
  if (Player::Exists()) Player::Get().ExpectAbsence();
  return true;
}

void DesktopDevice::SetClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

Ref<DeviceWork> DesktopDevice::LaunchBonusFlow(const std::string& /*data*/, int /*requestCode*/) {
  return New<NotInstalled>();
}

void DesktopDevice::Share(const std::string& text, const std::string& imagePath) {
  SetClipboard(text + (text.empty() || imagePath.empty() ? "" : "\n") + imagePath);
  ShowToast(Say("クリップボードにコピーしました", "Copied to the clipboard"), 0);
}

void DesktopDevice::LaunchMailer(const std::string& subject, const std::string& text) {
  // Encoding is needed twice over: a bare '&' would end the body, and MayBeOpened refuses spaces
  // and line breaks.
  OpenUrl("mailto:?subject=" + PercentEncode(subject) + "&body=" + PercentEncode(text));
  Share(text, "");  // for players without a mail program
}

void DesktopDevice::RequestPermission(const std::string& name) { Player::Get().AnswerPermission(name, true); }

}  // namespace engine
