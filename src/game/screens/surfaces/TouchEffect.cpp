/*
 * Plays one swelling, fading echo of something touched. Init records place, start time and
 * argument, Frame moves the effect by the time elapsed and reports expiry, and Draw works out a
 * step from the same start time and hands it to the painter that fits both id and argument.
 * Buttons are placed in the surface's units, while staff and furniture are drawn in the office's
 * units after EnlargeOffice has set scale and origin.
 */
#include "game/screens/surfaces/TouchEffect.h"

#include "base/Numbers.h"
#include "engine/system/Clock.h"
#include "framework/forms/touch/SurfaceBase.h"
#include "framework/graphics/GraphicsGuards.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"

namespace {

constexpr int EFFECT_MILLIS = 400, EFFECT_STEP_MILLIS = 50;

/// A speed that would turn round stops.
float Accelerated(float speed, float change) { return speed * (speed + change) < 0 ? 0 : speed + change; }

// The two weights add up to 255 at each step: 128 and 127 at step 0, 8 and 247 at step 8. A ninth
// step would make the first one negative, so Draw stops before it.
RenderModeGuard FadeFigure(Graphics& g, int step) { return {g, Graphics::OP_ADD, 128 - 15 * step, 127 + 15 * step}; }

}  // namespace

void TouchEffect::Button::Draw(Graphics& g, float x, float y, float w, float h) const {
  const auto pixel = [this](int index) { return ToInt(source[index] + 0.5f); };
  if (image) g.DrawScaledImage(image, x, y, w, h, pixel(0), pixel(1), pixel(2), pixel(3));
}

void TouchEffect::Init(SurfaceBase* surface, int id, float x, float y, const Ref<TouchComponent>& component,
                       Argument arg) {
  surface_ = surface;
  id_ = id;
  x_ = x;
  y_ = y;
  // Effects are reused, so the motion of the previous run has to be wiped here; callers set a
  // speed after Init.
  vx_ = vy_ = ax_ = ay_ = 0;
  time_ = lastFrameTime_ = engine::Clock::BootMillis();
  key_ = component ? component->GetKey() : 0;
  arg_ = std::move(arg);
}

bool TouchEffect::Frame() {
  const std::int64_t now = engine::Clock::BootMillis();
  if (now - time_ >= EFFECT_MILLIS) return true;
  // Takes the time since the last call and moves the mark in one go, so that speed doesn't depend
  // on the frame rate: 50 ms at a speed of 100 moves 5 units.
  const float seconds = (now - std::exchange(lastFrameTime_, now)) / 1000.0f;
  x_ += vx_ * seconds;
  y_ += vy_ * seconds;
  vx_ = Accelerated(vx_, ax_ * seconds);
  vy_ = Accelerated(vy_, ay_ * seconds);
  return false;
}

void TouchEffect::Draw(Graphics& g) {
  const std::int64_t steps = (engine::Clock::BootMillis() - time_) / EFFECT_STEP_MILLIS;
  // Step 8 is still drawn from 400 ms on, if Frame has not yet removed the effect.
  if (steps > EFFECT_MILLIS / EFFECT_STEP_MILLIS) return;
  const int step = static_cast<int>(steps);
  const ScaleGuard scale(g);
  const OriginGuard origin(g);
  // The id and the type held by the argument must agree, otherwise nothing is drawn.
  if (const auto* button = std::get_if<Button>(&arg_); button && id_ == ID_BUTTON) DrawButton(g, *button, step);
  if (const auto* staff = std::get_if<Ref<Staff>>(&arg_); staff && id_ == ID_HUMAN) DrawStaff(g, **staff, step);
  if (const auto* piece = std::get_if<Piece>(&arg_); piece && id_ == ID_MAPCHIP) DrawPiece(g, *piece, step);
}

void TouchEffect::DrawButton(Graphics& g, const Button& button, int step) const {
  // Half the growth is taken off the position, so the button swells about its centre: at ratio 100
  // and step 4 it is 10 wider and starts 5 further left.
  const float scale = surface_->GetScaleRatio() / 100, growth = scale * 2.5f * step, factor = button.scale.value_or(1);
  const RenderModeGuard fading(g, Graphics::OP_ADD, 160 - 18 * step, 95 + 18 * step);
  button.Draw(g, factor * (x_ * scale + surface_->GetX() - growth / 2),
              factor * (y_ * scale + surface_->GetY() - growth / 2), factor * (button.width * scale + growth),
              factor * (button.height * scale + growth));
}

void TouchEffect::DrawStaff(Graphics& g, const Staff& staff, int step) const {
  const auto [x, y] = staff.lastDrawPos_;
  EnlargeOffice(g, 2 + 0.3f * step, x, y - 25);
  const RenderModeGuard fading = FadeFigure(g, step);
  Staff::DrawStaff(g, x, y - 10, staff.sebId_, staff.staffData_->id_, staff.sebFrame_);
}

void TouchEffect::DrawPiece(Graphics& g, const Piece& piece, int step) const {
  // Looked up again in each draw, because the room, the tile or its furniture may be gone by now.
  Room* const room = AppData::GetInstance()->player_->GetRoom(piece.floor);
  ObjChip* const tile = room ? room->GetObjChip(piece.ix, piece.iy) : nullptr;
  if (!tile || !tile->HasObj()) return;
  EnlargeOffice(g, 1 + 0.05f * step, tile->paintInfo_[0], tile->paintInfo_[1]);
  const RenderModeGuard fading = FadeFigure(g, step);
  tile->Draw(g);
}

// Keeps x, y in place on the screen while all around it grows. With growth 2 and x 50 the origin
// moves by 25 - 50 = -25, so 50 becomes 25 and is doubled back to 50. The surface's offset is
// divided by the scale because the origin is scaled too.
void TouchEffect::EnlargeOffice(Graphics& g, float growth, int x, int y) const {
  const float scale = surface_->GetScaleRatio() * AppData::GetInstance()->frmGame_->scale_ / 100 * growth;
  g.Scale(scale);
  g.SetOrigin(surface_->GetX() * 100 / scale + x / growth - x, surface_->GetY() * 100 / scale + y / growth - y);
}
