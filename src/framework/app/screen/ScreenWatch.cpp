/*
 * Compares the screen's size between frames: a height that changes within the first 20 frames sets
 * the touch offset, and a portrait screen taller than the recorded one sets the status bar flag.
 */
#include "framework/app/screen/ScreenWatch.h"

#include "engine/Screen.h"
#include "framework/app/screen/Canvas.h"

using engine::Screen;

void ScreenWatch::Update(int frame) {
  constexpr int startFrames = 20;
  WatchPortrait();
  const int height = Screen::Height();
  if (lastHeight_ == 0) lastHeight_ = height;
  if (height == lastHeight_ || frame >= startFrames) return;
  touchOffset_ = true;
  lastHeight_ = height;
}

void ScreenWatch::WatchPortrait() {
  const bool portrait = Screen::Width() < Screen::Height();
  // The first landscape frame ends recording for good; later portrait sizes are only compared.
  if (!portrait) recordPortrait_ = false;
  if (!portrait || Canvas::GetInstance().IsFullscreen()) return;
  if (recordPortrait_) {
    portraitSize_ = {Screen::Width(), Screen::Height()};
  } else if (portraitSize_ && Screen::Height() > portraitSize_.Height) {
    illegalHiddenStatusBar_ = true;
  }
}
