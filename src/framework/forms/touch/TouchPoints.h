#pragma once

#include <cstdint>
#include <vector>

#include "framework/forms/touch/TouchComponent.h"

/// Where a touch met an area, in the units of the surface.
struct TouchPoint {
  TouchPoint(Ref<TouchComponent> area, int pointX, int pointY);
  std::int64_t GetKey() const { return component->GetKey(); }

  Ref<TouchComponent> component;
  int x, y;
  float dragBaseX, dragBaseY;  // a grid drag counts from here; moves by whole steps
};

class TouchPoints : public std::vector<TouchPoint> {
 public:
  /// Null when there is none.
  TouchPoint* Find(std::int64_t key);
  bool Has(std::int64_t key) const { return IndexOf(key) >= 0; }
  // -1 when there is none
  int IndexOf(std::int64_t key) const;
  int IndexOfId(int id, const UIComponent* drawnBy) const;
  void Remove(std::int64_t key);
};
