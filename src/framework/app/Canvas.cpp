/*
 * Answers for the screen's size and the game view. The height is the platform's own unless an
 * aspect ratio is set; then it follows from the width.
 */
#include "framework/app/Canvas.h"

#include <cmath>

#include "base/Numbers.h"
#include "framework/app/Links.h"
#include "framework/forms/SurfaceManagerBase.h"
#include "framework/graphics/Graphics.h"
#include "framework/platform/NuvraPlugin.h"

int Canvas::GetWidth() const { return NuvraPlugin::GetWidth(); }

int Canvas::GetHeight() const {
  if (std::isnan(aspectRatio_)) return NuvraPlugin::GetHeight();
  // At 16:9 the ratio is 56.25, so a width of 1280 gives 720. The 0.01 makes up for a product just
  // under a whole number.
  return ToInt(aspectRatio_ * static_cast<float>(GetWidth()) / 100 + 0.01f);
}

void Canvas::SetAspectRatio(int width, int height) {
  // 0, 0 divides to NaN, which GetHeight takes as no ratio.
  aspectRatio_ = static_cast<float>(height) * 100 / static_cast<float>(width);
}

bool Canvas::IsFullscreen() const { return NuvraPlugin::IsFullscreen(); }
void Canvas::Fullscreen(bool enable) { NuvraPlugin::Fullscreen(enable); }

Ref<SurfaceBase> Canvas::GetGameView() const { return surfaceManager_ ? surfaceManager_->GetSurface(0) : nullptr; }

bool Canvas::CheckInGameView(float x, float y) const {
  const Ref<SurfaceBase> view = GetGameView();
  // Rounds down, so -0.5 becomes -1; a plain cast would give 0.
  return view && view->GetRect().Contains(static_cast<int>(std::floor(x)), static_cast<int>(std::floor(y)));
}

bool Canvas::OpenBrowser(const std::string& url) { return Links::Open(url); }
