/*
 * Shows the meeting menu, the idea list and the stages of a meeting. Most meeting scenes come from
 * one builder, which opens a meeting, starts it, watches it up to a given step and then lets some
 * more frames pass. The company maker decides whether the ideas are already known, and the shared
 * way out finishes the meeting before it leaves.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/projects/Meeting.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Meetings.h"
#include "robot/Scene.h"

namespace {

/// Every idea is found, in all the states that a card can show, and the full meeting is new on the menu.
void CompanyWithAllIdeas(Robot& robot) {
  for (IdeaData* idea : DataManager::GetInstance()->ideaData_) {
    // The remainders spread the states over the ids. Idea 4, for example, gets 5 pieces and 28
    // know-how, is clear but not new, and has best rank 5.
    idea->Add(1 + idea->id_ % 12);
    idea->AddKnowHow(idea->id_ * 7 % 100);
    idea->new_ = idea->id_ % 3 == 0;
    idea->clear_ = idea->id_ % 2 == 0;
    idea->bestRank_ = 1 + idea->id_;
    // Ids 4, 9, 14 and so on lose their whole stock again, which gives cards of ideas that were
    // found but are used up.
    if (idea->id_ % 5 == 4) idea->Sub(idea->num_);
  }
  robot.Company().AddMenu(Player::MENU_REAL_MEETING);
}

void OpenIdeaList(Robot& robot) { robot.Open(SubForm::CreateSubForm(SubForm::TYPE_IDEA_LIST)); }

void ShowEmptyIdeaTab(Robot& robot) {
  for (IdeaData* idea : DataManager::GetInstance()->ideaData_) {
    // The comma joins both assignments into one statement, so the condition covers the two of
    // them.
    if (idea->type_ == IdeaData::TYPE_METHOD) idea->find_ = false, idea->num_ = 0;
  }
  OpenIdeaList(robot);
  robot.Settle();
  robot.Tap("開発手法");
}

void FinishMeetingAndLeave(Robot& robot) {
  FinishMeeting(robot);
  robot.Leave();
}

/// So many frames into a step. The chair of a special meeting finds a second idea.
Scene MeetingScene(std::string name, int type, int step, int frames = 0, CompanyMaker company = Companies::New) {
  // Captures by value, because the scene runs long after this function has returned and its
  // parameters are gone.
  const auto way = [=](Robot& robot) {
    robot.Company().avatar_->ChangeType(Avatar::TYPE_FIND_IDEA);
    const Ref<Meeting> meeting = OpenMeeting(robot, type);
    // The start step is the form before the button is tapped, so frames has no effect for it.
    if (step == Meeting::STEP_START) return;
    robot.Tap("スタート");
    // Steps are compared by number. To get beyond the new idea, the robot has to accept it, and
    // the button is tapped only when the idea is complete and the meeting form is on top again.
    if (step > Meeting::STEP_GET_IDEA) {
      robot.SettleUntil([&] { return meeting->isGetIdeaComplete_ && robot.TopType() == SubForm::TYPE_MEETING; });
      robot.Tap("ゲット!");
    }
    WatchMeeting(robot, *meeting, step);
    robot.Step(frames);
  };
  return {std::move(name), company, way, FinishMeetingAndLeave};
}

void ShowFriendAsChair(Robot& robot) {
  const Ref<Meeting> meeting = OpenMeeting(robot, Meeting::TYPE_SPECIAL);
  // The friend is set before GetAvatar() is asked, so that the type can follow the new chair. The
  // list must not be empty, hence the company with friends.
  meeting->friendCompany_ = AppData::GetInstance()->friendCompanyList_[0];
  meeting->avatarType_ = meeting->GetAvatar()->GetTypeA();
}

void HoldMeetingsInARow(Robot& robot) {
  const Ref<Meeting> meeting = OpenMeeting(robot, Meeting::TYPE_NORMAL);
  robot.Tap(GameView::ID_DLGCMD, GameView::VALUE_SELECT | 1);
  // Stops with the idea on show and not yet accepted; the way out deals with the rest of the
  // meeting.
  robot.SettleUntil([&] { return meeting->isGetIdeaComplete_ && robot.TopType() == SubForm::TYPE_MEETING; });
}

const Scenes IDEA_SCENES{
    {"meeting-menu", Companies::New, OpenMeetingTab},
    {"meeting-menu-full", CompanyWithAllIdeas, [](Robot& robot) { OpenMeetingTab(robot), robot.Press("down"); }},
    {"idea-list", Companies::New, OpenIdeaList},
    {"idea-list-full", CompanyWithAllIdeas, OpenIdeaList},
    {"idea-list-empty", Companies::New, ShowEmptyIdeaTab},

    MeetingScene("meeting-start", Meeting::TYPE_NORMAL, Meeting::STEP_START),
    MeetingScene("meeting-entrance", Meeting::TYPE_NORMAL, Meeting::STEP_READY),
    MeetingScene("meeting-eggs", Meeting::TYPE_NORMAL, Meeting::STEP_BATTLE, 70),
    MeetingScene("meeting-whiteboard", Meeting::TYPE_NORMAL, Meeting::STEP_IDEA_EXPLOSION, 18),
    MeetingScene("meeting-white-out", Meeting::TYPE_NORMAL, Meeting::STEP_WHITE_OUT),
    MeetingScene("meeting-blind", Meeting::TYPE_NORMAL, Meeting::STEP_WHITE_IN, 10),
    MeetingScene("meeting-new-idea", Meeting::TYPE_NORMAL, Meeting::STEP_GET_IDEA, 75),
    MeetingScene("meeting-known-idea", Meeting::TYPE_NORMAL, Meeting::STEP_GET_IDEA, 30, CompanyWithAllIdeas),
    {"meeting-in-a-row", Companies::New, HoldMeetingsInARow, FinishMeetingAndLeave},
    MeetingScene("meeting-special", Meeting::TYPE_SPECIAL, Meeting::STEP_START),
    {"meeting-special-friend", Companies::WithFriends, ShowFriendAsChair},
    MeetingScene("meeting-special-eggs", Meeting::TYPE_SPECIAL, Meeting::STEP_BATTLE, 150),
    MeetingScene("meeting-special-idea", Meeting::TYPE_SPECIAL, Meeting::STEP_GET_IDEA, 75),
    // To be looked at with --frames 7
    MeetingScene("meeting-end", Meeting::TYPE_NORMAL, Meeting::STEP_FADE_OUT),
    MeetingScene("meeting-special-end", Meeting::TYPE_SPECIAL, Meeting::STEP_WHITE_OUT2),
};

}  // namespace
