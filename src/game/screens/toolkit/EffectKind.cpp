/*
 * Moves and draws each kind of effect. Advance changes the state by one update and tells whether
 * the effect goes on, so lifetimes are counted in updates; Draw only reads that state. An effect
 * can't reach the list it lives in, so it hands its successors over in `started`: a rolling coin,
 * for instance, ends as a Price and sparks. Kinds of the office keep places on a floor's map and
 * convert them with OnFloor at each drawing, which makes them follow the camera, while the others
 * mostly hold screen places.
 */
#include "game/screens/toolkit/EffectKind.h"

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/math/FastMath.h"
#include "framework/runtime/math/Graph.h"
#include "game/model/company/Player.h"
#include "game/model/company/Surroundings.h"
#include "game/model/office/Camera.h"
#include "game/model/office/Room.h"
#include "game/play/RealTimeForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/ideas/SubFormMeeting.h"
#include "resources/ResChip.h"
#include "resources/ResCom.h"
#include "resources/ResDevelop.h"
#include "resources/ResEffect.h"
#include "resources/ResMeeting.h"

namespace effects {

constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

static AppData& World() { return *AppData::GetInstance(); }

static int FramesOf(int effectSeb) { return World().resEffect_->seb[effectSeb]->GetMaxFrame(); }

/// Where a point of a floor's map lies on the screen.
static Lib::Position OnFloor(int x, int y, int floor) {
  const Room& room = *World().player_->rooms_[floor];
  const Camera& camera = *Camera::GetInstance();
  // The shift by the room's width is 0 for a width of 4 and 40 pixels more for each further unit:
  // 80 for a width of 6.
  return {x + room.GetFloorWidthOffset() + camera.GetX() + 40 * room.width_ - 160,
          y + room.GetFloorHeightOffset() + camera.GetY()};
}

// The sprite's own offset counts, and a sprite that merely touches an edge is outside.
static bool IsInOfficeView(const Sprite& sprite, int x, int y) {
  const int left = x + sprite.X, top = y + sprite.Y;
  return left < GameForm::VIEW_W && left + sprite.W > 0 && top < GameForm::VIEW_H && top + sprite.H > 0;
}

static FireFlower SparksAt(int x, int y) { return {x, y, RESEFFECT_SEB_EFFECT00}; }

/// Effects of the office lie in its picture, which the view shows at this size.
static float OfficeZoom() { return World().frmGame_->scale_ / 100.0f; }

/// In the office's picture: what is drawn meanwhile has its place and size in the view, at every zoom.
class ViewGuard {
 public:
  // The inverse scale cancels the zoom: at 200 percent it is 0.5. It is set before the local
  // coordination begins and, as a member, undone after the destructor's body has ended that, so
  // the two nest properly.
  explicit ViewGuard(Graphics& g) : g_(g), unzoomed_(g, Matrix::Scale(1 / OfficeZoom(), 1 / OfficeZoom())) {
    g.BeginLocalCoordination();
  }
  ~ViewGuard() { g_.EndLocalCoordination(); }

 private:
  Graphics& g_;
  const MatrixGuard unzoomed_;
};

// The plus is put in front unconditionally, so this is meant for gains and not for negative
// values.
static std::string Gain(std::int64_t value, int groups = 0) { return '+' + AppData::CommaSeparate(value, groups); }

// On the screen

bool FireFlower::Advance(Started&) { return ++frame < FramesOf(seb); }

void FireFlower::Draw(Graphics& g) const { World().resEffect_->DrawSeb(g, x, y, seb, frame); }

// Lasts three updates. The frame is only a clock here, as Draw shows the same picture throughout.
bool Hit::Advance(Started&) { return ++frame < 3; }

void Hit::Draw(Graphics& g) const { World().resMeeting_->DrawSeb(g, x, y, RESMEETING_SEB_HIT_EFFECT, 0); }

bool PowerUpSuccess::Advance(Started&) {
  x += vx;
  y += vy;
  // The caller picks the first frame, and a later one shortens the life: from 10 it takes 20
  // updates.
  return ++frame < 30;
}

void PowerUpSuccess::Draw(Graphics& g) const {
  World().resEffect_->DrawSeb(g, x / PIXEL, y / PIXEL, RESEFFECT_SEB_BRIGHT_EFFECT, frame);
}

bool FlyingSparkle::Advance(Started&) {
  // Gravity of half a pixel an update. Only falling below the game's height ends the sparkle;
  // leaving sideways doesn't.
  vy += PIXEL / 2;
  x += vx;
  y += vy;
  return y / PIXEL <= GameView::GetInstance()->GetGameHeight();
}

void FlyingSparkle::Draw(Graphics& g) const {
  World().resEffect_->DrawSeb(g, x / PIXEL, y / PIXEL, RESEFFECT_SEB_BRIGHT_EFFECT, 0);
}

bool CrackedEgg::Advance(Started& started) {
  constexpr int speed = 4;
  // The halves slow down as the spread is halved: from 8 they move 8, 4, 2 and 1, so 15 pixels
  // each.
  leftX -= spread;
  rightX += spread;
  spread /= 2;
  fall += 2;
  // The number stands still for the first five updates, while the shell opens.
  if (++step < 6) return true;

  numberX += wayX * speed;
  numberY += wayY * speed;
  // 64 bits are needed: 100 pixels are 409600 in fixed point, and the square of that overflows an
  // int.
  const std::int64_t dx = goalX - numberX, dy = goalY - numberY;
  // One factor of PIXEL is divided out on the left, so this compares squared pixels: the number
  // has arrived within 4 pixels, the length of one step. Nothing else ends the effect, so the way
  // has to lead to the goal.
  if (dx * dx / PIXEL + dy * dy / PIXEL > speed * speed * PIXEL) return true;

  started.push_back(SparksAt(numberX / PIXEL, numberY / PIXEL + 10));
  const auto meeting = RefCast<SubFormMeeting>(FormManager::GetInstance()->GetTopForm());
  // The points count only if the meeting is still the top form. Otherwise they are lost, though
  // the sparks appear all the same.
  if (meeting) meeting->AddIdeaPoint(points);
  return false;
}

void CrackedEgg::Draw(Graphics& g) const {
  AppData::DrawNumImage(g, Gain(points), RESCOM_SEB_NUM_YELLOW_2, numberX / PIXEL, numberY / PIXEL + 5,
                        Graphics::ANCHOR_CENTER);
  // The shell vanishes after step 9, while the number flies on. The right half is the frame after
  // the left one.
  if (step > 9 || egg == NO_SHELL) return;
  const int leftHalf = egg == GOLDEN ? 4 : 2;
  World().resMeeting_->DrawSeb(g, leftX, y, RESMEETING_SEB_IDEA_EGG, leftHalf);
  World().resMeeting_->DrawSeb(g, rightX, y, RESMEETING_SEB_IDEA_EGG, leftHalf + 1);
}

bool ShockWave::Advance(Started&) {
  constexpr int length = 20;
  // The ring widens from 1 to lastRadius while its light fades from 255 to 0, both over the same
  // 20 steps.
  radius = Graph::Easing(1, lastRadius, length, step, 80);
  alpha = Graph::Easing(255, 0, length, step, 0);
  return ++step <= length;
}

void ShockWave::Draw(Graphics& g) const {
  constexpr int rings = 5;
  if (!AppData::SetRenderMode(g, Graphics::OP_ADD, alpha, 255)) return;
  const Camera& camera = *Camera::GetInstance();
  const int middleX = x + (followsCamera ? camera.GetX() : 0), middleY = y + (followsCamera ? camera.GetY() : 0);
  for (int ring = 1; ring <= rings; ++ring) {
    // Each ring is one pixel wider and darker than the one before, with greys of 255, 127, 85, 63
    // and 51, which gives a soft outer edge.
    const int reach = radius + ring - 1, grey = 255 / ring;
    g.SetColor(grey, grey, grey);
    g.DrawArc(middleX - reach, middleY - reach, 2 * reach, 2 * reach, 0, 360, 1);
  }
  // Back to the normal mode, or whatever is drawn next would be added to the picture too.
  AppData::SetRenderMode(g);
}

bool Vortex::Advance(Started&) {
  // It has no end of its own and stays until it is removed from outside.
  ++age;
  return true;
}

void Vortex::Draw(Graphics& g) const {
  // The radius grows by 2 an update while the angle turns by 20, so at age 5 it is 10 pixels out
  // at an angle of 100.
  const float angle = age * 20, radius = age * 2;
  World().resEffect_->DrawSeb(g, x + ToInt(FastMath::Cos(angle) * radius), y + ToInt(FastMath::Sin(angle) * radius),
                              RESEFFECT_SEB_VORTEX_MARK, frame);
}

constexpr int ROCKET_FLIGHT = 15;

bool Rocket::Advance(Started&) {
  // Speeds are summed up, and they fade to 0, so the rocket slows towards its top. A negative
  // speed rises.
  y += Graph::Easing(speed, 0, ROCKET_FLIGHT, frame, 80);
  if (++frame <= ROCKET_FLIGHT) return true;
  // The frame is held at the end of the flight, where it tells Draw to show the burst. That state
  // is first drawn with burst 0, so no frame of the burst is skipped.
  frame = ROCKET_FLIGHT;
  return ++burst < FramesOf(RESEFFECT_SEB_EFFECT00);
}

void Rocket::Draw(Graphics& g) const {
  const ClipGuard stage(g, 0, 3, 240, 84);
  if (frame < ROCKET_FLIGHT) return World().resEffect_->DrawSeb(g, x, y, RESEFFECT_SEB_FIRE_WORK_BALL, frame);
  World().resEffect_->DrawSeb(g, x, y, RESEFFECT_SEB_EFFECT00, burst);
}

constexpr int MONEY_FLIGHT = 15;

bool PurchasedMoney::Advance(Started& started) {
  const RealTimeForm& bar = *World().frmRealTime_;
  // The goal is asked for at each update, so the coin still arrives if the bar's money moves
  // meanwhile.
  nowX = Graph::Easing(x, bar.GetRollMoneyDrawX() - 8, MONEY_FLIGHT, step, 80);
  nowY = Graph::Easing(y, bar.GetRollMoneyDrawY() + 7, MONEY_FLIGHT, step, 80);
  // A trail at each even step from 0 to 14, eight in all.
  if (step < MONEY_FLIGHT && step % 2 == 0) started.push_back(PurchasedMoneyTrail{nowX, nowY});
  // The flight is in places of the view, but sparks are drawn in the zoomed picture. At zoom 2, a
  // view place of 100 has to become 50.
  if (++step == MONEY_FLIGHT) started.push_back(SparksAt(ToInt(nowX / OfficeZoom()), ToInt(nowY / OfficeZoom())));
  return step < 41;
}

void PurchasedMoney::Draw(Graphics& g) const {
  const ViewGuard view(g);
  // First the coin, then the amount beside the bar's money. This only shows the amount; it pays
  // nothing.
  if (step <= MONEY_FLIGHT) return CommonSet()->DrawSebAnchor(g, nowX, nowY, RESCOM_SEB_ROLL_MONEY, CENTERED);
  const RealTimeForm& bar = *World().frmRealTime_;
  AppData::DrawNumImage(g, Gain(amount, 3), RESCOM_SEB_NUM_YELLOW_2, bar.GetRollMoneyDrawX() - 36,
                        bar.GetRollMoneyDrawY() + 2, 0, Graphics::ANCHOR_RIGHT, 0);
}

constexpr int TRAIL_LENGTH = 10;

bool PurchasedMoneyTrail::Advance(Started&) { return ++age <= TRAIL_LENGTH; }

void PurchasedMoneyTrail::Draw(Graphics& g) const {
  const ViewGuard view(g);
  const int alpha = Graph::Easing(224, 0, TRAIL_LENGTH, age, -100);
  const RenderModeGuard faded(g, Graphics::OP_ADD, alpha, 255 - alpha);
  CommonSet()->DrawSebAnchor(g, x, y, RESCOM_SEB_ROLL_MONEY, CENTERED);
}

bool Price::Advance(Started&) {
  if (++age < 31) return true;
  // The company gets the money only now, at the 31st update. Whoever removes a Price earlier has
  // to pay it, as Effects::RemoveAllEffects does.
  World().player_->AddMoney(amount);
  return false;
}

void Price::Draw(Graphics& g) const {
  AppData::DrawNumImage(g, amount, RESCOM_SEB_NUM_BLUE, x, y, Graphics::ANCHOR_CENTER);
}

// In the office

bool Rain::Advance(Started&) {
  // A drop of speed 2 falls 11 pixels an update and is drawn 50 long.
  y += speed * 4 + 3;
  // Drawn anew at each update, so that the drops don't all vanish at the same depth.
  const int scatter = AppData::Random(200);
  const int zoomedOut = World().frmGame_->GetGameHeight() - GameView::GetInstance()->GetGameHeight();
  return y <= Camera::GetInstance()->GetLimitBottomY() + zoomedOut + scatter + 120;
}

void Rain::Draw(Graphics& g) const {
  const Camera& camera = *Camera::GetInstance();
  const int dropX = x + camera.GetX(), bottom = y + camera.GetY(), top = bottom - speed * 15 - 20;
  // Drops wholly above or below the view are skipped before the render mode is touched.
  if (bottom < 1 || top >= GameForm::VIEW_H) return;
  if (!AppData::SetRenderMode(g, Graphics::OP_ADD, alpha, 255 - alpha)) return;
  g.DrawLine(dropX, bottom, dropX, top, 1, Graphics::SILVER);
  AppData::SetRenderMode(g);
}

bool Explosion::Advance(Started&) { return ++frame < FramesOf(RESEFFECT_SEB_DESTROY_EXPLOSION); }

void Explosion::Draw(Graphics& g) const {
  constexpr int seb = RESEFFECT_SEB_DESTROY_EXPLOSION;
  ResourceManager& res = *World().resEffect_;
  const auto [left, top] = OnFloor(x, y, floor);
  if (IsInOfficeView(res.seb[seb]->GetSprite(frame, 0), left, top)) res.DrawSeb(g, left, top, seb, frame);
}

bool JumpingItem::Advance(Started&) {
  // A tenth of a pixel an update, much weaker than the sparkle's gravity, for a long arc.
  vy += PIXEL / 10;
  x += vx;
  y += vy;
  return y / PIXEL <= Camera::GetInstance()->GetLimitBottomY() + 240;
}

void JumpingItem::Draw(Graphics& g) const {
  const auto [left, top] = OnFloor(x / PIXEL, y / PIXEL, floor);
  World().resChip_->DrawSeb(g, left, top, RESCHIP_SEB_JUMP_ITEM, item);
}

bool Inspiration::Advance(Started& started) {
  constexpr int rise = 14;
  // The exact comparison starts the number once. It appears where the ball is after rising 14
  // pixels, while the ball plays on to its last frame.
  if (++frame == rise) started.push_back(CountUp{.x = x + 1, .y = y - rise, .floor = floor, .to = points});
  return frame < FramesOf(RESEFFECT_SEB_INSPIRATION_POINT_BALL);
}

void Inspiration::Draw(Graphics& g) const {
  constexpr int seb = RESEFFECT_SEB_INSPIRATION_POINT_BALL;
  const Ref<ResourceManager>& res = World().resEffect_;
  // Up to 4 points give the small ball, 5 to 8 the middle one and more the big one.
  const int size = points <= 4 ? 0 : points <= 8 ? 1 : 2;
  const auto [left, top] = OnFloor(x, y, floor);
  if (!IsInOfficeView(res->seb[seb]->GetSprite(frame, size), left, top)) return;
  Lib::DrawSebLine(g, res, left, top, seb, frame, size);
}

bool CountUp::Advance(Started&) {
  // The count runs from 1 to its goal over 15 of the 32 updates, which leaves time to read the
  // result.
  value = Graph::Easing(1, to, 15, age, 80);
  return ++age < 32;
}

void CountUp::Draw(Graphics& g) const {
  const auto [middle, top] = OnFloor(x, y, floor);
  AppData::DrawNumImage(g, value, RESCOM_SEB_NUM_YELLOW_2, middle, top, Graphics::ANCHOR_CENTER);
}

bool GenreIcon::Advance(Started& started) {
  // Age is still 0 at the first update only, so the sparks start once. They hold screen places,
  // hence the conversion.
  if (age <= 0) {
    const auto [middle, top] = OnFloor(x, y + 12, floor);
    started.push_back(SparksAt(middle, top));
  }
  return ++age < 41;
}

void GenreIcon::Draw(Graphics& g) const {
  // Only the picture is hidden while the office doesn't run; the age goes on in Advance.
  if (!surroundings::IsOfficeRunning()) return;
  const auto [middle, top] = OnFloor(x, y, floor);
  AppData::DrawIdeaIcon(g, idea, middle - 12, top);
  CommonSet()->DrawSeb(g, middle + 5, top + 16, RESCOM_SEB_GRADE, grade);
}

bool RollingCoin::Advance(Started& started) {
  vy += PIXEL / 2;
  y += vy;
  // From -5 pixels an update, gravity of a half passes 2 at the 15th update. By then the coin has
  // come back down to 15 pixels above its start.
  if (vy <= 2 * PIXEL) return true;
  const auto [middle, top] = OnFloor(x / PIXEL, y / PIXEL, floor);
  // From here on the amount stays at its place on the screen, even if the camera moves.
  started.push_back(Price{middle, top - 3, amount});
  started.push_back(SparksAt(middle, top));
  return false;
}

void RollingCoin::Draw(Graphics& g) const {
  const auto [middle, top] = OnFloor(x / PIXEL, y / PIXEL, floor);
  CommonSet()->DrawSeb(g, middle - 9, top - 7, RESCOM_SEB_ROLL_MONEY);
}

bool RaisedLimit::Advance(Started&) { return ++age < 31; }

void RaisedLimit::Draw(Graphics& g) const {
  const std::string text = Gain(value);
  const int labelRoom = labelSeb == RESCOM_SEB_STOCK ? 25 : 21;
  // Label and number are centred as one: with a number 19 wide and room of 21 for the label, they
  // reach 20 to each side.
  const int half = (AppData::NumImageWidth(text, RESCOM_SEB_NUM_BLUE) + labelRoom) / 2;
  const auto [middle, top] = OnFloor(x, Graph::Easing(y, y - 10, 8, age, 80), floor);
  CommonSet()->DrawSeb(g, middle - half, top, labelSeb);
  AppData::DrawNumImage(g, text, RESCOM_SEB_NUM_BLUE, middle + half, top, Graphics::ANCHOR_RIGHT);
}

bool Toast::Advance(Started&) { return ++age < 41; }

void Toast::Draw(Graphics& g) const {
  if (!surroundings::IsOfficeRunning()) return;
  const auto [middle, top] = OnFloor(x, y, floor);
  // The word moves down one pixel for every second span of ten updates: 0 to 9 up, 10 to 19 down.
  World().resDevelop_->DrawSebAnchor(g, middle, top + age / 10 % 2, RESDEVELOP_SEB_SKILL_STR, word,
                                     Graphics::ANCHOR_CENTER);
}

}  // namespace effects
