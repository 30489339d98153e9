/*
 * Draws boxes, tables and small item and heart widgets out of rectangles and common sprites. The
 * bordered boxes build on one another: DrawBox lays one border around a fill, DrawBox2 puts a
 * second border outside it, and the bottom boxes add fixed colours and a centred caption. Nothing
 * is kept between calls, and what is drawn later lies on top.
 */
#include "game/subforms/widgets/Boxes.h"

#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

namespace {

constexpr int BOX_TEXT_ANCHOR = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE, BOX_LINE_SPACE = 5;
constexpr int BOTTOM_TEXT_WIDTH = 193, BOTTOM_TEXT_HEIGHT = 19;

}  // namespace

void DrawBox(Graphics& g, int x, int y, int width, int height, int borderColor, int bgColor) {
  g.DrawRect2(x, y, width, height, borderColor);
  // One pixel in from the border on all sides, hence two less in width and height.
  g.FillRect(x + 1, y + 1, width - 2, height - 2, bgColor);
}

void DrawBox(Graphics& g, int x, int y, int w, int h) {
  // Drawn first, since the box then covers all of this outline but the right and bottom edges,
  // which stay as the shadow.
  g.DrawRect(x, y, w, h, AppData::DEF_SHADOW_COLOR_GRAY);
  DrawBox(g, x, y, w, h, AppData::DEF_BORDER_COLOR_BEIGE, AppData::DEF_BG_COLOR_LIGHT_AQUA);
}

void DrawBox2(Graphics& g, int x, int y, int width, int height, int borderColor1, int borderColor2, int bgColor) {
  g.DrawRect2(x, y, width, height, borderColor1);
  DrawBox(g, x + 1, y + 1, width - 2, height - 2, borderColor2, bgColor);
}

void DrawBox2(Graphics& g, int x, int y, int width, int height, const std::array<int, 3>& colors) {
  // The order is outer border, inner border, fill.
  DrawBox2(g, x, y, width, height, colors[0], colors[1], colors[2]);
}

void DrawBottomBox(Graphics& g, int x, int y, int w, int h) {
  DrawBox2(g, x, y, w, h, AppData::Rgb(0, 82, 130), AppData::Rgb(140, 194, 255), AppData::Rgb(48, 139, 255));
}

void DrawBottomBox(Graphics& g, std::string_view str, int x, int y, int w, int h) {
  DrawBottomBox(g, x, y, w, h);
  g.SetColor(AppData::DEF_COLOR_WHITE);
  Lib::DrawString2(g, str, x, y, w, h, BOX_TEXT_ANCHOR, BOX_LINE_SPACE);
}

void DrawBottomTextBox(Graphics& g, int y, int winWidth) {
  // A window 240 wide puts the left end at 120 - 96 = 24.
  DrawBox(g, winWidth / 2 - BOTTOM_TEXT_WIDTH / 2, y, BOTTOM_TEXT_WIDTH, BOTTOM_TEXT_HEIGHT,
          AppData::Rgb(191, 191, 191), AppData::Rgb(237, 237, 237));
}

void DrawBottomTextBox(Graphics& g, std::string_view str, int y, int winWidth, int textColor) {
  DrawBottomTextBox(g, y, winWidth);
  g.SetColor(textColor);
  Lib::DrawString2(g, str, winWidth / 2 - BOTTOM_TEXT_WIDTH / 2, y, BOTTOM_TEXT_WIDTH, BOTTOM_TEXT_HEIGHT,
                   BOX_TEXT_ANCHOR, BOX_LINE_SPACE);
}

void DrawDevelopMenuBg(Graphics& g, int ofx, int ofy) {
  const int width = GameView::GetInstance()->GetGameWidth(), height = GameView::GetInstance()->GetGameHeight();
  g.DrawRect2(ofx, ofy, width, height, AppData::DEF_COLOR_WHITE);
  g.DrawRect2(ofx + 1, ofy + 1, width - 2, height - 2, AppData::Rgb(31, 151, 255));
  // Starts inside the two borders, so it is two pixels in and four less in each direction.
  Lib::FillGradationRectV(g, ofx + 2, ofy + 2, width - 4, height - 4, AppData::Rgb(53, 44, 255),
                          AppData::Rgb(76, 179, 255), 10);
}

// Neighbouring cells share their border.
void DrawTable(Graphics& g, int x, int y, int row, int column, const Array<int>& widths,
               const Array<int>& columnColors) {
  constexpr int CELL_HEIGHT = 18, NO_FILL = -1;
  // `x` moves on by the width of the column just drawn, less the shared border: widths of 40 and
  // 30 from x = 10 put the second column at 49.
  for (int i = 0; i < column; x += widths[i++] - 1) {
    for (int j = 0; j < row; ++j) {
      const int top = y + (CELL_HEIGHT - 1) * j;
      g.DrawRect2(x, top, widths[i], CELL_HEIGHT, AppData::Rgb(109, 197, 232));
      if (columnColors[i] != NO_FILL) g.FillRect(x + 1, top + 1, widths[i] - 2, CELL_HEIGHT - 2, columnColors[i]);
    }
  }
}

void DrawItemBox(Graphics& g, int x, int y, bool highlight, bool select, bool isDark) {
  constexpr int PLAIN = 1, SELECTED = 2, HIGHLIGHTED = 3;
  // A selected slot shows as selected even when it is highlighted too.
  const int frame = select ? SELECTED : highlight ? HIGHLIGHTED : PLAIN;
  AppData::GetInstance()->resCom_->DrawSeb(g, x, y, RESCOM_SEB_ITEM_BOX, frame);
  // Darkens what is there so far, so an item drawn afterwards keeps its colours.
  if (isDark) Lib::FillRectAlpha(g, x, y, 33, 32);
}

void DrawItemMiniStar(Graphics& g, int x, int y, int num, int anchor) {
  AppData::DrawItemMiniStar(g, x, y, num, anchor);
}

void DrawHearts(Graphics& g, int num, int max, int x, int y) {
  constexpr int FULL = 1, EMPTY = 2;
  for (int i = 0; i < max; ++i) {
    // The first `num` are full: 2 of 3 gives full, full, empty, and a `num` above `max` fills all
    // of them.
    AppData::GetInstance()->resCom_->DrawSeb(g, x + 10 * i, y, RESCOM_SEB_HEART01, i < num ? FULL : EMPTY);
  }
}

void DrawHearts(Graphics& g, int num, int x, int y) { DrawHearts(g, num, 3, x, y); }
