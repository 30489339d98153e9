/*
 * Steps currentFrame_ by one and wraps it, unless automatic animation is on or commonFramesUpdate_
 * is off.
 */
#include "framework/app/IApplication.h"
#include "framework/resources/sprites/Seb.h"

void Seb::Frame() {
  if (autoAnimation_ || !IApplication::commonFramesUpdate_) return;
  currentFrame_ = Rem(currentFrame_ + 1, GetMaxFrame());
}
