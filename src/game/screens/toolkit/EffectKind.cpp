#include "game/screens/toolkit/EffectKind.h"

#include <algorithm>

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "framework/runtime/math/FastMath.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Camera.h"
#include "game/model/office/Room.h"
#include "game/play/RealTimeForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResChip.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"
#include "resources/ResMeeting.h"

// One struct for each kind. Its enum names the fields of the record that follow the kind.

namespace effect_kinds {

using Record = EffectKind::Record;
using Started = Array<Record>;
constexpr int PIXEL = EffectKind::PIXEL;
constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

static AppData& World() { return *AppData::GetInstance(); }

static int FramesOf(int effectSeb) { return World().resEffect_->seb[effectSeb]->GetMaxFrame(); }

/// Where a point of a floor's map lies on the screen.
static Lib::Position OnFloor(int x, int y, int floor) {
  const Room& room = *World().player_->rooms_[floor];
  const Camera& camera = *Camera::GetInstance();
  return {x + room.GetFloorWidthOffset() + camera.GetX() + 40 * room.width_ - 160,
          y + room.GetFloorHeightOffset() + camera.GetY()};
}

static bool IsInOfficeView(const Sprite& sprite, int x, int y) {
  const int left = x + sprite.X, top = y + sprite.Y;
  return left < GameForm::VIEW_W && left + sprite.W > 0 && top < GameForm::VIEW_H && top + sprite.H > 0;
}

static Record SparksAt(int x, int y) { return {Effects::EFFECT_TYPE_FIRE_FLOWER, x, y, RESEFFECT_SEB_EFFECT00, 0}; }

static std::string Gain(std::int64_t value, int groups = 0) { return '+' + AppData::CommaSeparate(value, groups); }

// On the screen

struct FireFlower {
  enum { X = 1, Y, SEB, FRAME };
  static bool Advance(Record& r, Started&) { return ++r[FRAME] < FramesOf(r[SEB]); }
  static void Draw(Graphics& g, const Record& r) { World().resEffect_->DrawSeb(g, r[X], r[Y], r[SEB], r[FRAME]); }
};

struct Hit {
  enum { X = 1, Y, SEB, FRAME };
  static bool Advance(Record& r, Started&) { return ++r[FRAME] < 3; }
  static void Draw(Graphics& g, const Record& r) {
    World().resMeeting_->DrawSeb(g, r[X], r[Y], RESMEETING_SEB_HIT_EFFECT, 0);
  }
};

/// In fixed point.
struct PowerUpSuccess {
  enum { X = 1, Y, VX, VY, FRAME };
  static bool Advance(Record& r, Started&) {
    r[X] += r[VX];
    r[Y] += r[VY];
    return ++r[FRAME] < 30;
  }
  static void Draw(Graphics& g, const Record& r) {
    World().resEffect_->DrawSeb(g, r[X] / PIXEL, r[Y] / PIXEL, RESEFFECT_SEB_BRIGHT_EFFECT, r[FRAME]);
  }
};

/// In fixed point.
struct FlyingSparkle {
  enum { X = 1, Y, VX, VY };
  static bool Advance(Record& r, Started&) {
    r[VY] += PIXEL / 2;
    r[X] += r[VX];
    r[Y] += r[VY];
    return r[Y] / PIXEL <= GameView::GetInstance()->GetGameHeight();
  }
  static void Draw(Graphics& g, const Record& r) {
    World().resEffect_->DrawSeb(g, r[X] / PIXEL, r[Y] / PIXEL, RESEFFECT_SEB_BRIGHT_EFFECT, 0);
  }
};

/// Two halves of a shell part, and the points fly to the meeting's board. From NUMBER_X to WAY_Y in fixed point.
struct CrackedEgg {
  enum { LEFT_X = 1, RIGHT_X, Y, SPREAD, FALL, STEP, NUMBER_X, NUMBER_Y, GOAL_X, GOAL_Y, WAY_X, WAY_Y, POINTS, EGG };
  static constexpr int SPEED = 4, NO_SHELL = 0, GOLDEN = 2;

  static bool Advance(Record& r, Started& started) {
    r[LEFT_X] -= r[SPREAD];
    r[RIGHT_X] += r[SPREAD];
    r[SPREAD] /= 2;
    r[FALL] += 2;
    if (++r[STEP] < 6) return true;

    r[NUMBER_X] += r[WAY_X] * SPEED;
    r[NUMBER_Y] += r[WAY_Y] * SPEED;
    const std::int64_t dx = r[GOAL_X] - r[NUMBER_X], dy = r[GOAL_Y] - r[NUMBER_Y];
    if (dx * dx / PIXEL + dy * dy / PIXEL > SPEED * SPEED * PIXEL) return true;

    started.push_back(SparksAt(r[NUMBER_X] / PIXEL, r[NUMBER_Y] / PIXEL + 10));
    return false;
  }
  static void Draw(Graphics& g, const Record& r) {
    AppData::DrawNumImage(g, Gain(r[POINTS]), RESCOM_SEB_NUM_YELLOW_2, r[NUMBER_X] / PIXEL, r[NUMBER_Y] / PIXEL + 5,
                          Graphics::ANCHOR_CENTER);
    if (r[STEP] > 9 || r[EGG] == NO_SHELL) return;
    const int leftHalf = r[EGG] == GOLDEN ? 4 : 2;
    World().resMeeting_->DrawSeb(g, r[LEFT_X], r[Y], RESMEETING_SEB_IDEA_EGG, leftHalf);
    World().resMeeting_->DrawSeb(g, r[RIGHT_X], r[Y], RESMEETING_SEB_IDEA_EGG, leftHalf + 1);
  }
};

struct ShockWave {
  enum { X = 1, Y, RADIUS, LAST_RADIUS, ALPHA, STEP, FOLLOWS_CAMERA };
  static constexpr int LENGTH = 20, RINGS = 5;

  static bool Advance(Record& r, Started&) {
    r[RADIUS] = Graph::Easing(1, r[LAST_RADIUS], LENGTH, r[STEP], 80);
    r[ALPHA] = Graph::Easing(255, 0, LENGTH, r[STEP], 0);
    return ++r[STEP] <= LENGTH;
  }
  static void Draw(Graphics& g, const Record& r) {
    if (!AppData::SetRenderMode(g, Graphics::OP_ADD, r[ALPHA], 255)) return;
    const Camera& camera = *Camera::GetInstance();
    const bool follows = r[FOLLOWS_CAMERA] == 1;
    const int x = r[X] + (follows ? camera.GetX() : 0), y = r[Y] + (follows ? camera.GetY() : 0);
    for (int ring = 1; ring <= RINGS; ++ring) {
      const int radius = r[RADIUS] + ring - 1, grey = 255 / ring;
      g.SetColor(grey, grey, grey);
      g.DrawArc(x - radius, y - radius, 2 * radius, 2 * radius, 0, 360, 1);
    }
    AppData::SetRenderMode(g);
  }
};

/// Spirals outwards until the effects are cleared.
struct Vortex {
  enum { X = 1, Y, SEB, AGE, FRAME };
  static bool Advance(Record& r, Started&) {
    ++r[AGE];
    return true;
  }
  static void Draw(Graphics& g, const Record& r) {
    const float angle = r[AGE] * 20, radius = r[AGE] * 2;
    const int x = r[X] + ToInt(FastMath::Cos(angle) * radius), y = r[Y] + ToInt(FastMath::Sin(angle) * radius);
    World().resEffect_->DrawSeb(g, x, y, r[SEB], r[FRAME]);
  }
};

/// Rises over the small stage and bursts.
struct Rocket {
  enum { X = 1, Y, SEB, FRAME, SPEED, BURST };
  static constexpr int FLIGHT = 15;

  static bool Advance(Record& r, Started&) {
    r[Y] += Graph::Easing(r[SPEED], 0, FLIGHT, r[FRAME], 80);
    if (++r[FRAME] <= FLIGHT) return true;
    r[FRAME] = FLIGHT;
    return ++r[BURST] < FramesOf(RESEFFECT_SEB_EFFECT00);
  }
  static void Draw(Graphics& g, const Record& r) {
    const ClipGuard stage(g, 0, 3, 240, 84);
    const bool flies = r[FRAME] < FLIGHT;
    World().resEffect_->DrawSeb(g, r[X], r[Y], flies ? r[SEB] : RESEFFECT_SEB_EFFECT00, r[flies ? FRAME : BURST]);
  }
};

/// Flies to the money of the top bar, where its amount stays for a while.
struct PurchasedMoney {
  enum { START_X = 1, START_Y, X, Y, STEP, AMOUNT };
  static constexpr int FLIGHT = 15;

  static bool Advance(Record& r, Started& started) {
    const RealTimeForm& bar = *World().frmRealTime_;
    r[X] = Graph::Easing(r[START_X], bar.GetRollMoneyDrawX() - 8, FLIGHT, r[STEP], 80);
    r[Y] = Graph::Easing(r[START_Y], bar.GetRollMoneyDrawY() + 7, FLIGHT, r[STEP], 80);
    if (r[STEP] < FLIGHT && r[STEP] % 2 == 0) {
      started.push_back({Effects::EFFECT_TYPE_BILLING_MONEY_BLUR, r[X], r[Y], r[X], r[Y], 0});
    }
    if (++r[STEP] == FLIGHT) started.push_back(SparksAt(r[X], r[Y]));
    return r[STEP] < 41;
  }
  static void Draw(Graphics& g, const Record& r) {
    if (r[STEP] <= FLIGHT) return CommonSet()->DrawSebAnchor(g, r[X], r[Y], RESCOM_SEB_ROLL_MONEY, CENTERED);
    const RealTimeForm& bar = *World().frmRealTime_;
    AppData::DrawNumImage(g, Gain(r[AMOUNT], 3), RESCOM_SEB_NUM_YELLOW_2, bar.GetRollMoneyDrawX() - 36,
                          bar.GetRollMoneyDrawY() + 2, 0, Graphics::ANCHOR_RIGHT, 0);
  }
};

struct PurchasedMoneyTrail {
  enum { X = 3, Y, AGE };
  static constexpr int LENGTH = 10;

  static bool Advance(Record& r, Started&) { return ++r[AGE] <= LENGTH; }
  static void Draw(Graphics& g, const Record& r) {
    const int alpha = Graph::Easing(224, 0, LENGTH, r[AGE], -100);
    const RenderModeGuard faded(g, Graphics::OP_ADD, alpha, 255 - alpha);
    CommonSet()->DrawSebAnchor(g, r[X], r[Y], RESCOM_SEB_ROLL_MONEY, CENTERED);
  }
};

/// Pays its amount when it ends.
struct Price {
  enum { X = 1, Y, SEB, AGE, AMOUNT, FLOOR };
  static bool Advance(Record& r, Started&) {
    if (++r[AGE] < 31) return true;
    World().player_->AddMoney(r[AMOUNT]);
    return false;
  }
  static void Draw(Graphics& g, const Record& r) {
    AppData::DrawNumImage(g, r[AMOUNT], RESCOM_SEB_NUM_BLUE, r[X], r[Y], Graphics::ANCHOR_CENTER);
  }
};

// In the office

/// On the map of the whole building. Faster drops are nearer and longer.
struct Rain {
  enum { X = 1, Y, SPEED, ALPHA };
  static bool Advance(Record& r, Started&) {
    r[Y] += r[SPEED] * 4 + 3;
    const int scatter = AppData::Random(200);
    const int zoomedOut = World().frmGame_->GetGameHeight() - GameView::GetInstance()->GetGameHeight();
    return r[Y] <= Camera::GetInstance()->GetLimitBottomY() + zoomedOut + scatter + 120;
  }
  static void Draw(Graphics& g, const Record& r) {
    const Camera& camera = *Camera::GetInstance();
    const int x = r[X] + camera.GetX(), y = r[Y] + camera.GetY(), top = y - r[SPEED] * 15 - 20;
    if (y < 1 || top >= GameForm::VIEW_H) return;
    if (!AppData::SetRenderMode(g, Graphics::OP_ADD, r[ALPHA], 255 - r[ALPHA])) return;
    g.DrawLine(x, y, x, top, 1, Graphics::SILVER);
    AppData::SetRenderMode(g);
  }
};

struct Explosion : FireFlower {
  enum { FLOOR = FRAME + 1 };
  static void Draw(Graphics& g, const Record& r) {
    ResourceManager& res = *World().resEffect_;
    const auto [x, y] = OnFloor(r[X], r[Y], r[FLOOR]);
    if (IsInOfficeView(res.seb[r[SEB]]->GetSprite(r[FRAME], 0), x, y)) res.DrawSeb(g, x, y, r[SEB], r[FRAME]);
  }
};

/// In fixed point.
struct JumpingItem {
  enum { X = 1, Y, VX, VY, ITEM, AGE, FLOOR };
  static bool Advance(Record& r, Started&) {
    r[VY] += PIXEL / 10;
    r[X] += r[VX];
    r[Y] += r[VY];
    ++r[AGE];
    return r[Y] / PIXEL <= Camera::GetInstance()->GetLimitBottomY() + 240;
  }
  static void Draw(Graphics& g, const Record& r) {
    const auto [x, y] = OnFloor(r[X] / PIXEL, r[Y] / PIXEL, r[FLOOR]);
    World().resChip_->DrawSeb(g, x, y, RESCHIP_SEB_JUMP_ITEM, r[ITEM]);
  }
};

/// A ball of light that rises and leaves its points behind.
struct Inspiration {
  enum { X = 1, Y, SEB, FRAME, STEP, FLOOR, POINTS };
  static constexpr int RISE = 14;

  static bool Advance(Record& r, Started& started) {
    if (++r[STEP] == RISE) {
      started.push_back({Effects::EFFECT_TYPE_COUNT_UP_NUMBER, r[X] + 1, r[Y] - RISE, RESCOM_SEB_NUM_YELLOW_2, 0, 1,
                         r[POINTS], 1, r[FLOOR]});
    }
    return ++r[FRAME] < FramesOf(r[SEB]);
  }
  static void Draw(Graphics& g, const Record& r) {
    const Ref<ResourceManager>& res = World().resEffect_;
    const int size = r[POINTS] <= 4 ? 0 : r[POINTS] <= 8 ? 1 : 2;
    const auto [x, y] = OnFloor(r[X], r[Y], r[FLOOR]);
    if (!IsInOfficeView(res->seb[r[SEB]]->GetSprite(r[FRAME], size), x, y)) return;
    Lib::DrawSebLine(g, res, x, y, r[SEB], r[FRAME], size);
  }
};

struct CountUp {
  enum { X = 1, Y, SEB, AGE, FROM, TO, VALUE, FLOOR };
  static bool Advance(Record& r, Started&) {
    r[VALUE] = Graph::Easing(r[FROM], r[TO], 15, r[AGE], 80);
    return ++r[AGE] < 32;
  }
  static void Draw(Graphics& g, const Record& r) {
    const auto [x, y] = OnFloor(r[X], r[Y], r[FLOOR]);
    AppData::DrawNumImage(g, r[VALUE], r[SEB], x, y, Graphics::ANCHOR_CENTER);
  }
};

/// The genre and grade of a plan that was just finished.
struct GenreIcon {
  enum { X = 1, Y, AGE, IDEA, FLOOR, GRADE };
  static bool Advance(Record& r, Started& started) {
    if (r[AGE] <= 0) {
      const auto [x, y] = OnFloor(r[X], r[Y] + 12, r[FLOOR]);
      started.push_back(SparksAt(x, y));
    }
    return ++r[AGE] < 41;
  }
  static void Draw(Graphics& g, const Record& r) {
    const GameForm& office = *World().frmGame_;
    if (!AppData::IsTopForm(&office) || office.GetState() != GameForm::STATE_NORMAL) return;
    const auto [x, y] = OnFloor(r[X], r[Y], r[FLOOR]);
    DataManager::GetInstance()->ideaData_[r[IDEA]]->DrawIcon(g, x - 12, y);
    CommonSet()->DrawSeb(g, x + 5, y + 16, RESCOM_SEB_GRADE, r[GRADE]);
  }
};

/// Jumps out of furniture and becomes a Price. In fixed point.
struct RollingCoin {
  enum { X = 1, Y, VX, VY, AGE, FLOOR, AMOUNT };
  static bool Advance(Record& r, Started& started) {
    r[VY] += PIXEL / 2;
    r[X] += r[VX];
    r[Y] += r[VY];
    ++r[AGE];
    if (r[VY] <= 2 * PIXEL) return true;
    const auto [x, y] = OnFloor(r[X] / PIXEL, r[Y] / PIXEL, r[FLOOR]);
    started.push_back({Effects::EFFECT_TYPE_PRICE, x, y - 3, RESCOM_SEB_NUM_BLUE, 0, r[AMOUNT], r[FLOOR]});
    started.push_back(SparksAt(x, y));
    return false;
  }
  static void Draw(Graphics& g, const Record& r) {
    const auto [x, y] = OnFloor(r[X] / PIXEL, r[Y] / PIXEL, r[FLOOR]);
    CommonSet()->DrawSeb(g, x - 9, y - 7, RESCOM_SEB_ROLL_MONEY);
  }
};

/// A label and by how much furniture has raised that limit.
template <int LABEL_SEB, int LABEL_ROOM>
struct RaisedLimit {
  enum { X = 1, Y, AGE, FLOOR, VALUE };
  static bool Advance(Record& r, Started&) { return ++r[AGE] < 31; }
  static void Draw(Graphics& g, const Record& r) {
    const std::string text = Gain(r[VALUE]);
    const int half = (AppData::NumImageWidth(text, RESCOM_SEB_NUM_BLUE) + LABEL_ROOM) / 2;
    const auto [x, y] = OnFloor(r[X], Graph::Easing(r[Y], r[Y] - 10, 8, r[AGE], 80), r[FLOOR]);
    CommonSet()->DrawSeb(g, x - half, y, LABEL_SEB);
    AppData::DrawNumImage(g, text, RESCOM_SEB_NUM_BLUE, x + half, y, Graphics::ANCHOR_RIGHT);
  }
};

/// A bobbing word of the battle's set over a member.
struct Toast {
  enum { X = 1, Y, SEB, AGE, FRAME, FLOOR };
  static bool Advance(Record& r, Started&) { return ++r[AGE] < 41; }
  static void Draw(Graphics& g, const Record& r) {
    const auto [x, y] = OnFloor(r[X], r[Y], r[FLOOR]);
    World().resDevelop_->DrawSebAnchor(g, x, y + r[AGE] / 10 % 2, r[SEB], r[FRAME], Graphics::ANCHOR_CENTER);
  }
};

template <class Rules>
constexpr EffectKind Kind(int type) {
  return {type, &Rules::Advance, &Rules::Draw};
}

constexpr EffectKind KINDS[] = {
    Kind<PowerUpSuccess>(Effects::EFFECT_TYPE_POWER_UP_SUCCESS),
    Kind<FireFlower>(Effects::EFFECT_TYPE_FIRE_FLOWER),
    Kind<Hit>(Effects::EFFECT_TYPE_HIT),
    Kind<CrackedEgg>(Effects::EFFECT_TYPE_CRACK_EGG),
    Kind<JumpingItem>(Effects::EFFECT_TYPE_JUMP_ITEM),
    Kind<Inspiration>(Effects::EFFECT_TYPE_INSPIRATION),
    Kind<CountUp>(Effects::EFFECT_TYPE_COUNT_UP_NUMBER),
    Kind<Explosion>(Effects::EFFECT_TYPE_DESTROY_EXPLOSION),
    Kind<ShockWave>(Effects::EFFECT_TYPE_SHOCK_WAVE),
    Kind<Rain>(Effects::EFFECT_TYPE_RAIN),
    Kind<GenreIcon>(Effects::EFFECT_TYPE_GENRE_ICON),
    Kind<Vortex>(Effects::EFFECT_TYPE_VORTEX),
    Kind<RollingCoin>(Effects::EFFECT_TYPE_ROLL_MONEY),
    Kind<Price>(Effects::EFFECT_TYPE_PRICE),
    Kind<Rocket>(Effects::EFFECT_TYPE_ROCKET_FIRE_WORK),
    Kind<FlyingSparkle>(Effects::EFFECT_TYPE_KIRAKIRA_FLY),
    Kind<RaisedLimit<RESCOM_SEB_COST, 21>>(Effects::EFFECT_TYPE_COST_MAX_UP),
    Kind<PurchasedMoney>(Effects::EFFECT_TYPE_BILLING_MONEY),
    Kind<PurchasedMoneyTrail>(Effects::EFFECT_TYPE_BILLING_MONEY_BLUR),
    Kind<RaisedLimit<RESCOM_SEB_STOCK, 25>>(Effects::EFFECT_TYPE_STOCK_MAX_UP),
    Kind<Toast>(Effects::EFFECT_TYPE_TOAST),
};

}  // namespace effect_kinds

const EffectKind* EffectKind::Of(const Record& record) {
  const auto* const kind = std::ranges::find(effect_kinds::KINDS, record[Effects::EFFECT_TYPE], &EffectKind::type);
  return kind == std::end(effect_kinds::KINDS) ? nullptr : kind;
}

int EffectKind::UnpaidMoney(const Record& record) {
  const int type = record[Effects::EFFECT_TYPE];
  if (type == Effects::EFFECT_TYPE_ROLL_MONEY) return record[effect_kinds::RollingCoin::AMOUNT];
  return type == Effects::EFFECT_TYPE_PRICE ? record[effect_kinds::Price::AMOUNT] : 0;
}
