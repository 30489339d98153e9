/*
 * Decides whether a chosen menu entry opens: a locked one starts an event instead, an open one is
 * noted as seen.
 */
#include "game/subforms/widgets/MenuEntries.h"

#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"

bool EnterMenu(int menu) {
  Player& player = *AppData::GetInstance()->player_;
  if (!player.CheckMenu(menu)) {
    StartEvent(EventIds::EV_UNKNOWN_MENU);
    return false;
  }
  player.NoteMenuSeen(menu);
  return true;
}
