/*
 * Looks up components by exact class, by name or by both, and passes adding and removing on. The
 * lookups go through ReachableComponents, so a container that overrides it widens all of them at
 * once.
 */
#include "framework/forms/IComponentContainer.h"

#include <typeinfo>

#include "framework/forms/UIComponent.h"

namespace {

bool IsExactly(const Ref<UIComponent>& component, std::type_index type) {
  // typeid of a reference to a polymorphic object gives its real class, so subclasses don't match.
  // The component must not be null.
  const UIComponent& object = *component;
  return std::type_index(typeid(object)) == type;
}

}  // namespace

Ref<UIComponent> IComponentContainer::AddComponent(const Ref<UIComponent>& component) {
  return AddComponent(component, component->DefaultDisplayMode, component->DefaultLayer);
}

void IComponentContainer::RemoveComponent(const Ref<UIComponent>& component) {
  // Null and disposed components are ignored; the rest is left to the component itself.
  if (component && !component->IsDispose()) component->InvokeRemoveComponent();
}

IComponentContainer::ComponentList IComponentContainer::GetComponents(std::type_index type) const {
  ComponentList found = ReachableComponents();
  // found is a copy, so the container keeps its components.
  std::erase_if(found, [type](const Ref<UIComponent>& component) { return !IsExactly(component, type); });
  return found;
}

Ref<UIComponent> IComponentContainer::GetComponent(std::type_index type) const {
  const ComponentList found = GetComponents(type);
  return found.empty() ? nullptr : found.front();
}

Ref<UIComponent> IComponentContainer::GetComponent(std::type_index type, std::string_view name) const {
  for (const Ref<UIComponent>& component : GetComponents(type)) {
    if (component->GetName() == name) return component;
  }
  return nullptr;
}

Ref<UIComponent> IComponentContainer::GetComponent(std::string_view name) const {
  // Components of any class match here, unlike in the lookups by type_index.
  return GetComponent<UIComponent>(name);
}

// Kept out of the header, which only declares UIComponent and so can't call GetName in its
// templates.
bool IComponentContainer::HasName(const UIComponent& component, std::string_view name) {
  return component.GetName() == name;
}
