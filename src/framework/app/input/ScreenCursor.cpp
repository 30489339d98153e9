/*
 * Keeps the position of a cursor moved by a pad and draws it, pressed while a confirming button is
 * down. Set and Jump place it, and Jump also starts a flash that DrawFlash counts down. Draw is
 * meant to run once a frame, as it also advances the cycle behind IsBeat.
 */
#include "framework/app/input/ScreenCursor.h"

#include <algorithm>

#include "base/Numbers.h"
#include "engine/Screen.h"
#include "engine/input/Input.h"
#include "framework/app/screen/Canvas.h"
#include "framework/app/services/Nuvralib.h"
#include "framework/forms/FormManagerBase.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/math/Graph.h"

using engine::Screen;

namespace {

constexpr float SIDE_LIMIT = 8;
constexpr int SCREENCURSOR_RESUME_MAX = 12, EDGING = -80;

}  // namespace

ScreenCursor::ScreenCursor(JoystickState& joystick)
    : joystick_(joystick),
      position_{static_cast<float>(Screen::Width() / 2), static_cast<float>(Screen::Height() / 2)} {}

void ScreenCursor::Reset() {
  position_ = {};
  cycleFrame_ = flashFrame_ = 0;
}

void ScreenCursor::Set(float x, float y) {
  const Canvas& canvas = Canvas::GetInstance();
  const auto inside = [](float value, int length) {
    // The inner max keeps the upper limit from falling below the lower one, which std::clamp
    // doesn't allow. A width of 1280 gives 8 to 1272; a width of 10 gives 8.
    return std::clamp(value, SIDE_LIMIT, std::max(SIDE_LIMIT, static_cast<float>(length) - SIDE_LIMIT));
  };
  position_ = {inside(x, canvas.GetWidth()), inside(y, canvas.GetHeight())};
}

void ScreenCursor::Jump(float x, float y) {
  Set(x, y);
  flashFrame_ = SCREENCURSOR_RESUME_MAX;
}

std::optional<ScreenCursor::Place> ScreenCursor::Get() const {
  if (joystick_.GetControllerType() == Canvas::CONTROLLER_TYPE_JOYSTICK) return std::nullopt;
  return position_;
}

bool ScreenCursor::IsPressed() const {
  const Ref<FormBase> top = FormManagerBase::FindTopForm();
  if (!top) return false;
  // The form decides which button confirms; a negative index means none. Y counts as well when the
  // form maps it to KeypadEnter, as in KeyDecision::IsPressedByPad.
  const int enter = joystick_.GetEnterButton(*top);
  const bool confirmsByY = top->GetJoystickKeycode(FormBase::JOYIDX_Y) == engine::key::KeypadEnter;
  return (enter >= 0 && joystick_.Press(enter)) || (confirmsByY && joystick_.Press(Canvas::JOYSTICK_INDEX_Y));
}

void ScreenCursor::Draw(Graphics& g) {
  // Comes before the return, so that the beat goes on while no cursor is shown. IsBeat is true for
  // frames 168 to 191 of 192.
  cycleFrame_ = (cycleFrame_ + 1) % CYCLE;
  if (!Config::JOYSTICK_ENABLE || !Get() || !Nuvralib::resource) return;
  try {
    DrawSign(g, IsPressed() ? 1 : 0);
    if (flashFrame_ > 0) DrawFlash(g);
  } catch (const Exception& failure) {
    Log::Info("cursor", failure);  // the screen goes on without
  }
}

void ScreenCursor::DrawFlash(Graphics& g) {
  const float scale = Graph::Easing(1.0f, SCREENCURSOR_RESUME_MAX, SCREENCURSOR_RESUME_MAX, flashFrame_, EDGING);
  const int alpha = Graph::Easing(0, 160, SCREENCURSOR_RESUME_MAX, flashFrame_, EDGING);
  const MatrixGuard matrix(g, Matrix::Scale(scale, scale));
  const RenderModeGuard mode(g, Graphics::OP_ADD, alpha, 255 - alpha);
  DrawSign(g, 0);
  // Counted only when drawn: a flash waits while the cursor is hidden, then runs its 12 frames.
  --flashFrame_;
}

void ScreenCursor::DrawSign(Graphics& g, int frame) const {
  int x = ToInt(position_[0]), y = ToInt(position_[1]);
  if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM) {
    // The position is relative to the canvas, which sits in the middle of the window here. A
    // window of 1920 and a canvas of 1280 add 320.
    x += (Screen::Width() - Canvas::GetInstance().GetWidth()) / 2;
    y += (Screen::Height() - Canvas::GetInstance().GetHeight()) / 2;
  }
  Nuvralib::seb()[Nuvralib::SCREEN_CURSOR]->Draw(g, static_cast<float>(x), static_cast<float>(y), frame,
                                                 Nuvralib::SCREEN_CURSOR_FINGER);
}
