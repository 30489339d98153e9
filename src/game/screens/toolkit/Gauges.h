#pragma once

#include <cstdint>

#include "base/Ref.h"

class Graphics;
class ResourceManager;

/// Amounts as pictures: meters, gauges, stars, badges and the status strip. Ratios are percent.
class Gauges {
 public:
  static constexpr int GAUGE_FLAG_BORDER = 1;
  static constexpr int DRAW_NUMBER_FLAG_RED = 1, DRAW_NUMBER_FLAG_COIN = 2;
  /// What a badge counts.
  enum BadgeType { BADGE_MEETING_POINTS, BADGE_COIN_PRICE, BADGE_PUBLISHED_GAMES, BADGE_ITEM_STOCK, BADGE_PLAIN };

  // Meters: layer 0 of the sheet is the frame, layer 1 the bar. An anchor of 4 grows the bar from the right.
  static void DrawHorizontalMeter(Graphics& g, int sebId, int x, int y, int ratio, int gaugeAnchor = 1);
  static void DrawHorizontalMeter(Graphics& g, const Ref<ResourceManager>& res, int sebId, int x, int y, int ratio,
                                  int frame = 0, int gaugeAnchor = 1);
  static void DrawHorizontalRedZoneMeter(Graphics& g, const Ref<ResourceManager>& res, int sebId, int x, int y,
                                         int ratio, int redZoneRatio);
  static void DrawVerticalMeter(Graphics& g, const Ref<ResourceManager>& res, int sebId, int x, int y, int ratio,
                                int frame, int gaugeAnchor);

  static void DrawGauge(Graphics& g, int x, int y, int width, int height, int ratio, int color);
  static void DrawGauge(Graphics& g, int x, int y, int width, int height, int ratio, int barColor1, int barColor2,
                        int flag = GAUGE_FLAG_BORDER);
  static void DrawAuraGauge(Graphics& g, int x, int y, int aura);
  /// `ratio` of three pips are filled.
  static void DrawAgeGauge(Graphics& g, int ratio, int gender, int x, int y);

  static void DrawStar(Graphics& g, int x, int y, int num, int space = -1, int anchor = 1);
  static void DrawItemMiniStar(Graphics& g, int x, int y, int num, int anchor = 1);

  // Badges
  static void DrawPickupNumber(Graphics& g, int x, int y, BadgeType type, bool red = true);
  static void DrawPickupNumber(Graphics& g, int x, int y, BadgeType type, int value, bool red);
  static void DrawNumberOverEllipse(Graphics& g, std::int64_t value, int x, int y, int flag = 0, int sebFrame = 0);
  static void DrawNumberOverEllipse(Graphics& g, std::int64_t value, int x, int y, int flag, int sebFrame, int seb);

  /// Stamina, money and coins at the top of the screen.
  static void DrawMiniStatus(Graphics& g, int windowWidth);
  /// `width` is that of the middle. Returns the left edge.
  static int DrawStatusFrame(Graphics& g, int x, int y, int width, int anchor);
  static int GetMiniStatusFrameSideWidth();

  static void DrawInspirationPoint(Graphics& g, int ofx, int ofy, int alpha);
  static void DrawInspirationPointGauge(Graphics& g, int x, int y);
};
