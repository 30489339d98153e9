/*
 * Builds the friend screen's frames, bands and gradients from lines and filled rectangles. The
 * methods keep no state, and where shapes overlap the later one covers the earlier, so the order
 * of drawing matters.
 */
#include "game/online/friends/FriendPanels.h"

#include <algorithm>
#include <span>
#include <utility>

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"

void FriendPanels::FillFramed(Graphics& g, int x, int y, int w, int h, std::initializer_list<int> colors) {
  const std::span<const int> all(colors);
  // Needs at least one colour. Each frame moves the corner by 1 and shrinks the size by 2: 196 x
  // 32 with two colours leaves a fill of 194 x 30.
  for (const int frame : all.first(all.size() - 1)) {
    g.DrawRect2(x++, y++, w, h, frame);
    w -= 2, h -= 2;
  }
  g.FillRect(x, y, w, h, all.back());
}

void FriendPanels::DrawFrames(Graphics& g, int x, int y, int w, int h, std::initializer_list<int> colors) {
  for (int inset = 0; const int frame : colors) {
    g.DrawRect(x + inset, y + inset, w - 2 * inset, h - 2 * inset, frame);
    ++inset;
  }
}

void FriendPanels::FillRectShadow(Graphics& g, int x, int y, int w, int h, int frame, int shadow, int fill) {
  FillFramed(g, x, y, w, h, {frame, shadow});
  // At 10 x 10 the shadow covers 8 x 8 and the fill 7 x 7, which leaves one column at the right
  // and one row at the bottom.
  g.FillRect(x + 1, y + 1, w - 3, h - 3, fill);
}

void FriendPanels::DrawDotLine(Graphics& g, int x1, int y1, int x2, int y2, int color) {
  for (int x = x1; x < x2; x += 3) g.DrawLine(x, y1, x + 1, y2, 1, color);
}

void FriendPanels::DrawGradation(Graphics& g, int x, int y, int w, int h, const Channels& top, const Channels& bottom,
                                 int startRow) {
  constexpr int bandHeight = 4;
  if (w < 1) return;
  const int bands = h / bandHeight + 1;
  int rows = startRow % bandHeight > 0 ? startRow % bandHeight : bandHeight;
  for (int band = startRow / bandHeight, done = 0; done < h; ++band) {
    const auto channel = [&](int index) {
      // A large startRow can take band past bands, and so the colour past `bottom`; the clamp
      // keeps each channel valid.
      return std::clamp(ToInt(top[index] + double(bottom[index] - top[index]) * band / bands), 0, 255);
    };
    g.FillRect(x, y + done, w, std::min(rows, h - done), Rgb(channel(0), channel(1), channel(2)));
    // Adds the rows of this band and sets four for the next.
    done += std::exchange(rows, bandHeight);
  }
}

void FriendPanels::DrawObi(Graphics& g, int x, int y, int w, int h, int line, int fill) {
  for (const int row : {y, y + h - 1}) g.FillRect(x, row, w, 1, line);
  g.FillRect(x, y + 1, w, h - 2, fill);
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
