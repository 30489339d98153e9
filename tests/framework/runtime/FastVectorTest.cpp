/*
 * Checks two growing lists, FastVector and Vector. The typed tests run on both and cover what they
 * share; the others show where they part. FastVector exposes unused slots and lets a loop go on
 * while the list changes, whereas Vector checks its indexes strictly and stops such a loop with an
 * exception. Lists of Ref elements also show that removed objects are let go.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <thread>

#include "base/Ref.h"
#include "framework/runtime/containers/Vector.h"

namespace {

using testing::ElementsAre;

template <class List>
List Filled(std::initializer_list<int> numbers) {
  List list;
  for (int number : numbers) list.AddElement(number);
  return list;
}

/// FastVector and Vector do the same with sound indexes.
template <class List>
class Lists : public testing::Test {};
using ListTypes = testing::Types<FastVector<int>, Vector<int>>;
TYPED_TEST_SUITE(Lists, ListTypes);

TYPED_TEST(Lists, KeepTheOrderOfElements) {
  TypeParam list = Filled<TypeParam>({1, 2, 3});
  list.InsertElementAt(0, 0);
  // The element comes first, then the index. An index equal to the size, here 4, appends.
  list.InsertElementAt(9, 4);
  EXPECT_THAT(list.ToArray(), ElementsAre(0, 1, 2, 3, 9));
  list.RemoveElementAt(1);
  list.SetElementAt(7, 0);
  EXPECT_TRUE(list.RemoveElement(9));
  EXPECT_FALSE(list.RemoveElement(9));
  EXPECT_THAT(list.ToArray(), ElementsAre(7, 2, 3));
}

TYPED_TEST(Lists, FindElements) {
  const TypeParam list = Filled<TypeParam>({5, 7, 7});
  EXPECT_EQ(list.IndexOf(7), 1);
  EXPECT_EQ(list.IndexOf(7, 2), 2);
  // A start equal to the size is allowed and finds nothing.
  EXPECT_EQ(list.IndexOf(5, 3), -1);
  EXPECT_EQ(list.LastIndexOf(7), 2);
  // The search runs down from the given index, so the 7 at index 2 isn't seen.
  EXPECT_EQ(list.LastIndexOf(7, 1), 1);
  EXPECT_EQ(list.LastIndexOf(7, 0), -1);
  EXPECT_EQ(list.LastIndexOf(9), -1);
}

TYPED_TEST(Lists, RefusePlacesOutside) {
  TypeParam list = Filled<TypeParam>({1, 2, 3});
  EXPECT_THROW(list.InsertElementAt(0, 4), ArgumentOutOfRangeException);
  EXPECT_THROW(list.RemoveElementAt(3), ArgumentOutOfRangeException);
  // The two lists throw different types here, so only the throwing is checked.
  EXPECT_ANY_THROW(list.ElementAt(-1));
  EXPECT_ANY_THROW(list.SetElementAt(0, 4));
  EXPECT_ANY_THROW(TypeParam().ElementAt(0));
  EXPECT_THAT(list.ToArray(), ElementsAre(1, 2, 3));
}

TYPED_TEST(Lists, RemoveByIndexWhenTheElementsAreInts) {
  TypeParam list = Filled<TypeParam>({2, 0, 1});
  // For ints the argument is an index: the 2 goes. Taken as a value it would remove the 0 and
  // leave 2, 1.
  list.Remove(0);
  EXPECT_THAT(list.ToArray(), ElementsAre(0, 1));
}

TYPED_TEST(Lists, AreCopiedWithTheirElements) {
  TypeParam list = Filled<TypeParam>({1, 2});
  TypeParam copy = list;
  copy.SetElementAt(9, 0);
  copy.AddElement(3);
  EXPECT_THAT(list.ToArray(), ElementsAre(1, 2));
  list = copy;
  EXPECT_THAT(list.ToArray(), ElementsAre(9, 2, 3));
}

TEST(FastVector, ReadsSlotsBehindTheLastElement) {
  auto list = Filled<FastVector<int>>({1, 2, 3});
  // Three elements lie in four slots. Reads are checked against the slots, not the count, so index
  // 3 gives 0 and only 4 throws.
  EXPECT_EQ(list.ElementAt(3), 0);
  EXPECT_THROW(list.ElementAt(4), IndexOutOfRangeException);
  list.RemoveElementAt(0);
  // Moving 2 and 3 down leaves the old 3 in slot 2. Removing the last element, as in the next
  // step, sets its slot to 0.
  EXPECT_THAT(list.elementData(), ElementsAre(2, 3, 3, 0));
  list.RemoveElementAt(1);
  EXPECT_THAT(list.elementData(), ElementsAre(2, 0, 3, 0));
  list.RemoveAllElementsKeep();
  // The count is 0 but the slots remain, so the first one still reads 2, while the last would be
  // at index -1. RemoveAllElements gives up the slots as well.
  EXPECT_EQ(list.FirstElement(), 2);
  EXPECT_THROW(list.LastElement(), IndexOutOfRangeException);
  list.RemoveAllElements();
  EXPECT_THROW(list.FirstElement(), NullReferenceException);
}

TEST(FastVector, TakesANewSize) {
  const struct {
    int size, capacity;
    Array<int> elements;
  } CASES[] = {{0, 0, {}}, {1, 4, {1}}, {4, 4, {1, 2, 3, 0}}, {5, 5, {1, 0, 0, 0, 0}}};
  for (const auto& test : CASES) {
    auto list = Filled<FastVector<int>>({1, 2, 3});
    // Leaves 2 and 3 in the slots behind the count. Size 4 fits into the four slots and brings
    // them back as 1, 2, 3, 0; size 5 needs a new array, into which only the one counted element
    // is copied.
    list.RemoveAllElementsKeep();
    list.AddElement(1);
    list.SetSize(test.size);
    EXPECT_EQ(list.ToArray(), test.elements);
    EXPECT_EQ(list.Capacity(), test.capacity);
    list.TrimToSize();
    EXPECT_EQ(list.Capacity(), test.size);
  }
  EXPECT_THROW(FastVector<int>().SetSize(-1), ArgumentOutOfRangeException);
}

TEST(FastVector, GrowsByItsIncrement) {
  FastVector<int> list(1, 5), stuck(0, 0);
  list.Add(1);
  list.Add(2);
  // The text tells the capacity, not the count of 2: one slot plus the increment of 5 makes 6.
  EXPECT_EQ(list.ToString(), "FastVector:size=6");
  EXPECT_THROW(stuck.Add(1), IndexOutOfRangeException);

  Array<int> tooShort(1);
  EXPECT_THROW(list.CopyInto(tooShort), IndexOutOfRangeException);
  // The element that fits is written before the exception, so a failed CopyInto leaves the target
  // changed.
  EXPECT_THAT(tooShort, ElementsAre(1));
}

template <class List>
void ExpectToFindAndLetGoOfObjects() {
  const auto object = New<int>(1);
  List list;
  list.Add(object);
  list.Add(nullptr);
  // Refs are compared by object, so another int with the value 1 isn't found.
  EXPECT_EQ(list.IndexOf(New<int>(1)), -1);
  EXPECT_TRUE(list.Remove(object));
  // One owner left means that no slot behind the count still holds the object.
  EXPECT_EQ(object.use_count(), 1);
  list.Add(object);
  EXPECT_EQ(list.IndexOf(object), 1);
  list.Clear();
  EXPECT_EQ(object.use_count(), 1);
}

TEST(FastVector, FindsAndLetsGoOfObjects) { ExpectToFindAndLetGoOfObjects<FastVector<Ref<int>>>(); }

TEST(Vector, FindsAndLetsGoOfObjects) { ExpectToFindAndLetGoOfObjects<Vector<Ref<int>>>(); }

TEST(FastVector, ALoopGoesByTheCountOfAListThatHasGrown) {
  auto list = Filled<FastVector<int>>({1, 2, 3, 4});
  Array<int> seen;
  for (const int number : list) {
    seen.push_back(number);
    if (number != 1) continue;
    // The fifth element makes the list outgrow its four slots. The loop must then notice the
    // smaller count and end after 2, without visiting the 3 and 4 it began with.
    list.AddElement(5);
    while (list.Size() > 2) list.RemoveElementAt(2);
  }
  EXPECT_THAT(seen, ElementsAre(1, 2));
}

TEST(FastVector, MayChangeUnderALoop) {
  FastVector<std::string> list;
  for (const char* text : {"a", "b", "c", "d"}) list.AddElement(text);
  std::string seen;
  for (const std::string& text : list) {
    for (int i = 0; i < 100; ++i) list.AddElement("more");
    // Read after the list has grown, so text must outlast the move to new slots. The loop also
    // keeps to the four elements it began with: 4 + 4 * 100 = 404 are in the list, but only "abcd"
    // is seen.
    seen += text;
  }
  EXPECT_EQ(seen, "abcd");
  EXPECT_EQ(list.Size(), 404);

  for (const std::string& text : list) {
    list.RemoveAllElements();
    seen += text;
  }
  EXPECT_EQ(seen, "abcda");
}

TEST(Vector, HasNoFirstElementWhenEmpty) {
  const Vector<Ref<int>> list;
  EXPECT_EQ(list.FirstElement(), nullptr);
  EXPECT_EQ(list.LastElement(), nullptr);
  // A VList throws where a Vector returns an empty value.
  EXPECT_THROW(VList<int>().FirstElement(), ArgumentOutOfRangeException);
}

TEST(Vector, TakesANewSizeAndCopiesWhatFits) {
  Vector<int> list(Array<int>{1, 2, 3});
  list.Add(0, 9);
  // Cutting to two drops the 2 and 3 for good; the next SetSize adds a 0 instead of bringing them
  // back as FastVector would.
  list.SetSize(2);
  list.SetSize(3);
  EXPECT_THAT(VList<int>(list).ToArray(), ElementsAre(9, 1, 0));
  Array<int> two(2);
  list.CopyInto(two);
  EXPECT_THAT(two, ElementsAre(9, 1));
  EXPECT_THROW(list.IndexOf(1, 4), ArgumentOutOfRangeException);
  EXPECT_THROW(list.SetSize(-1), ArgumentOutOfRangeException);
  EXPECT_THROW(Vector<int>(-1), ArgumentOutOfRangeException);
}

TEST(Vector, MayChangeItsCapacityUnderALoop) {
  auto list = Filled<Vector<int>>({1, 2, 3});
  int sum = 0;
  for (const int number : list) {
    sum += number;
    // A new capacity alone doesn't count as a change, so the loop goes on through 100, 200 and
    // 300.
    list.EnsureCapacity(100 * number);
  }
  EXPECT_EQ(sum, 6);
  EXPECT_EQ(list.Capacity(), 300);
}

TEST(Vector, StopsALoopOverAChangedList) {
  const std::function<void(Vector<int>&)> changes[] = {
      [](Vector<int>& list) { list.AddElement(4); },
      [](Vector<int>& list) { list.SetElementAt(4, 0); },
      [](Vector<int>& list) { list.RemoveElement(1); },
      [](Vector<int>& list) { list.EnsureCapacity(99), list.Set(4, 0); },
      [](Vector<int>& list) { list.RemoveAllElements(); },
  };
  for (const auto& change : changes) {
    auto list = Filled<Vector<int>>({1, 2, 3, 4});
    int steps = 0;
    const auto walk = [&] {
      for (int number : list) {
        steps += number;
        change(list);
      }
    };
    // The change is noticed on the way to the next element, after one step, so steps holds just
    // the first number. This goes for an emptied list too, which doesn't simply end the loop.
    EXPECT_THROW(walk(), InvalidOperationException);
    EXPECT_EQ(steps, 1);
  }
}

}  // namespace

TEST(FastVector, AnElementOutlivesAMethodThatRemovesIt) {
  struct Piece {
    bool LeaveAndLive(FastVector<Ref<Piece>>& list) {
      // A weak_ptr owns nothing, so it tells whether the caller still holds the piece once the
      // list has let go. ElementAt and the loop must therefore hand out an owning Ref, or the
      // method would run on a dead object.
      const std::weak_ptr<Piece> self = list.ElementAt(0);
      list.RemoveElementAt(0);
      return !self.expired();
    }
  };
  FastVector<Ref<Piece>> list;
  list.Add(New<Piece>());
  EXPECT_TRUE(list.ElementAt(0)->LeaveAndLive(list));
  list.Add(New<Piece>());
  for (const Ref<Piece>& piece : list) EXPECT_TRUE(piece->LeaveAndLive(list));
}

TEST(FastVector, CanBeReadByTwoThreads) {
  FastVector<bool> list;
  list.Add(true);
  const auto read = [&] {
    int count = 0;
    for (int round = 0; round < 200'000; ++round) {
      for (const bool flag : list) count += flag;
    }
    EXPECT_EQ(count, 200'000);
  };
  // Both threads loop over the same list, so a loop mustn't leave marks in it that the other could
  // trip over. The jthread is joined before the list goes, as it is declared later.
  const std::jthread other(read);
  read();
}
