/*
 * Checks sorting, searching, resizing and trimming of arrays and lists, and the making of nested
 * arrays. The sorts run with and without a callback that does the exchanging, which lets a caller
 * keep a second list in step. The Row tests turn the sorted rows into a string of names, so that
 * the order of rows with equal keys shows.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <string>

#include "framework/runtime/JTool.h"
#include "framework/runtime/containers/ArrayUtil.h"
#include "framework/runtime/containers/Vector.h"

namespace {

using testing::ElementsAre;

struct Row {
  int key;
  char name;
};

std::string Names(std::span<const Row> rows) {
  std::string names;
  for (const Row& row : rows) names += row.name;
  return names;
}

// The difference serves as a three-way result; it would overflow for keys far apart, but these are
// small.
const auto byKey = [](const Row& a, const Row& b) { return a.key - b.key; };

TEST(ArrayUtil, SortsListsOfAnyKind) {
  Array<int> array{3, 1, 2};
  ArrayUtil::Sort(array);
  EXPECT_THAT(array, ElementsAre(1, 2, 3));

  Vector<std::string> vector;
  for (const char* text : {"b", "c", "a"}) vector.AddElement(text);
  ArrayUtil::QuickSort(vector);
  EXPECT_THAT(vector.ToArray(), ElementsAre("a", "b", "c"));
}

TEST(ArrayUtil, SortKeepsEqualsInOrderAndSortsOnlyTheRange) {
  const Row rows[] = {{9, 'z'}, {2, 'a'}, {1, 'b'}, {2, 'c'}, {1, 'd'}, {0, 'e'}};
  Array<Row> sorted(std::begin(rows), std::end(rows));
  // The arguments are a start and a count: rows 1 to 4, "abcd" with keys 2, 1, 2, 1, become
  // "bdac". The 9 in front and the 0 behind are out of order but must stay, which gives "zbdace".
  ArrayUtil::Sort(sorted, 1, 4, byKey);
  EXPECT_EQ(Names(sorted), "zbdace");

  Array<Row> changed(std::begin(rows), std::end(rows));
  std::string parallel = Names(changed);
  // With a callback the sort leaves every exchange to it. Both lists would drift apart if the sort
  // moved an element by itself.
  ArrayUtil::Sort(changed, 1, 4, byKey, [&](int i, int j) {
    std::swap(changed[i], changed[j]);
    std::swap(parallel[static_cast<std::size_t>(i)], parallel[static_cast<std::size_t>(j)]);
  });
  EXPECT_EQ(Names(changed), "zbdace");
  EXPECT_EQ(parallel, "zbdace");
  // Start 3 and count 4 would end at 7, beyond the six rows.
  EXPECT_THROW(ArrayUtil::Sort(sorted, 3, 4, byKey), IndexOutOfRangeException);
}

TEST(ArrayUtil, SortAsksOnlyWhetherOneComesLater) {
  FastVector<int> list;
  for (int number : {3, 1, 2}) list.Add(number);
  // This comparer never returns a negative number, so the sort may rely only on whether the result
  // is above 0.
  ArrayUtil::Sort(
      list, 0, 3, [](int a, int b) { return a > b ? 1 : 0; }, nullptr);
  EXPECT_THAT(list.ToArray(), ElementsAre(1, 2, 3));
}

TEST(ArrayUtil, MakesNewArrays) {
  const Array<int> array{1, 2, 3};
  EXPECT_THAT(ArrayUtil::Expand(array, 2), ElementsAre(1, 2));
  // Growing fills the new places with the type's default, here false.
  EXPECT_THAT(ArrayUtil::Expand(Array<bool>{true}, 2), ElementsAre(true, false));
  EXPECT_THAT(ArrayUtil::Add(array, 4), ElementsAre(1, 2, 3, 4));
  EXPECT_THAT(ArrayUtil::Insert(array, 1, 9), ElementsAre(1, 9, 2, 3));
  EXPECT_THAT(ArrayUtil::Remove(array, 0), ElementsAre(2, 3));
  EXPECT_THROW(ArrayUtil::Insert(array, 4, 9), IndexOutOfRangeException);
  EXPECT_THROW(ArrayUtil::Remove(array, 3), IndexOutOfRangeException);
}

TEST(ArrayUtil, FillsAndExchangesFlags) {
  Array<bool> flags(2);
  ArrayUtil::Init(flags, true);
  flags[1] = false;
  ArrayUtil::Change(flags, 0, 1);
  EXPECT_THAT(flags, ElementsAre(false, true));
}

TEST(ArrayUtil, FindsTheLargestAndTheSmallest) {
  const Array<int> array{4, 9, 9, 1};
  // Of two equal highest values the first index counts; GetHighIndices gives both.
  EXPECT_EQ(ArrayUtil::GetHighIndex(array), 1);
  EXPECT_THAT(ArrayUtil::GetHighIndices(array), ElementsAre(1, 2));
  EXPECT_THAT(ArrayUtil::GetLowIndices(array), ElementsAre(3));
  // Without elements there is no highest value or index, so the smallest int and -1 stand in.
  EXPECT_EQ(ArrayUtil::GetHigh({}), INT32_MIN);
  EXPECT_EQ(ArrayUtil::GetLowIndex({}), -1);
}

TEST(ArrayUtil, QuickSortOrdersManyElements) {
  Array<int> numbers, expected;
  // The remainders run from 0 to 100, so 500 numbers hold each value four or five times, in a
  // scattered order.
  for (int i = 0; i < 500; ++i) numbers.push_back(i * 7919 % 101);
  expected = numbers;
  std::ranges::sort(expected);
  ArrayUtil::QuickSort(numbers);
  EXPECT_EQ(numbers, expected);
}

TEST(ArrayUtil, QuickSortExchangesThroughTheCallback) {
  Array<int> list{2, 1}, equals{5, 5, 5};
  std::vector<std::pair<int, int>> calls;
  // The callback swaps in list even while equals is being sorted. That works because equal
  // elements lead to no call, which leaves (0, 1) as the only one.
  const auto change = [&](int i, int j) {
    calls.emplace_back(i, j);
    std::swap(list[i], list[j]);
  };
  ArrayUtil::QuickSort(list, std::compare_three_way(), change);
  ArrayUtil::QuickSort(equals, std::compare_three_way(), change);
  EXPECT_THAT(calls, ElementsAre(std::pair(0, 1)));
  EXPECT_THAT(list, ElementsAre(1, 2));
}

TEST(ArrayUtil, SearchesUpward) {
  const Array<int> list{5, 7, 7};
  EXPECT_EQ(ArrayUtil::Search(list, 7), 1);
  EXPECT_EQ(ArrayUtil::Search(list, 7, 2, -1), 2);
  EXPECT_EQ(ArrayUtil::Search(list, 7, [](int a, int b) { return a - b; }), 1);
  EXPECT_EQ(ArrayUtil::Search(list, 9), -1);
  // A yes-or-no comparer finds the first element for which it holds: 5 > 6 fails, 7 > 6 is true,
  // hence index 1.
  EXPECT_EQ(ArrayUtil::Search(list, 6, std::greater()), 1);
}

TEST(ArrayUtil, ShuffleKeepsTheElements) {
  Array<int> list{1, 2, 3, 4, 5};
  ArrayUtil::Shuffle(list);
  EXPECT_THAT(list, testing::UnorderedElementsAre(1, 2, 3, 4, 5));
}

TEST(ArrayUtil, TrimsEmptyCells) {
  // True marks a cell as empty. Only (1, 1) and (2, 2) are filled, so the area starts at 1, 1 and
  // is 2 by 2.
  const auto trim = [](int x, int y) { return !((x == 1 && y == 1) || (x == 2 && y == 2)); };
  EXPECT_EQ(ArrayUtil::GetTrimArea(4, 3, trim), Rect(1, 1, 2, 2));
  EXPECT_EQ(ArrayUtil::GetTrimArea(4, 3, [](int, int) { return true; }), Rect(-1, -1, 1, 1));
}

TEST(JTool, MakesArraysInSeveralDimensions) {
  const Array<Array<int>> table = JTool::MakeArray<int>(3, 4);
  EXPECT_EQ(table, (Array<Array<int>>(3, Array<int>(4))));
  EXPECT_EQ(JTool::MakeArray<int>(0, 4).Length(), 0);
}

}  // namespace
