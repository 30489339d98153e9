#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Font.h"
#include "engine/Geometry.h"
#include "engine/Texture.h"

// Drawing and widgets of the GUI pass. Origin top left, y down, pixels. No depth, no stencil.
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

  Vec2 Measure(std::string_view text) const;
  /// Height of the text when it is wrapped to `width`.
  float Height(std::string_view text, float width) const;
};

/// How the widgets look. A copy can be changed and handed to a single widget.
struct Skin {
  Style label, button, box, textField;
};
Skin& DefaultSkin();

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

// Widgets, for the dialogs of the program. Inside an area they stand below each other, inside a row side by side.
void BeginArea(const Rect& box);
void EndArea();
void BeginRow(const Style* box = nullptr);
void EndRow();
void BeginScroll(float maxWidth, float maxHeight);
void EndScroll();
void Space(float pixels);
void FlexibleSpace();
void Box(const Rect& box);
/// Wraps the text to `width`; 0 is as wide as the area.
void TextLabel(std::string_view text, const Style& style, float width = 0, float height = 0);
/// True in the event that clicks it.
bool Button(const std::string& name, std::string_view text, float width = 0, float maxWidth = 0);
/// The text as it stands now, edited by keys and input methods while the field has the focus.
std::string TextField(const std::string& name, const std::string& text, float width, int maxLength = 0);
void Focus(const std::string& name);

}  // namespace engine::gui
