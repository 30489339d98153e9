#include "framework/io/codecs/CRC64.h"

#include <algorithm>
#include <array>

#include "framework/io/codecs/EncodeUtil.h"

namespace {

constexpr std::int64_t START = 0xFFFFFFFF;
constexpr int STRIDE = 8;
using Table = std::array<std::uint32_t, 256>;

constexpr std::uint32_t Step(const Table& table, std::uint32_t crc, std::uint8_t byte) {
  return table[(crc & 0xFF) ^ byte] ^ (crc >> 8);
}

/// The polynomial goes in where the lowest bit is 0: the common table has it the other way round.
constexpr Table MakeCrcTable() {
  Table table{};
  for (std::uint32_t i = 0; i < 256; ++i) {
    table[i] = i;
    for (int bit = 0; bit < 8; ++bit) table[i] = (table[i] >> 1) ^ (table[i] & 1 ? 0 : 0xEDB88320);
  }
  return table;
}

constexpr Table CRC_TABLE = MakeCrcTable();

/// STRIDE bytes at once: the checksum of the whole is the XOR of what each byte alone, followed by zeros, adds to that
/// of zeros only. Table i belongs to the i-th byte; the first one also carries the zeros' share.
constexpr std::array<Table, STRIDE> MakeStrideTables() {
  std::array<Table, STRIDE> tables{};
  for (int position = 0; position < STRIDE; ++position) {
    for (std::uint32_t byte = 0; byte < 256; ++byte) {
      std::uint32_t alone = CRC_TABLE[byte], zeros = CRC_TABLE[0];
      for (int i = position + 1; i < STRIDE; ++i) {
        alone = Step(CRC_TABLE, alone, 0);
        zeros = Step(CRC_TABLE, zeros, 0);
      }
      tables[position][byte] = position == 0 ? alone : alone ^ zeros;
    }
  }
  return tables;
}

constexpr std::array<Table, STRIDE> STRIDE_TABLES = MakeStrideTables();

std::uint32_t FoldStride(std::uint32_t crc, const std::uint8_t* data) {
  std::uint32_t folded = 0;
  for (int i = 0; i < 4; ++i) folded ^= STRIDE_TABLES[i][data[i] ^ (crc >> 8 * i & 0xFF)];
  for (int i = 4; i < STRIDE; ++i) folded ^= STRIDE_TABLES[i][data[i]];
  return folded;
}

}  // namespace

std::int64_t CRC64::GetValue(std::span<const std::uint8_t> data) { return Update(START, data) ^ START; }

std::int64_t CRC64::Update(std::int64_t crc, std::span<const std::uint8_t> data) {
  std::size_t position = 0;
  // A value of more than 32 bits, which GetValue never makes, goes byte by byte.
  if (crc >> 32 == 0) {
    auto low = static_cast<std::uint32_t>(crc);
    for (; position + STRIDE <= data.size(); position += STRIDE) low = FoldStride(low, data.data() + position);
    crc = low;
  }
  for (; position < data.size(); ++position) crc = CRC_TABLE[(crc & 0xFF) ^ data[position]] ^ (crc >> 8);
  return crc;
}

std::int64_t CRC64::Update(std::int64_t crc, std::span<const std::uint8_t> data, int length) {
  if (length > std::ssize(data)) throw IndexOutOfRangeException("a checksum of more bytes than there are");
  return length < 1 ? crc : Update(crc, data.first(length));
}

Bytes CRC64::AddTo(std::span<const std::uint8_t> data) {
  Bytes checked(SIZE + static_cast<int>(data.size()));
  std::ranges::copy(EncodeUtil::Encode(GetValue(data), true), checked.begin());
  std::ranges::copy(data, checked.begin() + SIZE);
  return checked;
}

std::optional<Bytes> CRC64::RemoveFrom(std::span<const std::uint8_t> data) {
  if (data.size() < SIZE) return std::nullopt;
  const std::span<const std::uint8_t> rest = data.subspan(SIZE);
  if (EncodeUtil::ByteAryToLong(data, true) != GetValue(rest)) return std::nullopt;
  return Bytes(rest.begin(), rest.end());
}
