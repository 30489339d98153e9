#pragma once

#include <string>
#include <string_view>

#include "base/Array.h"

class Graphics;

// The message window without zoom and button plates, 212 wide.

/// Leaves the origin at the window's corner.
void DrawPlainMessage(Graphics& g, std::string_view text);
/// Captions `pitch` apart, the selected one on a bar. With `touch` a tap on one chooses it.
void DrawCaptionRow(Graphics& g, const Array<std::string>& captions, int select, int y = 98, int pitch = 48,
                    bool touch = false);
