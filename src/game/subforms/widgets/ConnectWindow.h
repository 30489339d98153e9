#pragma once

#include <string_view>

class Graphics;

/// The small window in the middle of the view that shows a request under way. `frame` is the screen's `frame_`.
void DrawConnect(Graphics& g, std::string_view text, bool isTransmitting, int frame);
