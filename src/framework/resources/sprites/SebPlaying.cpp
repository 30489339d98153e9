/*
 * Plays the animations that were drawn since the last reset. Drawing enters each one once in a
 * shared list, ThisFrameRenderAnimation moves those on by a frame, and ResetThisFrameRender
 * empties the list, so the step has to come before the reset.
 */
#include "framework/resources/sprites/Seb.h"

bool Seb::autoAnimation_ = false;
int Seb::screenUpdates_ = 0;

/// Never destroyed: static animations unregister during exit.
std::vector<Seb*>& Seb::ThisFrameRenderSebs() {
  static auto* const drawn = new std::vector<Seb*>;
  return *drawn;
}

// Otherwise the list would keep a pointer to a destroyed object.
Seb::~Seb() { std::erase(ThisFrameRenderSebs(), this); }

bool Seb::PushThisFrameRender() {
  if (!autoAnimation_ || isThisFrameRender_) return false;
  // Drawn at update 7, it plays on at 8 but starts again at 9.
  if (screenUpdates_ - lastRenderUpdate_ > 1) currentFrame_ = 0;  // it was out of sight
  ThisFrameRenderSebs().push_back(this);
  isThisFrameRender_ = true;
  lastRenderUpdate_ = screenUpdates_;
  return true;
}

void Seb::ThisFrameRenderAnimation() {
  if (!autoAnimation_) return;
  for (Seb* seb : ThisFrameRenderSebs()) {
    if (seb->GetMaxFrame() > 0) seb->currentFrame_ = (seb->currentFrame_ + 1) % seb->GetMaxFrame();
  }
}

void Seb::ResetThisFrameRender() {
  ++screenUpdates_;
  for (Seb* seb : ThisFrameRenderSebs()) seb->isThisFrameRender_ = false;
  ThisFrameRenderSebs().clear();
}
