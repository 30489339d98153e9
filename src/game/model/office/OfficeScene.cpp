/*
 * Draws chip sprites and sets blending; DrawChip first asks IsInView, which compares the sprite
 * with ViewSize.
 */
#include "game/model/office/OfficeScene.h"

#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"

namespace office {

Vector2D ViewSize() {
  const GameForm& form = *AppData::GetInstance()->frmGame_;
  return {form.GetGameWidth(), form.GetGameHeight()};
}

bool IsInView(Vector2D at, Seb& sprite, int frame) {
  // Only sprite 0 of the frame is measured, so it has to span whatever else the frame draws.
  const Sprite piece = sprite.GetSprite(frame, 0);
  const Vector2D view = ViewSize();
  const int left = at.x + piece.X, top = at.y + piece.Y;
  return left + piece.W >= 0 && left <= view.x && top + piece.H >= 0 && top <= view.y;
}

void DrawChip(Graphics& g, Vector2D at, int sprite, int frame, int image) {
  ResourceManager& chips = *World().resChip_;
  if (!IsInView(at, *chips.seb[sprite], frame)) return;
  if (image == -1) return chips.DrawSeb(g, at.x, at.y, sprite, frame);
  AppData::DrawSeb(g, at.x, at.y, chips.seb[sprite], chips.img[image], frame);
}

// Members are built in declaration order, so restore_ takes hold of g before SetRenderMode changes
// it.
BlendScope::BlendScope(Graphics& g, int op, int srcRatio, int dstRatio)
    : restore_(g), isBlending_(AppData::SetRenderMode(g, op, srcRatio, dstRatio)) {}

}  // namespace office
