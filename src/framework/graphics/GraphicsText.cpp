/*
 * Draws texts plain, marked up, outlined, shadowed or in a box of one line. The shorter overloads
 * fill in a default format or set a colour and pass the text on. From there a line as it is goes
 * to ShowText, while markup, line spacing and boxes go to TextLayout. ShowText puts a label or a
 * picture of the text on the screen, or leaves a task with the image that is drawn into. Outlines
 * and shadows are drawn first, in their own colour, and the text itself last, on top of them.
 */
#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

#include "base/Finally.h"
#include "base/Numbers.h"
#include "base/Text.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/text/FontTextures.h"
#include "framework/graphics/text/Markup.h"
#include "framework/graphics/text/ShownText.h"
#include "framework/graphics/text/TextLayout.h"
#include "framework/graphics/text/TextWatcher.h"
#include "framework/language/Language.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Profiler.h"

// Texts in all their forms.

using engine::Vec2;

namespace {

// A text with none of these bits hasn't been told its place in the height; WithVertical tests for
// that.
constexpr int VERTICAL = Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM;

// Where the copies of a text lie that make its outline or shadow
constexpr std::array<Vec2, 8> OUTLINE = {{{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}, {1, 1}}};
constexpr std::array<Vec2, 3> SHADOW = {{{1, 0}, {0, 1}, {1, 1}}};
// As y grows downwards, these lie above and to the left, where those of SHADOW lie to the right
// and below. The last falls exactly under the text.
constexpr std::array<Vec2, 3> BOX_SHADOW = {{{0, -1}, {-1, 0}, {0, 0}}};

/// Calls draw(x, y) for each copy. A higher quality fills a wide outline with more rings of them.
template <class Draw>
void ForEachCopy(std::span<const Vec2> directions, int quality, Draw draw) {
  // The last ring lies at the full outline width and the others divide the way to it evenly. With
  // width 2 and quality 1 the offsets are 1 and 2, which makes 16 copies for OUTLINE. Quality 0
  // gives the full ring alone; at -1 nothing would be drawn.
  for (int ring = 1; ring <= quality + 1; ++ring) {
    const float distance = Graphics::GetOutlineWidth() * static_cast<float>(ring) / static_cast<float>(quality + 1);
    for (const Vec2& direction : directions) draw(direction.x * distance, direction.y * distance);
  }
}

/// Where pixels are small an outline has no gaps that can be seen.
int PlainOutlineQuality() {
  // A display density of 2 is 320 dots per inch. At a scale ratio of 100 and an outline width of 2
  // that gives 160, which is over 150, so one ring is saved. The result stays at 0 or more,
  // because ForEachCopy needs at least that to draw a ring.
  Host& host = Host::Get();
  const float dotsPerInch = host.DisplayDensity() * 160;
  const bool isFine = dotsPerInch * 100 / host.ScaleRatio() / Graphics::GetOutlineWidth() > 150;
  return std::max(Graphics::GetOutlineQuality() - (isFine ? 1 : 0), 0);
}

/// Until it ends the context's font is that for a text with this format: a translated text may be smaller. Then the
/// middle of its line stays where it was.
class LocalizedText {
 public:
  // Changes the caller's x, y and anchor in place, so whatever is drawn or measured must come
  // after this. When Japanese() holds it changes nothing, and font_ stays empty.
  LocalizedText(Graphics& g, const TextFormat& format, float& x, float& y, int& anchor) {
    if (Host::Get().Japanese()) return;
    // Taken before the font changes, to compare with the new height below.
    const int height = g.GetFont().GetHeight();
    // Must be read before the format replaces the anchor. Only a text placed by its top, with no
    // font of its own in the format, is moved.
    const bool keepsMiddle = format.GetFont() == -1 && !(anchor & (Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM));
    font_.emplace(g, g.GetFont().Localized(format));
    // DrawStringBold and DrawStringShadow make a second LocalizedText by way of DrawTranslated
    // while this is still in force.
    Font::PushLocalizeSetting(false);  // once is enough
    x = format.GetX(x);
    y = format.GetY(y);
    anchor = format.GetAnchor(anchor);
    // A line that goes from 20 to 16 high moves down by (20 - 16) * 0.5 = 2.
    if (keepsMiddle) y += static_cast<float>(height - g.GetFont().GetHeight()) * 0.5f;
  }
  ~LocalizedText() {
    // An engaged font_ means that the setting was pushed. This body runs before the members are
    // destroyed, so the setting is popped first and the font guard ends after it, the reverse of
    // how they began.
    if (font_) Font::PopLocalizeSetting();
  }
  LocalizedText(const LocalizedText&) = delete;
  LocalizedText& operator=(const LocalizedText&) = delete;

 private:
  std::optional<FontGuard> font_;
};

ShownText Translated(std::string_view text) { return ShownText(text, Language::InternalTranslateEnable); }

/// For the copies that make an outline or a shadow. Valid until the next call.
std::string_view WithoutColors(std::string_view text) {
  // Static because the returned view points into it.
  static std::string plain;
  Markup::Remove(Markup::Tags::Color, text, plain);
  return plain;
}

// Any '<' counts, even the one in "a < b", as long as automatic layout is on.
bool IsMarkedUp(std::string_view text) { return Graphics::PeekAutoTextLayout() && text.find('<') != text.npos; }

// One line as it is

/// The render mode acts on the text's colour.
engine::Color TextColor(const Graphics& g) {
  engine::Color color = Graphics::ArgbToColor(g.GetColor());
  // Capped at 255, so a larger ratio can't brighten the text. At 128 the factor is about 0.5:
  // OP_REPL darkens the colour by it and keeps alpha, OP_ADD lowers alpha alone, and other
  // operators change nothing.
  const float ratio = static_cast<float>(std::min(g.GetRenderModeSrcRatio(), 255)) / 255;
  if (g.GetRenderModeOperator() == Graphics::OP_REPL) {
    color.r *= ratio;
    color.g *= ratio;
    color.b *= ratio;
  } else if (g.GetRenderModeOperator() == Graphics::OP_ADD) {
    color.a *= ratio;
  }
  return color;
}

/// The top left of a text in the context's font.
Vec2 GetTopLeft(const Graphics& g, std::string_view text, float x, float y, int anchor) {
  const Font& font = g.GetFont();
  const int height = font.GetHeight();
  // Centre wins over right if both bits are set, and below middle wins over bottom.
  if (anchor & Graphics::ANCHOR_CENTER) {
    x -= font.MeasureWidth(text) / 2;
  } else if (anchor & Graphics::ANCHOR_RIGHT) {
    x -= font.MeasureWidth(text);
  }
  // The shift by the font scale is for texts placed by their top alone. At height 18 and font
  // scale 90 the line would be 1800 / 90 = 20 high, so the text moves down by (20 - 18) / 2 = 1.
  if (anchor & Graphics::ANCHOR_MIDDLE) {
    y -= static_cast<float>(height) * 0.5f;
  } else if (anchor & Graphics::ANCHOR_BOTTOM) {
    y -= static_cast<float>(height);
  } else if (g.fontScaleOffsetEnable_) {
    // As if the line were as high as it is without the language's scale.
    y += static_cast<float>((Div(height * 100, font.GetFontScale()) - height) / 2);
  }
  return {x, y};
}

/// Pixels for each unit: texts keep their proportions, whatever the matrices do.
struct TextScale {
  explicit TextScale(const Graphics& g) {
    const Font& font = g.GetFont();
    const float height = static_cast<float>(font.GetHeight());
    const RectangleF box = g.GetTransRect(0, 0, font.GetWidth(), height);
    // The matrices may stretch the two directions differently. The smaller factor is used for
    // both, so the letters aren't distorted and don't outgrow the transformed box.
    const float across = box.Width() / font.GetWidth(), down = box.Height() / height;
    scale = std::min(across, down);
    // For height 20, stretched by 1 across and 2 down, the scale is 1. The text then fills 20 of
    // 40 pixels, which is 10 of 20 units, and narrowed is 5. Where down is the smaller factor this
    // comes to 0.
    narrowed = (height - scale * height / down) * 0.5f;
    // The small addend lifts a product that float rounding left just under a whole number.
    size = ToInt(scale * height + 0.001f);
  }

  float scale;
  int size;        // pixels
  float narrowed;  // units by which a narrowed text lies lower, so that it stays in the middle of its line
};

int OutlinePixels(const TextScale& scale) { return ToInt(Graphics::GetOutlineWidth() * scale.scale); }

Ref<Image> FindFontTexture(const Graphics& g, std::string_view text, const TextScale& scale, int outline) {
  const std::shared_ptr<engine::Font> typeface = g.GetFont().GetFont();
  // Without a typeface the result is empty, which ShowFontTexture takes as nothing to draw.
  if (!typeface) return {};
  // Alpha is kept out of the request; ShowFontTexture brings it in through the render mode.
  const int opaque = Graphics::ColorToRgb(TextColor(g));
  return FontTextures::Get(*typeface, {std::string(text), scale.size, g.GetFont().GetFontStyle(), opaque, outline});
}

void ShowFontTexture(Graphics& g, std::string_view text, Vec2 place, const TextScale& pixels, bool outlined) {
  const int outline = outlined ? OutlinePixels(pixels) : 0;
  const Ref<Image> image = FindFontTexture(g, text, pixels, outline);
  if (!image) return;
  // What Replace takes from the colour is in the picture already.
  const int alpha = ToInt(TextColor(g).a * 255);
  // An opaque text keeps the context's mode unless that is OP_REPL. There the picture is already
  // darkened, so an opaque one is drawn with OP_ADD at 255 and 0, which keeps the ratio from
  // acting twice.
  std::optional<RenderModeGuard> mode;
  if (alpha < 255 || g.GetRenderModeOperator() == Graphics::OP_REPL)
    mode.emplace(g, Graphics::OP_ADD, alpha, 255 - alpha);
  const ImageExpandGuard exact(g, 0);
  const float scale = pixels.scale;
  // The picture reaches beyond the letters by the outline on each side, so it starts that much
  // earlier. An outline of 4 pixels at scale 2 is a margin of 2 units.
  const float margin = static_cast<float>(outline) / scale;
  const int width = image->GetWidth(), height = image->GetHeight();
  g.DrawScaledImage(image, place.x - margin, place.y - margin, static_cast<float>(width) / scale,
                    static_cast<float>(height) / scale, 0, 0, width, height);
}

/// A text that was drawn into a picture is shown with it, as sharp as the screen can.
void AddTask(Graphics& g, std::string_view text, float x, float y, int anchor, const TextScale& scale) {
  const Ref<Image> image = g.GetRenderImage();
  if (!image) return;
  // narrowed is in units, so it is added before the matrices act. The anchor goes into the task as
  // it is, since GetTopLeft isn't used on this way.
  const Vec2 point = g.GetTransPoint(x, y + scale.narrowed);
  image->AddTextRenderTask(
      {std::string(text), point.x, point.y, anchor, g.GetColor(), g.GetFont().Scaled(scale.scale)});
}

void Report(const Graphics& g, std::string_view text, Vec2 place, const TextScale& scale) {
  const Font& font = g.GetFont();
  const Vec2 corner = g.GetTransPoint(place.x, place.y);
  // A text without a line break counts as one line, "a\nb" as two.
  const auto lines = static_cast<float>(std::ranges::count(text, '\n') + 1);
  const RectF rect{corner.x, corner.y, font.MeasureWidth(text) * scale.scale, lines * static_cast<float>(scale.size)};
  TextWatcher::listener_({text, rect, g.GetRenderRect(), std::nullopt, font.GetHeight(), font.GetHeight()});
}

void ShowText(Graphics& g, std::string_view text, float x, float y, int anchor, bool outlined) {
  const Font& font = g.GetFont();
  // TextScale divides by the height, so such fonts must be turned away before it is made.
  if (font.GetHeight() < 1) return;
  const Profiler::Controller sample = Profiler::BeginSample("DrawString");
  const LocalCoordinationGuard local(g, x, y);
  const TextScale scale(g);
  // The outline flag isn't handed on here: DrawOutline sets it only for a context with isGUI_ and
  // otherwise draws separate copies, each of which becomes a task.
  if (!g.IsGUI()) return AddTask(g, text, x, y, anchor, scale);

  Vec2 place = GetTopLeft(g, text, x, y, anchor);
  place.y += scale.narrowed;
  // Comes before the conversion below, so the listener gets the text as it was passed in.
  if (TextWatcher::IsWatching()) Report(g, text, place, scale);
  // Owns the converted characters until the end of the call, as `text` is then only a view of
  // them.
  std::string converted;
  if (Language::CheckHindi()) text = converted = Language::UnicodeToChanakya(std::string(text));
  // The picture is placed in units, the label in pixels that have already been through the
  // matrices.
  if (font.useFontTexture_) {
    ShowFontTexture(g, text, place, scale, outlined);
  } else {
    const engine::gui::Style style{
        .font = font.GetFont(), .size = scale.size, .fontStyle = font.GetFontStyle(), .color = TextColor(g)};
    g.DrawLabel(text, g.GetTransPoint(place.x, place.y), style);
  }
  if (Config::COUNT_ENABLE) ++Config::drawStringCount_;
}

/// Pictures within a text have no outline.
class Hidden {
 public:
  explicit Hidden(bool& isVisible) : isVisible_(isVisible), before_(std::exchange(isVisible, false)) {}
  // Puts back the earlier value and not simply true, so that these can be nested.
  ~Hidden() { isVisible_ = before_; }
  Hidden(const Hidden&) = delete;
  Hidden& operator=(const Hidden&) = delete;

 private:
  bool& isVisible_;
  bool before_;
};

// In a box of one line

/// How far above its place a box begins.
template <class T>
T AboveAnchor(T height, int anchor) {
  // The type matters for odd heights: DrawInBox passes an int, where 15 gives 7, while DrawText
  // passes a float and gets 7.5.
  if (anchor & Graphics::ANCHOR_MIDDLE) return height / 2;
  return anchor & Graphics::ANCHOR_BOTTOM ? height : 0;
}

/// A text that isn't told where it lies in the height of its box lies in the middle.
int WithVertical(int anchor) { return anchor & VERTICAL ? anchor : anchor | Graphics::ANCHOR_MIDDLE; }

/// The text with copies of it in `color` below.
float DrawInBox(Graphics& g, const TextFormat& format, std::string_view text, float x, float y, float width, int color,
                int anchor, std::span<const Vec2> copies) {
  // The format may change this copy, which then tells the layout where the text lies within the
  // box. The caller's own anchor still places the box.
  int inBox = anchor;
  const LocalizedText localized(g, format, x, y, inBox);
  // Read after LocalizedText, so the box has the height of the font that is really drawn with.
  const int height = g.GetFont().GetHeight();
  y -= static_cast<float>(AboveAnchor(height, anchor));
  const auto draw = [&](float dx, float dy, int textColor) {
    return TextLayout::Draw(g, text, x + dx, y + dy, width, static_cast<float>(height), textColor,
                            Graphics::GetLineSpace(), WithVertical(inBox))
        .Width;
  };
  {
    // Ends with this scope, so the pictographs appear once, with the text on top.
    const Hidden pictographs(TextLayout::pictographVisible_);
    ForEachCopy(copies, Graphics::GetOutlineQuality(), [&](float dx, float dy) { draw(dx, dy, color); });
  }
  // Only the width of this last drawing is returned; those of the copies are dropped.
  return draw(0, 0, g.GetColor());
}

}  // namespace

// Plain

void Graphics::DrawString(const TextFormat& format, std::string_view text, float x, float y, int anchor) {
  // The temporary lives until the call is over, so the view of it stays valid.
  DrawTranslated(format, Translated(text), x, y, anchor);
}

// Kept apart from DrawString so that outlines and shadows can translate a text once and then draw
// each copy without doing so again.
void Graphics::DrawTranslated(const TextFormat& format, std::string_view text, float x, float y, int anchor) {
  const bool isSpaced = GetLineSpace() != 0 && text.find('\n') != text.npos;
  // Must come before LocalizedText: DrawString2 is given the format itself and needs x, y and
  // anchor unchanged by it. ShowText has no part in line spacing, so a text of several lines goes
  // this way too when the spacing isn't 0.
  if (IsMarkedUp(text) || isSpaced) return DrawString2(format, text, x, y, anchor);
  const LocalizedText localized(*this, format, x, y, anchor);
  ShowText(*this, text, x, y, anchor, fontTextureBold_);
}

void Graphics::DrawString(std::string_view text, float x, float y, int anchor) {
  DrawString(TextFormat(), text, x, y, anchor);
}

void Graphics::DrawString(std::string_view text, float x, float y, int anchor, int color) {
  DrawString(TextFormat(), text, x, y, anchor, color);
}

void Graphics::DrawString(const TextFormat& format, std::string_view text, float x, float y, int anchor, int color) {
  const ColorGuard guard(*this, color);
  DrawString(format, text, x, y, anchor);
}

void Graphics::DrawString(std::int64_t value, float x, float y, int anchor) {
  DrawString(TextFormat(), value, x, y, anchor);
}

void Graphics::DrawString(const TextFormat& format, std::int64_t value, float x, float y, int anchor) {
  DrawString(format, std::to_string(value), x, y, anchor);
}

void Graphics::DrawChars(std::u16string_view data, float x, float y, int offset, int length) {
  // Compared by subtraction, so that offset + length can't overflow. Of 5 characters, offset 3
  // with length 3 fails, as 3 > 2. An offset past the end makes the difference negative and fails
  // even with length 0. Both count UTF-16 units, not bytes.
  if (offset < 0 || length < 0 || length > std::ssize(data) - offset) throw ArgumentOutOfRangeException("characters");
  DrawString(ToUtf8(data.substr(static_cast<std::size_t>(offset), static_cast<std::size_t>(length))), x, y);
}

// Marked up

void Graphics::DrawString2(const TextFormat& format, std::string_view text, float x, float y, int anchor) {
  TextLayout::Draw(format, *this, text, x, y, color_, anchor);
}

void Graphics::DrawString2(const TextFormat& format, std::string_view text, float x, float y, int anchor, int color) {
  const ColorGuard guard(*this, color);
  DrawString2(format, text, x, y, anchor);
}

void Graphics::DrawString2(std::string_view text, float x, float y, int anchor) {
  DrawString2(TextFormat(), text, x, y, anchor);
}

void Graphics::DrawString2(std::string_view text, float x, float y, int anchor, int color) {
  DrawString2(TextFormat(), text, x, y, anchor, color);
}

// With an outline

/// Calls draw(x, y) for each copy that it takes; a picture of the text has the whole outline in one.
template <class Draw>
void Graphics::DrawOutline(int color, int quality, Draw draw) {
  // The guards last through either way of drawing and end on return, so the caller's last drawing
  // has its own colour and its buttons again.
  const ColorGuard guard(*this, color);
  const Hidden buttons(TextLayout::buttonVisible_);
  if (!font_.useFontTexture_ || !isGUI_) return ForEachCopy(OUTLINE, quality, draw);
  // DrawTranslated hands this flag to ShowText, which then asks for a picture with the outline in
  // it. It is cleared even when draw throws; otherwise later texts would be outlined as well.
  fontTextureBold_ = true;
  const Finally plain([this] { fontTextureBold_ = false; });
  draw(0, 0);
}

void Graphics::DrawStringBold(const TextFormat& format, std::string_view text, float x, float y, int color,
                              int anchor) {
  // Held in a local because every copy below draws from it.
  const ShownText shown = Translated(text);
  if (IsMarkedUp(shown)) return DrawStringBold2(format, shown, x, y, color, anchor);
  const LocalizedText localized(*this, format, x, y, anchor);
  // The default format is passed because `localized` has already applied the real one to the font,
  // the place and the anchor.
  const auto draw = [&](float dx, float dy) { DrawTranslated(TextFormat(), shown, x + dx, y + dy, anchor); };
  DrawOutline(color, PlainOutlineQuality(), draw);
  draw(0, 0);
}

void Graphics::DrawStringBold2(const TextFormat& format, std::string_view text, float x, float y, int color,
                               int anchor) {
  const LocalizedText localized(*this, format, x, y, anchor);
  // A colour tag would override the outline's colour within the copies. The last drawing uses the
  // text with its tags.
  const std::string_view plain = WithoutColors(text);
  DrawOutline(color, GetOutlineQuality(), [&](float dx, float dy) { DrawString2(plain, x + dx, y + dy, anchor); });
  DrawString2(text, x, y, anchor);
}

void Graphics::DrawStringBold(std::string_view text, float x, float y, int color, int anchor) {
  DrawStringBold(TextFormat(), text, x, y, color, anchor);
}

void Graphics::DrawStringBold2(std::string_view text, float x, float y, int color, int anchor) {
  DrawStringBold2(TextFormat(), text, x, y, color, anchor);
}

// With a shadow

void Graphics::DrawStringShadow(const TextFormat& format, std::string_view text, float x, float y, int color,
                                int anchor) {
  const ShownText shown = Translated(text);
  if (IsMarkedUp(shown)) return DrawStringShadow2(format, shown, x, y, color, anchor);
  const LocalizedText localized(*this, format, x, y, anchor);
  const auto draw = [&](float dx, float dy) { DrawTranslated(TextFormat(), shown, x + dx, y + dy, anchor); };
  {
    // Ends before the last drawing, which needs the context's own colour.
    const ColorGuard guard(*this, color);
    // At quality 2 there are three rings of 3 offsets, so the text is drawn 9 times below itself.
    ForEachCopy(SHADOW, GetOutlineQuality(), draw);
  }
  draw(0, 0);
}

void Graphics::DrawStringShadow2(const TextFormat& format, std::string_view text, float x, float y, int color,
                                 int anchor) {
  const LocalizedText localized(*this, format, x, y, anchor);
  // The view is used up within the next statement, before another call can overwrite the buffer.
  const std::string_view plain = WithoutColors(text);
  ForEachCopy(SHADOW, GetOutlineQuality(),
              [&](float dx, float dy) { DrawString2(plain, x + dx, y + dy, anchor, color); });
  DrawString2(text, x, y, anchor);
}

void Graphics::DrawStringShadow(std::string_view text, float x, float y, int color, int anchor) {
  DrawStringShadow(TextFormat(), text, x, y, color, anchor);
}

void Graphics::DrawStringShadow2(std::string_view text, float x, float y, int color, int anchor) {
  DrawStringShadow2(TextFormat(), text, x, y, color, anchor);
}

// In a box of one line

float Graphics::DrawText(const TextFormat& format, std::string_view text, float x, float y, float width, int anchor) {
  // A negative width extends to the left.
  x += std::min(width, 0.f);
  // The shift above needs the sign, so it is dropped only now: x 100 with width -40 becomes x 60
  // with width 40.
  width = std::abs(width);
  int inBox = anchor;
  const LocalizedText localized(*this, format, x, y, inBox);
  // Placed by its middle or bottom, the box is as high as the text once it fits, and the text begins at its top.
  const int placedBy = anchor & ANCHOR_MIDDLE ? ANCHOR_MIDDLE : anchor & ANCHOR_BOTTOM;
  // FitTo is asked only when the height decides where the box begins; placed by its top, the box
  // keeps the height of the unfitted font.
  const float height = static_cast<float>((placedBy ? font_.FitTo(text, width) : font_).GetHeight());
  y -= AboveAnchor(height, anchor);
  // The bit that has already moved y is taken out, or the height would count twice. If placedBy is
  // 0 the mask removes nothing, and an anchor without a vertical bit lies in the middle.
  return TextLayout::Draw(*this, text, x, y, width, height, color_, GetLineSpace(), WithVertical(inBox) & ~placedBy)
      .Width;
}

float Graphics::DrawTextBold(const TextFormat& format, std::string_view text, float x, float y, float width, int color,
                             int anchor) {
  return DrawInBox(*this, format, text, x, y, width, color, anchor, OUTLINE);
}

float Graphics::DrawTextShadow(const TextFormat& format, std::string_view text, float x, float y, float width,
                               int color, int anchor) {
  return DrawInBox(*this, format, text, x + std::min(width, 0.f), y, std::abs(width), color, anchor, BOX_SHADOW);
}

float Graphics::DrawText(std::string_view text, float x, float y, float width, int anchor) {
  return DrawText(TextFormat(), text, x, y, width, anchor);
}

float Graphics::DrawTextBold(std::string_view text, float x, float y, float width, int color, int anchor) {
  return DrawTextBold(TextFormat(), text, x, y, width, color, anchor);
}

float Graphics::DrawTextShadow(std::string_view text, float x, float y, float width, int color, int anchor) {
  return DrawTextShadow(TextFormat(), text, x, y, width, color, anchor);
}

// Pictures of texts

Ref<Image> Graphics::GetFontTexture(std::string_view text) const {
  // The picture has the size that the current matrices call for, and no outline.
  return FindFontTexture(*this, text, TextScale(*this), 0);
}

Ref<Image> Graphics::GetFontTextureBold(std::string_view text) const {
  const TextScale scale(*this);
  // The same scale must serve both the text and its outline, so it is worked out once.
  return FindFontTexture(*this, text, scale, OutlinePixels(scale));
}
