#include "game/subforms/widgets/PlainMessage.h"

#include "game/subforms/Screen.h"

namespace {

constexpr int PLAIN_MESSAGE_WIDTH = 212;

}  // namespace

void DrawPlainMessage(Graphics& g, std::string_view text) {
  constexpr int BOX_X = 7, BOX_Y = 22, BOX_W = 201, BOX_H = 71;
  AppData::DrawWindow(g, PLAIN_MESSAGE_WIDTH, 113, true);
  AppData::DrawBox(g, BOX_X, BOX_Y, BOX_W, BOX_H);
  const LocalizeSettingGuard fullSize(false);
  TextLayout::Draw(g, text, BOX_X, BOX_Y, BOX_W, BOX_H, AppData::DEF_COLOR_BLACK, 6,
                   Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
}

void DrawCaptionRow(Graphics& g, const Array<std::string>& captions, int select, int y, int pitch, bool touch) {
  constexpr int BAR_HEIGHT = 14;
  int barWidth = 0;
  for (const std::string& caption : captions) barWidth = std::max(barWidth, g.StringWidth(caption) + 12);

  for (int i = 0; i < captions.Length(); ++i) {
    const int center = PLAIN_MESSAGE_WIDTH / 2 + pitch * i - pitch / 2 * (captions.Length() - 1);
    const int left = center - barWidth / 2;
    if (i == select) g.FillRect(left, y - 1, barWidth, BAR_HEIGHT, AppData::DEF_CURSOR_COLOR);
    g.DrawString(captions[i], center, y, Graphics::ANCHOR_CENTER,
                 i == select ? AppData::DEF_COLOR_BLACK : AppData::DEF_COLOR_WHITE);
    if (touch)
      GameView::AddTouch(g, GameView::ID_DLGCMD, left, y - 1, barWidth, BAR_HEIGHT, GameView::VALUE_SELECT | i);
  }
}
