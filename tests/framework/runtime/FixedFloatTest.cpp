/*
 * Checks a number kept as a count of hundredths in a 64-bit value_: reading and writing text,
 * conversion from floats, access to its two parts, and arithmetic. Results are cut to whole
 * hundredths, and dividing by zero gives zero.
 */
#include <gtest/gtest.h>

#include <limits>

#include "base/Exceptions.h"
#include "framework/runtime/math/FixedFloat.h"

namespace {

TEST(FixedFloat, ReadsAndWritesTexts) {
  const std::pair<const char*, const char*> cases[] = {
      {"12", "12.00"},    {"1.5", "1.50"},    {"1.50", "1.50"},  {"1.05", "1.05"},   {"1.119", "1.11"},
      {"-1.50", "-1.50"}, {"-0.50", "-0.50"}, {" 3.2 ", "3.20"}, {"-0.05", "-0.05"}, {"10.10", "10.10"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(FixedFloat::Parse(text).ToString(), expected) << text;
  for (const char* text : {"", "abc", ".5", "1.", "1.x", "1.-5", "99999999999"}) {
    EXPECT_THROW(FixedFloat::Parse(text), FormatException) << text;
    // Starts at 1 to show that a failed TryParse sets the result to 0.
    FixedFloat result = 1;
    EXPECT_FALSE(FixedFloat::TryParse(text, result)) << text;
    EXPECT_EQ(result, 0);
  }
}

TEST(FixedFloat, TakesFloats) {
  // Written with parentheses, the conversion cuts: 0.53f lies just under 0.53 and becomes 0.52.
  // The implicit one below, with an equals sign, rounds.
  EXPECT_EQ(FixedFloat(1.999f).ToString(), "1.99");
  EXPECT_EQ(FixedFloat(0.53f).ToString(), "0.52");
  EXPECT_EQ(FixedFloat(0.53f), 0.53f);
  const FixedFloat almostTwo = 1.999f, byAHair = 0.53f;
  EXPECT_EQ(almostTwo.ToString(), "2.00");
  EXPECT_EQ(byAHair.ToString(), "0.53");
  EXPECT_EQ((FixedFloat() + -1.5f).ToString(), "-1.50");
  EXPECT_EQ((FixedFloat() - 1.5f).ToString(), "-1.50");
  EXPECT_LT(FixedFloat(2.5f), 2.6f);
}

TEST(FixedFloat, IsMadeOfTwoParts) {
  // A minus on either part makes the whole number negative, so this is -1.50 and not -0.50.
  EXPECT_EQ(FixedFloat(-1, 50).ToString(), "-1.50");
  EXPECT_EQ(FixedFloat(0, -50).ToString(), "-0.50");
  EXPECT_EQ(FixedFloat(1, 123).ToString(), "1.23");
  EXPECT_EQ(FixedFloat(-1, 50).Integer(), -1);
  EXPECT_EQ(FixedFloat(-1, 50).Decimal(), -50);

  FixedFloat number(-2, 50);
  number.SetInteger(3);
  EXPECT_EQ(number.Value(), 350);
  // The sizes add up and the minus wins: -(300 + 150) = -450. One more is -3.50, which the cast
  // cuts to -3.
  number.SetDecimal(-150);
  EXPECT_EQ(number.Value(), -450);
  EXPECT_EQ(static_cast<int>(++number), -3);
}

TEST(FixedFloat, CalculatesInHundredths) {
  const FixedFloat x(1, 50), small(0, 5), zero;
  EXPECT_EQ(x * x, FixedFloat(2, 25));
  // 5 * 5 / 100 is below one hundredth and becomes 0.
  EXPECT_EQ(small * small, zero);
  EXPECT_EQ(FixedFloat(7) / FixedFloat(2), FixedFloat(3, 50));
  EXPECT_EQ(FixedFloat(1) / 3, FixedFloat(0, 33));
  EXPECT_EQ(x / zero, zero);
  EXPECT_EQ(x / 0, zero);
  EXPECT_EQ(x + 1, FixedFloat(2, 50));
  EXPECT_EQ(x * 0.5f, FixedFloat(0, 75));
  EXPECT_GT(x, 1);
  FixedFloat lowest;
  // The lowest value has no positive counterpart, so dividing by -1 must return it unchanged
  // instead of overflowing.
  lowest.value_ = std::numeric_limits<std::int64_t>::min();
  EXPECT_EQ(lowest / -1, lowest);
}

TEST(FixedFloat, GivesThePlainNumberOnTheLeftItsType) {
  const FixedFloat x(1, 50);
  static_assert(std::is_same_v<decltype(5 + x), int> && std::is_same_v<decltype(5.0f + x), float>);
  EXPECT_EQ(5 + x, 6);
  // 7.5 is cut to 7, since an int on the left makes the result an int.
  EXPECT_EQ(5 * x, 7);
  EXPECT_EQ(5 / x, 3);
  EXPECT_EQ(5 / FixedFloat(), 0);
  EXPECT_EQ(5.0f - x, 3.5f);
}

}  // namespace
