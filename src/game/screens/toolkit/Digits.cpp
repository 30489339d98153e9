/*
 * Draws whole numbers as rows of sprites from digit sheets and estimates their width for layouts.
 * The overloads turn their value into text and converge on the one that takes a resource set,
 * where DigitSheet measures the text, the anchor fixes its corner and each glyph is drawn. Callers
 * signal a warning through the choice of sheet, so colour is settled before that point, while the
 * minus can still be dropped there.
 */
#include "game/screens/toolkit/Digits.h"

#include <algorithm>

#include "base/Text.h"
#include "framework/graphics/Graphics.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/screens/toolkit/DigitSheet.h"
#include "resources/ResCom.h"

namespace {

/// Between the digits of a number with a decimal point.
constexpr int POINT_PADDING = 5;

// With less than 1 money nothing counts as payable, not even a price of 0. An unknown currency is
// payable.
bool CanPay(std::int64_t price, int currency) {
  const Ref<Player>& player = AppData::GetInstance()->player_;
  switch (currency) {
    case Digits::CURRENCY_MONEY:
      return player->GetMoney() >= 1 && player->CheckMoney(price);
    case Digits::CURRENCY_COIN:
      return player->CheckCoin(price);
    case Digits::CURRENCY_ENERGY:
      return player->avatar_->CheckEnergy(static_cast<int>(price));
    default:
      return true;
  }
}

}  // namespace

int Digits::DrawNumImage(Graphics& g, const Ref<ResourceManager>& res, std::string_view value, int seb, int dx, int dy,
                         int padding, int anchor, int type, int lineNo, int addWidth, int sign) {
  // Only one leading minus goes, and before measuring, so that the anchor works with the text that
  // is really drawn.
  if (sign == WITHOUT_MINUS && value.starts_with('-')) value.remove_prefix(1);
  // Sheet numbers identify a layout only within the common set. The same number in another set is
  // another sprite, hence PLAIN there.
  const DigitSheet sheet(*res->seb[seb], res == CommonSet() ? seb : DigitSheet::PLAIN, padding, addWidth);
  const int width = sheet.Measure(value);
  const auto [x, y] = Graphics::GetAnchorPosition(dx, dy, width, sheet.GetHeight(), anchor);
  const auto draw = [&, x = x, y = y](DigitSheet::Glyph glyph) {
    res->DrawSeb(g, x + glyph.x, y + glyph.y, seb, glyph.frame, lineNo);
  };
  sheet.PlaceCharacters(value, std::cref(draw));
  // Commas are a second pass over the same text. Without WITH_COMMAS they are not drawn even if
  // the text has them.
  if (type == WITH_COMMAS) sheet.PlaceCommas(value, std::cref(draw));
  return width;
}

int Digits::DrawNumImage(Graphics& g, std::int64_t value, int seb, int x, int y, int anchor) {
  // The explicit padding of 0 selects the longer overload; without it this one would call itself.
  return DrawNumImage(g, value, seb, x, y, 0, anchor);
}

int Digits::DrawNumImage(Graphics& g, std::string_view value, int seb, int x, int y, int anchor) {
  return DrawNumImage(g, value, seb, x, y, 0, anchor);
}

int Digits::DrawNumImage(Graphics& g, std::int64_t value, int seb, int dx, int dy, int padding, int anchor, int type,
                         int lineNo, int addWidth) {
  // The temporary string lives until the call returns, which keeps the view of it valid.
  return DrawNumImage(g, std::to_string(value), seb, dx, dy, padding, anchor, type, lineNo, addWidth);
}

int Digits::DrawNumImage(Graphics& g, std::string_view value, int seb, int dx, int dy, int padding, int anchor,
                         int type, int lineNo, int addWidth, int sign) {
  return DrawNumImage(g, CommonSet(), value, seb, dx, dy, padding, anchor, type, lineNo, addWidth, sign);
}

int Digits::DrawNumImage(Graphics& g, const Ref<ResourceManager>& res, int seb, std::string_view /*header*/,
                         std::int64_t value, std::string_view /*footer*/, int dx, int dy, int padding, int anchor) {
  return DrawNumImage(g, res, std::to_string(value), seb, dx, dy, padding, anchor, WITHOUT_COMMAS, 0, 0, WITHOUT_MINUS);
}

// The colour follows the value and not the text, so a negative value with WITHOUT_MINUS is red and
// has no sign.
int Digits::DrawCommaNumImage(Graphics& g, std::int64_t value, int x, int y, int anchor, int sign) {
  const int seb = value < 0 ? RESCOM_SEB_NUM4_RED : RESCOM_SEB_NUM4;
  return DrawNumImage(g, AppData::CommaSeparate(value), seb, x, y, 0, anchor, WITH_COMMAS, 0, 0, sign);
}

int Digits::DrawPrice(Graphics& g, std::int64_t price, int x, int y, int anchor, int currency, bool sign) {
  // Negating is just the signal for red: an unaffordable 300 becomes -300, picks the red sheet and
  // is drawn without its minus. A price of 0 can't turn red this way.
  if (sign && !CanPay(price, currency)) price = -price;
  return DrawCommaNumImage(g, price, x, y, anchor, WITHOUT_MINUS);
}

int Digits::DrawMaxRedNumImage(Graphics& g, std::int64_t value, std::int64_t max, int seb, int dx, int dy, int anchor) {
  // A value equal to `max` keeps the given sheet.
  return DrawNumImage(g, value, value > max ? RESCOM_SEB_NUM_RED : seb, dx, dy, anchor);
}

int Digits::DrawNumScaledImage(Graphics& g, std::int64_t value, int sebId, int dx, int dy, int scaleW, int scaleH,
                               int anchor) {
  const Sprite zero = CommonSprite(sebId);
  const std::string text = std::to_string(value);
  // Whole pixels, rounded down: a digit 9 wide at 50 percent gets a cell of 4, and three digits
  // are 12 wide.
  const int cellW = scaleW * zero.W / 100, cellH = scaleH * zero.H / 100;
  const int width = cellW * static_cast<int>(text.size());
  auto [x, y] = Graphics::GetAnchorPosition(dx, dy, width, cellH, anchor);
  for (const char digit : text) {
    // A minus has no frame here, but its cell stays empty and counts in the width.
    if (digit != '-') AppData::DrawSebScale(g, x, y, CommonSet()->seb[sebId], digit - '0', cellW, cellH);
    x += cellW;
  }
  return width;
}

int Digits::DrawPointNumImage(Graphics& g, std::int64_t value, int seb, int dx, int dy, int anchor) {
  // Dropping the last digit leaves tenths: 347 is drawn as 34 with a gap of 5 for the point, and
  // reads 3.4.
  const int width = DrawNumImage(g, value / 10, seb, dx, dy, POINT_PADDING, anchor);
  const UnitTypes point = DigitSheet::HasPoint(seb) ? UnitTypes::Period : UnitTypes::Comma;
  // The point lies one digit width right of dx whatever the anchor, which suits a left-anchored
  // number with one digit before the point.
  CommonSet()->DrawSeb(g, dx + CommonSprite(seb).W, dy + 5, seb, static_cast<int>(point));
  return width;
}

int Digits::NumImageWidth(std::string_view value, int seb, int padding, int /*type*/, int /*lineNo*/) {
  const int digitW = CommonSprite(seb).W;
  int width = padding;
  // Padding stands before the first character and after each one. With digits 8 wide and padding
  // 5, "3.4" gives 5 + 13 + 6 + 13 = 37. NextCharacter moves `at` on.
  for (std::size_t at = 0; at < value.size();) width += padding + (NextCharacter(value, at) == '.' ? 1 : digitW);
  return width;
}

int Digits::NumImageWidth(std::int64_t value, int seb, int padding, int type) {
  return NumImageWidth(std::to_string(value), seb, padding, type);
}

int Digits::PointNumImageWidth(std::int64_t value, int seb) { return NumImageWidth(value, seb, POINT_PADDING); }

// The best is tested before the last title, and a tie beats neither. With a best of 50 and a last
// of 30, 51 gives NUM3, 40 gives NUM7 and 30 stays blue, as does everything before the first
// title.
int Digits::GetParamNumSeb(int type, int param) {
  const AppData& world = *AppData::GetInstance();
  const Ref<GameRecord> last = world.player_->GetLastGameRecord();
  if (!last) return RESCOM_SEB_NUM_BLUE;
  if (param > world.save_->ints[AppData::SAVEI_BEST_FITS + type]) return RESCOM_SEB_NUM3;
  return param > last->params_[type] ? RESCOM_SEB_NUM7 : RESCOM_SEB_NUM_BLUE;
}
