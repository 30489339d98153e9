#pragma once

#include <cstdint>

class Graphics;

/// An amount that ends at `right`, behind the money's icon. With `isUnaffordable` it is red.
void DrawBill(Graphics& g, std::int64_t amount, int right, int y, bool isUnaffordable = false);
/// The same, red when the company has less.
void DrawCheckedBill(Graphics& g, std::int64_t amount, int right, int y);
/// The experience of a power-up, in digits of that sprite. Only somebody at the top level gets none.
void DrawExpGain(Graphics& g, int exp, int digits, int right, int y);
/// The left edge of box `index` in a row of item boxes around `centerX`.
constexpr int ItemRowX(int centerX, int items, int index) { return centerX - (items * 35 - 2) / 2 + index * 35; }
