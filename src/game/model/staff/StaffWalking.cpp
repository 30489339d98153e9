/*
 * Finds a way over the floor, moves a staff member along it and decides what happens at its end.
 * SearchRoute turns moveMode_ and objIndex_ into a start and a goal and has Astar fill route_;
 * Move then steps towards the front waypoint, OnArriveNextNode drops it, and OnArriveGoal acts on
 * moveMode_ once route_ is empty. Some arrivals add one more waypoint and another mode, so sitting
 * down, stepping behind a chair and leaving by the door are short second walks. A goal that turns
 * out not to exist raises an exception, which OnArriveNextNode answers with a fresh start.
 */
#include <algorithm>
#include <cmath>

#include "game/model/company/Player.h"
#include "game/model/office/Astar.h"
#include "game/model/office/Room.h"
#include "game/model/staff/StaffSupport.h"
#include "resources/ResHuman.h"

namespace {

/// Pixels in a tick: two across and one down.
constexpr float WALKING_SPEED = 2.236068f;
constexpr float DASH_FACTOR = 3;
/// The way from tile to tile has bends of this length in pixels, for which nobody turns.
constexpr float SIDESTEP = 9;
/// How far each of two who talk stands from the spot.
constexpr Vector2D TALK_DISTANCE{6, 3};
/// Ticks from the arrival until the chair moves.
constexpr int CHAIR_DELAY = 8;
/// The door's counter is put forward for somebody who leaves.
constexpr int DOOR_FRAME_ON_LEAVING = 15;

/// The poses of a direction, and the standing one that looks back.
struct Heading {
  int walking, standing, opposite;
};
constexpr Heading HEADINGS[]{{RESHUMAN_SEB_WALK_RIGHT, RESHUMAN_SEB_WAIT_RIGHT, RESHUMAN_SEB_WAIT_LEFT},
                             {RESHUMAN_SEB_WALK_LEFT, RESHUMAN_SEB_WAIT_LEFT, RESHUMAN_SEB_WAIT_RIGHT},
                             {RESHUMAN_SEB_WALK_UP, RESHUMAN_SEB_WAIT_UP, RESHUMAN_SEB_WAIT_DOWN},
                             {RESHUMAN_SEB_WALK_DOWN, RESHUMAN_SEB_WAIT_DOWN, RESHUMAN_SEB_WAIT_UP}};

// The four poses lie on the diagonals of the screen: a step of (2, 1) gives right, (-2, -1) left,
// (2, -1) up and (-2, 1) down. Steps along one axis fall to up or down, and no movement at all
// gives down.
int WalkingSprite(float dx, float dy) {
  if (dx <= 0 && dy >= 0) return RESHUMAN_SEB_WALK_DOWN;
  if (dx >= 0 && dy <= 0) return RESHUMAN_SEB_WALK_UP;
  return dx < 0 ? RESHUMAN_SEB_WALK_LEFT : RESHUMAN_SEB_WALK_RIGHT;
}

bool IsWalking(int sebId) { return std::ranges::find(HEADINGS, sebId, &Heading::walking) != std::end(HEADINGS); }

Node WaypointAt(Vector2D position) {
  Node waypoint;
  waypoint.position_ = position;
  return waypoint;
}

Node MiddleOfTile(Vector2D index) {
  Node waypoint = WaypointAt({Room::GetXbyIndex(index), Room::GetYbyIndex(index)});
  waypoint.rowIndex_ = index.x;
  waypoint.columnIndex_ = index.y;
  return waypoint;
}

// An index without a tile doesn't count as outdoors.
bool IsOutdoors(Room& room, Vector2D index) {
  const ObjChip* tile = room.GetObjChip(index);
  return tile && tile->type_ == ObjChip::OBJ_TYPE_OUTDOOR;
}

Vector2D StartOfRoute(const Staff& staff) {
  const Vector2D index = staffing::TileUnder(staff);
  const ObjChip* seat = staff.IsSitting() ? staff.room_->GetObjChip(index) : nullptr;
  // Somebody seated sets out from the tile where the equipment is used instead of the seat's own,
  // unless the tile at x + 1 is outdoors. Only the search starts there; x_ and y_ stay, so the
  // first leg still leads off the chair.
  if (!seat || IsOutdoors(*staff.room_, {index.x + 1, index.y})) return index;
  return staff.room_->GetIndexToUseEquipment(seat);
}

std::optional<Vector2D> GoalOfRoute(const Staff& staff) {
  const ObjChip* tile = staffing::GoalTile(staff);
  switch (staff.moveMode_) {
    case Staff::MOVE_MODE_WANDER:
    case Staff::MOVE_MODE_INTO_EQUIPMENT:
    case Staff::MOVE_MODE_TO_STAND_TALKING:
      return staff.objIndex_;
    case Staff::MOVE_MODE_GO_TO_DOOR:
      return staff.room_->GetDoorIndex();
    case Staff::MOVE_MODE_GOTO_EQUIPMENT:
      if (tile) return staff.objIndex_;
      break;
    case Staff::MOVE_MODE_GOTO_DESK:
    case Staff::MOVE_MODE_TO_STAFF:
      if (tile) {
        // The way to a desk ends at the tile in front of it, and ArriveAtDesk or ArriveAtColleague
        // adds the last steps. If that tile is outdoors, the goal tile itself has to do.
        const Vector2D front = staff.room_->GetIndexToUseEquipment(tile);
        return IsOutdoors(*staff.room_, front) ? staff.objIndex_ : front;
      }
      break;
    // The modes set by WalkOnTo end up here; their single waypoint is given directly and needs no
    // search.
    default:
      return std::nullopt;
  }
  staffing::Trace("[Staff.searchRoute] hasObj() == false");
  return std::nullopt;
}

int GoalFlag(int moveMode) {
  if (moveMode == Staff::MOVE_MODE_GOTO_EQUIPMENT) return Astar::FLAG_GOAL_IS_EQUIP;
  if (moveMode == Staff::MOVE_MODE_TO_STAFF) return Astar::FLAG_GOAL_IS_STAFF;
  return moveMode == Staff::MOVE_MODE_GOTO_DESK ? Astar::FLAG_GOAL_IS_DESK : 0;
}

/// The inviter walks a little beyond the talk spot, and the guest stops short of it.
void MakeRoomForPartner(Staff& staff) {
  Array<Node>& route = staff.route_;
  const Vector2D spot = route.back().position_;
  Vector2D heading{1, 1};
  if (route.Length() > 1) {
    route.pop_back();
    heading = {GameWorld::Sign(spot.x - route.back().position_.x), GameWorld::Sign(spot.y - route.back().position_.y)};
  }
  // With the last bend at (100, 50) and the spot at (120, 60), the heading is (1, 1): the inviter
  // goes to (126, 63) and the guest to (114, 57). A route of one waypoint keeps it and gets the
  // shifted point as a second.
  const int side = staff.Check(Staff::FLAG_INVITED_TALK) ? -1 : 1;
  staff.AddRouteNode({spot.x + side * heading.x * TALK_DISTANCE.x, spot.y + side * heading.y * TALK_DISTANCE.y});
}

ObjChip& ReachedTile(const Staff& staff) {
  ObjChip* tile = staffing::GoalTile(staff);
  if (!tile) throw NullReferenceException("the goal is no tile of the floor");
  return *tile;
}

void StopFor(Staff& staff, int state) {
  staffing::EnterState(staff, state);
  staff.moveMode_ = Staff::MOVE_MODE_STAY;
}

// The mode is set before ReadyToNextNode, because a waypoint at the present position counts as
// reached at once and OnArriveGoal then runs with the new mode. Callers come here with an empty
// route_, so the pushed waypoint is the front one.
void WalkOnTo(Staff& staff, const Node& waypoint, int moveMode) {
  staff.route_.push_back(waypoint);
  staff.moveMode_ = moveMode;
  staff.ReadyToNextNode();
}

void ArriveAtEquipment(Staff& staff) {
  StopFor(staff, Staff::STATE_USE_EQUIPMENT);
  // Whoever stands to the right of the tile's x looks left at it; from elsewhere the pose looks
  // up.
  const bool looksLeft = staff.x_ > static_cast<float>(Room::GetXbyIndex(staff.objIndex_));
  staff.sebId_ = looksLeft ? RESHUMAN_SEB_WAIT_LEFT : RESHUMAN_SEB_WAIT_UP;
}

void ArriveAtDesk(Staff& staff) {
  // The chair is started from the tile in front, and its delay runs while the last leg leads onto
  // the seat.
  ReachedTile(staff).StartAction(CHAIR_DELAY, staff.id_);
  WalkOnTo(staff, MiddleOfTile(staff.objIndex_), Staff::MOVE_MODE_SIT_DOWN);
}

void ArriveOnChair(Staff& staff) {
  StopFor(staff, Staff::STATE_WORK);
  staff.BitOn(Staff::FLAG_SITTING);
  staff.alpha_ = 255;
  staffing::ShowTyping(staff, staff.IsTyping());
}

void ArriveAtColleague(Staff& staff) {
  const ObjChip& desk = ReachedTile(staff);
  WalkOnTo(staff, WaypointAt(desk.GetStandingPositions().at(desk.direction_)), Staff::MOVE_MODE_TO_BACK_OF_CHAIR);
}

/// The inviter turns round, and the guest faces the inviter. Whoever comes first looks ahead until then.
void ArriveAtTalkSpot(Staff& staff) {
  const int walking = WalkingSprite(staff.dx_, staff.dy_);
  StopFor(staff, Staff::STATE_TALK);
  staffing::FaceAhead(staff);
  Staff* partner = staffing::PartnerOf(staff);
  const bool isGuest = staff.Check(Staff::FLAG_INVITED_TALK);
  for (const Heading& heading : HEADINGS) {
    if (isGuest) {
      // If the inviter arrived walking right, it now waits facing left, so the guest gets the
      // right-facing pose. An inviter still on the way has a walking pose, which matches no entry,
      // and the guest keeps looking ahead until the inviter's arrival turns it.
      if (partner && partner->sebId_ == heading.standing) staff.sebId_ = heading.opposite;
    } else if (walking == heading.walking) {
      staff.sebId_ = heading.opposite;
      if (partner && partner->state_ == Staff::STATE_TALK) partner->sebId_ = heading.standing;
    }
  }
}

void ArriveAtDoor(Staff& staff) {
  ObjChip& door = staffing::DoorOf(*staff.room_);
  staffing::QueueAtDoor(staff);
  door.StartAction(0, staff.id_);
  door.frame_ = DOOR_FRAME_ON_LEAVING;
  staff.BitOn(Staff::FLAG_FADE_OUT);
  // The last leg leads to the tile at x + 1 from the door, and its end puts the staff member into
  // STATE_STAY_HOME.
  WalkOnTo(staff, MiddleOfTile({door.index_.x + 1, door.index_.y}), Staff::MOVE_MODE_GO_HOME);
}

}  // namespace

void Staff::SearchRoute() {
  const Vector2D start = StartOfRoute(*this);
  const std::optional<Vector2D> goal = GoalOfRoute(*this);
  if (!goal) return staffing::Trace("[Staff.searchRoute] ゴールがない");

  if (SearchRoute(start.x, start.y, goal->x, goal->y)) {
    // Cleared only after StartOfRoute has used the flag, and only when there is a way; without one
    // the staff member remains seated.
    BitOff(FLAG_SITTING);
    lastNode_ = MiddleOfTile(start);
    // The shifted point must be in route_ before the first leg starts, since that leg can be over
    // at once and an empty route_ means the goal is reached.
    if (moveMode_ == MOVE_MODE_TO_STAND_TALKING) MakeRoomForPartner(*this);
    ReadyToNextNode();
  } else if (route_.empty()) {
    ReleaseReservation();
    state_ = STATE_WORK;
  }
}

bool Staff::SearchRoute(int startX, int startY, int goalX, int goalY) {
  Astar& astar = *GameWorld::GetInstance()->player_->astar_;
  return astar.SearchRoute(startX, startY, goalX, goalY, room_, route_, GoalFlag(moveMode_));
}

void Staff::AddRouteNode(Vector2D node) { route_.push_back(WaypointAt(node)); }

void Staff::ReadyToNextNode() {
  const Node& target = route_[0];
  const float dx = static_cast<float>(target.position_.x) - x_, dy = static_cast<float>(target.position_.y) - y_;
  const float distance = std::sqrt(dx * dx + dy * dy);
  const float pace = IsDash() ? DASH_FACTOR : 1;
  speed_ = pace * WALKING_SPEED;
  // Besides saving a tick, this keeps the division by distance below from dividing by zero.
  if (distance <= 0) return OnArriveNextNode(target.position_.x, target.position_.y);

  if (target.quarterWalk_) {
    speed_ = pace;
    dx_ = 2 * speed_ * static_cast<float>(GameWorld::Sign(dx));
    dy_ = speed_ * static_cast<float>(GameWorld::Sign(dy));
  } else {
    // Scales the way to a step of length speed_: a target 40 across and 20 down is about 44.7
    // away, which gives a step of (2, 1), or (6, 3) when dashing.
    dx_ = dx * speed_ / distance;
    dy_ = dy * speed_ / distance;
  }
  moveFrame_ = 0;
  // A short bend keeps the walking pose, but a standing or sitting one is replaced however short
  // the leg is.
  if (distance > SIDESTEP || !IsWalking(sebId_)) sebId_ = WalkingSprite(dx_, dy_);
}

void Staff::Move() {
  if (route_.empty()) return;
  x_ += dx_;
  y_ += dy_;
  ++moveFrame_;

  const Vector2D target = route_.front().position_;
  const float dx = static_cast<float>(target.x) - x_, dy = static_cast<float>(target.y) - y_;
  // speed_ serves as the arrival radius too. At walking pace, a target 1 across and 1 down is
  // close enough (2 against 5), and OnArriveNextNode puts the staff member exactly on it, so
  // rounding errors don't add up along the route.
  if (dx * dx + dy * dy <= speed_ * speed_) OnArriveNextNode(target.x, target.y);
}

// The coordinates come by value, because ReadyToNextNode takes them from the waypoint that is
// erased here.
void Staff::OnArriveNextNode(int goalX, int goalY) {
  SetPos(goalX, goalY);
  lastNode_ = route_[0];
  route_.erase(route_.begin());
  if (!route_.empty()) return ReadyToNextNode();

  try {
    OnArriveGoal();
  } catch (const Exception& failure) {
    Log::Info(failure);
    // Reached when an arrival finds its goal tile gone, for example. The staff member starts over
    // and is set on the tile of objIndex_, since the present position may lie anywhere along the
    // old way.
    staffing::StartOver(*this);
    SetPos(Room::GetXbyIndex(objIndex_), Room::GetYbyIndex(objIndex_));
    frame_ = 0;
  }
}

void Staff::OnArriveGoal() {
  switch (moveMode_) {
    case MOVE_MODE_GOTO_DESK:
      return ArriveAtDesk(*this);
    case MOVE_MODE_SIT_DOWN:
      return ArriveOnChair(*this);
    case MOVE_MODE_GOTO_EQUIPMENT:
      return ArriveAtEquipment(*this);
    case MOVE_MODE_INTO_EQUIPMENT:
      StopFor(*this, STATE_USE_EQUIPMENT);
      return staffing::FaceGoal(*this, RESHUMAN_SEB_WAIT_RIGHT);
    case MOVE_MODE_TO_STAFF:
      return ArriveAtColleague(*this);
    case MOVE_MODE_TO_BACK_OF_CHAIR:
      StopFor(*this, STATE_INVITE_TO_TALK);
      return staffing::FaceGoal(*this, RESHUMAN_SEB_WAIT_RIGHT);
    case MOVE_MODE_TO_STAND_TALKING:
      return ArriveAtTalkSpot(*this);
    case MOVE_MODE_WANDER:
      // Unlike the arrivals that use StopFor, this one doesn't set moveMode_ to MOVE_MODE_STAY.
      staffing::EnterState(*this, STATE_WANDER);
      return staffing::FaceAhead(*this);
    case MOVE_MODE_GO_TO_DOOR:
      return ArriveAtDoor(*this);
    case MOVE_MODE_GO_HOME:
      state_ = STATE_STAY_HOME;
      moveMode_ = MOVE_MODE_STAY;
      return;
  }
}
