#pragma once

#include <optional>

/// A component's answer when a surface asks for a value; none when it isn't the one to ask. Types are numbers shifted
/// up by 16 bits, so that a type and an index fit into one int.
using TouchValue = std::optional<int>;

/// What lists, scroll bars and sliders show; surfaces change it when they are touched.
class TouchValueAccessor {
 public:
  virtual ~TouchValueAccessor() = default;
  virtual int GetTouchValue(int type, int index) = 0;
  virtual void SetTouchValue(int type, int value) = 0;
};
