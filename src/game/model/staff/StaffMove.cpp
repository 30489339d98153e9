/*
 * Carries out moves between the floors and the waiting room by taking people out first and seating
 * them afterwards. ToFloor and ToBench check for room before they take anyone out, so a refusal
 * changes nothing. The leader and the challenge are read in the constructor, before a move can
 * alter them, and Settle puts them back on the player.
 */
#include "game/model/staff/StaffMove.h"

#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"

StaffMove::StaffMove(Player& player)
    : player_(player),
      leader_(player.GetLeader()),
      hasChallenge_(leader_ && leader_->Check(Staff::FLAG_SPECIAL_CHALLENGE)) {}

bool StaffMove::ToFloor(Ref<Staff> staff, Room& room, int slot) {
  const bool isFree = slot == -1 ? room.IsEmptyOfStaff() : slot < room.GetMaxStaffsNum() && !room.GetStaff(slot);
  if (!isFree) return false;
  TakeOut(staff);
  Seat(staff, {&room, slot});
  return true;
}

bool StaffMove::ToBench(Ref<Staff> staff) {
  if (player_.GetSubStaffsNum(false) >= player_.GetSubStaffCapacity()) return false;
  TakeOut(staff);
  return player_.AddSubStaff(staff);
}

void StaffMove::Swap(Ref<Staff> a, Ref<Staff> b) {
  // Both places must be noted before the first TakeOut, which gives up the slot that room_ and id_
  // describe.
  const Place placeOfA{a->room_, a->id_}, placeOfB{b->room_, b->id_};
  TakeOut(a);
  TakeOut(b);
  Seat(b, placeOfA);
  Seat(a, placeOfB);
}

void StaffMove::Dismiss(Ref<Staff> staff) {
  // Must come before SetRoom(nullptr): TakeOut tells by room_ whether to clear a floor slot or a
  // place in the waiting room.
  TakeOut(staff);
  staff->Dismissal();
  staff->SetRoom(nullptr);
  player_.staffs_.RemoveElement(staff);
}

void StaffMove::Settle() {
  leader_ && leader_->room_ ? player_.SetLeader(leader_) : player_.AppointNewLeader();
  const Ref<Staff> leader = player_.GetLeader();
  if (leader && !leader->room_) {
    player_.leader_ = nullptr;  // the floors are empty
  } else if (leader && hasChallenge_) {
    // The two marks exclude each other, so a festival plan gives way to the challenge.
    leader->BitOff(Staff::FLAG_FESTIVAL);
    leader->BitOn(Staff::FLAG_SPECIAL_CHALLENGE);
  }
}

void StaffMove::TakeOut(const Ref<Staff>& staff) {
  staff->room_ ? staff->room_->RemoveStaff(staff) : player_.RemoveSubStaff(staff);
}

// A slot that is refused falls back to the floor's first free one, and that to the waiting room.
void StaffMove::Seat(const Ref<Staff>& staff, Place place) {
  if (!place.room) {
    player_.AddSubStaff(staff);
  } else if (!place.room->AddStaff(staff, place.slot, false)) {
    place.room->AddStaff(staff, false);
  }
}
