/*
 * Draws three nested outlines that shrink and grow by a pixel, and on request the finger and the
 * side arrows.
 */
#include "game/subforms/widgets/CursorFrame.h"

#include "framework/graphics/Graphics.h"
#include "game/screens/AppData.h"
#include "game/subforms/widgets/Arrows.h"

void DrawCursorFrame(Graphics& g, int dx, int dy, int width, int height, int frame, bool finger, bool addLR) {
  const int inset = frame / 6 % 2;
  // For a `width` of 100 the outer outline is 102 wide from dx - 1, then 100 wide from dx, six
  // frames each.
  const int x = dx + inset, y = dy + inset, w = width + 2 - 2 * inset, h = height + 2 - 2 * inset;
  g.DrawRect(x - 1, y - 1, w, h, AppData::DEF_MENU_CURSOR_BORDER_COLOR1);
  g.DrawRect(x, y, w - 2, h - 2,
             inset == 0 ? AppData::DEF_MENU_CURSOR_BORDER_COLOR3 : AppData::DEF_MENU_CURSOR_BORDER_COLOR2);
  g.DrawRect(x + 1, y + 1, w - 4, h - 4, AppData::DEF_MENU_CURSOR_BORDER_COLOR1);
  if (addLR) DrawSideArrow(g, dx + width / 2, dy + 8, width / 2 * 2 - 10, frame);
  // Placed from the pulsing frame, so it moves along and needs no bob of its own.
  if (finger) DrawStillFinger(g, x + w - 6, y + h / 2 - 3, Graphics::FLIP_HORIZONTAL);
}
