/*
 * Moves animations on in one of two ways. With autoAnimation_ off, Frame steps the animation it is
 * called on. With it on, PushThisFrameRender collects what is drawn, ThisFrameRenderAnimation
 * steps those and ResetThisFrameRender empties the list, which must come last.
 */
#include "framework/app/IApplication.h"
#include "framework/resources/Seb.h"

bool Seb::autoAnimation_ = false;

/// Never destroyed: animations in static variables leave it when the program ends.
std::vector<Seb*>& Seb::ThisFrameRenderSebs() {
  static auto* const drawn = new std::vector<Seb*>;
  return *drawn;
}

// The list holds plain pointers, so a destroyed animation has to leave it.
Seb::~Seb() { std::erase(ThisFrameRenderSebs(), this); }

void Seb::Frame() {
  if (autoAnimation_ || !IApplication::commonFramesUpdate_) return;
  currentFrame_ = Rem(currentFrame_ + 1, GetMaxFrame());
}

bool Seb::PushThisFrameRender() {
  if (!autoAnimation_ || isThisFrameRender_) return false;
  const int now = IApplication::TotalFrames();
  // Rendered at 7 and then at 8 it goes on; at 9 it starts over.
  if (now - lastRenderFrame_ > 1) currentFrame_ = 0;  // it was out of sight
  ThisFrameRenderSebs().push_back(this);
  isThisFrameRender_ = true;
  lastRenderFrame_ = now;
  return true;
}

void Seb::ThisFrameRenderAnimation() {
  if (!autoAnimation_) return;
  for (Seb* seb : ThisFrameRenderSebs()) {
    if (seb->GetMaxFrame() > 0) seb->currentFrame_ = (seb->currentFrame_ + 1) % seb->GetMaxFrame();
  }
}

void Seb::ResetThisFrameRender() {
  if (!autoAnimation_) return;
  for (Seb* seb : ThisFrameRenderSebs()) seb->isThisFrameRender_ = false;
  ThisFrameRenderSebs().clear();
}
