/*
 * Splits a render mode into the draws that produce it and works out the colour for each.
 * RenderPasses picks one or two draws from the operator and both factors, and doubles them for a
 * mixed image. While drawing, each pass weakens colours by its ratios, after a tint for shapes and
 * before a light.
 */
#include "framework/graphics/RenderPass.h"

#include "framework/graphics/Graphics.h"

namespace {

engine::Color Weaken(engine::Color color, int colorRatio, int alphaRatio) {
  const float part = static_cast<float>(colorRatio) / 255;
  return {color.r * part, color.g * part, color.b * part, color.a * static_cast<float>(alphaRatio) / 255};
}

engine::Color Light(engine::Color color, const BlendMode& blend) {
  if (blend.mode != Graphics::BLEND_LIGHT) return color;
  const engine::Color light = Graphics::ArgbToColor(blend.color);
  return {color.r * light.r * light.a, color.g * light.g * light.a, color.b * light.b * light.a, color.a};
}

engine::Color Tint(engine::Color color, const BlendMode& blend) {
  if (blend.mode != Graphics::BLEND_COLOR) return color;
  const engine::Color tint = Graphics::ArgbToColor(blend.color);
  // The tint's alpha is its share: 0.2 under a tint of 1 with alpha 0.5 becomes 0.6.
  const auto mix = [&](float part, float other) { return other * tint.a + part * (1 - tint.a); };
  return {mix(color.r, tint.r), mix(color.g, tint.g), mix(color.b, tint.b), color.a};
}

}  // namespace

bool RenderMode::IsReplace() const {
  return srcRatio >= 255 && (op == Graphics::OP_REPL || (op == Graphics::OP_ADD && dstRatio == 0));
}

// The material tints images, for it knows their colours.
engine::Color RenderPass::ImageColor(engine::Color color, const BlendMode& blend) const {
  return Light(Weaken(color, colorRatio, alphaRatio), blend);
}

engine::Color RenderPass::ShapeColor(engine::Color color, const BlendMode& blend) const {
  // The tint goes in before the weakening, so that colorRatio scales it too.
  return ImageColor(IsGroundOnly() ? color : Tint(color, blend), blend);
}

RenderPasses::RenderPasses(const RenderMode& mode, bool mixed) {
  const auto [op, source, ground] = mode;
  if (mode.IsReplace() || (op != Graphics::OP_ADD && op != Graphics::OP_SUB)) {
    Add({.colorRatio = source});
  } else if (source + ground == 255) {
    Add({.mode = mode, .alphaRatio = source});
  } else {
    // Factors that don't add up to 255 take two draws. Source 100 and ground 200 first weaken the
    // ground with alpha 55, then add the source with alpha 100. A ground of 255 or a source of 0
    // saves its draw.
    if (ground < 255) Add({.mode = RenderMode{op, 0, ground}, .alphaRatio = 255 - ground});
    if (source >= 1) Add({.mode = RenderMode{op, source, 255}, .alphaRatio = source});
  }
  if (!mixed) return;
  // `plain` is fixed beforehand because Add raises count_. Two draws become four, which fills
  // passes_: both opaque ones first, then both translucent ones.
  for (int i = 0, plain = count_; i < plain; ++i) {
    passes_[i].opaTransOrder = 1;
    Add(passes_[i]);
    passes_[count_ - 1].opaTransOrder = 2;
  }
}
