/*
 * Passes changes of coins and inspiration to the player and brings the display up to date with a
 * redraw or a floating number. It also sums up the fans and compares the cost of rooms with their
 * limits.
 */
#include "game/model/company/Fan.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"

namespace {

/// The screens below the top one show the coins too.
void RedrawCoins() {
  const Ref<FormBase> top = AppData::formMan_->GetTopForm();
  if (!top || top->GetId() != AppData::FORMID_GAME) AppData::formMan_->DrawAllForms();
}

}  // namespace

void AppData::AddInspirationPoint(int point, int x, int y, int floor) {
  if (point == 0) return;
  player_->AddInspirationPoint(point, true);
  AddEffect(effects::Inspiration{x, y, floor, point}, FORMID_GAME);
}

int AppData::GetCoinsNum() const { return player_->GetNumCoins(); }

void AppData::AddCoinHistory(std::int64_t time, int type, int oldNum, int newNum) {
  player_->AddCoinHistory(time, type, oldNum, newNum, true);
}

int AppData::AddTicket(int add, int type) {
  player_->AddCoin(add, type);
  RedrawCoins();
  return GetCoinsNum();
}

std::int64_t AppData::SubTicket(int sub, int type) {
  player_->UseCoin(sub, type);
  RedrawCoins();
  return GetCoinsNum();
}

std::int64_t AppData::GetGlobalMembersNum() const {
  // Summed in 64 bits, so the total may exceed the range of an int.
  std::int64_t members = 0;
  for (const Fan& segment : player_->fans_) members += segment.GetFansNum();
  return members;
}

int AppData::CheckRoomCostOver() const {
  for (int floor = 0; floor < player_->GetRoomsNum(); ++floor) {
    // A further cost of 0 tests the floor as it stands.
    if (CheckRoomCostOver(floor, 0)) return floor;
  }
  return -1;
}

// The index isn't checked, so it must name an existing room. Reaching the limit is allowed: with a
// maximum of 100 and a total of 90, a cost of 10 gives false and 11 gives true.
bool AppData::CheckRoomCostOver(int index, int cost) const {
  const Room& room = *player_->rooms_[index];
  return room.GetCostMax() < room.GetTotalCost() + cost;
}
