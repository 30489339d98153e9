#pragma once

#include <array>

class Graphics;

/// A vertical colour ramp that is drawn in bands of `step` rows.
struct Ramp {
  /// Red, green, blue.
  using Channels = std::array<int, 3>;
  static constexpr Channels ChannelsOf(int color) { return {color >> 16 & 0xFF, color >> 8 & 0xFF, color & 0xFF}; }

  /// At least one band is drawn, and the last one ends at the lower edge, however tall that makes it.
  void Fill(Graphics& g, int x, int y, int w, int h, int bands) const;

  Channels start, end;
  int step;
};
