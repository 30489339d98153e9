/*
 * Draws a text in a colour, size and style of its own. The longer constructors build on the
 * shorter ones and go through the setters, which also clear the default flags. Draw takes the
 * context's font at its own size and lays the text over its shadow; the context keeps the text's
 * colour afterwards.
 */
#include "framework/graphics/text/TextContents.h"

#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"

namespace {

constexpr int SHADOW = 0x40000000;  // black at a quarter

}  // namespace

TextContents::TextContents(std::string text) : Text(std::move(text)), color_(Graphics::BLACK) {}

TextContents::TextContents(std::string text, int color) : TextContents(std::move(text)) { SetColor(color); }

TextContents::TextContents(std::string text, int color, int size) : TextContents(std::move(text), color) {
  SetFontSize(size);
}

TextContents::TextContents(std::string text, int color, Styles style, int color2)
    : TextContents(std::move(text), color) {
  SetStyle(style);
  // Has to follow SetStyle, which overwrites Color2. A 0 keeps the style's own colour.
  if (color2 != 0) Color2 = color2;
}

TextContents::TextContents(std::string text, int color, Styles style, int color2, int size)
    : TextContents(std::move(text), color, style, color2) {
  SetFontSize(size);
}

TextContents::TextContents(const Graphics& g, std::string text)
    : TextContents(std::move(text), g.GetColor(), g.GetFont().GetSize()) {}

TextContents::TextContents(const Graphics& g, std::string text, Styles style, int color2)
    : TextContents(std::move(text), g.GetColor(), style, color2, g.GetFont().GetSize()) {}

void TextContents::SetFontSize(int size) {
  fontSize_ = size;
  sizeDefault_ = false;
}

void TextContents::SetColor(int color) {
  color_ = color;
  colorDefault_ = false;
}

void TextContents::SetStyle(Styles style) {
  // Indexed by style, so the order has to follow that of Styles.
  constexpr int colors[] = {0, Graphics::BLACK, SHADOW};
  // Even a style out of range clears this flag, though it changes nothing else.
  styleDefault_ = false;
  if (style < Styles::Plain || style > Styles::Shadow) return;
  style_ = style;
  Color2 = colors[static_cast<int>(style)];
}

void TextContents::Draw(Graphics& g, float x, float y, int anchor) const {
  if (Text.empty()) return;
  Font font = g.GetFont();
  font.SetSize(fontSize_);
  if (WidthMax >= 1) {
    const int height = font.GetHeight();
    font = font.FitTo(Text, static_cast<float>(WidthMax));
    const bool fromTop = (anchor & (Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM)) == 0;
    // Keeps a shrunken text in the middle of its former height: fitted from 20 pixels down to 14,
    // it moves down by 3.
    if (fromTop) y += static_cast<float>(height - font.GetHeight()) * 0.5f;
  }

  const FontGuard fontGuard(g, font);
  if (IsShadow()) {
    g.SetColor(SHADOW);
    g.DrawString(Text, x + 1, y, anchor);
    g.DrawString(Text, x + 1, y + 1, anchor);
    g.DrawString(Text, x, y + 1, anchor);
  }
  // Has to come after the shadow, which set a colour of its own.
  g.SetColor(color_);
  if (IsBold()) {
    g.DrawStringBold(Text, x, y, Color2, anchor);
  } else {
    g.DrawString(Text, x, y, anchor);
  }
}
