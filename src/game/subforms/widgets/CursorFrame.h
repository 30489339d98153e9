#pragma once

class Graphics;

/// The pulsing green frame around a list's selection, with the finger at its right end and, for `addLR`, side arrows.
void DrawCursorFrame(Graphics& g, int dx, int dy, int width, int height, int frame, bool finger = true,
                     bool addLR = false);
