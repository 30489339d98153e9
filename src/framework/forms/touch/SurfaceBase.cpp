/*
 * Converts between screen pixels and a surface's own units, scales its drawing, and keeps the list
 * of areas that can be touched. OnDraw lends the Graphics to the surface for one Draw, and lengths
 * asked for meanwhile follow the scale in use. While registration is on, what draws adds its
 * areas, and lookups by id and value search them in the order of registration. The touch queries
 * read the point lists that the touch pass renews, plus an area touched by the program.
 */
#include "framework/forms/touch/SurfaceBase.h"

#include <algorithm>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "engine/input/Input.h"
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormBase.h"
#include "framework/forms/UIComponent.h"
#include "framework/graphics/Graphics.h"
#include "framework/platform/NuvraPlugin.h"

// Place

Point SurfaceBase::ToLocal(float x, float y) const {
  // With rect_.X at 20 and a ratio of 200, screen x 120 becomes (120 - 20) / 2 = 50, and
  // LocalTouchToScreen brings 50 back to 120.
  const double scale = static_cast<double>(scaleRatio_) / 100;
  return {ToInt((static_cast<double>(x) - rect_.X) / scale), ToInt((static_cast<double>(y) - rect_.Y) / scale)};
}

std::array<int, 2> SurfaceBase::LocalTouchToScreen(int x, int y) const {
  const double scale = static_cast<double>(scaleRatio_) / 100;
  return {ToInt(x * scale + rect_.X), ToInt(y * scale + rect_.Y)};
}

int SurfaceBase::GameLength(int pixels) const {
  const int length = ToInt(static_cast<float>(pixels) * 100 / scaleRatio_ + 0.01f);
  // Outside of OnDraw graphics_ is null and the plain length counts. With 800 pixels, a ratio of
  // 200 and a drawing scale of 100, 400 units become 40000 / 50 = 800.
  if (!graphics_ || graphics_->GetScale() == scaleRatio_) return length;
  // Inside of a window the drawing has a scale of its own.
  return ToInt(static_cast<float>(length * 100) / (graphics_->GetScale() * 100 / scaleRatio_));
}

int SurfaceBase::GetGameWidth() const { return GameLength(rect_.Width); }
int SurfaceBase::GetGameHeight() const { return GameLength(rect_.Height); }

bool SurfaceBase::CheckTouchComponent(const TouchComponent& component, float x, float y) const {
  return IsHit(component, ToLocal(x, y));
}

bool SurfaceBase::CheckHitPointRect(int x, int y, int left, int top, int width, int height) {
  return left <= x && x < left + width && top <= y && y < top + height;
}

Point SurfaceBase::GetMouseCursor() const {
  const Point cursor = IApplication::GetCurrentApp().GetMouseCursor();
  if (cursor.IsEmpty()) return cursor;
  const auto toUnits = [this](int pixels) { return ToInt(static_cast<float>(pixels * 100) / scaleRatio_); };
  return {toUnits(cursor.X - rect_.X), toUnits(cursor.Y - rect_.Y), cursor.H};
}

Point SurfaceBase::GetMouseCursor(int viewX, int viewY, int cursorX, int cursorY, int cameraX, int cameraY,
                                  int zoom) const {
  if (engine::Input::MouseButton(0)) return Point::Null;
  const Point mouse = GetMouseCursor();
  if (mouse.IsEmpty()) return {cursorX, cursorY};
  // Zoom 200 halves the way from the view's corner: mouse 150, viewX 50 and cameraX 10 give 10 +
  // 100 * 100 / 200 = 60.
  return {cameraX + Div((mouse.X - viewX) * 100, zoom), cameraY + Div((mouse.Y - viewY) * 100, zoom)};
}

// Screens without a frame

bool SurfaceBase::IsBezelless() const {
  if (!NuvraPlugin::IsBezelless()) return false;
  const Canvas& canvas = Canvas::GetInstance();
  // On an upright canvas only a surface that reaches the bottom edge counts.
  return canvas.GetWidth() >= canvas.GetHeight() || rect_.Bottom() >= canvas.GetHeight();
}

Alignment SurfaceBase::GetSensorHousing() const {
  return IsBezelless() ? NuvraPlugin::GetSensorHousing() : Alignment::None;
}

Padding SurfaceBase::GetBezellessSafeArea() const {
  constexpr int corner = 14, designScale = 300;
  const auto area = NuvraPlugin::GetSafeArea();
  if (!area || !IsBezelless()) return {};
  const auto toUnits = [this](int pixels) {
    // An inset smaller than the corner gives 0, not a negative padding. A left inset of 44 at
    // ratio 150 gives (44 - 14) * 300 / 150 = 60.
    return ToInt(static_cast<float>(std::max(pixels, 0) * designScale) / scaleRatio_);
  };
  Padding padding;
  const Alignment camera = NuvraPlugin::GetSensorHousing();
  if (camera == Alignment::Left) padding.Left = toUnits((*area)[NuvraPlugin::SAFEAREA_LEFT] - corner);
  if (camera == Alignment::Right) padding.Right = toUnits((*area)[NuvraPlugin::SAFEAREA_RIGHT] - corner);
  if (NuvraPlugin::GetWidth() > NuvraPlugin::GetHeight())
    padding.Bottom = toUnits((*area)[NuvraPlugin::SAFEAREA_BOTTOM]);
  return padding;
}

// Drawing

void SurfaceBase::OnDraw(Graphics& g) {
  // Runs however Draw ends, so graphics_ doesn't outlive the drawing and a window left open
  // doesn't reach the next one.
  const Finally end([this] {
    graphics_ = nullptr;
    windows_.clear();
  });
  graphics_ = &g;
  windows_.clear();
  Draw(g);
}

void SurfaceBase::BeginWindow(Graphics& g, int viewWidth, int viewHeight) {
  // The tighter side decides, and nothing is enlarged: 400 by 300 units for a view of 800 by 400
  // give 50 and 75, so 50 is taken.
  const int ratio = std::min({100, Div(GetGameWidth() * 100, viewWidth), Div(GetGameHeight() * 100, viewHeight)});
  // At 100 nothing is scaled or kept, so without an outer window EndWindow has nothing to undo.
  if (ratio == 100) return;
  windows_.push_back({&g, g.GetScale()});
  g.Scale(scaleRatio_ * static_cast<float>(ratio) / 100);
}

void SurfaceBase::BeginWindow(Graphics& g) {
  const auto [width, height] = IApplication::GetCurrentApp().GetViewport();
  BeginWindow(g, width, height);
}

void SurfaceBase::EndWindow() {
  if (windows_.empty()) return;
  windows_.back().graphics->Scale(windows_.back().scale);
  windows_.pop_back();
}

// Registration

void SurfaceBase::BeginTouchRegist(Graphics& /*g*/) { registTouch_ = true; }
void SurfaceBase::EndTouchRegist(Graphics& /*g*/) { registTouch_ = false; }

bool SurfaceBase::IsRegistTouch() const {
  const Graphics* const context = Graphics::GetCurrent();
  return registTouch_ || (context && !context->IsGUI());
}

Ref<TouchComponent> SurfaceBase::AddTouchComponent(int id, int x, int y, int width, int height, int value,
                                                   TouchOption option) {
  const auto component = New<TouchComponent>();
  component->surface_ = this;
  component->id = id;
  component->x = x;
  component->y = y;
  component->width = width;
  component->height = height;
  component->value = value;
  component->option = std::move(option);
  if (UIComponent* const drawnBy = UIComponent::GetCurrent()) component->component = drawnBy->shared_from_this();
  // A background that can't be placed is handed back without entering components_.
  if (id == scrollBackgroundId_ && !PlaceScrollBackground(*component)) return component;
  const Graphics* const g = Graphics::GetCurrent();
  // Only x and width follow a stretched drawing: at scale 0.5 and offset 10, x 40 becomes 30 and
  // width 100 becomes 50.
  if (const auto stretched = g ? g->GetStretchArea() : std::nullopt) {
    component->x = ToInt(stretched->scale * static_cast<float>(component->x) + static_cast<float>(stretched->x));
    component->width = ToInt(stretched->scale * static_cast<float>(component->width));
  }
  return AddTouchComponent(component);
}

Ref<TouchComponent> SurfaceBase::AddTouchComponent(const Ref<TouchComponent>& component) {
  if (!IsRegistTouch()) return nullptr;
  // The caller can't see a refusal by CanRegistComponent: the area comes back as usual but is
  // missing from the list.
  if (CanRegistComponent()) components_.push_back(component);
  return component;
}

Ref<TouchComponent> SurfaceBase::GetComponent(int id, int value) const {
  const auto found = std::ranges::find_if(components_, [&](const auto& c) { return c->id == id && c->value == value; });
  return found == components_.end() ? nullptr : *found;
}

Ref<TouchComponent> SurfaceBase::GetComponentId(int id) const {
  const auto found = std::ranges::find_if(components_, [&](const auto& c) { return c->id == id; });
  return found == components_.end() ? nullptr : *found;
}

bool SurfaceBase::ExistTouchComponent(const TouchComponent& component) const {
  return GetComponent(component.id, component.value) != nullptr;
}

// State of the touches

bool SurfaceBase::CheckTouch(int id, int value) const {
  const std::int64_t key = TouchComponent::GetKey(id, value);
  // An area touched by the program counts as pressed even while the list doesn't have it.
  return (touchDownComponent_ && touchDownComponent_->GetKey() == key) || lastTouchList_.Has(key);
}

bool SurfaceBase::CheckTouch(int id) const {
  return (touchDownComponent_ && touchDownComponent_->id == id) || CheckTouchId(lastTouchList_, id);
}

bool SurfaceBase::CheckFirstTouch(int id, int value) const {
  const std::int64_t key = TouchComponent::GetKey(id, value);
  return (touchDownComponent_ && touchDownComponent_->GetKey() == key) || startTouchList_.Has(key);
}

bool SurfaceBase::CheckFirstTouch(int id) const {
  return (touchDownComponent_ && touchDownComponent_->id == id) || CheckTouchId(startTouchList_, id);
}

bool SurfaceBase::IsMultiTouchEnable() { return engine::Input::MultiTouch(); }

int SurfaceBase::SearchTouchId(const TouchPoints& points, int id) {
  return points.IndexOfId(id, UIComponent::GetCurrent());
}

// The form is held weakly, so a hook doesn't keep it alive. A second hook of the same form is
// added, not replaced: FindHook prefers the newest, and UnregistTouchEventHook removes them all.
void SurfaceBase::RegistTouchEventHook(const FormBase& form, OnTouchEventDelegate method) {
  touchEventHooks_.push_back({form.weak_from_this(), std::move(method)});
}

void SurfaceBase::UnregistTouchEventHook(const FormBase& form) {
  std::erase_if(touchEventHooks_, [&](const Hook& hook) { return hook.form.lock().get() == &form; });
}
