/*
 * Pairs two staff members for a chat, from the invitation to the reward. GotoTalk reserves a
 * seated colleague and sends the inviter off; arrival behind the chair leads to
 * STATE_INVITE_TO_TALK, where InviteStaffToTalk asks, gets an answer and sends both to one talk
 * spot. There Talk runs separately for inviter and guest, timed by frame_. colleagueId_ ties the
 * two together, and FLAG_INVITED_TALK tells the guest from the inviter.
 */
#include <algorithm>

#include "game/model/office/Room.h"
#include "game/model/staff/StaffSupport.h"
#include "game/screens/toolkit/Lib.h"
#include "resources/ResHuman.h"

namespace {

using staffing::Phrase;

constexpr int INVITING_PHRASES[]{Phrase::NENE,     Phrase::ANOO,       Phrase::IMA_DAIJOUBU,
                                 Phrase::SUIMASEN, Phrase::CHIMICHIMI, Phrase::MUGON};
constexpr int REFUSING_PHRASES[]{Phrase::IMA_ISOGASHII, Phrase::GOMENNE, Phrase::MATA_ATODE};
constexpr int ACCEPTING_PHRASES[]{Phrase::HAAI, Phrase::NANIKANA, Phrase::HAIHAI};
constexpr int TALKING_PHRASES[]{Phrase::KOREGASA, Phrase::SOREDESA, Phrase::DESA, Phrase::PERAPERA, Phrase::TOKORODE};
constexpr int LISTENING_PHRASES[]{Phrase::HUMUHUMU, Phrase::UNUN, Phrase::NARUHODO, Phrase::EE, Phrase::SUGOI,
                                  Phrase::SASUGA,   Phrase::WOW,  Phrase::HUUN,     Phrase::UUN};

// Ticks from the arrival behind the chair, and from the arrival at the talk spot
constexpr int INVITE_ASK = 20, INVITE_ASKED = 40, INVITE_ANSWER = 60;
constexpr int TALK_SPEAK = 20, TALK_REPLY = 70, TALK_REWARD = 110, TALK_END = 130;

constexpr int REFUSAL_CHANCE = 11;  // in 101
constexpr int TALK_POINTS_MAX = 4;

// The reservation test keeps somebody who is already half of a pair from being drawn into a second
// one.
bool CanBeInvited(const Staff& staff) {
  return staff.state_ == Staff::STATE_WORK && staff.IsSitting() && !staff.IsReservedTalk() &&
         !staff.Check(Staff::FLAG_PLANNING | Staff::FLAG_PLATFORM_DEVELOP);
}

bool HasRoomBehindChair(const Staff& staff) {
  const ObjChip* desk = staffing::GoalTile(staff);
  if (!desk) {
    staffing::Trace("[Staff.gotoTalk] 机取得失敗。");
    return false;
  }
  // GoalOfRoute sends a MOVE_MODE_TO_STAFF walk to this same tile, but to the guest's own tile
  // when this one is outdoors. Such a desk is turned down here, before anybody sets out.
  const ObjChip* behind = staff.room_->GetObjChip(staff.room_->GetIndexToUseEquipment(desk));
  if (!behind || behind->type_ == ObjChip::OBJ_TYPE_OUTDOOR) {
    staffing::Trace("相手の後ろのマスが屋外だったのであきらめ");
    return false;
  }
  return true;
}

/// Somebody stands there already or is on the way.
bool IsTaken(const ObjChip& spot) {
  return std::ranges::any_of(spot.room_->staffs_,
                             [&](const Ref<Staff>& staff) { return staff && staff->objIndex_ == spot.index_; });
}

/// Tried again in the next tick when no free spot was drawn.
void LeadToTalkSpot(Staff& inviter, Staff* guest) {
  const ObjChip* spot = inviter.room_->GetRandomObjChipTypeOf(ObjChip::OBJ_TYPE_PASS);
  if (!spot || IsTaken(*spot)) return staffing::Trace("[Staff.inviteStaffToTalk] 通路取得失敗。");
  // The inviter's walk starts first, because OnInvitedTalk takes the guest's goal from the
  // inviter's objIndex_.
  staffing::StartWalk(inviter, Staff::MOVE_MODE_TO_STAND_TALKING, spot->index_);
  if (guest) guest->OnInvitedTalk(&inviter);
}

}  // namespace

void Staff::GotoTalk() {
  const int slot = GameWorld::Random(room_->GetMaxStaffsNum());
  Staff* guest = room_->GetStaff(slot).get();
  // The drawn slot can be empty or hold the caller. A failed draw returns before anything is
  // reserved, so both stay as they were.
  if (!guest || guest == this || !CanBeInvited(*guest) || !HasRoomBehindChair(*guest)) return;

  ReserveTalk();
  colleagueId_ = slot;
  staffing::StartWalk(*this, MOVE_MODE_TO_STAFF, guest->objIndex_);
  guest->BitOn(FLAG_RESERVED_TALK | FLAG_INVITED_TALK);
  guest->colleagueId_ = id_;
}

void Staff::InviteStaffToTalk() {
  if (colleagueId_ < 0 || colleagueId_ >= room_->GetStaffsCapacity()) {
    GotoDesk();
    return staffing::Trace(GetFullName(), ": 相手のスタッフIDが無効になっていたので、机へ戻る");
  }
  if (frame_ < INVITE_ASK) return;

  if (frame_ == INVITE_ASK) AddFukidashi_(INVITING_PHRASES);
  const bool isAsking = frame_ <= INVITE_ASKED;
  staffing::FaceGoal(*this, isAsking ? RESHUMAN_SEB_HUG_RIGHT : RESHUMAN_SEB_WAIT_RIGHT);
  // Up to tick 40 the asking pose advances on even ticks, at half speed; from tick 41 on, the
  // waiting pose advances in every tick.
  if (!isAsking || frame_ % 2 == 0) staffing::AdvanceSprite(*this);
  if (frame_ < INVITE_ANSWER) return;

  Staff* guest = staffing::PartnerOf(*this);
  // The answer is drawn at tick 60 alone. Later ticks pass this block and just look for a spot
  // again, so an accepted invitation can't be refused afterwards and the bubble isn't repeated.
  if (frame_ == INVITE_ANSWER) {
    if (staffing::Chance(REFUSAL_CHANCE)) {
      if (guest) guest->AddFukidashi_(REFUSING_PHRASES);
      return GotoDesk();  // both stay a pair until CheckMoveStop gives up on it
    }
    if (guest) guest->AddFukidashi_(ACCEPTING_PHRASES);
  }
  LeadToTalkSpot(*this, guest);
}

void Staff::OnInvitedTalk(const Staff* staff) {
  if (!Check(FLAG_INVITED_TALK)) return staffing::Trace("[Staff.onInvitedTalk] 会話に誘われたフラグが立っていない");
  if (!staffing::GoalTile(*staff)) return staffing::Trace("[Staff.onInvitedTalk] 通路取得失敗。");
  staffing::StartWalk(*this, MOVE_MODE_TO_STAND_TALKING, staff->objIndex_);
}

void Staff::Talk() {
  const bool listens = Check(FLAG_INVITED_TALK);
  if (frame_ == TALK_SPEAK && !listens) AddFukidashi_(TALKING_PHRASES);
  if (frame_ == TALK_REPLY && listens) AddFukidashi_(LISTENING_PHRASES);
  if (frame_ == TALK_REWARD) {
    const int points = Lib::Random(0, TALK_POINTS_MAX);
    AddMeetingPointGauge(points);
  }
  if (frame_ >= TALK_END) {
    // Clears the flags of this one alone; the partner does the same at the end of its own count.
    OnFinishTalk();
    colleagueId_ = -1;
    GotoDesk();
  }
  staffing::AdvanceSprite(*this);
}

void Staff::OnFinishTalk() {
  BitOff(FLAG_RESERVED_TALK | FLAG_INVITED_TALK);
  talkFrame_ = 0;
}
