/*
 * Finds who shares a floor or the bench with a staff member, and counts or pages through them. The
 * group is read afresh on each call, from the member's room or, without one, from the player's
 * substitutes, so no list has to be kept up to date here.
 */
#include "game/subforms/widgets/Colleagues.h"

#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

namespace {

/// In the order of their places.
Array<Ref<Staff>> GroupOf(const Staff& staff) {
  Array<Ref<Staff>> group = staff.room_ ? staff.room_->staffs_ : AppData::GetInstance()->player_->subStaffs_;
  // Empty places go, so counts and positions cover members alone.
  std::erase(group, nullptr);
  return group;
}

int IndexInGroup(const Array<Ref<Staff>>& group, const Ref<Staff>& staff) {
  // Gives the group's length when `staff` isn't in it.
  return static_cast<int>(std::ranges::find(group, staff) - group.begin());
}

}  // namespace

int CountGroup(const Staff& staff) { return GroupOf(staff).Length(); }

// False on the bench, where there is no room.
bool IsLastOnFloor(const Staff& staff) { return staff.room_ && staff.room_->GetStaffsNum() <= 1; }

void PageThroughGroup(Ref<Staff>& staff) {
  Canvas& canvas = Canvas::GetInstance();
  const int step = canvas.CheckKeyRepeat(Canvas::KEY_RIGHT) ? 1 : canvas.CheckKeyRepeat(Canvas::KEY_LEFT) ? -1 : 0;
  if (step == 0) return;
  const Array<Ref<Staff>> group = GroupOf(*staff);
  // Wraps at both ends: in a group of 5, right from the last member gives index 5, which becomes
  // 0.
  staff = group[Lib::Wrap(IndexInGroup(group, staff) + step, 0, group.Length() - 1)];
}

void DrawPlaceInGroup(Graphics& g, const Ref<Staff>& staff, int right, int y) {
  const Array<Ref<Staff>> group = GroupOf(*staff);
  const std::string place = std::to_string(IndexInGroup(group, staff) + 1) + "/" + std::to_string(group.Length());
  AppData::DrawNumImage(g, place, RESCOM_SEB_NUM_MINI, right, y, Graphics::ANCHOR_RIGHT);
}
