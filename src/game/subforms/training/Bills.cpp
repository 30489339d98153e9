/*
 * Draws the money and experience figures that the training dialogs share, aligned by their right
 * edge.
 */
#include "game/subforms/training/Bills.h"

#include "game/model/company/Player.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

void DrawBill(Graphics& g, std::int64_t amount, int right, int y, bool isUnaffordable) {
  // A negative amount selects the red digits, and WITHOUT_MINUS keeps the sign from showing. The
  // width returned is needed below, as the icon's right edge lies one pixel beyond the digits'
  // left end.
  const int width = AppData::DrawCommaNumImage(g, isUnaffordable ? -amount : amount, right, y, Graphics::ANCHOR_RIGHT,
                                               AppData::WITHOUT_MINUS);
  CommonSet()->DrawSebAnchor(g, right - width - 1, y - 2, RESCOM_SEB_ROLL_MONEY, 0, Graphics::ANCHOR_RIGHT);
}

void DrawCheckedBill(Graphics& g, std::int64_t amount, int right, int y) {
  DrawBill(g, amount, right, y, !AppData::GetInstance()->player_->CheckMoney(amount));
}

void DrawExpGain(Graphics& g, int exp, int digits, int right, int y) {
  if (exp > 0) {
    AppData::DrawNumImage(g, exp, digits, right, y, Graphics::ANCHOR_RIGHT);
  } else {
    g.DrawString(AppData::LT("0 (Lv最大)"), right, y, Graphics::ANCHOR_RIGHT);
  }
}
