/*
 * Holds an instant as a count of 100 ns ticks from 1970 and checks the range in both setters.
 */
#include "framework/runtime/time/JDate.h"

#include "base/Exceptions.h"
#include "engine/system/Clock.h"

namespace {

using std::chrono::milliseconds;

// END is the first instant that is too late.
constexpr JDate::DateTime FIRST = std::chrono::sys_days(std::chrono::January / 1 / 1),
                          END = std::chrono::sys_days(std::chrono::January / 1 / 10000);

}  // namespace

JDate::JDate() : date_(DateTime::duration(engine::Clock::NowTicks())) {}

std::int64_t JDate::GetTime() const {
  return std::chrono::duration_cast<milliseconds>(date_.time_since_epoch()).count();
}

void JDate::SetTime(std::int64_t millis) {
  // A call that throws leaves the date at 1970, while the other SetTime leaves it unchanged.
  date_ = UNIX_TIME;
  constexpr auto first = std::chrono::floor<milliseconds>(FIRST).time_since_epoch().count(),
                 end = std::chrono::floor<milliseconds>(END).time_since_epoch().count();
  // Tested in milliseconds, as a large value could overflow when converted to ticks.
  if (millis < first || millis >= end) throw ArgumentOutOfRangeException("date of " + std::to_string(millis) + " ms");
  date_ += milliseconds(millis);
}

void JDate::SetTime(DateTime date) {
  if (date < FIRST || date >= END) throw ArgumentOutOfRangeException("date outside the years 1 to 9999");
  date_ = date;
}
