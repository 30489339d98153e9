#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/gui/Gui.h"

namespace engine::gui {

/// From one line of a text to the next, in parts of its size.
constexpr float LINE_HEIGHT = 1.35f;

/// A widget and its children. Measured from the inside out, then placed from the outside in.
struct Widget {
  enum class Kind { Column, Row, Scroll, Space, Text, Button, Field };

  explicit Widget(Kind widgetKind) : kind(widgetKind) {}

  void Measure(float available);
  void Place(const Rect& place);
  /// Of all that a scroll holds.
  float ContentHeight() const;

  Kind kind;
  std::string name, text;
  Style style;
  float width = 0, height = 0;        // requested; 0: automatic
  float maxWidth = 0, maxHeight = 0;  // 0: any
  float scrolled = 0;
  std::vector<std::unique_ptr<Widget>> children;

  Vec2 size;
  Rect box;

 private:
  void MeasureText(float available);
  void MeasureChildren(float available);
  void PlaceColumn();
  void PlaceRow();
};

}  // namespace engine::gui
