/*
 * Creates the one canvas on first demand and answers for the screen, the game view and device
 * services. Requests are handed to NuvraPlugin, except that the height is computed from the width
 * once an aspect ratio is set. Hit tests need a surface manager with a first surface and are false
 * until then.
 */
#include "framework/app/screen/Canvas.h"

#include <cmath>

#include "base/Numbers.h"
#include "framework/app/screen/DepthProbe.h"
#include "framework/app/services/AdMobView.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/graphics/Graphics.h"
#include "framework/platform/NuvraPlugin.h"

Canvas::Canvas() = default;

Canvas::~Canvas() = default;

Canvas* Canvas::GetInstance(bool make) {
  if (instance_ || !make) return instance_;
  instance_ = new Canvas;
  DepthProbe::Queue();  // it may draw at once, and asks for the canvas then
  return instance_;
}

// The screen

int Canvas::GetWidth() const { return NuvraPlugin::GetWidth(); }

int Canvas::GetHeight() const {
  // Read once, as another thread may reset it between the test and the product.
  const float ratio = aspectRatio_;
  if (ratio == NO_ASPECT_RATIO) return NuvraPlugin::GetHeight();
  // For 16:9 the ratio is 56.25, so a width of 1280 gives 720; the 0.01 lifts results that float
  // rounding left just below a whole number.
  return ToInt(ratio * static_cast<float>(GetWidth()) / 100 + 0.01f);
}

void Canvas::SetAspectRatio(int width, int height) {
  aspectRatio_ = width == 0 ? NO_ASPECT_RATIO : static_cast<float>(height) * 100 / static_cast<float>(width);
}

bool Canvas::IsFullscreen() const { return NuvraPlugin::IsFullscreen(); }

void Canvas::Fullscreen(bool enable) {
  const FormManagerBase* const manager = FormManagerBase::GetInstance();
  if (!manager || !manager->IsCapturing()) NuvraPlugin::Fullscreen(enable);
}

int Canvas::GetStatusBarHeight() const { return NuvraPlugin::GetStatusBarHeight(); }
int Canvas::GetStatusBarPosition() const { return NuvraPlugin::GetStatusBarPosition(); }

// Touch surfaces

Ref<SurfaceBase> Canvas::GetGameView() const { return surfaceManager_ ? surfaceManager_->GetSurface(0) : nullptr; }

bool Canvas::CheckInGameView(float x, float y) const {
  const Ref<SurfaceBase> view = GetGameView();
  // Floored first, so that -0.5 counts as pixel -1 and not as 0.
  return view && view->GetRect().Contains(ToInt(std::floor(x)), ToInt(std::floor(y)));
}

// The device

std::string Canvas::ImeOnBlock(const std::string& text, int displayMode, int inputMode) {
  return NuvraPlugin::ImeOnBlock(text, displayMode, inputMode);
}

void Canvas::Vibrator(const std::vector<std::int64_t>& pattern) { NuvraPlugin::Vibrator(pattern); }
