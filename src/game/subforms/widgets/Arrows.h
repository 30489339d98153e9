#pragma once

class Graphics;
struct TouchOption;

// `frame` is the screen's `frame_`.

/// The bobbing finger; `flip` 1 points left. Without a frame it follows the top screen's.
void DrawFinger(Graphics& g, int dx, int dy, int flip = 1);
void DrawFinger(Graphics& g, int dx, int dy, int flip, int frame);
void DrawStillFinger(Graphics& g, int x, int y, int flip);
/// Two arrows, `space` apart, that move outward.
void DrawSideArrow(Graphics& g, int centerX, int y, int space, int frame);
/// Arrows at x and x + w; `draws` is the screen's `draw_`. With `addTouch` holding one holds its key.
void DrawLRArrow(Graphics& g, int x, int y, int w, int draws, bool addTouch = true);
/// The arrows that turn a page. A touch on one reports `id` with the left or the right key.
void DrawArrowPair(Graphics& g, int id, int leftX, int rightX, int y, const TouchOption& left,
                   const TouchOption& right);
/// The touch areas of an up and a down arrow.
void DrawArrowUD(Graphics& g, int x, int y, int frame);
