/*
 * Holds the position of the pad's cursor and draws it, with a second picture while a confirming
 * button is held. Set and Jump move it; Jump also starts a flash that Draw counts down. Draw also
 * advances the cycle in which button signs beat, so it has to run in each frame even when no
 * cursor is shown.
 */
#include "framework/app/ScreenCursor.h"

#include <algorithm>

#include "engine/Input.h"
#include "engine/Screen.h"
#include "framework/app/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/Nuvralib.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Graph.h"

using engine::Screen;

namespace {

constexpr float SIDE_LIMIT = 8;
constexpr int SCREENCURSOR_RESUME_MAX = 12, EDGING = -80;

}  // namespace

ScreenCursor::ScreenCursor(JoystickState& joystick)
    : joystick_(joystick),
      position_{static_cast<float>(Screen::Width() / 2), static_cast<float>(Screen::Height() / 2)} {}

void ScreenCursor::Set(float x, float y) {
  const Canvas& canvas = Canvas::GetInstance();
  const auto inside = [](float value, int length) {
    // The inner max keeps the upper limit from falling below the lower one, which clamp doesn't
    // allow. With a length of 240, 0 becomes 8 and 500 becomes 232; with a length of 10 both
    // limits are 8.
    return std::clamp(value, SIDE_LIMIT, std::max(SIDE_LIMIT, static_cast<float>(length) - SIDE_LIMIT));
  };
  position_ = {inside(x, canvas.GetWidth()), inside(y, canvas.GetHeight())};
}

void ScreenCursor::Jump(float x, float y) {
  Set(x, y);
  flashFrame_ = SCREENCURSOR_RESUME_MAX;
}

bool ScreenCursor::IsPressed() const {
  const Ref<FormBase> top = FormManagerBase::FindTopForm();
  if (!top) return false;
  const int enter = joystick_.GetEnterButton(*top);
  // Y confirms too on screens that give it the key code of Enter, as in
  // KeyDecision::IsPressedByPad. A negative enter button means there is none.
  const bool confirmsByY = top->GetJoystickKeycode(FormBase::JOYIDX_Y) == engine::key::KeypadEnter;
  return (enter >= 0 && joystick_.Press(enter)) || (confirmsByY && joystick_.Press(JoystickState::Y));
}

void ScreenCursor::Draw(Graphics& g) {
  // Stands before the return below so that the beat goes on without a cursor.
  cycleFrame_ = (cycleFrame_ + 1) % CYCLE;
  if (!Config::JOYSTICK_ENABLE || !joystick_.IsScreenCursor() || !Nuvralib::GetResource()) return;
  DrawSign(g, IsPressed() ? 1 : 0);
  // Frames 12 down to 1 draw the flash, so a jump flashes for 12 drawings; those in which the
  // cursor is hidden don't count.
  if (flashFrame_ == 0) return;
  const float scale = Graph::Easing(1.0f, SCREENCURSOR_RESUME_MAX, SCREENCURSOR_RESUME_MAX, flashFrame_, EDGING);
  const int alpha = Graph::Easing(0, 160, SCREENCURSOR_RESUME_MAX, flashFrame_, EDGING);
  const MatrixGuard matrix(g, Matrix::Scale(scale, scale));
  // Both guards last to the end of the method, so the plain sign has to be drawn before them. The
  // two weights always add up to 255.
  const RenderModeGuard mode(g, Graphics::OP_ADD, alpha, 255 - alpha);
  DrawSign(g, 0);
  --flashFrame_;
}

void ScreenCursor::DrawSign(Graphics& g, int frame) const {
  Nuvralib::GetSeb(Nuvralib::SCREEN_CURSOR)->Draw(g, position_.x, position_.y, frame, Seb::ALL_LAYERS);
}
