#pragma once

#include <cstdint>

class JCalendar;

/// A date and time of day in the device's zone. Writing a field beyond its range moves the date on.
class Calendar {
 public:
  /// `month` counts from 1.
  Calendar(int year, int month, int day, int hour, int minute, int second, int milisecond) {
    Set(year, month, day, hour, minute, second, milisecond);
  }
  explicit Calendar(const JCalendar& calendar) { Read(calendar); }

  void Set(int year, int month, int day, int hour, int minute, int second, int milisecond);
  /// Milliseconds since 1970 UTC.
  std::int64_t GetTime() const;

  int Year() const { return year_; }
  int Month() const { return month_; }
  int Day() const { return day_; }
  int Hour() const { return hour_; }
  int Minute() const { return minute_; }
  int Second() const { return second_; }
  int Milisecond() const { return milisecond_; }
  /// 0 is Sunday.
  int DeyOfWeek() const { return deyOfWeek_; }

  void SetYear(int value) { Set(value, month_, day_, hour_, minute_, second_, milisecond_); }
  void SetMonth(int value) { Set(year_, value, day_, hour_, minute_, second_, milisecond_); }
  void SetDay(int value) { Set(year_, month_, value, hour_, minute_, second_, milisecond_); }
  void SetHour(int value) { Set(year_, month_, day_, value, minute_, second_, milisecond_); }
  void SetMinute(int value) { Set(year_, month_, day_, hour_, value, second_, milisecond_); }
  void SetSecond(int value) { Set(year_, month_, day_, hour_, minute_, value, milisecond_); }
  void SetMilisecond(int value) { Set(year_, month_, day_, hour_, minute_, second_, value); }
  /// The next such day, today included.
  void SetDeyOfWeek(int value);

 private:
  void Read(const JCalendar& calendar);

  std::int16_t year_;
  std::int8_t month_, day_, hour_, minute_, second_;
  std::int16_t milisecond_;
  std::int8_t deyOfWeek_;
};
