#pragma once

#include <compare>
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

#include "base/Numbers.h"

class InputStream;
class OutputStream;

/// A number with two decimals, kept as a whole count of hundredths: sums are exact. It mixes with ints, int64s and
/// floats; the left operand decides the type of the result. Division by zero gives 0.
class FixedFloat {
 public:
  std::int64_t value_ = 0;  // hundredths

  constexpr FixedFloat() = default;
  constexpr FixedFloat(std::integral auto value) : value_(Hundredths(value)) {}
  /// Cuts what is below a hundredth, without rounding tolerance: 0.53f gives 0.52.
  constexpr explicit FixedFloat(float value) : value_(ToLong(value * 100)) {}
  /// Negative when either part is; only the last two digits of the decimals count.
  constexpr FixedFloat(int integer, int decimals) : value_(Magnitude(integer) * 100 + Magnitude(decimals) % 100) {
    if (integer < 0 || decimals < 0) value_ = -value_;
  }
  /// The implicit conversion tolerates rounding error: 0.53 gives 0.53. Sums with floats do the same.
  constexpr FixedFloat(std::same_as<float> auto value) : value_(Hundredths(value)) {}

  /// A sign, digits and decimals: "-1.5" is -1.50. Decimals from the third on are cut. Throws FormatException.
  static FixedFloat Parse(std::string_view text);
  /// False, with the result 0, where Parse throws.
  static bool TryParse(std::string_view text, FixedFloat& result);
  std::string ToString() const;

  // As the int64 count; defined with the streams.
  void Serialize(OutputStream& stream) const;
  void Deserialize(InputStream& stream);

  constexpr operator float() const { return static_cast<float>(value_) / 100; }
  constexpr explicit operator int() const { return Integer(); }
  /// The integer part and the fraction, both with the sign of the number.
  constexpr int Integer() const { return static_cast<int>(value_ / 100); }
  constexpr int Decimal() const { return static_cast<int>(value_ % 100); }
  // The new part gives the number its sign; decimals from 100 on carry over.
  void SetInteger(int integer);
  void SetDecimal(int decimals);
  /// The count of hundredths.
  constexpr std::int64_t Value() const { return value_; }
  constexpr void SetValue(std::int64_t count) { value_ = count; }

  constexpr FixedFloat& operator++() { return *this = OfCount(value_ + 100); }
  constexpr FixedFloat& operator--() { return *this = OfCount(value_ - 100); }
  friend constexpr FixedFloat operator+(FixedFloat a, const auto& b) { return OfCount(a.value_ + Hundredths(b)); }
  friend constexpr FixedFloat operator-(FixedFloat a, const auto& b) { return OfCount(a.value_ - Hundredths(b)); }
  friend constexpr FixedFloat operator*(FixedFloat a, FixedFloat b) { return OfCount(a.value_ * b.value_ / 100); }
  friend constexpr FixedFloat operator*(FixedFloat a, std::integral auto b) { return OfCount(a.value_ * b); }
  friend constexpr FixedFloat operator*(FixedFloat a, float b) {
    return OfCount(ToLong(static_cast<float>(a.value_) * b));
  }
  friend constexpr FixedFloat operator/(FixedFloat a, FixedFloat b) { return OfCount(Div(a.value_ * 100, b.value_)); }
  friend constexpr FixedFloat operator/(FixedFloat a, std::integral auto b) { return OfCount(Div(a.value_, b)); }
  friend constexpr FixedFloat operator/(FixedFloat a, float b) {
    return OfCount(ToLong(static_cast<float>(a.value_) / b));
  }

  template <std::integral Number>
  friend constexpr Number operator+(Number a, FixedFloat b) {
    return a + b.Integer();
  }
  template <std::integral Number>
  friend constexpr Number operator-(Number a, FixedFloat b) {
    return a - b.Integer();
  }
  template <std::integral Number>
  friend constexpr Number operator*(Number a, FixedFloat b) {
    return static_cast<Number>(a * b.value_ / 100);
  }
  template <std::integral Number>
  friend constexpr Number operator/(Number a, FixedFloat b) {
    return static_cast<Number>(Div<std::int64_t>(a * 100, b.value_));
  }
  friend constexpr float operator+(float a, FixedFloat b) { return a + static_cast<float>(b); }
  friend constexpr float operator-(float a, FixedFloat b) { return a - static_cast<float>(b); }
  friend constexpr float operator*(float a, FixedFloat b) { return static_cast<float>(b.value_) * a / 100; }
  friend constexpr float operator/(float a, FixedFloat b) { return a * 100 / static_cast<float>(b.value_); }

  // A float is compared as the constructor takes it.
  friend constexpr bool operator==(FixedFloat a, FixedFloat b) { return a.value_ == b.value_; }
  friend constexpr bool operator==(FixedFloat a, std::integral auto b) { return a.value_ == Hundredths(b); }
  friend constexpr bool operator==(FixedFloat a, float b) { return a == FixedFloat(b); }
  friend constexpr auto operator<=>(FixedFloat a, FixedFloat b) { return a.value_ <=> b.value_; }
  friend constexpr auto operator<=>(FixedFloat a, std::integral auto b) { return a.value_ <=> Hundredths(b); }
  friend constexpr auto operator<=>(FixedFloat a, float b) { return static_cast<float>(a.value_) <=> b * 100; }

 private:
  static constexpr FixedFloat OfCount(std::int64_t count) {
    FixedFloat number;
    number.value_ = count;
    return number;
  }
  static constexpr int Magnitude(int value) { return value < 0 ? -value : value; }
  static constexpr std::int64_t Hundredths(FixedFloat value) { return value.value_; }
  static constexpr std::int64_t Hundredths(std::integral auto value) { return value * 100; }
  static constexpr std::int64_t Hundredths(float value) {
    return value < 0 ? -ToLong(-value * 100 + 0.1f) : ToLong(value * 100 + 0.1f);
  }
};
