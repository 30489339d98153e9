/*
 * Carries a component through its life: a holder adds it, frames draw and update it, surfaces ask
 * it about touches, and Dispose takes it out of the tree. The first visible draw starts an update
 * of its own, and unforced updates do nothing beyond the pre-update hooks until then. Drawing and
 * updating change shared state, such as the current component and the canvas's keypad, and put it
 * back on leaving. Refresh just sets flags, which DynamicRender uses up when it makes the next
 * picture.
 */
#include "framework/forms/UIComponent.h"

#include <algorithm>
#include <utility>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/forms/touch/SurfaceManagerBase.h"
#include "framework/graphics/GraphicsGuards.h"

namespace {

constexpr int OPAQUE = 255, DEFAULT_BLUR_COUNT = 2;

/// Calls the delegate when there is one.
template <class... Arguments>
void Call(const std::function<void(Arguments...)>& delegate, std::type_identity_t<Arguments>... arguments) {
  if (delegate) delegate(arguments...);
}

}  // namespace

UIComponent::UIComponent(std::string name) : name_(std::move(name)) {}

UIComponent::~UIComponent() {
  // A child that is kept outlives its parent.
  for (const Ref<UIComponent>& child : components_) {
    // A child that was added to another holder since then has a new parent, and its links must
    // stay.
    if (child->parent_ != this) continue;
    child->parent_ = nullptr;
    child->SetForm(nullptr);
  }
}

// Place

void UIComponent::SetPosition(float x, float y, float width, float height) {
  SetPosition(PointF(x, y));
  SetSize(SizeF(width, height));
}

void UIComponent::SetPosition(const PointF& position) {
  position_ = position;
  PositionChanged();
}

void UIComponent::SetSize(const SizeF& size) {
  size_ = size;
  SizeChanged();
}

void UIComponent::SetVisible(bool visible) {
  visible_ = visible;
  VisibleChanged();
}

// Drawing

bool UIComponent::IsEnabledForDraw() const {
  // A floating component goes by its own switch. A child takes its parent's, which during the
  // parent's draw already holds the computed value, so a disabled state passes down the tree. A
  // root must also belong to the top form.
  if (DisplayMode == DisplayModes::Float) return Enable;
  if (parent_) return parent_->Enable;
  return Enable && FormManagerBase::FindTopForm().get() == form_;
}

void UIComponent::Draw(Graphics& g) {
  // Enable is overwritten below for the length of this draw, so its own value is kept here and put
  // back at the end. A change that a hook makes to Enable while drawing is lost with it.
  const Finally restore([this, current = std::exchange(current_, this), enable = Enable] {
    current_ = current;
    Enable = enable;
  });
  const StateGuard state(g);
  g.PushFont(Font());
  if (!Origin) g.PushOrigin(0, 0);
  SurfaceBase* const surface = SurfaceManagerBase::GetCurrentSurface();
  OnPreDraw(g, surface);
  Call(PreDraw, *this, g, surface);
  Enable = IsEnabledForDraw();
  // The two weights add up to 255: an Alpha of 100 gives 100 and 155.
  if (Alpha != OPAQUE) g.PushRenderMode(Graphics::OP_ADD, Alpha, OPAQUE - Alpha);
  Draw(g, position_.X, position_.Y, size_.Width, size_.Height);
}

void UIComponent::Draw(Graphics& g, float x, float y, float width, float height) {
  if (!visible_) return;
  // Each visible draw sets the place again, so the change hooks run even when nothing has moved.
  SetPosition(x, y, width, height);
  // Counted before the update, which would otherwise stop at its own test for drawCall_ > 0. The
  // picture is rendered after it, from updated state and in time for this first draw.
  if (++drawCall_ == 1) {
    Update();
    if (offscreen_.Object()) offscreen_.Object()->Render();
  }
  // A fully transparent component has been counted and updated by now; what is skipped is its
  // drawing and that of its children.
  if (Alpha < 1) return;
  DrawContent(g, x, y, width, height);
  // Walks a copy, so that a child's hooks may add or remove components meanwhile.
  for (const Ref<UIComponent>& child : ComponentList(components_)) {
    if (child->DisplayMode == DisplayModes::Form) child->Draw(g);
  }
}

void UIComponent::DrawContent(Graphics& g, float x, float y, float width, float height) {
  SurfaceBase* const surface = SurfaceManagerBase::GetCurrentSurface();
  // Off-screen pictures register whatever the switch says, so there it is left alone.
  const bool suspends = !Enable && surface && g.IsGUI() && surface->IsRegistTouch();
  const Finally restore([=] {
    if (suspends) surface->SetTouchRegistEnable(true);
  });
  // Areas drawn by a disabled component aren't to be registered. The call that found registration
  // on is the one to turn it on again, so a disabled component drawn within this OnDraw doesn't
  // end the suspension early.
  if (suspends) surface->SetTouchRegistEnable(false);
  OnDraw(g, x, y, width, height);
}

// Update

void UIComponent::Update(bool force) {
  // Keys are decided and the pre-update hooks run even for a component that is disabled or hidden.
  // A hook may thus enable it in time for the test below.
  if (KeyInputMode == KeyInputModes::Modal) keypad_.DecideKeyState();
  OnPreUpdate();
  Call(PreUpdate, *this);
  if (!force && !(Enable && visible_ && drawCall_ > 0)) return;

  Canvas& canvas = Canvas::GetInstance();
  {
    // OnUpdate reads its keys from the canvas: a modal component finds its own keypad there, any
    // other the current one. The scope ends before the children are updated, so they don't get
    // this component's keypad.
    Keypad& focus = GetKeypad() ? *GetKeypad() : canvas.CurrentKeypad();
    Keypad* const keypad = canvas.SetCurrentKeypad(&focus);
    const Finally restore([&, current = std::exchange(current_, this)] {
      current_ = current;
      canvas.SetCurrentKeypad(keypad);
    });
    OnUpdate();
  }
  for (const Ref<UIComponent>& child : ComponentList(components_)) {
    if (child->DisplayMode != DisplayModes::Float) child->Update();
  }
}

// Touches

TouchValue UIComponent::DoGetTouchValue(int type, int index) {
  // A disabled component still answers while it is the one that draws or updates, as current_ then
  // points to it.
  return AnswersTouches() ? GetTouchValue(type, index) : std::nullopt;
}

bool UIComponent::DoSetTouchValue(int type, int value) { return AnswersTouches() && SetTouchValue(type, value); }

// Off-screen picture

void UIComponent::Refresh(bool dynamicOnly) {
  if (RefreshLock) return;
  refresh_ = true;
  // A request for the dynamic part doesn't cancel a full one that is still waiting.
  refreshAll_ |= !dynamicOnly;
}

// A disposed picture counts as none, so the blur setters skip it and the getters give their
// defaults.
Offscreen* UIComponent::LiveOffscreen() const {
  Offscreen* const offscreen = offscreen_.Object().get();
  return offscreen && !offscreen->IsDisposed() ? offscreen : nullptr;
}

void UIComponent::SetBlur(bool on) {
  if (!LiveOffscreen()) return;
  // The blurred picture is replaced even while another form is on top.
  if (Blur() && !on) forceRender_ = true;
  LiveOffscreen()->SetBlur(on);
}

bool UIComponent::Blur() const { return LiveOffscreen() && LiveOffscreen()->Blur(); }

void UIComponent::SetBlurCount(int count) {
  if (LiveOffscreen()) LiveOffscreen()->SetBlurCount(count);
}

int UIComponent::BlurCount() const { return LiveOffscreen() ? LiveOffscreen()->BlurCount() : DEFAULT_BLUR_COUNT; }

Offscreen::Layout UIComponent::OffscreenLayout() {
  Offscreen::Layout layout{ToInt(size_.Width), ToInt(size_.Height), Image::Format::ARGB32, Image::Filter::Point};
  OnOffscreenLayout(layout);
  return layout;
}

bool UIComponent::StaticRender(Graphics& g, Offscreen& offscreen) {
  OnStaticRender(g, offscreen);
  return true;
}

bool UIComponent::DynamicRender(Graphics& g, Offscreen& offscreen) {
  OnPreDynamicRender(g, offscreen);
  const bool isOnTop = FormManagerBase::FindTopForm().get() == form_;
  const bool isDue = refresh_ || offscreen.IsEmpty() || isOnTop;
  const bool isWanted = form_ && drawCall_ > 0 && RenderEnable && isDue;
  // The forced flag is used up by this call and outweighs the other conditions, even a missing
  // form. Returning false leaves the refresh flags set for a later call.
  if (!std::exchange(forceRender_, false) && !isWanted) return false;

  g.GLClear(true, true, true, BackColor);
  if (refreshAll_) offscreen.RenderStatics();
  OnDynamicRender(g, offscreen);
  refresh_ = refreshAll_ = false;
  return true;
}

// Holders

Ref<UIComponent> UIComponent::AddComponent(const Ref<UIComponent>& component, DisplayModes mode, int layer) {
  // A floating component becomes a child of the form. While there is no form yet, it stays here
  // like the others.
  if (mode == DisplayModes::Float && form_) return form_->AddComponent(component, mode, layer);

  component->DisplayMode = mode;
  component->Layer = layer;
  components_.push_back(component);
  component->parent_ = this;
  component->SetForm(form_);
  // Comes last, so that OnAddComponent finds the parent, form and layer already set.
  component->InvokeAddComponent(*this);
  return component;
}

void UIComponent::SetForm(FormBase* form) {
  form_ = form;
  for (const Ref<UIComponent>& child : components_) child->SetForm(form);
}

void UIComponent::InvokeAddComponent(IComponentContainer& holder) {
  ++containers_;
  OnAddComponent(holder);
  offscreen_.ResetOffscreen();
}

void UIComponent::InvokeRemoveComponent() {
  // Leaving the holder may drop the last reference from outside; this one keeps the object alive
  // to the end of the method.
  const std::shared_ptr<UIComponent> self = shared_from_this();
  --containers_;
  OnRemoveComponent();
  if (containers_ <= 0) Dispose();
  offscreen_.ResetOffscreen();
}

void UIComponent::Dispose() {
  const std::shared_ptr<UIComponent> self = shared_from_this();
  if (parent_) std::erase(parent_->components_, self);
  if (form_) std::erase(form_->components_, self);
  parent_ = nullptr;
  // What is kept is just detached: its children stay, OnDispose doesn't run and it isn't marked as
  // disposed, so it can be added again.
  if (keep_) return SetForm(nullptr);
  form_ = nullptr;
  // Each child erases itself from components_ as it is disposed, hence the copy. The last one
  // added goes first.
  const ComponentList children = components_;
  for (auto child = children.rbegin(); child != children.rend(); ++child) (*child)->Dispose();
  OnDispose();
  isDispose_ = true;
}

void UIComponent::SetKeep(bool keep) {
  // Needs a component owned by a shared pointer, so it can't be called from a constructor. The
  // static list holds each component once and keeps it alive without a holder.
  const Ref<UIComponent> self = shared_from_this();
  if (keep && std::ranges::count(keepComponents_, self) == 0) keepComponents_.push_back(self);
  keep_ = keep;
}

void UIComponent::RemoveKeepComponents() {
  // Emptied first, so that hooks run by Dispose can keep components anew without disturbing this
  // loop.
  const std::vector<Ref<UIComponent>> kept = std::exchange(keepComponents_, {});
  for (auto component = kept.rbegin(); component != kept.rend(); ++component) {
    (*component)->keep_ = false;
    // Works as a full disposal because keep_ was cleared just before; otherwise Dispose would
    // merely detach it.
    if (!(*component)->isDispose_) (*component)->Dispose();
  }
}
