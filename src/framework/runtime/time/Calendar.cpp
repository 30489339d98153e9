/*
 * Keeps a date as small separate fields. Each change goes through Set, where a JCalendar rolls
 * values over, and Read takes all fields back, so the weekday follows the date.
 */
#include "framework/runtime/time/Calendar.h"

#include "framework/runtime/time/JCalendar.h"
#include "framework/runtime/time/TimeUtil.h"

void Calendar::Set(int year, int month, int day, int hour, int minute, int second, int milisecond) {
  JCalendar calendar;
  calendar.Set(year, month - 1, day, hour, minute, second);
  // The new calendar starts at the present moment, and the Set above leaves its milliseconds
  // alone.
  calendar.Set(JCalendar::MILLISECOND, milisecond);
  Read(calendar);
}

// From Wednesday the 10th to Monday: (1 - 3 + 7) % 7 = 5, so the 15th.
void Calendar::SetDeyOfWeek(int value) { SetDay(day_ + (value - deyOfWeek_ + 7) % 7); }

std::int64_t Calendar::GetTime() const {
  return TimeUtil::GetCalendarTime(year_, month_, day_, hour_, minute_, second_, milisecond_);
}

void Calendar::Read(const JCalendar& calendar) {
  const auto get = [&](int field) { return static_cast<std::int8_t>(calendar.Get(field)); };
  year_ = static_cast<std::int16_t>(calendar.Get(JCalendar::YEAR));
  month_ = static_cast<std::int8_t>(get(JCalendar::MONTH) + 1);
  day_ = get(JCalendar::DAY_OF_MONTH);
  hour_ = get(JCalendar::HOUR_OF_DAY);
  minute_ = get(JCalendar::MINUTE);
  second_ = get(JCalendar::SECOND);
  milisecond_ = static_cast<std::int16_t>(calendar.Get(JCalendar::MILLISECOND));
  deyOfWeek_ = static_cast<std::int8_t>(get(JCalendar::DAY_OF_WEEK) - 1);
}
