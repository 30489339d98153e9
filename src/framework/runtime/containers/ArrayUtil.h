#pragma once

#include <algorithm>
#include <compare>
#include <concepts>
#include <cstddef>
#include <cstdlib>
#include <functional>
#include <span>
#include <utility>
#include <vector>

#include "base/Array.h"
#include "framework/runtime/JTool.h"
#include "framework/runtime/geometry/Rect.h"
#include "framework/runtime/math/JRandom.h"

/// Work on lists of any kind: arrays, FastVector and Vector. A range is an index and a length, -1 for "to the end".
///
/// `compare(a, b)` answers a number or an ordering: below 0 when a comes first, 0 for equals. Without one, elements are
/// compared by <=>. `change(i, j)`, when given, exchanges two elements in place of the sort, so that it can keep other
/// lists in step. Either may be nullptr.
class ArrayUtil {
 public:
  // New arrays made of old ones.
  template <class T>
  static Array<T> Copy(const Array<T>& array) {
    return array;
  }
  /// Cut, or filled up with T().
  template <class T>
  static Array<T> Expand(const Array<T>& array, int newLength);
  template <class T>
  static Array<T> Add(const Array<T>& array, std::type_identity_t<T> item) {
    return Insert(array, array.Length(), std::move(item));
  }
  template <class T>
  static Array<T> Insert(const Array<T>& array, int index, std::type_identity_t<T> item);
  template <class T>
  static Array<T> Remove(const Array<T>& array, int index);
  template <class T>
  static auto MakeArray(auto... counts) {
    return JTool::MakeArray<T>(counts...);
  }

  template <class T>
  static bool Equals(const Array<T>& a, const Array<T>& b) {
    return a == b;
  }
  /// Sets every element.
  static void Init(auto& list, const auto& value) {
    for (auto&& element : list) element = value;
  }
  /// Exchanges two elements.
  template <class List>
  static void Change(List& list, int index1, int index2);

  /// A bubble sort: equals keep their order, and the comparisons are always the same ones.
  template <class List, class Compare = std::nullptr_t, class Exchange = std::nullptr_t>
  static void Sort(List& list, Compare compare = {}, Exchange change = {}) {
    Sort(list, 0, -1, compare, change);
  }
  template <class List, class Compare = std::nullptr_t, class Exchange = std::nullptr_t>
  static void Sort(List& list, int index, int length, Compare compare = {}, Exchange change = {});

  /// Equals may change places, but the same list always ends in the same order.
  template <class List, class Compare = std::nullptr_t, class Exchange = std::nullptr_t>
  static void QuickSort(List& list, Compare compare = {}, Exchange change = {}) {
    QuickSort(list, 0, -1, compare, change);
  }
  template <class List, class Compare = std::nullptr_t, class Exchange = std::nullptr_t>
  static void QuickSort(List& list, int index, int length, Compare compare = {}, Exchange change = {});
  /// The default comparison.
  static std::compare_three_way GetCompareMethod(const auto& /*list*/) { return {}; }

  /// Where the first element stands that matches the key; -1 when there is none. `match(element, key)` is a `compare`,
  /// or answers true or false.
  template <class List, class Key, class Match = std::nullptr_t>
  static int Search(const List& list, const Key& key, Match match = {}) {
    return Search(list, key, 0, -1, match);
  }
  template <class List, class Key, class Match = std::nullptr_t>
  static int Search(const List& list, const Key& key, int index, int length, Match match = {});

  template <class List>
  static void Shuffle(List& list);

  // The largest and the smallest element, and where they stand. Of no elements: the opposite end of int, -1, nowhere.
  static int GetHigh(const Array<int>& array);
  static int GetLow(const Array<int>& array);
  static int GetHighIndex(const Array<int>& array) { return Search(array, GetHigh(array)); }
  static int GetLowIndex(const Array<int>& array) { return Search(array, GetLow(array)); }
  static Array<int> GetHighIndices(const Array<int>& array) { return IndicesOf(array, GetHigh(array)); }
  static Array<int> GetLowIndices(const Array<int>& array) { return IndicesOf(array, GetLow(array)); }

  /// The smallest rectangle around all cells for which `method(x, y)` is false; (-1, -1, 1, 1) when there is none.
  static Rect GetTrimArea(int width, int height, const std::function<bool(int, int)>& method);

 private:
  template <class List>
  static auto Range(List& list, int index, int length);
  /// The callback, or `otherwise` in place of nullptr.
  template <class Callback>
  static auto Given(Callback callback, auto otherwise);
  static Array<int> IndicesOf(const Array<int>& array, int value);
};

template <class T>
Array<T> ArrayUtil::Expand(const Array<T>& array, int newLength) {
  Array<T> result(newLength);
  std::copy_n(array.begin(), std::min(array.Length(), newLength), result.begin());
  return result;
}

template <class T>
Array<T> ArrayUtil::Insert(const Array<T>& array, int index, std::type_identity_t<T> item) {
  if (index < 0 || index > array.Length()) throw IndexOutOfRangeException("insert at " + std::to_string(index));
  Array<T> result = array;
  result.insert(result.begin() + index, std::move(item));
  return result;
}

template <class T>
Array<T> ArrayUtil::Remove(const Array<T>& array, int index) {
  if (index < 0 || index >= array.Length()) throw IndexOutOfRangeException("remove at " + std::to_string(index));
  Array<T> result = array;
  result.erase(result.begin() + index);
  return result;
}

template <class List>
void ArrayUtil::Change(List& list, int index1, int index2) {
  if constexpr (requires { list.ElementAt(0); }) {
    std::swap(list.ElementAt(index1), list.ElementAt(index2));
  } else {
    std::ranges::swap(list[index1], list[index2]);
  }
}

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

template <class Callback>
auto ArrayUtil::Given(Callback callback, auto otherwise) {
  if constexpr (std::is_null_pointer_v<Callback>) {
    return otherwise;
  } else {
    return callback;
  }
}

template <class List, class Compare, class Exchange>
void ArrayUtil::Sort(List& list, int index, int length, Compare compare, Exchange change) {
  const auto range = Range(list, index, length);
  auto order = Given(compare, GetCompareMethod(list));
  auto exchange = Given(change, [&](int i, int j) { Change(list, i, j); });
  const int last = static_cast<int>(range.size()) - 1;
  for (int i = 0; i < last; ++i) {
    for (int j = last; j > i; --j) {
      if (order(range[j - 1], range[j]) > 0) exchange(index + j - 1, index + j);
    }
  }
}

template <class List, class Compare, class Exchange>
void ArrayUtil::QuickSort(List& list, int index, int length, Compare compare, Exchange change) {
  const auto range = Range(list, index, length);
  auto order = Given(compare, GetCompareMethod(list));
  auto exchange = Given(change, [&](int i, int j) { Change(list, i, j); });
  std::vector<std::pair<int, int>> pending{{0, static_cast<int>(range.size()) - 1}};
  while (!pending.empty()) {
    const auto [left, right] = pending.back();
    pending.pop_back();

    int other = left + 1;
    while (other <= right && order(range[left], range[other]) == 0) ++other;
    if (other > right) continue;
    // The larger of two different elements: so neither part is empty.
    const auto pivot = range[order(range[left], range[other]) < 0 ? other : left];

    int low = left, high = right;
    while (low <= high) {
      while (low <= right && order(range[low], pivot) < 0) ++low;
      while (high >= left && order(range[high], pivot) >= 0) --high;
      if (low <= high) exchange(index + low++, index + high--);
    }
    pending.emplace_back(low, right);
    pending.emplace_back(left, low - 1);
  }
}

template <class List, class Key, class Match>
int ArrayUtil::Search(const List& list, const Key& key, int index, int length, Match match) {
  const auto range = Range(list, index, length);
  auto test = Given(match, std::equal_to());
  const auto found = std::ranges::find_if(range, [&](const auto& element) {
    if constexpr (std::same_as<decltype(test(element, key)), bool>) {
      return test(element, key);
    } else {
      return test(element, key) == 0;
    }
  });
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
