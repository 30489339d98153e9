/*
 * Darkens the whole screen and centres a small window on it that asks for a restart; Init leaves
 * both soft labels blank.
 */
#include "framework/forms/stock/GameoverForm.h"

#include "framework/forms/stock/StockWindow.h"
#include "framework/graphics/GraphicsGuards.h"

bool GameoverForm::Init() {
  LibraryFormBase::Init();
  SetSoftLabel("", "");
  return true;
}

void GameoverForm::Draw(Graphics& g) {
  constexpr int width = 200, height = 110;
  LibraryFormBase::Draw(g);
  const AbsoluteOriginGuard origin(g, 0, 0);
  const Rect screen = stock::GetScreen();
  stock::Darken(g, screen, 192);
  const float x = (screen.Width - width) * 0.5f, y = (screen.Height - height) * 0.5f;
  stock::DrawWindow(g, x, y, width, height);
  stock::DrawTitle(g, LT("メッセージ"), x + width / 2, y);
  // The message is centred in what the title bar leaves of the 110 units of height.
  stock::DrawCentered(g, LT("ゲームを再起動して下さい。"), x, y + stock::TITLE_H, width, height - stock::TITLE_H,
                      stock::TEXT_COLOR);
}
