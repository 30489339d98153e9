/*
 * Parses integers and decimals strictly, writes integers in a radix and classifies UTF-16 units.
 * The Parse methods of the classes are thin fronts for ParseInteger and ParseDecimal, which strip
 * what from_chars wouldn't take and leave the rest to ParseWhole. That one decides between
 * malformed and out of range, and its errors quote the text as the caller gave it.
 */
#include "framework/runtime/text/NumberText.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <locale>
#include <type_traits>

namespace {

[[noreturn]] void ThrowMalformed(std::string_view text) { throw FormatException("no number: " + std::string(text)); }

std::string_view WithoutBlanks(std::string_view text) {
  constexpr std::string_view BLANKS = " \t\n\v\f\r";
  const std::size_t first = text.find_first_not_of(BLANKS);
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(BLANKS) - first + 1);
}

/// `digits` is all that is left of `text`.
template <class T>
T ParseWhole(std::string_view digits, std::string_view text, auto format) {
  T value{};
  const char* end = digits.data() + digits.size();
  const auto [stop, error] = std::from_chars(digits.data(), end, value, format);
  // An empty text stops at its end too, so the error must be tested as well. Malformed goes before
  // overflow: for a byte, "300" is out of range but "300x" is no number.
  if (stop != end || error == std::errc::invalid_argument) ThrowMalformed(text);
  if (error == std::errc::result_out_of_range) throw OverflowException("out of range: " + std::string(text));
  return value;
}

template <class T>
T ParseInteger(std::string_view text, int radix) {
  // Read as unsigned, so that the top bit is allowed and a minus isn't; blanks aren't stripped
  // here. For a byte, "100" is 256 and overflows.
  if (radix == 16) return static_cast<T>(ParseWhole<std::make_unsigned_t<T>>(text, text, 16));
  std::string_view digits = WithoutBlanks(text);
  // from_chars takes a minus but no plus. Without this check, removing the plus would let "+-5"
  // pass as -5.
  if (digits.starts_with("+-")) ThrowMalformed(text);
  if (digits.starts_with('+')) digits.remove_prefix(1);
  return ParseWhole<T>(digits, text, 10);
}

template <class T>
T ParseDecimal(std::string_view text) {
  std::string_view number = WithoutBlanks(text);
  const auto isSign = [](char c) { return c == '-' || c == '+'; };
  char sign = '+';
  // Only one sign is taken, in front or else behind: "5-" is -5, while "-5-" keeps its second sign
  // and is rejected below.
  if (!number.empty() && isSign(number.front())) {
    sign = number.front();
    number.remove_prefix(1);
  } else if (!number.empty() && isSign(number.back())) {
    sign = number.back();
    number.remove_suffix(1);
  }
  std::string digits;
  // Commas go only from the part before the point, wherever they stand: "1,234.5" becomes
  // "1234.5", but "1.2,3" keeps its comma and fails.
  std::ranges::copy_if(number.substr(0, number.find('.')), std::back_inserter(digits), [](char c) { return c != ','; });
  if (const std::size_t point = number.find('.'); point != std::string_view::npos) digits += number.substr(point);
  // from_chars would also read a second sign, "inf" and "nan".
  if (digits.find_first_not_of("0123456789.") != std::string::npos) ThrowMalformed(text);
  const T value = ParseWhole<T>(digits, text, std::chars_format::fixed);
  return sign == '-' ? -value : value;
}

std::string InRadix(auto value, int radix) {
  // The longest case is the smallest 64-bit value in radix 2: a sign and 64 digits, 65 characters.
  std::array<char, 66> text;
  return {text.data(), std::to_chars(text.data(), text.data() + text.size(), value, radix).ptr};
}

/// Letters of all scripts, whatever the language of the machine.
const std::ctype<wchar_t>& Letters() {
  // Static because the facet is only valid while a locale holds it. The constructor throws
  // std::runtime_error if the system doesn't know this name.
  static const std::locale locale("C.UTF-8");
  return std::use_facet<std::ctype<wchar_t>>(locale);
}

/// The zeros of the scripts that have digits of their own; the nine others follow each.
constexpr std::u16string_view ZEROS =
    u"0\u0660\u06F0\u07C0\u0966\u09E6\u0A66\u0AE6\u0B66\u0BE6\u0C66\u0CE6\u0D66\u0DE6\u0E50\u0ED0\u0F20\u1040\u1090"
    u"\u17E0\u1810\u1946\u19D0\u1A80\u1A90\u1B50\u1BB0\u1C40\u1C50\uA620\uA8D0\uA900\uA9D0\uA9F0\uAA50\uABF0\uFF10";

}  // namespace

std::int8_t JByte::ParseByte(std::string_view text, int radix) { return ParseInteger<std::int8_t>(text, radix); }

std::int16_t JShort::ParseShort(std::string_view text, int radix) { return ParseInteger<std::int16_t>(text, radix); }

std::int32_t JInteger::ParseInt(std::string_view text, int radix) { return ParseInteger<std::int32_t>(text, radix); }

std::int64_t JLong::ParseLong(std::string_view text, int radix) { return ParseInteger<std::int64_t>(text, radix); }

float JFloat::ParseFloat(std::string_view text) { return ParseDecimal<float>(text); }

double JDouble::ParseDouble(std::string_view text) { return ParseDecimal<double>(text); }

std::string JInteger::ToString(std::int32_t value, int radix) { return InRadix(value, radix); }

// The cast makes a negative value show its bits: -1 gives 32 ones here and "ffffffff" in
// ToHexString, while ToString with a radix writes "-1".
std::string JInteger::ToBinaryString(std::int32_t value) { return InRadix(static_cast<std::uint32_t>(value), 2); }

std::string JInteger::ToOctalString(std::int32_t value) { return InRadix(static_cast<std::uint32_t>(value), 8); }

std::string JInteger::ToHexString(std::int32_t value) { return InRadix(static_cast<std::uint32_t>(value), 16); }

std::string JLong::ToString(std::int64_t value, int radix) { return InRadix(value, radix); }

bool JCharacter::IsDigit(char16_t unit) {
  // zero + 10 is computed as int, so it can't wrap. U+0665 lies in the ten from U+0660 and is a
  // digit.
  return std::ranges::any_of(ZEROS, [unit](char16_t zero) { return unit >= zero && unit < zero + 10; });
}

bool JCharacter::IsLowerCase(char16_t unit) { return Letters().is(std::ctype_base::lower, unit); }

bool JCharacter::IsUpperCase(char16_t unit) { return Letters().is(std::ctype_base::upper, unit); }

char16_t JCharacter::ToLowerCase(char16_t unit) { return static_cast<char16_t>(Letters().tolower(unit)); }

// One unit gives one unit, so a letter whose capital form takes two, like the German sharp s,
// can't expand.
char16_t JCharacter::ToUpperCase(char16_t unit) { return static_cast<char16_t>(Letters().toupper(unit)); }
