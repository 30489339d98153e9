#include "game/data/tables/events/TodayEventData.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/data/tables/games/PlatformData.h"

void TodayEventData::Load(StringArrayStream& columns) { columns.Read(id_, name_, text_, terms_); }

bool TodayEventData::CheckTerms() const {
  // Genres boom by the calendar's weekday, but an evening belongs to the day on which it began.
  const bool isGreeting = std::ranges::any_of(terms_, [](const Array<int>& term) { return term[0] == TERM_TIME_ZONE; });
  const int weekday = isGreeting ? GameWorld::GetGameDayOfWeek() : GameWorld::GetDayOfWeek();
  return rows::AllTermsHold(terms_, [weekday](const Array<int>& term) -> std::optional<bool> {
    switch (term[0]) {
      case TERM_DAY_OF_WEEK:
        return weekday == term[1];
      case TERM_DAY:
        return GameWorld::CheckDay(term[1]);
      case TERM_TIME_ZONE:
        return GameWorld::GetGameTimeZone() == term[1];
      case TERM_PLATFORM:
        return rows::Tables().platformData_[term[1]]->IsFind();
      default:
        return std::nullopt;
    }
  });
}
