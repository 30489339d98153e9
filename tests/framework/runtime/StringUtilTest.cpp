/*
 * Checks splitting, replacing, padding and joining of text, mainly where separators, placeholders
 * or values are empty. The functions return new text, apart from the form of Join that appends to
 * a string it is given. One switch for replacing is static and is restored after its test.
 */
#include <gtest/gtest.h>

#include "base/Finally.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

using Pieces = Array<std::string>;

TEST(StringUtil, SplitsAndTrims) {
  // Pieces are trimmed but empty ones are kept unless the third argument is true. Empty text gives
  // no piece at all, though a separator at the end gives an empty last one.
  EXPECT_EQ(StringUtil::Split("a, b ,,c", ","), (Pieces{"a", "b", "", "c"}));
  EXPECT_EQ(StringUtil::Split("a, b ,,c", ",", true), (Pieces{"a", "b", "c"}));
  EXPECT_EQ(StringUtil::Split("", ","), Pieces{});
  EXPECT_EQ(StringUtil::Split("a,", ","), (Pieces{"a", ""}));
  EXPECT_EQ(StringUtil::Split("a,b", ""), (Pieces{"a,b"}));
  // The tab is trimmed, but the ideographic space is not.
  EXPECT_EQ(StringUtil::Split("\u3000a\t,b", ","), (Pieces{"\u3000a", "b"}));
  EXPECT_EQ(StringUtil::SplitIntegers("1, -2,,3", ","), (Array<int>{1, -2, 3}));
}

TEST(StringUtil, SplitsAroundEscapes) {
  const auto split = [](std::string_view text) { return StringUtil::Split(text, ",", false, false, true); };
  EXPECT_EQ(split(R"(a\,b,c)"), (Pieces{"a,b", "c"}));
  // The first backslash escapes the second, so the comma after them still separates.
  EXPECT_EQ(split(R"(a\\,b,c)"), (Pieces{"a\\", "b", "c"}));
  EXPECT_EQ(split(R"(a\,b\,c\n)"), (Pieces{"a,b,c\n"}));
  EXPECT_EQ(split(R"(\,)"), (Pieces{","}));
  EXPECT_EQ(StringUtil::Split(R"(a\t,b)", ",", true, false, true), (Pieces{"a", "b"}));
  // An unknown escape disappears together with its letter, and so does a single backslash at the
  // end.
  EXPECT_EQ(StringUtil::Escape(R"(a\qb\あc\)"), "abc");
}

TEST(StringUtil, ReadsLinesAsTheyStand) {
  const std::string_view text = "\uFEFFa\r\n\nb";
  const Bytes content(text.begin(), text.end());
  // Only the line feed ends a line, so the carriage return stays in the text. The mark at the
  // front is skipped.
  EXPECT_EQ(StringUtil::LoadStringArray(content), (Pieces{"a\r", "", "b"}));
  EXPECT_EQ(StringUtil::LoadStringArray(content, true), (Pieces{"a\r", "b"}));

  // Any type with a matching GetData will do; its missing entry is passed on as nullopt, not as an
  // empty list.
  struct Jar {
    std::optional<Bytes> GetData(const std::string& name) const {
      return name == "list" ? std::optional(Bytes{'a', '\n', 'b'}) : std::nullopt;
    }
  };
  EXPECT_EQ(StringUtil::LoadStringArray(Jar(), "list"), (Pieces{"a", "b"}));
  EXPECT_EQ(StringUtil::LoadStringArray(Jar(), "none"), std::nullopt);
}

TEST(StringUtil, ReplacesWithoutSearchingWhatItPutIn) {
  EXPECT_EQ(StringUtil::Replace("aaa", "a", "aa"), "aaaaaa");
  EXPECT_EQ(StringUtil::Replace("aaa", "", "b"), "aaa");
}

TEST(StringUtil, FillsNumberedPlaces) {
  EXPECT_EQ(StringUtil::Replace("<0>と<1>", "x\ty"), "xとy");
  EXPECT_EQ(StringUtil::Replace("<0>と<1>", "x"), "xと<1>");
  // The tab announces a second value, which is empty, so the place is cleared; without the tab it
  // stays as written.
  EXPECT_EQ(StringUtil::Replace("<0>と<1>", "x\t"), "xと");
  EXPECT_EQ(StringUtil::Replace("<0>", ""), "<0>");
  // The number is read as a whole: <10> takes the eleventh value, k, and is not mistaken for <1>.
  EXPECT_EQ(StringUtil::Replace("<10><1>", "a\tb\tc\td\te\tf\tg\th\ti\tj\tk"), "kb");
}

TEST(StringUtil, DoublesNoHonorific) {
  const Finally restore([] { StringUtil::SanSanRemove = false; });
  StringUtil::SanSanRemove = true;
  // The template's honorific is dropped when the inserted value already ends with one, even with a
  // tag in between. Doubling within the template itself stays.
  EXPECT_EQ(StringUtil::Replace("<0>さん", "花子さん"), "花子さん");
  EXPECT_EQ(StringUtil::Replace("<0></co>さん", "花子さん"), "花子さん</co>");
  EXPECT_EQ(StringUtil::Replace("<0>さんさん", "花子"), "花子さんさん");
}

TEST(StringUtil, PadsToAWidthInBytes) {
  EXPECT_EQ(StringUtil::FormatString(12, 5), "   12");
  EXPECT_EQ(StringUtil::FormatString(12, 5, ' ', true), "12   ");
  // The letter takes three bytes in UTF-8, so two spaces fill the width of 5. The wide space also
  // takes three: one would reach only 4, so a second is added and the width is exceeded.
  EXPECT_EQ(StringUtil::FormatString("あ", 5), "  あ");
  EXPECT_EQ(StringUtil::FormatString("1", 5, U'　'), "　　1");
  EXPECT_EQ(StringUtil::Format(-12, 2, '0'), "-12");
}

TEST(StringUtil, JoinsWhatIsThere) {
  EXPECT_EQ(StringUtil::Join(",", "a", Pieces{"b", "c"}, 4), "a,b,c,4");
  // An empty string still counts as a piece, but an empty optional is left out along with its
  // separator.
  EXPECT_EQ(StringUtil::Join(",", "", "a", std::optional<std::string>(), "b"), "a,,b");
  std::string text = "x";
  StringUtil::Join(&text, ",", 1.5f, true);
  EXPECT_EQ(text, "x,1.5,True");
}

// The space and letters that are already wide stay as they are.
TEST(StringUtil, WidensLetters) { EXPECT_EQ(StringUtil::ToWideString("A1 ~あ"), "Ａ１ ～あ"); }

}  // namespace
