/*
 * Lists the reinforcement items unit by unit and words a time in hours and minutes.
 */
#include "game/subforms/ideas/Reinforcing.h"

#include "framework/runtime/text/StringUtil.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/screens/AppData.h"

Array<ItemData*> GetReinforceItemUnits() {
  Array<ItemData*> units;
  for (ItemData* item : DataManager::GetInstance()->itemData_) {
    // An item with 3 in stock adds the same pointer 3 times; one with none adds nothing.
    if (item->Check(ItemData::FLAG_REINFORCE)) std::fill_n(std::back_inserter(units), item->GetNum(), item);
  }
  return units;
}

std::string DescribeReinforceTime(std::int64_t millis, std::string_view wholeHours, std::string_view withMinutes) {
  constexpr std::int64_t MINUTE = 60000, HOUR = 60 * MINUTE;
  // 5400000 ms give 1 hour and 30 minutes. Whole days drop out: 25 hours leave 1.
  const int hours = static_cast<int>(millis / HOUR % 24), minutes = static_cast<int>(millis / MINUTE % 60);
  return AppData::LT(minutes == 0 ? wholeHours : withMinutes, StringUtil::Join("\t", hours, minutes));
}
