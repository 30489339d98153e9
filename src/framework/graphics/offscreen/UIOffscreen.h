#pragma once

#include "framework/graphics/offscreen/Offscreen.h"

/// A component that can be drawn through a target of its own.
class OffscreenComponent {
 public:
  virtual ~OffscreenComponent() = default;
  virtual bool DynamicRender(Graphics& g, Offscreen& offscreen) = 0;
  virtual bool StaticRender(Graphics& g, Offscreen& offscreen) = 0;
  virtual Offscreen::Layout OffscreenLayout() = 0;
  /// Some container holds it: only then it is drawn.
  virtual bool HasContainer() const = 0;
};

/// The target of a component, there while it is enabled.
class UIOffscreen {
 public:
  explicit UIOffscreen(OffscreenComponent& component) : com_(component) {}
  ~UIOffscreen();
  UIOffscreen(const UIOffscreen&) = delete;
  UIOffscreen& operator=(const UIOffscreen&) = delete;

  const Ref<Offscreen>& Object() const { return object_; }
  void SetObject(Ref<Offscreen> object) { object_ = std::move(object); }
  operator const Ref<Offscreen>&() const { return object_; }
  Ref<Image> GetImage() const { return object_ ? object_->GetImage() : nullptr; }

  // Each change makes the target anew.
  void SetEnable(bool enable) { Change(enable_, enable); }
  bool IsEnable() const { return enable_; }
  void SetDensity(int density) { Change(density_, density); }
  int GetDensity() const { return density_; }
  void SetOrder(int order) { Change(order_, order); }
  int GetOrder() const { return order_; }
  /// Also when the component comes to a container or leaves it.
  void ResetOffscreen();

 private:
  template <class T>
  void Change(T& setting, T value) {
    if (setting == value) return;
    setting = value;
    ResetOffscreen();
  }

  OffscreenComponent& com_;
  Ref<Offscreen> object_;
  int order_ = 0, density_ = 1;
  bool enable_ = false;
};
