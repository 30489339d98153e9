/*
 * Turns numbers into bytes and back by std::bit_cast. Encode and Decode compare the wanted byte
 * order with the machine's and reverse the bytes when the two differ. The methods named after a
 * number type fix the width; they reach Encode through ToBytes, which makes a new array, or
 * through Put, which writes into the caller's buffer, and they call Decode directly.
 */
#pragma once

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>
#include <span>
#include <type_traits>

#include "base/Array.h"
#include "framework/io/streams/Subspan.h"

/// Numbers as bytes and back. `endian` true: most significant byte first; false: least. Floats are their IEEE bits.
class EncodeUtil {
 public:
  // The type of the value sets the length: a std::int32_t gives 4 bytes and a std::int64_t 8, so
  // code that writes a fixed format must pass the exact type.
  template <class T>
  static std::array<std::uint8_t, sizeof(T)> Encode(T value, bool endian) {
    auto bytes = std::bit_cast<std::array<std::uint8_t, sizeof(T)>>(value);
    // True asks for the most significant byte first, which differs from the machine exactly when
    // that is little-endian. There 1 as an int lies as 01 00 00 00 and leaves as 00 00 00 01.
    if (endian == IS_LITTLE) std::ranges::reverse(bytes);
    return bytes;
  }

  /// The number in the first bytes of `data`, which must hold it.
  template <class T>
  static T Decode(std::span<const std::uint8_t> data, bool endian) {
    // More bytes than needed are fine: callers can hand over a whole record and read the number in
    // front.
    if (data.size() < sizeof(T)) throw ArgumentException("too few bytes for a number");
    std::array<std::uint8_t, sizeof(T)> bytes;
    // The copy allows data to start at any address, whatever alignment T wants.
    std::copy_n(data.begin(), sizeof(T), bytes.begin());
    if (endian == IS_LITTLE) std::ranges::reverse(bytes);
    return std::bit_cast<T>(bytes);
  }

  static Bytes ShortToByteAry(std::int16_t data, bool endian) { return ToBytes(data, endian); }
  static Bytes IntToByteAry(std::int32_t data, bool endian) { return ToBytes(data, endian); }
  static Bytes LongToByteAry(std::int64_t data, bool endian) { return ToBytes(data, endian); }
  static Bytes FloatToByteAry(float data, bool endian) { return ToBytes(data, endian); }
  static Bytes DoubleToByteAry(double data, bool endian) { return ToBytes(data, endian); }

  // The same into the front of a buffer.
  static Bytes& ShortToByteAry(std::int16_t data, Bytes& buffer, bool endian) { return Put(data, buffer, endian); }
  static Bytes& IntToByteAry(std::int32_t data, Bytes& buffer, bool endian) { return Put(data, buffer, endian); }
  static Bytes& LongToByteAry(std::int64_t data, Bytes& buffer, bool endian) { return Put(data, buffer, endian); }
  static Bytes& FloatToByteAry(float data, Bytes& buffer, bool endian) { return Put(data, buffer, endian); }
  static Bytes& DoubleToByteAry(double data, Bytes& buffer, bool endian) { return Put(data, buffer, endian); }

  using Data = std::span<const std::uint8_t>;
  static std::int16_t ByteAryToShort(Data data, bool endian) { return Decode<std::int16_t>(data, endian); }
  // FF FE with endian true is 65534 here but -2 as a short.
  static std::uint16_t ByteAryToUShort(Data data, bool endian) { return Decode<std::uint16_t>(data, endian); }
  static std::int32_t ByteAryToInt(Data data, bool endian) { return Decode<std::int32_t>(data, endian); }
  static std::uint32_t ByteAryToUInt(Data data, bool endian) { return Decode<std::uint32_t>(data, endian); }
  static std::int64_t ByteAryToLong(Data data, bool endian) { return Decode<std::int64_t>(data, endian); }
  static std::uint64_t ByteAryToULong(Data data, bool endian) { return Decode<std::uint64_t>(data, endian); }
  static float ByteAryToFloat(Data data, bool endian) { return Decode<float>(data, endian); }
  static double ByteAryToDouble(Data data, bool endian) { return Decode<double>(data, endian); }

  /// The first `length` bytes the other way round. When that is all of them, `data` itself is turned too.
  static Bytes ConvertEndian(Bytes& data, int length);

 private:
  static constexpr bool IS_LITTLE = std::endian::native == std::endian::little;

  template <class T>
  static Bytes ToBytes(T value, bool endian) {
    const auto bytes = Encode(value, endian);
    return Bytes(bytes.begin(), bytes.end());
  }

  template <class T>
  static Bytes& Put(T value, Bytes& buffer, bool endian) {
    // Only the first sizeof(T) bytes change; the rest of the buffer stays.
    std::ranges::copy(Encode(value, endian), Subspan(buffer, 0, sizeof(T)).begin());
    return buffer;
  }
};
