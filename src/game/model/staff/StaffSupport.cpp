/*
 * Small steps that other staff code combines: skill lookups, sprite choice, tile lookups and
 * changes of state. They work directly on the fields of the Staff passed in and keep nothing
 * themselves. Much of it turns on objIndex_, the goal tile: StartWalk and WaitBehindDoor set it,
 * while GoalTile and FaceGoal read it.
 */
#include "game/model/staff/StaffSupport.h"

#include <algorithm>
#include <cmath>

#include "base/Numbers.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "game/data/tables/people/SkillData.h"
#include "game/model/office/Room.h"
#include "game/screens/Counter.h"
#include "resources/ResHuman.h"

namespace staffing {

bool HasSkill(const Staff& staff, int type) {
  const SkillData* skill = staff.GetSkill();
  return skill && skill->type_ == type;
}

int SkillEffect(const Staff& staff, int type, int effect, int otherwise) {
  return HasSkill(staff, type) ? staff.GetSkill()->effects_[effect][0] : otherwise;
}

int HpRatio(int hp, int maxHp) {
  if (maxHp == 0) return 0;
  const int ratio = Div(hp * 100, maxHp);
  // A member with any hit points left shows at least 1 percent: 3 of 400 would otherwise round
  // down to 0.
  return hp > 0 ? std::max(ratio, 1) : ratio;
}

int SpriteFrames(int sebId) { return GameWorld::GetInstance()->resHuman_->seb[sebId]->GetMaxFrame(); }

void StartSprite(Staff& staff, int sebId, int frame, int interval) {
  staff.sebId_ = sebId;
  staff.sebFrame_ = frame;
  staff.sebFrameInterval_ = interval;
}

void AdvanceSprite(Staff& staff, int frames) {
  staff.sebFrame_ = Rem(staff.sebFrame_ + frames, SpriteFrames(staff.sebId_));
}

void FaceGoal(Staff& staff, int firstSebId) {
  const ObjChip* tile = GoalTile(staff);
  staff.sebId_ = firstSebId + (tile ? tile->GetReverseDirection() : 0);
}

// Steps run diagonally across the screen, so both signs decide: (+,+) is right, (+,-) up, (-,-)
// left and (-,+) down. Without a step the member faces down.
void FaceAhead(Staff& staff) {
  if (staff.dx_ > 0) {
    staff.sebId_ = staff.dy_ > 0 ? RESHUMAN_SEB_WAIT_RIGHT : RESHUMAN_SEB_WAIT_UP;
  } else if (staff.dy_ < 0) {
    staff.sebId_ = staff.dx_ < 0 ? RESHUMAN_SEB_WAIT_LEFT : RESHUMAN_SEB_WAIT_UP;
  } else {
    staff.sebId_ = RESHUMAN_SEB_WAIT_DOWN;
  }
}

void ShowTyping(Staff& staff, bool typing) {
  constexpr int typingInterval = 3;
  staff.sebFrameInterval_ = typing ? typingInterval : 1;
  FaceGoal(staff, typing ? RESHUMAN_SEB_TYPING_RIGHT : RESHUMAN_SEB_WAIT_RIGHT);
}

ObjChip* GoalTile(const Staff& staff) { return staff.room_ ? staff.room_->GetObjChip(staff.objIndex_) : nullptr; }

Vector2D TileUnder(const Staff& staff) {
  const double across = staff.x_, down = 2 * (staff.y_ - 20.0);
  // Rounds down instead of towards zero, so that -0.5 becomes tile -1, outside the map, and not
  // tile 0.
  return {ToInt(std::floor((across - down) / ObjChip::WIDTH)), ToInt(std::floor((across + down) / ObjChip::WIDTH))};
}

ObjChip& DoorOf(Room& room) {
  const std::optional<Vector2D> index = room.GetDoorIndex();
  if (!index) throw NullReferenceException("the floor has no door");
  return *room.GetObjChip(*index);
}

Staff* PartnerOf(const Staff& staff) {
  return staff.room_ && staff.colleagueId_ >= 0 ? staff.room_->GetStaff(staff.colleagueId_).get() : nullptr;
}

void CountTick(Staff& staff) { CountUp(staff.frame_); }

void EnterState(Staff& staff, int state) {
  staff.frame_ = 0;
  staff.state_ = state;
}

void StartWalk(Staff& staff, int moveMode, Vector2D goal) {
  staff.route_.clear();
  staff.state_ = Staff::STATE_MOVE;
  staff.moveMode_ = moveMode;
  staff.objIndex_ = goal;
}

void QueueAtDoor(Staff& staff) {
  ObjChip& door = DoorOf(*staff.room_);
  // Keeps a member from standing in the queue twice when this is called again.
  if (!door.reservedStaffs_.Contains(&staff)) door.ReserveUse(&staff);
}

void WaitBehindDoor(Staff& staff) {
  QueueAtDoor(staff);
  // With the door as goal and this state, DeserializeFinal can put the member back into the queue
  // after loading.
  staff.objIndex_ = DoorOf(*staff.room_).index_;
  staff.state_ = Staff::STATE_WAIT_BACK_OF_DOOR;
  staff.moveMode_ = Staff::MOVE_MODE_GOTO_DESK;
}

void StartOver(Staff& staff) {
  // The old claim goes first, since WaitBehindDoor makes the door the new goal and queues there.
  staff.ReleaseReservation();
  staff.route_.clear();
  staff.flag_ &= Staff::FLAG_LEADER;
  WaitBehindDoor(staff);
}

}  // namespace staffing
