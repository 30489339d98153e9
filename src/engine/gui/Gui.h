#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/render/Font.h"
#include "engine/render/Geometry.h"
#include "engine/render/Texture.h"

// Drawing of the GUI pass; Widgets.h builds on it. Origin top left, y down, pixels. No depth, no stencil.
namespace engine::gui {

enum class Align { TopLeft = 0, TopCenter = 1, TopRight = 2, MiddleLeft = 3, MiddleCenter = 4, MiddleRight = 5 };

struct Style {
  std::shared_ptr<Font> font;
  int size = 16;
  FontStyle fontStyle = FontStyle::Normal;
  Align align = Align::TopLeft;
  Color color{0, 0, 0, 1};
  Color background{0, 0, 0, 0};
  float padding = 4;
  float height = 0;  // of a button or text field; 0: what its text needs

  Vec2 Measure(std::string_view text) const;
};

/// Clips what follows to the box and moves the origin to its corner. Groups nest.
void BeginGroup(const Rect& box);
void EndGroup();
/// Forgets groups that were left open. The player does it before every GUI event.
void ResetGroups();

/// `uv` is counted from the lower edge of the texture. Without `blend` the picture replaces what is below.
void DrawTexture(const Rect& box, const Texture& texture, const Rect& uv = {0, 0, 1, 1}, bool blend = true,
                 Color color = {});
void FillRect(const Rect& box, Color color);
/// Doesn't wrap, runs past its box, breaks at line feeds; only the group cuts it.
void Label(const Rect& box, std::string_view text, const Style& style);

}  // namespace engine::gui
