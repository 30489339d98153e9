/*
 * Checks the number formatting of AppData: digit grouping, padding, currency, picking digits and
 * head counts. The first two tests call static functions directly, while head counts need a
 * running game, because their units depend on its language.
 */
#include <limits>

#include "game/screens/AppData.h"
#include "robot/GameTest.h"

// A group of 0 leaves the digits whole, and -1 parts them one by one. The smallest int64 has no
// positive counterpart, so the sign can't simply be removed by negating the value.
TEST(NumberTexts, GroupsDigitsFromTheRight) {
  const struct {
    std::int64_t value;
    int group;
    const char* text;
  } cases[] = {{0, 3, "0"},
               {999, 3, "999"},
               {1000, 3, "1,000"},
               {-123, 3, "-123"},
               {-1234567, 3, "-1,234,567"},
               {1234, 0, "1234"},
               {123, -1, "1,2,3"},
               {std::numeric_limits<std::int64_t>::min(), 3, "-9,223,372,036,854,775,808"}};
  for (const auto& [value, group, text] : cases) EXPECT_EQ(AppData::CommaSeparate(value, group), text);
}

TEST(NumberTexts, PadsWithoutCuttingAndPicksDigits) {
  EXPECT_EQ(AppData::FillZeroNumString(7, 3), "007");
  EXPECT_EQ(AppData::FillZeroNumString(1234, 3), "1234");
  EXPECT_EQ(AppData::GetRightAlingNumString(-7, 4), "   -7") << "the minus doesn't count";
  EXPECT_EQ(AppData::YEN("\\", 1234, true), "\\1,234");
  EXPECT_EQ(AppData::YEN("G", 1234, false), "1234G");
  // The sign isn't counted as a digit, yet a digit picked from a negative number comes back
  // negative.
  EXPECT_EQ(AppData::GetFig(-12345), 5);
  EXPECT_EQ(AppData::GetFigNumber(-1234, 2), -3);
}

// A zero part is written between others but dropped at the end: 100,000,005 keeps its 0万, while
// 100,050,000 ends after 5万.
TEST_F(GameTest, HeadCountsHaveUnitsOnlyInJapanese) {
  static constexpr struct {
    std::int64_t value;
    const char *japanese, *english;
  } cases[] = {{9'999, "9,999人", "9,999"},
               {10'000, "1万人", "10,000"},
               {123'456, "12万3,456人", "123,456"},
               {100'000'000, "1億人", "100,000,000"},
               {100'050'000, "1億5万人", "100,050,000"},
               {100'000'005, "1億0万5人", "100,000,005"}};
  for (const bool isJapanese : {true, false}) {
    setup_.language = isJapanese ? "ja" : "en";
    Play([isJapanese](Robot& robot) {
      robot.WaitUntil([] { return AppData::Exists() && AppData::GetInstance()->resSound_; });
      for (const auto& [value, japanese, english] : cases) {
        EXPECT_EQ(AppData::GetPeopleNumberString(value), isJapanese ? japanese : english);
      }
    });
  }
}
