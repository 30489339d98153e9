/*
 * Opens meetings and plays them to their end through the robot. OpenMeeting hands out the model
 * behind the screen, so that WatchMeeting can follow its step_, while FinishMeeting needs no model
 * and finds the open screen by itself.
 */
#include "robot/Meetings.h"

#include "game/data/tables/Balance.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Meeting.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/ideas/SubFormMeeting.h"
#include "robot/Robot.h"

void OpenMeetingTab(Robot& robot) {
  MenuForm& menu = *FormManager::GetInstance()->menuForm_;
  menu.SelectMenu(MenuForm::MENU_MEETING);
  robot.SettleUntil([&] { return robot.TopType() == SubForm::TYPE_MEETING_MENU && !menu.IsSliding(); });
  robot.Settle();
}

Ref<Meeting> OpenMeeting(Robot& robot, int type) {
  if (type == Meeting::TYPE_SPECIAL) robot.Company().AddCoin(Balance::MEETING_COIN_NUM);
  const Ref<SubForm> screen = SubForm::CreateMeeting(type, false);
  robot.Open(screen);
  robot.Settle();
  return screen->As<SubFormMeeting>().meeting_;
}

void WatchMeeting(Robot& robot, const Meeting& meeting, int step) {
  robot.SettleUntil([&] { return meeting.step_ == step && robot.TopType() == SubForm::TYPE_MEETING; });
}

void FinishMeeting(Robot& robot) {
  constexpr int TAPS_MAX = 200;
  // The held reference identifies this one screen: the loop ends when it is gone or another
  // meeting has taken its place, and doesn't start without one.
  const Ref<SubFormMeeting> screen = FindSubForm<SubFormMeeting>();
  for (int taps = 0; screen && FindSubForm<SubFormMeeting>() == screen; ++taps) {
    if (taps > TAPS_MAX) robot.Fail("the meeting doesn't end");
    // With something else on top, it waits until the meeting is back or dead; taps are meant for
    // the meeting alone.
    if (robot.Top() != screen) {
      robot.SettleUntil([&] { return robot.Top() == screen || !screen->IsAlive(); });
    } else if (screen->meeting_->step_ == Meeting::STEP_START && !screen->meeting_->isSkipBattle_) {
      // A meeting whose battle is skipped isn't started by this button and goes on to the cases
      // below.
      robot.Tap("スタート");
    } else if (robot.Has(GameView::ID_KEYPRESS, GameView::KEYID_SELECT)) {
      robot.Hold(GameView::ID_KEYPRESS, GameView::KEYID_SELECT, 8);
    } else if (!robot.TapAnywhere()) {
      robot.Step();
    }
  }
}
