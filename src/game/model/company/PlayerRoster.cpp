/*
 * Answers questions about the company's floors, staff and fans, and moves staff through the
 * waiting room and the leader's post. Floor questions are put to each room and added up or
 * combined, and a room's place in rooms_ is its floor number. The waiting room is an array with
 * gaps, in which a member's id_ equals the place; the methods that move staff keep the two in
 * step. The leader is looked up on first use and then held in leader_. Fan totals add up segments,
 * weighted by a platform's age groups and by friends.
 */
#include <algorithm>
#include <limits>

#include "base/Numbers.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/GameWorld.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/staff/Staff.h"

namespace {

template <class Count>
int SumOverFloors(const Player& player, Count count) {
  int sum = 0;
  for (const auto& room : player.rooms_) sum += count(*room);
  return sum;
}

// Seats can be empty, so the first seat need not hold the first member.
Ref<Staff> FirstStaffOf(const Room& room) {
  for (const Ref<Staff>& staff : room.staffs_) {
    if (staff) return staff;
  }
  return nullptr;
}

/// Among the first `places` of the waiting room; -1 when all are taken.
int FirstFreePlace(const Player& player, int places) {
  // places must not exceed the length of subStaffs_.
  for (int place = 0; place < places; ++place) {
    if (!player.subStaffs_[place]) return place;
  }
  return -1;
}

/// How much of a segment a platform with this make-up reaches, in percent.
int FanWeight(const Fan& fan, const Array<Array<int>>& ageGroup) {
  if (ageGroup.empty()) return 100;
  // Overseas fans share one row whatever their age.
  const int row = fan.IsOverseas() ? PlatformData::AGE_GROUP_OVERSEAS : fan.age_;
  // A mark of 0 gives 25 percent, 1 gives 50 and 3 gives 100. A mark of -1 shuts the segment out.
  return std::clamp(ageGroup[row][fan.gender_] * 25 + 25, 0, 100);
}

}  // namespace

Room* Player::GetRoom(int floor) const { return floor >= 0 && floor < GetRoomsNum() ? rooms_[floor].get() : nullptr; }

Room* Player::AddRoom(RoomData* roomData) {
  // The number of rooms before the insertion becomes the new floor, which keeps floor and index
  // equal. The returned pointer stays owned by rooms_ and survives its growth, since the vector
  // moves the owners and not the rooms.
  auto room = std::make_unique<Room>(Room::DEFAULT_WIDTH, Room::DEFAULT_HEGIHT, GetRoomsNum(), roomData, false);
  return rooms_.emplace_back(std::move(room)).get();
}

int Player::SearchCostOverRoom() const {
  for (int floor = 0; floor < GetRoomsNum(); ++floor) {
    // A floor exactly at its maximum still passes.
    if (rooms_[floor]->GetTotalCost() > rooms_[floor]->GetCostMax()) return floor;
  }
  return -1;
}

int Player::GetFurnituresNum() const {
  return SumOverFloors(*this, [](const Room& room) { return room.GetFurnituresNum(); });
}

int Player::GetFurnituresNum(FurnitureData* furniture) const {
  return SumOverFloors(*this, [&](const Room& room) { return room.GetFurnituresNum(furniture); });
}

bool Player::HasEquip(int furnitureDataId) const {
  return std::ranges::any_of(rooms_, [&](const auto& room) { return room->HasEquip(furnitureDataId); });
}

Ref<Staff> Player::GetStaffByUniqueId(int id) const {
  for (const auto& room : rooms_) {
    if (Ref<Staff> staff = room->GetStaffByUniqueId(id)) return staff;
  }
  Log::Info("ユニークID " + std::to_string(id) + " のスタッフは見つかりませんでした。");
  return nullptr;
}

bool Player::CheckUniqueId(int id) const {
  return std::ranges::all_of(rooms_, [id](const auto& room) { return room->CheckUniqueId(id); });
}

int Player::GetStaffsNum() const {
  return SumOverFloors(*this, [](const Room& room) { return room.GetStaffsNum(); });
}

int Player::GetStaffsAverageLv() const {
  // Staff in the waiting room count neither in the levels nor in the number.
  return Div(SumOverFloors(*this, [](const Room& room) { return room.GetAllStaffsTotalLv(); }), GetStaffsNum());
}

bool Player::IsEmptyOfStaff() const {
  // One floor without staff is enough, even if the others are full.
  return std::ranges::any_of(rooms_, [](const auto& room) { return room->IsEmptyOfStaff(); });
}

int Player::GetSameIdStaffsNum(int staffDataId) const {
  return SumOverFloors(*this, [&](const Room& room) { return room.GetSameIdStaffsNum(staffDataId); }) +
         GetSubStaffsNumMatchStaffDataId(staffDataId);
}

void Player::RecoveryAllStaffsHpMax() {
  for (const auto& room : rooms_) room->RecoveryAllStaffsHp(100);
}

void Player::Employ(const Ref<Staff>& staff) {
  // Enters the member in the company's list but gives no seat; the caller places them.
  staffs_.AddElement(staff);
  staff->staffData_->find_ = true;
}

int Player::GetSubStaffsNum(bool clampMax) const {
  // With clampMax the overflow places beyond the base ones are left out. The save passes false to
  // count them too.
  const int places = clampMax ? SUB_STAFFS_BASE_MAX_NUM : subStaffCapacity_;
  int count = 0;
  for (int place = 0; place < places; ++place) count += subStaffs_[place] != nullptr;
  return count;
}

int Player::SearchEmptySubStaff() const { return FirstFreePlace(*this, SUB_STAFFS_BASE_MAX_NUM); }

bool Player::AddSubStaff(const Ref<Staff>& staff) {
  // Unlike SearchEmptySubStaff, this may hand out an overflow place.
  const int place = FirstFreePlace(*this, subStaffCapacity_);
  if (place == -1) return false;
  subStaffs_[place] = staff;
  // RemoveSubStaff(int) takes this number, so it must stay equal to the place.
  staff->id_ = place;
  staff->BitOn(Staff::FLAG_WAITING_ROOM);
  staff->SetRoom(nullptr);
  staff->ClampHpMax();
  return true;
}

void Player::RemoveSubStaff(int id) {
  if (!subStaffs_[id]) return;
  subStaffs_[id]->BitOff(Staff::FLAG_WAITING_ROOM);
  subStaffs_[id] = nullptr;
}

// Takes its own reference on purpose: if the caller passes an element of subStaffs_, clearing that
// place would otherwise turn the argument null in the middle of the loop.
void Player::RemoveSubStaff(Ref<Staff> staff) {
  for (int place = 0; place < subStaffs_.Length(); ++place) {
    if (subStaffs_[place] == staff) RemoveSubStaff(place);
  }
}

int Player::GetSubStaffWhatNumber(const Ref<Staff>& staff) const {
  // Counts from 1 and skips gaps: with A, a gap and B, B is number 2. For someone who isn't
  // waiting, it is one more than the number of those who are.
  int number = 1;
  for (const Ref<Staff>& waiting : subStaffs_) {
    if (!waiting) continue;
    if (waiting == staff) break;
    ++number;
  }
  return number;
}

FastVector<Ref<Staff>> Player::GetSubStaffList(int staffDataId) const {
  FastVector<Ref<Staff>> list;
  for (const Ref<Staff>& staff : subStaffs_) {
    if (staff && staff->staffData_->id_ == staffDataId) list.AddElement(staff);
  }
  return list;
}

int Player::GetSubStaffsNumMatchStaffDataId(int staffDataId) const { return GetSubStaffList(staffDataId).Size(); }

void Player::AdjustSubStaffs() {
  for (int overflow = SUB_STAFFS_BASE_MAX_NUM; overflow < SUB_STAFFS_MAX_NUM; ++overflow) {
    if (!subStaffs_[overflow]) continue;
    const int place = SearchEmptySubStaff();
    if (place == -1) return;
    // The base place was null, so the swap also empties the overflow place. The id must follow the
    // move.
    subStaffs_[place].swap(subStaffs_[overflow]);
    subStaffs_[place]->id_ = place;
  }
}

Ref<Staff> Player::GetLeader() {
  // Asks the rooms until one names a leader, and remembers the answer.
  for (int floor = 0; !leader_ && floor < GetRoomsNum(); ++floor) leader_ = rooms_[floor]->GetLeader();
  if (leader_ || rooms_.empty()) return leader_;

  // Without a leader, the first member on the ground floor is appointed, so this getter can change
  // the company. If that floor is empty the result is null, and the next call searches again.
  leader_ = FirstStaffOf(*rooms_[0]);
  if (leader_) leader_->SetLeader(true);
  return leader_;
}

void Player::SetLeader(Ref<Staff> newLeader) {
  if (const Ref<Staff> oldLeader = GetLeader()) {
    oldLeader->SetLeader(false);
    // The special challenge belongs to the post, so it passes to the new leader, whose festival
    // flag gives way to it.
    if (oldLeader->Check(Staff::FLAG_SPECIAL_CHALLENGE)) {
      oldLeader->BitOff(Staff::FLAG_SPECIAL_CHALLENGE);
      newLeader->BitOff(Staff::FLAG_FESTIVAL);
      newLeader->BitOn(Staff::FLAG_SPECIAL_CHALLENGE);
    }
  }
  // Set after the old leader was cleared, so that naming the current leader again leaves them in
  // the post. newLeader must not be null.
  newLeader->SetLeader(true);
  leader_ = std::move(newLeader);
}

void Player::AppointNewLeader() {
  for (const auto& room : rooms_) {
    // Searches from the ground floor up. A company without staff keeps its leader_ as it was.
    if (Ref<Staff> staff = FirstStaffOf(*room)) return SetLeader(std::move(staff));
  }
}

void Player::DrawLeader(Graphics& g, int x, int y, int sebId, int frameCount) {
  const Ref<Staff> leader = GetLeader();
  if (!leader) return;
  const int frames = GameWorld::GetInstance()->resHuman_->seb[sebId]->GetMaxFrame();
  Staff::DrawStaff(g, x, y, sebId, leader->staffData_->id_, Rem(frameCount, frames));
}

void Player::DrawAvatar(Graphics& g, int x, int y) {
  // The avatar object keeps its flips, so they are reset to draw it the same way each time.
  avatar_->headFlip_ = avatar_->bodyFlip_ = 0;
  avatar_->Draw(g, x, y);
}

std::int64_t Player::GetFansNum() const {
  std::int64_t sum = 0;
  for (const Fan& fan : fans_) sum += fan.GetFansNum();
  return sum;
}

int Player::GetTotalFansNum(const Array<Array<int>>& ageGroup, bool multiplyFriend) const {
  std::int64_t sum = 0;
  for (const Fan& fan : fans_) {
    // Multiplied in 64 bits, then cut to whole fans: 1000 fans at 75 percent give 750. With the
    // most friends the next step doubles this to 1500.
    std::int64_t reached = std::int64_t{fan.GetFansNum()} * FanWeight(fan, ageGroup) / 100;
    if (multiplyFriend) reached = reached * Graph::Easing(100, 200, Fan::FRIENDS_NUM_MAX, fan.GetFriendsNum(), 0) / 100;
    sum += reached;
  }
  // The sum can exceed an int, so it stops at the largest one.
  return static_cast<int>(std::min<std::int64_t>(sum, std::numeric_limits<int>::max()));
}

std::int64_t Player::GetMyPlatformUsersNum() const {
  const PlatformData* platform = GetMyPlatformData();
  return platform ? platform->GetUsersNum() : 0;
}
