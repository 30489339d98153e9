/*
 * Leads the robot from the launch to a quiet office and back to it from other screens. The roads
 * rest on SettleUntil(), which taps notices away through DismissNotice() and otherwise lets a
 * frame pass until its condition holds. Start() and Continue() share GoToTitle() and EnterOffice()
 * and differ in whether a company exists already.
 */
#include <algorithm>

#include "framework/app/screen/Canvas.h"
#include "framework/forms/FormManagerBase.h"
#include "game/online/friends/FriendForm.h"
#include "game/play/TitleForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/SubForm.h"
#include "robot/Robot.h"

namespace {

/// Screens that only tell something, and those that close by themselves.
constexpr int NOTICES[] = {SubForm::TYPE_TALK,           SubForm::TYPE_EVENT,        SubForm::TYPE_NEWS,
                           SubForm::TYPE_TODAY_EVENT,    SubForm::TYPE_LOGIN_NOTICE, SubForm::TYPE_RANK_UP,
                           SubForm::TYPE_DOWNLOAD_EVENT, SubForm::TYPE_LOGIN_BONUS,  SubForm::TYPE_GIFT_GET};
// DismissNotice() leaves these alone, but Settle() doesn't take them for a resting place.
constexpr int PASSING[] = {SubForm::TYPE_AUTO_SAVE, SubForm::TYPE_GET_SERVER_TIME, SubForm::TYPE_FRIEND_DATA,
                           SubForm::TYPE_WAIT};
constexpr int QUIET_FRAMES = 6;

bool IsAmong(std::span<const int> types, int type) { return std::ranges::find(types, type) != types.end(); }

bool HasBackKey(const FormBase& form) { return form.GetRightSoftLabel() && !form.GetRightSoftLabel()->empty(); }

bool IsOfficeQuiet(const Robot& robot) {
  const Ref<GameForm> office = RefCast<GameForm>(robot.Top());
  return office && office->state_ == GameForm::STATE_NORMAL;
}

}  // namespace

Player& Robot::Company() const { return *AppData::GetInstance()->player_; }

void Robot::RegisterNickname() {
  // The answer has to be ready before the tap that opens the panel.
  WillType("Robo");
  Tap("ここをタッチ");
  // In a window frames are quicker than the guard that follows the panel.
  WaitUntil([&] { return Shows("Robo") && !Canvas::GetInstance().CheckInputGuard(); });
  Tap("OK");
}

void Robot::GoToTitle() {
  WaitUntil([&] { return RefCast<FriendForm>(Top()) || RefCast<TitleForm>(Top()); });
  if (RefCast<FriendForm>(Top())) RegisterNickname();
  WaitFor<TitleForm>();
  // Seeded only here, so that numbers drawn during the boot don't matter. The complement gives the
  // second generator another seed: 1 becomes -2.
  AppData::random_.SetSeed(setup_.seed);
  Lib::random_.SetSeed(~setup_.seed);
  // The tap makes its own steps, so the entries are looked for again at once.
  WaitUntil([&] { return Has(0, 0) || (TapAnywhere() && Has(0, 0)); });
}

void Robot::Start(CompanyMaker prepare) {
  GoToTitle();
  Tap("ゲームスタート");
  WaitUntil([&] { return !RefCast<TitleForm>(Top()); });
  if (TopType() != SubForm::TYPE_START_GAME) Fail("the data folder has a company already: Continue() opens it");
  WaitFor(SubForm::TYPE_START_GAME);
  Step(5);
  Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 2);
  EnterOffice();
  if (!prepare) return;
  prepare(*this);
  Settle();
}

void Robot::Continue() {
  GoToTitle();
  Tap("ゲームスタート");
  EnterOffice();
}

void Robot::EnterOffice() {
  SettleUntil([&] { return IsOfficeQuiet(*this); });
  // The office can be quiet for a single frame before the next notice comes, so it has to stay so.
  Settle();
}

// Returns true after a tap, which has used up frames, and false when the caller has to step. A
// dialog with several buttons is left for the test to answer.
bool Robot::DismissNotice() {
  const int type = TopType();
  if (type == SubForm::TYPE_DIALOG) return TapAnywhere();  // only one with a single button takes that
  if (type == SubForm::TYPE_LOGIN_NOTICE) return Tap(GameView::ID_DLGSEL, GameView::VALUE_SELECT | 1), true;
  if (type == SubForm::TYPE_GET_EVENT) return Tap(GameView::ID_KEYCLICK, 0), true;
  if (!IsAmong(NOTICES, type)) return false;
  if (TapAnywhere()) return true;
  if (!HasBackKey(*Top())) return false;
  Back();
  return true;
}

void Robot::SettleUntil(const std::function<bool()>& condition, int limit, Place place) {
  // Measured by the program's own count, because taps take frames as well as the steps below.
  const std::int64_t end = player_->FrameCount() + limit;
  while (!condition()) {
    if (player_->FrameCount() > end) FailToSee(std::to_string(limit) + " frames", place);
    if (!IsReady() || !DismissNotice()) Step();
  }
}

void Robot::SettleUntil(int type, int limit, Place place) {
  SettleUntil([&] { return TopType() == type && IsReady(); }, limit, place);
}

// Quiet checks have to follow each other six times, on a form that stays on top. A one-button
// dialog is tapped away at the first check, while one with a choice stays and ends the wait.
void Robot::Settle(Place place) {
  int quiet = 0;
  const auto isQuiet = [&] {
    const bool waits = IsReady() && !IsAmong(NOTICES, TopType()) && !IsAmong(PASSING, TopType());
    quiet = waits ? quiet + 1 : 0;
    return quiet >= QUIET_FRAMES && framesOnTop_ >= QUIET_FRAMES;
  };
  SettleUntil(isQuiet, 4 * USUAL_LIMIT, place);
}

// A screen with neither a soft key nor an area to tap is settled again and again until the limit
// ends it.
void Robot::Leave() {
  const std::int64_t end = player_->FrameCount() + 2 * USUAL_LIMIT;
  for (Settle(); !RefCast<GameForm>(Top()); Settle()) {
    if (player_->FrameCount() > end) Fail("this screen can't be left");
    HasBackKey(*Top()) ? Back() : static_cast<void>(TapAnywhere());
  }
}

void Robot::Save() { AppData::GetInstance()->SaveGame(true, true); }

void Robot::Open(const Ref<MyFormBase>& form, Place place) {
  FormManagerBase::GetInstance()->Push(form);
  SettleUntil([&] { return Top() == form && IsReady(); }, USUAL_LIMIT, place);
}
