/*
 * Checks that text survives the way between UTF-8, UTF-16 and UTF-32, and that malformed input
 * becomes U+FFFD.
 */
#include <gtest/gtest.h>

#include "base/Text.h"

TEST(Text, ConvertsBothWaysAndReplacesWhatIsMalformed) {
  const std::string text = "aé漢😀";
  // One unit for each of the first three characters, two for the last.
  EXPECT_EQ(ToUtf16(text).size(), 5u);
  EXPECT_EQ(ToUtf8(ToUtf16(text)), text);
  EXPECT_EQ(ToUtf8(ToUtf32(text)), text);

  EXPECT_EQ(ToUtf8(std::u16string{u'a', char16_t(0xD83D)}), "a\uFFFD");
  for (const std::string malformed : {"\x80", "\xC0\xAF", "\xE3\x81", "\xED\xA0\x80", "\xF5\x80\x80\x80"}) {
    EXPECT_FALSE(IsUtf8(malformed));
    EXPECT_EQ(ToUtf32(malformed).front(), U'\uFFFD');
  }
}
