#pragma once

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/AwardData.h"
#include "game/screens/AppData.h"

/// The places in each of an award's two groups: the category prizes and the main prizes.
inline constexpr int AWARD_PLACES = 3;
/// The result of the registration screen when the company has registered.
inline constexpr int AWARD_REGISTERED = 1;

/// The award for which the company is registered.
inline AwardData& CurrentAward() {
  return *DataManager::GetInstance()
              ->awardData_[AppData::GetInstance()->save_->ints[AppData::SAVEI_CURRENT_GAME_AWARD]];
}

/// The frame of the trophy sprite for a place; 0 is the first.
inline int AwardMedalFrame(int rank) { return AWARD_PLACES - rank; }
