/*
 * Turns amounts into pictures, mostly from the common resource set, and keeps no state of its own.
 * A meter takes its sprite layers from one sheet, crops the bar to the length that BarLength gives
 * and passes the pieces to DrawMeterPiece. Badges and the status strip read their amounts from the
 * player, so AppData must already hold one. The strip measures its three numbers first, because
 * the frames are sized and centred from those widths. Code that changes the render mode, queue or
 * origin restores or resets it before it returns.
 */
#include "game/screens/toolkit/Gauges.h"

#include <algorithm>

#include "base/Numbers.h"
#include "framework/graphics/Graphics.h"
#include "framework/graphics/GraphicsGuards.h"
#include "game/data/tables/Balance.h"
#include "game/model/company/Player.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"

namespace {

constexpr int METER_FRAME_LAYER = 0, METER_BAR_LAYER = 1, METER_OVERLAY_LAYER = 2;
constexpr int AURA_PER_PIP = 200, AURA_PIPS = 5;

/// Any ratio above 0 shows.
int BarLength(int fullLength, int ratio) {
  if (ratio < 1) return 0;
  // The ratio is capped at 100, so for a length of 60, 50 gives 30, 150 gives 60 and 1 gives 1
  // instead of 0. The outer min keeps a length of 0 at 0.
  return std::min(std::max(std::min(ratio, 100) * fullLength / 100, 1), fullLength);
}

/// Empty when the sheet has no such layer.
Sprite MeterLayer(Seb& meter, int frame, int layer) {
  return layer < meter.GetLayersNum() ? meter.GetSprite(frame, layer) : Sprite();
}

void DrawMeterPiece(Graphics& g, const ResourceManager& res, const Sprite& piece, int x, int y) {
  if (piece.TexId < 0 || piece.W < 1 || piece.H < 1) return;
  g.DrawImage(res.img[piece.TexId], x + piece.X, y + piece.Y, piece.U, piece.V, piece.W, piece.H);
}

void DrawImageRow(Graphics& g, const Ref<Image>& image, int x, int y, int count, int space, int anchor) {
  const int step = image->GetDesignWidth() + space;
  // The gap after the last picture is taken off before anchoring: three pictures of width 10 with
  // space 1 are 32 wide. A negative space makes them overlap.
  const int left = Graphics::GetAnchorPosition(x, y, count * step - space, 0, anchor)[0];
  for (int i = 0; i < count; ++i) g.DrawImage(image, left + i * step, y);
}

int BadgeValue(Gauges::BadgeType type) {
  const Ref<Player>& player = AppData::GetInstance()->player_;
  switch (type) {
    case Gauges::BADGE_MEETING_POINTS:
      return player->GetMeetingPoint();
    case Gauges::BADGE_COIN_PRICE:
      return Balance::MEETING_COIN_NUM;
    case Gauges::BADGE_PUBLISHED_GAMES:
      return player->GetPublishGamesNum();
    case Gauges::BADGE_ITEM_STOCK:
      return player->GetItemStock();
    case Gauges::BADGE_PLAIN:
      break;
  }
  return 0;
}

// A price is used up when the player can't pay it, and only if `checksCoins` is set; points and
// stock are used up at 0 whatever the flag says. Other badges never are.
bool IsBadgeUsedUp(Gauges::BadgeType type, bool checksCoins) {
  if (type == Gauges::BADGE_COIN_PRICE)
    return checksCoins && AppData::GetInstance()->player_->GetNumCoins() < Balance::MEETING_COIN_NUM;
  return (type == Gauges::BADGE_MEETING_POINTS || type == Gauges::BADGE_ITEM_STOCK) && BadgeValue(type) < 1;
}

void DrawStaminaStatus(Graphics& g, int stamina, int x) {
  const bool japanese = MyFormBase::Jp();
  const int iconX = japanese ? x : x - 2;
  CommonSet()->DrawSeb(g, iconX, MyFormBase::Ch() ? 7 : 8, RESCOM_SEB_STAMINA_01, 0);
  const int numberX = iconX + CommonSprite(RESCOM_SEB_STAMINA_01).W + (japanese ? 2 : 1);
  AppData::DrawNumImage(g, stamina, RESCOM_SEB_NUM_YELLOW_2, numberX, 6, Graphics::ANCHOR_LEFT);
}

void DrawMoneyStatus(Graphics& g, std::int64_t money, int x) {
  CommonSet()->DrawSeb(g, x, 4, RESCOM_SEB_ROLL_MONEY, 0);
  const int digits = money < 0 ? RESCOM_SEB_NUM_RED : RESCOM_SEB_NUM4;
  AppData::DrawNumImage(g, AppData::CommaSeparate(money), digits, x + 21, 6, 0, Graphics::ANCHOR_LEFT, 0);
}

void DrawCoinStatus(Graphics& g, int coins, int x) {
  CommonSet()->DrawSeb(g, x, 5, RESCOM_SEB_COIN, 0);
  AppData::DrawPrice(g, coins, x + 14, 6, Graphics::ANCHOR_LEFT, AppData::CURRENCY_COIN);
}

}  // namespace

// Meters and gauges

void Gauges::DrawHorizontalMeter(Graphics& g, int sebId, int x, int y, int ratio, int gaugeAnchor) {
  DrawHorizontalMeter(g, CommonSet(), sebId, x, y, ratio, 0, gaugeAnchor);
}

void Gauges::DrawHorizontalMeter(Graphics& g, const Ref<ResourceManager>& res, int sebId, int x, int y, int ratio,
                                 int frame, int gaugeAnchor) {
  Seb& meter = *res->seb[sebId];
  DrawMeterPiece(g, *res, MeterLayer(meter, frame, METER_FRAME_LAYER), x, y);
  Sprite bar = MeterLayer(meter, frame, METER_BAR_LAYER);
  // A sheet without a bar shows just its frame. Otherwise layer 2 goes under the bar, which is
  // drawn last.
  if (bar.TexId < 0) return;
  DrawMeterPiece(g, *res, MeterLayer(meter, frame, METER_OVERLAY_LAYER), x, y);

  // A bar 50 wide at ratio 30 keeps 15 and misses 35. Only the width and, for the right anchor,
  // the place change, so the left part of the picture is what shows in both cases.
  const int missing = bar.W - BarLength(bar.W, ratio);
  bar.W -= missing;
  if (gaugeAnchor & Graphics::ANCHOR_RIGHT) bar.X += missing;
  DrawMeterPiece(g, *res, bar, x, y);
}

void Gauges::DrawHorizontalRedZoneMeter(Graphics& g, const Ref<ResourceManager>& res, int sebId, int x, int y,
                                        int ratio, int redZoneRatio) {
  DrawHorizontalMeter(g, res, sebId, x, y, ratio, ratio <= redZoneRatio ? 1 : 0);
}

void Gauges::DrawVerticalMeter(Graphics& g, const Ref<ResourceManager>& res, int sebId, int x, int y, int ratio,
                               int frame, int /*gaugeAnchor*/) {
  Seb& meter = *res->seb[sebId];
  DrawMeterPiece(g, *res, MeterLayer(meter, frame, METER_FRAME_LAYER), x, y);
  Sprite bar = MeterLayer(meter, frame, METER_BAR_LAYER);
  // Moving source and target down by the missing part leaves the foot of the picture in place: a
  // bar 40 high at ratio 25 shows its lowest 10 rows, 30 further down.
  const int missing = bar.H - BarLength(bar.H, ratio);
  bar.H -= missing;
  bar.V += missing;
  bar.Y += missing;
  DrawMeterPiece(g, *res, bar, x, y);
}

void Gauges::DrawGauge(Graphics& g, int x, int y, int width, int height, int ratio, int color) {
  Lib::FillBox(g, x, y, BarLength(width, ratio), height, color);
}

// The bar is two rows of one pixel each, one for each colour. With the border, a height of 4
// leaves just those two rows; in a taller gauge the dark ground stays visible below them.
void Gauges::DrawGauge(Graphics& g, int x, int y, int width, int height, int ratio, int barColor1, int barColor2,
                       int flag) {
  const int border = flag & GAUGE_FLAG_BORDER ? 1 : 0, innerW = width - 2 * border;
  if (border > 0) g.DrawRect2(x, y, width, height, Palette::Rgb(60, 60, 60));
  Lib::FillBox(g, x + border, y + border, innerW, height - 2 * border, Palette::Rgb(43, 15, 9));
  DrawGauge(g, x + border, y + border, innerW, 1, ratio, barColor1);
  DrawGauge(g, x + border, y + border + 1, innerW, 1, ratio, barColor2);
}

void Gauges::DrawAuraGauge(Graphics& g, int x, int y, int aura) {
  // An aura above 0 fills at least one pip: 150 gives 1, 450 gives 2, and 1000 or more gives 5.
  const int pips = aura < 1 ? 0 : std::clamp(aura / AURA_PER_PIP, 1, AURA_PIPS);
  CommonSet()->DrawSeb(g, x, y, RESCOM_SEB_AURA_GAUGE, pips);
}

void Gauges::DrawAgeGauge(Graphics& g, int ratio, int gender, int x, int y) {
  for (int pip = 0; pip < 3; ++pip) {
    CommonSet()->DrawSeb(g, x + pip * 6, y, RESCOM_SEB_AGE_GAUGE, pip < ratio ? gender + 1 : 0);
  }
}

void Gauges::DrawStar(Graphics& g, int x, int y, int num, int space, int anchor) {
  DrawImageRow(g, CommonSet()->img[RESCOM_IMG_ITEM_STAR], x, y, num, space, anchor);
}

void Gauges::DrawItemMiniStar(Graphics& g, int x, int y, int num, int anchor) {
  DrawImageRow(g, CommonSet()->img[RESCOM_IMG_ITEM_MINI_STAR], x, y, num, 1, anchor & Graphics::ANCHOR_CENTER);
}

// Badges

void Gauges::DrawPickupNumber(Graphics& g, int x, int y, BadgeType type, bool red) {
  DrawPickupNumber(g, x, y, type, BadgeValue(type), red);
}

// `value` is only what gets printed. Whether the frame looks used up is decided from the player's
// own amounts, and `red` matters for the coin price alone.
void Gauges::DrawPickupNumber(Graphics& g, int x, int y, BadgeType type, int value, bool red) {
  ResourceManager& res = *CommonSet();
  res.DrawSeb(g, x, y, RESCOM_SEB_PICKUP_NUM_FRAME, IsBadgeUsedUp(type, red) ? 1 : 0);
  if (type == BADGE_COIN_PRICE) {
    res.DrawSeb(g, x + 3, y + 3, RESCOM_SEB_COIN);
    AppData::DrawNumImage(g, value, RESCOM_SEB_NUM_BLUE, x + 24, y + 4, Graphics::ANCHOR_RIGHT);
  } else if (type == BADGE_ITEM_STOCK) {
    // Three digits push the bag half out of the badge.
    const int iconX = x - std::max(AppData::NumImageWidth(value, RESCOM_SEB_NUM_BLUE) - 17, 0);
    res.DrawSeb(g, iconX, y + 3, RESCOM_SEB_ITEM_ICON);
    AppData::DrawNumImage(g, value, RESCOM_SEB_NUM_BLUE, iconX + 11, y + 2, Graphics::ANCHOR_LEFT);
  } else {
    AppData::DrawNumImage(g, value, RESCOM_SEB_NUM_BLUE, x + 15, y + 2, Graphics::ANCHOR_CENTER);
  }
}

void Gauges::DrawNumberOverEllipse(Graphics& g, std::int64_t value, int x, int y, int flag, int sebFrame) {
  DrawNumberOverEllipse(g, value, x, y, flag, sebFrame, RESCOM_SEB_NUM_BLUE);
}

void Gauges::DrawNumberOverEllipse(Graphics& g, std::int64_t value, int x, int y, int flag, int sebFrame, int seb) {
  constexpr int coinRoom = 13;
  const bool hasCoin = (flag & DRAW_NUMBER_FLAG_COIN) != 0;
  const int center = x + CommonSprite(RESCOM_SEB_PICKUP_NUM_FRAME).W / 2;
  // Coin and number are centred as one: a number 15 wide with a coin takes 28, so the coin starts
  // 14 left of the centre and the number ends 16 right of it, counting the extra 2.
  const int half = (AppData::NumImageWidth(value, seb) + (hasCoin ? coinRoom : 0)) / 2;
  CommonSet()->DrawSeb(g, x, y, RESCOM_SEB_PICKUP_NUM_FRAME, flag & DRAW_NUMBER_FLAG_RED ? 1 : 0);
  AppData::DrawNumImage(g, value, seb, center + half + 2, y + 2, Graphics::ANCHOR_RIGHT);
  if (hasCoin) CommonSet()->DrawSeb(g, center - half, y + 3, RESCOM_SEB_COIN, sebFrame);
}

// The status strip

void Gauges::DrawMiniStatus(Graphics& g, int windowWidth) {
  constexpr int gap = 3;
  // Keeps the horizontal origin but measures y from the top of the screen.
  const AbsoluteOriginGuard top(g, g.GetOriginFX(), 0);
  const Player& player = *AppData::GetInstance()->player_;
  const int staminaW =
      AppData::NumImageWidth(player.GetStamina(), RESCOM_SEB_NUM_YELLOW_2) + (MyFormBase::Jp() ? 23 : 25);
  const int moneyW = AppData::NumImageWidth(player.GetMoney(), RESCOM_SEB_NUM4) + 20;
  const int coinsW = AppData::NumImageWidth(player.GetNumCoins(), RESCOM_SEB_NUM4) + 13;

  const int side = GetMiniStatusFrameSideWidth();
  // Three middles, six sides and two gaps are centred together. With middles of 40, 60 and 30 and
  // sides of 4 that is 160, so a window of 240 starts the strip at 40.
  int x = windowWidth / 2 - (staminaW + moneyW + coinsW + 6 * side + 2 * gap) / 2;
  // Returns where its middle begins.
  const auto addFrame = [&](int width) {
    const int middle = DrawStatusFrame(g, x, 2, width, Graphics::ANCHOR_LEFT) + side;
    x = middle + width + side + gap;
    return middle;
  };
  // Each addFrame call moves x on, so the order of these lines is the order on the screen. The
  // frame is drawn while the argument is worked out, and so lies under the icon and number.
  DrawStaminaStatus(g, player.GetStamina(), addFrame(staminaW));
  DrawMoneyStatus(g, player.GetMoney(), addFrame(moneyW));
  DrawCoinStatus(g, player.GetNumCoins(), addFrame(coinsW));
}

int Gauges::DrawStatusFrame(Graphics& g, int x, int y, int width, int anchor) {
  constexpr int leftLayer = 0, middleLayer = 1, rightLayer = 2;
  ResourceManager& res = *CommonSet();
  const int side = GetMiniStatusFrameSideWidth();
  x = Graphics::GetAnchorPosition(x, y, width + 2 * side, 0, anchor)[0];
  res.DrawSeb(g, x, y, RESCOM_SEB_STATUS_FRAME, 0, leftLayer);
  AppData::DrawSebScale(g, x + side, y, res.seb[RESCOM_SEB_STATUS_FRAME], 0, middleLayer, width, -1);
  res.DrawSeb(g, x + side + width, y, RESCOM_SEB_STATUS_FRAME, 0, rightLayer);
  return x;
}

int Gauges::GetMiniStatusFrameSideWidth() { return CommonSprite(RESCOM_SEB_STATUS_FRAME).W; }

// Inspiration points

void Gauges::DrawInspirationPoint(Graphics& g, int ofx, int ofy, int alpha) {
  if (alpha < 1) return;
  // The picture fades by adding: at alpha 100 the second factor is 155. At 255 the mode is left
  // alone.
  if (alpha < 255) AppData::SetRenderMode(g, Graphics::OP_ADD, alpha, 255 - alpha);
  AppData::GetInstance()->resGame_->DrawSeb(g, ofx, ofy, RESGAME_SEB_MEETING_POINT);
  {
    // Translucent pictures of one queue aren't drawn in the order of the calls.
    const RenderQueueGuard overBoard(g, g.GetRenderQueue() + (alpha < 255 ? 1 : 0));
    DrawInspirationPointGauge(g, ofx + 7, ofy + 23);
  }
  if (alpha < 255) AppData::SetRenderMode(g);
}

void Gauges::DrawInspirationPointGauge(Graphics& g, int x, int y) {
  const AppData& world = *AppData::GetInstance();
  const int points = world.player_->GetInspirationPoint(), max = world.player_->GetInspirationPointMax();
  const auto drawNarrow = [&](int value, int right) {
    AppData::DrawNumImage(g, value, RESCOM_SEB_NUM01, right, y, 0, Graphics::ANCHOR_RIGHT, 1, 0, -1);
  };
  // Both numbers are aligned on their right edge, so the slash stays in place however many digits
  // they have.
  drawNarrow(points, x + 37);
  AppData::DrawNumImage(g, "/", RESCOM_SEB_NUM01, x + 38, y, Graphics::ANCHOR_LEFT);
  drawNarrow(max, x + 70);
  // 45 of 60 gives a bar of 75 percent.
  DrawHorizontalMeter(g, world.resGame_, RESGAME_SEB_MEETING_POINT_GAUGE, x, y + 8, Div(points * 100, max));
}
