#include "game/online/friends/FriendPanels.h"

#include <algorithm>
#include <span>

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"

void FriendPanels::FillFramed(Graphics& g, int x, int y, int w, int h, std::initializer_list<int> colors) {
  const std::span<const int> all(colors);
  for (const int frame : all.first(all.size() - 1)) {
    g.DrawRect2(x++, y++, w, h, frame);
    w -= 2, h -= 2;
  }
  g.FillRect(x, y, w, h, all.back());
}

void FriendPanels::DrawGradation(Graphics& g, int x, int y, int w, int h, const Channels& top, const Channels& bottom) {
  constexpr int bandHeight = 4;
  const int bands = h / bandHeight + 1;
  for (int band = 0; band * bandHeight < h; ++band) {
    const auto channel = [&](int index) {
      return ToInt(top[index] + double(bottom[index] - top[index]) * band / bands);
    };
    const int offset = band * bandHeight;
    g.FillRect(x, y + offset, w, std::min(bandHeight, h - offset), Rgb(channel(0), channel(1), channel(2)));
  }
}

void FriendPanels::DrawBonusObi(Graphics& g, int x, int y, int w, int h, int edge, int line, int fill) {
  constexpr int edgeHeight = 5, rimHeight = edgeHeight + 1;
  if (h <= edgeHeight) return;
  g.FillRect(x, y, w, edgeHeight, edge);
  if (h > rimHeight) g.FillRect(x, y + edgeHeight, w, 1, line);
  if (h > 2 * rimHeight) g.FillRect(x, y + rimHeight, w, h - 2 * rimHeight, fill);
  if (h > rimHeight) g.FillRect(x, y + h - rimHeight, w, 1, line);
  g.FillRect(x, y + h - edgeHeight, w, edgeHeight, edge);
}
