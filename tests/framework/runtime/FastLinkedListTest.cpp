/*
 * Checks a doubly linked list that hands out its nodes and uses removed ones again. Values walks
 * it in both directions and compares the results with Count, so a wrong link on either side shows
 * up.
 */
#include <gmock/gmock.h>

#include "framework/runtime/containers/FastLinkedList.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// The values from front to back, when they read the same from back to front.
std::vector<int> Values(const FastLinkedList<int>& list) {
  std::vector<int> values, backwards;
  for (auto* node = list.First; node; node = node->Next) values.push_back(node->Value);
  for (auto* node = list.Last; node; node = node->Previous) backwards.insert(backwards.begin(), node->Value);
  EXPECT_EQ(values, backwards);
  EXPECT_EQ(list.Count(), static_cast<int>(values.size()));
  return values;
}

}  // namespace

TEST(FastLinkedList, InsertsBesideNodes) {
  FastLinkedList<int> list;
  // Without a node to go by, AddAfter appends at the end and AddBefore inserts at the front.
  auto* two = list.AddAfter(nullptr, 2);
  list.AddBefore(two, 1);
  list.AddAfter(two, 3);
  list.AddAfter(nullptr, 4);
  list.AddBefore(nullptr, 0);
  EXPECT_THAT(Values(list), ElementsAre(0, 1, 2, 3, 4));
}

TEST(FastLinkedList, RemovesAndUsesNodesAgain) {
  FastLinkedList<int> list;
  list.RemoveFirst();
  list.Remove(nullptr);
  auto* oldest = list.AddLast(0);
  for (int i = 1; i < 4; ++i) list.AddLast(i);

  auto* removed = list.Find(2);
  list.Remove(removed);
  EXPECT_THAT(Values(list), ElementsAre(0, 1, 3));
  // The new element gets the node just removed, so a pointer kept after Remove may later stand for
  // another value.
  EXPECT_EQ(list.AddFirst(9), removed);
  list.RemoveFirst();
  list.RemoveLast();
  EXPECT_THAT(Values(list), ElementsAre(0, 1));

  list.Clear();
  EXPECT_THAT(Values(list), IsEmpty());
  // After Clear the former first node is the next to be used, ahead of those removed earlier.
  EXPECT_EQ(list.AddLast(5), oldest);
}

TEST(FastLinkedList, FindsFromEitherEnd) {
  FastLinkedList<int> list;
  for (int value : {1, 7, 2, 7}) list.AddLast(value);
  EXPECT_EQ(list.Find(7), list.First->Next);
  EXPECT_EQ(list.FindLast(7), list.Last);
  EXPECT_EQ(list.Find(3), nullptr);
}
