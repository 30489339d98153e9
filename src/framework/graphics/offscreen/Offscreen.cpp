/*
 * Creates, sizes and disposes of targets on the UI thread. In each frame the camera first calls
 * ApplyLayout, which asks the layout callback for a size and replaces the texture when it no
 * longer fits, and then DrawPicture. Both go through Run, which counts the callbacks in progress,
 * so that a Dispose from inside one sets a flag and the release waits for the last to return. A
 * new texture or another layout size goes through BeginAnew, which makes both parts draw again.
 */
#include "framework/graphics/offscreen/Offscreen.h"

#include <algorithm>
#include <cmath>

#include "base/Exceptions.h"
#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Log.h"

// Creation, size and disposal of targets.

namespace {

constexpr int FIRST_ORDER = -100;  // before the screen
constexpr int MIN_SIZE = 32;
constexpr int MAX_DISPLAY_DENSITY = 4;  // that of the packaged pictures

/// In the order in which they were made.
std::vector<Offscreen*>& Targets() {
  static std::vector<Offscreen*> targets;
  return targets;
}

/// A power of two, rounded down to whole units: source rectangles are scaled by the ratio of pixels to units.
int Side(int units, int density) {
  const int pixels = std::max(Image::GetPowerOf2Value(units * density), MIN_SIZE);
  // With density 3, 1024 pixels become 1023, which is exactly 341 units.
  return pixels / density * density;
}

/// The largest usual size of a texture here.
int MaxResolution() {
  for (const int size : {8192, 4096, 2048}) {
    if (size <= engine::MaxTextureSize()) return size;
  }
  return 1024;
}

}  // namespace

Offscreen::Offscreen(int order, int density)
    : camera_(order + FIRST_ORDER), density_(std::max(density, DISPLAY_DENSITY)), useDensity_(std::max(density, 1)) {
  camera_.onPreRender = [this] {
    // While forms change the frame is skipped and the old picture stays, unless Render() asked for
    // it.
    if (onDemand_ || !isFormChanging_) Run(&Offscreen::ApplyLayout);
  };
  camera_.onPostRender = [this] {
    if (onDemand_ || !isFormChanging_) Run(&Offscreen::DrawPicture);
  };
}

Offscreen::~Offscreen() { std::erase(Targets(), this); }

Ref<Offscreen> Offscreen::CreateOffscreen(RenderMethod dynamicRender, RenderMethod staticRender, GetLayoutMethod layout,
                                          int order, int density) {
  if (!layout) throw ArgumentNullException("layout");
  // The deleter runs on the UI thread, whichever thread drops the last reference.
  const auto end = [](Offscreen* target) { Host::Get().RunOnUiThread([target] { delete target; }, false); };
  return Host::Get().AskOnUiThread([=] {
    const Ref<Offscreen> target(std::shared_ptr<Offscreen>(new Offscreen(order, density), end));
    Targets().push_back(target.get());
    target->dynamicRender_ = dynamicRender;
    target->staticRender_ = staticRender;
    target->getLayout_ = layout;
    // Gives the target its image and the camera its texture before the contexts are made for it.
    target->ApplyLayout();
    target->graDynamics_ = std::make_unique<Graphics>(*target, true);
    target->graStatics_ = std::make_unique<Graphics>(*target, false);
    return target;
  });
}

void Offscreen::DisposeAll() {
  // A copy, because Release takes each target out of the list while this loop runs. The newest
  // goes first.
  const std::vector<Offscreen*> targets = Targets();
  for (auto target = targets.rbegin(); target != targets.rend(); ++target) (*target)->Dispose();
}

void Offscreen::Dispose() {
  const auto dispose = [this] {
    dispose_ = true;
    // Inside a callback the contexts and functions are still in use, so Run releases them when the
    // count is back at 0.
    if (callbacks_ == 0) Release();
  };
  Host::Get().RunOnUiThread(dispose, true);
}

void Offscreen::Release() {
  std::erase(Targets(), this);
  camera_.enabled = false;
  camera_.target = nullptr;
  if (image_) image_->Dispose();
  image_ = nullptr;
  graDynamics_ = nullptr;
  graStatics_ = nullptr;
  dynamicRender_ = staticRender_ = nullptr;
  getLayout_ = nullptr;
  isEmpty_ = true;
}

void Offscreen::Run(void (Offscreen::*work)()) {
  // Keeps the target alive if its callback drops the last reference. It is null for a target that
  // no shared pointer owns, which its creator keeps alive instead.
  const std::shared_ptr<Offscreen> self = weak_from_this().lock();
  ++callbacks_;
  try {
    (this->*work)();
  } catch (const std::exception& failure) {
    Log::Info(failure);
  }
  if (--callbacks_ == 0 && dispose_) Release();
}

// Size

void Offscreen::ApplyLayout() {
  const Layout layout = getLayout_();
  // The layout callback may have disposed of this target, and then there is no image to size.
  if (dispose_) return;
  const bool followsDisplay = density_ == DISPLAY_DENSITY;
  const int density =
      AdjustDensity(layout.width, layout.height, followsDisplay ? DisplayDensity(layout.zoom) : density_);
  // A new density forces a new image even when the sides stay equal, since the same pixels then
  // stand for another number of units.
  const bool changed = std::exchange(useDensity_, density) != density;
  // The display's scale is seldom a whole number.
  const Image::Filter filter = followsDisplay && density > 1 ? Image::Filter::Bilinear : layout.filter;
  ResizeNow(Side(layout.width, density), Side(layout.height, density), layout.format, filter, changed);
  // The image is measured in units from here on: 1023 pixels at density 3 count as 341.
  if (density > 1) image_->SetStandardResolution(GetWidth() / density, GetHeight() / density);

  // Another layout often fits the same texture, but the old picture doesn't fit the layout.
  const bool fits = layout.width == layoutWidth_ && layout.height == layoutHeight_;
  if (!fits) BeginAnew();
  layoutWidth_ = layout.width;
  layoutHeight_ = layout.height;
}

void Offscreen::BeginAnew() {
  isEmpty_ = clear_ = true;
  staticRendered_ = false;
}

int Offscreen::DisplayDensity(int zoom) {
  // The 0.01 keeps a scale just above a whole number from costing a whole step: 2.005 gives 2, but
  // 1.5 gives 2 as well and 2.25 gives 3.
  const float shown = Host::Get().ScaleRatio() / 100 * static_cast<float>(zoom) / 100;
  return std::clamp(ToInt(std::ceil(shown - 0.01f)), 1, MAX_DISPLAY_DENSITY);
}

int Offscreen::AdjustDensity(int width, int height, int density) {
  const int limit = MaxResolution();
  // At a limit of 8192, a width of 3000 with density 4 needs 12000 pixels, then 9000, and fits
  // with 6000 at density 2. Density 1 is the floor, even for a side beyond the limit.
  int adjusted = density;
  while (adjusted > 1 && std::max(width, height) * adjusted > limit) --adjusted;

  static bool warned = false;
  // The flag is set last in the condition, so that only a real reduction in debug mode uses up the
  // single warning.
  if (adjusted != density && Config::DEBUG && !std::exchange(warned, true)) {
    Log::Println("オフスクリーンの解像度が最大サイズを超えたため、density が " + std::to_string(density) + " から " +
                 std::to_string(adjusted) + " へ低下しました。");
  }
  return adjusted;
}

bool Offscreen::Resize(int width, int height, Image::Format format, Image::Filter filter, bool force) {
  return Host::Get().AskOnUiThread(
      [=, this] { return ResizeNow(Side(width, 1), Side(height, 1), format, filter, force); });
}

bool Offscreen::ResizeNow(int width, int height, Image::Format format, Image::Filter filter, bool force) {
  if (dispose_) return false;
  // Must come before the comparison, or Default would be compared with the format that the texture
  // really has.
  if (format == Image::Format::Default) format = Image::Format::ARGB32;
  const bool same =
      image_ && width == GetWidth() && height == GetHeight() && camera_.target->GetFormat() == Image::ToEngine(format);
  const bool renew = force || !same;
  if (renew) {
    if (image_) image_->Dispose();
    Aim(std::make_shared<engine::RenderTexture>(width, height, Image::ToEngine(format)));
    image_ = New<Image>(camera_.target);
    image_->SetName("Offscreen");
    BeginAnew();
  }
  // Filter and alpha type can change without a new texture, so they are set on a kept image too.
  image_->SetFilterMode(filter);
  image_->SetAlphaType(Image::IsAlphaFormat(format) ? Image::ALPHATYPE_ALPHATEST : Image::ALPHATYPE_OPAQUE);
  return renew;
}

void Offscreen::Aim(std::shared_ptr<engine::RenderTexture> target) {
  // Makes one camera unit one pixel, with the origin in a corner: a target of 512 by 256 gets the
  // centre 256, 128 and a half height of 128.
  camera_.halfHeight = static_cast<float>(target->Height()) / 2;
  camera_.position = {static_cast<float>(target->Width()) / 2, camera_.halfHeight};
  camera_.target = std::move(target);
}

// Blur

void Offscreen::SetBlur(bool on) {
  if (on == blur_) return;
  blur_ = on;
  if (on && !blurEffect_) {
    blurEffect_ = std::make_shared<engine::Blur>();
    camera_.effects.push_back(blurEffect_);
  }
  // The effect exists here even when switching off, because blur starts off and the first change
  // therefore creates it. Later changes only toggle it.
  blurEffect_->enabled = on;
  blurFrame_ = 0;
  // Texts lie over the picture and would stay sharp.
  if (on && image_) image_->Tasks().Clear();
}
