/*
 * Drives the idea menu and the reinforcement screens with a robot that taps, presses keys and
 * waits, then reads the game's own data to check the outcome. The path under test runs from the
 * idea menu through the choice of an item and a team to the result, which changes the idea's rank.
 * The tests work on the shared tables, so they clear the stock of reinforcing items or pick a
 * plain idea before they open a screen. Refused steps must leave screen, items and teams as they
 * were, and a result must count once even across a restart.
 */
#include "game/data/tables/events/EventData.h"
#include "game/model/office/Room.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Companies.h"
#include "robot/GameTest.h"
#include "robot/Reinforcements.h"

namespace {

class ReinforceTest : public GameTest {
 protected:
  static void TapEntry(Robot& robot, int index) { robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | index); }

  /// A tap on the entry brings this notice, and the screen stays.
  static void ExpectRefusal(Robot& robot, int index, const std::string& notice) {
    const int screen = robot.TopType();
    TapEntry(robot, index);
    // Gives the first tap time to act. If it has already opened the dialog, the top type differs
    // and the second tap is skipped, so it can't land on the dialog.
    robot.Step(3);
    if (robot.TopType() == screen) TapEntry(robot, index);  // the first tap only marked the entry under the cursor
    robot.WaitFor(SubForm::TYPE_DIALOG);
    robot.Step(10);
    EXPECT_TRUE(robot.Shows(notice)) << notice << robot.Describe();
    robot.Settle();
    EXPECT_EQ(robot.TopType(), screen) << notice;
  }

  static void DropReinforceItems() {
    // Empties the stock of each item with the reinforce flag, so that what the player holds
    // afterwards is just what the test adds.
    for (ItemData* item : DataManager::GetInstance()->itemData_) {
      if (item->Check(ItemData::FLAG_REINFORCE)) item->Sub(item->GetNum());
    }
  }
};

TEST_F(ReinforceTest, TheSwitchOnlyMovesAndTakesEffectOnClose) {
  Play([](Robot& robot) {
    robot.Start();
    IdeaData* genre = HoldPlainIdea(IdeaData::TYPE_GENRE);
    const EventData& notice = *DataManager::GetInstance()->eventData_[EventData::EV_FIRST_IDEA_NO_PROPOSAL];
    // Opens a new menu on each call and moves the switch to a side, 0 for on and 1 for off. The
    // focus follows at once, while the menu stays open.
    const auto openAndSwitch = [&](int side) {
      const Ref<SubForm> menu = SubForm::CreateIdeaMenu(genre);
      robot.Open(menu);
      robot.Tap(GameView::ID_DLGCMD, GameView::VALUE_FOCUS | side);
      robot.Step(5);
      EXPECT_EQ(menu->focus_, side);
      EXPECT_EQ(robot.TopType(), SubForm::TYPE_IDEA_MENU);
    };
    // Going back drops the choice: the switch stood on off, yet the genre is still active.
    openAndSwitch(1);
    robot.Back();
    robot.Settle();
    EXPECT_TRUE(genre->active_);

    // Entry 1 applies the chosen side, first off and then on again. The notice has run once after
    // both rounds, so the second round doesn't repeat it.
    for (const int side : {1, 0}) {
      openAndSwitch(side);
      TapEntry(robot, 1);
      robot.Settle();
      EXPECT_EQ(genre->active_, side == 0);
      EXPECT_EQ(notice.exeNum_, 1);
    }

    genre->Infinite();
    // Leaves this endless genre as the one active idea, the case in which the off side isn't
    // offered.
    for (IdeaData* other : DataManager::GetInstance()->ideaData_) other->active_ = other == genre;
    robot.Open(SubForm::CreateIdeaMenu(genre));
    robot.Step(5);
    EXPECT_FALSE(robot.Has(GameView::ID_DLGCMD, GameView::VALUE_FOCUS | 1)) << "the last endless genre stays on";
    ExpectRefusal(robot, 0, "複数の階に");
  });
}

TEST_F(ReinforceTest, TheKeyboardReachesTheSwitchAndBothButtons) {
  Play([](Robot& robot) {
    robot.Start();
    IdeaData* genre = HoldPlainIdea(IdeaData::TYPE_GENRE);
    robot.Open(SubForm::CreateIdeaMenu(genre));
    for (const char* key : {"down", "right", "return"}) {
      // Checked before each key, so neither "down" nor "right" may change the genre; the change
      // has to come with "return".
      EXPECT_TRUE(genre->active_);
      robot.Press(key);
      robot.Step(3);
    }
    robot.Settle();
    EXPECT_FALSE(genre->active_);
    EXPECT_TRUE(SubForm::OnStack().empty());
  });
}

TEST_F(ReinforceTest, RefusalsCostNothing) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    DropReinforceItems();
    IdeaData* idea = HoldPlainIdea(IdeaData::TYPE_CONTENT);
    robot.Open(SubForm::CreateIdeaMenu(idea));
    ExpectRefusal(robot, 0, "強化用アイテムを持っていません");
    robot.Leave();

    IdeaData* best = HoldPlainIdea(IdeaData::TYPE_METHOD);
    best->Infinite();
    // Lifts the idea by just the ranks it still lacks. Endless and at the top, it has nothing to
    // gain from either effect.
    best->RankUp(IdeaData::RANK_MAX - best->GetRank());
    ItemData* item = nullptr;
    // One effect is in stock per round, so entry 0 is known. After the loop `item` is still the
    // rank-up item with one in stock, and the team screen below needs it.
    for (const auto& [effect, notice] : {std::pair(ItemData::REINFORCE_EFFECT_INFINITY, "すでに無限化"),
                                         std::pair(ItemData::REINFORCE_EFFECT_RANK_UP, "すでにランク5")}) {
      DropReinforceItems();
      item = ReinforceItem(effect);
      item->Add(1, true);
      robot.Open(SubForm::CreateReinforceItemSelect(best));
      ExpectRefusal(robot, 0, notice);
      robot.Leave();
    }

    Player& company = robot.Company();
    const Ref<SubForm> teams = SubForm::CreateReinforceTeamSelect(idea, item);
    robot.Open(teams);
    robot.Press("up");
    robot.Step(2);
    EXPECT_EQ(teams->select_, 4);
    // The order matters: floor 3 is emptied and floor 2 made busy just before their taps. That
    // leaves floor 1 as the last team, and its refusal says that one team is needed.
    ExpectRefusal(robot, 3, "4階はまだありません");
    company.GetRoom(2)->RemoveAllStaffs();
    ExpectRefusal(robot, 2, "3階には誰もいません");
    company.GetRoom(1)->BitOn(Room::FLAG_REINFORCING);
    ExpectRefusal(robot, 1, "2階はｱｲﾃﾞｱ強化中です");
    ExpectRefusal(robot, 0, "1ﾁｰﾑは必要です");
    EXPECT_EQ(item->GetNum(), 1);
    EXPECT_FALSE(company.CheckIdeaIsReinforcing(idea));
  });
}

TEST_F(ReinforceTest, OneItemBuysOneRank) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    DropReinforceItems();
    IdeaData* idea = HoldPlainIdea(IdeaData::TYPE_CONTENT);
    ItemData* item = ReinforceItem(ItemData::REINFORCE_EFFECT_RANK_UP);
    item->Add(2, true);
    const int rank = idea->GetRank();

    robot.Open(SubForm::CreateIdeaMenu(idea));
    TapEntry(robot, 0);
    robot.WaitFor(SubForm::TYPE_REINFORCE_ITEM_SELECT);
    TapEntry(robot, 1);
    robot.WaitFor(SubForm::TYPE_REINFORCE_TEAM_SELECT);
    robot.Step(5);
    EXPECT_TRUE(robot.Shows("時間かかります"));
    TapEntry(robot, 2);
    robot.WaitFor(SubForm::TYPE_REINFORCE_START);
    robot.Step(45);
    robot.TapAnywhere();
    robot.Settle();
    EXPECT_TRUE(SubForm::OnStack().empty());
    // Two were in stock, so one is gone as soon as the work has started, before its result is
    // known.
    EXPECT_EQ(item->GetNum(), 1);
    EXPECT_EQ(AppData::GetInstance()->save_->ints[AppData::SAVEI_LAST_REINFORCE_TEAM], 2);

    robot.Open(SubForm::CreateIdeaMenu(idea));
    ExpectRefusal(robot, 0, "は現在強化中です");
    robot.Leave();

    const Ref<Reinforce> work = robot.Company().GetReinforce(2);
    // Ends the work without the wait: success is fixed, and the elapsed time is set to the full
    // time required.
    work->success_ = true;
    work->elapsedTime_ = work->GetRequiredTime();
    robot.WaitFor(SubForm::TYPE_REINFORCE_COMPLETE);
    ShowReinforceResult(robot);
    robot.Tap("了解");
    robot.Step(2);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_REINFORCE_COMPLETE) << "the scene plays to its end";
    CloseReinforceResult(robot);
    EXPECT_TRUE(SubForm::OnStack().empty());
    EXPECT_EQ(idea->GetRank(), rank + 1);

    // An unsuccessful round brings the same result screens but leaves the rank where the first
    // round put it.
    EndReinforcement(robot, idea, false);
    ShowReinforceResult(robot);
    CloseReinforceResult(robot);
    EXPECT_EQ(idea->GetRank(), rank + 1);
  });
}

TEST_F(ReinforceTest, AKillDuringTheResultNeitherLosesNorRepeatsIt) {
  // Sums the ranks over the whole table, so the second session needs no pointer to the idea. A
  // lost result would give 0 and a repeated one 2.
  const auto ranksGained = [] {
    int ranks = 0;
    for (const IdeaData* idea : DataManager::GetInstance()->ideaData_) ranks += idea->refinedRank_;
    return ranks;
  };
  Play([&](Robot& robot) {
    robot.Start(Companies::Grown);
    ASSERT_EQ(ranksGained(), 0);
    EndReinforcement(robot, HoldPlainIdea(IdeaData::TYPE_CONTENT), true);
    // Saved while the result is still open, since the test never shows or closes it.
    robot.Save();
  });
  Later(1min);
  Play([&](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(ranksGained(), 1);
    EXPECT_FALSE(robot.Company().GetReinforce(1));
    EXPECT_FALSE(robot.Company().GetRoom(1)->IsInReinforce());
  });
}

}  // namespace
