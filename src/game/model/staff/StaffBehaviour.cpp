/*
 * Runs a member's life on the office floor, one Update per tick: fading, talks and health first,
 * then the current state, then the tile under its feet. An errand picks a goal and starts a walk,
 * UpdateMove carries it out, and from the desk UpdateWork draws the next activity. Meetings and
 * battles branch off to updates of their own. Tiles, desks and talking partners refer back to the
 * member, so those ties have to be undone while its goal, desk and partner are still known, before
 * a new errand or a removal overwrites them.
 */
#include <algorithm>

#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/people/SkillData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/staff/StaffSupport.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResHuman.h"

namespace {

using staffing::Phrase;

constexpr int TIRED_PHRASES[]{Phrase::TSUKARETA, Phrase::KAEROU, Phrase::SAYONARA, Phrase::DEWADEWA, Phrase::BYEBYE};
constexpr int TYPING_PHRASES[]{Phrase::PICOPICO, Phrase::KACHAKACHA, Phrase::POCHI};
constexpr int FIRST_GREETINGS[]{Phrase::KONNICHIWA, Phrase::HAJIMEMASHITE, Phrase::YAHHO, Phrase::DOMO,
                                Phrase::YOROSHIKU};

// A full fade takes 11 ticks either way: ten steps cover 250, and the last is cut off at the
// limit.
constexpr int FADE_STEP = 25, OPAQUE_ALPHA = 255;
constexpr float FLIGHT_DX = -20, FLIGHT_DY = 10;

// Percent of the maximum of hit points
constexpr int EXHAUSTED_HP = 5, RESTED_HP = 40, NAP_RECOVERY = 5;

// In ticks
constexpr int TALK_PATIENCE = 200, DOOR_PATIENCE = 400, GREETING_DELAY = 10;
constexpr int CHOICE_INTERVAL = 20, TYPING_TICKS = 100, NAP_INTERVAL = 200;
constexpr int WAIT_TICKS = 20, WANDER_PAUSE = 60;
constexpr int USE_REACH = 20, USE_OPERATE = 40, USE_REST = 60, USE_END = 70;

// What a member does next at the desk, in 101
constexpr int TYPING_CHANCE = 41, TYPING_PHRASE_CHANCE = 51, NAP_CHANCE = 26, EQUIPMENT_CHANCE = 21, TALK_CHANCE = 11;
/// The most meeting points for a burst of typing; the least is 1.
constexpr int TYPING_POINTS = 2, PLANNING_POINTS = 4;

/// A member that is marked as benched but sits in a floor's slot goes back to that floor.
void RepairFloorLink(Staff& staff) {
  // Until a floor's slot turns up the member stays without a room, and Update tries again on the
  // next tick.
  for (const auto& room : GameWorld::GetInstance()->player_->rooms_) {
    if (room->SearchStaff(&staff) == -1) continue;
    staff.room_ = room.get();
    staff.BitOff(Staff::FLAG_WAITING_ROOM);
    staffing::Trace(room->floor_ + 1, "階の", staff.GetFullName(), "さんの部屋がnullになっていたので再設定");
    return;
  }
}

void Fade(Staff& staff) {
  // Fading in wins when both flags are set. Each flag clears itself once its limit is reached.
  if (staff.Check(Staff::FLAG_FADE_IN)) {
    staff.alpha_ = std::min(staff.alpha_ + FADE_STEP, OPAQUE_ALPHA);
    if (staff.alpha_ == OPAQUE_ALPHA) staff.BitOff(Staff::FLAG_FADE_IN);
  } else if (staff.Check(Staff::FLAG_FADE_OUT)) {
    staff.alpha_ = std::max(staff.alpha_ - FADE_STEP, 0);
    if (staff.alpha_ == 0) staff.BitOff(Staff::FLAG_FADE_OUT);
  }
}

void GoHomeWhenExhausted(Staff& staff, int maxHp) {
  // With a maximum of 200, 10 hit points are 5 percent and send the member home.
  if (staffing::HpRatio(staff.hp_, maxHp) > EXHAUSTED_HP) return;
  // A member under way finishes its walk first, and one already at home or bound for the door
  // isn't sent again.
  if (staff.state_ == Staff::STATE_MOVE || staff.state_ == Staff::STATE_STAY_HOME) return;
  if (staff.moveMode_ == Staff::MOVE_MODE_GO_TO_DOOR) return;
  // Has to come before StartWalk, because the reservation is found through the current goal.
  staff.ReleaseReservation();
  staff.AddFukidashi_(TIRED_PHRASES);
  staffing::StartWalk(staff, Staff::MOVE_MODE_GO_TO_DOOR, staff.objIndex_);
}

void UpdateHealth(Staff& staff) {
  staff.UpdateRecoveryHp();
  const int maxHp = staff.GetParam(Staff::PARAM_HP);  // the costly part of a tick
  // Caps what the recovery above may have added, before the ratio is judged.
  staff.hp_ = std::min(staff.hp_, maxHp);
  GoHomeWhenExhausted(staff, maxHp);
  // A nap ends at the next multiple of 200, not after a fixed time: one begun at frame 140 lasts
  // 60 ticks. It brings 5 percent of the maximum, so 15 of 300, and at least 1 where that rounds
  // down to 0.
  if (staff.Check(Staff::FLAG_SLEEPING) && staff.frame_ % NAP_INTERVAL == 0) {
    staff.AddRecoveryHpStock(std::max(NAP_RECOVERY * maxHp / 100, 1));
    staff.BitOff(Staff::FLAG_SLEEPING);
  }
}

void ChooseDeskActivity(Staff& staff) {
  // Each chance applies to what the ones before it left over. At full hit points that makes about
  // 41 percent typing, 12 equipment, 5 talk and 42 nothing. A member below full may nap, and if
  // that roll fails it still goes on to the errands.
  if (staffing::Chance(TYPING_CHANCE)) {
    staff.OnStartTyping();
    if (staffing::Chance(TYPING_PHRASE_CHANCE)) staff.AddFukidashi_(TYPING_PHRASES);
  } else if (staff.GetHpRatio() < 100 && staffing::Chance(NAP_CHANCE)) {
    staff.BitOn(Staff::FLAG_SLEEPING);
  } else if (!staff.IsReservedTalk()) {
    if (staffing::Chance(EQUIPMENT_CHANCE)) {
      staff.GotoEquip();
    } else if (staffing::Chance(TALK_CHANCE)) {
      staff.GotoTalk();
    }
  }
}

void CountTypingDown(Staff& staff) {
  // A planner's typing runs out only once the plan is complete, anyone else's only while awake.
  const bool counts = staff.Check(Staff::FLAG_PLANNING) ? staff.Check(Staff::FLAG_PLANNING_COMPLETED)
                                                        : !staff.Check(Staff::FLAG_SLEEPING);
  if (!staff.IsTyping() || !counts) {
    // Holding the count at 0 doesn't end the typing: as soon as it counts again, the next tick
    // takes it below zero and OnEndTyping follows.
    staff.typingFrame_ = 0;
  } else if (--staff.typingFrame_ < 0 && !staff.Check(Staff::FLAG_PLATFORM_DEVELOP | Staff::FLAG_REINFORCE)) {
    staff.OnEndTyping();
  }
}

/// Counts the use of the piece at objIndex_ and takes the rest that it gives.
void FinishUse(Staff& staff) {
  ObjChip* tile = staffing::GoalTile(staff);
  if (!tile) return;
  tile->OnUseComplate(&staff);
  // A tile without a piece has no furniture to read a recovery from.
  const int recovery = tile->HasObj() ? tile->furnitureData_->recovery_ : 0;
  if (recovery > 0 && staff.hp_ < staff.GetParam(Staff::PARAM_HP)) staff.AddRecoveryHpStock(recovery);
}

void ReturnFromOutside(Staff& staff) {
  staffing::Trace("外へ出てしまった。");
  for (const Node& node : staff.route_) {
    staffing::Trace("\t目的ノード = index(", node.rowIndex_, ", ", node.columnIndex_, "), pos(", node.position_.x, ", ",
                    node.position_.y, ")");
  }
  // Has to precede StartOver, after which objIndex_ is read as the door and the old goal can't be
  // found.
  FinishUse(staff);
  staffing::StartOver(staff);
  const Vector2D door = staff.objIndex_;
  staff.SetPos(Room::GetXbyIndex(door) + 20, Room::GetYbyIndex(door) - 9);
  staff.speed_ = 3;
  // Invisible at the door, so the next GotoDesk sees the low alpha and fades the member in.
  staff.alpha_ = 0;
}

/// Keeps the member in the list of the tile under its feet. False when there is no tile.
bool FollowTiles(Staff& staff) {
  const Vector2D index = staffing::TileUnder(staff);
  ObjChip* tile = staff.room_->GetObjChip(index);
  // oldIndex_ names the tile whose list holds the member, and (-1, -1) means none. It must change
  // together with the lists, or the member would stay listed on a tile it has left.
  if (tile && index == staff.oldIndex_) return true;

  if (ObjChip* left = staff.room_->GetObjChip(staff.oldIndex_)) left->RemoveStaff(&staff);
  staff.oldIndex_ = tile ? index : Vector2D(-1, -1);
  if (tile) tile->AddStaff(&staff);
  return tile != nullptr;
}

void StopAndStand(Staff& staff, int state) {
  staffing::EnterState(staff, state);
  staffing::FaceAhead(staff);
}

/// Afterwards no tile points at the member, which may be about to die. The door's queue can hold a member whose goal
/// is elsewhere by now.
void LeaveTilesAndPartner(Staff& staff) {
  // Needs room_ to be set, and the goal must be looked up before ResetObjIndex clears it.
  if (ObjChip* goal = staffing::GoalTile(staff)) goal->OnUseComplate(&staff);
  for (ObjChip& tile : staff.room_->objChips_) {
    tile.RemoveStaff(&staff);
    while (tile.reservedStaffs_.Contains(&staff)) tile.reservedStaffs_.RemoveElement(&staff);
  }
  staff.ResetObjIndex();
  staff.oldIndex_ = {-1, -1};
  // The partner is found through colleagueId_, which is therefore cleared last. OnColleagueRemoved
  // clears the partner's own link.
  if (Staff* partner = staffing::PartnerOf(staff)) partner->OnColleagueRemoved();
  staff.colleagueId_ = -1;
}

int GreetingOfTheHour() {
  const int zone = GameWorld::GetGameTimeZone();
  if (zone == GameWorld::TIME_ZONE_MORNING) return Phrase::OHAYOO;
  return zone == GameWorld::TIME_ZONE_EVENING ? Phrase::KONNICHIWA2 : Phrase::KONBANWA;
}

}  // namespace

void Staff::Update() {
  // Nothing else runs on the tick of a repair, and the floor's life starts with the next one.
  if (!room_ && IsSubStaff()) return RepairFloorLink(*this);
  if (state_ == STATE_MEETING) return UpdateMeeting();
  if (state_ == STATE_DEVELOP) return UpdateDevelop();
  if (!room_ || !original_.expired()) return;  // a copy has no life on the floor

  Fade(*this);
  // This and UpdateHealth may send the member on an errand, so they come before UpdateState, which
  // then already runs the new state.
  CheckMoveStop();
  UpdateHealth(*this);
  meetingPointFrame_ = std::max(meetingPointFrame_ - 1, -1);
  // False comes only from Wander and skips both the tiles and the tick count.
  if (!UpdateState()) return;
  if (!FollowTiles(*this)) return ReturnFromOutside(*this);
  staffing::CountTick(*this);
}

void Staff::ChangeState(int state) {
  // Remembers what to return to after the meeting. It must not be called for a member already in
  // one, as the meeting itself would then be saved as the old state.
  if (state == STATE_MEETING) {
    oldState_ = state_;
    oldSebId_ = sebId_;
  }
  state_ = state;
}

void Staff::CheckMoveStop() {
  if (!Check(FLAG_RESERVED_TALK | FLAG_INVITED_TALK) || colleagueId_ == -1) {
    // Runs on every tick for a member without a talk, so OnFinishTalk has to bear being repeated.
    OnFinishTalk();
  } else if (moveMode_ == MOVE_MODE_STAY && ++talkFrame_ > TALK_PATIENCE) {
    OnFinishTalk();
    if (Staff* partner = staffing::PartnerOf(*this)) partner->OnFinishTalk();
  }

  // If no door opens within 400 ticks, the member sets off for its desk anyway.
  if (state_ == STATE_WAIT_BACK_OF_DOOR && ++waitingBackOfDoorFrame_ > DOOR_PATIENCE) {
    waitingBackOfDoorFrame_ = 0;
    GotoDesk();
  }
}

bool Staff::UpdateState() {
  // clang-format off
  switch (state_) {
    case STATE_MOVE:           UpdateMove();        break;
    case STATE_WORK:           UpdateWork();        break;
    case STATE_USE_EQUIPMENT:  UseEquip();          break;
    case STATE_TALK:           Talk();              break;
    case STATE_INVITE_TO_TALK: InviteStaffToTalk(); break;
    case STATE_FLY_AWAY:       FlyAway();           break;
    case STATE_WAIT:           Wait();              break;
    case STATE_STAY_HOME:      StayHome();          break;
    case STATE_WANDER:         return Wander();
  }
  // clang-format on
  return true;
}

// The states

void Staff::UpdateMove() {
  // A new leg starts with an empty route. The desk's action runs at that moment only, and not for
  // walks to the desk, wandering, standing talks or going to the door.
  if (moveMode_ != MOVE_MODE_STAY && route_.empty()) {
    SearchRoute();
    const bool pushesChair = moveMode_ != MOVE_MODE_WANDER && moveMode_ != MOVE_MODE_GOTO_DESK &&
                             moveMode_ != MOVE_MODE_TO_STAND_TALKING && moveMode_ != MOVE_MODE_GO_TO_DOOR;
    if (ObjChip* desk = room_->GetObjChip(deskId_); desk && pushesChair) desk->StartAction(0, id_);
  }
  Move();
  staffing::AdvanceSprite(*this);
}

void Staff::UpdateWork() {
  if (IsSitting()) {
    const bool isIdle = !Check(FLAG_SLEEPING | FLAG_TYPING) && !IsDash();
    // Idle members draw only on every 20th frame. A burst of typing drawn here loses its first
    // count in the same tick, through CountTypingDown.
    if (isIdle && frame_ % CHOICE_INTERVAL == 0) ChooseDeskActivity(*this);
    CountTypingDown(*this);
  } else {
    GotoDesk();
  }
  staffing::AdvanceSprite(*this, sebFrameInterval_);
}

void Staff::UseEquip() {
  // Runs by frame_: nothing before 20, reaching until 40, operating until 60, standing until 70,
  // then back to the desk.
  if (frame_ < USE_REACH) return;
  // A member to the right of the piece faces left.
  const bool looksLeft = x_ > static_cast<float>(Room::GetXbyIndex(objIndex_));
  if (frame_ < USE_OPERATE) {
    sebId_ = looksLeft ? RESHUMAN_SEB_HUG_LEFT : RESHUMAN_SEB_HUG_UP;
  } else if (frame_ < USE_REST) {
    sebId_ = looksLeft ? RESHUMAN_SEB_GOODY_LEFT : RESHUMAN_SEB_GOODY_UP;
  } else {
    sebId_ = looksLeft ? RESHUMAN_SEB_WAIT_LEFT : RESHUMAN_SEB_WAIT_UP;
  }
  // Reaching and operating play at half speed, standing at full speed.
  if (frame_ >= USE_REST || frame_ % 2 == 0) staffing::AdvanceSprite(*this);

  // The exact comparison starts the piece once, just as the member's pose changes to operating.
  if (ObjChip* piece = staffing::GoalTile(*this); piece && frame_ == USE_OPERATE) piece->StartAction(0, id_);
  if (frame_ >= USE_END) {
    // Before GotoDesk, which replaces the goal that FinishUse looks up.
    FinishUse(*this);
    GotoDesk();
  }
}

void Staff::FlyAway() {
  // Nothing here ends the flight. Once no tile lies below, FollowTiles fails and ReturnFromOutside
  // puts the member back at the door.
  x_ += FLIGHT_DX;
  y_ += FLIGHT_DY;
}

void Staff::Wait() {
  if (frame_ > WAIT_TICKS) GotoDesk();
  staffing::AdvanceSprite(*this);
}

bool Staff::Wander() {
  if (frame_ > WANDER_PAUSE) {
    // A member that has been given a desk in the meantime stops roaming.
    if (deskId_ != -1) {
      GotoDesk();
      return false;
    }
    const ObjChip* spot = room_->GetRandomEmptyChip();
    if (!spot) {
      staffing::Trace("[Staff.update] 通路取得失敗。");
      // The frame isn't counted after a false, so the search is repeated on the next tick without
      // another pause.
      return false;
    }
    ReleaseReservation();
    staffing::StartWalk(*this, MOVE_MODE_WANDER, spot->index_);
  }
  staffing::AdvanceSprite(*this);
  return true;
}

void Staff::StayHome() {
  RecoverHp(1);
  // Rested at 40 percent, well above the 5 that sends a member home, so it doesn't turn round at
  // once. With a maximum of 200 that is 80 hit points.
  if (GetHpRatio() >= RESTED_HP) staffing::WaitBehindDoor(*this);
}

// Errands

void Staff::GotoDesk() {
  ReleaseReservation();
  BitOff(FLAG_FADE_OUT);
  // Reads the state before StartWalk can change it, as a member behind the door has to fade in
  // even at full alpha.
  if (alpha_ < OPAQUE_ALPHA || state_ == STATE_WAIT_BACK_OF_DOOR) BitOn(FLAG_FADE_IN);

  if (const ObjChip* desk = room_->GetObjChip(deskId_)) {
    staffing::StartWalk(*this, MOVE_MODE_GOTO_DESK, desk->index_);
  } else {
    staffing::Trace("[Staff.update] 机取得失敗。");
    // With no desk to go to, the old route must not be followed either.
    route_.clear();
    state_ = STATE_WANDER;
  }
}

void Staff::GotoEquip() {
  const int kind = GameWorld::Random(2);
  ObjChip* piece = room_->GetRandomObjChipTypeOf(kind == 0 ? ObjChip::OBJ_TYPE_EQUIP : ObjChip::OBJ_TYPE_BIG_CENTER);
  // There is just one try: if the drawn kind is missing or in use, the member stays put until a
  // later draw.
  if (!piece || piece->GetUsersNum() > 0) return;
  piece->ReserveUse(this);
  staffing::StartWalk(*this, MOVE_MODE_GOTO_EQUIPMENT, piece->index_);
}

void Staff::ReleaseReservation() {
  ObjChip* tile = staffing::GoalTile(*this);
  // A place in the door's queue is kept, which is why LeaveTilesAndPartner searches all tiles.
  if (tile && tile->type_ != ObjChip::OBJ_TYPE_DOOR) tile->reservedStaffs_.RemoveElement(this);
}

void Staff::OnStartTyping() {
  BitOn(FLAG_TYPING);
  typingFrame_ = TYPING_TICKS;
  staffing::ShowTyping(*this, true);
}

void Staff::OnEndTyping() {
  BitOff(FLAG_TYPING);
  typingFrame_ = 0;
  staffing::ShowTyping(*this, false);

  const int rate = staffing::SkillEffect(*this, SkillData::TYPE_MEETING_POINT_UP, SkillData::EFFECT_MEETING_POINT);
  const int most = Check(FLAG_PLANNING) ? PLANNING_POINTS : TYPING_POINTS;
  // At a rate of 100 a burst is worth 1 to 2 points, or 1 to 4 while planning. At 150 the lower
  // end stays 1 by rounding, and the upper ends become 3 and 6.
  const int points = Lib::Random(rate / 100, most * rate / 100);
  AddMeetingPointGauge(points);
}

// What happens to a member

void Staff::OnOpenDoor() {
  GotoDesk();
  // GotoDesk fades in only some members, but one coming through the door does so in any case.
  BitOn(FLAG_FADE_IN);
  if (Check(FLAG_NEW_FUKIDASHI)) {
    // Cleared at once, so that later returns get the ordinary greetings.
    BitOff(FLAG_NEW_FUKIDASHI);
    AddFukidashi_(FIRST_GREETINGS, GREETING_DELAY);
  } else {
    const int greetings[]{GreetingOfTheHour(), Phrase::MODORIMASHITA};
    AddFukidashi_(greetings, GREETING_DELAY);
  }
}

void Staff::OnPunch() { staffing::EnterState(*this, STATE_FLY_AWAY); }

void Staff::OnEquipDestroyed() { StopAndStand(*this, STATE_WAIT); }

void Staff::OnDeskDestroyed() {
  // Without this Wander would keep sending the member back to the desk.
  deskId_ = -1;
  moveMode_ = MOVE_MODE_WANDER;
  StopAndStand(*this, STATE_WANDER);
}

void Staff::OnColleagueRemoved() {
  colleagueId_ = -1;
  OnFinishTalk();
  StopAndStand(*this, STATE_WAIT);
}

void Staff::OnRemovedFromCurrentFloor() {
  if (room_) {
    // The desk is found through deskId_, so it is released before the ids are reset below.
    if (ObjChip* desk = room_->GetObjChip(deskId_)) desk->staffId_ = -1;
    LeaveTilesAndPartner(*this);
  }
  id_ = deskId_ = -1;
  // Drops all other flags, such as sleeping, typing, fades and talks, which belong to the floor
  // being left.
  flag_ &= FLAG_PLANNING_COMPLETED | FLAG_FESTIVAL;  // of the plan, which goes along
  route_.clear();
  if (state_ == STATE_MOVE) {  // the last leg of a walk can't be searched again on the next floor
    // From here an opening door, or the patience in CheckMoveStop, sends the member to its desk.
    state_ = STATE_WAIT_BACK_OF_DOOR;
    moveMode_ = MOVE_MODE_GOTO_DESK;
  }
}

void Staff::Dismissal() {
  // A member without a room stands on no tiles that would have to be cleared.
  if (room_) LeaveTilesAndPartner(*this);
  GameWorld::GetInstance()->player_->RemoveProposalByStaffUniqueId(uniqueId_);
}
