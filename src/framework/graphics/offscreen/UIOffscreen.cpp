/*
 * Ties the life of a component's offscreen to its settings: each reset disposes of the old one and
 * makes another only while enabled and in a container.
 */
#include "framework/graphics/offscreen/UIOffscreen.h"

UIOffscreen::~UIOffscreen() {
  if (object_) object_->Dispose();
}

void UIOffscreen::ResetOffscreen() {
  if (object_) object_->Dispose();
  object_ = nullptr;
  if (!enable_ || !com_.HasContainer()) return;
  // The callbacks hold this object, so the destructor disposes of the target.
  object_ =
      Offscreen::CreateOffscreen([this](Graphics& g, Offscreen& offscreen) { return com_.DynamicRender(g, offscreen); },
                                 [this](Graphics& g, Offscreen& offscreen) { return com_.StaticRender(g, offscreen); },
                                 [this] { return com_.OffscreenLayout(); }, order_, density_);
  object_->useLowDepthScaling_ = false;
}
