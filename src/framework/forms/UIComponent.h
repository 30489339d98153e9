#pragma once

#include <any>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "framework/app/input/Keypad.h"
#include "framework/forms/IComponentContainer.h"
#include "framework/forms/touch/TouchValue.h"
#include "framework/graphics/offscreen/UIOffscreen.h"
#include "framework/runtime/geometry/PointF.h"
#include "framework/runtime/geometry/SizeF.h"

class FormBase;
class SurfaceBase;
struct TouchEvent;

/// A part of a screen that draws and updates itself: it has a place, children, keys of its own and optionally an
/// off-screen picture. Widgets derive from it and fill the hooks.
class UIComponent : public IComponentContainer,
                    public OffscreenComponent,
                    public std::enable_shared_from_this<UIComponent> {
 public:
  enum class KeyInputModes { Disable, Modeless, Modal };

  explicit UIComponent(std::string name);
  ~UIComponent() override;
  UIComponent(const UIComponent&) = delete;
  UIComponent& operator=(const UIComponent&) = delete;
  /// The one that draws or updates itself now.
  static UIComponent* GetCurrent() { return current_; }

  const std::string& GetName() const { return name_; }
  /// Null when free.
  FormBase* GetForm() const { return form_; }
  UIComponent* GetParent() const { return parent_; }
  /// For the owner's use.
  std::any Tag, Option;

  // Place and looks
  void SetPosition(float x, float y, float width, float height);
  void SetPosition(const PointF& position);
  const PointF& GetPosition() const { return position_; }
  void SetSize(const SizeF& size);
  const SizeF& GetSize() const { return size_; }
  void SetVisible(bool visible);
  bool IsVisible() const { return visible_; }
  bool Enable = false;
  int Alpha = 255;
  int Layer = 0;
  DisplayModes DisplayMode = DisplayModes::Form;
  DisplayModes DefaultDisplayMode = DisplayModes::Form;
  int DefaultLayer = 0;
  int BackColor = 0, ForeColor = 0;
  /// False: it draws at places of the screen.
  bool Origin = true;

  // Keys: a modal component takes them from all others.
  KeyInputModes KeyInputMode = KeyInputModes::Disable;
  Keypad* GetKeypad() { return KeyInputMode == KeyInputModes::Modal ? &keypad_ : nullptr; }

  // From the holder
  void Draw(Graphics& g);
  void Draw(Graphics& g, float x, float y, float width, float height);
  /// Without `force` only what is enabled, visible and was drawn before.
  void Update(bool force = false);

  // From the surfaces
  /// False: the event goes no further.
  bool DoTouchEvent(const TouchEvent& event) { return !Enable || OnTouchEvent(event); }
  TouchValue DoGetTouchValue(int type, int index);
  bool DoSetTouchValue(int type, int value);

  // The picture it draws into, when Offscreen is enabled
  UIOffscreen& GetOffscreen() { return offscreen_; }
  /// It has to be drawn anew, or only its dynamic part.
  void Refresh(bool dynamicOnly = false);
  /// While true Refresh does nothing.
  inline static bool RefreshLock = false;
  bool RenderEnable = true;
  // Without a picture these set nothing.
  void SetBlur(bool on);
  bool Blur() const;
  void SetBlurCount(int count);
  int BlurCount() const;
  bool DynamicRender(Graphics& g, Offscreen& offscreen) override;
  bool StaticRender(Graphics& g, Offscreen& offscreen) override;
  Offscreen::Layout OffscreenLayout() override;
  bool HasContainer() const override { return containers_ > 0; }

  using IComponentContainer::AddComponent;
  Ref<UIComponent> AddComponent(const Ref<UIComponent>& component, DisplayModes mode, int layer) override;
  /// Leaves its holder. What is kept stays alive with its children until RemoveKeepComponents.
  void Dispose();
  bool IsDispose() const { return isDispose_; }
  void SetKeep(bool keep);
  bool IsKeep() const { return keep_; }
  static void RemoveKeepComponents();

  // Called before the hooks of the same name
  std::function<void(UIComponent&)> PreUpdate;
  std::function<void(UIComponent&, Graphics&, SurfaceBase*)> PreDraw;

 protected:
  virtual void PositionChanged() {}
  virtual void SizeChanged() {}
  virtual void VisibleChanged() {}
  virtual void OnAddComponent(IComponentContainer& /*holder*/) {}
  virtual void OnRemoveComponent() {}
  virtual void OnDispose() {}
  virtual void OnPreDraw(Graphics& /*g*/, SurfaceBase* /*surface*/) {}
  virtual void OnDraw(Graphics& /*g*/, float /*x*/, float /*y*/, float /*width*/, float /*height*/) {}
  virtual void OnPreUpdate() {}
  virtual void OnUpdate() {}
  virtual bool OnTouchEvent(const TouchEvent& /*event*/) { return true; }
  virtual TouchValue GetTouchValue(int /*type*/, int /*index*/) { return std::nullopt; }
  virtual bool SetTouchValue(int /*type*/, int /*value*/) { return false; }
  virtual void OnOffscreenLayout(Offscreen::Layout& /*layout*/) {}
  virtual void OnStaticRender(Graphics& /*g*/, Offscreen& /*offscreen*/) {}
  virtual void OnPreDynamicRender(Graphics& /*g*/, Offscreen& /*offscreen*/) {}
  virtual void OnDynamicRender(Graphics& /*g*/, Offscreen& /*offscreen*/) {}

 private:
  friend class IComponentContainer;
  friend class FormBase;
  /// Also of all its descendants.
  void SetForm(FormBase* form);
  void InvokeAddComponent(IComponentContainer& holder);
  void InvokeRemoveComponent();
  /// As it draws: what lies under another form, or in a disabled component, is disabled.
  bool IsEnabledForDraw() const;
  void DrawContent(Graphics& g, float x, float y, float width, float height);
  /// Null while it has no picture.
  Offscreen* LiveOffscreen() const;
  bool AnswersTouches() const { return Enable || current_ == this; }

  inline static UIComponent* current_ = nullptr;

  std::string name_;
  FormBase* form_ = nullptr;
  UIComponent* parent_ = nullptr;
  int containers_ = 0;  // that hold it
  PointF position_;
  SizeF size_;
  bool visible_ = true, keep_ = false, isDispose_ = false;
  Keypad keypad_{*this};
  int drawCall_ = 0;
  UIOffscreen offscreen_{*this};
  bool refresh_ = false, refreshAll_ = false;  // a new picture is due, and of all parts
  bool forceRender_ = false;
  inline static std::vector<Ref<UIComponent>> keepComponents_;
};
