#pragma once

#include <string_view>
#include <typeindex>
#include <vector>

#include "base/Ref.h"

class UIComponent;

enum class DisplayModes {
  Form,   // drawn and updated with its holder
  Float,  // drawn above all forms, and found by all of them
  Manual  // drawn by its owner
};

/// A container of components: a form or another component.
class IComponentContainer {
 public:
  using ComponentList = std::vector<Ref<UIComponent>>;

  virtual ~IComponentContainer() = default;

  const ComponentList& Components() const { return components_; }
  /// Returns the component.
  virtual Ref<UIComponent> AddComponent(const Ref<UIComponent>& component, DisplayModes mode, int layer) = 0;
  /// With the mode and layer that the component prefers.
  Ref<UIComponent> AddComponent(const Ref<UIComponent>& component);
  void RemoveComponent(const Ref<UIComponent>& component);

  // The first that is a T, null when there is none
  template <class T>
  Ref<T> GetComponent() const;
  template <class T>
  Ref<T> GetComponent(std::string_view name) const;
  template <class T>
  std::vector<Ref<T>> GetComponents() const;
  // Of exactly this class
  Ref<UIComponent> GetComponent(std::type_index type) const;
  Ref<UIComponent> GetComponent(std::type_index type, std::string_view name) const;
  ComponentList GetComponents(std::type_index type) const;
  Ref<UIComponent> GetComponent(std::string_view name) const;

 protected:
  friend class UIComponent;
  /// All that the lookups look at, in order.
  virtual ComponentList ReachableComponents() const { return components_; }
  static bool HasName(const UIComponent& component, std::string_view name);

  ComponentList components_;
};

template <class T>
std::vector<Ref<T>> IComponentContainer::GetComponents() const {
  std::vector<Ref<T>> found;
  for (const Ref<UIComponent>& component : ReachableComponents()) {
    if (Ref<T> match = RefCast<T>(component)) found.push_back(std::move(match));
  }
  return found;
}

template <class T>
Ref<T> IComponentContainer::GetComponent() const {
  const std::vector<Ref<T>> found = GetComponents<T>();
  return found.empty() ? nullptr : found.front();
}

template <class T>
Ref<T> IComponentContainer::GetComponent(std::string_view name) const {
  for (const Ref<T>& component : GetComponents<T>()) {
    if (HasName(*component, name)) return component;
  }
  return nullptr;
}
