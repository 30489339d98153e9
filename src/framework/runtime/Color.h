#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "engine/render/Geometry.h"

class InputStream;
class OutputStream;

/// A colour as the drawing code packs it: 0xAARRGGBB. Converts to and from that int and the engine's colour.
struct Color {
  std::uint8_t A = 0, R = 0, G = 0, B = 0;

  constexpr Color() = default;
  constexpr Color(int argb)
      : A(static_cast<std::uint8_t>(argb >> 24)),
        R(static_cast<std::uint8_t>(argb >> 16)),
        G(static_cast<std::uint8_t>(argb >> 8)),
        B(static_cast<std::uint8_t>(argb)) {}
  /// Numbers outside 0 to 255 count as the nearer of the two.
  Color(int r, int g, int b, int a = 255);
  Color(const engine::Color& color);
  void Set(int r, int g, int b, int a = 255) { *this = Color(r, g, b, a); }

  constexpr int GetArgb() const { return A << 24 | R << 16 | G << 8 | B; }
  constexpr operator int() const { return GetArgb(); }
  engine::Color GetColor() const;
  operator engine::Color() const { return GetColor(); }
  constexpr std::array<int, 1> Numbers() const { return {*this}; }
  /// "ARGB(255,255,0,0)"
  std::string ToString() const;

  // As that int; defined with the streams.
  void Serialize(OutputStream& stream) const;
  void Deserialize(InputStream& stream);
};
