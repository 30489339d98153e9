/*
 * Paints the ramp from top to bottom as plain rectangles, each in the colour that belongs to its
 * top row.
 */
#include "game/screens/toolkit/Ramp.h"

#include <algorithm>

#include "framework/graphics/Graphics.h"

void Ramp::Fill(Graphics& g, int x, int y, int w, int h, int bands) const {
  if (w < 1 || h < 1) return;
  const int last = std::max(bands - 1, 0);
  for (int band = 0; band <= last; ++band) {
    // With h 40, step 10 and 4 bands the percentages are 0, 25, 50 and 75, so the last band stops
    // short of `end`.
    const int top = band * step, percent = top * 100 / h;
    const auto channel = [&](std::size_t i) { return start[i] + (end[i] - start[i]) * percent / 100; };
    g.SetColor(channel(0), channel(1), channel(2));
    g.FillRect(x, y + top, w, band < last ? step : h - top);
  }
}
