/*
 * Loads a text of the day and tests its terms against the game's weekday, day and time zone.
 */
#include "game/data/tables/events/TodayEventData.h"

#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"

void TodayEventData::Load(StringArrayStream& columns) { columns.Read(id_, name_, text_, terms_); }

bool TodayEventData::CheckTerms() const {
  return rows::AllTermsHold(terms_, [](const Array<int>& term) -> std::optional<bool> {
    // Each term is a pair, type and value; an unknown type yields no verdict instead of false.
    switch (term[0]) {
      case TERM_DAY_OF_WEEK:
        return GameWorld::CheckDayOfWeek(term[1]);
      case TERM_DAY:
        return GameWorld::CheckDay(term[1]);
      case TERM_TIME_ZONE:
        return GameWorld::GetGameTimeZone() == term[1];
      default:
        return std::nullopt;
    }
  });
}
