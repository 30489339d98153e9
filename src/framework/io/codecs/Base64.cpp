/*
 * Turns bytes into letters and back by regrouping bits: Encode cuts three bytes into four groups
 * of six, while Decode shifts letters into a buffer and takes a byte out whenever eight bits are
 * there.
 */
#include "framework/io/codecs/Base64.h"

#include <algorithm>

#include "base/Text.h"

namespace {

constexpr std::string_view ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

}  // namespace

std::string Base64::Encode(std::span<const std::uint8_t> bytes) {
  std::string text;
  text.reserve((bytes.size() + 2) / 3 * 4);
  for (std::size_t i = 0; i < bytes.size(); i += 3) {
    const std::size_t count = std::min<std::size_t>(3, bytes.size() - i);
    std::uint32_t group = 0;
    for (std::size_t k = 0; k < 3; ++k) group = group << 8 | (k < count ? bytes[i + k] : 0);
    // One byte yields two letters, two bytes three: 0x4D becomes the group 0x4D0000, values 19 and
    // 16, thus "TQ==".
    for (std::size_t k = 0; k < 4; ++k) text += k <= count ? ALPHABET[group >> (18 - 6 * k) & 0x3F] : '=';
  }
  return text;
}

std::string Base64::Encode(std::string_view text) { return Encode(BytesOf(text)); }

std::optional<Bytes> Base64::Decode(std::string_view text) {
  if (text.size() % 4 != 0) return std::nullopt;
  std::size_t padding = 0;
  // A third "=" stays in the text and fails below, as the alphabet lacks it.
  while (padding < 2 && text.ends_with('=')) {
    text.remove_suffix(1);
    ++padding;
  }
  Bytes bytes;
  bytes.reserve(text.size() / 4 * 3 + 2);
  std::uint32_t bits = 0;
  int count = 0;
  for (char c : text) {
    const std::size_t value = ALPHABET.find(c);
    if (value == std::string_view::npos) return std::nullopt;
    bits = bits << 6 | static_cast<std::uint32_t>(value);
    count += 6;
    if (count < 8) continue;
    count -= 8;
    // Bits already taken remain above count; the cast drops them.
    bytes.push_back(static_cast<std::uint8_t>(bits >> count));
  }
  return bytes;
}

std::optional<Bytes> Base64::Decode(std::span<const std::uint8_t> text) {
  return Decode(std::string_view(reinterpret_cast<const char*>(text.data()), text.size()));
}
