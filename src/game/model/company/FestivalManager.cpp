/*
 * Keeps a list of the festivals open for entry and stores in the game save which one the current
 * project is for. The list changes only through Update in this code, so it is as fresh as the last
 * call, while the project's flag and id are read from the save each time.
 */
#include "game/model/company/FestivalManager.h"

#include "game/data/GameWorld.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/FestivalData.h"
#include "game/data/tables/games/PlatformData.h"

namespace {

/// A listed festival can lose its platform too: the list outlives the company when a new game starts.
bool IsFestivalOpen(const FestivalData& festival) {
  return DataManager::GetInstance()->platformData_[festival.platformId_]->IsFind() && festival.IsWanted();
}

}  // namespace

FestivalManager* FestivalManager::GetInstance() {
  static FestivalManager instance;
  return &instance;
}

void FestivalManager::Update() {
  // Runs backwards, so that a removal shifts just the entries already checked: removing index 2
  // moves index 3 into its place.
  for (int i = wantedFestivalList_.Size() - 1; i >= 0; --i) {
    if (!IsFestivalOpen(*wantedFestivalList_.ElementAt(i))) wantedFestivalList_.RemoveElementAt(i);
  }
  for (FestivalData* festival : DataManager::GetInstance()->festivalData_) {
    // The Contains test keeps a festival from being listed twice; new ones go to the end.
    if (!wantedFestivalList_.Contains(festival) && IsFestivalOpen(*festival)) wantedFestivalList_.AddElement(festival);
  }
}

FestivalData* FestivalManager::GetWantedFestivalData(int platformId) const {
  for (FestivalData* festival : wantedFestivalList_) {
    // Asks IsWanted again, since the state may have changed after the last Update. With several
    // matches the first in the list wins.
    if (festival->platformId_ == platformId && festival->IsWanted()) return festival;
  }
  return nullptr;
}

bool FestivalManager::IsFestivalDevelop() const {
  return GameWorld::GetInstance()->save_->ints[GameWorld::SAVEI_FESTIVAL_DEVELOP_FLAG] == 1;
}

void FestivalManager::SetFestivalDevelop(bool enabled) {
  GameWorld::GetInstance()->save_->ints[GameWorld::SAVEI_FESTIVAL_DEVELOP_FLAG] = enabled ? 1 : 0;
  // Switching off also clears the festival, so no old id is left behind. Switching on leaves the
  // id alone; it has to be set separately.
  if (!enabled) SetFestivalDataId(-1);
}

int FestivalManager::GetFestivalDataId() const {
  return GameWorld::GetInstance()->save_->ints[GameWorld::SAVEI_CURRENT_FESTIVAL_DATA_ID];
}

void FestivalManager::SetFestivalDataId(int id) {
  GameWorld::GetInstance()->save_->ints[GameWorld::SAVEI_CURRENT_FESTIVAL_DATA_ID] = id;
}
