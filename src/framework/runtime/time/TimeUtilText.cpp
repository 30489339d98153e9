/*
 * Turns durations into texts along two paths. GetTimeText and GetTimeDigital share SplitTime,
 * which drops what is below a second; GetTimeTextUnit uses CountRoundedUp, which raises the last
 * unit shown. All the arrays share one index, from 0 for days to 3 for seconds, and the words pass
 * through the Host's Translate.
 */
#include <algorithm>
#include <array>

#include "framework/runtime/Host.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/time/TimeUtil.h"

namespace {

constexpr int UNIT_COUNT = 4, SECONDS = UNIT_COUNT - 1;
constexpr std::array<std::int64_t, UNIT_COUNT> UNIT_SECONDS = {86400, 3600, 60, 1};
constexpr std::array<const char*, UNIT_COUNT> UNIT_TEXTS = {"<0>日", "<0>時間", "<0>分", "<0>秒"};
/// The same behind a larger unit.
constexpr std::array<const char*, UNIT_COUNT> FOLLOWING_TEXTS = {"", "と<0>時間", "と<0>分", "と<0>秒"};

using UnitCounts = std::array<std::int64_t, UNIT_COUNT>;

/// Days, hours, minutes and seconds of a duration in ms.
UnitCounts SplitTime(std::int64_t time) {
  const std::int64_t seconds = std::max<std::int64_t>(time, 0) / 1000;
  return {seconds / 86400, seconds / 3600 % 24, seconds / 60 % 60, seconds % 60};
}

std::string TwoDigits(std::int64_t value) { return StringUtil::Format(value, 2, '0'); }

std::string Clock(const UnitCounts& counts) {
  return TwoDigits(counts[1]) + ":" + TwoDigits(counts[2]) + ":" + TwoDigits(counts[3]);
}

std::string Translated(const char* text, std::int64_t count) {
  return Host::Get().Translate(text, std::to_string(count));
}

/// Counts `unitMax` units from the first that isn't 0. What is left below the last one rounds it up, by which at most
/// the unit above it grows.
UnitCounts CountRoundedUp(std::int64_t seconds, int firstUnit, int unitMax) {
  UnitCounts counts{};
  int counted = 0;
  for (int unit = firstUnit; unit < UNIT_COUNT; ++unit) {
    counts[unit] = seconds / UNIT_SECONDS[unit];
    seconds %= UNIT_SECONDS[unit];
    // Zeros count once a larger unit has been found: 3605 s with two units is 1 hour and 0
    // minutes, and the 5 s left raise that to 1 minute.
    if (counted > 0 || counts[unit] > 0) ++counted;
    if (counted < unitMax) continue;
    if (seconds > 0) ++counts[unit];
    // Rounding up may fill the unit: 3599 s from hours with one unit gives 59 minutes, then 60,
    // which becomes 1 hour. The carry goes one step only, so 86399 s from days with two units
    // gives 24 hours and not 1 day.
    if (unit > firstUnit && counts[unit] * UNIT_SECONDS[unit] >= UNIT_SECONDS[unit - 1]) {
      ++counts[unit - 1];
      counts[unit] = 0;
    }
    break;
  }
  return counts;
}

}  // namespace

std::string TimeUtil::GetTimeText(std::int64_t time, bool digital) {
  const UnitCounts counts = SplitTime(time);
  if (digital) return (counts[0] > 0 ? std::to_string(counts[0]) + "d " : "") + Clock(counts);
  // The search stops at seconds even when they are 0, so an empty duration still gives a text.
  int unit = 0;
  while (unit < SECONDS && counts[unit] == 0) ++unit;
  std::string text = Translated(UNIT_TEXTS[unit], counts[unit]);
  // Only the unit directly below may follow: 1 day, 0 hours and 5 minutes shows the day alone.
  if (unit < SECONDS && counts[unit + 1] > 0) text += Translated(FOLLOWING_TEXTS[unit + 1], counts[unit + 1]);
  return text;
}

std::string TimeUtil::GetTimeDigital(std::int64_t time, bool hour, bool minute) {
  const UnitCounts counts = SplitTime(time);
  if (counts[0] > 0) return std::to_string(counts[0]) + "d " + Clock(counts);
  const std::string seconds = TwoDigits(counts[3]);
  if (counts[1] > 0 || hour) return std::to_string(counts[1]) + ":" + TwoDigits(counts[2]) + ":" + seconds;
  if (counts[2] > 0 || minute) return std::to_string(counts[2]) + ":" + seconds;
  return seconds;
}

std::string TimeUtil::GetTimeTextUnit(std::int64_t time, bool useDay, int unitMax, bool fixed, char32_t fill) {
  // Milliseconds go before the rounding, so 1999 ms counts as 1 s. Without days the hours pass 24:
  // 90000 s is 25 hours.
  const UnitCounts counts = CountRoundedUp(std::max<std::int64_t>(time, 0) / 1000, useDay ? 0 : 1, unitMax);
  std::string text;
  int shown = 0;
  for (int unit = 0; unit < UNIT_COUNT && shown < unitMax; ++unit) {
    const bool following = shown > 0;
    // Behind the first unit shown, `fixed` keeps zeros too. Seconds with nothing before them
    // appear even at 0.
    const bool needed = counts[unit] != 0 || (fixed && following) || (unit == SECONDS && !following);
    if (!needed) continue;
    if (following && !Host::Get().Japanese()) text += ' ';
    const int width = fixed && following ? 2 : 0;
    text += Host::Get().Translate(UNIT_TEXTS[unit], StringUtil::Format(counts[unit], width, fill));
    ++shown;
  }
  return text;
}
