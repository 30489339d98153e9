/*
 * Breaks a span of milliseconds into days and smaller units and adds them up again.
 */
#include "framework/runtime/time/TimeElements.h"

namespace {
constexpr std::int64_t SECOND = 1000, MINUTE = 60 * SECOND, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
}

void TimeElements::Set(std::int64_t millis) {
  days_ = static_cast<std::int16_t>(millis / DAY);
  // 90,061,001 ms are 25 whole hours, so 1 beyond the day; the other units are also 1.
  hour_ = static_cast<std::int8_t>(millis / HOUR % 24);
  minute_ = static_cast<std::int8_t>(millis / MINUTE % 60);
  second_ = static_cast<std::int8_t>(millis / SECOND % 60);
  milisecond_ = static_cast<std::int16_t>(millis % SECOND);
}

void TimeElements::Set(int days, int hour, int minute, int second, int milisecond) {
  // Summing first carries excess upward: 90 minutes become 1 hour 30.
  Set(days * DAY + hour * HOUR + minute * MINUTE + second * SECOND + milisecond);
}

std::int64_t TimeElements::GetTime() const {
  return days_ * DAY + hour_ * HOUR + minute_ * MINUTE + second_ * SECOND + milisecond_;
}
