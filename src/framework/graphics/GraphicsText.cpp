#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

#include "base/Numbers.h"
#include "framework/graphics/FontTextures.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/language/Language.h"
#include "framework/resources/TextLayout.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/Profiler.h"

// Texts in all their forms.

using engine::Vec2;

namespace {

constexpr int VERTICAL = Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM;

// Where the copies of a text lie that make its shadow
constexpr std::array<Vec2, 3> SHADOW = {{{1, 0}, {0, 1}, {1, 1}}};
constexpr std::array<Vec2, 3> BOX_SHADOW = {{{0, -1}, {-1, 0}, {0, 0}}};

/// Calls draw(distance) for each ring of copies. A higher quality fills a wide outline.
template <class Draw>
void ForEachRing(int quality, Draw draw) {
  for (int ring = 1; ring <= quality + 1; ++ring) {
    draw(Graphics::GetOutlineWidth() * static_cast<float>(ring) / static_cast<float>(quality + 1));
  }
}

/// Calls draw(x, y) for each copy of a shadow.
template <class Draw>
void ForEachShadow(std::span<const Vec2> directions, Draw draw) {
  ForEachRing(Graphics::GetOutlineQuality(), [&](float distance) {
    for (const Vec2& direction : directions) draw(direction.x * distance, direction.y * distance);
  });
}

/// Calls draw(x, y) for each copy of an outline: eight around the text, and more between them on a large display, where
/// gaps would show.
template <class Draw>
void ForEachOutline(const Graphics& g, int quality, Draw draw) {
  constexpr float widestGap = 2.5f;  // pixels
  const int steps = std::max(1, ToInt(std::ceil(Graphics::GetOutlineWidth() * g.GetScale() / 100 / widestGap)));
  ForEachRing(quality, [&](float distance) {
    const float gap = distance / static_cast<float>(steps);
    for (int row = -steps; row <= steps; ++row) {
      // The first and the last row are full, the others have both ends only.
      for (int column = -steps; column <= steps; column += std::abs(row) == steps ? 1 : 2 * steps) {
        draw(static_cast<float>(column) * gap, static_cast<float>(row) * gap);
      }
    }
  });
}

/// Where pixels are small an outline has no gaps that can be seen.
int PlainOutlineQuality() {
  Host& host = Host::Get();
  const float dotsPerInch = host.DisplayDensity() * 160;
  const bool isFine = dotsPerInch * 100 / host.ScaleRatio() / Graphics::GetOutlineWidth() > 150;
  return std::max(Graphics::GetOutlineQuality() - (isFine ? 1 : 0), 0);
}

/// Until it ends the context's font is that for a text with this format: a translated text may be smaller. Then the
/// middle of its line stays where it was.
class LocalizedText {
 public:
  LocalizedText(Graphics& g, const TextFormat& format, float& x, float& y, int& anchor) {
    if (Host::Get().Japanese()) return;
    const int height = g.GetFont().GetHeight();
    const bool keepsMiddle = format.GetFont() == -1 && !(anchor & (Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM));
    font_.emplace(g, g.GetFont().Localized(format));
    Font::PushLocalizeSetting(false);  // once is enough
    x = format.GetX(x);
    y = format.GetY(y);
    anchor = format.GetAnchor(anchor);
    if (keepsMiddle) y += static_cast<float>(height - g.GetFont().GetHeight()) * 0.5f;
  }
  ~LocalizedText() {
    if (font_) Font::PopLocalizeSetting();
  }
  LocalizedText(const LocalizedText&) = delete;
  LocalizedText& operator=(const LocalizedText&) = delete;

 private:
  std::optional<FontGuard> font_;
};

std::string Translate(std::string_view text) { return Host::Get().TranslateText(std::string(text), true); }

bool IsMarkedUp(const std::string& text) { return Graphics::IsAutoTextLayout() && text.find('<') != std::string::npos; }

// One line as it is

/// The render mode acts on the text's colour.
engine::Color TextColor(const Graphics& g) {
  engine::Color color = Graphics::ArgbToColor(g.GetColor());
  const float ratio = static_cast<float>(g.GetRenderModeSrcRatio()) / 255;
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
Vec2 GetTopLeft(const Graphics& g, const std::string& text, float x, float y, int anchor) {
  const Font& font = g.GetFont();
  const int height = font.GetHeight();
  if (anchor & Graphics::ANCHOR_CENTER) {
    x -= font.MeasureWidth(text) / 2;
  } else if (anchor & Graphics::ANCHOR_RIGHT) {
    x -= font.MeasureWidth(text);
  }
  if (anchor & Graphics::ANCHOR_MIDDLE) {
    y -= static_cast<float>(height) * 0.5f;
  } else if (anchor & Graphics::ANCHOR_BOTTOM) {
    y -= static_cast<float>(height);
  } else {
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
    const float across = box.Width() / font.GetWidth(), down = box.Height() / height;
    scale = std::min(across, down);
    narrowed = (height - scale * height / down) * 0.5f;
  }

  float scale;
  float narrowed;  // units by which a narrowed text lies lower, so that it stays in the middle of its line
};

void ShowFontTexture(Graphics& g, const std::string& text, Vec2 place, float scale, int size, bool outlined) {
  const engine::Color color = TextColor(g);
  const int outline = outlined ? ToInt(Graphics::GetOutlineWidth() * scale) : 0;
  const int opaque = Graphics::ColorToRgb(color);
  const Ref<Image> image =
      FontTextures::Get(*Font::GetTypeface(), {text, size, g.GetFont().GetFontStyle(), opaque, outline});
  const int alpha = ToInt(color.a * 255);
  const RenderModeGuard mode(g, Graphics::OP_ADD, alpha, 255 - alpha);
  const ImageExpandGuard exact(g, 0);
  const float margin = static_cast<float>(outline) / scale;
  const int width = image->GetWidth(), height = image->GetHeight();
  g.DrawScaledImage(image, place.x - margin, place.y - margin, static_cast<float>(width) / scale,
                    static_cast<float>(height) / scale, 0, 0, width, height);
}

/// A text that was drawn into a picture is shown with it, as sharp as the screen can.
void AddTask(Graphics& g, const std::string& text, float x, float y, int anchor, const TextScale& scale) {
  const Ref<Image> image = g.GetRenderImage();
  if (!image) return;
  Font font = g.GetFont();
  font.SetSize(ToInt(scale.scale * static_cast<float>(font.GetHeight())), false);
  const Vec2 point = g.GetTransPoint(x, y + scale.narrowed);
  image->AddTextRenderTask({text, point.x, point.y, anchor, g.GetColor(), font});
}

void ShowText(Graphics& g, const std::string& text, float x, float y, int anchor, bool outlined = false) {
  const Font& font = g.GetFont();
  if (font.GetHeight() < 1) return;
  const Profiler::Controller sample = Profiler::BeginSample("DrawString");
  const LocalCoordinationGuard local(g, x, y);
  const TextScale scale(g);
  if (!g.IsGUI()) return AddTask(g, text, x, y, anchor, scale);

  Vec2 place = GetTopLeft(g, text, x, y, anchor);
  place.y += scale.narrowed;
  const int size = ToInt(scale.scale * static_cast<float>(font.GetHeight()) + 0.001f);
  if (font.useFontTexture_) {
    ShowFontTexture(g, text, place, scale.scale, size, outlined);
  } else {
    const engine::gui::Style style{
        .font = Font::GetTypeface(), .size = size, .fontStyle = font.GetFontStyle(), .color = TextColor(g)};
    g.DrawLabel(text, g.GetTransPoint(place.x, place.y), style);
  }
  if (Config::COUNT_ENABLE) ++Config::drawStringCount_;
}

/// Pictures within a text have no outline.
class Hidden {
 public:
  explicit Hidden(bool& isVisible) : isVisible_(isVisible), before_(std::exchange(isVisible, false)) {}
  ~Hidden() { isVisible_ = before_; }
  Hidden(const Hidden&) = delete;
  Hidden& operator=(const Hidden&) = delete;

 private:
  bool& isVisible_;
  bool before_;
};

// In a box of one line

/// The top of a box that is placed by its anchor.
float GetBoxTop(float y, int height, int anchor) {
  if (anchor & Graphics::ANCHOR_MIDDLE) return y - static_cast<float>(height / 2);
  if (anchor & Graphics::ANCHOR_BOTTOM) return y - static_cast<float>(height);
  return y;
}

/// The text with copies of it in `color` below; `forEachCopy` calls what it is given with the place of each.
template <class ForEachCopy>
float DrawInBox(Graphics& g, std::string_view text, float x, float y, float width, int color, int anchor,
                const TextFormat& format, ForEachCopy forEachCopy) {
  const int givenAnchor = anchor;
  const LocalizedText localized(g, format, x, y, anchor);
  const int height = g.GetFont().GetHeight();
  y = GetBoxTop(y, height, givenAnchor);
  if (!(anchor & VERTICAL)) anchor |= Graphics::ANCHOR_MIDDLE;
  const auto draw = [&](float dx, float dy, int textColor) {
    return TextLayout::Draw(g, text, x + dx, y + dy, width, static_cast<float>(height), textColor,
                            Graphics::GetLineSpace(), anchor);
  };
  {
    const Hidden pictographs(TextLayout::pictographVisible_);
    forEachCopy([&](float dx, float dy) { draw(dx, dy, color); });
  }
  return draw(0, 0, g.GetColor());
}

}  // namespace

// Plain

void Graphics::DrawString(const TextFormat& format, std::string_view text, float x, float y, int anchor) {
  const std::string shown = Language::InternalTranslateEnable ? Translate(text) : std::string(text);
  const bool isSpaced = GetLineSpace() != 0 && shown.find('\n') != std::string::npos;
  if (IsMarkedUp(shown) || isSpaced) return DrawString2(format, shown, x, y, anchor);
  const LocalizedText localized(*this, format, x, y, anchor);
  ShowText(*this, shown, x, y, anchor);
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
  DrawString(std::to_string(value), x, y, anchor);
}

// Marked up

void Graphics::DrawString2(const TextFormat& format, std::string_view text, float x, float y, int anchor) {
  TextLayout::Draw(*this, text, x, y, color_, anchor, format);
}

void Graphics::DrawString2(std::string_view text, float x, float y, int anchor) {
  DrawString2(TextFormat(), text, x, y, anchor);
}

void Graphics::DrawString2(std::string_view text, float x, float y, int anchor, int color) {
  const ColorGuard guard(*this, color);
  DrawString2(text, x, y, anchor);
}

// With an outline

void Graphics::DrawStringBold(std::string_view text, float x, float y, int color, int anchor,
                              const TextFormat& format) {
  const std::string shown = Translate(text);
  if (IsMarkedUp(shown)) return DrawStringBold2(shown, x, y, color, anchor, format);
  const LocalizedText localized(*this, format, x, y, anchor);
  {
    const ColorGuard guard(*this, color);
    if (font_.useFontTexture_) {
      ShowText(*this, shown, x, y, anchor, true);
    } else {
      ForEachOutline(*this, PlainOutlineQuality(),
                     [&](float dx, float dy) { ShowText(*this, shown, x + dx, y + dy, anchor); });
    }
  }
  ShowText(*this, shown, x, y, anchor);
}

void Graphics::DrawStringBold2(std::string_view text, float x, float y, int color, int anchor,
                               const TextFormat& format) {
  const LocalizedText localized(*this, format, x, y, anchor);
  {
    const ColorGuard guard(*this, color);
    const Hidden buttons(TextLayout::buttonVisible_);
    const std::string plain = TextLayout::RemoveColorTag(text);
    ForEachOutline(*this, GetOutlineQuality(), [&](float dx, float dy) { DrawString2(plain, x + dx, y + dy, anchor); });
  }
  DrawString2(text, x, y, anchor);
}

// With a shadow

void Graphics::DrawStringShadow(std::string_view text, float x, float y, int color, int anchor,
                                const TextFormat& format) {
  const std::string shown = Translate(text);
  if (IsMarkedUp(shown)) return DrawStringShadow2(shown, x, y, color, anchor, format);
  const LocalizedText localized(*this, format, x, y, anchor);
  {
    const ColorGuard guard(*this, color);
    ForEachShadow(SHADOW, [&](float dx, float dy) { ShowText(*this, shown, x + dx, y + dy, anchor); });
  }
  ShowText(*this, shown, x, y, anchor);
}

void Graphics::DrawStringShadow2(std::string_view text, float x, float y, int color, int anchor,
                                 const TextFormat& format) {
  const LocalizedText localized(*this, format, x, y, anchor);
  {
    const ColorGuard guard(*this, color);
    const std::string plain = TextLayout::RemoveColorTag(text);
    ForEachShadow(SHADOW, [&](float dx, float dy) { DrawString2(plain, x + dx, y + dy, anchor); });
  }
  DrawString2(text, x, y, anchor);
}

// In a box of one line

float Graphics::DrawText(std::string_view text, float x, float y, float width, int anchor, const TextFormat& format) {
  // A negative width extends to the left.
  x += std::min(width, 0.f);
  width = std::abs(width);
  const int givenAnchor = anchor;
  const LocalizedText localized(*this, format, x, y, anchor);
  int height = font_.GetHeight();
  if (givenAnchor & (ANCHOR_MIDDLE | ANCHOR_BOTTOM)) height = font_.FitTo(text, width).GetHeight();
  y = GetBoxTop(y, height, givenAnchor);
  if (!(anchor & VERTICAL)) anchor |= ANCHOR_MIDDLE;
  return TextLayout::Draw(*this, text, x, y, width, static_cast<float>(height), color_, GetLineSpace(), anchor);
}

float Graphics::DrawTextBold(std::string_view text, float x, float y, float width, int color, int anchor,
                             const TextFormat& format) {
  return DrawInBox(*this, text, x, y, width, color, anchor, format,
                   [this](auto draw) { ForEachOutline(*this, GetOutlineQuality(), draw); });
}

float Graphics::DrawTextShadow(std::string_view text, float x, float y, float width, int color, int anchor,
                               const TextFormat& format) {
  x += std::min(width, 0.f);
  return DrawInBox(*this, text, x, y, std::abs(width), color, anchor, format,
                   [](auto draw) { ForEachShadow(BOX_SHADOW, draw); });
}
