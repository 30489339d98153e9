/*
 * Runs award ceremonies and the award list, and checks what they leave in the boxes, the award
 * flags, the event counters and the save slots. Attend sets a ceremony up, opens it and watches
 * it; the tests then read the state it wrote. Tables and save slots are shared by the whole game,
 * so a test puts the values it depends on in place before the ceremony or the list opens.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/games/AwardData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Ceremonies.h"
#include "robot/GameTest.h"
#include "robot/Sales.h"

class AwardsTest : public GameTest {
 protected:
  static constexpr int HIJACKED = 4, PUZZLES = 0;  // an award, and the genre of award 2

  static DataManager& Tables() { return *DataManager::GetInstance(); }
  static AwardData& Award(int id) { return *Tables().awardData_[id]; }
  // Returns a reference into the save itself, so the tests both preset and check a slot through
  // it.
  static int& Saved(int slot) { return AppData::GetInstance()->save_->ints[slot]; }
  static int Runs(int eventId) { return Tables().eventData_[eventId]->exeNum_; }
  static auto& Boxes(Robot& robot) { return robot.Company().GetTreasureBoxList(Player::TREASURE_BOX_GAME_AWARDS); }

  static void Attend(Robot& robot, int awardId, std::initializer_list<int> places) {
    PrepareCeremony(robot, awardId, places);
    robot.Open(SubForm::CreateGameAwards(awardId));
    WatchCeremony(robot);
  }
};

TEST_F(AwardsTest, EachPlaceGivesOneBoxAndTheGrandPrizePaysAndRevealsTheNextAward) {
  Play([](Robot& robot) {
    robot.Start();
    for (ItemData* item : Tables().itemData_) item->rank_ = 1;
    // Award 0 is a real id, so the slot starts at -1; a 0 left from before would make the check
    // after the ceremony meaningless.
    Saved(AppData::SAVEI_LAST_AWARD_DATA) = -1;
    const std::int64_t money = robot.Company().GetMoney();
    Attend(robot, 0, {0, 1, 2, 3, 5});

    ASSERT_EQ(Boxes(robot).Size(), 5);
    for (int i = 0; i < 5; ++i) EXPECT_GE(Boxes(robot).ElementAt(i)[2], 1);
    // Places 0, 1, 2, 3 and 5 set the bits 1 + 2 + 4 + 8 + 32 = 47, which is 0b101111; bit 4 stays
    // clear because place 4 was not won.
    EXPECT_EQ(Award(0).extraPrizeGetFlag_, 0b101111);
    EXPECT_EQ(Saved(AppData::SAVEI_LAST_AWARD_DATA), 0);
    EXPECT_EQ(Runs(EventData::EV_GAME_AWARDS_SELECT), 0);

    ReachAwardList(robot);
    EXPECT_EQ(robot.Company().GetMoney() - money, Award(0).GetPrize());
    RegisterForAward(robot, 1);
    EXPECT_EQ(Saved(AppData::SAVEI_CURRENT_GAME_AWARD), 1);
    robot.SettleUntil(SubForm::TYPE_TREASURE_LIST);
  });
}

TEST_F(AwardsTest, ALaterWinRunsTheOtherEventAndWithoutItemsThereIsNoBox) {
  Play([](Robot& robot) {
    robot.Start();
    for (ItemData* item : Tables().itemData_) item->flag_ &= ~ItemData::FLAG_AWARDS;
    // A run count of 1 marks the event of a first win as done, so this win has to run EVENT_EVERY
    // instead.
    Tables().eventData_[Award(0).event_[AwardData::EVENT_FIRST]]->exeNum_ = 1;
    Attend(robot, 0, {3});
    EXPECT_EQ(Runs(Award(0).event_[AwardData::EVENT_EVERY]), 1);
    EXPECT_EQ(Boxes(robot).Size(), 0);
  });
}

TEST_F(AwardsTest, ALostCeremonyGivesNothingAndAHijackNeedsNoMessage) {
  Play([](Robot& robot) {
    robot.Start();
    Award(HIJACKED).surpriseEventId_ = -1;
    Saved(AppData::SAVEI_LAST_AWARD_DATA) = -1;
    Attend(robot, HIJACKED, {});
    EXPECT_EQ(Boxes(robot).Size(), 0);
    EXPECT_EQ(Award(HIJACKED).extraPrizeGetFlag_, 0);
    EXPECT_EQ(Saved(AppData::SAVEI_LAST_AWARD_DATA), -1);
    // After a loss the event that leads to the award list has already run here, while after the
    // wins in the first test it is still to come.
    EXPECT_EQ(Runs(EventData::EV_GAME_AWARDS_SELECT), 1);
    EXPECT_EQ(Runs(Award(HIJACKED).event_[AwardData::EVENT_FIRST]), 0);
    ReachAwardList(robot);
  });
}

TEST_F(AwardsTest, TheListTellsWhatWinsAndWhatTheLatestFourTitlesWouldGet) {
  Play([](Robot& robot) {
    robot.Start();
    for (int i = 0; i < 5; ++i) {
      GameRecord& title = *AddSoldTitle(robot, "Title", Proposal::DEVELOP_POLICY_FREE);
      // The sums are 190, 180, 170, 160 and 150. The oldest title, with 190, is not among the
      // latest four, so the best is 180. Only title 3 has the genre of award 2, which leaves 160
      // there.
      title.params_ = {90 - 10 * i, 10, 20, 30, 40};
      title.genreId_ = i == 3 ? PUZZLES : PUZZLES + 1;
    }
    Award(2).find_ = true;
    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_GAME_AWARDS_SELECT));
    EXPECT_TRUE(robot.Shows("合計210で、もしかして。\n420で確実"));
    EXPECT_TRUE(robot.Shows("最高180"));
    robot.Press("right");
    EXPECT_TRUE(robot.Shows("最高160")) << "only puzzles count";
  });
}

TEST_F(AwardsTest, TheListOpensAtTheCurrentAwardAndClosesOnlyWithARegistration) {
  Play([](Robot& robot) {
    robot.Start();
    for (int id = 0; id < 7; ++id) Award(id).find_ = true;
    Saved(AppData::SAVEI_CURRENT_GAME_AWARD) = 6;
    const Ref<SubForm> list = SubForm::CreateSubForm(SubForm::TYPE_GAME_AWARDS_SELECT);
    robot.Open(list);
    EXPECT_EQ(list->select_, 6);
    EXPECT_EQ(list->touchScroll_, -59);

    // Backing out of the registration must leave both the current award and the challenged flag as
    // they were.
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 4);
    robot.WaitFor(SubForm::TYPE_GAME_AWARDS_REGISTER);
    robot.Back();
    robot.WaitFor(SubForm::TYPE_GAME_AWARDS_SELECT);
    EXPECT_EQ(Saved(AppData::SAVEI_CURRENT_GAME_AWARD), 6);
    EXPECT_FALSE(Award(4).isChallenged);

    RegisterForAward(robot, 4);
    EXPECT_EQ(Saved(AppData::SAVEI_CURRENT_GAME_AWARD), 4);
    EXPECT_TRUE(Award(4).isChallenged);
    EXPECT_TRUE(SubForm::OnStack().empty());
  });
}
