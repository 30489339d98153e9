/*
 * Draws the whole sprite once per strip through a narrow clip, working outward from the hall.
 */
#include "game/subforms/contests/Wings.h"

#include "game/subforms/Screen.h"

void DrawWings(Graphics& g, const Ref<ResourceManager>& pictures, int sebId, int strip, int reach) {
  const Sprite hall = pictures->seb[sebId]->GetSprite(0, 0);
  for (int i = 0; i * strip < reach; ++i) {
    const bool isMirrored = i % 2 == 0;
    for (const bool isLeft : {true, false}) {
      const int x = isLeft ? -(i + 1) * strip : hall.W + i * strip;
      const ClipGuard clip(g, x - 1, 0, strip + 2, hall.H);  // overlaps, for a clip is rounded to whole pixels
      // The sprite's outer columns must fall inside the strip: the first one on the left is
      // mirrored and ends at 0.
      AppData::DrawSebFlip(g, isLeft == isMirrored ? x + strip - hall.W : x, 0, pictures, sebId, 0,
                           isMirrored ? Graphics::FLIP_HORIZONTAL : Graphics::FLIP_NONE);
    }
  }
}
