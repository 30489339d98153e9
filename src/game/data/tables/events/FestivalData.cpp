/*
 * Tells whether a festival is on and how much of its hour is left. Everything is worked out from
 * the game clock at each call, and the texts build on the remaining seconds, which build on the
 * deadline.
 */
#include "game/data/tables/events/FestivalData.h"

#include <algorithm>

#include "framework/language/Language.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"

namespace {

constexpr int FESTIVAL_SECONDS = 3600;

}  // namespace

void FestivalData::Load(StringArrayStream& columns) { columns.Read(id_, day_, hour_, platformId_, rareRate_); }

bool FestivalData::IsWanted() const { return GameWorld::GetDay() == day_ && GameWorld::GetHour() == hour_; }

std::int64_t FestivalData::GetDeadLineTimeSec() const {
  JCalendar start = GameWorld::GetCalendar(GameWorld::GetTime());
  start.Set(JCalendar::HOUR_OF_DAY, hour_);
  start.Set(JCalendar::MINUTE, 0);
  start.Set(JCalendar::SECOND, 0);
  // The clock counts in milliseconds, and the division drops those left over. Hour 14 gives
  // 15:00:00 today.
  return start.GetTimeInMillis() / 1000 + FESTIVAL_SECONDS;
}

std::int64_t FestivalData::GetRemainingTimeSec() const {
  return std::max<std::int64_t>(GetDeadLineTimeSec() - GameWorld::GetTime() / 1000, 0);
}

std::string FestivalData::GetStrTimeToDeadLineStr() const {
  const std::int64_t seconds = GetRemainingTimeSec();
  if (seconds < 60) return Language::LT("あと<0>秒", seconds);
  // The tab parts the two arguments: 125 seconds give 2 and 05.
  return Language::LT("あと<0>分<1>秒", std::to_string(seconds / 60) + "\t" + StringUtil::Format(seconds % 60, 2, '0'));
}
