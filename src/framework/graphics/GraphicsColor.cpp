#include <algorithm>

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"

namespace {

int Pack(int a, int r, int g, int b) {
  const auto byte = [](int part) { return static_cast<unsigned>(std::clamp(part, 0, 255)); };
  return static_cast<int>(byte(a) << 24 | byte(r) << 16 | byte(g) << 8 | byte(b));
}

float Part(int argb, int shift) { return static_cast<float>(argb >> shift & 0xFF) / 255; }

int ToByte(float part) { return ToInt(part * 255 + 0.001f); }

}  // namespace

int Graphics::GetColorOfRGB(int r, int g, int b, int a) { return Pack(a, r, g, b); }

engine::Color Graphics::ArgbToColor(int argb) { return {Part(argb, 16), Part(argb, 8), Part(argb, 0), Part(argb, 24)}; }

engine::Color Graphics::RgbToColor(int rgb) { return {Part(rgb, 16), Part(rgb, 8), Part(rgb, 0), 1}; }

int Graphics::ColorToArgb(engine::Color color) {
  return Pack(ToByte(color.a), ToByte(color.r), ToByte(color.g), ToByte(color.b));
}

int Graphics::ColorToRgb(engine::Color color) { return Pack(255, ToByte(color.r), ToByte(color.g), ToByte(color.b)); }
