/*
 * Mirrors a sprite by toggling its reverse flags and moving its corner; a TEXID_HIDELINE gets its
 * coordinates and extents negated.
 */
#include "framework/resources/sprites/Sprite.h"

Sprite Sprite::Mirrored(bool horizontal, bool vertical) const {
  const bool isLine = TexId == TEXID_HIDELINE;
  Sprite sprite = *this;
  if (horizontal) {
    sprite.ReverseU = !ReverseU;
    // Halving first drops the odd pixel: W 5 at X -2 stays at -2.
    sprite.X = isLine ? -X : -2 * (W / 2) - X;
    if (isLine) sprite.U = -U, sprite.W = -W;
  }
  if (vertical) {
    sprite.ReverseV = !ReverseV;
    sprite.Y = isLine ? -Y : -2 * (H / 2) - Y;
    if (isLine) sprite.V = -V, sprite.H = -H;
  }
  return sprite;
}
