#pragma once

#include <atomic>
#include <cstdint>
#include <string>

#include "framework/runtime/time/Calendar.h"
#include "framework/runtime/time/JTimeZone.h"
#include "framework/runtime/time/TimeElements.h"

/// The game's time of day, and durations (in ms, below 0 counts as 0) as the texts that screens show.
class TimeUtil {
 public:
  /// Milliseconds since 1970 UTC by ClockTime, moved by TimeOffset.
  static std::int64_t GetTimeMillis();
  static std::atomic<std::int64_t> TimeOffset;
  /// Since the first call.
  static float GetTimeMillisF();

  /// "1日と2時間", "3分と4秒"; `digital`: "1d 02:03:04".
  static std::string GetTimeText(std::int64_t time, bool digital = false);
  /// "1:02:03", "2:03" or "03"; `hour` and `minute` show these parts even when they are 0.
  static std::string GetTimeDigital(std::int64_t time, bool hour, bool minute);
  /// At most `unitMax` units, the last one rounded up. `fixed` shows every unit below the first, filled to two places.
  static std::string GetTimeTextUnit(std::int64_t time, bool useDay, int unitMax, bool fixed, char32_t fill);
  static TimeElements GetTimeElements(std::int64_t time) { return TimeElements(time < 0 ? 0 : time); }

  /// The zone of the operations below: the device's until another is set.
  static JTimeZone TimeZone();
  static void SetTimeZone(JTimeZone zone);
  static Calendar GetCalendar() { return GetCalendar(GetTimeMillis()); }
  static Calendar GetCalendar(std::int64_t time);
  /// Milliseconds since 1970 UTC; `month` counts from 1.
  static std::int64_t GetCalendarTime(int year, int month, int day, int hour, int minute, int second, int millisecond);
};
