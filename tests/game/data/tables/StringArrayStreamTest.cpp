/*
 * Checks how one line of a table is split into typed fields, each read taking the next ones from
 * the left. Tabs separate the columns unless another separator is given.
 */
#include <gtest/gtest.h>

#include "game/data/tables/StringArrayStream.h"

namespace {

using Texts = Array<std::string>;

TEST(StringArrayStream, FieldsStayAsTheyStand) {
  StringArrayStream columns("5\t\t a \t200\t -7 \t5000000000");
  EXPECT_EQ(columns.GetInt(), 5);
  EXPECT_EQ(columns.GetString(), "");
  EXPECT_EQ(columns.GetString(), " a ");
  // A byte wraps around, so 200 becomes 200 - 256 = -56. Numbers may have blanks around them,
  // while texts keep theirs.
  EXPECT_EQ(columns.GetByte(), -56);
  EXPECT_EQ(columns.GetShort(), -7);
  EXPECT_EQ(columns.GetLong(), 5'000'000'000);
  EXPECT_THROW(columns.GetString(), FormatException);
}

TEST(StringArrayStream, ArraysNestAndAnAbsentOneTakesOneField) {
  StringArrayStream columns("-1 0 2 2 1 2 0 9", " ");
  EXPECT_TRUE(columns.Get<Array<int>>().empty());
  EXPECT_TRUE(columns.Get<Array<int>>().empty());
  // Reads two arrays, the first of two numbers and the second of none, and leaves the 9 for the
  // next read.
  EXPECT_EQ(columns.Get<Array<Array<int>>>(), (Array<Array<int>>{{1, 2}, {}}));
  EXPECT_EQ(columns.Get<int>(), 9);
}

TEST(StringArrayStream, JoinedTextsTakeOneFieldWhateverTheirCount) {
  // The count 2 drops the third text, the count 0 still uses up its field, and -1 has no text
  // field at all.
  StringArrayStream columns("2\ta & b &c\t0\tunused\t-1\ta<br><br>b");
  EXPECT_EQ(columns.GetJoinedStrings(), (Texts{"a", "b"}));
  EXPECT_TRUE(columns.GetJoinedStrings().empty());
  EXPECT_TRUE(columns.GetJoinedStrings().empty());
  EXPECT_EQ(columns.GetLines(), (Texts{"a", "", "b"}));
  EXPECT_THROW(StringArrayStream("3\ta&b").GetJoinedStrings(), FormatException);
}

TEST(StringArrayStream, MalformedArraysAreRefused) {
  // 2147483648 is one above the greatest int. The huge count at the end must be refused as a
  // format error, not fail while memory is reserved for it.
  for (const char* line : {"", "x", "1 1 x", "1 1 2147483648", "1 -1", "1 2 5", "2000000000 1"}) {
    EXPECT_THROW(StringArrayStream(line, " ").Get<Array<Array<int>>>(), FormatException) << line;
  }
}

}  // namespace
