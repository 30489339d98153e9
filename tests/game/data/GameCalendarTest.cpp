/*
 * Checks the calendar helpers by their edges: the day that changes at four in the morning, times
 * out of range, the date terms, and the comparison and number functions. Dates are built by
 * LocalTime from wall clock values, so the expectations hold in whatever zone the device has.
 * Where a function takes a code, the tests also try codes beyond both ends, which must hold for
 * nothing.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <cmath>
#include <set>

#include "game/data/GameCalendar.h"

namespace {

/// By the device's zone, whichever that is.
JCalendar LocalTime(int month, int day, int hour, int minute = 0, int second = 0) {
  using namespace std::chrono;
  JCalendar calendar;
  const auto wall = sys_days(2024y / month / day) + hours(hour) + minutes(minute) + seconds(second);
  // Subtracting the offset turns a wall clock time into the instant when the device shows it. With
  // an offset of nine hours, 04:00 is 19:00 UTC of the day before.
  calendar.SetTimeInMillis(milliseconds(wall.time_since_epoch()).count() - calendar.GetTimeZone().UtcOffset());
  return calendar;
}

// Four o'clock itself already belongs to the new day: 03:59:59 leads to 04:00 of the same date,
// 04:00 to that of the next. The 250 milliseconds must survive, and 2024 has a 29th of February.
TEST(GameCalendarTest, TheNextDayBeginsAtFour) {
  const std::pair<JCalendar, JCalendar> cases[] = {
      {LocalTime(5, 10, 0), LocalTime(5, 10, 4)},  {LocalTime(5, 10, 3, 59, 59), LocalTime(5, 10, 4)},
      {LocalTime(5, 10, 4), LocalTime(5, 11, 4)},  {LocalTime(1, 31, 23, 30), LocalTime(2, 1, 4)},
      {LocalTime(2, 28, 12), LocalTime(2, 29, 4)},
  };
  for (const auto& [now, next] : cases) {
    EXPECT_EQ(GameCalendar::GetNextDay4Hour(now.GetTimeInMillis() + 250).GetTimeInMillis(),
              next.GetTimeInMillis() + 250)
        << now.GetString("[MM]/[DD] [HH]:[mm]");
  }
}

TEST(GameCalendarTest, CalendarsDoNotShareTheirDate) {
  const JCalendar first = GameCalendar::GetCalendar(1'000'000);
  // Changing this second calendar would shift the first one if both used a common instance.
  GameCalendar::GetCalendar(2'000'000).Add(JCalendar::DAY_OF_MONTH, 1);
  EXPECT_EQ(first.GetTimeInMillis(), 1'000'000);
}

TEST(GameCalendarTest, ATimeWithoutADateCountsAsZero) {
  for (const std::int64_t wild : {INT64_MIN, std::int64_t{-1}, std::int64_t{253'402'300'799'999}, INT64_MAX}) {
    EXPECT_EQ(GameCalendar::GetCalendar(wild).GetTimeInMillis(), 0) << wild;
  }
}

TEST(GameCalendarTest, DateTermsHoldByWeekdayAndBand) {
  // The 5th of May 2024 is a Sunday.
  const std::pair<JCalendar, std::set<int>> cases[] = {
      {LocalTime(5, 5, 3, 59), {3, 6, 7, 8}},      {LocalTime(5, 6, 4), {0, 2, 4, 7, 9}},
      {LocalTime(5, 7, 11, 59), {0, 2, 4, 7, 10}}, {LocalTime(5, 8, 12), {0, 2, 5, 7, 11}},
      {LocalTime(5, 9, 18, 59), {1, 2, 5, 7, 12}}, {LocalTime(5, 10, 19), {1, 2, 6, 7, 13}},
      {LocalTime(5, 11, 0), {3, 6, 7, 14}},
  };
  for (const auto& [now, expected] : cases) {
    std::set<int> holding;
    // Collecting all terms that hold, rather than asking for the expected ones, also catches a
    // term that holds wrongly. At 11:59 term 10 holds, at 12:00 term 11 takes over.
    for (int term = -1; term <= 16; ++term) {
      if (GameCalendar::CheckDateTerms(term, now)) holding.insert(term);
    }
    EXPECT_EQ(holding, expected) << now.GetString("[DD] [HH]:[mm]");
  }
}

TEST(GameCalendarTest, ComparesByTheCodesOfScripts) {
  // For 2, 3 and 4 against 3, by code from -1.
  const std::string expected[] = {"---", "x--", "xx-", "-xx", "--x", "-x-", "x-x", "---"};
  for (int sign = -1; sign <= 6; ++sign) {
    std::string answers;
    // Code 1 answers "xx-": it holds for 2 and 3 but not for 4, so it means at most. The codes -1
    // and 6 hold for no value.
    for (int value : {2, 3, 4}) answers += GameCalendar::Comp(value, sign, 3) ? 'x' : '-';
    EXPECT_EQ(answers, expected[sign + 1]) << sign;
  }
}

TEST(GameCalendarTest, LogarithmAndPower) {
  EXPECT_EQ(GameCalendar::Log10(1), 0);
  for (float value : {0.5f, 10.f, 12345.f, 1e9f}) EXPECT_NEAR(GameCalendar::Log10(value), std::log10(value), 0.001);
  // A negative exponent gives 1, not a half, and 2 to the 31st wraps round to the lowest 32-bit
  // integer.
  EXPECT_EQ(GameCalendar::Pow(2, -1), 1);
  EXPECT_EQ(GameCalendar::Pow(2, 10), 1024);
  EXPECT_EQ(GameCalendar::Pow(2, 31), -2147483648.0);
}

}  // namespace
