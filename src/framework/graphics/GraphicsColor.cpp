#include <algorithm>

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"

namespace {

int Pack(int a, int r, int g, int b) {
  const auto byte = [](int part) { return static_cast<unsigned>(std::clamp(part, 0, 255)); };
  return static_cast<int>(byte(a) << 24 | byte(r) << 16 | byte(g) << 8 | byte(b));
}

float ToPart(int byte) { return static_cast<float>(byte) / 255; }

int ToByte(float part) { return ToInt(part * 255 + 0.001f); }

}  // namespace

int Graphics::GetColorOfRGB(int r, int g, int b, int a) { return Pack(a, r, g, b); }

Graphics::ARGB Graphics::GetColorElements(int color) {
  return {color >> 24 & 0xFF, color >> 16 & 0xFF, color >> 8 & 0xFF, color & 0xFF};
}

engine::Color Graphics::ArgbToColor(int argb) {
  const auto [a, r, g, b] = GetColorElements(argb);
  return {ToPart(r), ToPart(g), ToPart(b), ToPart(a)};
}

engine::Color Graphics::RgbToColor(int rgb) { return ArgbToColor(rgb | BLACK); }

int Graphics::ColorToArgb(engine::Color color) {
  return Pack(ToByte(color.a), ToByte(color.r), ToByte(color.g), ToByte(color.b));
}

int Graphics::ColorToRgb(engine::Color color) { return Pack(255, ToByte(color.r), ToByte(color.g), ToByte(color.b)); }
