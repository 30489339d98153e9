#include <algorithm>

#include "engine/Screen.h"
#include "framework/platform/AdMobView.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/PluginCall.h"
#include "framework/runtime/Config.h"

using engine::Device;
using engine::Screen;

namespace {

constexpr std::string_view NOTCHED_MODEL = "CPH1851";
/// From this level on positions are counted without the status bar.
constexpr int SDK_WITHOUT_STATUS_BAR = 26;

bool HasStatusBar() {
  return Config::APPLI_TYPE != Config::APPLITYPE_STEAM && NuvraPlugin::GetSDK() < SDK_WITHOUT_STATUS_BAR;
}

bool IsPortrait() { return NuvraPlugin::GetWidth() < NuvraPlugin::GetHeight(); }

}  // namespace

int NuvraPlugin::GetWidth() {
  return plugin::Ask([](Device&) { return Screen::Width(); });
}

int NuvraPlugin::GetHeight() {
  return plugin::Ask([](Device&) { return Screen::Height(); });
}

int NuvraPlugin::GetAppWidth() {
  return plugin::Ask([](Device& device) { return device.AppWidth(); });
}

int NuvraPlugin::GetAppHeight() {
  return plugin::Ask([](Device& device) { return device.AppHeight(); });
}

int NuvraPlugin::GetSystemBarHeight() {
  return plugin::Ask([](Device& device) { return device.SystemBarHeight(); });
}

int NuvraPlugin::GetStatusBarHeight() {
  if (!HasStatusBar()) return 0;
  return std::max(0, plugin::Ask([](Device& device) { return device.StatusBarHeight(); }));
}

int NuvraPlugin::GetStatusBarPosition() {
  if (!HasStatusBar()) return 0;
  return plugin::Ask([](Device& device) { return device.StatusBarPosition(); });
}

void NuvraPlugin::Fullscreen(bool enable) {
  if (Config::FULLSCREEN) return;
  plugin::Tell([=](Device& device) {
    Screen::SetFullscreen(enable);
    device.Fullscreen(enable);
  });
}

bool NuvraPlugin::IsFullscreen() {
  return plugin::Ask([](Device&) { return Screen::Fullscreen(); });
}

float NuvraPlugin::GetScaleRatio(int width, int height) {
  constexpr int unused = 0;
  return plugin::Ask([=](Device& device) {
    const int banner = Config::ADMOB_ENABLE ? AdMobView::GetAdHeight() : 0;
    return device.ScaleRatio(width, height, unused, -banner);
  });
}

Size NuvraPlugin::GetSteamScreenSize() {
  const int width = GetWidth(), height = GetHeight();
  if (screenLimit_ && height * 250 / 100 < width) return {height * 250 / 100, height};
  return {width, width < height * 100 / 75 ? width * 75 / 100 : height};
}

bool NuvraPlugin::IsBezelless() { return GetModel() == NOTCHED_MODEL; }

std::optional<std::array<int, NuvraPlugin::SAFEAREA_MAX>> NuvraPlugin::GetSafeArea() {
  if (!IsBezelless()) return std::nullopt;
  if (IsPortrait()) return {{0, 44, 0, 34}};
  return {{44, 0, 44, 21}};
}

Alignment NuvraPlugin::GetSensorHousing() {
  if (!IsBezelless()) return Alignment::None;
  if (IsPortrait()) return Alignment::Top;
  return Screen::GetOrientation() == engine::Orientation::LandscapeLeft ? Alignment::Left : Alignment::Right;
}
