#include "framework/platform/Bundle.h"

#include <optional>

#include "base/Text.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

bool SeparatesTokens(char32_t character) {
  return std::u32string_view(U" ,=\u3000").find(character) != std::u32string_view::npos;
}

/// The token at `position`, which moves behind it. None when the text has no more.
std::optional<std::string> ReadBundleToken(std::string_view text, std::size_t& position) {
  std::string token;
  bool quoted = false;
  while (position < text.size()) {
    const char32_t character = NextCharacter(text, position);
    if (token.empty()) {
      quoted |= character == '"';
      if (character == '"' || SeparatesTokens(character)) continue;
    } else if (quoted ? character == '"' && token.back() != '\\' : SeparatesTokens(character)) {
      break;
    }
    AppendCharacter(token, character);
  }
  if (token.empty()) return std::nullopt;
  return StringUtil::Replace(StringUtil::Replace(token, R"(\")", R"(")"), R"(\\)", R"(\)");
}

template <class Number, class Read>
Number ReadOrDefault(Number defaultValue, Read read) {
  try {
    return read();
  } catch (const Exception&) {
    return defaultValue;  // which the caller has asked for
  }
}

}  // namespace

Bundle::Bundle(std::string_view text) {
  std::size_t position = 0;
  while (const std::optional<std::string> key = ReadBundleToken(text, position)) {
    if (const std::optional<std::string> value = ReadBundleToken(text, position)) data_[*key] = *value;
  }
}

std::vector<std::string> Bundle::Keys() const {
  std::vector<std::string> keys;
  for (const auto& [key, value] : data_) keys.push_back(key);
  return keys;
}

const std::string& Bundle::GetString(const std::string& key) const {
  const auto found = data_.find(key);
  if (found == data_.end()) throw ArgumentException("no value for " + key);
  return found->second;
}

int Bundle::GetInt(const std::string& key) const { return JInteger::ParseInt(GetString(key)); }
std::int64_t Bundle::GetLong(const std::string& key) const { return JLong::ParseLong(GetString(key)); }
float Bundle::GetFloat(const std::string& key) const { return JFloat::ParseFloat(GetString(key)); }

std::string Bundle::GetString(const std::string& key, const std::string& defaultValue) const {
  return ContainsKey(key) ? GetString(key) : defaultValue;
}

int Bundle::GetInt(const std::string& key, int defaultValue) const {
  return ReadOrDefault(defaultValue, [&] { return GetInt(key); });
}

std::int64_t Bundle::GetLong(const std::string& key, std::int64_t defaultValue) const {
  return ReadOrDefault(defaultValue, [&] { return GetLong(key); });
}

float Bundle::GetFloat(const std::string& key, float defaultValue) const {
  return ReadOrDefault(defaultValue, [&] { return GetFloat(key); });
}
