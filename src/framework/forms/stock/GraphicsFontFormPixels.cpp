/*
 * Turns a screenshot of coded text into the finished picture in two steps. CutOut finds what
 * differs from the blue background, cuts it out with a margin and smooths its edges, using
 * AntiAliasing to pick the pixels along rows and columns. Convert takes that result, turns blue
 * into transparency, lets FontPalette translate the coded mixtures into the entry's colours, lays
 * them over a shadow and trims the rest. FontPixels is the buffer that both steps work on.
 */
#include <algorithm>
#include <cmath>
#include <optional>

#include "framework/forms/stock/GraphicsFontForm.h"
#include "framework/graphics/images/Image.h"
#include "framework/runtime/containers/ArrayUtil.h"
#include "framework/runtime/math/Graph.h"

// From a captured text in coded colours to the finished picture.

namespace {

using FontPixel = engine::Color;
constexpr FontPixel CODED_BACKGROUND{0, 0, 1, 1}, CLEAR_PIXEL{0, 0, 0, 0};

struct FontPixels {
  FontPixels(int width, int height) : width(width), height(height), pixels(width * height, CLEAR_PIXEL) {}
  explicit FontPixels(const Image& image)
      : width(image.GetWidth()), height(image.GetHeight()), pixels(image.GetPixels(0, 0, width, height)) {}

  FontPixel& At(int x, int y) { return pixels[y * width + x]; }
  const FontPixel& At(int x, int y) const { return pixels[y * width + x]; }

  /// Beyond the edges lies background.
  FontPixels Cut(const Rect& box) const {
    FontPixels part(box.Width, box.Height);
    const Rect whole(0, 0, width, height);
    for (int y = 0; y < box.Height; ++y) {
      for (int x = 0; x < box.Width; ++x) {
        part.At(x, y) = whole.Contains(box.X + x, box.Y + y) ? At(box.X + x, box.Y + y) : CODED_BACKGROUND;
      }
    }
    return part;
  }

  /// Around the pixels for which `counts` holds; none without any.
  template <class Predicate>
  std::optional<Rect> FindBox(Predicate counts) const {
    // GetTrimArea is told what to trim, hence the negation; a negative X means that nothing was
    // left.
    const Rect box = ArrayUtil::GetTrimArea(width, height, [&](int x, int y) { return !counts(At(x, y)); });
    return box.X < 0 ? std::nullopt : std::optional(box);
  }

  Ref<Image> ToImage() const {
    const Ref<Image> image = Image::CreateImage(width, height, Image::Format::ARGB32);
    image->SetPixels(0, 0, width, height, pixels);
    return image;
  }

  // Declared before `pixels`, because the constructor from an image reads both to fill it.
  int width, height;
  std::vector<FontPixel> pixels;
};

bool IsRedDominant(const FontPixel& pixel) {
  constexpr float lead = 30 / 255.0f;
  return pixel.r - pixel.g > lead && pixel.r - pixel.b > lead;
}

/// `share` of the first, the rest of the second.
FontPixel MixPixels(const FontPixel& first, const FontPixel& second, float share, float alpha) {
  const auto mix = [share](float a, float b) { return a * share + b * (1 - share); };
  return {mix(first.r, second.r), mix(first.g, second.g), mix(first.b, second.b), alpha};
}

FontPixel WithAlpha(const FontPixel& color, float alpha) { return {color.r, color.g, color.b, alpha}; }

/// One row or column: `length` pixels from `first` on, `stride` apart.
void SmoothLine(FontPixels& work, const FontPixels& untouched, int first, int stride, int length) {
  // Patterns are sought in `work`, which earlier passes have changed, but the averages come from
  // `untouched`, so that repeated passes don't blur what is blurred already.
  std::vector<FontPixel> line;
  for (int index = 0; index < length; ++index) line.push_back(work.pixels[first + index * stride]);
  std::vector<bool> marked(length);
  GraphicsFontForm::AntiAliasing(line, marked);
  for (int index = 1; index < length - 1; ++index) {
    if (!marked[index]) continue;
    FontPixel average = CLEAR_PIXEL;
    int count = 0;
    for (const int neighbour : {index - 1, index, index + 1}) {
      const FontPixel& pixel = untouched.pixels[first + neighbour * stride];
      // A running mean that leaves out the red body: the shares are 1, 1/2 and 1/3, so 0, 0.6 and
      // 0.9 go through 0 and 0.3 to 0.5.
      if (!IsRedDominant(pixel)) average = MixPixels(pixel, average, 1.0f / ++count, 1);
    }
    if (count > 0) work.pixels[first + index * stride] = average;
  }
}

/// The colours of one entry, for a text whose body covers the rows of `body`.
class FontPalette {
 public:
  FontPalette(const GraphicsFont::Data& data, const Rect& body)
      : data_(data), body_(body), outer_(Outline(0)), inner_(Outline(1)) {}

  bool HasInner() const { return inner_.a > 0; }

  /// None for a mixture that has no meaning.
  std::optional<FontPixel> Decode(const FontPixel& coded, int y) const {
    const auto [r, g, b, a] = coded;
    const bool hasOutline = HasInner() || outer_.a > 0;
    // Body mixed with its surroundings. Beside a white inner outline green tells the outline's
    // share: (1, 0.25, 0.25) is a quarter outline, the rest fill. Beside a black outline red is
    // the share of the fill, and without outlines, against blue, it is the opacity.
    if (r > g && a == 1 && (r > b || !hasOutline)) {
      if (HasInner()) return MixPixels(inner_, Fill(y), g, a);
      return hasOutline ? MixPixels(Fill(y), outer_, r, a) : WithAlpha(Fill(y), r);
    }
    if (r == 0 && g == 0 && b == 0) return WithAlpha(outer_, a);
    // Greys lie between the white inner and the black outer outline, so 0.7 means 70 percent
    // inner. Without an inner outline the outer colour is taken whole.
    if (std::abs(r - g) < 0.5f && std::abs(r - b) < 0.5f) return MixPixels(inner_, outer_, HasInner() ? r : 0, a);
    // An outline fading into the blue background: (0.3, 0.3, 1) is white that covers 30 percent.
    if (r == g && r < b) return HasInner() ? WithAlpha(inner_, g) : WithAlpha(outer_, 1 - b);
    return std::nullopt;
  }

 private:
  FontPixel Outline(int index) const {
    return index < data_.OutlineColors.Length() ? data_.OutlineColors[index] : CLEAR_PIXEL;
  }

  FontPixel Fill(int y) const {
    // Two colours make one gradient over the body; with three, a body of 9 rows goes from the
    // first to the second in rows 0 to 3 and on to the third in rows 4 to 8. Colours after the
    // third are not used.
    const int colors = data_.FontColors.Length(), row = y - body_.Y, upperHalf = body_.Height / 2;
    if (colors == 0) return {0, 0, 0, 1};
    if (colors == 1) return data_.FontColors[0];
    if (colors == 2) return Gradient(0, body_.Height, row);
    return row < upperHalf ? Gradient(0, upperHalf, row) : Gradient(1, body_.Height - upperHalf, row - upperHalf);
  }

  /// From the fill colour `index` to the next one.
  FontPixel Gradient(int index, int rows, int row) const {
    const Array<int>& easings = data_.FontColorEasing;
    const int easing = easings.empty() ? 0 : easings[std::min(index, easings.Length() - 1)];
    const FontPixel &from = data_.FontColors[index], &to = data_.FontColors[index + 1];
    const auto ease = [&](float v0, float v1) { return Graph::Easing(v0, v1, rows, row, easing); };
    return {ease(from.r, to.r), ease(from.g, to.g), ease(from.b, to.b), 1};
  }

  // Declared first, because Outline() reads it while outer_ and inner_ are initialised. The entry
  // must outlive the palette.
  const GraphicsFont::Data& data_;
  Rect body_;
  FontPixel outer_, inner_;
};

FontPixels CastShadow(const FontPixels& text, const FontPixel& color, bool hasInnerOutline) {
  constexpr int drop = 2;
  FontPixels shadow(text.width, text.height);
  if (color.a <= 0) return shadow;
  for (int y = 0; y + drop < text.height; ++y) {
    for (int x = 0; x < text.width; ++x) {
      const FontPixel& pixel = text.At(x, y);
      if (pixel.a <= 0) continue;
      // The shadow colour's own alpha merely switches the shadow on; its strength follows the
      // text. Without an inner outline blue is the background's share, so (0.6, 0, 0.4) casts 0.6.
      // White holds blue as well, so with an inner outline the pixel's alpha is taken.
      shadow.At(x, y + drop) = WithAlpha(color, pixel.a == 1 && !hasInnerOutline ? 1 - pixel.b : pixel.a);
    }
  }
  return shadow;
}

}  // namespace

Ref<Image> GraphicsFontForm::CutOut(const Image& screen, const Rect& area, int margin) {
  constexpr int rounds = 2;
  const FontPixels captured(screen);
  const auto text = captured.Cut(area).FindBox([](const FontPixel& pixel) { return pixel != CODED_BACKGROUND; });
  if (!text) return nullptr;
  // The box found is relative to `area`, so both offsets add up: area 15, text 8 and margin 7
  // start the cut at 16. Cutting from the whole capture lets the margin reach beyond `area`.
  const FontPixels untouched = captured.Cut(
      {area.X + text->X - margin, area.Y + text->Y - margin, text->Width + 2 * margin, text->Height + 2 * margin});
  FontPixels work = untouched;
  for (int round = 0; round < rounds; ++round) {
    for (int y = 0; y < work.height; ++y) SmoothLine(work, untouched, y * work.width, 1, work.width);
    for (int x = 0; x < work.width; ++x) SmoothLine(work, untouched, x, work.width, work.height);
  }
  return work.ToImage();
}

void GraphicsFontForm::AntiAliasing(std::span<const engine::Color> line, std::vector<bool>& check) {
  constexpr int shortestPattern = 2, longestPattern = 4;
  constexpr float similar = 50, roughlySimilar = 100;
  const int length = static_cast<int>(line.size());
  const auto isLevel = [&](int index) { return CheckPixel(line[index], line[index + 1], similar); };
  const auto repeats = [&](int start, int copy, int period) {
    for (int index = 0; index < period; ++index) {
      if (IsRedDominant(line[copy + index]) || isLevel(copy + index) != isLevel(start + index)) return false;
    }
    // Compared with the copy just before and not with the first one, so a slow drift of colour
    // along the edge still counts as a repeat.
    return CheckPixel(line[copy - period], line[copy], roughlySimilar);
  };
  for (int start = 0; start < length; ++start) {
    if (IsRedDominant(line[start])) continue;
    // The pattern reaches to the second step.
    int period = 0;
    // Two blue and two black pixels in turn give level, step, level, step, a period of 4. When the
    // line ends before a second step, the loop below finds no room for a copy.
    for (int steps = 0; steps < 2 && start + period + 1 < length; ++period) steps += !isLevel(start + period);
    if (period < shortestPattern || period > longestPattern) continue;
    // The bound keeps one pixel after the copy, which isLevel reads as the right-hand neighbour.
    // The first occurrence is not marked, just its copies.
    for (int copy = start + period; copy < length - period && repeats(start, copy, period); copy += period) {
      std::fill_n(check.begin() + copy, period, true);
    }
  }
}

bool GraphicsFontForm::CheckPixel(const engine::Color& p1, const engine::Color& p2, float max) {
  return std::max({std::abs(p1.r - p2.r), std::abs(p1.g - p2.g), std::abs(p1.b - p2.b)}) < max / 255;
}

Ref<Image> GraphicsFontForm::Convert(const GraphicsFont::Data& data, const Image& img) {
  FontPixels text(img);
  for (FontPixel& pixel : text.pixels) {
    // Pure blue becomes fully clear, and black at the rim, such as (0, 0, 0.25), becomes black
    // with alpha 0.75. CastShadow and Decode rely on this.
    if (pixel.r == 0 && pixel.g == 0 && pixel.b > 0 && pixel.a > 0) pixel = {0, 0, 0, 1 - pixel.b};
  }
  const Rect whole(0, 0, text.width, text.height);
  const auto isBody = [](const FontPixel& pixel) { return pixel == FontPixel{1, 0, 0, 1}; };
  // Just the pure red pixels set the rows of the gradient, not the mixed ones at the rim; with
  // none, the whole picture does.
  const FontPalette palette(data, text.FindBox(isBody).value_or(whole));

  FontPixels result = CastShadow(text, data.ShadowColor, palette.HasInner());
  for (int y = 0; y < text.height; ++y) {
    for (int x = 0; x < text.width; ++x) {
      const std::optional<FontPixel> color = palette.Decode(text.At(x, y), y);
      if (!color) continue;
      FontPixel& shadow = result.At(x, y);
      // The text covers the shadow by its own alpha, and the alphas add up to 1 at most: 0.7 over
      // 0.5 gives 1.
      shadow = shadow.a > 0 ? MixPixels(*color, shadow, color->a, std::min(1.0f, color->a + shadow.a)) : *color;
    }
  }
  return result.Cut(result.FindBox([](const FontPixel& pixel) { return pixel.a != 0; }).value_or(whole)).ToImage();
}
