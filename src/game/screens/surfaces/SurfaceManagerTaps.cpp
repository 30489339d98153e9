#include <cstdlib>
#include <utility>

#include "engine/system/Clock.h"
#include "framework/forms/FormManagerBase.h"
#include "game/screens/surfaces/GamePad.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/surfaces/SurfaceManager.h"

// A tap belongs to what was there when the player decided to tap. The second click of a double click, or one tap too
// many, must choose nothing on the screen that has come up under it, and a screen that comes up by itself takes no tap
// before one can have seen it.

namespace {

constexpr int DOUBLE_CLICK_MILLIS = 400, DOUBLE_CLICK_DISTANCE = 10;  // units of the view
constexpr int CALL_MILLIS = 1000, REACTION_MILLIS = 300;

bool IsNear(const Point& a, const Point& b) {
  return std::abs(a.X - b.X) < DOUBLE_CLICK_DISTANCE && std::abs(a.Y - b.Y) < DOUBLE_CLICK_DISTANCE;
}

}  // namespace

SurfaceManager::Tap SurfaceManager::TapAt(float x, float y) const {
  std::string meaning = gpad_->GetLabelAt(x, y);
  if (meaning.empty() && view_->OnlyLeadsOn(x, y)) meaning = "leads on";
  return {FormManagerBase::FindTopForm(), meaning, view_->ToLocal(x, y), engine::Clock::BootMillis()};
}

void SurfaceManager::NoteScreen() {
  const Ref<FormBase> top = FormManagerBase::FindTopForm();
  if (top == screen_.lock()) return;
  screen_ = top;
  const std::int64_t now = engine::Clock::BootMillis();
  const bool isCalled = now - lastTap_.millis < CALL_MILLIS;
  deafUntil_ = isCalled ? 0 : now + REACTION_MILLIS;
}

bool SurfaceManager::IsLate(float x, float y) const {
  const Tap tap = TapAt(x, y);
  if (tap.millis < deafUntil_) return true;
  if (tap.millis - lastTap_.millis >= DOUBLE_CLICK_MILLIS || !IsNear(tap.place, lastTap_.place)) return false;
  const bool meansTheSame = !tap.meaning.empty() && tap.meaning == lastTap_.meaning;
  return tap.screen.lock() != lastTap_.screen.lock() && !meansTheSame;
}

void SurfaceManager::OnReceiveTouchEvent(const MotionEvent& event) {
  const float x = event.GetX(), y = event.GetY();
  if (event.action == MotionEvent::ACTION_DOWN) {
    lateTap_ = IsLate(x, y) ? std::optional(event) : std::nullopt;
    if (!lateTap_) lastTap_ = TapAt(x, y);
  }
  if (lateTap_) {
    if (IsNear(view_->ToLocal(x, y), view_->ToLocal(lateTap_->GetX(), lateTap_->GetY()))) return;
    // A drag is meant for this screen.
    SurfaceManagerBase::OnReceiveTouchEvent(*std::exchange(lateTap_, std::nullopt));
  }
  SurfaceManagerBase::OnReceiveTouchEvent(event);
}
