/*
 * Finds extremes and positions in int arrays, and the bounds of marked cells in a grid.
 */
#include "framework/runtime/containers/ArrayUtil.h"

#include <limits>

int ArrayUtil::GetHigh(const Array<int>& array) {
  return array.empty() ? std::numeric_limits<int>::min() : std::ranges::max(array);
}

int ArrayUtil::GetLow(const Array<int>& array) {
  return array.empty() ? std::numeric_limits<int>::max() : std::ranges::min(array);
}

Array<int> ArrayUtil::IndicesOf(const Array<int>& array, int value) {
  Array<int> indices;
  for (int i = 0; i < array.Length(); ++i) {
    if (array[i] == value) indices.push_back(i);
  }
  return indices;
}

Rect ArrayUtil::GetTrimArea(int width, int height, const std::function<bool(int, int)>& method) {
  // Each start value lies beyond the opposite edge, so the first cell found replaces all four.
  int left = width, top = height, right = -1, bottom = -1;
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      if (method(x, y)) continue;
      left = std::min(left, x);
      right = std::max(right, x);
      top = std::min(top, y);
      // Rows only rise, so no max is needed.
      bottom = y;
    }
  }
  if (right < 0) return {-1, -1, 1, 1};
  // Both edges belong to the area: columns 2 to 5 are 4 wide.
  return {left, top, right - left + 1, bottom - top + 1};
}
