/*
 * Formats numbers for display and fills the places of translated texts. The formatting methods
 * build on a few shared steps: CommaSeparate groups digits, PadLeft widens, and FillCounts passes
 * grouped counts to LT as one tab-separated argument. Replace works apart from them: it fills a
 * text without translating it and takes the company name from the current player.
 */
#include "game/data/NumberTexts.h"

#include <algorithm>

#include "framework/language/Language.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/data/GameWorld.h"
#include "game/model/company/Player.h"

namespace {

constexpr std::int64_t TEN_THOUSAND = 10'000, HUNDRED_MILLION = 100'000'000;

// `count` is the number of padding characters, not the final width. A negative one counts as 0, so
// a text that is already too long comes back whole.
std::string PadLeft(std::string_view text, int count, char padding) {
  return std::string(static_cast<std::size_t>(std::max(count, 0)), padding).append(text);
}

std::string FillCounts(std::string_view format, auto... counts) {
  return NumberTexts::LT(format, StringUtil::Join("\t", NumberTexts::CommaSeparate(counts)...));
}

}  // namespace

std::string NumberTexts::CommaSeparate(std::int64_t value, int sep) {
  std::string text = std::to_string(value);
  if (sep == 0) return text;
  const int group = std::abs(sep), firstDigit = value < 0 ? 1 : 0;
  // Working from the right keeps the positions still to come valid: 1234567 becomes 1234,567 and
  // then 1,234,567. Stopping at firstDigit keeps a comma from following the minus sign, so -123
  // stays as it is.
  for (int at = static_cast<int>(text.size()) - group; at > firstDigit; at -= group) {
    text.insert(static_cast<std::size_t>(at), ",");
  }
  return text;
}

std::string NumberTexts::CommaSeparate(std::string_view value) { return CommaSeparate(JLong::ParseLong(value)); }

std::string NumberTexts::Unit(std::int64_t value, bool cs) { return CommaSeparate(value, cs ? 3 : 0); }

std::string NumberTexts::YEN(std::string_view text, std::int64_t value, bool comma) {
  const std::string number = Unit(value, comma), unit(text);
  // A lone backslash goes before the number, any other unit after it.
  return unit == "\\" ? unit + number : number + unit;
}

std::string NumberTexts::FillZeroNumString(std::int64_t value, int column) {
  return FillZeroNumString(std::to_string(value), column);
}

std::string NumberTexts::FillZeroNumString(std::string_view str, int column) {
  return PadLeft(str, column - static_cast<int>(str.size()), '0');
}

std::string NumberTexts::GetRightAlingNumString(int num, int columnMax) {
  return PadLeft(std::to_string(num), columnMax - GetFig(num), ' ');
}

std::string NumberTexts::GetPeopleNumberString(std::int64_t value) {
  if (IsEn()) return FillCounts("<0>万<1>人", value);  // its translation has only the first place

  // 123456789 splits into 1, 2345 and 6789, giving 1億2,345万6,789人. Units at the end that are zero
  // are dropped: 20000 gives 2万人.
  const std::int64_t high = value / HUNDRED_MILLION, rest = value % HUNDRED_MILLION;
  const std::int64_t middle = rest / TEN_THOUSAND, low = rest % TEN_THOUSAND;
  if (value < TEN_THOUSAND) return FillCounts("<0>人", low);
  if (value < HUNDRED_MILLION) return low == 0 ? FillCounts("<0>万人", middle) : FillCounts("<0>万<1>人", middle, low);
  if (rest == 0) return FillCounts("<0>億人", high);
  if (low == 0) return FillCounts("<0>億<1>万人", high, middle);
  return FillCounts("<0>億<1>万<2>人", high, middle, low);
}

// Zero has one digit, and a minus sign isn't counted: 120 and -120 both give 3.
int NumberTexts::GetFig(std::int64_t value) {
  int digits = 1;
  while ((value /= 10) != 0) ++digits;
  return digits;
}

int NumberTexts::GetFigNumber(std::int64_t value, int fig) {
  // For 1234 and fig 3 two divisions leave 12, so the digit is 2. Past the first digit the result
  // is 0.
  for (; fig > 1; --fig) value /= 10;
  return static_cast<int>(value % 10);
}

std::string NumberTexts::LT(std::string_view text) { return Language::TranslateText(std::string(text), true); }

std::string NumberTexts::LT(std::string_view text, std::string_view arg) {
  return Language::LT(std::string(text), std::string(arg));
}

std::string NumberTexts::LT(std::string_view text, std::int64_t arg) { return LT(text, std::to_string(arg)); }

bool NumberTexts::IsEn() { return Language::English(); }

std::string NumberTexts::Replace(std::string_view text, std::optional<std::string_view> args) {
  // The arguments go in first, so a <name> inside them is filled as well. Without a player <name>
  // stays in the text.
  std::string filled = args ? StringUtil::Replace(text, *args) : std::string(text);
  if (const Ref<Player>& player = GameWorld::GetInstance()->player_) {
    filled = StringUtil::Replace(filled, "<name>", player->companyName_);
  }
  return StringUtil::Replace(filled, "<money>", " \u3000");
}
