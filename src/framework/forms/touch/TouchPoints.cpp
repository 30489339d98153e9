/*
 * Searches the touch points one by one, for the key of their area or for its id and component
 * together.
 */
#include "framework/forms/touch/TouchPoints.h"

#include <algorithm>

TouchPoint::TouchPoint(Ref<TouchComponent> area, int pointX, int pointY)
    : component(std::move(area)),
      x(pointX),
      y(pointY),
      dragBaseX(static_cast<float>(pointX)),
      dragBaseY(static_cast<float>(pointY)) {}

TouchPoint* TouchPoints::Find(std::int64_t key) {
  const int index = IndexOf(key);
  // Points into the vector's own storage: adding or removing points can leave it dangling.
  return index < 0 ? nullptr : data() + index;
}

int TouchPoints::IndexOf(std::int64_t key) const {
  const auto found = std::ranges::find(*this, key, &TouchPoint::GetKey);
  return found == end() ? -1 : static_cast<int>(found - begin());
}

int TouchPoints::IndexOfId(int id, const UIComponent* drawnBy) const {
  const auto found = std::ranges::find_if(*this, [&](const TouchPoint& point) {
    // An equal id under another component doesn't match.
    return point.component->id == id && point.component->component.get() == drawnBy;
  });
  return found == end() ? -1 : static_cast<int>(found - begin());
}

void TouchPoints::Remove(std::int64_t key) {
  // Takes out every point with this key; without one nothing changes.
  std::erase_if(*this, [key](const TouchPoint& point) { return point.GetKey() == key; });
}
