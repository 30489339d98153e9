/*
 * Passes orders and questions about the device from the game to the platform's Device. Orders go
 * through plugin::Tell and questions through plugin::Ask, as lambdas that receive the Device;
 * values such as the API level have a static plugin::Kept in their method. Some answers are
 * reworked here, such as the version texts, and a few are fixed. Init also resets the panel flag
 * that the class shares with its text input.
 */
#include "framework/platform/NuvraPlugin.h"

#include <algorithm>
#include <cctype>

#include "framework/platform/PluginCall.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/time/JCalendar.h"

using engine::Device;

namespace {

constexpr std::string_view SOUND_STOPPING_MODELS[] = {"SC-56B", "SM-A226B", "SM-A225F", "SM-A225M",
                                                      "SCV48",  "SC-41A",   "SM-A415x"};

}  // namespace

void NuvraPlugin::Init(int language, bool log) {
  ++plugin::starts;
  // The flag is static and outlives a run within the same process. Left set, it would hold screen
  // size and scale as if the text panel were still open.
  isFepPanelOpen_ = false;
  plugin::Tell([=](Device& device) {
    device.Init(language, log);
    // Stored right after the device's Init, so that GetParam can answer the version by this name.
    device.SetParam("FENRO_VERSION", device.EngineVersion());
  });
}

void NuvraPlugin::SetLanguage(int language) {
  plugin::Tell([=](Device& device) { device.SetLanguage(language); });
}

void NuvraPlugin::Finish() {
  plugin::Tell([](Device& device) { device.Finish(); });
}

void NuvraPlugin::SetParam(const std::string& key, const std::string& value) {
  plugin::Tell([=](Device& device) { device.SetParam(key, value); });
}

std::string NuvraPlugin::GetParam(const std::string& key) {
  return plugin::Ask([=](Device& device) { return device.GetParam(key); });
}

void NuvraPlugin::LogAndroidOnly(const std::string& text) {
  if (Config::PRINT && Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::FENRO_EDITOR) Log::Info(text);
}

int NuvraPlugin::GetSDK() {
  static plugin::Kept<int> level;
  return level.Get([](Device& device) { return device.ApiLevel(); });
}

std::string NuvraPlugin::GetRelease() {
  static plugin::Kept<std::string> release;
  return release.Get([](Device& device) { return device.Release(); });
}

std::string NuvraPlugin::GetReleaseNumber() {
  std::string release = GetRelease();
  // "8.1.0-rc" becomes "8.1.0". A release that is just a letter, such as "Q", leaves nothing and
  // gives "7.0", so the result is never empty.
  std::erase_if(release, [](char c) { return (c < '0' || c > '9') && c != '.'; });
  return release.empty() ? "7.0" : release;
}

std::string NuvraPlugin::GetModel() {
  return plugin::Ask([](Device& device) { return device.Model(); });
}

int NuvraPlugin::GetFenroVarsion() {
  static plugin::Kept<std::string> version;
  int number = 0;
  // "2022.3.21f1" gives 2022, then 20223, then 2022321; the "f" ends it. Parts aren't padded, so
  // "2022.3.5" gives 202235, which has a digit less. A text without leading digits gives 0.
  for (const char c : version.Get([](Device& device) { return device.EngineVersion(); })) {
    if (c == '.') continue;
    if (c < '0' || c > '9') break;
    number = number * 10 + (c - '0');
  }
  return number;
}

bool NuvraPlugin::IsTablet() {
  static plugin::Kept<bool> tablet;
  return tablet.Get([](Device& device) { return device.IsTablet(); });
}

std::array<int, 2> NuvraPlugin::GetBatteryInfo() {
  return plugin::Ask([](Device& device) { return device.BatteryInfo(); });
}

std::string NuvraPlugin::GetPackageName() {
  static plugin::Kept<std::string> name;
  return name.Get([](Device& device) { return device.PackageName(); });
}

std::int64_t NuvraPlugin::GetSerialNumberForUser() {
  constexpr int firstWithUsers = 17;
  // Older systems aren't asked. Their 0 makes IsOwner true.
  if (GetSDK() < firstWithUsers) return 0;
  return plugin::Ask([](Device& device) { return device.UserSerialNumber(); });
}

std::string NuvraPlugin::GetErrMsg() {
  return plugin::Ask([](Device& device) { return device.ErrorMessage(); });
}

void NuvraPlugin::Vibrator(const std::vector<std::int64_t>& pattern) {
  plugin::Tell([=](Device& device) { device.Vibrate(pattern); });
}

bool NuvraPlugin::IsDeviceSoundStopOnResume() {
  const std::string model = Config::GetPlatform();
  // An entry matches anywhere in the platform's text, so longer texts that contain it count too.
  // Case matters.
  return std::ranges::any_of(SOUND_STOPPING_MODELS,
                             [&](std::string_view stopping) { return model.find(stopping) != model.npos; });
}

bool NuvraPlugin::SupportsDepth24() {
  std::string extensions = plugin::Ask([](Device& device) { return device.OpenGlExtensions(); });
  // The search below is for capitals, so the case that the driver uses doesn't matter. The
  // unsigned parameter keeps toupper defined for bytes above 127.
  std::ranges::transform(extensions, extensions.begin(), [](unsigned char c) { return std::toupper(c); });
  return extensions.find("GL_OES_DEPTH24") != extensions.npos;
}

std::string NuvraPlugin::GetDT(const std::string& dateFormat) {
  const std::string text = JCalendar().GetString(dateFormat);
  Log::Info("GetDT[" + text + "]");
  return text;
}

std::string NuvraPlugin::GetPF() {
  Log::Info("GetPF[android]");
  return "android";
}

std::optional<std::string> NuvraPlugin::GetPFUID() {
  Log::Info("GetPFUID[ (null) ]");
  return std::nullopt;
}

bool NuvraPlugin::SetClockTime(std::int64_t time, int precision) {
  const auto trace = [](const std::string& step) { LogAndroidOnly("[NuvraPlugin.SetClockTime] " + step); };
  trace("1");
  // The numbered traces show how far a call got: a log that ends with "1" means that the lambda
  // hasn't begun.
  const bool set = plugin::Ask([=](Device& device) {
    trace("[RunOnUiThread] 1-1");
    trace("[RunOnUiThread] 1-2");
    const bool taken = device.SetClockTime(time, precision);
    trace("[RunOnUiThread] 1-3");
    return taken;
  });
  trace("2");
  return set;
}

// Every time stamp of every request asks it: any thread may, without a wait.
std::int64_t NuvraPlugin::GetClockTime() { return Device::Get().GetClockTime(); }
