#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/Array.h"

class ItemData;

/// The reinforcement items in stock, one entry for each unit.
Array<ItemData*> GetReinforceItemUnits();
/// Translates one of the two texts and fills it with the hours and minutes of `millis`.
std::string DescribeReinforceTime(std::int64_t millis, std::string_view wholeHours, std::string_view withMinutes);
