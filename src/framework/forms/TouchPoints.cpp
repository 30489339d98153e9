/*
 * Searches a list of touch points one by one, comparing keys through GetKey. Find returns a
 * pointer into the list itself, so it mustn't be used after that point is removed.
 */
#include "framework/forms/TouchPoints.h"

#include <algorithm>

TouchPoint::TouchPoint(Ref<TouchComponent> area, int pointX, int pointY)
    : component(std::move(area)),
      x(pointX),
      y(pointY),
      dragBaseX(static_cast<float>(pointX)),
      dragBaseY(static_cast<float>(pointY)) {}

TouchPoint* TouchPoints::Find(std::int64_t key) {
  const auto found = std::ranges::find(*this, key, &TouchPoint::GetKey);
  return found == end() ? nullptr : &*found;
}

bool TouchPoints::Has(std::int64_t key) const { return std::ranges::count(*this, key, &TouchPoint::GetKey) > 0; }

// Both must match: the same id drawn by another component doesn't count.
bool TouchPoints::HasId(int id, const UIComponent* drawnBy) const {
  return std::ranges::any_of(*this, [&](const TouchPoint& point) {
    return point.component->id == id && point.component->component.get() == drawnBy;
  });
}

void TouchPoints::Remove(std::int64_t key) {
  std::erase_if(*this, [key](const TouchPoint& point) { return point.GetKey() == key; });
}
