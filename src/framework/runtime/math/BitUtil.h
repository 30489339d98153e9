#pragma once

#include <array>
#include <cstdint>
#include <span>

/// Flags in numbers, and two numbers packed into one of twice the width. A `bit` is a mask of any number of bits.
class BitUtil {
 public:
  /// Any of the bits is set.
  static constexpr bool Check(auto value, auto bit) { return (value & bit) != 0; }
  /// All of them are set.
  static constexpr bool CheckAll(auto value, auto bit) { return (value & bit) == bit; }
  static constexpr auto On(auto value, auto bit) { return value | bit; }
  static constexpr auto Off(auto value, auto bit) { return value ^ (value & bit); }  // ~ would be as narrow as the mask

  static constexpr std::int16_t Join(std::int8_t high, std::int8_t low) {
    return static_cast<std::int16_t>(high << 8 | static_cast<std::uint8_t>(low));
  }
  static constexpr std::int16_t Join(std::uint8_t high, std::uint8_t low) {
    return static_cast<std::int16_t>(high << 8 | low);
  }
  static constexpr std::int32_t Join(std::int16_t high, std::int16_t low) {
    return high << 16 | static_cast<std::uint16_t>(low);
  }
  static constexpr std::int64_t Join(std::int32_t high, std::int32_t low) {
    return static_cast<std::int64_t>(high) << 32 | static_cast<std::uint32_t>(low);
  }

  // {high, low}, both with their signs.
  static constexpr std::array<std::int8_t, 2> Split(std::int16_t value) {
    return {static_cast<std::int8_t>(value >> 8), static_cast<std::int8_t>(value)};
  }
  static constexpr std::array<std::int16_t, 2> Split(std::int32_t value) {
    return {static_cast<std::int16_t>(value >> 16), static_cast<std::int16_t>(value)};
  }
  static constexpr std::array<std::int32_t, 2> Split(std::int64_t value) {
    return {static_cast<std::int32_t>(value >> 32), static_cast<std::int32_t>(value)};
  }

  static constexpr int EncodeInt(std::span<const int> /*values*/) { return 0; }
};
