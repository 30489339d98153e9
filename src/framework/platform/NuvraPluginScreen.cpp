/*
 * Tells the sizes, bars, scale and cut-out of the screen. Answers are held in plugin::Kept, so
 * that a worker seldom has to wait for the UI thread. While the device's text panel is open,
 * GetWidth, GetHeight and GetScaleRatio rely on what was known before. The application's size
 * stays until ResetResolution drops it, UpdateAppSize turns it or the UI thread asks again.
 * GetSafeArea and GetSensorHousing both rest on IsBezelless.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "engine/Screen.h"
#include "framework/app/IApplication.h"
#include "framework/app/services/AdMobView.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/platform/PluginCall.h"
#include "framework/runtime/Config.h"

using engine::Device;
using engine::Screen;

namespace {

constexpr std::string_view NOTCHED_MODEL = "CPH1851";
/// A window of this size makes the editor simulate a cut-out, except in captures.
constexpr int NOTCHED_PIXELS = 1125 * 2436;
/// From this level on positions are counted without the status bar.
constexpr int SDK_WITHOUT_STATUS_BAR = 26;
constexpr int FIRST_VERSION_WITH_STATUS_BAR = 530;

/// The last answer of GetScaleRatio and what it was for.
struct Scale {
  int width, height, frame;
  float ratio;
  float base;  // the side that would be drawn at 100 percent
};

// Each of these locks for itself alone, so a width and a height aren't read or changed as one
// pair.
plugin::Kept<int> screenWidth, screenHeight, appWidth, appHeight;
plugin::Kept<Scale> lastScale;

bool HasStatusBar() {
  if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) return false;
  // The type is tested first, so GetSDK is asked on Android alone.
  return Config::APPLI_TYPE != Config::APPLITYPE_ANDROID || NuvraPlugin::GetSDK() < SDK_WITHOUT_STATUS_BAR;
}

bool IsPortrait() { return Screen::Width() < Screen::Height(); }

/// The system's bars are measured in the display's own pixels.
int ToDrawnPixels(int pixels) {
  if (!IApplication::Exists()) return pixels;
  const float percent = IApplication::GetCurrentApp().GetResolutionScaleRatio();
  // The small addend lifts a product that float arithmetic left just below a whole number: 60
  // pixels at 50 percent give 30.01 before the conversion.
  return ToInt(static_cast<float>(pixels) * percent / 100 + 0.01f);
}

/// The UI thread queries directly, so it never sees a stale size.
template <class Question>
int Latest(plugin::Kept<int>& kept, Question question) {
  return Host::Get().CheckUiThread() ? kept.Renew(question) : kept.Get(question);
}

}  // namespace

int NuvraPlugin::GetWidth() {
  const auto question = [](Device&) { return Screen::Width(); };
  // With the panel open the screen is asked only if no width is kept. Otherwise each call asks
  // afresh, for which a worker has to wait.
  return isFepPanelOpen_ ? screenWidth.Get(question) : screenWidth.Renew(question);
}

int NuvraPlugin::GetHeight() {
  const auto question = [](Device&) { return Screen::Height(); };
  return isFepPanelOpen_ ? screenHeight.Get(question) : screenHeight.Renew(question);
}

int NuvraPlugin::GetAppWidth() {
  return Latest(appWidth, [](Device& device) { return device.AppWidth(); });
}

int NuvraPlugin::GetAppHeight() {
  return Latest(appHeight, [](Device& device) {
    const bool isWholeScreen = Config::BUILD_TYPE == Config::BUILDTYPE_SUGO && !HasStatusBar();
    return isWholeScreen ? Screen::Height() : device.AppHeight();
  });
}

void NuvraPlugin::UpdateAppSize() {
  const std::optional<int> width = appWidth.Find(), height = appHeight.Find();
  // Acts when the kept size lies the other way than the screen: 600 by 800 on a landscape screen
  // becomes 800 by 600, without asking the device. Unless both sides are known, nothing happens.
  if (!width || !height || (*width < *height) == IsPortrait()) return;
  appWidth.Set(height);
  appHeight.Set(width);
}

void NuvraPlugin::ResetAppSize() {
  // Has to come first: on a worker the calls below would otherwise return the old size.
  ResetResolution();
  GetAppWidth();
  GetAppHeight();
}

void NuvraPlugin::ResetResolution() {
  appWidth.Set(std::nullopt);
  appHeight.Set(std::nullopt);
}

int NuvraPlugin::GetSystemBarHeight() {
  static plugin::Kept<int> height;
  // Kept after scaling, so a later change of the resolution ratio shows only once the device has
  // started anew.
  return height.Get([](Device& device) { return ToDrawnPixels(device.SystemBarHeight()); });
}

int NuvraPlugin::GetStatusBarHeight() {
  if (!HasStatusBar() || GetFenroVarsion() < FIRST_VERSION_WITH_STATUS_BAR) return 0;
  return std::max(0, plugin::Ask([](Device& device) { return ToDrawnPixels(device.StatusBarHeight()); }));
}

int NuvraPlugin::GetStatusBarPosition() {
  static plugin::Kept<int> position;
  return HasStatusBar() ? position.Get([](Device& device) { return device.StatusBarPosition(); }) : 0;
}

void NuvraPlugin::Fullscreen(bool enable) {
  // With this setting the mode is fixed, and requests to change it are ignored.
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
  const int frame = IApplication::TotalFrames();
  const auto side = static_cast<float>(Config::LANDSCAPE_GAME ? height : width);
  const std::optional<Scale> last = lastScale.Find();
  // The panel must not change the scale, so the ratio comes from the last base. A side of 400 at
  // ratio 50 left the base 800; a side of 600 now gives 75.
  if (isFepPanelOpen_ && last && last->base > 0) return side * 100 / last->base;
  const bool isCurrent = last && last->width == width && last->height == height && last->frame == frame;
  // One answer serves the workers for a whole frame, as long as they ask for the same size. The UI
  // thread can ask without waiting and does.
  if (isCurrent && !Host::Get().CheckUiThread()) return last->ratio;

  const float ratio = plugin::Ask([=](Device& device) {
    const int banner = Config::ADMOB_ENABLE ? AdMobView::GetAdHeight() : 0;
    return device.ScaleRatio(width, height, unused, -banner);
  });
  lastScale.Set(Scale{width, height, frame, ratio, side * 100 / ratio});
  return ratio;
}

Size NuvraPlugin::GetSteamScreenSize() {
  const int width = GetWidth(), height = GetHeight();
  // Limits the width to two and a half times the height: 2000 by 600 becomes 1500 by 600.
  if (IApplication::screenLimit_ && height * 250 / 100 < width) return {height * 250 / 100, height};
  // A window narrower than 4 to 3 loses height instead: 800 by 800 becomes 800 by 600.
  return {width, width < height * 100 / 75 ? width * 75 / 100 : height};
}

bool NuvraPlugin::IsBezelless() {
  if (!Config::FENRO_EDITOR) return GetModel() == NOTCHED_MODEL;
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  // The product is the same whichever side is longer, so both orientations match.
  return Screen::Width() * Screen::Height() == NOTCHED_PIXELS && !(manager && manager->IsCapturing());
}

std::optional<std::array<int, NuvraPlugin::SAFEAREA_MAX>> NuvraPlugin::GetSafeArea(bool /*asymmetrical*/) {
  if (!IsBezelless()) return std::nullopt;
  if (IsPortrait()) return {{0, 44, 0, 34}};
  // The first and third entries are equal, so the area doesn't tell which way the device was
  // turned; GetSensorHousing does.
  return {{44, 0, 44, 21}};
}

Alignment NuvraPlugin::GetSensorHousing() {
  if (!IsBezelless()) return Alignment::None;
  if (IsPortrait()) return Alignment::Top;
  // The editor takes the simulated side from a field, since there is no turned device to ask.
  if (Config::FENRO_EDITOR) return sensorHousingAlignment_;
  return Screen::GetOrientation() == engine::Orientation::LandscapeLeft ? Alignment::Left : Alignment::Right;
}
