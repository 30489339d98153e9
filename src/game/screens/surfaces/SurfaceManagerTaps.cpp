#include <cmath>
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

constexpr int REACTION_MILLIS = 600, CALL_MILLIS = 1000;

bool IsNear(const Point& a, const Point& b) { return std::hypot(a.X - b.X, a.Y - b.Y) < SurfaceBase::CLICK_DISTANCE; }

}  // namespace

SurfaceManager::Tap SurfaceManager::TapAt(float x, float y) const {
  std::string meaning = gpad_->GetLabelAt(x, y);
  if (meaning.empty() && view_->OnlyLeadsOn(x, y)) meaning = "leads on";
  return {FormManagerBase::FindTopForm(), meaning, view_->ToLocal(x, y), engine::Clock::BootMillis()};
}

void SurfaceManager::NoteScreen() {
  const Ref<FormBase> top = FormManagerBase::FindTopForm();
  if (top != screen_.lock()) {
    screen_ = top;
    screenMillis_ = engine::Clock::BootMillis();
  }
  if (lateTap_ && !IsLate(lateTap_->GetX(), lateTap_->GetY())) AcceptLateTap();  // the finger stays
}

void SurfaceManager::AcceptLateTap() {
  lastTap_ = TapAt(lateTap_->GetX(), lateTap_->GetY());
  SurfaceManagerBase::OnReceiveTouchEvent(*std::exchange(lateTap_, std::nullopt));
}

bool SurfaceManager::IsLate(float x, float y) const {
  const Tap tap = TapAt(x, y);
  const Ref<FormBase> screen = tap.screen.lock();
  const bool isNew = screen != screen_.lock() || tap.millis - screenMillis_ < REACTION_MILLIS;
  if (!isNew || screen == lastTap_.screen.lock()) return false;
  const bool isCalled = screenMillis_ - lastTap_.millis < CALL_MILLIS;
  const bool meansTheSame = !tap.meaning.empty() && tap.meaning == lastTap_.meaning;
  return !isCalled || (IsNear(tap.place, lastTap_.place) && !meansTheSame);
}

void SurfaceManager::OnReceiveTouchEvent(const MotionEvent& event) {
  const float x = event.GetX(), y = event.GetY();
  if (event.action == MotionEvent::ACTION_DOWN) {
    lateTap_ = IsLate(x, y) ? std::optional(event) : std::nullopt;
    if (!lateTap_) lastTap_ = TapAt(x, y);
  }
  if (lateTap_) {
    const bool isDrag = !IsNear(view_->ToLocal(x, y), view_->ToLocal(lateTap_->GetX(), lateTap_->GetY()));
    const bool hasEnded = event.action == MotionEvent::ACTION_UP || event.action == MotionEvent::ACTION_CANCEL;
    if (!isDrag && hasEnded) lateTap_.reset();
    if (!isDrag) return;
    AcceptLateTap();
  }
  SurfaceManagerBase::OnReceiveTouchEvent(event);
}
