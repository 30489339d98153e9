/*
 * Turns numbers, money and translated texts into what a screen shows in the current language.
 * Texts are translated first and filled afterwards, so the lookup sees them with their places
 * still open. Money follows the currency setting first and the language second. Its unit is
 * recognised by comparison with the translated unit, so callers must pass it translated.
 */
#include <cstdlib>

#include "framework/graphics/Graphics.h"
#include "framework/language/Language.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/screens/AppData.h"
#include "game/screens/MyFormBase.h"

// Translation, numbers and money.

namespace {

constexpr int CURRENCY_DOLLAR = 1, YEN_A_DOLLAR = 100;
constexpr int SMALLEST_FONT = 2, LINE_HEIGHT = 13;

/// Tenths with their decimal.
std::string TenthsText(std::int64_t tenths, bool comma) {
  // The sign is written apart because -5 / 10 is 0 and would lose it: -5 gives "-0.5". Dividing
  // before abs also keeps the lowest 64-bit value in range.
  return (tenths < 0 ? "-" : "") + MyFormBase::Unit(std::abs(tenths / 10), comma) + "." +
         std::to_string(std::abs(tenths % 10));
}

/// The field between the first two commas.
std::string HorizontalField(std::string_view format) {
  const Array<std::string> fields = StringUtil::Split(format, ",");
  return fields.Length() > 1 ? fields[1] : "";
}

}  // namespace

std::string MyFormBase::LT(std::string_view text) { return Language::TranslateText(std::string(text), true); }

std::string MyFormBase::LT(std::string_view text, std::string_view arg) {
  // An empty value clears <0> alone; <1> and later places stay.
  return arg.empty() ? Replace(LT(text), "<0>", "") : Replace(LT(text), arg);
}

std::string MyFormBase::LT(std::string_view text, std::int64_t arg) { return LT(text, std::to_string(arg)); }

std::string MyFormBase::Replace(std::string_view text, std::string_view arg) { return StringUtil::Replace(text, arg); }

std::string MyFormBase::Replace(std::string_view text, std::string_view oldStr, std::string_view newStr) {
  return StringUtil::Replace(text, oldStr, newStr);
}

bool MyFormBase::Jp() { return Language::Japanese(); }
bool MyFormBase::En() { return Language::English(); }
// A code that begins with "ko" is enough, such as ko-KR, while the Chinese tests below want the
// exact code: zh-TW passes neither.
bool MyFormBase::Ko() { return StringEx::ToLowerCase(Language::GetLanguageCode()).starts_with("ko"); }
bool MyFormBase::Zh_CN() { return Language::GetLanguageCode() == "zh-CN"; }
bool MyFormBase::Zh() { return Language::GetLanguageCode() == "zh"; }
bool MyFormBase::Ch() { return Zh_CN() || Zh(); }

std::string MyFormBase::Unit(std::int64_t value, bool cs) { return AppData::Unit(value, cs); }

std::string MyFormBase::Comma(std::int64_t value) { return Unit(value, true); }

std::string MyFormBase::Format(std::string_view str, int len, char padding) {
  return StringUtil::FormatString(str, len, padding);
}

std::string MyFormBase::Format(std::int64_t value, int len, char padding) {
  return StringUtil::FormatString(value, len, padding);
}

std::string MyFormBase::YEN(std::string_view text, std::int64_t value, bool comma) {
  const std::string unit(text);
  const bool isTenThousands = unit == LT("万円") || unit == LT("万"), isSign = unit == "\\";
  const bool isYen = isSign || unit == LT("円");

  if (AppData::GetInstance()->sysSave_->ints[AppData::SYSSAVEI_CURRENCY] == CURRENCY_DOLLAR) {
    // Ten thousand yen are 100 dollars, a tenth of a thousand, so 12 becomes "$1.2k".
    if (isTenThousands) return "$" + TenthsText(value, comma) + "k";
    // The rest below a whole dollar is cut off: 12345 yen give 123.
    const std::string dollars = Unit(value / YEN_A_DOLLAR, comma);
    return isYen ? "$" + dollars : dollars + unit;
  }
  // 12 ten-thousands are 120 thousands, shown as "¥120k".
  if (!Jp() && isTenThousands) return "¥" + Unit(value * 10, comma) + "k";
  if (!Jp() && isYen) return "¥" + Unit(value, comma);
  return isSign ? unit + Unit(value, comma) : Unit(value, comma) + unit;
}

std::string MyFormBase::YEN(std::int64_t value, std::string_view text, bool comma) { return YEN(text, value, comma); }

std::string MyFormBase::UNI(std::string_view text, std::int64_t value, bool comma) {
  if (Jp()) return Unit(value, comma) + std::string(text);
  // 3 ten-thousands become "30k". Other units are dropped outside Japanese.
  return text.find(LT("万")) != text.npos ? Unit(value * 10, comma) + "k" : Unit(value, comma);
}

TextFormat MyFormBase::LF(std::string_view format) { return TextFormat::Create(format); }

TextFormat MyFormBase::LF(std::string_view format, Graphics& g, std::string_view text, int width) {
  if (Jp()) return {};
  int size = g.GetFont().GetBaseSize();
  if (!format.empty()) {
    const TextFormat given = LF(format);
    if (g.StringWidth(given, text) <= width) return given;
    // The given size has just proved too wide, so the search starts one below it. With -1 it
    // starts from the base size of the current font.
    if (given.GetFont() != -1) size = given.GetFont() - 1;
  }
  TextFormat fitted;
  // Stops at size 2 and keeps that even if the text is still too wide. The horizontal field is
  // carried over, and the third field shifts the text by half of what a line of 13 leaves free:
  // size 9 gives +2.
  for (const std::string x = HorizontalField(format); size >= SMALLEST_FONT; --size) {
    fitted = LF(std::to_string(size) + "," + x + ",+" + std::to_string((LINE_HEIGHT - size) / 2));
    if (g.StringWidth(fitted, text) <= width) break;
  }
  return fitted;
}
