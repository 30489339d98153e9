/*
 * Holds a duration split into five signed parts. Each single-part setter hands the other four back
 * unchanged to the five-part Set, so the carry has one place for them all.
 */
#pragma once

#include <cstdint>

/// A duration in days, hours, minutes, seconds and milliseconds. Writing more than fits into a part carries over.
class TimeElements {
 public:
  explicit TimeElements(std::int64_t millis) { Set(millis); }

  void Set(std::int64_t millis);
  void Set(int days, int hour, int minute, int second, int millisecond);
  std::int64_t GetTime() const;

  int Days() const { return days_; }
  int Hour() const { return hour_; }
  int Minute() const { return minute_; }
  int Second() const { return second_; }
  int Milisecond() const { return milisecond_; }

  void SetDays(int value) { Set(value, hour_, minute_, second_, milisecond_); }
  void SetHour(int value) { Set(days_, value, minute_, second_, milisecond_); }
  void SetMinute(int value) { Set(days_, hour_, value, second_, milisecond_); }
  void SetSecond(int value) { Set(days_, hour_, minute_, value, milisecond_); }
  void SetMilisecond(int value) { Set(days_, hour_, minute_, second_, value); }

 private:
  // Sixteen bits hold at most 32767 days, a little under 90 years.
  std::int16_t days_;
  std::int8_t hour_, minute_, second_;
  std::int16_t milisecond_;
};
