/*
 * Loads a management event and tells whether its single term fits the game's present month,
 * weekday or time of day.
 */
#include "game/data/tables/events/ManagementEventData.h"

#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"

void ManagementEventData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, image_, term_, successRate_, proceedsEffectRates_, bonusEventId_, passHelperRank_);
}

bool ManagementEventData::TermIsOk() const {
  if (term_ == TERM_NONE) return true;
  if (term_ <= TERM_DECEMBER) return GameWorld::GetMonth() == term_;
  // Both sides count from Sunday as 0: TERM_TUESDAY gives 15 - 13 = 2.
  if (term_ <= TERM_SATURDAY) return GameWorld::GetDayOfWeek() - JCalendar::SUNDAY == term_ - TERM_SUNDAY;
  return GameWorld::GetGameTimeZone() == term_ - TERM_MORNING;
}
