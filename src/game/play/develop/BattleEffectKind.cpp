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

// One struct for each kind. Its enum names the fields of the record that follow the kind.

namespace battle_effects {

using Record = BattleEffect;
using Battle = DevelopForm;
constexpr int PIXEL = BattleEffectKind::PIXEL;
constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

static AppData& World() { return *AppData::GetInstance(); }
static ResourceManager& Common() { return *World().resCom_; }
static ResourceManager& Board() { return *World().resDevelop_; }
static ResourceManager& Sparks() { return *World().resEffect_; }

static void AddSparks(Battle& battle, int x, int y) {
  battle.AddEffect(Battle::EFFECT_TYPE_FIRE_FLOWER, x, y, RESEFFECT_SEB_EFFECT00);
}

/// The orb of a game parameter, centred. It grows with what the gain is worth to that parameter.
static void DrawParamOrb(Graphics& g, int x, int y, int paramType, int gain, int attribute, int scale) {
  constexpr int cell = 28, mediumFrom = 10100, largeFrom = 50100;
  const int worth = gain * Battle::ATTACK_BONUS_PARAM_RATIO_LIST.at(attribute).at(paramType);
  const int row = worth < mediumFrom ? 0 : worth < largeFrom ? 1 : 2, size = scale * cell / 100;
  g.DrawScaledImage(Common().img[RESCOM_IMG_GAME_PARAM_BALL], x - size / 2, y - size / 2, size, size, paramType * cell,
                    row * cell, cell, cell);
}

// Animations that stay in their place

/// Plays a sprite of a set once.
template <ResourceManager& (*Set)()>
struct Animation {
  enum { X = 1, Y, SEB, FRAME };
  static bool Advance(Record& r, Battle&) { return ++r[FRAME] < Set().seb[r[SEB]]->GetMaxFrame(); }
  static void Draw(Graphics& g, const Record& r, const Battle&) { Set().DrawSeb(g, r[X], r[Y], r[SEB], r[FRAME]); }
};

struct EnemyDamage {
  enum { X = 1, Y, FRAME = 5, DAMAGE, SEB };
  static bool Advance(Record& r, Battle&) { return ++r[FRAME] < Board().seb[r[SEB]]->GetMaxFrame(); }
  static void Draw(Graphics& g, const Record& r, const Battle&) { Board().DrawSeb(g, r[X], r[Y], r[SEB], r[FRAME]); }
};

/// Over a block of the enemy's card as it appears.
struct BlockFlash {
  enum { X = 1, Y, AGE = 6 };
  static bool Advance(Record& r, Battle&) { return ++r[AGE] < 11; }
  static void Draw(Graphics& g, const Record& r, const Battle&) {
    Sparks().DrawSebAnchor(g, r[X], r[Y], RESEFFECT_SEB_SQUARE_FLASH, std::min(r[AGE] / 3, 2), CENTERED);
  }
};

/// A sprite that swells and fades.
struct Glow {
  enum { X = 1, Y, SEB, AGE, SCALE, ALPHA, FRAME };
  static bool Advance(Record& r, Battle&) {
    r[SCALE] = Graph::Easing(100, 300, 20, r[AGE], -100);
    r[ALPHA] = Graph::Easing(255, 0, 20, r[AGE], -100);
    return ++r[AGE] < 21;
  }
  static void Draw(Graphics& g, const Record& r, const Battle&) {
    const Ref<Seb>& seb = Common().seb[r[SEB]];
    const RenderModeGuard fading(g, Graphics::OP_ADD, r[ALPHA], 255 - r[ALPHA]);
    AppData::DrawSeb(g, r[X], r[Y], r[SCALE], seb, seb->GetImage(seb->GetSprite(r[FRAME], 0).TexId), r[FRAME]);
  }
};

/// A ring that grows to twice its size about its middle.
struct ShockWave {
  enum { X = 1, Y, ALPHA = 5, AGE, FRAME = 8 };
  static constexpr int RADIUS = 30;
  static bool Advance(Record& r, Battle&) {
    r[ALPHA] = Graph::Easing(255, 0, 20, r[AGE], 80);
    return ++r[AGE] < 21;
  }
  static void Draw(Graphics& g, const Record& r, const Battle&) {
    const int scale = Graph::Easing(100, 200, 20, r[AGE], 80);
    const int inset = RADIUS - scale * RADIUS / 100, size = scale * 2 * RADIUS / 100;
    const RenderModeGuard fading(g, Graphics::OP_ADD, r[ALPHA], 255 - r[ALPHA]);
    AppData::DrawSebScale(g, r[X] + inset, r[Y] + inset, Sparks().seb[RESEFFECT_SEB_SHOCK_WAVE], r[FRAME], size, size);
  }
};

struct Toast {
  enum { X = 1, Y, SEB, AGE, CAPTION };
  static bool Advance(Record& r, Battle&) { return ++r[AGE] < 41; }
  static void Draw(Graphics& g, const Record& r, const Battle& battle) {
    Board().DrawSebAnchor(g, r[X], r[Y] + battle.GetBobY(), r[SEB], r[CAPTION], Graphics::ANCHOR_CENTER);
  }
};

// Straight flights, in fixed point

/// A view of the fields of a record that flies: each of the three points is an x, followed by its y.
struct Flight {
  Record& r;
  int place, way, goal;

  /// The way becomes one pixel long, or nothing when the goal is the place.
  void Aim() const {
    const double dx = r[goal] - r[place], dy = r[goal + 1] - r[place + 1], pixels = std::hypot(dx, dy) / PIXEL;
    r[way] = ToInt(dx / pixels);
    r[way + 1] = ToInt(dy / pixels);
  }
  void Move(int speed) const {
    r[place] += r[way] * speed;
    r[place + 1] += r[way + 1] * speed;
  }
  bool IsWithin(std::int64_t pixels) const {
    const std::int64_t dx = r[goal] - r[place], dy = r[goal + 1] - r[place + 1];
    return pixels * pixels * PIXEL >= dx * (dx / PIXEL) + dy * (dy / PIXEL);
  }
  void DropStar(Battle& battle) const {
    const int driftX = (AppData::Random(2) - 1) * PIXEL;
    const int driftY = (AppData::Random(2) - 1) * PIXEL;
    battle.AddEffect(Record{{Battle::EFFECT_TYPE_MINI_STAR, r[place], r[place + 1], ToInt(r[way] / 1.1) + driftX,
                             ToInt(r[way + 1] / 1.1) + driftY}});
  }
};

struct MiniStar {
  enum { X = 1, Y, VX, VY, AGE };
  static bool Advance(Record& r, Battle&) {
    r[X] += r[VX];
    r[Y] += r[VY];
    r[VX] = ToInt(r[VX] * 0.95);
    r[VY] = ToInt(r[VY] * 0.95);
    return r[AGE]++ < 11;
  }
  static void Draw(Graphics& g, const Record& r, const Battle&) {
    Sparks().DrawSeb(g, r[X] / PIXEL, r[Y] / PIXEL, RESEFFECT_SEB_BRIGHT_EFFECT, 0);
  }
};

/// A member's blow or the enemy's shot: it hops, then flies at its goal ever faster.
struct Attack {
  enum { X = 1, Y, VX, VY, GOAL_X, GOAL_Y, AGE, POWER, IS_AIMED, SPEED, STAFF_ID, IS_ENEMYS, SKILL_ID };
  static constexpr int AIM_AT_FALL_SPEED = 4 * PIXEL, SHOT_FRAME = 2;

  static bool Advance(Record& r, Battle& battle) {
    const Flight flight{r, X, VX, GOAL_X};
    const bool flies = r[IS_AIMED];
    flies ? flight.Move(++r[SPEED]) : Hop(r, flight);
    if (r[AGE]++ % 3 == 0) flight.DropStar(battle);
    if (!flies || !flight.IsWithin(r[SPEED])) return true;

    if (r[IS_ENEMYS]) {
      World().AddEffect(AppData::EFFECT_TYPE_HIT, r[X] / PIXEL, r[Y] / PIXEL, 0, AppData::FORMID_DEVELOP);
      battle.OnShotArrived(r[STAFF_ID], r[SKILL_ID], r[POWER]);
    } else {
      battle.OnBlowArrived(r[STAFF_ID], r[POWER]);
    }
    return false;
  }
  static void Hop(Record& r, const Flight& flight) {
    r[Y] += r[VY];
    r[VY] += PIXEL;
    r[IS_AIMED] = r[VY] >= AIM_AT_FALL_SPEED;
    if (r[IS_AIMED]) flight.Aim();
  }
  static void Draw(Graphics& g, const Record& r, const Battle& battle) {
    const int x = r[X] / PIXEL, y = r[Y] / PIXEL;
    if (r[IS_ENEMYS]) {
      AppData::DrawSeb(g, x, y, Sparks().seb[RESEFFECT_SEB_BRIGHT_EFFECT], Sparks().img[RESEFFECT_IMG_ENEMY_SHOT],
                       SHOT_FRAME);
    } else if (const Ref<Staff> staff = battle.GetStaff(r[STAFF_ID])) {
      Common().DrawSeb(g, x, y, RESCOM_SEB_ICON_PARAM, battle.GetBlowIcon(*staff));
    }
  }
};

/// A parameter's orb or a bug on the way to its counter. RATE is the percent of the member's skill.
struct Homing {
  enum { X = 1, Y, SEB, PARAM_TYPE, STAFF_ID, WAY_X, WAY_Y, GOAL_X, GOAL_Y, SPEED, AGE, SCALE };
  enum { CLEAR_BONUS = SCALE + 1, VALUE, ATTRIBUTE, RATE };
  static constexpr int LONGEST_FLIGHT = 1000;

  static bool Advance(Record& r, Battle& battle) {
    const Flight flight{r, X, WAY_X, GOAL_X};
    const int age = r[AGE]++;
    if (age == 0) flight.Aim();
    const bool startsAtGoal = age == 0 && flight.IsWithin(r[SPEED]);
    flight.Move(r[SPEED] += age % 2);
    if (age % 3 == 0) flight.DropStar(battle);
    if (!startsAtGoal && !flight.IsWithin(r[SPEED]) && age < LONGEST_FLIGHT) return true;

    AddSparks(battle, r[GOAL_X] / PIXEL, r[GOAL_Y] / PIXEL);
    if (r[STAFF_ID] == Battle::STAFF_ID_CLEAR_BONUS) {
      battle.OnClearBonusIconHit(r[CLEAR_BONUS], r[PARAM_TYPE]);
    } else if (r[STAFF_ID] == Battle::STAFF_ID_BUG) {
      battle.OnBugHit(r[VALUE]);
    } else {
      battle.OnBonusIconHit(r[ATTRIBUTE], r[PARAM_TYPE], r[VALUE], r[STAFF_ID]);
    }
    World().PlaySe(RESSOUND_SND_SE_PURIN_B);
    return false;
  }
  static void Draw(Graphics& g, const Record& r, const Battle&) {
    const int x = r[X] / PIXEL, y = r[Y] / PIXEL;
    if (r[SEB] == RESDEVELOP_SEB_BUG) return Board().DrawSeb(g, x - 7, y - 10, RESDEVELOP_SEB_BUG, 0);
    DrawParamOrb(g, x, y, r[PARAM_TYPE], r[VALUE], r[ATTRIBUTE], 100);
    if (r[RATE] == 100) return;
    AppData::DrawNumImage(g, MyFormBase::LT("<0>倍", Lib::PercentAsFactor(r[RATE])), RESCOM_SEB_NUM_BLUE, x, y + 11,
                          Graphics::ANCHOR_CENTER);
  }
};

/// A sprite of the common set. GRADE is a letter to lay over it, or -1.
struct FlyingPrize {
  enum { X = 1, Y, SEB, FRAME, WAY_X, WAY_Y, GOAL_X, GOAL_Y, SPEED, AGE, GRADE };
  static bool Advance(Record& r, Battle&) {
    const Flight flight{r, X, WAY_X, GOAL_X};
    const int age = r[AGE]++;
    if (age == 0) flight.Aim();
    flight.Move(r[SPEED] += age % 2);
    if (age <= 80 && !flight.IsWithin(r[SPEED])) return true;
    World().PlaySe(RESSOUND_SND_SE_KIRAN);
    return false;
  }
  static void Draw(Graphics& g, const Record& r, const Battle&) {
    const int x = r[X] / PIXEL, y = r[Y] / PIXEL;
    Common().DrawSeb(g, x, y, r[SEB], r[FRAME]);
    if (r[GRADE] != -1) Common().DrawSeb(g, x - 4, y - 15, RESCOM_SEB_GRADE, r[GRADE]);
  }
};

// Eased flights

struct InspirationBall {
  enum { X = 1, Y, SEB, AGE, FROM_X, FROM_Y, TO_X, TO_Y, POINTS };
  static bool Advance(Record& r, Battle& battle) {
    r[X] = Graph::Easing(r[FROM_X], r[TO_X], 20, r[AGE], 80);
    r[Y] = Graph::Easing(r[FROM_Y], r[TO_Y], 20, r[AGE], 80);
    if (++r[AGE] < 21) return true;

    World().player_->AddInspirationPoint(r[POINTS], false);
    const int x = r[X] + 1, numberY = r[Y] - 17;
    AddSparks(battle, x, r[Y] - 5);
    battle.AddEffect(
        Record{{Battle::EFFECT_TYPE_RISING_NUMBER, x, numberY, RESCOM_SEB_NUM_YELLOW_2, 0, r[POINTS], numberY}});
    World().PlaySe(RESSOUND_SND_SE_KIRAN);
    return false;
  }
  static void Draw(Graphics& g, const Record& r, const Battle&) {
    Sparks().DrawSeb(g, r[X], r[Y], RESEFFECT_SEB_INSPIRATION_POINT_BALL, 2, 0);
  }
};

/// Moves the record's treasure, unless that has been lost.
struct TreasureFlight {
  enum { FROM_X = 1, FROM_Y, TO_X, TO_Y, AGE };
  static bool Advance(Record& r, Battle& battle) {
    if (!battle.HoldsTreasure(r.treasure)) return false;
    r.treasure->x_ = Graph::Easing(r[FROM_X], r[TO_X], 10, r[AGE], 80);
    r.treasure->y_ = Graph::Easing(r[FROM_Y], r[TO_Y], 10, r[AGE], 80);
    if (++r[AGE] < 11) return true;
    battle.OnTreasureBoxArrived(*r.treasure);
    return false;
  }
  static void Draw(Graphics& g, const Record& r, const Battle& battle) {
    if (battle.HoldsTreasure(r.treasure)) r.treasure->Draw(g);
  }
};

/// The damage of a blow pops out of the enemy and turns into the orb of the parameter that it raises.
struct DamageNumber {
  enum { DAMAGE = 1, SEB, FROM_X, FROM_Y, TO_X, TO_Y, X, Y, AGE, SCALE, PARAM_TYPE, STAFF_ID, GAIN, ATTRIBUTE };
  static constexpr int SHRINKS_AT = 25, TURNS_AT = 30, LEAVES_AT = 38;
  /// From `first` to `last` age the scale is eased from the age `zero` on.
  struct Stage {
    int first, last, zero, from, to, length, edging;
  };
  static constexpr Stage STAGES[] = {
      {0, 6, 0, 0, 140, 6, -100},  {7, 10, 6, 140, 90, 4, 80},  {11, 13, 10, 90, 100, 3, -100},
      {25, 29, 25, 100, 0, 5, 80}, {30, 34, 30, 0, 130, 5, 80}, {35, 36, 35, 120, 95, 2, 80},
  };

  static bool Advance(Record& r, Battle& battle) {
    const int age = r[AGE]++;
    r[X] = Graph::Easing(r[FROM_X], r[TO_X], 20, age, 80);
    r[Y] = Graph::Easing(r[FROM_Y], r[TO_Y], 20, age, 80);
    for (const auto& [first, last, zero, from, to, length, edging] : STAGES) {
      if (first <= age && age <= last) r[SCALE] = Graph::Easing(from, to, length, age - zero, edging);
    }
    if (r[AGE] == TURNS_AT) AddSparks(battle, r[X], r[Y]);
    if (r[AGE] < LEAVES_AT) return true;

    const int type = r[PARAM_TYPE], goalX = Battle::GetGameParamDrawX(type, 16);
    const int goalY = Battle::GetGameParamDrawY(type, Battle::GetBaseY(Battle::LAYER_GAME_PARAM) + 7);
    battle.ShootParamIcon(r[X], r[Y], RESCOM_SEB_GAME_PARAM_ICON, type, r[STAFF_ID], goalX, goalY, /*speed=*/0,
                          std::min(r[GAIN] * 10, 200), /*clearBonus=*/0, r[GAIN], r[ATTRIBUTE]);
    return false;
  }
  static void Draw(Graphics& g, const Record& r, const Battle&) {
    if (r[AGE] >= TURNS_AT) return DrawParamOrb(g, r[X], r[Y], r[PARAM_TYPE], r[GAIN], r[ATTRIBUTE], r[SCALE]);
    AppData::DrawNumScaledImage(g, r[DAMAGE], r[SEB], r[X], r[Y], r[AGE] < SHRINKS_AT ? 100 : r[SCALE], r[SCALE],
                                CENTERED);
  }
};

// Hopping and rising

struct RisingNumber {
  enum { X = 1, Y, SEB, AGE, VALUE, FROM_Y };
  static bool Advance(Record& r, Battle&) {
    r[Y] = Graph::Easing(r[FROM_Y], r[FROM_Y] - 10, 15, r[AGE], 100);
    return ++r[AGE] < 16;
  }
  static void Draw(Graphics& g, const Record& r, const Battle&) {
    AppData::DrawNumImage(g, '+' + std::to_string(r[VALUE]), r[SEB], r[X], r[Y], Graphics::ANCHOR_CENTER);
  }
};

/// One update of a hop; `rest` counts the updates on the ground.
static void Fall(int& height, int& speed, int& rest, int gravity) {
  height = std::min(height + speed, 0);
  if (height == 0) ++rest;
  speed += gravity;
}

struct HoppingBox {
  enum { X = 1, Y, SEB, REST, HEIGHT, SPEED };
  static bool Advance(Record& r, Battle&) {
    Fall(r[HEIGHT], r[SPEED], r[REST], 1);
    return r[REST] < 21;
  }
  static void Draw(Graphics& g, const Record& r, const Battle&) {
    Board().DrawSeb(g, r[X], r[Y] + r[HEIGHT], r[SEB], 0);
  }
};

/// The first of the last DIGITS digits of a number. At the top of its hop it starts the next one.
struct HoppingDigit {
  enum { X = 1, Y, SEB, REST, VALUE, HEIGHT, SPEED, HAS_NEXT, DIGITS, HAS_BLAST };
  static bool Advance(Record& r, Battle& battle) {
    Fall(r[HEIGHT], r[SPEED], r[REST], 2);
    if (r[SPEED] >= -1 && !std::exchange(r[HAS_NEXT], 1) && r[DIGITS] >= 2) {
      const int width = Lib::GetSpriteWidth(Common().seb[r[SEB]], 0, 0) - (r[SEB] == RESCOM_SEB_NUM01 ? 1 : 0);
      battle.AddEffect(Record{{r[Battle::EFFECT_TYPE], r[X] + width, r[Y], r[SEB], 0, r[VALUE], 0,
                               Battle::DIGIT_HOP_SPEED, 0, r[DIGITS] - 1}});
    }
    return r[REST] < 16;
  }
  static void Draw(Graphics& g, const Record& r, const Battle&) {
    if (r[HAS_BLAST]) Board().DrawSeb(g, r[X], r[Y] - 5, RESDEVELOP_SEB_BOMB_EXPLOSION, r[REST]);
    const int layer = r[SEB] == RESCOM_SEB_NUM01 ? 1 : 0;
    AppData::DrawNumImage(g, AppData::GetFigNumber(r[VALUE], r[DIGITS]), r[SEB], r[X], r[Y] + r[HEIGHT], 0,
                          Graphics::ANCHOR_LEFT, 1, layer);
  }
};

// The banner of a cleared step

/// It slides in, stays and bursts; four times as fast while the select key is held.
struct Banner {
  enum { FROM_X = 1, TO_X, Y, PICTURE, AGE };
  static bool Advance(Record& r, Battle& battle, int width, int height) {
    r[AGE] += AppData::canvas_->CheckKeyState(Canvas::KEY_SELECT) ? 4 : 1;
    if (r[AGE] < 61) return true;
    AddSparks(battle, r[TO_X] + width / 2, r[Y] + height / 2);
    return false;
  }
  static int X(const Record& r) { return Graph::Easing(r[FROM_X], r[TO_X], 20, r[AGE], 80); }
};

struct BannerImage : Banner {
  static bool Advance(Record& r, Battle& battle) {
    const Image& image = *Board().img[r[PICTURE]];
    return Banner::Advance(r, battle, image.GetDesignWidth(), image.GetDesignHeight());
  }
  static void Draw(Graphics& g, const Record& r, const Battle&) { g.DrawImage(Board().img[r[PICTURE]], X(r), r[Y]); }
};

/// Japanese letters spin, then duck once; in other languages it is the whole word.
struct BannerLetter : Banner {
  enum { ANGLE = AGE + 1, FRAME };
  static constexpr int SIZE = 50, SPIN_LENGTH = 40;

  static bool Advance(Record& r, Battle& battle) {
    const Sprite letter = Board().seb[r[PICTURE]]->GetSprite(r[FRAME], 0);
    if (!Banner::Advance(r, battle, letter.W, letter.H)) return false;
    const int age = r[AGE] - 1;
    r[ANGLE] = age <= SPIN_LENGTH ? Graph::Easing(0, 4 * 360, SPIN_LENGTH, age, 80)
                                  : Graph::Easing(0, 180, 10, age - SPIN_LENGTH, 0);
    return true;
  }
  static Matrix Pose(const Record& r) {
    if (!MyFormBase::Jp()) return {};
    if (r[AGE] <= SPIN_LENGTH) return Matrix::Scale(FastMath::Cos(r[ANGLE] % 360), 1, SIZE / 2, 0);
    const float scale = static_cast<float>(SIZE - ToInt(FastMath::Sin(r[ANGLE]) * 10)) / SIZE;
    return Matrix::Scale(scale, scale, SIZE / 2, SIZE / 2);
  }
  static void Draw(Graphics& g, const Record& r, const Battle&) {
    const MatrixGuard pose(g, Pose(r));
    Board().DrawSeb(g, X(r), r[Y], r[PICTURE], r[FRAME]);
  }
};

template <class Rules>
constexpr BattleEffectKind Kind(int type) {
  return {type, &Rules::Advance, &Rules::Draw};
}

constexpr BattleEffectKind KINDS[] = {
    Kind<Animation<Sparks>>(Battle::EFFECT_TYPE_FIRE_FLOWER),
    Kind<EnemyDamage>(Battle::EFFECT_TYPE_ENEMY_DAMAGE),
    Kind<Attack>(Battle::EFFECT_TYPE_ATTACK),
    Kind<MiniStar>(Battle::EFFECT_TYPE_MINI_STAR),
    Kind<Animation<Board>>(Battle::EFFECT_TYPE_SMOKE),
    Kind<HoppingBox>(Battle::EFFECT_TYPE_TREASURE_BOX),
    Kind<HoppingDigit>(Battle::EFFECT_TYPE_JUMP_NUMBER),
    Kind<Homing>(Battle::EFFECT_TYPE_HOMING),
    Kind<RisingNumber>(Battle::EFFECT_TYPE_RISING_NUMBER),
    Kind<Glow>(Battle::EFFECT_TYPE_HUANG),
    Kind<Animation<Board>>(Battle::EFFECT_TYPE_DAMAGE_EFFECT_FRAME),
    Kind<FlyingPrize>(Battle::EFFECT_TYPE_TREASURE_BOX_GET),
    Kind<BlockFlash>(Battle::EFFECT_TYPE_RECT_HUANG),
    Kind<ShockWave>(Battle::EFFECT_TYPE_SHOCK_WAVE),
    Kind<InspirationBall>(Battle::EFFECT_TYPE_MEETING_POINT),
    Kind<BannerLetter>(Battle::EFFECT_TYPE_ROTATE_SLIDE_STR),
    Kind<TreasureFlight>(Battle::EFFECT_TYPE_TREASURE_BOX_GET2),
    Kind<HoppingDigit>(Battle::EFFECT_TYPE_BOMB_ATTACK),
    Kind<DamageNumber>(Battle::EFFECT_TYPE_ATTACK_DAMAGE),
    Kind<Toast>(Battle::EFFECT_TYPE_TOAST),
    Kind<BannerImage>(Battle::EFFECT_TYPE_SLIDE_IMG),
};

}  // namespace battle_effects

const BattleEffectKind* BattleEffectKind::Of(const BattleEffect& effect) {
  const auto* const kind =
      std::ranges::find(battle_effects::KINDS, effect[DevelopForm::EFFECT_TYPE], &BattleEffectKind::type);
  return kind == std::end(battle_effects::KINDS) ? nullptr : kind;
}
