/*
 * Opens the new game's screen from the title and checks what it offers and what the company
 * becomes. The first test makes its choices, starts the game and compares the company with them,
 * then continues in a second session to see that it was saved. The other opens and leaves the
 * screen repeatedly to show that no choice is carried over.
 */
#include <gmock/gmock.h>

#include <set>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/people/JobData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/system/SubFormStartGame.h"
#include "robot/GameTest.h"

namespace {

using NewGameTest = GameTest;

// Needs the title to be on top. The plain reference does not keep the form alive.
SubFormStartGame& OpenNewGame(Robot& robot) {
  robot.Tap("ゲームスタート");
  return *robot.WaitFor<SubFormStartGame>();
}

TEST_F(NewGameTest, TheCompanyBeginsAsChosenAndIsThereAfterARestart) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    const SubFormStartGame& screen = OpenNewGame(robot);
    // A set keeps equal names once, so a size of 3 proves that the opening, the button and the
    // keys each gave a different one.
    std::set<std::string> suggestions{screen.CompanyName()};
    robot.Tap("ﾗﾝﾀﾞﾑ");
    suggestions.insert(screen.CompanyName());
    for (const char* key : {"down", "up", "return"}) robot.Press(key);
    suggestions.insert(screen.CompanyName());
    EXPECT_EQ(suggestions.size(), 3u);
    robot.WillType("Acme");
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 0);
    robot.WaitUntil([&] { return robot.Shows("Acme"); });

    const int firstCard = screen.FirstGenre();
    robot.Tap(GameView::ID_DLGSEL, GameView::VALUE_1 | 1);
    const int genre = screen.FirstGenre();
    EXPECT_NE(genre, firstCard);
    // Read before the start, to be looked up among the company's staff by id afterwards.
    const Array<Ref<Staff>> team = screen.FirstStaff();
    robot.Tap("ゲームスタート!");
    robot.SettleUntil([&] { return RefCast<GameForm>(robot.Top()) && robot.Has(GameView::ID_MAINMENU, 0); });

    EXPECT_THAT(AppData::GetInstance()->ideaList_, testing::Contains(DataManager::GetInstance()->ideaData_[genre]));
    EXPECT_EQ(robot.Company().GetStaffsNum(), 3);
    for (const Ref<Staff>& member : team) EXPECT_TRUE(robot.Company().IsExistStaff(member->staffData_->id_));
    // Ending the session while the auto-save is still reserved could leave the next one nothing to
    // continue.
    robot.WaitUntil([] { return !AppData::GetInstance()->IsReservedAutoSave(); });
    robot.Settle();
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().companyName_, "Acme\b");
  });
}

TEST_F(NewGameTest, EveryOpeningStartsOverWithThreeDifferentPeople) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    // Every round ends on a card other than 0, so from the second round on the check for 0 proves
    // a fresh start. Repeating also gives a chance duplicate among the three people more occasions
    // to show.
    for (int opening = 0; opening < 12; ++opening) {
      SubFormStartGame& screen = OpenNewGame(robot);
      EXPECT_EQ(screen.GetTouchValue(GameView::VALUE_1, 0), 0);
      std::set<StaffData*> rows;
      for (const Ref<Staff>& member : screen.FirstStaff()) rows.insert(member->staffData_);
      EXPECT_EQ(rows.size(), 3u);
      EXPECT_EQ(screen.FirstStaff()[0]->GetAttribute(), JobData::ATTRIBUTE_PROGRAMMER);

      robot.Press("left");  // to the last card
      EXPECT_GT(screen.GetTouchValue(GameView::VALUE_1, 0), 0);
      robot.Back();
      EXPECT_EQ(screen.GetResult(), SubFormStartGame::RESULT_BACK);
    }
  });
}

}  // namespace
