#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "framework/runtime/time/JCalendar.h"
#include "framework/runtime/time/JTimeZone.h"

/// Dates by the company's clock in the device's zone, and the conditions of master rows that depend on them.
class GameCalendar {
 public:
  /// The hour at which a day of the game begins.
  static constexpr int DAY_START_HOUR = 4;
  // Bands of the day, from 4, 12 and 19 o'clock
  static constexpr int TIME_ZONE_MORNING = 0, TIME_ZONE_EVENING = 1, TIME_ZONE_NIGHT = 2;
  /// The words for the date terms of master rows; the empty one holds at any time.
  static constexpr std::array<const char*, 15> DATE_TERM_STRS{
      "月火水", "木金", "月〜金", "土日", "朝", "夕", "夜", "", "日曜", "月曜", "火曜", "水曜", "木曜", "金曜", "土曜"};

  /// Milliseconds since 1970; -1 without a company.
  static std::int64_t GetTime();
  static int GetYear();
  /// From 1.
  static int GetMonth();
  static int GetDay();
  static int GetHour();
  /// Outside, from sunset to sunrise.
  static constexpr bool IsDark(int hour) { return hour < 6 || hour > 18; }
  static int GetMinute();
  static int GetSecond();
  /// JCalendar::SUNDAY to SATURDAY.
  static int GetDayOfWeek();
  static int GetGameTimeZone();
  static int GetGameTimeZone(const JCalendar& cal);

  // Translated
  static std::string GetDayOfWeekStr();
  static std::string GetDayOfWeekStr(const JCalendar& cal);
  /// This morning begins at 6.
  static std::string GetGameTimeZoneStr(const JCalendar& cal);

  // Conditions
  static bool CheckDateTerms(int terms);
  static bool CheckDateTerms(int terms, const JCalendar& cal);
  static bool CheckDayOfWeek(int dayOfWeek) { return GetDayOfWeek() == dayOfWeek; }
  static bool CheckDay(int day) { return GetDay() == day; }
  /// `sign`: 0 <, 1 <=, 2 >=, 3 >, 4 ==, 5 !=; false for any other.
  static bool Comp(std::int64_t num1, int sign, std::int64_t num2);

  /// The device's at the start of the program: hours and deadlines go by the same one. The system save notes the first
  /// that was seen.
  static JTimeZone GetTimeZone();
  /// A calendar of its own. Damaged saves hold any number for a time: one that is no date counts as 0.
  static JCalendar GetCalendar(std::int64_t ms);
  /// The next start of a day after `milltime`.
  static JCalendar GetNextDay4Hour(std::int64_t milltime);
  /// The seconds from now until then.
  static std::int64_t GetNextDay4HourSec(std::int64_t milltime);

  /// An approximation that the rules depend on.
  static float Log10(float value);
  /// Wraps at 32 bits; 1 for `y` below 1.
  static double Pow(int x, int y);
};
