/*
 * Pins down which number texts are accepted and how numbers are written back. Reading separates
 * malformed text, a FormatException, from a well-formed number that is too large, an
 * OverflowException. The rules depend on the base, so the same text may pass in one and fail in
 * another.
 */
#include <gtest/gtest.h>

#include "framework/runtime/Extensions.h"
#include "framework/runtime/math/JMath.h"
#include "framework/runtime/text/JString.h"
#include "framework/runtime/text/NumberText.h"

namespace {

TEST(NumberText, ReadsIntegers) {
  EXPECT_EQ(JInteger::ParseInt(" 42 "), 42);
  EXPECT_EQ(JInteger::ParseInt("+7"), 7);
  EXPECT_EQ(JInteger::ParseInt("-2147483648"), JInteger::MIN_VALUE);
  // Hexadecimal digits are taken as the bits of the type, so all ones give -1, in eight digits for
  // an int and two for a byte.
  EXPECT_EQ(JInteger::ParseInt("FFFFFFFF", 16), -1);
  EXPECT_EQ(JByte::ParseByte("fF", 16), -1);
  EXPECT_EQ(JShort::ParseShort("-5", 8), -5);
  EXPECT_EQ(JLong::ParseLong("8000000000000000", 16), JLong::MIN_VALUE);

  for (const char* text : {"", " ", "-", "+-1", "1 2", "1.5", "0x1", "FFFFFFFF"}) {
    EXPECT_THROW(JInteger::ParseInt(text), FormatException) << text;
  }
  // Base 16 refuses the sign and the spaces that base 10 accepts.
  for (const char* text : {"-1", " 1", "0x1", ""}) EXPECT_THROW(JInteger::ParseInt(text, 16), FormatException) << text;
  EXPECT_THROW(JInteger::ParseInt("2147483648"), OverflowException);
  EXPECT_THROW(JByte::ParseByte("100", 16), OverflowException);
}

TEST(NumberText, ReadsDecimals) {
  // Commas may group digits before the point but not after it, and the minus may follow the
  // number.
  const std::pair<const char*, double> cases[] = {{"1,234.5", 1234.5}, {" -.5 ", -0.5}, {"3-", -3}, {"+2.", 2}};
  for (const auto& [text, value] : cases) EXPECT_EQ(JDouble::ParseDouble(text), value) << text;
  EXPECT_EQ(JFloat::ParseFloat("0.1"), 0.1f);
  for (const char* text : {"", ".", ",", "1e5", "nan", "inf", "--1", "1.2.3", "1.2,3"}) {
    EXPECT_THROW(JDouble::ParseDouble(text), FormatException) << text;
  }
}

TEST(NumberText, WritesNumbers) {
  EXPECT_EQ(JInteger::ToHexString(-1), "ffffffff");
  EXPECT_EQ(JInteger::ToBinaryString(5), "101");
  // With a base, ToString writes a sign and the magnitude, whereas ToHexString writes the bits.
  EXPECT_EQ(JLong::ToString(-255, 16), "-ff");
  EXPECT_EQ(JString::ValueOf(true), "True");
  EXPECT_EQ(JString::ValueOf(u'あ'), "あ");
  EXPECT_EQ(JString::ValueOf(0.1f), "0.1");
  // The width of 3 covers only the part before the point, hence two spaces in front of the 2.
  EXPECT_EQ(Extensions::ToString(2.5, 3, 2), "  2.50");
  EXPECT_EQ(Extensions::ToString(7.0, 1, 0), "7");
  // The double nearest to 1.005 lies slightly below it, so it rounds down.
  EXPECT_EQ(Extensions::ToString(1.005, 1, 2), "1.00");
}

TEST(NumberText, KnowsTheDigitsOfOtherScripts) {
  EXPECT_TRUE(JCharacter::IsDigit(u'９'));
  EXPECT_FALSE(JCharacter::IsDigit(u'九'));
  EXPECT_FALSE(JCharacter::IsDigit(u':'));
}

TEST(JMath, LimitsInTheStatedOrder) {
  // With the limits reversed, the lower limit wins: 5 is below 10, so the result is 10.
  EXPECT_EQ(JMath::Clamp(5, 10, 0), 10);
  EXPECT_EQ(JMath::Abs(JInteger::MIN_VALUE), JInteger::MIN_VALUE);
  // A NaN loses against a number, even as the first argument.
  EXPECT_EQ(JMath::Max(std::nan(""), 1.0), 1.0);
}

}  // namespace
