#pragma once

#include <charconv>
#include <optional>
#include <string>
#include <string_view>

#include "framework/io/streams/StreamUtil.h"

// Shared by the readers of the store's save blocks, ids and files.
namespace stored {

/// An absent text reads as an empty one.
inline std::string ReadText(InputStream& stream) { return StreamUtil::ReadString(stream).value_or(""); }

/// None unless the whole text is a decimal number of that type.
template <class T>
std::optional<T> ToNumber(std::string_view text) {
  T number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

/// What `read` gives, `count` times. The list grows while it is read, since a damaged count can be huge.
template <class Reader>
auto ReadList(int count, Reader read) {
  if (count < 0) throw IllegalFileException("list of " + std::to_string(count));
  Array<decltype(read())> list;
  while (list.Length() < count) list.push_back(read());
  return list;
}

}  // namespace stored
