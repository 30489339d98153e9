#pragma once

#include <cmath>
#include <cstdint>
#include <limits>
#include <string>
#include <string_view>

#include "base/Exceptions.h"
#include "framework/runtime/text/JString.h"

// Numbers read from texts and written as texts. The plain types are the values; these classes hold what belongs to
// them.
//
// Parsing skips blanks around the number, takes a sign and throws FormatException for anything else. With the radix 16
// nothing but digits may stand there, and they are the number's bits: "FF" is the byte -1.

/// The text is a number, but not one of the type asked for.
DECLARE_EXCEPTION(OverflowException, FormatException);

class JByte {
 public:
  static constexpr std::int8_t MAX_VALUE = 127, MIN_VALUE = -128;
  static std::int8_t ParseByte(std::string_view text, int radix = 10);
};

class JShort {
 public:
  static constexpr std::int16_t MAX_VALUE = 32767, MIN_VALUE = -32768;
  static std::int16_t ParseShort(std::string_view text, int radix = 10);
};

class JInteger {
 public:
  static constexpr std::int32_t MAX_VALUE = 2147483647, MIN_VALUE = -MAX_VALUE - 1;
  static std::int32_t ParseInt(std::string_view text, int radix = 10);
  static std::int32_t ValueOf(std::string_view text, int radix = 10) { return ParseInt(text, radix); }

  static std::string ToString(std::int32_t value) { return std::to_string(value); }
  static std::string ToString(std::int32_t value, int radix);
  // The bits, without leading zeros.
  static std::string ToBinaryString(std::int32_t value);
  static std::string ToOctalString(std::int32_t value);
  static std::string ToHexString(std::int32_t value);
};

class JLong {
 public:
  static constexpr std::int64_t MAX_VALUE = std::numeric_limits<std::int64_t>::max(), MIN_VALUE = -MAX_VALUE - 1;
  static std::int64_t ParseLong(std::string_view text, int radix = 10);

  static std::string ToString(std::int64_t value) { return std::to_string(value); }
  static std::string ToString(std::int64_t value, int radix);
};

/// What JFloat and JDouble share. Their texts are digits with optional "," between groups and one ".", no exponent; the
/// sign may stand behind.
template <class T>
class FloatingNumber {
 public:
  static constexpr T MAX_VALUE = std::numeric_limits<T>::max(), MIN_VALUE = -MAX_VALUE;
  static constexpr T POSITIVE_INFINITY = std::numeric_limits<T>::infinity(), NEGATIVE_INFINITY = -POSITIVE_INFINITY;
  static constexpr T NaN = std::numeric_limits<T>::quiet_NaN();

  static bool IsInfinite(T value) { return std::isinf(value); }
  static bool IsNaN(T value) { return std::isnan(value); }
  static std::string ToString(T value) { return JString::ValueOf(value); }
};

class JFloat : public FloatingNumber<float> {
 public:
  static float ParseFloat(std::string_view text);
  static float ValueOf(std::string_view text) { return ParseFloat(text); }
};

class JDouble : public FloatingNumber<double> {
 public:
  static double ParseDouble(std::string_view text);
  static double ValueOf(std::string_view text) { return ParseDouble(text); }
};

/// One UTF-16 unit.
class JCharacter {
 public:
  static constexpr char16_t MAX_VALUE = 0xFFFF, MIN_VALUE = 0;
  /// Also the full-width digits and those of other scripts.
  static bool IsDigit(char16_t unit);
  static bool IsLowerCase(char16_t unit);
  static bool IsUpperCase(char16_t unit);
  static char16_t ToLowerCase(char16_t unit);
  static char16_t ToUpperCase(char16_t unit);
};
