#pragma once

#include <string>
#include <string_view>

#include "base/Array.h"

class Graphics;

/// The window of a dialog (DialogBase) without its zoom. Leaves the origin at the window's corner.
void DrawPlainMessage(Graphics& g, std::string_view text, const Array<std::string>& buttons, int select = 0);
