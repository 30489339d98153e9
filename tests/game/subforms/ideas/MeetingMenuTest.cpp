/*
 * Walks through the meeting tab and the idea list and checks which entries open, how news is
 * wrapped, and how tabs, marks and sorting behave. The tests bend the shared tables and the player
 * directly, for instance by emptying a tab or using up the points, before the form that reads them
 * is opened. What the forms did is then read from the same objects or from the screen.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/events/TodayEventData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"
#include "robot/Meetings.h"

namespace {

using MeetingMenuTest = GameTest;

DataManager& Tables() { return *DataManager::GetInstance(); }

// Entries 0 and 1 lead to the two kinds of meeting, entry 2 to the idea list.
void ChooseEntry(Robot& robot, int entry) {
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | entry);
  robot.Settle();
}

TEST_F(MeetingMenuTest, MeetingsOpenOnlyWhenTheyCanBeHeld) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    OpenMeetingTab(robot);
    company.ideaCapacity_ = 0;
    ChooseEntry(robot, 0);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_MEETING_MENU) << "the idea box is overfull";

    company.ideaCapacity_ = Balance::IDEA_CAPACITY_DEFAULT;
    // Without points entry 0 only triggers its event, and entry 1 does the same as long as its
    // menu hasn't been added. Both events are looked up afterwards to tell the two refusals apart.
    company.UseMeetingPoint(company.GetMeetingPoint());
    ChooseEntry(robot, 0);
    ChooseEntry(robot, 1);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_MEETING_MENU);
    EXPECT_TRUE(Tables().eventData_[EventData::EV_MEETING_POINT_NOT_ENOUGH]->IsExecuted());
    EXPECT_TRUE(Tables().eventData_[EventData::EV_UNKNOWN_MENU]->IsExecuted());

    company.AddMenu(Player::MENU_REAL_MEETING);
    ChooseEntry(robot, 1);
    EXPECT_TRUE(robot.Shows("担当変更"));
    EXPECT_FALSE(company.IsMenuDrawNew(Player::MENU_REAL_MEETING));
    robot.Back();
    robot.WaitFor(SubForm::TYPE_MEETING_MENU);

    company.AddMeetingPoint(1, true);
    ChooseEntry(robot, 0);
    EXPECT_FALSE(robot.Has(GameView::ID_DLGCMD, GameView::VALUE_SELECT | 1)) << "one point pays for no row of meetings";
    FinishMeeting(robot);
    EXPECT_TRUE(SubForm::OnStack().empty());
  });
}

TEST_F(MeetingMenuTest, EnglishNewsWrapsAtBlanksOrElseWithinTheWord) {
  setup_.language = "en";
  Play([](Robot& robot) {
    robot.Start();
    // The middle word has 42 letters and must break after the 40th, which puts "yz last" on a line
    // of its own. It also has to begin on a new line, so "first x" may not appear.
    for (TodayEventData* event : Tables().todayEventData_) event->text_ = "first " + std::string(40, 'x') + "yz last";
    OpenMeetingTab(robot);
    EXPECT_TRUE(robot.Shows(std::string(40, 'x')));
    EXPECT_TRUE(robot.Shows("yz last"));
    EXPECT_FALSE(robot.Shows("first x"));
    EXPECT_FALSE(robot.Shows("xy"));
  });
}

TEST_F(MeetingMenuTest, TheIdeaListClearsOnlyTheMarksOfIdeasThatWereLookedAt) {
  Play([](Robot& robot) {
    robot.Start();
    const AppData& world = *AppData::GetInstance();
    // Every idea is owned, marked as new and inactive, so any difference found later comes from
    // using the list.
    for (IdeaData* idea : Tables().ideaData_) idea->Add(1), idea->new_ = true, idea->active_ = false;
    const Array<IdeaData*> all = world.GetIdeaList(IdeaData::TYPE_ALL, false, false, true);
    const Array<IdeaData*> methods = world.GetIdeaList(IdeaData::TYPE_METHOD, false, false, true);
    OpenMeetingTab(robot);
    ChooseEntry(robot, 2);
    robot.Tap("開発手法");
    robot.Press("down");
    EXPECT_TRUE(all[0]->new_) << "not before the list closes";
    robot.Back();

    // Three ideas were selected: the first of the opening tab, the first method after the tab was
    // changed, and the sixth, since one press of down goes from index 0 to 5.
    for (IdeaData* idea : all) {
      EXPECT_EQ(!idea->new_, idea == all[0] || idea == methods[0] || idea == methods[5]) << idea->id_;
    }
    EXPECT_EQ(std::ranges::count_if(all, [](IdeaData* idea) { return idea->active_ && idea->IsInfinity(); }), 1);
  });
}

TEST_F(MeetingMenuTest, ThePageArrowsTurnToTheNextTabWithIdeas) {
  Play([](Robot& robot) {
    robot.Start();
    // Leaves the tab of methods without ideas, so the arrows have to pass over it.
    for (IdeaData* idea : Tables().ideaData_) {
      if (idea->type_ == IdeaData::TYPE_METHOD) idea->find_ = false, idea->num_ = 0;
    }
    const Ref<SubForm> list = SubForm::CreateSubForm(SubForm::TYPE_IDEA_LIST);
    robot.Open(list);
    robot.Settle();
    for (const auto& [arrow, tab] :
         {std::pair{GameView::KEYID_LEFT, 2}, {GameView::KEYID_LEFT, 1}, {GameView::KEYID_RIGHT, 2}}) {
      robot.Tap(GameView::ID_ARROW, arrow);
      EXPECT_EQ(list->page_, tab);
    }
  });
}

TEST_F(MeetingMenuTest, TheChosenOrderSortsTheOtherTabsToo) {
  Play([](Robot& robot) {
    robot.Start();
    const Array<IdeaData*> methods = AppData::GetInstance()->GetIdeaList(IdeaData::TYPE_METHOD, false, false, true);
    // Only the last method gets know-how, so sorting by it must bring that one into view. The
    // order is chosen on the opening tab and looked at on another.
    methods.back()->AddKnowHow(9);
    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_IDEA_LIST));
    robot.Settle();
    robot.Tap("並び順");
    robot.Tap("ノウハウ");
    robot.WaitFor(SubForm::TYPE_IDEA_LIST);
    robot.Tap("開発手法");
    EXPECT_TRUE(robot.Shows(methods.back()->name_));
  });
}

}  // namespace
