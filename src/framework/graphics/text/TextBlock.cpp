/*
 * Measures and draws one piece of a laid-out text. Draw sets the colour and branches by kind; what
 * changes from draw to draw comes in as the Setting, and the block itself stays as it is. A partly
 * revealed text is cut by Head, and the emphasis dots or ruby above it follow that cut. Icons and
 * buttons are drawn whatever the count, subject to the visibility switches of TextLayout.
 */
#include "framework/graphics/text/TextBlock.h"

#include <utility>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/runtime/Host.h"

namespace {

constexpr std::string_view EMPHASIS_DOT = "・";
/// Button glyphs are made for a text of 12 pixels, at four times that size.
constexpr int BUTTON_TEXT_SIZE = 12;
constexpr float BUTTON_SCALE = 0.25f;

Font ScaledFont(const Font& font, int percent) { return font.Scaled(static_cast<float>(percent) / 100); }

int WholeWidth(const Font& font, std::string_view text) { return ToInt(font.MeasureWidth(text) + 0.01f); }

bool IsInBox(const TextBlock::Setting& setting, float top, float bottom) {
  return setting.boxHeight == TextLayout::UNBOUNDED ||
         (top <= setting.boxY + setting.boxHeight && bottom >= setting.boxY);
}

}  // namespace

// The loop relies on `units` being the text's length in UTF-16 units, or it could run past the
// end. A count of 1 before a surrogate pair drops to -1 behind it, which ends the loop with the
// pair complete.
std::string_view TextBlock::Head(int count) const {
  if (count >= units) return text;
  std::size_t end = 0;
  while (count > 0) count -= NextCharacter(text, end) > 0xFFFF ? 2 : 1;
  return std::string_view(text).substr(0, end);
}

int TextBlock::StringWidth(int count) const {
  if (kind == Kind::Button) return BUTTON_TEXT_SIZE;
  if (kind == Kind::Text) return WholeWidth(style.font, Head(count));
  const Pictograph* const picture = TextLayout::GetPictograph(text);
  if (!picture || !TextLayout::pictographVisible_ || count < 1) return 0;
  // Each sprite with a texture replaces the width before it, so the last such sprite decides.
  int last = 0;
  for (const Sprite& sprite : picture->Seb->GetSprites(picture->GetFrame(icon, 0))) {
    if (sprite.TexId >= 0) last = sprite.W;
  }
  return last;
}

void TextBlock::Draw(Graphics& g, const Setting& setting, int count) const {
  const float left = setting.x + x, top = setting.y + y;
  // Icons need this as well: a Pictograph may tint its layers with the context's colour.
  g.SetColor(style.color);
  switch (kind) {
    case Kind::Text:
      return DrawText(g, setting, left, top, count);
    case Kind::Icon:
      return DrawIcon(g, setting, left, top);
    case Kind::Button:
      return DrawButton(g, left, top);
  }
}

void TextBlock::DrawText(Graphics& g, const Setting& setting, float left, float top, int count) const {
  // With a blink of 10, counts 0 to 9 show the text and counts from 10 on hide it.
  if (style.blink > 0 && blinkCount >= style.blink) return;
  if (!IsInBox(setting, top, setting.y + Bottom())) return;
  const std::string_view shown = Head(count);
  const FontGuard font(g, style.font);
  // The copies of an outline would show through a translucent text.
  if (style.isBold && Graphics::GetColorElements(style.color).A == 255) {
    g.DrawStringBold(shown, left, top, style.borderColor);
  } else {
    g.DrawString(shown, left, top);
  }
  // Dots take precedence over ruby. Where the language isn't Japanese, an emphasised block shows
  // its ruby instead.
  if (style.isEmphasis && Host::Get().Japanese()) {
    DrawEmphasis(g, shown, left, top, setting.lineSpace);
  } else if (!rubies.empty()) {
    DrawRuby(g, shown, left, top, setting.lineSpace);
  }
}

void TextBlock::DrawEmphasis(Graphics& g, std::string_view shown, float left, float top, int lineSpace) const {
  const Font dotFont = ScaledFont(style.font, TextLayout::GetEmphasisFontScale());
  const auto size = static_cast<float>(dotFont.GetHeight()), dotWidth = dotFont.MeasureWidth(EMPHASIS_DOT);
  // Centres the dots in the space between lines: a line space of 8 and a size of 6 leave a gap of
  // 1.
  const float gap = lineSpace == 0 ? 0 : (static_cast<float>(lineSpace) - size) * 0.5f;
  const FontGuard font(g, dotFont);
  for (std::size_t end = 0; end < shown.size();) {
    const std::size_t begin = end;
    NextCharacter(shown, end);
    const float advance = style.font.MeasureWidth(shown.substr(begin, end - begin));
    // Characters are measured in the text's own font, not in that of the dots: a dot 6 wide over a
    // character 12 wide starts 3 further right.
    g.DrawString(EMPHASIS_DOT, left + (advance - dotWidth) * 0.5f, top - size - gap + 1);
    left += advance;
  }
}

void TextBlock::DrawRuby(Graphics& g, std::string_view shown, float left, float top, int lineSpace) const {
  const Font rubyFont = ScaledFont(style.font, TextLayout::GetRubyFontScale());
  const auto size = static_cast<float>(rubyFont.GetHeight());
  const float gap = (lineSpace == 0 ? 0 : (static_cast<float>(lineSpace) - size) * 0.5f) - 0.25f;
  const float shownWidth = style.font.MeasureWidth(shown);
  const FontGuard font(g, rubyFont);
  for (const TextRuby& ruby : rubies) {
    // `ruby.x` is a centre within the layout, but `left` already includes the block's x, so that
    // is taken off again along with half the ruby's width.
    const float offset = ruby.x - x - static_cast<float>(WholeWidth(rubyFont, ruby.text) / 2);
    // During the reveal a ruby waits until the shown text passes its left edge. The complete text
    // shows them all, even one that begins beyond its end.
    if (shown.size() == text.size() || offset < shownWidth) g.DrawString(ruby.text, left + offset, top - size - gap);
  }
}

void TextBlock::DrawIcon(Graphics& g, const Setting& setting, float left, float top) const {
  const Pictograph* const picture = TextLayout::GetPictograph(text);
  if (!picture || !TextLayout::pictographVisible_) return;
  const int frame = picture->GetFrame(icon, setting.draws);
  const RectF bounds = picture->GetBounds(style.font, icon, frame);
  if (IsInBox(setting, top + bounds.Y, top + bounds.Bottom())) picture->Draw(g, style.font, icon, frame, left, top);
}

void TextBlock::DrawButton(Graphics& g, float left, float top) const {
  if (!TextLayout::buttonVisible_) return;
  const auto size = static_cast<float>(style.font.GetHeight());
  // A font 24 pixels high gives 0.25 * 24 / 12 = 0.5.
  const float scale = BUTTON_SCALE * size / BUTTON_TEXT_SIZE;
  const MatrixGuard centred(g, Matrix::Scale(scale, scale).PostTranslate(size * 0.5f + 1, size * 0.5f));
  // A glyph within a text doesn't mean that the button acts on this screen.
  const bool autoCancel = std::exchange(Nuvralib::AutoCancelJoystick, false);
  // Puts back the former value rather than true, so a caller that had switched it off finds it
  // still off.
  const Finally restore([autoCancel] { Nuvralib::AutoCancelJoystick = autoCancel; });
  Nuvralib::DrawButtons(g, ToInt(left), ToInt(top), buttonFrame, buttonLayer, true, true);
}
