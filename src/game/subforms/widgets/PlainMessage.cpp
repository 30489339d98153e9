/*
 * Draws a titled window with a centred message in a box and the dialog's row of buttons near its
 * lower edge.
 */
#include "game/subforms/widgets/PlainMessage.h"

#include "game/subforms/Screen.h"
#include "game/subforms/widgets/DialogBase.h"

void DrawPlainMessage(Graphics& g, std::string_view text, const Array<std::string>& buttons, int select) {
  constexpr int WIDTH = 212, HEIGHT = 113, BOX_X = 7, BOX_Y = 22, BOX_W = 201, BOX_H = 71;
  AppData::DrawWindow(g, MyFormBase::LT("メッセージ"), WIDTH, HEIGHT);
  AppData::DrawBox(g, BOX_X, BOX_Y, BOX_W, BOX_H);
  {
    // The braces end the guard early, so its setting applies to the message but not to the
    // buttons.
    const LocalizeSettingGuard fullSize(false);
    TextLayout::Draw(g, text, BOX_X, BOX_Y, BOX_W, BOX_H, AppData::DEF_COLOR_BLACK, 6,
                     Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE);
  }
  DrawDialogButtons(g, buttons, select, WIDTH / 2, HEIGHT - 16);
}
