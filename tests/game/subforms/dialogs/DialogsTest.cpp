/*
 * Plays message dialogs, talks, event popups and the sort menu with the robot as the user and
 * checks what each leaves behind: a result, a text on screen or a changed balance. A test starts a
 * game inside Play, opens a sub-form, sends it taps or keys and then compares it with robot.Top()
 * to learn whether it has closed. Where a result is needed, the form is kept in a Ref so that it
 * can still be asked after it has left the stack.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/staff/Staff.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/dialogs/SubFormDialog.h"
#include "robot/GameTest.h"

namespace {

using DialogsTest = GameTest;

TEST_F(DialogsTest, ADialogAnswersWithItsButton) {
  struct Case {
    const char* buttons;
    std::function<void(Robot&)> answer;
    int result;
    bool cancelled;
  };
  // Back cancels and answers with the last button: 1 for Tea and Coffee, 0 where there are no
  // buttons. A tap beside the buttons closes only the dialog that has none; in the fourth row it
  // must leave the dialog open, or Tea could not be tapped afterwards. In the last row one press
  // of left followed by return has to land on C, index 2.
  const Case cases[] = {
      {"", [](Robot& robot) { robot.TapAt(5, 100); }, 0, false},
      {"", &Robot::Back, 0, true},
      {"Tea\tCoffee", [](Robot& robot) { robot.Tap("Coffee"); }, 1, false},
      {"Tea\tCoffee", [](Robot& robot) { robot.TapAt(5, 100), robot.Tap("Tea"); }, 0, false},
      {"Tea\tCoffee", &Robot::Back, 1, true},
      {"A\tB\tC", [](Robot& robot) { robot.Press("left"), robot.Press("return"); }, 2, false},
  };
  Play([&](Robot& robot) {
    robot.Start();
    for (const Case& c : cases) {
      // The pointer difference is the index of the row, which works only because c is a reference
      // into the array and not a copy.
      SCOPED_TRACE(&c - cases);
      const Ref<SubForm> dialog = SubForm::CreateDialog("Well?", c.buttons);
      robot.Open(dialog);
      robot.Step(4);
      c.answer(robot);
      ASSERT_NE(robot.Top(), dialog);
      EXPECT_EQ(dialog->GetResult(), c.result);
      EXPECT_EQ(dialog->As<SubFormDialog>().WasCancelled(), c.cancelled);
    }

    const Ref<SubForm> zooming = SubForm::CreateDialog("Well?");
    // Pushed directly instead of through robot.Open, so that the key arrives before the dialog has
    // had a single step.
    FormManager::GetInstance()->Push(zooming);
    robot.Press("return");
    robot.Step(5);
    EXPECT_EQ(robot.Top(), zooming) << "a press during the zoom counted";
  });
}

TEST_F(DialogsTest, ATalkCompletesEachPageBeforeItTurnsIt) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Company().companyName_ = "Acme";
    // The long tail keeps the first page from being complete when return is pressed, so that press
    // has to finish the text instead of turning the page.
    const std::string slow(100, 'z');
    // Tabs separate the pages as well as the names. <0> and <1> become Ann and Bob, while <2> has
    // no third name and stays as it is. The empty and the blank page in the middle must be
    // skipped, because a single tap has to lead from the first page to "Bob<2>", and the tab at
    // the end must not add another page.
    const Ref<SubForm> talk = SubForm::CreateTalk("<0> of <name> " + slow + "\t\t \t<1><2>\t", "Ann\tBob");
    robot.Open(talk);
    robot.Press("return");
    EXPECT_TRUE(robot.Shows("Ann of Acme"));
    robot.Tap(GameView::ID_DLGCMD, 0);
    robot.Step(10);
    EXPECT_TRUE(robot.Shows("Bob<2>"));
    robot.Tap(GameView::ID_DLGCMD, 0);
    EXPECT_NE(robot.Top(), talk);

    // With nothing but blank pages the talk has to go away by itself, since no input is sent.
    const Ref<SubForm> silence = SubForm::CreateTalk("\t \t", std::nullopt);
    FormManager::GetInstance()->Push(silence);
    robot.Step(2);
    EXPECT_NE(robot.Top(), silence);
  });
}

TEST_F(DialogsTest, ATalkNamesItsSpeakerAndLeavesThePresidentAsHeWas) {
  Play([](Robot& robot) {
    robot.Start();
    Avatar& president = *robot.Company().avatar_;
    president.SetName("Chief");
    const Ref<Staff> leader = robot.Company().GetLeader();
    const std::pair<int, std::string> speakers[] = {
        {TalkData::TYPE_PRESIDENT, "Chief"},
        {TalkData::TYPE_STAFF, leader->GetFullName()},
        {TalkData::TYPE_PLATFORM1, DataManager::GetInstance()->platformData_[1]->name_ + "担当者"},
    };
    for (const auto& [type, name] : speakers) {
      TalkData row;
      row.charIndex_ = type;
      row.strDat_ = {"Hello"};
      robot.Open(SubForm::CreateTalk({.talk = &row, .staff = leader}));
      EXPECT_TRUE(robot.Shows(name)) << name;
      robot.Settle();
    }
    // Checked after the last talk has settled, so that whatever a talk turned must have been
    // turned back.
    EXPECT_EQ(president.headFlip_ + president.bodyFlip_, 0);

    TalkData withoutSpeaker;
    withoutSpeaker.charIndex_ = TalkData::TYPE_STAFF;
    // A staff speaker without a staff member has to be refused while the talk is created, before
    // there is a form to push.
    EXPECT_THROW(SubForm::CreateTalk({.talk = &withoutSpeaker}), ArgumentException);
  });
}

TEST_F(DialogsTest, AnEventPaysItsRewardOnceWhenItIsDismissed) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const ItemData* item = DataManager::GetInstance()->itemData_[3];
    // The item reward below has to be added even though the capacity is 0.
    company.itemCapacity_ = 0;
    // A reward is its command followed by the arguments: {SCR_SPECIAL_COMMAND, 1, 2} raises
    // counter 1 by 2, and {SCR_GET_ITEM, 3} adds one piece of item 3. The amount is a function
    // because it is read again after each tap. The last row carries 700 under a command that must
    // pay nothing.
    const struct {
      Array<int> reward;
      std::function<std::int64_t()> amount;
      int gain;
    } cases[] = {
        {{EventData::SCR_GET_MONEY, 700}, [&] { return company.GetMoney(); }, 700},
        {{EventData::SCR_GET_AWARD, 900}, [&] { return company.GetMoney(); }, 900},
        {{EventData::SCR_GET_COIN, 4}, [&] { return company.GetNumCoins(); }, 4},
        {{EventData::SCR_GET_ITEM, 3}, [&] { return item->num_; }, 1},
        {{EventData::SCR_SPECIAL_COMMAND, 1, 2}, [&] { return company.GetReleaseOptionEventNum(1); }, 2},
        {{EventData::SCR_GET_MEETING_POINT, 5}, [&] { return company.GetInspirationPoint(); }, 5},
        {{EventData::SCR_TALK, 700}, [&] { return company.GetMoney(); }, 0},
    };
    for (const auto& c : cases) {
      SCOPED_TRACE(c.reward[0]);
      const Ref<SubForm> popup = SubForm::CreateEvent(SubForm::EVENT_TYPE_HAPPY, "Yes!", std::nullopt, 0, c.reward);
      robot.Open(popup);
      // Read after the popup has opened, so a reward paid too early would already be included and
      // the gain expected at the end would be missing.
      const std::int64_t before = c.amount();
      robot.TapAnywhere();  // only completes the text
      ASSERT_EQ(robot.Top(), popup);
      EXPECT_EQ(c.amount(), before);
      robot.TapAnywhere();
      ASSERT_NE(robot.Top(), popup);
      EXPECT_EQ(c.amount(), before + c.gain);
    }
  });
}

TEST_F(DialogsTest, CoinsThatDontFitAreReported) {
  Play([](Robot& robot) {
    robot.Start();
    // Ten more would make 10005. The balance must stay at 9995 instead of being filled up part of
    // the way, and a dialog has to follow.
    robot.Company().numCoins_ = 9995;
    robot.Open(SubForm::CreateEvent(SubForm::EVENT_TYPE_HAPPY, "", std::nullopt, 0, {EventData::SCR_GET_COIN, 10}));
    robot.SettleUntil(SubForm::TYPE_DIALOG, 20);
    EXPECT_EQ(robot.Company().GetNumCoins(), 9995);
  });
}

TEST_F(DialogsTest, EveryEventScenePlaysOnAnEmptyFloor) {
  Play([](Robot& robot) {
    robot.Start();
    Room& floor = *robot.Company().GetRoom(0);
    while (const Ref<Staff> staff = floor.GetStaffRandom()) floor.RemoveStaff(staff);
    // Relies on the event types being consecutive numbers; a type outside these two ends is not
    // played.
    for (int type = SubForm::EVENT_TYPE_HAPPY; type <= SubForm::EVENT_TYPE_ALL_REST; ++type) {
      const Ref<SubForm> popup = SubForm::CreateEvent(type, "News", std::nullopt, 1, {});
      robot.Open(popup);
      robot.Step(80);
      robot.TapAnywhere();
      EXPECT_NE(robot.Top(), popup) << type;
    }
  });
}

TEST_F(DialogsTest, TheSortMenuKeepsTheChosenOrderForItsListOnly) {
  Play([](Robot& robot) {
    robot.Start();
    // A reference, so the checks at the end see what the menus have written in the meantime.
    const auto& saved = AppData::GetInstance()->save_->ints;
    const int planOrder = saved[AppData::SAVEI_PROPOSAL_LIST_SORT_ORDER];
    const auto sortIdeas = [&](const std::function<void()>& choose) {
      const Ref<SubForm> menu = SubForm::CreateSortMenu(SubForm::SORT_MEUE_TYPE_IDEA);
      robot.Open(menu);
      choose();
      return menu->GetResult();
    };
    EXPECT_EQ(sortIdeas([&] { robot.Tap("ノウハウ"); }), 2);
    // Backing out must also forget the moved selection. The next menu starts at 2 again, where one
    // step up gives 1; had this step been kept, it would give 0.
    EXPECT_EQ(sortIdeas([&] { robot.Press("up"), robot.Back(); }), -1);
    EXPECT_EQ(sortIdeas([&] { robot.Press("up"), robot.Press("return"); }), 1);
    EXPECT_EQ(saved[AppData::SAVEI_IDEA_LIST_SORT_ORDER], 1);
    EXPECT_EQ(saved[AppData::SAVEI_PROPOSAL_LIST_SORT_ORDER], planOrder);
  });
}

}  // namespace
