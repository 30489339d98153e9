/*
 * Pins down what the base helpers give where plain C++ leaves the result undefined: division by
 * zero, overflow and bad indices end in fixed values or exceptions.
 */
#include <gtest/gtest.h>

#include "base/Array.h"
#include "base/Numbers.h"
#include "base/Ref.h"

TEST(Numbers, DivisionNeverTraps) {
  constexpr int SMALLEST = std::numeric_limits<int>::min();
  EXPECT_EQ(Div(7, 0), 0);
  EXPECT_EQ(Rem(7, 0), 7);
  // The true quotient, 2147483648, is one more than an int holds, so it wraps round.
  EXPECT_EQ(Div(SMALLEST, -1), SMALLEST);
  EXPECT_EQ(Rem(SMALLEST, -1), 0);
  EXPECT_EQ(Div(-7, 2), -3);
}

TEST(Numbers, FloatsAreCutAndLimited) {
  EXPECT_EQ(ToInt(-1.9f), -1);
  EXPECT_EQ(ToInt(1e20f), std::numeric_limits<int>::max());
  EXPECT_EQ(ToInt(-1e20), std::numeric_limits<int>::min());
  EXPECT_EQ(ToInt(-2147483647.5), -2147483647);
  EXPECT_EQ(ToInt(std::numeric_limits<float>::quiet_NaN()), 0);
}

TEST(Vocabulary, WrongUseThrows) {
  Array<int> numbers{1, 2};
  EXPECT_THROW(numbers[2], IndexOutOfRangeException);
  EXPECT_THROW(numbers[-1], IndexOutOfRangeException);
  EXPECT_THROW(Array<int>(-1), ArgumentOutOfRangeException);
  EXPECT_THROW(*Ref<int>(), NullReferenceException);
}
