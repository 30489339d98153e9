#pragma once

#include <cstdint>
#include <string>

#include "game/data/GameCalendar.h"

/// Year, month, day, hour and minute of a time, as the values for a text's five placeholders.
inline std::string GetDateValues(std::int64_t time) {
  return GameCalendar::GetCalendar(time).GetString("[YYYY]\t[M]\t[D]\t[H]\t[mm]");
}
