/*
 * Does calendar arithmetic in wall time: the instant is shifted by the zone's offset, read or
 * moved there, and shifted back. Get reads one field. Set and Add both end in Move, which counts
 * years and months by the calendar and all other fields in fixed steps. GetString builds its text
 * from Get. The result lands in the JDate, which checks the range.
 */
#include "framework/runtime/time/JCalendar.h"

#include <array>

#include "framework/runtime/text/StringUtil.h"

namespace {

using namespace std::chrono;
using Ticks = JDate::DateTime::duration;

year_month_day DateOf(JDate::DateTime wall) { return floor<days>(wall); }

// floor goes to the midnight before, also ahead of 1970, so the time of day is never negative: one
// hour before 1970 is 23:00 of the day before.
hh_mm_ss<Ticks> TimeOf(JDate::DateTime wall) { return hh_mm_ss(wall - floor<days>(wall)); }

int DayOfYear(JDate::DateTime wall) {
  const auto newYear = sys_days(DateOf(wall).year() / January / 1);
  return static_cast<int>((floor<days>(wall) - newYear).count()) + 1;
}

/// The same time of day `months` later; a day that this month doesn't have becomes its last.
JDate::DateTime AddMonths(JDate::DateTime wall, std::int64_t months) {
  const year_month_day date = DateOf(wall);
  // Months are counted through from year 0. November 2023 is 2023 * 12 + 10 = 24286; 3 more make
  // 24289, which is year 2024, remainder 1, so February.
  const std::int64_t total = int{date.year()} * 12 + unsigned{date.month()} - 1 + months;
  // 12 is January of the year 1 and 120,000 January of the year 10000. The test comes before the
  // casts, which could cut a larger number.
  if (total < 12 || total >= 120'000) throw ArgumentOutOfRangeException("date outside the years 1 to 9999");
  const year_month target = year(static_cast<int>(total / 12)) / month(static_cast<unsigned>(total % 12 + 1));
  year_month_day moved = target / date.day();
  // A month after 31 January would be 31 February, which isn't a date, so the last of February is
  // taken.
  if (!moved.ok()) moved = target / last;
  return sys_days(moved) + (wall - floor<days>(wall));
}

/// What one step of a field is in time; years and months have no fixed length.
Ticks StepOf(int field) {
  switch (field) {
    case JCalendar::DATE:
    case JCalendar::DAY_OF_YEAR:
    // Setting a weekday moves within the week that begins on Sunday: from Wednesday, 4, to Monday,
    // 2, is two days back.
    case JCalendar::DAY_OF_WEEK:
      return days(1);
    case JCalendar::AM_PM:
      return hours(12);
    // Both hour fields step alike. They differ in what Get returns: at 14:00, setting HOUR to 3
    // moves by 3 - 2 = 1 hour to 15:00.
    case JCalendar::HOUR:
    case JCalendar::HOUR_OF_DAY:
      return hours(1);
    case JCalendar::MINUTE:
      return minutes(1);
    case JCalendar::SECOND:
      return seconds(1);
    case JCalendar::MILLISECOND:
      return milliseconds(1);
    default:
      throw NotSupportedException("calendar field " + std::to_string(field));
  }
}

JDate::DateTime AddSteps(JDate::DateTime wall, std::int64_t count, Ticks step) {
  constexpr Ticks ALL_YEARS = days(10'000 * 366);
  // Bounds the count before the multiplication, so that neither the product nor the sum overflows
  // 64 bits. The exact range is left to JDate.
  if (std::abs(count) > ALL_YEARS / step) throw ArgumentOutOfRangeException("date outside the years 1 to 9999");
  return wall + count * step;
}

// Both tables begin with Sunday, since GetString's index is DAY_OF_WEEK less 1.
constexpr std::array<const char*, 7> WEEKDAYS = {"Sun.", "Mon.", "Tue.", "Wed.", "Thu.", "Fri.", "Sat."},
                                     WEEKDAYS_JAPANESE = {"日", "月", "火", "水", "木", "金", "土"};

}  // namespace

JDate::DateTime JCalendar::WallTime() const { return date_->GetDateTime() + milliseconds(timezone_.UtcOffset()); }

int JCalendar::Get(int field) const {
  const JDate::DateTime wall = WallTime();
  const auto time = TimeOf(wall);
  switch (field) {
    case YEAR:
      return int{DateOf(wall).year()};
    case MONTH:
      return static_cast<int>(unsigned{DateOf(wall).month()}) - 1;
    case DATE:
      return static_cast<int>(unsigned{DateOf(wall).day()});
    case DAY_OF_YEAR:
      return DayOfYear(wall);
    case DAY_OF_WEEK:
      return static_cast<int>(weekday(floor<days>(wall)).c_encoding()) + 1;
    case AM_PM:
      return time.hours().count() < 12 ? AM : PM;
    case HOUR:
      // Runs from 0 to 11, so noon and midnight are both 0.
      return static_cast<int>(time.hours().count() % 12);
    case HOUR_OF_DAY:
      return static_cast<int>(time.hours().count());
    case MINUTE:
      return static_cast<int>(time.minutes().count());
    case SECOND:
      return static_cast<int>(time.seconds().count());
    case MILLISECOND:
      return static_cast<int>(floor<milliseconds>(time.subseconds()).count());
    default:
      throw NotSupportedException("calendar field " + std::to_string(field));
  }
}

void JCalendar::Move(int field, std::int64_t difference) {
  JDate::DateTime wall = WallTime();
  if (field == YEAR || field == MONTH) {
    wall = AddMonths(wall, field == YEAR ? difference * 12 : difference);
  } else {
    wall = AddSteps(wall, difference, StepOf(field));
  }
  // What is below a millisecond is dropped with each move, even one by 0. If the new date is out
  // of range, SetTime throws and the old one stays.
  date_->SetTime(floor<milliseconds>(wall) - milliseconds(timezone_.UtcOffset()));
}

void JCalendar::Set(int year, int month, int date) {
  Set(YEAR, year);
  Set(MONTH, month);
  // The day comes last because it needs the right month. Set first, from 10 February 2023 to 31
  // March, it would roll over to 3 March and stay there.
  Set(DATE, date);
}

void JCalendar::Set(int year, int month, int date, int hourOfDay, int minute) {
  Set(year, month, date);
  // Seconds and milliseconds keep their present values.
  Set(HOUR_OF_DAY, hourOfDay);
  Set(MINUTE, minute);
}

void JCalendar::Set(int year, int month, int date, int hourOfDay, int minute, int second) {
  Set(year, month, date, hourOfDay, minute);
  Set(SECOND, second);
}

void JCalendar::Clear() { date_->SetTime(sys_days(January / 1 / 1)); }

std::string JCalendar::GetString(std::string_view format) const {
  // A width of 0 adds no padding: the 5th is "05" for "[DD]" and "5" for "[D]".
  const auto padded = [](int value, int width) { return StringUtil::Format(value, width, '0'); };
  const int year = Get(YEAR), month = Get(MONTH) + 1, day = Get(DATE), hour = Get(HOUR_OF_DAY), minute = Get(MINUTE),
            second = Get(SECOND), weekday = Get(DAY_OF_WEEK) - 1;
  const std::pair<std::string_view, std::string> tokens[] = {
      {"[YYYY]", padded(year, 4)},
      {"[YY]", padded(year % 100, 2)},
      {"[MM]", padded(month, 2)},
      {"[M]", padded(month, 0)},
      {"[DD]", padded(day, 2)},
      {"[D]", padded(day, 0)},
      {"[HH]", padded(hour, 2)},
      {"[H]", padded(hour, 0)},
      {"[hh]", padded(hour % 12, 2)},
      {"[h]", padded(hour % 12, 0)},
      {"[ap]", hour < 12 ? "AM" : "PM"},
      {"[mm]", padded(minute, 2)},
      {"[m]", padded(minute, 0)},
      {"[ss]", padded(second, 2)},
      {"[s]", padded(second, 0)},
      {"[ms]", padded(Get(MILLISECOND), 3)},
      {"[w]", WEEKDAYS[weekday]},
      {"[wj]", WEEKDAYS_JAPANESE[weekday]},
      {"[we]", WEEKDAYS[weekday]},
      {"[tz]", timezone_.GetID()},
      {"[tzs]", timezone_.GetID()},
      {"[tzd]", timezone_.GetID()},
      {"[date]", std::to_string(GetTimeInMillis())},
  };
  std::string text(format);
  // The brackets keep "[M]" from matching inside "[MM]". A token that isn't in the table stays in
  // the text.
  for (const auto& [token, value] : tokens) text = StringUtil::Replace(text, token, value);
  return text;
}
