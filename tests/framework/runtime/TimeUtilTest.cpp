/*
 * Checks how durations in milliseconds become words and clock texts, and how two time types carry
 * fields that are too large. The fixture is itself the Host that translates the texts, and it is
 * registered just for the life of a test. Its two flags change the language between calls; with
 * their defaults the Japanese templates come back with nothing but their numbers filled in.
 */
#include <gtest/gtest.h>

#include "framework/runtime/Host.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/time/TimeUtil.h"

namespace {

constexpr std::int64_t SECOND = 1000, MINUTE = 60 * SECOND, HOUR = 60 * MINUTE, DAY = 24 * HOUR;

/// Fills in the numbers as the translation does.
class TimeTexts : public testing::Test, public Host {
 protected:
  TimeTexts() { Host::Set(this); }
  ~TimeTexts() override { Host::Set(nullptr); }
  std::string Translate(const std::string& text, const std::string& arguments) override {
    // Only the template for hours has an English form. The other texts pass through with their
    // arguments put in.
    return StringUtil::Replace(inEnglish_ && text == "<0>時間" ? "<0> h" : text, arguments);
  }
  bool Japanese() override { return japanese_; }

  bool japanese_ = true, inEnglish_ = false;
};

TEST_F(TimeTexts, NameTheTwoLargestUnits) {
  // Negative times count as 0. Words cover the largest unit and the one right below it, which is
  // left out when it is 0: a day and a minute is just "1日", as the minute doesn't move up into the
  // place of the empty hours.
  const std::tuple<std::int64_t, const char*, const char*> cases[] = {
      {-5, "0秒", "00:00:00"},
      {59 * SECOND, "59秒", "00:00:59"},
      {90 * SECOND, "1分と30秒", "00:01:30"},
      {HOUR, "1時間", "01:00:00"},
      {DAY + HOUR + MINUTE + SECOND, "1日と1時間", "1d 01:01:01"},
      {DAY + MINUTE, "1日", "1d 00:01:00"},
  };
  for (const auto& [time, text, digital] : cases) {
    EXPECT_EQ(TimeUtil::GetTimeText(time), text);
    EXPECT_EQ(TimeUtil::GetTimeText(time, true), digital);
  }
}

TEST_F(TimeTexts, ShowClocksWithoutEmptyParts) {
  // The first flag keeps the hours and the second the minutes even when they are 0. The leading
  // part has no padding, those after it have two digits.
  EXPECT_EQ(TimeUtil::GetTimeDigital(59 * SECOND, false, false), "59");
  EXPECT_EQ(TimeUtil::GetTimeDigital(59 * SECOND, false, true), "0:59");
  EXPECT_EQ(TimeUtil::GetTimeDigital(59 * SECOND, true, false), "0:00:59");
  EXPECT_EQ(TimeUtil::GetTimeDigital(HOUR + 2 * MINUTE + 3 * SECOND, false, false), "1:02:03");
  EXPECT_EQ(TimeUtil::GetTimeDigital(DAY + SECOND, false, false), "1d 00:00:01");
}

TEST_F(TimeTexts, RoundUpTheSmallestUnit) {
  struct Case {
    std::int64_t time;
    bool useDay;
    int units;
    bool fixed;
    const char* text;
  };
  // What is left below the last unit shown rounds up and carries: 1:59:30 in two units becomes
  // 1:60 and so 2 hours, and 26 hours in days alone are 2 days. The largest unit is chosen before
  // the rounding, so 23:59:30 becomes 24 hours and not a day. With `fixed`, later units stay when
  // they are 0 and are padded.
  const Case cases[] = {
      {HOUR + 59 * MINUTE + 30 * SECOND, false, 2, false, "2時間"},
      {HOUR + 30 * SECOND, false, 2, false, "1時間1分"},
      {23 * HOUR + 59 * MINUTE + 30 * SECOND, true, 2, false, "24時間"},
      {59 * MINUTE + 30 * SECOND, false, 1, false, "1時間"},
      {0, false, 2, false, "0秒"},
      {5 * SECOND, false, 2, true, "5秒"},
      {HOUR + 5 * MINUTE, false, 3, true, "1時間05分00秒"},
      {26 * HOUR, false, 2, false, "26時間"},
      {26 * HOUR, true, 2, false, "1日2時間"},
      {26 * HOUR, true, 1, false, "2日"},
  };
  for (const Case& c : cases) EXPECT_EQ(TimeUtil::GetTimeTextUnit(c.time, c.useDay, c.units, c.fixed, '0'), c.text);
  // Outside Japanese a space separates the units.
  japanese_ = false;
  EXPECT_EQ(TimeUtil::GetTimeTextUnit(HOUR + MINUTE, false, 2, false, '0'), "1時間 1分");
}

TEST_F(TimeTexts, FollowAChangeOfLanguage) {
  EXPECT_EQ(TimeUtil::GetTimeTextUnit(2 * HOUR, false, 1, false, '0'), "2時間");
  // The same call must now give the new text, so an earlier result may not be reused across
  // languages.
  inEnglish_ = true;
  EXPECT_EQ(TimeUtil::GetTimeTextUnit(2 * HOUR, false, 1, false, '0'), "2 h");
}

TEST(TimeElements, CarriesOver) {
  TimeElements time(DAY + HOUR + MINUTE + SECOND + 1);
  EXPECT_EQ(time.GetTime(), DAY + HOUR + MINUTE + SECOND + 1);
  // 25 hours are a day and an hour: the day is added to the one already there, and the minutes
  // stay.
  time.SetHour(25);
  EXPECT_EQ(time.Days(), 2);
  EXPECT_EQ(time.Hour(), 1);
  EXPECT_EQ(time.Minute(), 1);
}

TEST(Calendar, NormalisesItsFields) {
  // February 2024 has 29 days, so the 30th becomes March 1, a Friday. Months count from 1.
  Calendar date(2024, 2, 30, 1, 2, 3, 4);
  EXPECT_EQ(date.Month(), 3);
  EXPECT_EQ(date.Day(), 1);
  EXPECT_EQ(date.DeyOfWeek(), 5);
  const Calendar back = TimeUtil::GetCalendar(date.GetTime());
  EXPECT_EQ(back.Day(), 1);
  EXPECT_EQ(back.Milisecond(), 4);
  // Moves forward from Friday the 1st to Monday the 4th, not back to the Monday before.
  date.SetDeyOfWeek(1);
  EXPECT_EQ(date.Day(), 4);
}

}  // namespace
