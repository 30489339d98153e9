#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// Numbers as text, translation, and clamps.
class NumberTexts {
 public:
  /// In groups of `sep` digits.
  static std::string CommaSeparate(std::int64_t value, int sep = 3);
  static std::string CommaSeparate(std::string_view value);
  static std::string Unit(std::int64_t value, bool cs);
  static std::string Comma(std::int64_t value) { return Unit(value, true); }
  /// With the unit `text`, whatever the currency setting says.
  static std::string YEN(std::string_view text, std::int64_t value, bool comma);
  static std::string YEN(std::int64_t value) { return YEN(value, true); }
  static std::string YEN(std::int64_t value, std::same_as<bool> auto comma) { return YEN(LT("円"), value, comma); }
  static std::string FillZeroNumString(std::int64_t value, int column);
  static std::string FillZeroNumString(std::string_view str, int column);
  static std::string GetRightAlingNumString(int num, int columnMax);
  /// A head count, in Japanese with its units.
  static std::string GetPeopleNumberString(std::int64_t value);
  /// The count of digits.
  static int GetFig(std::int64_t value);
  /// The digit at `fig`; 1 is the last.
  static int GetFigNumber(std::int64_t value, int fig);

  // Tabs separate the values in `arg`, which fill <0>, <1> and so on.
  static std::string LT(std::string_view text);
  static std::string LT(std::string_view text, std::string_view arg);
  static std::string LT(std::string_view text, std::int64_t arg);
  /// In every language but Japanese: translations have the form of the English texts.
  static bool IsEn();
  /// Fills those places, <name> and <money>, without translating.
  static std::string Replace(std::string_view text, std::optional<std::string_view> args);

  // For plain and masked numbers; the result has the wider type.
  static constexpr auto ClampMax(const auto& val, const auto& max) { return +val < +max ? +val : +max; }
  static constexpr auto ClampMin(const auto& val, const auto& min) { return +val > +min ? +val : +min; }
  /// `min` wins over `max`.
  static constexpr auto Clamp(const auto& val, const auto& min, const auto& max) {
    return ClampMin(ClampMax(val, max), min);
  }
  static constexpr int Sign(const auto& value) { return +value > 0 ? 1 : +value == 0 ? 0 : -1; }
};
