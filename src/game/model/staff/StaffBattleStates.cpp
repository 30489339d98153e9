/*
 * Moves a member through the battle screen, one UpdateDevelop per tick. ReadyToDevelop starts the
 * entry, which leads through the cheer and sitting down to a loop of charging and attacking. A hit
 * breaks into that loop with the damage state, which ends in charging, waiting or being down. The
 * states share frame2_ as their timer, so whatever enters a timed state has to reset it. The
 * screen's orders start and finish steps from outside, and OnFinishDevelop finally writes the
 * outcome back to the original member.
 */
#include <algorithm>

#include "framework/app/screen/Canvas.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Surroundings.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Battlefield.h"
#include "game/model/projects/Enemy.h"
#include "game/model/staff/StaffSupport.h"
#include "resources/ResDevelop.h"
#include "resources/ResHuman.h"

namespace {

using staffing::Phrase;

constexpr int CHEER_PHRASES[]{Phrase::GANBARUZO2, Phrase::YARUZO2, Phrase::YOOSHI, Phrase::UDE_GA_NARUYO,
                              Phrase::MEISAKU_NO_YOKAN};
constexpr int WEARY_CHEER_PHRASES[]{Phrase::TSUKAREGIMI};
constexpr int ATTACK_PHRASES[]{Phrase::SEIYA, Phrase::SOIYA, Phrase::YOISYO2};
constexpr int DOWN_PHRASES[]{Phrase::MAITTA, Phrase::MOUDAME, Phrase::DAMEDA, Phrase::UGYAA, Phrase::UGOKENAI};

// In 101
constexpr int ATTACK_PHRASE_CHANCE = 31, DOWN_PHRASE_CHANCE = 51, BUG_CHANCE = 11;
// Percent of hit points: a team below the first is weary, a member at or below the second makes bugs
constexpr int WEARY_HP = 30, BUG_HP = 20;

/// Steps of the entry and the exit in one tick while select is held.
constexpr int HURRIED_STEPS = 8;
/// Pixels from the chair at which a member stands.
constexpr float BESIDE_CHAIR = 4;
constexpr int STANDING_STEPS = 5, CHEER_HOLD_STEPS = 6;
constexpr int CHEER_SHOUT_FRAME = 22, CHEER_BALLOON_OFFSET = -12;

constexpr int FULL_CHARGE = 100;
// In ticks
constexpr int CHARGE_INTERVAL = 5, ATTACK_TICKS = 21, DAMAGE_TICKS = 11;
/// At this attack speed the hands would move without a pause.
constexpr int FASTEST_TYPING = 10;

/// Entry and exit, as against the fight.
bool IsCeremony(int developState) {
  // UpdateDevelop may run these states several times in one tick, so their progress has to be
  // counted in steps. The fighting states count ticks and must stay out of this list.
  return developState == Staff::DEVELOP_STATE_ENTRY || developState == Staff::DEVELOP_STATE_EIEIO ||
         developState == Staff::DEVELOP_STATE_SIT_DOWN || developState == Staff::DEVELOP_STATE_LEAVE_CHAIR;
}

// Resets both counters that the states use as timers, but not sebFrameInterval_, which Strike
// therefore sets itself afterwards.
void EnterDevelopState(Staff& staff, int developState, int sebId) {
  staff.developState_ = developState;
  staff.frame2_ = 0;
  staff.sebId_ = sebId;
  staff.sebFrame_ = 0;
}

void ShowCharging(Staff& staff, int frame) {
  staffing::StartSprite(staff, RESHUMAN_SEB_TYPING_UP, frame, std::max(staff.GetSpeed(), 1));
}

/// One step to the right, or of standing beside the chair. True when the member has stood long enough.
bool StepBesideChair(Staff& staff) {
  // From an offset of 0, four steps walk to 4. Later calls count past it and are set back, and the
  // sixth of these finds frame2_ at 5 and returns true, ten calls in all.
  if (++staff.ofx_ <= BESIDE_CHAIR) {
    staffing::AdvanceSprite(staff, 2);
    return false;
  }
  staff.ofx_ = BESIDE_CHAIR;
  if (staff.frame2_ == 0) {
    staff.sebId_ = RESHUMAN_SEB_WAIT_RIGHT;
    staff.sebFrame_ = 0;
  } else {
    staffing::AdvanceSprite(staff);
  }
  return staff.frame2_++ >= STANDING_STEPS;
}

void ShoutCheer(Staff& staff) {
  // A ratio of 29 is weary, 30 is not. A member without a room gives the ordinary cheer.
  if (staff.room_ && staff.room_->GetAllStaffsHpRatio() < WEARY_HP) {
    staff.AddFukidashi_(WEARY_CHEER_PHRASES, 0, CHEER_BALLOON_OFFSET);
  } else {
    staff.AddFukidashi_(CHEER_PHRASES, 0, CHEER_BALLOON_OFFSET);
  }
}

void Strike(Staff& staff) {
  // The throw happens at once, with the power_ rolled before the charge. The attack state that
  // follows only lets the movement play out.
  staff.isProduceBug_ ? staff.ShootBug() : staff.Attack();
  if (staffing::Chance(ATTACK_PHRASE_CHANCE)) staff.AddFukidashi_(ATTACK_PHRASES);
  EnterDevelopState(staff, Staff::DEVELOP_STATE_ATTACK, RESHUMAN_SEB_GOODY_UP);
  staff.sebFrameInterval_ = 0;
}

void AdvanceAttackFlash(Staff& staff) {
  // -1 means that no flash is showing. The flash is counted apart from developState_, so a hit
  // doesn't cut it short.
  if (staff.attack_frame_frame_ < 0) return;
  const int frames = GameWorld::GetInstance()->resDevelop_->seb[RESDEVELOP_SEB_ATTACK_FLASH]->GetMaxFrame();
  if (++staff.attack_frame_frame_ > frames) staff.attack_frame_frame_ = -1;
}

void AdvanceFightingSprite(Staff& staff) {
  if (staff.sebId_ != RESHUMAN_SEB_TYPING_UP) {
    // A speed of 4 moves the hands every 6 ticks, and 9 or more moves them every tick. The lower
    // limit of 1 also keeps the remainder from dividing by zero.
    staff.AdvanceSebFrame(staff.sebFrameInterval_);
  } else if (staff.frame_ % std::max(FASTEST_TYPING - staff.GetSpeed(), 1) == 0) {
    staffing::AdvanceSprite(staff);
  }
}

}  // namespace

void Staff::ReadyToDevelop(bool isFukidashiCaller) {
  // From here on Update goes straight to UpdateDevelop and skips fading, health and tiles.
  state_ = STATE_DEVELOP;
  developState_ = DEVELOP_STATE_ENTRY;
  auraTime_ = attackCharge_ = frame2_ = 0;
  staffing::StartSprite(*this, RESHUMAN_SEB_WALK_RIGHT, sebFrame_, 1);
  isFukidashiCaller_ = isFukidashiCaller;
}

void Staff::UpdateDevelop() {
  AdvanceAttackFlash(*this);
  if (IsCeremony(developState_)) {
    const int steps = Canvas::GetInstance().CheckKeyState(Canvas::KEY_SELECT) ? HURRIED_STEPS : 1;
    // The state is looked up again for each step, so a hurried tick can run from one state into
    // the next. Once charging or the final pose is reached no case matches, and the remaining
    // steps do nothing.
    for (int step = 0; step < steps; ++step) {
      // clang-format off
      switch (developState_) {
        case DEVELOP_STATE_ENTRY:       UpdateEntry();      break;
        case DEVELOP_STATE_EIEIO:       UpdateEieio();      break;
        case DEVELOP_STATE_SIT_DOWN:    UpdateSitDown();    break;
        case DEVELOP_STATE_LEAVE_CHAIR: UpdateLeaveChair(); break;
      }
      // clang-format on
    }
  } else if (developState_ == DEVELOP_STATE_BANZAI) {
    staffing::AdvanceSprite(*this);
  } else {
    // clang-format off
    switch (developState_) {
      // A member that waits or is down matches no case, so only its sprite moves.
      case DEVELOP_STATE_CHARGE: UpdateCharge(); break;
      case DEVELOP_STATE_ATTACK: UpdateAttack(); break;
      case DEVELOP_STATE_DAMAGE: UpdateDamage(); break;
    }
    // clang-format on
    AdvanceFightingSprite(*this);
  }
  UpdateFukidashi();
  UpdateFukidashi_();
  staffing::CountTick(*this);
}

// The states

void Staff::UpdateEntry() {
  if (StepBesideChair(*this)) EnterDevelopState(*this, DEVELOP_STATE_EIEIO, RESHUMAN_SEB_EIEIO_RIGHT);
}

void Staff::UpdateEieio() {
  const int lastFrame = staffing::SpriteFrames(sebId_) - 1;
  // The comparison is with the frame just reached, and the frames only climb, so the cheer is
  // shouted once.
  if (sebFrame_ < lastFrame && ++sebFrame_ == CHEER_SHOUT_FRAME && isFukidashiCaller_) ShoutCheer(*this);
  // The step that reaches the last frame already counts as the first of the six held ones.
  if (sebFrame_ >= lastFrame && ++frame2_ >= CHEER_HOLD_STEPS) {
    EnterDevelopState(*this, DEVELOP_STATE_SIT_DOWN, RESHUMAN_SEB_WALK_LEFT);
  }
}

void Staff::UpdateSitDown() {
  ofx_ = std::max(ofx_ - 1, 0.0f);
  // Down at half the pace of the sideways move, on even frames only. The clamps make both offsets
  // land on exactly 0, which the test below relies on.
  ofy_ = std::max(frame_ % 2 == 0 ? ofy_ - 1 : ofy_, 0.0f);
  if (ofx_ == 0 && ofy_ == 0) {
    EnterDevelopState(*this, DEVELOP_STATE_CHARGE, RESHUMAN_SEB_TYPING_UP);
    // Without this the first throw would have no freshly rolled power, as UpdateAttack rolls only
    // for those after it.
    DecidePower();
    attack_frame_frame_ = -1;
  }
  staffing::AdvanceSprite(*this, 2);
}

void Staff::UpdateCharge() {
  // Sleep stops the charge and the aura's clock alike. A time of 50 runs out on the 51st tick,
  // when it falls below zero.
  if (Check(FLAG_SLEEPING)) {
    if (--bodyStateTime_ < 0) RecoverBodyState();
    return;
  }
  // A speed of 10 fills the charge in ten additions, or 50 ticks. What goes over 100 is dropped:
  // at 45 the third addition reaches 135 and the count restarts from 0.
  if (frame_ % CHARGE_INTERVAL == 0) attackCharge_ += GetSpeed();
  if (attackCharge_ >= FULL_CHARGE) {
    attackCharge_ = 0;
    // With no living enemy the charge is spent without a throw.
    if (enemy_ && enemy_->IsAlive()) Strike(*this);
  }
  if (auraTime_ > 1) {
    --auraTime_;
  } else {
    EndAura();
  }
}

void Staff::UpdateAttack() {
  if (++frame2_ < ATTACK_TICKS) return;
  frame2_ = attackCharge_ = 0;
  // At 20 percent of hit points a member is already careless, but never while debugging.
  const bool isCareless = !Battlefield::Get().IsDebug() && GetHpRatio() <= BUG_HP;
  // This has to come first: DecidePower picks the kind of power by it, and ShowCharging reads a
  // speed that it triples.
  isProduceBug_ = isCareless && staffing::Chance(BUG_CHANCE);
  DecidePower();
  ShowCharging(*this, 0);
  developState_ = DEVELOP_STATE_CHARGE;
}

void Staff::UpdateDamage() {
  if (++frame2_ < DAMAGE_TICKS) return;
  // Being down outranks a finished step. A return to charging doesn't roll again, so a member hit
  // in mid-attack keeps its power_ and its bug for the next throw.
  if (hp_ < 1) {
    ChangeStateToDown();
  } else if (stepFinished_) {
    ChangeStateToWait();
    staffing::Trace("攻撃食らって、10フレーム経過して、HPまだ残ってて、ステップ終了してる");
  } else {
    // A sleeping member's sprite is left alone until RecoverBodyState.
    if (!Check(FLAG_SLEEPING)) ShowCharging(*this, 0);
    developState_ = DEVELOP_STATE_CHARGE;
    staffing::Trace("ダメージ状態から戻る");
  }
}

void Staff::UpdateLeaveChair() {
  // Mirrors UpdateSitDown: up by one on even frames, to 4 at most.
  ofy_ = std::min(frame_ % 2 == 0 ? ofy_ + 1 : ofy_, BESIDE_CHAIR);
  if (StepBesideChair(*this)) EnterDevelopState(*this, DEVELOP_STATE_BANZAI, RESHUMAN_SEB_BANZAI_RIGHT);
}

// What the battle screen orders

void Staff::OnStartStep() {
  frame2_ = 0;
  stepFinished_ = false;
  if (!IsAlive()) return;
  // Keeps the current frame, so that the hands don't jump when a step starts.
  ShowCharging(*this, sebFrame_);
  developState_ = DEVELOP_STATE_CHARGE;
}

void Staff::OnFinishStep() {
  // Stays set so that a member hit after the end of the step goes back to waiting instead of
  // charging.
  stepFinished_ = true;
  ChangeStateToWait();
}

void Staff::OnFinishDevelop() {
  OnFinishStep();
  OverwriteOriginalFields();
}

void Staff::OverwriteOriginalFields() {
  // The fighter is a copy and holds its original only weakly. If that is gone, nothing is written.
  const std::shared_ptr<Staff> original = original_.lock();
  if (!original) return;
  // A member that fell comes back with 1 hit point, not 0.
  original->hp_ = std::max(hp_, 1);
  original->auraGauge_ = auraGauge_;
}

void Staff::ChangeStateToWait() {
  staffing::Trace("changeStateToWait呼ばれた");
  // A member that isn't alive keeps its state, so a last hit still runs through UpdateDamage to
  // being down.
  if (!IsAlive()) return;
  staffing::StartSprite(*this, RESHUMAN_SEB_WAIT_UP, 0, 1);
  developState_ = DEVELOP_STATE_WAIT;
}

void Staff::ChangeStateToDown() {
  if (staffing::Chance(DOWN_PHRASE_CHANCE)) AddFukidashi_(DOWN_PHRASES);
  staffing::StartSprite(*this, RESHUMAN_SEB_WAIT_UP, 0, 0);
  // UpdateDevelop has no case that leaves this state, and the orders for steps pass over members
  // that aren't alive.
  developState_ = DEVELOP_STATE_DOWN;
  surroundings::StartHint(EventIds::EV_FIRST_STAFF_DOWN);
}
