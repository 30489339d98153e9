/*
 * Checks how bytes become UTF-8 text and how that text is then indexed as if it were UTF-16. The
 * first tests decode UTF-8 and Shift_JIS, directly or after guessing the encoding, and cover
 * marks, broken input and ranges. The StringEx tests then count positions in UTF-16 units,
 * although the strings themselves hold UTF-8, so an index there is never a byte offset.
 */
#include <gtest/gtest.h>

#include "base/Array.h"
#include "base/Exceptions.h"
#include "framework/runtime/geometry/Size.h"
#include "framework/runtime/text/JString.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

using namespace std::string_literals;

// The byte order mark is dropped when a whole array is read, but the overload with a range keeps
// it as a character. The range is an offset and a count: 2 and 3 reach 5, past the four bytes. An
// incomplete character becomes U+FFFD instead of an error.
TEST(JString, SkipsAMarkOnlyInFrontOfAWholeText) {
  const Bytes marked{0xEF, 0xBB, 0xBF, 'A'};
  EXPECT_EQ(JString::New(marked), "A");
  EXPECT_EQ(JString::New(marked, "utf-8"), "A");
  EXPECT_EQ(JString::New(marked, 0, 4), "\uFEFFA");
  EXPECT_EQ(JString::New(Bytes{0xEF, 0xBB, 0xBF}), "");
  EXPECT_EQ(JString::New(Bytes{0xC3}), "\uFFFD");
  EXPECT_THROW(JString::New(marked, 2, 3), IndexOutOfRangeException);
  EXPECT_THROW(JString::New(marked, "EUC-JP"), ArgumentException);
}

TEST(JString, ReadsShiftJis) {
  // Two-byte pairs without a character, such as 0x81 0xAD, give a NUL, and reading goes on after
  // them. The s suffix keeps that NUL in the expected text, where a plain literal would end at it.
  const std::pair<Bytes, std::string> cases[] = {
      {{'A'}, "A"},          {{0xB1}, "ｱ"},
      {{0x82, 0xA0}, "あ"},  {{0x88, 0x9F}, "亜"},
      {{0x81, 0x5F}, "＼"},  {{0x87, 0x40}, "①"},
      {{0xED, 0x40}, "纊"},  {{0xFB, 0xFC, 'A'}, "髙A"},
      {{0xFC, 0x4B}, "黑"},  {{0x00}, "\0"s},
      {{0xF0, 0x40}, "\0"s}, {{0x81, 0xAD, 'B'}, "\0B"s},
      {{0x5C, 0x7E}, "\\~"}, {{}, ""},
  };
  for (const auto& [bytes, text] : cases) EXPECT_EQ(JString::New(bytes, "shift_jis"), text) << text;
  // A lead byte at the end of the range throws because its second byte lies outside; the next call
  // stops before the lead byte and succeeds.
  EXPECT_THROW(JString::GetSJIS(Bytes{'A', 0x82}, 0, 2), IndexOutOfRangeException);
  EXPECT_EQ(JString::GetSJIS(Bytes{'A', 'B', 0x82}, 1, 1), "B");
  // The emoji has no Shift_JIS form and becomes one question mark, not one for each of its units.
  EXPECT_EQ(StringEx::GetBytes("Aｱ亜😀", "Shift_JIS"), (Bytes{'A', 0xB1, 0x88, 0x9F, '?'}));
}

TEST(StringUtil, FindsTheEncodingOfAnyBytes) {
  // Bytes that fit neither encoding, such as 'A' with a lone 0x82, fall back to UTF-8. A U+FFFD
  // that is really in the text must not be mistaken for a failed decoding.
  const std::tuple<Bytes, std::string, std::string> cases[] = {
      {{}, "UTF-8", ""},
      {{0x82, 0xA0}, "Shift_JIS", "あ"},
      {{0xE3, 0x81, 0x82}, "UTF-8", "あ"},
      {{0xEF, 0xBB, 0xBF, 'A'}, "UTF-8", "A"},
      {{0xEF, 0xBF, 0xBD, 0xE3, 0x81, 0x82}, "UTF-8", "\uFFFDあ"},
      {{'A', 0x82}, "UTF-8", "A\uFFFD"},
  };
  for (const auto& [bytes, code, text] : cases) {
    EXPECT_EQ(StringUtil::GetCode(bytes), code) << text;
    EXPECT_EQ(StringUtil::GetString(bytes), text);
  }
}

TEST(StringEx, CountsUtf16Units) {
  // The units are a at 0, あ at 1, the emoji at 2 and 3, and b at 4, which makes five.
  const std::string text = "aあ😀b";
  EXPECT_EQ(StringEx::Length(text), 5);
  EXPECT_EQ(StringEx::CharAt(text, 1), u'あ');
  EXPECT_EQ(StringEx::IndexOf(text, u'b'), 4);
  EXPECT_EQ(StringEx::IndexOf(text, u'a', 1), -1);
  EXPECT_EQ(StringEx::LastIndexOf(text, u'a'), 0);
  EXPECT_EQ(StringEx::LastIndexOf(text, u'b', 3), -1);
  EXPECT_EQ(StringEx::SubstringJ(text, 1, 4), "あ😀");
  EXPECT_TRUE(StringEx::StartsWith(text, "あ😀", 1));
  EXPECT_FALSE(StringEx::StartsWith(text, "bc", 4));
  // An empty prefix matches even at an offset past the end.
  EXPECT_TRUE(StringEx::StartsWith(text, "", 9));
  for (const auto& [begin, end] : {std::pair{-1, 1}, {2, 1}, {0, 6}}) {
    EXPECT_THROW(StringEx::SubstringJ(text, begin, end), IndexOutOfRangeException);
  }
  EXPECT_THROW(StringEx::CharAt(text, 5), IndexOutOfRangeException);
  EXPECT_THROW(StringEx::IndexOf(text, u'a', 6), IndexOutOfRangeException);
  EXPECT_THROW(StringEx::LastIndexOf(text, u'a', 5), IndexOutOfRangeException);
}

TEST(StringEx, NeverCutsACharacter) {
  const std::string text = "a😀b";
  // Cut 2 falls between the two halves of the emoji. Whichever side receives it, the parts must
  // still join to the original, with nothing lost or doubled.
  for (int cut = 0; cut <= 4; ++cut) {
    const std::string front = StringEx::SubstringJ(text, 0, cut), back = StringEx::SubstringJ(text, cut);
    EXPECT_EQ(front + back, text) << cut;
  }
}

TEST(StringEx, IgnoresCaseInEveryScript) {
  EXPECT_TRUE(StringEx::EqualsIgnoreCase("Straße Ж Ａ", "sTRAßE ж ａ"));
  EXPECT_FALSE(StringEx::EqualsIgnoreCase("a", "ab"));
  EXPECT_EQ(StringEx::ToUpperCase("éａ1"), "ÉＡ1");
}

TEST(JString, TellsAnyValue) {
  EXPECT_EQ(JString::ValueOf(true), "True");
  EXPECT_EQ(JString::ValueOf(u'あ'), "あ");
  EXPECT_EQ(JString::ValueOf(-5LL), "-5");
  EXPECT_EQ(JString::ValueOf("text"), "text");
  // The numbers are an offset and a count, so two characters are taken from index 1.
  EXPECT_EQ(JString::ValueOf(u"abc", 1, 2), "bc");
  EXPECT_EQ(JString::ValueOf(std::optional(Size(3, 4))), "( Width:3 Height:4 )");
  EXPECT_EQ(JString::ValueOf(std::optional<int>()), "null");
}

}  // namespace
