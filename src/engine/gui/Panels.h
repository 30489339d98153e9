#pragma once

#include "engine/render/Geometry.h"

// The shapes that widgets are made of: rounded boxes with a soft gradient and a gloss. `scale` is the size of a design
// pixel.
namespace engine::gui {

/// A bright window with a title bar of this height, 0: without one.
void DrawWindow(const Rect& box, float titleHeight, float scale);
/// A glossy button; outline and shades follow from its colour.
void DrawButton(const Rect& box, Color color, bool pressed, float scale);
void DrawField(const Rect& box, Color color, bool focused, float scale);
void DrawBalloon(const Rect& box, float scale);

}  // namespace engine::gui
