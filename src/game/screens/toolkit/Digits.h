#pragma once

#include <cstdint>
#include <string_view>

#include "base/Ref.h"

class Graphics;
class ResourceManager;

/// Numbers drawn from digit sheets: `seb` is a sheet of the common set. Drawing returns the width.
class Digits {
 public:
  /// The frames that the signs and units of a sheet are measured by.
  enum class UnitTypes {
    Colon = 10,
    Comma,
    TenK,
    Cross,
    Plus,
    Minus,
    Slash,
    Billion,
    None_0,
    None_1,
    NumberOfPeple_0,
    NumberOfPeple_1,
    Rank,
    Percentage,
    Point,
    Period,
    Double
  };
  // What a price is paid in
  static constexpr int CURRENCY_MONEY = 0, CURRENCY_COIN = 1, CURRENCY_ENERGY = 2;
  // `type` and `sign`
  static constexpr int WITH_COMMAS = 0, WITHOUT_COMMAS = 1, WITH_MINUS = 0, WITHOUT_MINUS = 1;

  // WITH_COMMAS draws those that the text has. `lineNo` is the layer, `addWidth` widens the digits.
  static int DrawNumImage(Graphics& g, std::int64_t value, int seb, int x, int y, int anchor);
  static int DrawNumImage(Graphics& g, std::string_view value, int seb, int x, int y, int anchor);
  static int DrawNumImage(Graphics& g, std::int64_t value, int seb, int dx, int dy, int padding, int anchor,
                          int type = WITHOUT_COMMAS, int lineNo = 0, int addWidth = 0);
  static int DrawNumImage(Graphics& g, std::string_view value, int seb, int dx, int dy, int padding, int anchor,
                          int type = WITHOUT_COMMAS, int lineNo = 0, int addWidth = 0, int sign = WITH_MINUS);
  static int DrawNumImage(Graphics& g, const Ref<ResourceManager>& res, std::string_view value, int seb, int dx, int dy,
                          int padding, int anchor, int type, int lineNo, int addWidth, int sign);
  /// Without its minus. `header` and `footer` are not drawn.
  static int DrawNumImage(Graphics& g, const Ref<ResourceManager>& res, int seb, std::string_view header,
                          std::int64_t value, std::string_view footer, int dx, int dy, int padding, int anchor);

  /// In the money digits, red when negative.
  static int DrawCommaNumImage(Graphics& g, std::int64_t value, int x, int y, int anchor, int sign = WITH_MINUS);
  /// With `sign` it is red when the player can't pay it.
  static int DrawPrice(Graphics& g, std::int64_t price, int x, int y, int anchor, int currency = CURRENCY_MONEY,
                       bool sign = true);
  /// Red above `max`.
  static int DrawMaxRedNumImage(Graphics& g, std::int64_t value, std::int64_t max, int seb, int dx, int dy, int anchor);
  /// Scales in percent.
  static int DrawNumScaledImage(Graphics& g, std::int64_t value, int sebId, int dx, int dy, int scaleW, int scaleH,
                                int anchor);
  /// Hundredths, with one decimal.
  static int DrawPointNumImage(Graphics& g, std::int64_t value, int seb, int dx, int dy, int anchor);

  // Estimates: every character but the point counts as a digit. `type` and `lineNo` have no effect.
  static int NumImageWidth(std::string_view value, int seb, int padding = 0, int type = WITHOUT_COMMAS, int lineNo = 0);
  static int NumImageWidth(std::int64_t value, int seb, int padding = 0, int type = WITHOUT_COMMAS);
  static int PointNumImageWidth(std::int64_t value, int seb);

  /// The sheet that tells whether a game parameter beats the best or the last title.
  static int GetParamNumSeb(int type, int param);
};
