/*
 * Converts between packed ints, separate channels and engine::Color by way of Color. The RGB
 * variants add the bits of BLACK, whatever the upper bits of their input were.
 */
#include "framework/graphics/Graphics.h"
#include "framework/runtime/Color.h"

int Graphics::GetColorOfRGB(int r, int g, int b, int a) { return Color(r, g, b, a); }

Graphics::ARGB Graphics::GetColorElements(int color) {
  const Color elements(color);
  return {elements.A, elements.R, elements.G, elements.B};
}

engine::Color Graphics::ArgbToColor(int argb) { return Color(argb); }

engine::Color Graphics::RgbToColor(int rgb) { return ArgbToColor(rgb | BLACK); }

int Graphics::ColorToArgb(engine::Color color) { return Color(color); }

int Graphics::ColorToRgb(engine::Color color) { return ColorToArgb(color) | BLACK; }
