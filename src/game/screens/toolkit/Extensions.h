#pragma once

#include <algorithm>
#include <span>

/// Small helpers for lists.
namespace Extensions {

constexpr bool IsAny(int source, std::span<const int> values) {
  return std::ranges::find(values, source) != values.end();
}

/// A new list of the same elements.
template <class List>
List Clone(const List& source) {
  return source;
}

}  // namespace Extensions
