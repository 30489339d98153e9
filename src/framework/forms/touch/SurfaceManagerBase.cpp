/*
 * Runs an ordered list of touch surfaces: drawing walks it from back to front, input from front to
 * back. A pass in DoEvents opens all surfaces, merges their areas into one list sorted by
 * priority, offers the touch to them until one takes it, and then closes all surfaces. The current
 * surface, the mesh switches and the safe area are static, so all managers share them. The safe
 * area stays zero until UpdateAutoSafeArea has been called, and DrawSafeArea then draws its band
 * over the surfaces.
 */
#include "framework/forms/touch/SurfaceManagerBase.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <ranges>
#include <utility>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "engine/Screen.h"
#include "framework/app/input/Joystick.h"
#include "framework/app/screen/Resolution.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Profiler.h"

using engine::Screen;

Ref<SurfaceBase> SurfaceManagerBase::GetSurface(int index) const {
  const bool exists = index >= 0 && static_cast<std::size_t>(index) < surfaceList_.size();
  return exists ? surfaceList_[static_cast<std::size_t>(index)] : nullptr;
}

// The shift is added to whatever AdjustSurfaceLayout leaves behind, so an override has to set
// positions from scratch, or repeated calls would move the surfaces further each time. With a
// screen 1920 wide and a resolution 1280 wide, x is 960 - 640 = 320.
void SurfaceManagerBase::DoAdjustSurfaceLayout() {
  AdjustSurfaceLayout();
  if (Config::APPLI_TYPE != Config::APPLITYPE_STEAM) return;
  const int x = Screen::Width() / 2 - Resolution::GetWidth() / 2;
  const int y = Screen::Height() / 2 - Resolution::GetHeight() / 2;
  for (const Ref<SurfaceBase>& surface : surfaceList_) {
    surface->SetLocation(surface->GetRect().X + x, surface->GetRect().Y + y);
  }
}

std::array<int, 4> SurfaceManagerBase::GetBoundingRect() const {
  if (surfaceList_.empty()) return {};
  // Starting from the first surface and not from zeros keeps the origin out of the result:
  // surfaces from 100 to 300 and from 250 to 500 give left 100 and width 400.
  const Rect& first = surfaceList_.front()->GetRect();
  int left = first.X, top = first.Y, right = first.Right(), bottom = first.Bottom();
  for (const Ref<SurfaceBase>& surface : surfaceList_) {
    const Rect& rect = surface->GetRect();
    left = std::min(left, rect.X);
    top = std::min(top, rect.Y);
    right = std::max(right, rect.Right());
    bottom = std::max(bottom, rect.Bottom());
  }
  return {left, top, right - left, bottom - top};
}

bool SurfaceManagerBase::IsDrawAutoSafeArea() {
  // A square screen counts as portrait.
  const bool isPortrait = Screen::Height() >= Screen::Width();
  if (Config::SAFEAREA_TYPE_BOTTOM == Config::SAFEAREA_B_PORTRAIT) return isPortrait;
  if (Config::SAFEAREA_TYPE_BOTTOM == Config::SAFEAREA_B_LANDSCAPE) return !isPortrait;
  return Config::SAFEAREA_TYPE_BOTTOM != Config::SAFEAREA_B_NONE;
}

void SurfaceManagerBase::UpdateAutoSafeArea() {
  // Cleared first, so that no old size remains when the orientation has no band or the device
  // gives no answer.
  safeArea_ = {};
  if (IsDrawAutoSafeArea()) safeArea_ = NuvraPlugin::GetSafeArea().value_or(safeArea_);
}

int SurfaceManagerBase::GetAutoSafeArea(int side) {
  constexpr int pixelsAPoint = 3;
  // A side beyond the four wraps around. 34 points become 102 pixels.
  return safeArea_[static_cast<std::size_t>(side) % safeArea_.size()] * pixelsAPoint;
}

// Registration and drawing

void SurfaceManagerBase::ClearTouchComponent() {
  for (const Ref<SurfaceBase>& surface : surfaceList_) surface->ClearTouchComponent();
}

void SurfaceManagerBase::BeginTouchRegist(Graphics& g) {
  for (auto surface = surfaceList_.rbegin(); surface != surfaceList_.rend(); ++surface) {
    (*surface)->BeginTouchRegist(g);
  }
}

void SurfaceManagerBase::EndTouchRegist(Graphics& g) {
  for (auto surface = surfaceList_.rbegin(); surface != surfaceList_.rend(); ++surface) (*surface)->EndTouchRegist(g);
}

void SurfaceManagerBase::Draw(Graphics& g) {
  for (const Ref<SurfaceBase>& surface : surfaceList_) DrawSurface(g, *surface);
  g.ResetRender();  // what follows is placed by pixels of the whole screen
  DrawSafeArea(g);
}

void SurfaceManagerBase::DrawSurface(Graphics& g, SurfaceBase& surface) {
  const auto sample = Profiler::BeginSample(surface.GetTypeName());
  // Locals end in reverse order, also when OnDraw throws: first the batch, while the surface is
  // still the current one, then the pointer is cleared, then the sample closes.
  const Finally end([] { currentSurface_ = nullptr; });
  currentSurface_ = &surface;
  g.ResetRender();
  // Optional, so that the guard can be left out and yet, when present, lives until OnDraw has
  // returned.
  std::optional<GLRenderGuard> batch;
  if (autoGLRender_) batch.emplace(g, autoGLRenderClipEnable_);
  surface.OnDraw(g);
}

void SurfaceManagerBase::DrawSafeArea(Graphics& g) {
  const auto band = static_cast<float>(GetAutoSafeArea(NuvraPlugin::SAFEAREA_BOTTOM));
  // The orientation is asked again because the screen may have turned since the size was stored.
  // The resource is checked before its images are touched.
  if (band <= 0 || !IsDrawAutoSafeArea() || !Nuvralib::resource) return;
  const Ref<Image>& image = Nuvralib::img()[Nuvralib::SAFEAREA_BG];
  g.DrawScaledImage(image, 0, static_cast<float>(Screen::Height()) - band, static_cast<float>(Screen::Width()), band, 0,
                    0, image->GetDesignWidth(), image->GetDesignHeight());
}

void SurfaceManagerBase::DrawComponents(Graphics& g) {
  constexpr int fill = Graphics::AQUA, frame = Graphics::RED, opacity = 32;
  for (const Ref<SurfaceBase>& surface : surfaceList_) {
    // The ratio is in percent: at 200, an area 15 units wide becomes 30 pixels.
    const float scale = surface->GetScaleRatio() / 100;
    const auto toPixels = [scale](int units) { return std::trunc(static_cast<float>(units) * scale); };
    for (const Ref<TouchComponent>& component : surface->GetComponents() | std::views::reverse) {
      const float x = static_cast<float>(surface->GetRect().X) + toPixels(component->x);
      const float y = static_cast<float>(surface->GetRect().Y) + toPixels(component->y);
      const float width = toPixels(component->width), height = toPixels(component->height);
      {
        // The inner scope ends the translucent mode before the outline is drawn.
        const RenderModeGuard translucent(g, Graphics::OP_ADD, opacity, 255 - opacity);
        g.FillRect(x, y, width, height, fill);
      }
      g.DrawRect(x, y, width - 1, height - 1, frame);
    }
  }
}

// Takes effect with the next surface drawn. The clip setting is read only while the meshes are on.
void SurfaceManagerBase::SetAutoGLRender(bool use, bool clipEnable) {
  autoGLRender_ = use;
  autoGLRenderClipEnable_ = clipEnable;
}

// Touches and keys

std::vector<Ref<TouchComponent>> SurfaceManagerBase::GatherComponents() const {
  std::vector<Ref<TouchComponent>> components;
  for (const Ref<SurfaceBase>& surface : surfaceList_) {
    std::ranges::copy(surface->GetComponents(), std::back_inserter(components));
  }
  // The sort is stable, so areas of equal priority keep the order of surfaces and, within one, of
  // its own list. A back surface with a1 (priority 1) and a2 (priority 2) and a front one with b1
  // (priority 1) give a1, b1, a2. DoEvents reads this from the end: a2, b1, a1. Priority thus
  // outranks the order of the surfaces.
  std::ranges::stable_sort(components, {}, [](const auto& component) { return component->GetPriority(); });
  return components;
}

void SurfaceManagerBase::DoEvents() {
  // A copy, so that each surface that gets DoBegin also gets DoEnd and stays alive until then,
  // even if a handler changes the list.
  const Surfaces surfaces = surfaceList_;
  for (const Ref<SurfaceBase>& surface : surfaces) surface->DoBegin();
  // Has to follow DoBegin, which empties the buffer that this fills, and to precede the offers, so
  // that the waiting down is queued ahead of what they add.
  for (const Ref<SurfaceBase>& surface : surfaces) surface->ProcessTouchDown();
  const std::vector<Ref<TouchComponent>> components = GatherComponents();
  for (auto component = components.rbegin(); component != components.rend(); ++component) {
    // The pad button is asked only when the surface hasn't taken the touch for this area. Leaving
    // the loop skips the remaining areas, but not DoEnd.
    if ((*component)->surface_->DoEvent(*component) || PressPadButton(**component)) break;
  }
  for (auto surface = surfaces.rbegin(); surface != surfaces.rend(); ++surface) (*surface)->DoEnd();
}

// An area without a button or without a delegate is passed over before the joystick is asked.
bool SurfaceManagerBase::PressPadButton(TouchComponent& component) {
  const int button = component.option.button.button;
  if (button == -1 || !component.option.onTouchEvent) return false;
  if (!Joystick::CheckKeyPulse(static_cast<Joystick::Buttons>(button))) return false;
  // Once only, however often it is asked before the next drawing.
  const TouchOption::OnTouchEventDelegate method = std::exchange(component.option.onTouchEvent, nullptr);
  // The event carries a copy of the area made after the delegate was taken out, so the handler
  // finds onTouchEvent empty in it.
  method({TouchEvent::TYPE_CLICK, New<TouchComponent>(component)});
  return true;
}

bool SurfaceManagerBase::CheckTouchRightComponent(int x, int y) const {
  const std::vector<Ref<TouchComponent>> components = GatherComponents();
  return std::ranges::any_of(components, [&](const Ref<TouchComponent>& component) {
    return (component->option.flag & TouchOption::FLAG_RIGHT_CLICK) &&
           component->surface_->CheckTouchComponent(*component, static_cast<float>(x), static_cast<float>(y));
  });
}

void SurfaceManagerBase::OnKeyDown(int key) {
  // No surface can hold a key back from those behind it. Unlike DoEvents, this walks the list
  // itself, so a surface must not add or remove surfaces while it handles the key.
  for (auto surface = surfaceList_.rbegin(); surface != surfaceList_.rend(); ++surface) (*surface)->OnKeyDown(key);
}

void SurfaceManagerBase::OnKeyDown(int keyCode, const KeyEvent& event) {
  for (const Ref<SurfaceBase>& surface : surfaceList_ | std::views::reverse) surface->OnKeyDown(keyCode, event);
}

void SurfaceManagerBase::OnKeyUp(int keyCode, const KeyEvent& event) {
  for (const Ref<SurfaceBase>& surface : surfaceList_ | std::views::reverse) surface->OnKeyUp(keyCode, event);
}

void SurfaceManagerBase::OnReceiveTouchEvent(const MotionEvent& event) {
  for (auto surface = surfaceList_.rbegin(); surface != surfaceList_.rend(); ++surface) {
    (*surface)->OnReceiveTouchEvent(event);
  }
}
