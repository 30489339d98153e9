/*
 * Ripples age by one frame with each Draw: at a TOUCH_EFFECT_FPS of 30, lastFrame is 15, so a new
 * ripple is drawn with frames 1 to 14 and then erased.
 */
#include "framework/app/input/TouchEffects.h"

#include "base/Numbers.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/runtime/Config.h"

void TouchEffects::Add(float x, float y) {
  if (Config::TOUCH_EFFECT_FPS > 0) ripples_.insert(ripples_.begin(), {ToInt(x), ToInt(y)});
}

void TouchEffects::Draw(Graphics& g) {
  if (Config::TOUCH_EFFECT_FPS < 1) return;
  const int lastFrame = Config::TOUCH_EFFECT_FPS / 2;
  std::erase_if(ripples_, [&](Ripple& ripple) { return ++ripple.frame >= lastFrame; });
  for (const Ripple& ripple : ripples_) {
    Nuvralib::DrawTouchEffect(g, static_cast<float>(ripple.x), static_cast<float>(ripple.y), ripple.frame, lastFrame);
  }
}
