/*
 * Reads the current time as ClockTime plus a shared offset, and converts between milliseconds and
 * calendar fields in one zone for the whole process. Both conversions take the zone from
 * TimeZone(), which asks the device at first use and keeps the answer until SetTimeZone replaces
 * it.
 */
#include "framework/runtime/time/TimeUtil.h"

#include <algorithm>
#include <mutex>
#include <optional>

#include "engine/system/Clock.h"
#include "framework/runtime/time/ClockTime.h"
#include "framework/runtime/time/JCalendar.h"

std::atomic<std::int64_t> TimeUtil::TimeOffset = 0;

namespace {

std::mutex zoneMutex;
std::optional<JTimeZone> zone;

}  // namespace

std::int64_t TimeUtil::GetTimeMillis() { return ClockTime::GetTime() + TimeOffset; }

float TimeUtil::GetTimeMillisF() {
  // The difference is taken in whole nanoseconds and divided as a double, so only the final cast
  // loses digits.
  static const std::int64_t start = engine::Clock::SteadyNanos();
  return static_cast<float>(static_cast<double>(engine::Clock::SteadyNanos() - start) / 1e6);
}

JTimeZone TimeUtil::TimeZone() {
  {
    const std::lock_guard lock(zoneMutex);
    if (zone) return *zone;
  }
  JTimeZone deviceZone = JTimeZone::GetDefault();  // waits for the UI thread: not under the lock
  const std::lock_guard lock(zoneMutex);
  // Another thread may have set a zone during the wait; that one stays and the device's is
  // dropped.
  if (!zone) zone = std::move(deviceZone);
  return *zone;
}

void TimeUtil::SetTimeZone(JTimeZone newZone) {
  const std::lock_guard lock(zoneMutex);
  zone = std::move(newZone);
}

Calendar TimeUtil::GetCalendar(std::int64_t time) {
  JCalendar calendar(TimeZone());
  calendar.SetTimeInMillis(std::max<std::int64_t>(time, 0));
  return Calendar(calendar);
}

std::int64_t TimeUtil::GetCalendarTime(int year, int month, int day, int hour, int minute, int second,
                                       int millisecond) {
  JCalendar calendar(TimeZone());
  // JCalendar counts months from 0, so January goes in as 0.
  calendar.Set(year, month - 1, day, hour, minute, second);
  calendar.Set(JCalendar::MILLISECOND, millisecond);
  return calendar.GetTimeInMillis();
}
