/*
 * Draws button pictures scaled down and gives each a touch area; Draw asks GameView whether the
 * button is held and DrawPicture changes its look accordingly.
 */
#include "game/screens/toolkit/IconButton.h"

#include <optional>

#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/sprites/Seb.h"
#include "game/screens/surfaces/GameView.h"

void IconButton::Draw(Graphics& g, Seb& picture, int x, int y, int touchValue) {
  const AbsoluteOriginGuard wholeView(g, 0, 0);
  DrawPicture(g, picture, x, y, GameView::GetInstance()->CheckTouch(GameView::ID_DLGSEL, touchValue));
  // Halved like the resting picture; the area doesn't grow while the button is held.
  const Rect bounds = picture.GetBRect();
  GameView::AddTouch(g, GameView::ID_DLGSEL, x + bounds.X / 2, y + bounds.Y / 2, bounds.Width / 2, bounds.Height / 2,
                     touchValue);
}

void IconButton::DrawPicture(Graphics& g, Seb& picture, int x, int y, bool isHeld) {
  // Optional, so that the guard lasts until the picture is drawn.
  std::optional<BlendModeGuard> light;
  if (isHeld) light.emplace(g, Graphics::BLEND_COLOR, Graphics::GetColorOfRGB(255, 255, 255, 128));
  const float scale = isHeld ? 0.55f : 0.5f;
  const MatrixGuard scaled(g, Matrix::Scale(scale, scale));
  picture.Draw(g, x, y);
}
