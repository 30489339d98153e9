#pragma once

#include <variant>

#include "base/Ref.h"
#include "game/model/office/Vector2D.h"

class DevelopForm;
class Graphics;
class Treasure;

/// The kinds of the battle's short-lived effects. Whoever adds one names its first fields, and the effect itself moves
/// the others: `AddEffect(battle_effects::Toast{x, y, word})`. Advance is one update; it is false when that ends the
/// effect. It may add effects, so the effect must not lie in the battle's list meanwhile.
namespace battle_effects {

/// The unit of places and speeds in fixed point.
constexpr int PIXEL = 4096;

// Animations that stay in their place

/// Plays a sprite of the effect set once.
struct FireFlower {
  int x, y, seb;
  int frame = 0;

  bool Advance(DevelopForm&);
  void Draw(Graphics& g, const DevelopForm&) const;
};

/// Plays a sprite of the battle's set once.
struct BoardAnimation {
  int x, y, seb;
  int frame = 0;

  bool Advance(DevelopForm&);
  void Draw(Graphics& g, const DevelopForm&) const;
};

/// Over a block of the enemy's card as it appears.
struct BlockFlash {
  int x, y;
  int age = 0;

  bool Advance(DevelopForm&);
  void Draw(Graphics& g, const DevelopForm&) const;
};

/// A sprite of the common set that swells and fades.
struct Glow {
  int x, y, seb, frame;
  int scale = 100, alpha = 255, age = 0;

  bool Advance(DevelopForm&);
  void Draw(Graphics& g, const DevelopForm&) const;
};

/// A ring that grows to twice its size about its middle.
struct ShockWave {
  int x, y, frame;
  int alpha = 255, age = 0;

  bool Advance(DevelopForm&);
  void Draw(Graphics& g, const DevelopForm&) const;
};

/// A caption over a member: one of STR_SEB_FRAME_*.
struct Toast {
  int x, y, caption;
  int age = 0;

  bool Advance(DevelopForm&);
  void Draw(Graphics& g, const DevelopForm& battle) const;
};

// Straight flights

struct Flight {
  /// From one pixel to another.
  Flight(Vector2D from, Vector2D to, int firstSpeed = 0)
      : x(from.x * PIXEL), y(from.y * PIXEL), goalX(to.x * PIXEL), goalY(to.y * PIXEL), speed(firstSpeed) {}

  /// The way becomes one pixel long, or nothing when the goal is the place.
  void Aim();
  void Move();
  /// No farther away than one move is long.
  bool IsAtGoal() const;
  void DropStar(DevelopForm& battle) const;

  int x, y, goalX, goalY, wayX = 0, wayY = 0;  // in fixed point
  int speed;                                   // ways per update
};

/// In fixed point.
struct MiniStar {
  int x, y, vx, vy;
  int age = 0;

  bool Advance(DevelopForm&);
  void Draw(Graphics& g, const DevelopForm&) const;
};

/// A member's blow or the enemy's shot: it hops, then flies at its goal ever faster.
struct Attack {
  Flight flight;
  int power, staffId;
  bool isEnemys = false;
  int skillId = 0;  // the enemy's
  int age = 0;
  bool isAimed = false;

  bool Advance(DevelopForm& battle);
  void Draw(Graphics& g, const DevelopForm& battle) const;
};

/// A parameter's orb or a bug on the way to its counter.
struct Homing {
  Flight flight;
  int seb, paramType, staffId, clearBonus, value, attribute;
  int rate = 100;  // percent of the member's skill
  int age = 0;

  bool Advance(DevelopForm& battle);
  void Draw(Graphics& g, const DevelopForm&) const;
};

/// A sprite of the common set.
struct FlyingPrize {
  Flight flight;
  int seb, frame;
  int grade = -1;  // of the letter over it
  int age = 0;

  bool Advance(DevelopForm&);
  void Draw(Graphics& g, const DevelopForm&) const;
};

// Eased flights

struct InspirationBall {
  Vector2D from, to;
  int points;
  Vector2D at = from;
  int age = 0;

  bool Advance(DevelopForm& battle);
  void Draw(Graphics& g, const DevelopForm&) const;
};

/// Moves the treasure, unless that has been lost.
struct TreasureFlight {
  Vector2D from, to;
  Ref<Treasure> treasure;
  int age = 0;

  bool Advance(DevelopForm& battle);
  void Draw(Graphics& g, const DevelopForm& battle) const;
};

/// The damage of a blow pops out of the enemy and turns into the orb of the parameter that it raises.
struct DamageNumber {
  Vector2D from, to;
  int damage, seb, paramType, staffId, gain, attribute;
  Vector2D at = from;
  int scale = 100, age = 0;

  bool Advance(DevelopForm& battle);
  void Draw(Graphics& g, const DevelopForm&) const;
};

// Hopping and rising

struct RisingNumber {
  int x, fromY, value;
  int y = fromY, age = 0;

  bool Advance(DevelopForm&);
  void Draw(Graphics& g, const DevelopForm&) const;
};

struct Hop {
  /// One update; `rest` counts those on the ground.
  void Fall(int gravity);

  int speed;
  int height = 0, rest = 0;
};

/// A sprite of the battle's set.
struct HoppingBox {
  int x, y, seb;
  Hop hop;

  bool Advance(DevelopForm&);
  void Draw(Graphics& g, const DevelopForm&) const;
};

/// The first of the last `digits` digits of a number. At the top of its hop it starts the next one.
struct HoppingDigit {
  int x, y, seb, value, digits;
  bool isBombs = false;  // these are advanced and drawn after all other effects
  bool hasBlast = false;
  bool hasNext = false;
  Hop hop{-4};

  bool Advance(DevelopForm& battle);
  void Draw(Graphics& g, const DevelopForm&) const;
};

// The banner of a cleared step

/// It slides in, stays and bursts; four times as fast while the select key is held.
struct Banner {
  bool Slide(DevelopForm& battle, int width, int height);
  int X() const;

  int fromX, toX, y;
  int age = 0;
};

struct BannerImage : Banner {
  bool Advance(DevelopForm& battle);
  void Draw(Graphics& g, const DevelopForm&) const;
};

/// Japanese letters spin, then duck once; in other languages it is the whole word.
struct BannerLetter : Banner {
  int letter = 0;
  int angle = 0;

  bool Advance(DevelopForm& battle);
  void Draw(Graphics& g, const DevelopForm&) const;
};

}  // namespace battle_effects

using BattleEffect =
    std::variant<battle_effects::FireFlower, battle_effects::BoardAnimation, battle_effects::BlockFlash,
                 battle_effects::Glow, battle_effects::ShockWave, battle_effects::Toast, battle_effects::MiniStar,
                 battle_effects::Attack, battle_effects::Homing, battle_effects::FlyingPrize,
                 battle_effects::InspirationBall, battle_effects::TreasureFlight, battle_effects::DamageNumber,
                 battle_effects::RisingNumber, battle_effects::HoppingBox, battle_effects::HoppingDigit,
                 battle_effects::BannerImage, battle_effects::BannerLetter>;
