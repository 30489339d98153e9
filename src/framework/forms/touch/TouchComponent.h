#pragma once

#include <cstdint>
#include <limits>

#include "base/Ref.h"
#include "framework/forms/touch/TouchOption.h"
#include "framework/runtime/geometry/Rect.h"

class SurfaceBase;
class UIComponent;

/// An area that a screen registers while it draws: what is touched there, in the units of its surface.
struct TouchComponent {
  static constexpr int NOT_SET = std::numeric_limits<int>::max();

  bool Contains(int pointX, int pointY) const {
    return x <= pointX && pointX < x + width && y <= pointY && pointY < y + height;
  }
  bool Check(int bit) const { return option.Check(bit); }
  int GetPriority() const { return option.GetPriority(); }
  /// The picture that stands there, for effects.
  void SetPaint(int left, int top) { paintX = left, paintY = top; }
  void SetPaint(int left, int top, int frame) { paintX = left, paintY = top, paintFrame = frame; }

  // Areas are registered anew in every frame: the key, id and value in one, tells that it is the same one.
  std::int64_t GetKey() const { return GetKey(id, value); }
  static std::int64_t GetKey(int id, int value) {
    return static_cast<std::int64_t>(id) << 32 | static_cast<std::uint32_t>(value);
  }
  static int GetId(std::int64_t key) { return static_cast<int>(key >> 32); }
  static int GetValue(std::int64_t key) { return static_cast<int>(key); }

  SurfaceBase* surface_ = nullptr;
  int id = -1;  // what kind of area
  int x = 0, y = 0, width = 0, height = 0;
  int value = 0;  // what it stands for
  TouchOption option;
  Rect drawn;  // what the player sees of it, without margins; empty when that is unknown
  int paintX = NOT_SET, paintY = NOT_SET, paintFrame = 0;
  Ref<UIComponent> component;  // that drew it
};
