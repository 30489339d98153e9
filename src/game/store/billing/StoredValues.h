#pragma once

#include <charconv>
#include <optional>
#include <string_view>

// Shared by the readers of the store's ids and files.
namespace stored {

/// None unless the whole text is a decimal number of that type.
template <class T>
std::optional<T> ToNumber(std::string_view text) {
  T number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}  // namespace stored
