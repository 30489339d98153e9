/*
 * Checks calendar arithmetic against instants worked out independently with std::chrono. Most
 * cases build a start and an expected calendar through At, change the start with Set or Add, and
 * compare the two, so At's fixed Tokyo offset has to agree with the calendar's default zone. The
 * calendar works on a JDate that it shares with its caller, and several expectations depend on
 * that sharing. The remaining tests cover the date, time zone and locale types that the calendar
 * is used with.
 */
#include <gtest/gtest.h>

#include "base/Exceptions.h"
#include "framework/runtime/text/JLocale.h"
#include "framework/runtime/time/JCalendar.h"

namespace {

using C = JCalendar;
using namespace std::chrono;

/// A calendar at a wall time in Tokyo.
C At(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millis = 0) {
  // Left in its default zone, which the tests expect to be Asia/Tokyo.
  C calendar;
  // Tokyo is nine hours ahead of UTC all year, so 05:00 on 1 April becomes 20:00 UTC on 31 March.
  // The hour may go negative here, because durations are signed.
  const auto wall = sys_days(std::chrono::year(year) / month / day) + hours(hour - 9) + minutes(minute) +
                    seconds(second) + milliseconds(millis);
  calendar.SetTimeInMillis(wall.time_since_epoch().count());
  return calendar;
}

TEST(JCalendar, ReadsFieldsInItsZone) {
  C calendar = At(2024, 4, 1, 5);
  // 2024 is a leap year, so 1 April is day 31 + 29 + 31 + 1 = 92.
  const std::pair<int, int> fields[] = {{C::YEAR, 2024},      {C::MONTH, C::APRIL}, {C::DATE, 1},
                                        {C::DAY_OF_YEAR, 92}, {C::HOUR_OF_DAY, 5},  {C::DAY_OF_WEEK, C::MONDAY},
                                        {C::AM_PM, C::AM}};
  for (const auto& [field, value] : fields) EXPECT_EQ(calendar.Get(field), value) << field;
  // A new zone keeps the instant and changes only how it is read: 20:00 UTC is 23:00 in Moscow,
  // still 31 March.
  calendar.SetTimeZone(JTimeZone("Europe/Moscow"));
  EXPECT_EQ(calendar.Get(C::DATE), 31);
  EXPECT_THROW(calendar.Get(3), NotSupportedException);
  EXPECT_THROW(calendar.Set(15, 0), NotSupportedException);
  EXPECT_THROW(calendar.Add(15, 0), NotSupportedException);
}

TEST(JCalendar, RollsOverWhatDoesNotFit) {
  struct Case {
    C start;
    int field, value;
    C result;
  };
  // A day too large for its month is cut to the last one, while other values carry over: months
  // count from 0, so 12 is January of the next year, and date 0 is the last day of the month
  // before. Setting a weekday stays within a week that starts on Sunday, so Tuesday the 5th goes
  // back to the 3rd. HOUR keeps the half of the day: 0 in the afternoon is 12:30.
  const Case cases[] = {
      {At(2023, 1, 31), C::MONTH, C::FEBRUARY, At(2023, 2, 28)},
      {At(2024, 1, 31), C::MONTH, C::FEBRUARY, At(2024, 2, 29)},
      {At(2024, 2, 29), C::YEAR, 2025, At(2025, 2, 28)},
      {At(2024, 5, 3), C::MONTH, 12, At(2025, 1, 3)},
      {At(2024, 5, 3), C::MONTH, -1, At(2023, 12, 3)},
      {At(2024, 3, 5), C::DATE, 0, At(2024, 2, 29)},
      {At(2024, 3, 5), C::DAY_OF_WEEK, C::SUNDAY, At(2024, 3, 3)},
      {At(2024, 3, 5, 15, 30), C::HOUR, 0, At(2024, 3, 5, 12, 30)},
      {At(2024, 3, 5, 15, 30), C::AM_PM, C::AM, At(2024, 3, 5, 3, 30)},
      {At(2024, 3, 5), C::MILLISECOND, -1, At(2024, 3, 4, 23, 59, 59, 999)},
  };
  for (const Case& c : cases) {
    C calendar = c.start;
    // Set writes into the date the calendar holds, so each case gets a fresh one and leaves its
    // start untouched.
    calendar.SetTime(New<JDate>(c.start.GetTime()));
    calendar.Set(c.field, c.value);
    EXPECT_EQ(calendar, c.result) << c.field << ": " << calendar.GetString("[YYYY]/[MM]/[DD] [HH]:[mm]");
  }
}

TEST(JCalendar, AddsAsMuchAsAnIntHolds) {
  // Starting at 1 ms makes the sum 2^31, one more than an int holds, so the addition must be done
  // in 64 bits.
  C calendar = At(2024, 1, 1, 0, 0, 0, 1);
  calendar.Add(C::MILLISECOND, 2'147'483'647);
  EXPECT_EQ(calendar.GetTimeInMillis(), At(2024, 1, 1).GetTimeInMillis() + 2'147'483'648);
}

TEST(JCalendar, ChangesTheDateThatItWasGiven) {
  const Ref<JDate> date = New<JDate>(0);
  C calendar;
  calendar.SetTime(date);
  calendar.Set(2024, C::MARCH, 1, 12, 30, 15);
  EXPECT_EQ(date->GetTime(), At(2024, 3, 1, 12, 30, 15).GetTimeInMillis());
  date->SetTime(0);
  EXPECT_EQ(calendar.Get(C::YEAR), 1970);
}

// A failed Set must leave the old date in place, since the calendar is compared with its start
// after eight refused values.
TEST(JCalendar, KeepsItsDateWhenTheNewOneIsOutOfRange) {
  C calendar = At(2024, 3, 1);
  for (const int field : {C::YEAR, C::MONTH, C::DATE, C::HOUR}) {
    EXPECT_THROW(calendar.Set(field, 2'147'483'647), ArgumentOutOfRangeException) << field;
    EXPECT_THROW(calendar.Set(field, -2'147'483'647), ArgumentOutOfRangeException) << field;
  }
  EXPECT_EQ(calendar, At(2024, 3, 1));
  calendar.Clear();
  EXPECT_EQ(calendar.Get(C::YEAR), 1);
}

TEST(JCalendar, WritesTokens) {
  const C morning = At(2007, 1, 5, 4, 3, 2, 1), noon = At(2007, 1, 7, 12, 10);
  EXPECT_EQ(morning.GetString("[YYYY]/[MM]/[DD] [HH]:[mm]:[ss].[ms]"), "2007/01/05 04:03:02.001");
  // An unknown token such as [x] stays in the text as written.
  EXPECT_EQ(morning.GetString("[YY] [w] [x] [tz]"), "07 Fri. [x] Asia/Tokyo");
  EXPECT_EQ(noon.GetString("[M]/[D] [h][ap] [wj]"), "1/7 0PM 日");
}

TEST(JDate, CutsTowardsZero) {
  EXPECT_EQ(JDate(-1).GetTime(), -1);
  using Ticks = JDate::DateTime::duration;
  // A tick is 100 ns here, so 19,999 ticks are 1.9999 ms. Rounding down would turn the negative
  // value into -2 instead of -1.
  EXPECT_EQ(JDate(JDate::DateTime(Ticks(19'999))).GetTime(), 1);
  EXPECT_EQ(JDate(JDate::DateTime(Ticks(-19'999))).GetTime(), -1);
  JDate date(5);
  // Unlike the calendar, a date that refuses a new time does not keep the old one: it reads 0
  // afterwards, not 5.
  EXPECT_THROW(date.SetTime(std::numeric_limits<std::int64_t>::max()), ArgumentOutOfRangeException);
  EXPECT_EQ(date.GetTime(), 0);
}

TEST(JTimeZone, KnowsStandardOffsets) {
  // Offsets leave out daylight saving time, so Paris is 1. The Etc names carry the opposite sign
  // by convention, and an id that names no zone counts as 0.
  const std::pair<const char*, double> hoursOf[] = {
      {"Asia/Tokyo", 9},          {"Asia/Kathmandu", 5.75}, {"Etc/GMT+12", -12}, {"Etc/GMT-14", 14}, {"PST", -8},
      {"Pacific/Chatham", 12.75}, {"Europe/Paris", 1},      {"Nowhere", 0},      {"Europe", 0}};
  for (const auto& [id, offset] : hoursOf) EXPECT_EQ(JTimeZone(id).UtcOffset(), offset * 3'600'000) << id;
  EXPECT_FALSE(JTimeZone::GetTimeZone(""));
  EXPECT_EQ(JTimeZone::GetDefault().GetID(), "Asia/Tokyo");
}

TEST(JLocale, PrintsLanguageAndCountry) {
  EXPECT_EQ(JLocale("ja", "JP"), JLocale::JAPAN);
  EXPECT_EQ(JLocale::JAPAN.ToString(), "ja-JP");
  EXPECT_EQ(JLocale::ENGLISH.ToString(), "en");
  EXPECT_EQ(JLocale::ROOT.ToString(), "");
}

}  // namespace
