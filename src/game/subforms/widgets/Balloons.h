#pragma once

#include <string_view>

class Graphics;

/// A one-line speech balloon as wide as its text, above y. `flipmode` mirrors the tail.
void DrawFukidashi2(Graphics& g, std::string_view str, int x, int y, int anchor, int flipmode);
/// The same from x on, `addWidth` wider and with the tail moved; `anchor` places the text. Returns where it ends.
int DrawFukidashi3(Graphics& g, std::string_view str, int x, int y, int addWidth, int anchor, int flipmode,
                   int fukiOffsetX);
/// Text with an outline of one pixel.
void DrawBorderString(Graphics& g, std::string_view str, int x, int y, int strColor, int borderColor, int anchor);
