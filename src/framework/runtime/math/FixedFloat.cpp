/*
 * Reads, writes and edits numbers kept as hundredths. The sign belongs to the whole count, so each
 * method works on magnitudes and puts the sign back last.
 */
#include "framework/runtime/math/FixedFloat.h"

#include <algorithm>
#include <cstdlib>

#include "framework/runtime/text/NumberText.h"

namespace {

/// "5" counts tenths, "05" and "059" hundredths.
int ParseDecimals(std::string_view digits) {
  const bool onlyDigits = std::ranges::all_of(digits, [](char c) { return c >= '0' && c <= '9'; });
  // all_of holds for an empty text, hence the separate test.
  if (digits.empty() || !onlyDigits) throw FormatException("decimals \"" + std::string(digits) + "\"");
  return (digits[0] - '0') * 10 + (digits.size() > 1 ? digits[1] - '0' : 0);
}

}  // namespace

FixedFloat FixedFloat::Parse(std::string_view text) {
  const std::size_t point = text.find('.');
  const std::string_view integer = text.substr(0, point);
  // Widened before multiplying, so a large int can't overflow.
  const std::int64_t hundredths = std::int64_t{JInteger::ParseInt(integer)} * 100;
  if (point == std::string_view::npos) return OfCount(hundredths);

  std::string_view decimals = text.substr(point + 1);
  decimals = decimals.substr(0, decimals.find('.'));
  // With nothing but blanks, npos + 1 wraps to 0 and leaves an empty text, which ParseDecimals
  // refuses.
  decimals = decimals.substr(0, decimals.find_last_not_of(" \t\r\n") + 1);
  // Taken from the text because the int loses it: "-0.5" parses to 0, then 0 - 50.
  const bool negative = integer.find('-') != std::string_view::npos;
  return OfCount(hundredths + (negative ? -ParseDecimals(decimals) : ParseDecimals(decimals)));
}

bool FixedFloat::TryParse(std::string_view text, FixedFloat& result) {
  result = {};
  try {
    result = Parse(text);
    return true;
  } catch (const FormatException&) {
    return false;
  }
}

// Drops the old sign: -1.50 with the integer 2 becomes 2.50.
void FixedFloat::SetInteger(int integer) { *this = FixedFloat(integer, Magnitude(Decimal())); }

void FixedFloat::SetDecimal(int decimals) {
  // 1.50 with -25 gives 100 + 25, then -1.25.
  const std::int64_t magnitude = std::abs(value_ / 100) * 100 + Magnitude(decimals);
  value_ = decimals < 0 ? -magnitude : magnitude;
}

std::string FixedFloat::ToString() const {
  // Negated as unsigned, since the smallest int64 has no positive counterpart.
  const std::uint64_t magnitude = value_ < 0 ? -static_cast<std::uint64_t>(value_) : static_cast<std::uint64_t>(value_);
  const std::string decimals = std::to_string(magnitude % 100);
  return (value_ < 0 ? "-" : "") + std::to_string(magnitude / 100) + (decimals.size() < 2 ? ".0" : ".") + decimals;
}
