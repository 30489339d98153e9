#include "game/play/develop/BattleEffectKind.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

#include "base/Numbers.h"
#include "framework/app/screen/Canvas.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/math/FastMath.h"
#include "framework/runtime/math/Graph.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/develop/Treasure.h"
#include "game/screens/AppData.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResCom.h"
#include "resources/ResDevelop.h"
#include "resources/ResEffect.h"
#include "resources/ResSound.h"

namespace battle_effects {

constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

static AppData& World() { return *AppData::GetInstance(); }
static ResourceManager& Common() { return *World().resCom_; }
static ResourceManager& Board() { return *World().resDevelop_; }
static ResourceManager& Sparks() { return *World().resEffect_; }

static void AddSparks(DevelopForm& battle, int x, int y) { battle.AddEffect(FireFlower{x, y, RESEFFECT_SEB_EFFECT00}); }

/// The orb of a game parameter, centred. It grows with what the gain is worth to that parameter.
static void DrawParamOrb(Graphics& g, int x, int y, int paramType, int gain, int attribute, int scale) {
  constexpr int cell = 28, mediumFrom = 10100, largeFrom = 50100;
  const int worth = gain * DevelopForm::ATTACK_BONUS_PARAM_RATIO_LIST.at(attribute).at(paramType);
  const int row = worth < mediumFrom ? 0 : worth < largeFrom ? 1 : 2, size = scale * cell / 100;
  g.DrawScaledImage(Common().img[RESCOM_IMG_GAME_PARAM_BALL], x - size / 2, y - size / 2, size, size, paramType * cell,
                    row * cell, cell, cell);
}

// Animations that stay in their place

bool FireFlower::Advance(DevelopForm&) { return ++frame < Sparks().seb[seb]->GetMaxFrame(); }

void FireFlower::Draw(Graphics& g, const DevelopForm&) const { Sparks().DrawSeb(g, x, y, seb, frame); }

bool BoardAnimation::Advance(DevelopForm&) { return ++frame < Board().seb[seb]->GetMaxFrame(); }

void BoardAnimation::Draw(Graphics& g, const DevelopForm&) const { Board().DrawSeb(g, x, y, seb, frame); }

bool BlockFlash::Advance(DevelopForm&) { return ++age < 11; }

void BlockFlash::Draw(Graphics& g, const DevelopForm&) const {
  Sparks().DrawSebAnchor(g, x, y, RESEFFECT_SEB_SQUARE_FLASH, std::min(age / 3, 2), CENTERED);
}

bool Glow::Advance(DevelopForm&) {
  scale = Graph::Easing(100, 300, 20, age, -100);
  alpha = Graph::Easing(255, 0, 20, age, -100);
  return ++age < 21;
}

void Glow::Draw(Graphics& g, const DevelopForm&) const {
  const Ref<Seb>& sprite = Common().seb[seb];
  const RenderModeGuard fading(g, Graphics::OP_ADD, alpha, 255 - alpha);
  AppData::DrawSeb(g, x, y, scale, sprite, sprite->GetImage(sprite->GetSprite(frame, 0).TexId), frame);
}

bool ShockWave::Advance(DevelopForm&) {
  alpha = Graph::Easing(255, 0, 20, age, 80);
  return ++age < 21;
}

void ShockWave::Draw(Graphics& g, const DevelopForm&) const {
  constexpr int radius = 30;
  const int scale = Graph::Easing(100, 200, 20, age, 80);
  const int inset = radius - scale * radius / 100, size = scale * 2 * radius / 100;
  const RenderModeGuard fading(g, Graphics::OP_ADD, alpha, 255 - alpha);
  AppData::DrawSebScale(g, x + inset, y + inset, Sparks().seb[RESEFFECT_SEB_SHOCK_WAVE], frame, size, size);
}

bool Toast::Advance(DevelopForm&) { return ++age < 41; }

void Toast::Draw(Graphics& g, const DevelopForm& battle) const {
  Board().DrawSebAnchor(g, x, y + battle.GetBobY(), RESDEVELOP_SEB_SKILL_STR, caption, Graphics::ANCHOR_CENTER);
}

// Straight flights

void Flight::Aim() {
  const double dx = goalX - x, dy = goalY - y, pixels = std::hypot(dx, dy) / PIXEL;
  wayX = ToInt(dx / pixels);
  wayY = ToInt(dy / pixels);
}

void Flight::Move() {
  x += wayX * speed;
  y += wayY * speed;
}

bool Flight::IsAtGoal() const {
  const std::int64_t dx = goalX - x, dy = goalY - y, pixels = speed;
  return pixels * pixels * PIXEL >= dx * (dx / PIXEL) + dy * (dy / PIXEL);
}

void Flight::DropStar(DevelopForm& battle) const {
  const int driftX = (AppData::Random(2) - 1) * PIXEL;
  const int driftY = (AppData::Random(2) - 1) * PIXEL;
  battle.AddEffect(MiniStar{x, y, ToInt(wayX / 1.1) + driftX, ToInt(wayY / 1.1) + driftY});
}

bool MiniStar::Advance(DevelopForm&) {
  x += vx;
  y += vy;
  vx = ToInt(vx * 0.95);
  vy = ToInt(vy * 0.95);
  return age++ < 11;
}

void MiniStar::Draw(Graphics& g, const DevelopForm&) const {
  Sparks().DrawSeb(g, x / PIXEL, y / PIXEL, RESEFFECT_SEB_BRIGHT_EFFECT, 0);
}

/// False when it turns to its goal.
static bool HopOn(Flight& flight) {
  constexpr int lastFallSpeed = 4 * PIXEL;
  flight.y += flight.wayY;
  flight.wayY += PIXEL;
  if (flight.wayY < lastFallSpeed) return true;
  flight.Aim();
  return false;
}

bool Attack::Advance(DevelopForm& battle) {
  constexpr int hopSpeed = -5 * PIXEL;
  if (age == 0) flight.wayY = hopSpeed;
  const bool flies = isAimed;
  if (flies) {
    ++flight.speed;
    flight.Move();
  } else {
    isAimed = !HopOn(flight);
  }
  if (age++ % 3 == 0) flight.DropStar(battle);
  if (!flies || !flight.IsAtGoal()) return true;

  if (isEnemys) {
    World().AddEffect(effects::Hit{flight.x / PIXEL, flight.y / PIXEL}, AppData::FORMID_DEVELOP);
    battle.OnShotArrived(staffId, skillId, power);
  } else {
    battle.OnBlowArrived(staffId, power);
  }
  return false;
}

void Attack::Draw(Graphics& g, const DevelopForm& battle) const {
  constexpr int shotFrame = 2;
  const int x = flight.x / PIXEL, y = flight.y / PIXEL;
  if (isEnemys) {
    AppData::DrawSeb(g, x, y, Sparks().seb[RESEFFECT_SEB_BRIGHT_EFFECT], Sparks().img[RESEFFECT_IMG_ENEMY_SHOT],
                     shotFrame);
  } else if (const Ref<Staff> staff = battle.GetStaff(staffId)) {
    Common().DrawSeb(g, x, y, RESCOM_SEB_ICON_PARAM, battle.GetBlowIcon(*staff));
  }
}

bool Homing::Advance(DevelopForm& battle) {
  constexpr int longestFlight = 1000;
  const int before = age++;
  if (before == 0) flight.Aim();
  const bool startsAtGoal = before == 0 && flight.IsAtGoal();
  flight.speed += before % 2;
  flight.Move();
  if (before % 3 == 0) flight.DropStar(battle);
  if (!startsAtGoal && !flight.IsAtGoal() && before < longestFlight) return true;

  AddSparks(battle, flight.goalX / PIXEL, flight.goalY / PIXEL);
  if (staffId == DevelopForm::STAFF_ID_CLEAR_BONUS) {
    battle.OnClearBonusIconHit(clearBonus, paramType);
  } else if (staffId == DevelopForm::STAFF_ID_BUG) {
    battle.OnBugHit(value);
  } else {
    battle.OnBonusIconHit(attribute, paramType, value, staffId);
  }
  World().PlaySe(RESSOUND_SND_SE_PURIN_B);
  return false;
}

void Homing::Draw(Graphics& g, const DevelopForm&) const {
  const int x = flight.x / PIXEL, y = flight.y / PIXEL;
  if (seb == RESDEVELOP_SEB_BUG) return Board().DrawSeb(g, x - 7, y - 10, RESDEVELOP_SEB_BUG, 0);
  DrawParamOrb(g, x, y, paramType, value, attribute, 100);
  if (rate == 100) return;
  AppData::DrawNumImage(g, MyFormBase::LT("<0>倍", Lib::PercentAsFactor(rate)), RESCOM_SEB_NUM_BLUE, x, y + 11,
                        Graphics::ANCHOR_CENTER);
}

bool FlyingPrize::Advance(DevelopForm&) {
  const int before = age++;
  if (before == 0) flight.Aim();
  flight.speed += before % 2;
  flight.Move();
  if (before <= 80 && !flight.IsAtGoal()) return true;
  World().PlayChime();
  return false;
}

void FlyingPrize::Draw(Graphics& g, const DevelopForm&) const {
  const int x = flight.x / PIXEL, y = flight.y / PIXEL;
  Common().DrawSeb(g, x, y, seb, frame);
  if (grade != -1) Common().DrawSeb(g, x - 4, y - 15, RESCOM_SEB_GRADE, grade);
}

// Eased flights

static Vector2D Between(Vector2D from, Vector2D to, int length, int age) {
  return {Graph::Easing(from.x, to.x, length, age, 80), Graph::Easing(from.y, to.y, length, age, 80)};
}

bool InspirationBall::Advance(DevelopForm& battle) {
  at = Between(from, to, 20, age);
  if (++age < 21) return true;

  World().player_->AddInspirationPoint(points, false);
  AddSparks(battle, at.x + 1, at.y - 5);
  battle.AddEffect(RisingNumber{at.x + 1, at.y - 17, points});
  World().PlayChime();
  return false;
}

void InspirationBall::Draw(Graphics& g, const DevelopForm&) const {
  Sparks().DrawSeb(g, at.x, at.y, RESEFFECT_SEB_INSPIRATION_POINT_BALL, 2, 0);
}

bool TreasureFlight::Advance(DevelopForm& battle) {
  if (!battle.HoldsTreasure(treasure)) return false;
  const Vector2D at = Between(from, to, 10, age);
  treasure->x_ = at.x;
  treasure->y_ = at.y;
  if (++age < 11) return true;
  battle.OnTreasureBoxArrived(*treasure);
  return false;
}

void TreasureFlight::Draw(Graphics& g, const DevelopForm& battle) const {
  if (battle.HoldsTreasure(treasure)) treasure->Draw(g);
}

// At these ages the damage begins to shrink, becomes an orb and leaves.
constexpr int SHRINKS_AT = 25, TURNS_AT = 30, LEAVES_AT = 38;

/// From `first` to `last` age the scale is eased from the age `zero` on.
constexpr struct {
  int first, last, zero, start, end, length, edging;
} DAMAGE_STAGES[] = {
    {0, 6, 0, 0, 140, 6, -100},  {7, 10, 6, 140, 90, 4, 80},  {11, 13, 10, 90, 100, 3, -100},
    {25, 29, 25, 100, 0, 5, 80}, {30, 34, 30, 0, 130, 5, 80}, {35, 36, 35, 120, 95, 2, 80},
};

bool DamageNumber::Advance(DevelopForm& battle) {
  const int before = age++;
  at = Between(from, to, 20, before);
  for (const auto& [first, last, zero, start, end, length, edging] : DAMAGE_STAGES) {
    if (first <= before && before <= last) scale = Graph::Easing(start, end, length, before - zero, edging);
  }
  if (age == TURNS_AT) AddSparks(battle, at.x, at.y);
  if (age < LEAVES_AT) return true;

  const int goalX = DevelopForm::GetGameParamDrawX(paramType, 16);
  const int goalY = DevelopForm::GetGameParamDrawY(paramType, DevelopForm::GetBaseY(DevelopForm::LAYER_GAME_PARAM) + 7);
  battle.ShootParamIcon(at.x, at.y, RESCOM_SEB_GAME_PARAM_ICON, paramType, staffId, goalX, goalY, /*speed=*/0,
                        std::min(gain * 10, 200), /*clearBonus=*/0, gain, attribute);
  return false;
}

void DamageNumber::Draw(Graphics& g, const DevelopForm&) const {
  if (age >= TURNS_AT) return DrawParamOrb(g, at.x, at.y, paramType, gain, attribute, scale);
  AppData::DrawNumScaledImage(g, damage, seb, at.x, at.y, age < SHRINKS_AT ? 100 : scale, scale, CENTERED);
}

// Hopping and rising

bool RisingNumber::Advance(DevelopForm&) {
  y = Graph::Easing(fromY, fromY - 10, 15, age, 100);
  return ++age < 16;
}

void RisingNumber::Draw(Graphics& g, const DevelopForm&) const {
  AppData::DrawNumImage(g, '+' + std::to_string(value), RESCOM_SEB_NUM_YELLOW_2, x, y, Graphics::ANCHOR_CENTER);
}

void Hop::Fall(int gravity) {
  height = std::min(height + speed, 0);
  if (height == 0) ++rest;
  speed += gravity;
}

bool HoppingBox::Advance(DevelopForm&) {
  hop.Fall(1);
  return hop.rest < 21;
}

void HoppingBox::Draw(Graphics& g, const DevelopForm&) const { Board().DrawSeb(g, x, y + hop.height, seb, 0); }

bool HoppingDigit::Advance(DevelopForm& battle) {
  hop.Fall(2);
  if (hop.speed >= -1 && !std::exchange(hasNext, true) && digits >= 2) {
    const int width = Lib::GetSpriteWidth(Common().seb[seb], 0, 0) - (seb == RESCOM_SEB_NUM01 ? 1 : 0);
    battle.AddEffect(HoppingDigit{x + width, y, seb, value, digits - 1, isBombs});
  }
  return hop.rest < 16;
}

void HoppingDigit::Draw(Graphics& g, const DevelopForm&) const {
  if (hasBlast) Board().DrawSeb(g, x, y - 5, RESDEVELOP_SEB_BOMB_EXPLOSION, hop.rest);
  const int layer = seb == RESCOM_SEB_NUM01 ? 1 : 0;
  AppData::DrawNumImage(g, AppData::GetFigNumber(value, digits), seb, x, y + hop.height, 0, Graphics::ANCHOR_LEFT, 1,
                        layer);
}

// The banner of a cleared step

bool Banner::Slide(DevelopForm& battle, int width, int height) {
  age += AppData::canvas_->CheckKeyState(Canvas::KEY_SELECT) ? 4 : 1;
  if (age < 61) return true;
  AddSparks(battle, toX + width / 2, y + height / 2);
  return false;
}

int Banner::X() const { return Graph::Easing(fromX, toX, 20, age, 80); }

bool BannerImage::Advance(DevelopForm& battle) {
  const Image& image = *Board().img[RESDEVELOP_IMG_FIRST_CLEAR];
  return Slide(battle, image.GetDesignWidth(), image.GetDesignHeight());
}

void BannerImage::Draw(Graphics& g, const DevelopForm&) const {
  g.DrawImage(Board().img[RESDEVELOP_IMG_FIRST_CLEAR], X(), y);
}

constexpr int SPIN_LENGTH = 40;

bool BannerLetter::Advance(DevelopForm& battle) {
  const Sprite sprite = Board().seb[RESDEVELOP_SEB_CLEAR_STR]->GetSprite(letter, 0);
  if (!Slide(battle, sprite.W, sprite.H)) return false;
  const int before = age - 1;
  angle = before <= SPIN_LENGTH ? Graph::Easing(0, 4 * 360, SPIN_LENGTH, before, 80)
                                : Graph::Easing(0, 180, 10, before - SPIN_LENGTH, 0);
  return true;
}

static Matrix PoseOf(const BannerLetter& letter) {
  constexpr int size = 50;
  if (!MyFormBase::Jp()) return {};
  if (letter.age <= SPIN_LENGTH) return Matrix::Scale(FastMath::Cos(letter.angle % 360), 1, size / 2, 0);
  const float scale = static_cast<float>(size - ToInt(FastMath::Sin(letter.angle) * 10)) / size;
  return Matrix::Scale(scale, scale, size / 2, size / 2);
}

void BannerLetter::Draw(Graphics& g, const DevelopForm&) const {
  const MatrixGuard pose(g, PoseOf(*this));
  Board().DrawSeb(g, X(), y, RESDEVELOP_SEB_CLEAR_STR, letter);
}

}  // namespace battle_effects
