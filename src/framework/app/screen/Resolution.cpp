/*
 * Changes how many pixels are drawn and converts between drawn and full sizes. SetRatio limits the
 * percentage and passes it to Request on the UI thread, which asks the screen for a new size.
 * Update adopts the new ratio only when the screen reports exactly that size, and SkipsDrawing
 * holds back drawing until shortly afterwards.
 */
#include "framework/app/screen/Resolution.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "engine/Screen.h"
#include "engine/render/Camera.h"
#include "framework/platform/DisplayMetrics.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Host.h"

using engine::Screen;

namespace {

constexpr int DESIGN_WIDTH = 240, PASSES_TO_SKIP = 10;

/// Keeps a size that is a whole number but for rounding.
int CutPixels(float pixels) { return ToInt(pixels + 0.01f); }

}  // namespace

int Resolution::GetWidth() { return NuvraPlugin::GetAppWidth(); }
int Resolution::GetHeight() { return NuvraPlugin::GetAppHeight(); }
// Undoes the ratio: a width of 540 drawn at 50 percent gives 1080.
int Resolution::GetWidth2() const { return CutPixels(GetWidth() * 100.0f / scaleRatio_); }
int Resolution::GetHeight2() const { return CutPixels(GetHeight() * 100.0f / scaleRatio_); }

float Resolution::GetScaleRatio(bool forceAuto) const {
  const float fixed = fixedScaleRatio_;
  // NaN stands for no fixed ratio. A fixed ratio of 3 becomes 1.5 when 50 percent of the pixels
  // are drawn.
  if (!forceAuto && !std::isnan(fixed)) return fixed * scaleRatio_ / 100;
  return NuvraPlugin::GetScaleRatio(DESIGN_WIDTH, DESIGN_WIDTH);
}

void Resolution::SetRatio(float percent) {
  const float maximum = maximum_;
  // An unset maximum is NaN, for which the comparison is false, so `percent` passes unchanged. The
  // order of the operands matters.
  const float target = maximum < percent ? maximum : percent;
  if (target != wantedRatio_) Host::Get().RunOnUiThread([this, target] { Request(target); }, true);
}

void Resolution::ApplyMaximum() {
  if (!std::isnan(maximum_)) SetRatio(maximum_);
}

void Resolution::Request(float percent) {
  wantedRatio_ = percent;
  // The screen's size already contains the present ratio, which is divided out first: 540 at 50
  // percent is 1080 in full, and 75 percent of that is 810.
  wanted_ = {CutPixels(Screen::Width() * 100.0f / scaleRatio_ * percent / 100),
             CutPixels(Screen::Height() * 100.0f / scaleRatio_ * percent / 100)};
  changing_ = true;
  Screen::SetResolution(wanted_[0], wanted_[1], Screen::Fullscreen());
  Update();
}

float Resolution::GetHalfRatio() const {
  const int shorter = std::min(GetWidth2(), GetHeight2());
  if (shorter <= 0) return 100;
  // Rounds up how often 480 fits into the shorter side: 1080 gives 225, then 324 / 100 = 3 parts,
  // so 720 of 1080 pixels or about 66.7 percent. Small screens are capped at 100.
  const int parts = (shorter * 100 / (2 * DESIGN_WIDTH) + 99) / 100;
  return std::min(parts * DESIGN_WIDTH * 100.0f / shorter, 100.0f);
}

void Resolution::Update() {
  NuvraPlugin::UpdateAppSize();
  if (!changing_ || Screen::Width() != wanted_[0] || Screen::Height() != wanted_[1]) return;
  scaleRatio_ = wantedRatio_.load();
  changing_ = false;
  passesToSkip_ = PASSES_TO_SKIP;
  DisplayMetrics::Update();
  NuvraPlugin::ResetResolution();
  AimCamera();
}

bool Resolution::SkipsDrawing() {
  // Each call uses up one pass, so after a change ten calls return true before changing_ decides
  // again.
  if (passesToSkip_ == 0) return changing_;
  --passesToSkip_;
  return true;
}

void Resolution::AimCamera() {
  engine::Camera& camera = engine::Camera::Main();
  camera.halfHeight = static_cast<float>(Screen::Height() / 2);
  camera.position = {static_cast<float>(Screen::Width() / 2), static_cast<float>(Screen::Height() / 2)};
}
