/*
 * Keeps the members of a floor: lets them in at the door, finds them desks, moves them to the
 * waiting room and tells them when planning or a project starts and ends. Their slots in staffs_
 * may have gaps, which the helper templates skip. A member's id_ is the slot here, or the place in
 * the company's list while waiting, so it changes with each move. The floor's own flag is set or
 * cleared before the members hear of a start or an end.
 */
#include <functional>

#include "base/Numbers.h"
#include "framework/runtime/Log.h"
#include "game/data/tables/company/RoomData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Office.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "resources/ResHuman.h"

namespace {

constexpr float ENTERING_SPEED = 3;
/// From the door tile's point to where a member waits behind the door.
constexpr Vector2D BEHIND_DOOR{40, 9};

/// Calls `act(member)`, which may be a method of Staff, in slot order.
template <class Action>
void ForEachMember(const Room& room, Action act) {
  for (const Ref<Staff>& staff : room.staffs_) {
    if (staff) std::invoke(act, *staff);
  }
}

// `value` may be a lambda, a method or a field of Staff; a bool adds 1 or 0, which turns the sum
// into a count.
template <class Value>
int SumOverMembers(const Room& room, Value value) {
  int sum = 0;
  ForEachMember(room, [&](const Staff& staff) { sum += std::invoke(value, staff); });
  return sum;
}

template <class Test>
Ref<Staff> FindMember(const Room& room, Test test) {
  for (const Ref<Staff>& staff : room.staffs_) {
    if (staff && std::invoke(test, *staff)) return staff;
  }
  return nullptr;
}

/// Invisible, in the door's queue.
void PutBehindDoor(Room& room, Staff& staff) {
  const std::optional<Vector2D> door = room.GetDoorIndex();
  if (!door) throw InvalidOperationException("a floor without a door");
  const Vector2D point = office::TilePoint(*door) + BEHIND_DOOR;
  staff.SetPos(point.x, point.y);
  staff.objIndex_ = *door;
  staff.alpha_ = 0;
  // The door's tile keeps the queue, so a member who holds another tile should let go of it first,
  // as PlaceAllStaffsToDoor does.
  room.GetObjChip(*door)->ReserveUse(&staff);
}

/// A member stays without a desk when the design has too few.
void GiveDesk(Room& room, Staff& staff) {
  Log::Info("人数/机数 = " + std::to_string(room.GetStaffsNum()) + "/" + std::to_string(room.GetDesksNum()));
  // The newcomer is already in staffs_ and counts here: a fifth member with four desks gets a new
  // one, if a bare desk place is left.
  if (room.GetStaffsNum() > room.GetDesksNum()) {
    room.PlaceDesk(1);
    Log::Info("机追加");
  }
  ObjChip* desk = room.GetStaffEmptyObjTypeOf(ObjChip::OBJ_TYPE_DESK);
  staff.deskId_ = desk ? desk->GetId() : -1;
  if (desk) desk->staffId_ = staff.id_;
}

// For someone who joins while work is under way. The floor's own projects come first, and plain
// planning is what remains.
void JoinPlanning(const Room& room, Staff& staff) {
  if (room.IsInPlatformDevelop()) return staff.OnStartPlatformDevelop();
  if (room.IsInReinforce()) return staff.OnStartReinforce();
  staff.OnStartPlanning();
}

}  // namespace

void Room::OnStartPlanning() {
  // A floor with a project of its own takes no part in the common planning, neither at its start
  // nor at its end.
  if (HasOwnProject()) return;
  BitOn(FLAG_PLANNING);
  ForEachMember(*this, &Staff::OnStartPlanning);
}

void Room::UpdatePlanning(std::int64_t elapsedTime) {
  ForEachMember(*this, [&](Staff& staff) { staff.UpdatePlanning2(elapsedTime); });
}

bool Room::IsPlanDue() const { return FindMember(*this, &Staff::IsPlanDue) != nullptr; }

void Room::OnEndPlanning() {
  if (HasOwnProject()) return;
  BitOff(FLAG_PLANNING);
  ForEachMember(*this, &Staff::OnEndPlanning);
}

void Room::OnStartPlatformDevelop() {
  BitOff(FLAG_PLANNING);  // the end of planning won't reach this floor
  BitOn(FLAG_PLATFORM_DEVELOP);
  ForEachMember(*this, &Staff::OnStartPlatformDevelop);
}

void Room::OnPlatformDevelopIntervalProgress() { ForEachMember(*this, &Staff::AddPlatformContentParam); }

void Room::OnEndPlatformDevelop() {
  BitOff(FLAG_PLATFORM_DEVELOP);
  ForEachMember(*this, &Staff::OnEndPlatformDevelop);
}

void Room::OnStartReinforce() {
  BitOn(FLAG_REINFORCING);
  ForEachMember(*this, &Staff::OnStartReinforce);
}

void Room::OnEndReinforce() {
  BitOff(FLAG_REINFORCING);
  ForEachMember(*this, &Staff::OnEndReinforce);
}

// Tries the slots from the lowest up and falls back on the waiting staff when none accepts.
bool Room::AddStaff(Ref<Staff> staff, bool newStaff) {
  for (int slot = 0; slot < GetMaxStaffsNum(); ++slot) {
    if (AddStaff(staff, slot, newStaff)) return true;
  }
  return office::Company().AddSubStaff(staff);
}

bool Room::AddStaff(Ref<Staff> staff, int index, bool newStaff) {
  Player& company = office::Company();
  // A full floor hands the member to the waiting staff without looking at `index`, so true doesn't
  // prove that they have a slot here.
  if (!IsEmptyOfStaff()) {
    if (company.GetEmptySubStaffNum() > 0) return company.AddSubStaff(staff);
    Log::Info("Room.addStaff(Staff, int, boolean): 空きがない。");
    return false;
  }
  if (index < 0 || index >= GetMaxStaffsNum() || staffs_[index]) return false;

  // The slot and the id come before GiveDesk, which counts the members and writes the id on the
  // desk.
  staffs_[index] = staff;
  staff->id_ = index;
  staff->SetRoom(this);
  staff->speed_ = ENTERING_SPEED;
  PutBehindDoor(*this, *staff);
  GiveDesk(*this, *staff);
  // A newcomer starts with full health; someone who is only moving keeps theirs, cut to the
  // maximum.
  newStaff ? staff->RecoverHpMax() : staff->ClampHpMax();
  if (company.IsWaitingPlan()) JoinPlanning(*this, *staff);
  return true;
}

void Room::RemoveStaff(Ref<Staff> staff) {
  if (staff->IsSubStaff()) return office::Company().RemoveSubStaff(staff->id_);
  const int slot = SearchStaff(staff.get());
  // Someone who isn't on this floor is left alone.
  if (slot == -1) return;
  // Called while the member still holds the slot.
  staff->OnRemovedFromCurrentFloor();
  staffs_[slot] = nullptr;
}

void Room::RemoveAllStaffs() {
  for (const Ref<Staff>& staff : staffs_) {
    if (staff) RemoveStaff(staff);
  }
}

bool Room::MoveStaffToWaitingRoom(Ref<Staff> staff) {
  for (int place = 0; place < office::Company().subStaffCapacity_; ++place) {
    if (MoveStaffToWaitingRoom(staff, place)) return true;
  }
  return false;
}

bool Room::MoveStaffToWaitingRoom(Ref<Staff> staff, int index, bool /*newStaff*/) {
  Player& company = office::Company();
  // Everything is checked before the member leaves the old place, so a refusal changes nothing.
  if (index < 0 || index >= company.subStaffCapacity_ || company.subStaffs_[index]) return false;
  // Needs the old id_, so it must run before the new one is set. The Ref held by this call keeps
  // the member alive in between.
  RemoveStaff(staff);
  company.subStaffs_[index] = staff;
  staff->id_ = index;
  staff->BitOn(Staff::FLAG_WAITING_ROOM);
  staff->SetRoom(nullptr);
  staff->ClampHpMax();
  return true;
}

void Room::PlaceAllStaffsToDoor() {
  const int marksOfWork = IsInReinforce() ? Staff::FLAG_REINFORCE | Staff::FLAG_TYPING : 0;  // which goes on
  ForEachMember(*this, [&](Staff& staff) {
    // Clears all other marks, so nobody carries on with what they were doing before; the leader
    // stays leader.
    staff.flag_ &= Staff::FLAG_LEADER | marksOfWork;
    staff.ChangeState(Staff::STATE_WAIT_BACK_OF_DOOR);
    staff.ChangeSeb(RESHUMAN_SEB_WALK_DOWN);
    staff.moveMode_ = Staff::MOVE_MODE_GOTO_DESK;
    // Has to come before PutBehindDoor, which overwrites objIndex_ and with it the only hint here
    // of which tile to release.
    if (ObjChip* goal = GetObjChip(staff.objIndex_)) goal->OnUseComplate(&staff);
    PutBehindDoor(*this, staff);
  });
}

void Room::RecoveryAllStaffsHp(int rate) {
  // Multiplies before dividing, so that small rates aren't lost: 50 percent of 75 gives 37.
  ForEachMember(*this, [rate](Staff& staff) { staff.RecoverHp(rate * staff.GetParam(Staff::PARAM_HP) / 100); });
}

Ref<Staff> Room::GetStaff(int id) const { return id >= 0 && id < GetMaxStaffsNum() ? staffs_[id] : nullptr; }

Ref<Staff> Room::GetWaitingStaff(int id) const { return office::Company().GetSubStaff(id); }

Ref<Staff> Room::GetStaffByUniqueId(int id) const {
  return FindMember(*this, [id](const Staff& staff) { return staff.uniqueId_ == id; });
}

Ref<Staff> Room::GetLeader() const { return FindMember(*this, &Staff::IsLeader); }

Ref<Staff> Room::GetStaffRandom() const {
  const FastVector<Ref<Staff>> members = GetStaffsVector();
  if (members.IsEmpty()) return nullptr;
  const int drawn = GameWorld::Random(members.Size());
  return members.ElementAt(drawn);
}

Ref<Staff> Room::GetStaffCloneRandom() const {
  const Ref<Staff> staff = GetStaffRandom();
  return staff ? staff->Clone() : nullptr;
}

FastVector<Ref<Staff>> Room::GetStaffsVector() const {
  FastVector<Ref<Staff>> members;
  for (const Ref<Staff>& staff : staffs_) {
    if (staff) members.AddElement(staff);
  }
  return members;
}

FastVector<Ref<Staff>> Room::GetCloneStaffsVector() const {
  FastVector<Ref<Staff>> clones;
  ForEachMember(*this, [&](Staff& staff) { clones.AddElement(staff.Clone()); });
  return clones;
}

Array<Ref<Staff>> Room::GetCloneStaffsArray() const {
  Array<Ref<Staff>> clones;
  // Keeps the empty slots as null, so an index still equals the member's id. GetCloneStaffsVector
  // closes the gaps instead.
  for (const Ref<Staff>& staff : staffs_) clones.push_back(staff ? staff->Clone() : nullptr);
  return clones;
}

int Room::SearchStaff(const Staff* staff) const {
  for (int slot = 0; slot < GetMaxStaffsNum(); ++slot) {
    // The slot must be taken as well, so a search for null gives -1 and not the first empty slot.
    if (staffs_[slot] && staffs_[slot].get() == staff) return slot;
  }
  return -1;
}

// Counts members from 1 and passes over gaps: with slots 0 and 2 taken, the one in slot 2 is
// number 2. Someone not on the floor gets one more than its headcount.
int Room::GetStaffWhatNumber(const Ref<Staff>& staff) const {
  if (staff->IsSubStaff()) return office::Company().GetSubStaffWhatNumber(staff);
  int number = 1;
  for (const Ref<Staff>& member : staffs_) {
    if (member == staff) break;
    if (member) ++number;
  }
  return number;
}

int Room::GetStaffsNum() const {
  return SumOverMembers(*this, [](const Staff&) { return 1; });
}

int Room::GetStaffsCapacity() const { return roomData_->deskNum_; }

// True means that the id is still free on this floor; other floors and the waiting staff aren't
// searched.
bool Room::CheckUniqueId(int id) const { return !GetStaffByUniqueId(id); }

int Room::GetSameIdStaffsNum(int staffDataId) const {
  return SumOverMembers(*this, [&](const Staff& staff) { return staff.staffData_->id_ == staffDataId; });
}

int Room::GetTotalCost() const { return SumOverMembers(*this, &Staff::GetCost); }

int Room::GetAllStaffsHpRatio() const { return Div(SumOverMembers(*this, &Staff::GetHpRatio), GetStaffsNum()); }

int Room::GetStaffsAverageLv() const {
  const int members = GetStaffsNum();
  // An empty floor counts as level 1, which also avoids dividing by zero. Otherwise the average is
  // rounded down: levels 3, 4 and 4 give 3.
  return members == 0 ? 1 : GetAllStaffsTotalLv() / members;
}

int Room::GetAllStaffsTotalLv() const { return SumOverMembers(*this, &Staff::level_); }
