/*
 * Checks number, text and byte holders that keep their value in a changed form in memory yet read,
 * compute and compare like the plain value. Template helpers look at a holder twice, once through
 * Get() and once as raw bytes, so that both the value and its hiding are tested. The tests then go
 * through widths, conversions, copies, arrays and searches with small literal values whose results
 * can be worked out by hand. One test shares its holders between two threads; the others build
 * their own and need no order.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <limits>
#include <thread>
#include <vector>

#include "framework/io/masked/SecureByteArray.h"
#include "framework/io/masked/SecureInt.h"
#include "framework/io/masked/SecureString.h"
#include "framework/io/masked/XInt.h"
#include "framework/runtime/math/JMath.h"

namespace {

// Uses lowest() rather than min(), which for a floating type would be the smallest positive value
// instead of the most negative one.
template <class T>
void ExpectKeepsItsLimits() {
  for (const T value : {std::numeric_limits<T>::lowest(), T{0}, T{1}, std::numeric_limits<T>::max()}) {
    EXPECT_EQ(Masked<T>(value).Get(), value);
  }
}

// Copies the raw bytes of a holder into two values of its own type. The static_assert ties this to
// the layout: a holder must be exactly two T wide, so adding a field or padding stops the build
// here instead of letting memcpy read or write a wrong size.
template <class T>
std::array<T, 2> Memory(const Masked<T>& holder) {
  std::array<T, 2> memory;
  static_assert(sizeof(memory) == sizeof(holder));
  std::memcpy(memory.data(), static_cast<const void*>(&holder), sizeof(holder));
  return memory;
}

// Neither half of the holder may equal the plain amount, and storing the same amount again must
// change the bytes. So a search for the number finds nothing, and neither does a search for memory
// that stays the same while the amount does.
template <class T>
void ExpectHides(T amount) {
  Masked<T> holder = amount;
  const std::array<T, 2> before = Memory(holder);
  EXPECT_EQ(std::ranges::count(before, amount), 0);
  holder = amount;
  EXPECT_NE(Memory(holder), before);
}

}  // namespace

TEST(SecureInt, EveryWidthKeepsItsLimits) {
  ExpectKeepsItsLimits<std::int8_t>();
  ExpectKeepsItsLimits<char16_t>();
  ExpectKeepsItsLimits<std::int16_t>();
  ExpectKeepsItsLimits<std::int32_t>();
  ExpectKeepsItsLimits<std::int64_t>();
  EXPECT_EQ(SecureInt().Get(), 0);
}

TEST(SecureInt, AmountsCannotBeFoundInMemory) {
  // Large enough not to turn up in a half by mere chance, as a small number could in a narrow
  // type.
  ExpectHides<std::int32_t>(120'000);
  ExpectHides<std::int64_t>(120'000);
}

TEST(SecureInt, IsUsedLikeAPlainNumber) {
  SecureInt coins = 5;
  SecureLong money = coins;
  money += 10'000'000'000;
  EXPECT_EQ(money, 10'000'000'005);
  EXPECT_EQ(coins++, 5);
  EXPECT_EQ(coins, 6);
  EXPECT_TRUE(coins < money);
  coins = money;
  // Narrowing keeps the low 32 bits: 10'000'000'005 - 2 * 4'294'967'296 = 1'410'065'413.
  EXPECT_EQ(coins, static_cast<int>(10'000'000'005));

  // Arithmetic wraps at the width of the holder: 127 + 1 becomes -128, and 300 becomes 300 - 256 =
  // 44.
  EXPECT_EQ(++SecureByte(127), -128);
  EXPECT_EQ(SecureByte(300), 44);
  // A masked character is a number here, so its text is the code 65 and not the letter.
  EXPECT_EQ(SecureChar(u'A').ToString(), "65");
  EXPECT_EQ(SecureLong(-7).ToString(), "-7");
}

TEST(SecureInt, CopiesAreIndependent) {
  const SecureInt source = 5;
  SecureInt copy = source;
  copy = 6;
  EXPECT_EQ(source, 5);
}

TEST(SecureInt, FloatsComeBackBitForBit) {
  // -0.0 == 0.0 is true, so comparing values alone would miss a lost sign; signbit sees it.
  for (const double value : {-0.0, 2.9, std::numeric_limits<double>::infinity()}) {
    EXPECT_EQ(std::signbit(XDouble(value)), std::signbit(value));
    EXPECT_EQ(XDouble(value), value);
  }
  EXPECT_TRUE(std::isnan(XFloat(NAN).Get()));
}

TEST(SecureInt, FloatsAreCutAndOrdered) {
  EXPECT_EQ(XInt(XDouble(-2.9)), -2);
  // A float beyond the range of int stops at the limit, while a double that fits int but not short
  // is first cut to 65537 and then loses its high bits: 65537 - 65536 = 1.
  EXPECT_EQ(XInt(XFloat(1e20f)), std::numeric_limits<int>::max());
  EXPECT_EQ(XShort(XDouble(65537.5)), 1);
  // Unlike ==, Equals takes NaN as equal to itself, and CompareTo puts it before even negative
  // infinity, which gives a complete order.
  EXPECT_TRUE(XFloat(NAN).Equals(NAN));
  EXPECT_EQ(XFloat(NAN).CompareTo(-INFINITY), -1);
  // 2^60 and 2^60 - 1 become the same double, so this holds only if the comparison is done on
  // integers.
  EXPECT_EQ(XLong(1LL << 60).CompareTo((1LL << 60) - 1), 1);
  // For bytes the result is the difference, -100 - 100 = -200, so callers may rely on its sign but
  // not on -1, 0 and 1.
  EXPECT_EQ(XByte(-100).CompareTo(100), -200);
}

TEST(SecureInt, ComesInArrays) {
  Array<Array<SecureInt>> grid = SecureInt::Array(2, 3);
  // Copies two elements from index 1, the 2 and the 3, to the start of the second row; the third
  // element keeps its 0.
  SecureInt::Arraycopy(SecureInt::ToArray(Array<int>{1, 2, 3}), 1, grid[1], 0, 2);
  EXPECT_EQ(SecureInt::ToArray(grid), (Array<Array<int>>{{0, 0, 0}, {2, 3, 0}}));
  EXPECT_THROW(SecureInt::Arraycopy(grid[1], 2, grid[0], 0, 2), IndexOutOfRangeException);

  const Array<std::optional<std::string>> names = {"a", std::nullopt};
  const Array<std::optional<SecureString>> masked = SecureString::ToArray(names);
  EXPECT_EQ(SecureString::ToArray(masked), names);
}

// The two numbers differ in all 64 bits and the two texts in length, so a mixture of an old and a
// new half would match neither allowed value.
TEST(SecureInt, ReadersNeverSeeHalfAWrite) {
  SecureLong holder = 0;
  SecureString text = "aaaa";
  std::thread writer([&] {
    for (int i = 0; i < 20'000; ++i) {
      holder = i % 2 == 0 ? -1 : 0;
      text = i % 2 == 0 ? "bb" : "aaaa";
    }
  });
  bool whole = true;
  for (int i = 0; i < 20'000; ++i) {
    const std::int64_t value = holder;
    const std::string read = text;
    whole = whole && (value == 0 || value == -1) && (read == "bb" || read == "aaaa");
  }
  // A thread that is still joinable when destroyed ends the program, so the join comes before the
  // check.
  writer.join();
  EXPECT_TRUE(whole);
}

TEST(SecureByteArray, CopiesItsBytes) {
  Bytes plain = {1, 2, 3};
  const SecureByteArray holder = plain;
  plain[0] = 9;
  const SecureByteArray copy = holder;
  EXPECT_EQ(copy.Get(), (Bytes{1, 2, 3}));
  EXPECT_EQ(copy[2], 3);
  EXPECT_THROW(copy[3], IndexOutOfRangeException);

  SecureByteArray moved = *SecureByteArray::ValueOf(copy.Get());
  // Source and target overlap. Copying forward byte by byte would spread the first one to {1, 1,
  // 1}; the right result reads the old 2 before it is overwritten.
  SecureByteArray::Arraycopy(moved, 0, moved, 1, 2);
  EXPECT_EQ(moved.Get(), (Bytes{1, 1, 2}));
}

TEST(SecureString, CountsUnitsAndComparesExactly) {
  // Lengths and positions count UTF-16 units: the emoji takes two, so the text has 1 + 2 + 4 = 7
  // and the first 'a' stands at 3.
  const SecureString text = "@\U0001F600aba/";
  EXPECT_EQ(text.Length(), 7);
  EXPECT_EQ(text.CharAt(3), u'a');
  EXPECT_TRUE(text.StartsWith("@"));
  EXPECT_TRUE(text.StartsWith("ab", 3));
  EXPECT_TRUE(text.EndsWith("/"));
  EXPECT_EQ(text.IndexOf("ab"), 3);
  EXPECT_EQ(text.IndexOf("x"), -1);
  EXPECT_EQ(text.LastIndexOf(u'a'), 5);
  EXPECT_EQ(text.Substring(3, 2), "ab");
  // Substring takes a start and a length, SubstringJ a start and an end that is left out: 3 to 4
  // is one unit.
  EXPECT_EQ(text.SubstringJ(3, 4), "a");
  EXPECT_EQ(text.Replace("a", "").ToUpperCase() + std::string("!"), "@\U0001F600B/!");
  EXPECT_EQ(SecureString().Length(), 0);
  EXPECT_TRUE(SecureString("a").Equals("a"));
}

TEST(SecureString, SearchesWithinItsLimits) {
  const SecureString text = "abcabc";
  EXPECT_EQ(text.IndexOf("bc", 2), 4);
  // The count limits the search to units 2 to 4, "cab"; the "bc" at 4 would need unit 5 too.
  EXPECT_EQ(text.IndexOf("bc", 2, 3), -1);
  // A forward search may start right at the length, 6, and finds nothing; a backward one starts at
  // a unit that exists, so there 6 is already refused.
  EXPECT_EQ(text.IndexOf('a', 6), -1);
  EXPECT_THROW(text.IndexOf('a', 7), ArgumentException);
  EXPECT_EQ(text.LastIndexOf("bc", 4), 1);
  // Searches backward over two units, 5 and 4, which are 'c' and 'b'.
  EXPECT_EQ(text.LastIndexOf('a', 5, 2), -1);
  EXPECT_EQ(text.LastIndexOfAny(u"ab", 3), 3);
  EXPECT_THROW(text.LastIndexOf('a', 6), ArgumentException);
  EXPECT_TRUE(text.RegionMatches(true, 1, "xBC", 1, 2));
  EXPECT_FALSE(text.RegionMatches(false, 1, "xBC", 1, 2));
  EXPECT_THROW(text.RegionMatches(false, 5, "cd", 0, 2), ArgumentException);

  std::u16string units = u"....";
  text.GetChars(1, 3, units, 1);
  EXPECT_EQ(units, u".bc.");
}

TEST(SecureString, MakesNewTexts) {
  const SecureString text = "abc";
  // Edge cases among these: a leading byte order mark is dropped, padding to a width below the
  // present length changes nothing, and Trim also removes the ideographic space U+3000.
  const std::pair<SecureString, const char*> cases[] = {
      {SecureString::ValueOf(Bytes{0xEF, 0xBB, 0xBF, 'a'}), "a"},
      {SecureString(Bytes{'x', 0x82, 0xA0}, 1, 2, "Shift_JIS"), "あ"},
      {SecureString::ValueOf(true) + SecureString::ValueOf(-1) + SecureString::ValueOf(u'x'), "True-1x"},
      {text.Insert(1, "--"), "a--bc"},
      {text.Remove(1, 1), "ac"},
      {text.Replace('a', u'あ'), "あbc"},
      {text.PadLeft(4, '0').PadRight(5).PadLeft(2), "0abc "},
      {SecureString("\u3000 a b\n").Trim(), "a b"},
      {text.Trim(u"cab"), ""},
  };
  for (const auto& [made, expected] : cases) EXPECT_EQ(made.Get(), expected);
  EXPECT_EQ(SecureString::ValueOf(std::optional<std::string>()), std::nullopt);
  EXPECT_EQ(SecureString("あ").GetBytes("Shift_JIS"), (Bytes{0x82, 0xA0}));

  const SecureString list = "a,,b,c";
  EXPECT_EQ(SecureString::ToArray(list.Split(u",")), (Array<std::string>{"a", "", "b", "c"}));
  // Empty parts are dropped before they count towards the limit, so the second and last part is
  // the whole rest "b,c", without the comma in front of it.
  EXPECT_EQ(SecureString::ToArray(list.Split(u",", 2, true)), (Array<std::string>{"a", "b,c"}));
}

TEST(Masked, ComputesLikeThePlainNumber) {
  SecureInt number = 10;
  // The subtraction is done in float and then cut: 9.5 becomes 9. Cutting 0.5 to 0 first would
  // leave 10.
  number -= 0.5f;
  EXPECT_EQ(number.Get(), 9);
  number *= 2;
  EXPECT_EQ(JMath::Max(number, 0), 18);
  EXPECT_EQ(JMath::Clamp(SecureLong(1000), 0, 99), 99);
}
