#pragma once

#include <array>
#include <string_view>

#include "base/Array.h"

class Graphics;

void DrawBox(Graphics& g, int x, int y, int width, int height, int borderColor, int bgColor);
/// Light blue, with a shadow at the right and the bottom.
void DrawBox(Graphics& g, int x, int y, int w, int h);
/// With an outer and an inner border.
void DrawBox2(Graphics& g, int x, int y, int width, int height, int borderColor1, int borderColor2, int bgColor);
void DrawBox2(Graphics& g, int x, int y, int width, int height, const std::array<int, 3>& colors);
/// The blue box at the foot of the president's screens.
void DrawBottomBox(Graphics& g, int x, int y, int w, int h);
void DrawBottomBox(Graphics& g, std::string_view str, int x, int y, int w, int h);
/// A grey line of 193 x 19 in the middle of a window.
void DrawBottomTextBox(Graphics& g, int y, int winWidth);
void DrawBottomTextBox(Graphics& g, std::string_view str, int y, int winWidth, int textColor);
/// Fills the view.
void DrawDevelopMenuBg(Graphics& g, int ofx, int ofy);
/// Empty cells 17 pixels apart. A column whose colour is -1 isn't filled.
void DrawTable(Graphics& g, int x, int y, int row, int column, const Array<int>& widths,
               const Array<int>& columnColors);

/// An item's slot, 33 x 32.
void DrawItemBox(Graphics& g, int x, int y, bool highlight, bool select = false, bool isDark = false);
/// `anchor` 1 is the left end.
void DrawItemMiniStar(Graphics& g, int x, int y, int num, int anchor = 1);
/// `num` full hearts of `max`, or of three.
void DrawHearts(Graphics& g, int num, int max, int x, int y);
void DrawHearts(Graphics& g, int num, int x, int y);
