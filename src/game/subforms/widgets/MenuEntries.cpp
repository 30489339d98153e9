#include "game/subforms/widgets/MenuEntries.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventData.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"

bool EnterMenu(int menu) {
  Player& player = *AppData::GetInstance()->player_;
  if (!player.CheckMenu(menu)) {
    DataManager::GetInstance()->eventData_[EventData::EV_UNKNOWN_MENU]->StartEvent();
    return false;
  }
  player.NoteMenuSeen(menu);
  return true;
}
