/*
 * Turns the text of a number into frames and offsets on a digit sheet; it draws nothing itself but
 * hands each glyph to a visitor. The zero's frame sets the step and height for all digits. Measure
 * and PlaceCharacters first map translated units back to the Japanese signs by which frames are
 * chosen. Commas take a second pass with a pen of its own, so a caller needs both PlaceCharacters
 * and PlaceCommas for a complete number. Exceptions for single sheets and languages sit in
 * MeasureSign and Place.
 */
#include "game/screens/toolkit/DigitSheet.h"

#include "base/Text.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/Extensions.h"
#include "game/data/NumberTexts.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/toolkit/Digits.h"
#include "resources/ResCom.h"

namespace {

/// Digits up to this width leave a gap in which a comma finds its place.
constexpr int WIDEST_WITH_GAP = 6;
constexpr int COMMA_ROOM = 2;
constexpr int REPORT_POINT_ROOM = 2;

using UnitTypes = Digits::UnitTypes;

struct MeasuredSign {
  char32_t sign;
  UnitTypes frame;
};
/// The frame whose width a sign counts with, which is not always the one that is drawn.
constexpr MeasuredSign MEASURED_SIGNS[] = {{U':', UnitTypes::Colon},    {U'万', UnitTypes::TenK},
                                           {U'×', UnitTypes::Cross},    {U'+', UnitTypes::Plus},
                                           {U'-', UnitTypes::Minus},    {U'/', UnitTypes::Slash},
                                           {U'億', UnitTypes::Billion}, {U'人', UnitTypes::NumberOfPeple_0},
                                           {U'位', UnitTypes::Rank},    {U'%', UnitTypes::Percentage},
                                           {U'点', UnitTypes::Point},   {U'.', UnitTypes::Period},
                                           {U'倍', UnitTypes::Double}};

bool IsDigitCharacter(char32_t character) { return character >= '0' && character <= '9'; }

/// A unit that the language writes with another character becomes the Japanese one, by which the sheets know it.
char32_t AsSheetSign(char32_t character) {
  if (IsDigitCharacter(character) ||
      std::u32string_view(U" ,.:+-/%x×\\").find(character) != std::u32string_view::npos) {
    return character;
  }
  for (const char32_t unit : std::u32string_view(U"万億人位点倍")) {
    // Only a translation of exactly one character can match. If two units share a translation, the
    // earlier one in the list wins.
    if (ToUtf32(NumberTexts::LT(ToUtf8(std::u32string(1, unit)))) == std::u32string(1, character)) return unit;
  }
  // Stands for a character that no sheet knows: it has no width and is not placed.
  return 0;
}

// Compares after the mapping, so a translated unit is found by its Japanese sign as well.
bool ContainsUnit(std::string_view text, char32_t unit) {
  for (std::size_t at = 0; at < text.size();) {
    if (AsSheetSign(NextCharacter(text, at)) == unit) return true;
  }
  return false;
}

}  // namespace

DigitSheet::DigitSheet(Seb& seb, int number, int padding, int addWidth)
    : seb_(seb), number_(number), padding_(padding) {
  const Sprite zero = seb.GetSprite(0, 0);
  step_ = zero.W + addWidth;
  height_ = zero.H;
  // Narrow digits give a comma no room of its own: a zero 7 wide yields 2, one 6 wide yields 0.
  commaRoom_ = zero.W > WIDEST_WITH_GAP ? COMMA_ROOM : 0;
}

bool DigitSheet::HasPoint(int number) {
  return Extensions::IsAny(number,
                           {RESCOM_SEB_NUM_BLUE, RESCOM_SEB_NUM_YELLOW_2, RESCOM_SEB_NUM7, RESCOM_SEB_NUM_DL_2});
}

int DigitSheet::Measure(std::string_view text) const {
  int width = 0;
  for (std::size_t at = 0; at < text.size();) {
    const char32_t character = AsSheetSign(NextCharacter(text, at));
    width += IsDigitCharacter(character) || character == ' ' ? step_ + padding_ : MeasureSign(character);
  }
  // Padding follows each digit, but the last one's doesn't count: three digits with step 8 and
  // padding 1 measure 27 - 1 = 26.
  return width - padding_;
}

int DigitSheet::MeasureSign(char32_t sign) const {
  if (sign == ',') return commaRoom_;
  if (sign == '.' && number_ == RESCOM_SEB_NUM_DL_2) return REPORT_POINT_ROOM + padding_;
  const auto* const entry = std::ranges::find(MEASURED_SIGNS, sign, &MeasuredSign::sign);
  if (entry == std::end(MEASURED_SIGNS)) return 0;
  const int frame = static_cast<int>(entry->frame);
  // Sheets may have fewer frames than there are signs; a missing one counts as no width instead of
  // being looked up.
  if (frame >= seb_.GetMaxFrame()) return 0;
  const int extra = sign == ':' && number_ == RESCOM_SEB_NUM_BLUE ? 2 : 0;
  return seb_.GetSprite(frame, 0).W + extra + padding_;
}

void DigitSheet::PlaceCharacters(std::string_view text, const Visitor& visit) const {
  int pen = 0;
  for (std::size_t at = 0; at < text.size();) {
    const char32_t character = AsSheetSign(NextCharacter(text, at));
    if (character == ' ') {
      // Under Ko() the number goes on after a space, which takes the room of a digit.
      if (!MyFormBase::Ko()) return;
      pen += step_ + padding_;
    } else if (character == ',') {
      // Only makes room; PlaceCommas supplies the glyph.
      pen += commaRoom_;
    } else if (const std::optional<Placement> place = Place(character)) {
      // Place answers relative to the pen, and the visitor gets the offset from the start of the
      // number. A character without a placement neither draws nor moves the pen.
      visit({place->glyph.frame, pen + place->glyph.x, place->glyph.y});
      pen += place->advance + padding_;
    }
  }
}

// Chooses frame, offset and advance for one sign, with the sheet's own exceptions. The advance is
// mostly the digit step plus a small correction and leaves out the padding, which PlaceCharacters
// adds. None means that the sign is left out, as some units are depending on the language.
std::optional<DigitSheet::Placement> DigitSheet::Place(char32_t character) const {
  using enum UnitTypes;
  const bool isBlue = number_ == RESCOM_SEB_NUM_BLUE, isReport = number_ == RESCOM_SEB_NUM_DL_2;
  const bool isLarge = number_ == RESCOM_SEB_NUM3;  // its units are two rows taller than its digits
  const int unitX = isLarge ? -1 : 0, unitY = isLarge ? -2 : 0;
  const auto at = [](UnitTypes frame, int x, int y, int advance) {
    return std::optional(Placement{{static_cast<int>(frame), x, y}, advance});
  };

  if (IsDigitCharacter(character)) return Placement{{static_cast<int>(character - '0'), -1, 0}, step_};
  switch (character) {
    case U'+':
      return at(Plus, -1, 0, step_);
    case U'-':
      return at(Minus, -1, 0, step_);
    case U'/':
      return at(Slash, 0, 0, step_ + 1);
    case U'%':
      return at(Percentage, -1, 0, step_ + 2);
    case U':':
      return isBlue ? at(Colon, -2, 0, 5) : number_ == RESCOM_SEB_NUM01 ? at(Colon, 0, 0, 5) : at(Colon, -3, 0, 1);
    case U'.':
      if (isReport) return at(Period, -2, 0, REPORT_POINT_ROOM);
      if (isBlue) return at(Period, -4, 5, step_ - 9);
      // A sheet without a decimal point borrows the comma's frame, set 5 rows down just as
      // PlaceCommas does.
      return at(HasPoint(number_) ? Period : Comma, 0, 5, step_);
    case U'x':
    case U'×':
      if (isBlue) return at(Cross, 0, 0, step_ + 2);
      // Other sheets than the blue and the mini one show the Colon frame for a multiplication
      // sign.
      return at(number_ == RESCOM_SEB_NUM_MINI ? Cross : Colon, 0, 0, step_ + 1);
    case U'万':
      return at(TenK, unitX, unitY, step_ + 1);
    case U'億':
      // Frame 25 holds it on all sheets that don't keep their decimal point there.
      return at(HasPoint(number_) ? Billion : Period, unitX, unitY, step_ + 4);
    case U'人':
      if (NumberTexts::IsEn()) return std::nullopt;
      return at(NumberOfPeple_0, 0, isBlue && MyFormBase::Ko() ? -2 : unitY, step_ + 1);
    case U'位':
      return NumberTexts::IsEn() ? std::nullopt : at(Rank, 0, 0, step_ + 2);
    case U'点':
      return MyFormBase::Jp() ? at(Point, -1, 0, step_) : std::nullopt;
    case U'倍':
      return MyFormBase::Jp() ? at(Double, -1, 0, step_) : std::nullopt;
    default:
      return std::nullopt;
  }
}

// Walks the text with a simpler pen than PlaceCharacters: whatever is neither comma nor backslash
// moves it by a full digit step. For "1,234" with step 8, no padding and a comma room of 2, the
// pen goes from -2 to 6 and then to 8, so the comma lands at 7, between the 1 at -1 and the 2 at
// 9.
void DigitSheet::PlaceCommas(std::string_view text, const Visitor& visit) const {
  const bool hasHighUnit = ContainsUnit(text, U'億');
  const std::size_t firstComma = text.find(',');
  // A comma after at most one character moves a pixel to the left when a large unit is present.
  // Without any comma the position is npos, which fails the comparison.
  const bool tucksFirst = firstComma <= 1 && (hasHighUnit || ContainsUnit(text, U'万'));
  int pen = hasHighUnit ? 1 : -2;
  for (std::size_t at = 0; at < text.size();) {
    // Must be worked out before NextCharacter moves `at` past the comma.
    const int tuck = tucksFirst && at == firstComma ? 1 : 0;
    const char32_t character = NextCharacter(text, at);
    if (character == ',') {
      pen += commaRoom_;
      visit({static_cast<int>(UnitTypes::Comma), pen - 1 - tuck, 5});
    } else if (character != '\\') {
      pen += step_ + padding_;
    }
  }
}
