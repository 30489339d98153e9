#include "framework/io/codecs/Keys.h"

#include <charconv>
#include <map>
#include <sstream>

namespace {

using KeyTable = std::map<std::string, Bytes, std::less<>>;

/// Empty when the text isn't a whole number of bytes in hexadecimal.
Bytes ParseHexadecimal(const std::string& text) {
  Bytes bytes;
  for (std::size_t i = 0; i < text.size(); i += 2) {
    std::uint8_t byte = 0;
    const char* end = text.data() + i + 2;
    if (i + 2 > text.size() || std::from_chars(text.data() + i, end, byte, 16).ptr != end) return {};
    bytes.push_back(byte);
  }
  return bytes;
}

KeyTable ParseSettings(std::string_view settings) {
  KeyTable table;
  std::istringstream lines{std::string(settings)};
  for (std::string line; std::getline(lines, line);) {
    std::istringstream words(line);
    std::string name, value;
    if (words >> name >> value && name != "#") table[name] = ParseHexadecimal(value);
  }
  return table;
}

}  // namespace

const Bytes& Keys::Get(std::string_view name) {
  static const KeyTable table = ParseSettings(SETTINGS);
  const auto key = table.find(name);
  if (key == table.end() || key->second.empty()) {
    throw InvalidOperationException("assets/keys.txt has no usable line \"" + std::string(name) +
                                    " <bytes in hexadecimal>\"");
  }
  return key->second;
}
