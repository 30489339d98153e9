#pragma once

#include <cstdint>

// The service counts in milliseconds since 1970 UTC.
namespace localservice {

constexpr std::int64_t SECOND = 1000, MINUTE = 60 * SECOND, HOUR = 60 * MINUTE, DAY = 24 * HOUR, WEEK = 7 * DAY;
/// The time of what has not happened yet.
constexpr std::int64_t NEVER = 0;

/// Weeks begin on Monday at 04:00 UTC.
constexpr int WeekOf(std::int64_t time) {
  constexpr std::int64_t firstMonday = 4 * DAY + 4 * HOUR;
  return static_cast<int>((time - firstMonday) / WEEK);
}

}  // namespace localservice
