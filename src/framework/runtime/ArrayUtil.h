#pragma once

#include <algorithm>
#include <compare>
#include <cstddef>
#include <cstdlib>
#include <functional>
#include <span>
#include <utility>
#include <vector>

#include "base/Array.h"
#include "framework/runtime/JRandom.h"
#include "framework/runtime/Rect.h"

/// Work on lists of any kind: arrays, FastVector and Vector. A range is an index and a length, -1 for "to the end".
///
/// `compare(a, b)` answers a number or an ordering: below 0 when a comes first, 0 for equals. Without one, elements are
/// compared by <=>. `change(i, j)`, when given, exchanges two elements in place of the sort, so that it can keep other
/// lists in step.
class ArrayUtil {
 public:
  /// Equals keep their order.
  template <class List, class Compare = std::compare_three_way, class Change = std::nullptr_t>
  static void Sort(List& list, Compare compare = {}, Change change = {}) {
    Sort(list, 0, -1, compare, change);
  }
  template <class List, class Compare = std::compare_three_way, class Change = std::nullptr_t>
  static void Sort(List& list, int index, int length, Compare compare = {}, Change change = {});

  /// Equals may change places, but the same list always ends in the same order.
  template <class List, class Compare = std::compare_three_way, class Change = std::nullptr_t>
  static void QuickSort(List& list, Compare compare = {}, Change change = {}) {
    QuickSort(list, 0, -1, compare, change);
  }
  template <class List, class Compare = std::compare_three_way, class Change = std::nullptr_t>
  static void QuickSort(List& list, int index, int length, Compare compare = {}, Change change = {});

  /// Where the first element stands for which `equals(element, key)` holds; -1 when there is none.
  template <class List, class Key, class Equals = std::equal_to<>>
  static int Search(const List& list, const Key& key, Equals equals = {}, int index = 0, int length = -1);

  template <class List>
  static void Shuffle(List& list);

  /// The smallest rectangle around all cells for which `method(x, y)` is false; (-1, -1, 1, 1) when there is none.
  static Rect GetTrimArea(int width, int height, const std::function<bool(int, int)>& method);

 private:
  template <class List>
  static auto Range(List& list, int index, int length);
  /// Exchanges two elements of a range that starts at `index` of its list.
  template <class T, class Change>
  static void Exchange(std::span<T> range, int index, int i, int j, Change& change);
};

template <class List>
auto ArrayUtil::Range(List& list, int index, int length) {
  auto elements = [&] {
    if constexpr (requires { list.Elements(); }) {
      return list.Elements();
    } else {
      return std::span(list);
    }
  }();
  const int end = static_cast<int>(elements.size());
  if (length == -1) length = end - index;
  if (length <= 0) return elements.first(0);
  if (index < 0 || index > end - length) throw IndexOutOfRangeException("range behind the end of a list");
  return elements.subspan(static_cast<std::size_t>(index), static_cast<std::size_t>(length));
}

template <class T, class Change>
void ArrayUtil::Exchange(std::span<T> range, int index, int i, int j, Change& change) {
  if constexpr (std::is_null_pointer_v<Change>) {
    std::swap(range[static_cast<std::size_t>(i)], range[static_cast<std::size_t>(j)]);
  } else {
    change(index + i, index + j);
  }
}

template <class List, class Compare, class Change>
void ArrayUtil::Sort(List& list, int index, int length, Compare compare, Change change) {
  const auto range = Range(list, index, length);
  if constexpr (std::is_null_pointer_v<Change>) {
    std::stable_sort(range.begin(), range.end(), [&](const auto& a, const auto& b) { return compare(a, b) < 0; });
  } else {
    // Neighbours only: that keeps the order of equals.
    for (int end = 1; end < static_cast<int>(range.size()); ++end) {
      for (int i = end; i > 0 && compare(range[i - 1], range[i]) > 0; --i) change(index + i - 1, index + i);
    }
  }
}

template <class List, class Compare, class Change>
void ArrayUtil::QuickSort(List& list, int index, int length, Compare compare, Change change) {
  const auto range = Range(list, index, length);
  std::vector<std::pair<int, int>> pending{{0, static_cast<int>(range.size()) - 1}};
  while (!pending.empty()) {
    const auto [left, right] = pending.back();
    pending.pop_back();

    int other = left + 1;
    while (other <= right && compare(range[left], range[other]) == 0) ++other;
    if (other > right) continue;
    // The larger of two different elements: so neither part is empty.
    const auto pivot = range[compare(range[left], range[other]) < 0 ? other : left];

    int low = left, high = right;
    while (low <= high) {
      while (low <= right && compare(range[low], pivot) < 0) ++low;
      while (high >= left && compare(range[high], pivot) >= 0) --high;
      if (low < high) Exchange(range, index, low++, high--, change);
    }
    pending.emplace_back(low, right);
    pending.emplace_back(left, low - 1);
  }
}

template <class List, class Key, class Equals>
int ArrayUtil::Search(const List& list, const Key& key, Equals equals, int index, int length) {
  const auto range = Range(list, index, length);
  const auto found = std::ranges::find_if(range, [&](const auto& element) { return equals(element, key); });
  return found == range.end() ? -1 : index + static_cast<int>(found - range.begin());
}

template <class List>
void ArrayUtil::Shuffle(List& list) {
  const auto range = Range(list, 0, -1);
  const int count = static_cast<int>(range.size());
  JRandom random;
  for (int i = 0; i < count; ++i) {
    const int other = std::abs(random.NextInt(count));  // some generators draw negative numbers too
    std::swap(range[i], range[other]);
  }
}
