/*
 * Tells second clicks from other touches by comparing a press with the last one let through, and
 * holds them back. A held press is dropped when the finger lifts, or passed on late once it turns
 * into a drag.
 */
#include <cmath>

#include "engine/system/Clock.h"
#include "framework/forms/FormManagerBase.h"
#include "game/screens/surfaces/GamePad.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/surfaces/SurfaceManager.h"

// The second click of a double click must choose nothing on the screen that has come up under it.

namespace {

constexpr int DOUBLE_CLICK_MILLIS = 500;

bool IsNear(const Point& a, const Point& b) { return std::hypot(a.X - b.X, a.Y - b.Y) < SurfaceBase::CLICK_DISTANCE; }

}  // namespace

SurfaceManager::Tap SurfaceManager::TapAt(float x, float y) const {
  return {FormManagerBase::FindTopForm(), gpad_->GetLabelAt(x, y), view_->ToLocal(x, y), engine::Clock::BootMillis()};
}

bool SurfaceManager::IsSecondClick(float x, float y) const {
  const Tap tap = TapAt(x, y);
  if (tap.millis - lastTap_.millis >= DOUBLE_CLICK_MILLIS || !IsNear(tap.place, lastTap_.place)) return false;
  // A screen that has closed since locks to null and so differs from one that is open now.
  if (tap.screen.lock() == lastTap_.screen.lock()) return false;
  return tap.softKey.empty() ? view_->ChoosesAt(x, y) : tap.softKey != lastTap_.softKey;
}

void SurfaceManager::OnReceiveTouchEvent(const MotionEvent& event) {
  const float x = event.GetX(), y = event.GetY();
  if (event.action == MotionEvent::ACTION_DOWN) {
    secondClick_ = IsSecondClick(x, y) ? std::optional(event) : std::nullopt;
    // A held click leaves lastTap_ alone, so with clicks at 0, 200 and 400 ms the third is still
    // measured against the first.
    if (!secondClick_) lastTap_ = TapAt(x, y);
  }
  if (secondClick_) {
    const MotionEvent down = *secondClick_;
    const bool isDrag = !IsNear(view_->ToLocal(x, y), view_->ToLocal(down.GetX(), down.GetY()));
    const bool hasEnded = event.action == MotionEvent::ACTION_UP || event.action == MotionEvent::ACTION_CANCEL;
    if (isDrag || hasEnded) secondClick_.reset();
    if (!isDrag) return;
    // The surfaces have not seen the press yet and must get it before the move.
    SurfaceManagerBase::OnReceiveTouchEvent(down);
  }
  SurfaceManagerBase::OnReceiveTouchEvent(event);
}
