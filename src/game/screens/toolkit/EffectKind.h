#pragma once

#include <variant>

#include "base/Array.h"

class Graphics;

/// The kinds of effects that all screens share. Whoever adds one names its first fields, and the effect itself moves
/// the others: `AddEffect(effects::FireFlower{x, y, seb}, formId)`. Advance is one update; it is false when that ends
/// the effect.
namespace effects {

struct Record;  // an effect of any kind
/// The effects that others start.
using Started = Array<Record>;

/// The unit of places and speeds in fixed point.
constexpr int PIXEL = 4096;

// On the screen

/// Plays a sprite of the effect set once.
struct FireFlower {
  int x, y, seb;
  int frame = 0;

  bool Advance(Started&);
  void Draw(Graphics& g) const;
};

struct Hit {
  int x, y;
  int frame = 0;

  bool Advance(Started&);
  void Draw(Graphics& g) const;
};

/// In fixed point.
struct PowerUpSuccess {
  int x, y, vx, vy, frame;

  bool Advance(Started&);
  void Draw(Graphics& g) const;
};

/// In fixed point.
struct FlyingSparkle {
  int x, y, vx, vy;

  bool Advance(Started&);
  void Draw(Graphics& g) const;
};

/// Two halves of a shell part, and the points fly to the meeting's board. From numberX to wayY in fixed point.
struct CrackedEgg {
  static constexpr int NO_SHELL = 0, GOLDEN = 2;

  int leftX, rightX, y, spread, fall;
  int numberX, numberY, goalX, goalY, wayX, wayY;
  int points, egg;
  int step = 0;

  bool Advance(Started& started);
  void Draw(Graphics& g) const;
};

struct ShockWave {
  int x, y, lastRadius;
  bool followsCamera;
  int radius = 0, alpha = 255, step = 0;

  bool Advance(Started&);
  void Draw(Graphics& g) const;
};

/// Spirals outwards until the effects are cleared.
struct Vortex {
  int x, y, frame;
  int age = 0;

  bool Advance(Started&);
  void Draw(Graphics& g) const;
};

/// Rises over the small stage and bursts.
struct Rocket {
  int x, y, speed;
  int frame = 0, burst = 0;

  bool Advance(Started&);
  void Draw(Graphics& g) const;
};

/// Flies from (x, y) to the money of the top bar, where its amount stays for a while.
struct PurchasedMoney {
  int x, y, amount;
  int nowX = x, nowY = y, step = 0;

  bool Advance(Started& started);
  void Draw(Graphics& g) const;
};

struct PurchasedMoneyTrail {
  int x, y;
  int age = 0;

  bool Advance(Started&);
  void Draw(Graphics& g) const;
};

/// Pays its amount when it ends.
struct Price {
  int x, y, amount;
  int age = 0;

  bool Advance(Started&);
  void Draw(Graphics& g) const;
};

// In the office: places are those of the floor's map

/// On the map of the whole building. Faster drops are nearer and longer.
struct Rain {
  int x, y, speed, alpha;

  bool Advance(Started&);
  void Draw(Graphics& g) const;
};

struct Explosion {
  int x, y, floor;
  int frame = 0;

  bool Advance(Started&);
  void Draw(Graphics& g) const;
};

/// In fixed point.
struct JumpingItem {
  int x, y, vx, vy, item, floor;

  bool Advance(Started&);
  void Draw(Graphics& g) const;
};

/// A ball of light that rises and leaves its points behind.
struct Inspiration {
  int x, y, floor, points;
  int frame = 0;

  bool Advance(Started& started);
  void Draw(Graphics& g) const;
};

struct CountUp {
  int x, y, floor, to;
  int value = 1, age = 0;

  bool Advance(Started&);
  void Draw(Graphics& g) const;
};

/// The genre and grade of a plan that was just finished.
struct GenreIcon {
  int x, y, floor, idea, grade;
  int age = 0;

  bool Advance(Started& started);
  void Draw(Graphics& g) const;
};

/// Jumps out of furniture and becomes a Price. In fixed point.
struct RollingCoin {
  int x, y, floor, amount;
  int vy = -5 * PIXEL;

  bool Advance(Started& started);
  void Draw(Graphics& g) const;
};

/// By how much furniture has raised a limit, behind the limit's label.
struct RaisedLimit {
  int x, y, floor, labelSeb, value;
  int age = 0;

  bool Advance(Started&);
  void Draw(Graphics& g) const;
};

/// A bobbing word of the battle's set over a member.
struct Toast {
  int x, y, floor, word;
  int age = 0;

  bool Advance(Started&);
  void Draw(Graphics& g) const;
};

struct Record : std::variant<FireFlower, Hit, PowerUpSuccess, FlyingSparkle, CrackedEgg, ShockWave, Vortex, Rocket,
                             PurchasedMoney, PurchasedMoneyTrail, Price, Rain, Explosion, JumpingItem, Inspiration,
                             CountUp, GenreIcon, RollingCoin, RaisedLimit, Toast> {
  using variant::variant;
};

}  // namespace effects
