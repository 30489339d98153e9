/*
 * Measures and draws small pictures that stand among characters, enlarged by the font's height
 * over 12. What a tag sets takes precedence over the picture's own values. The picture holds no
 * clock: the caller turns its count of draws into a frame with GetFrame and hands that same frame
 * to GetBounds and Draw, which share OriginOf and so start from one origin.
 */
#include "framework/graphics/text/Pictograph.h"

#include <algorithm>

#include "base/Numbers.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/graphics/text/Font.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/text/StringEx.h"

namespace {

float Enlargement(const Font& font) { return static_cast<float>(font.GetHeight()) / 12; }

/// Letters stand lower than the characters of these languages.
bool HasTallCharacters() {
  const std::string language = StringEx::ToLowerCase(Host::Get().LanguageCode().substr(0, 2));
  return language == "ja" || language == "ko" || language == "zh";
}

Rect FrameBounds(const Seb& seb, int frame) { return seb.GetMaxFrame() > 0 ? seb.GetBRect(frame) : seb.GetBRect(); }

/// The picture's origin, seen from the top left of its place in the text.
engine::Vec2 OriginOf(const Pictograph& picture, const Font& font, const Pictograph::Options& options) {
  // The extra 1 is also a unit of a 12-pixel text: with a font 24 pixels high, x 3 and y 0 give
  // (6, 2) in English and (6, 0) in Japanese.
  const int x = options.x.value_or(picture.X), y = options.y.value_or(picture.Y) + (HasTallCharacters() ? 0 : 1);
  return {Enlargement(font) * static_cast<float>(x), Enlargement(font) * static_cast<float>(y)};
}

}  // namespace

Pictograph::Pictograph(std::string key, Ref<::Seb> seb, int frame, int wait, int x, int y, int margin, int scale,
                       bool enableColor)
    : Key(std::move(key)),
      Seb(std::move(seb)),
      Frame(frame),
      Wait(std::max(wait, 1)),
      X(x),
      Y(y),
      Margin(margin),
      Scale(scale),
      EnableColor(enableColor) {}

float Pictograph::GetWidth(const Font& font, const Options& options) const {
  const bool isAnimated = options.frame.value_or(Frame) == ALL_FRAMES;
  // An animated picture uses bounds that depend on no frame, so the text behind it doesn't shift
  // while it plays.
  const Rect bounds = isAnimated ? Seb->GetBRect() : FrameBounds(*Seb, GetFrame(options, 0));
  float right = static_cast<float>(bounds.Right()), bottom = static_cast<float>(bounds.Bottom());
  Transform.MapPoints(right, bottom);
  // Integer arithmetic: a sum of 13 at 50 percent gives 6, which a font 24 pixels high turns into
  // 12.
  const int width = (options.x.value_or(X) + Margin + ToInt(right + 0.9f)) * Scale / 100;
  return static_cast<float>(ToInt(Enlargement(font) * static_cast<float>(width) + 0.01f));
}

int Pictograph::GetFrame(const Options& options, int draws) const {
  // Counting at least one frame keeps the clamp's range valid and the remainder below from
  // dividing by zero.
  const int frames = std::max(Seb->GetMaxFrame(), 1), frame = options.frame.value_or(Frame);
  if (frame != ALL_FRAMES) return std::clamp(frame, 0, frames - 1);
  // With 4 frames and a wait of 3, draw 7 shows frame 2 and draw 12 starts again at 0.
  return draws / std::max(options.wait.value_or(Wait), 1) % frames;
}

RectF Pictograph::GetBounds(const Font& font, const Options& options, int frame) const {
  const engine::Vec2 origin = OriginOf(*this, font, options);
  const RectF bounds = FrameBounds(*Seb, frame) * Enlargement(font);
  return {origin.x + bounds.X, origin.y + bounds.Y, bounds.Width, bounds.Height};
}

void Pictograph::Draw(Graphics& g, const Font& font, const Options& options, int frame, float x, float y) const {
  const engine::Vec2 origin = OriginOf(*this, font, options);
  const float scale = Enlargement(font) * static_cast<float>(Scale) / 100;
  const MatrixGuard place(g, Matrix(Transform).PostScale(scale, scale).PostTranslate(x + origin.x, y + origin.y));
  const int color = g.GetColor();
  for (int layer = 0; layer < Seb->GetLayersNum(); ++layer) {
    // The tint ends with each pass of the loop, so it can't reach a following layer that has a
    // blend mode of its own.
    std::optional<BlendModeGuard> tint;
    if (EnableColor && Seb->GetSprite(frame, layer).Blend == Sprite::BLEND_NONE) {
      tint.emplace(g, Graphics::BLEND_LIGHT, color);
    }
    Seb->Draw(g, 0, 0, frame, layer);
  }
}
