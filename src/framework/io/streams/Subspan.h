#pragma once

#include <span>
#include <string>

#include "base/Exceptions.h"

/// `length` elements from `offset` on. Throws ArgumentOutOfRangeException unless all of them are there.
template <class Range>
auto Subspan(Range&& range, int offset, int length) {
  const std::span all(range);
  if (offset < 0 || length < 0 || static_cast<std::size_t>(offset) + length > all.size()) {
    throw ArgumentOutOfRangeException(std::to_string(offset) + " + " + std::to_string(length) + " of " +
                                      std::to_string(all.size()));
  }
  return all.subspan(offset, length);
}
