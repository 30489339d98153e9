/*
 * Ends the first Play block in the middle of a scene, usually just after a save was forced there,
 * and loads the game in a second block to see what was stored. Many checks compare two facts with
 * each other instead of with fixed values, so it does not matter which side of the exchange the
 * save fell on as long as both agree. Others require the state from before the scene, or a report,
 * ceremony or offer that is still due. To make the result readable, tests first bring money, items
 * or ideas to a known amount.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/events/MailData.h"
#include "game/data/tables/games/GameFestData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/online/friends/MyFriend.h"
#include "game/online/mail/Mail.h"
#include "game/online/mail/MailForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Bonuses.h"
#include "robot/Friendships.h"
#include "robot/GameTest.h"
#include "robot/Presidents.h"
#include "robot/Sales.h"
#include "robot/Staffing.h"

namespace {

/// The program is closed amid a scene that has taken something and not yet given it. The next life finds both or
/// neither.
class SavesAmidScenesTest : public GameTest {
 protected:
  static DataManager& Tables() { return *DataManager::GetInstance(); }

  // Replaces the presents of the first mail row with a single one. Tests use it to set up the
  // letter, and again after loading to ask the same letter whether its present can still be taken.
  static MailData& LetterWith(int present, int value) {
    MailData& row = *Tables().mailData_[0];
    row.present_ = {{present, value}};
    return row;
  }

  static void TakePresent(Robot& robot) {
    robot.Open(MailForm::CreateMailMessageWindow(New<Mail>(0, Mail::TYPE_FAN_LETTER, 0)));
    robot.Tap(GameView::ID_DLGCMD, MailForm::VALUE_SELECT2 | 1);
  }

  static void DismissSomebody(Robot& robot) {
    // Card index with 12 cards to a floor and the top floor first: in a company of three floors, 2
    // * 12 + 1 is slot 1 on the ground floor.
    constexpr int SECOND_ON_GROUND_FLOOR = 25;
    robot.SettleUntil(SubForm::TYPE_STAFF_LIST);
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | SECOND_ON_GROUND_FLOOR);
    ConfirmDismissal(robot);
  }

  /// With the first items of the box.
  static void PowerUp(Robot& robot, const Ref<Staff>& staff, int items) {
    robot.Open(SubForm::CreatePowerUpItemList(SubForm::FLAG_SELECTABLE, staff));
    // Waits for the list before each tap, so that no tap is lost while it is not on top.
    for (int cell = 0; cell < items; ++cell) {
      robot.SettleUntil(SubForm::TYPE_POWER_UP_ITEM_LIST);
      robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | cell);
    }
    robot.Settle();
    robot.Tap(GameView::ID_KEYCLICK, SubForm::VALUE_SELECT2 | 1);
    robot.WaitFor(SubForm::TYPE_ITEM_THROW_DIALOG);
    robot.Tap(GameView::ID_DLGCMD, GameView::VALUE_SELECT | AppData::YES);
  }

  static void TapUntilShown(Robot& robot, const char* text) {
    // The comma makes the second half tap and then yield false, so the wait taps on until the text
    // appears and stops tapping at once when it does. Other waits below use the same form.
    robot.WaitUntil([&] { return robot.Shows(text) || (robot.TapAnywhere(), false); });
  }
};

TEST_F(SavesAmidScenesTest, APrizePersonWorksHereOnce) {
  Play([](Robot& robot) {
    robot.Start();
    EarnPrize(robot, PrizeData::PRIZE_CHARA);
    OpenHistory(robot);
    robot.WaitFor(SubForm::TYPE_GET_PRIZE);
    robot.Tap("うけとる");
    robot.Tap("採用!!");
    WelcomeNewcomer(robot);
    // The message comes when the newcomer has been placed, and the block ends a few steps later,
    // before the scene has been played to its end.
    robot.WaitUntil([&] { return robot.Shows("控え室に移動しました。"); });
    robot.Step(10);
  });
  Play([](Robot& robot) {
    robot.Continue();
    const PrizeData& prize =
        *Tables().prizeData_.FindIf([](auto* row) { return row->type_ == PrizeData::PRIZE_CHARA; });
    // Either the prize counts as received and its person is employed exactly once, or neither has
    // happened. Two copies would fail as well.
    EXPECT_EQ(robot.Company().GetSameIdStaffsNum(prize.prizeId_), prize.IsComplete() ? 1 : 0);
  });
}

TEST_F(SavesAmidScenesTest, AnApplicantByLetterIsNotLostWithWhoeverMadeRoom) {
  Play([](Robot& robot) {
    // Desks and bench are filled to the last place, so the applicant can only join after somebody
    // has been dismissed. The hires at cost 0 keep the floors within their limits.
    robot.Start(Companies::Grown);
    for (const auto& room : robot.Company().rooms_) {
      while (room->IsEmptyOfStaff()) Hire(robot, 8, room->floor_)->cost_ = 0;
    }
    while (robot.Company().GetEmptySubStaffNum() > 0) Hire(robot, 8, BENCH);
    // This is the state that must come back: the dismissal below makes room, but the block ends
    // before the applicant has joined.
    robot.Save();
    LetterWith(MailData::PRESENT_CHARA, 0);
    TakePresent(robot);
    robot.SettleUntil(SubForm::TYPE_STAFF_STATUS);
    robot.Tap("採用!!");
    DismissSomebody(robot);
  });
  Play([](Robot& robot) {
    robot.Continue();
    // The present can still be taken and no place is empty, so the dismissed member is back too.
    EXPECT_TRUE(LetterWith(MailData::PRESENT_CHARA, 0).CheckPresent());
    EXPECT_EQ(robot.Company().GetEmptySubStaffNum(), 0);
    for (const auto& room : robot.Company().rooms_) EXPECT_FALSE(room->IsEmptyOfStaff());
  });
}

TEST_F(SavesAmidScenesTest, IdeasByLetterAreSavedOnceTheyAreInSight) {
  Play([](Robot& robot) {
    robot.Start();
    // Brings every idea to zero, so that after loading any idea with a positive number must come
    // from the letter.
    for (IdeaData* idea : Tables().ideaData_) idea->Add(-idea->GetNum());
    LetterWith(MailData::PRESENT_IDEA, 1);
    TakePresent(robot);
    // Ends as soon as the gift is in sight. No save is requested, so the game must have stored the
    // ideas and the used letter by then.
    robot.WaitFor(SubForm::TYPE_GET_EVENT);
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_FALSE(LetterWith(MailData::PRESENT_IDEA, 1).CheckPresent());
    const IdeaData* given = Tables().ideaData_.FindIf([](const IdeaData* idea) { return idea->GetNum() > 0; });
    ASSERT_TRUE(given);
    EXPECT_EQ(given->GetNum(), Balance::IDEA_PRESENT_CARDS);
  });
}

TEST_F(SavesAmidScenesTest, ACeremonyIsNotLostWhileThePlayPointsAreShownBeforeIt) {
  Play([](Robot& robot) {
    robot.Start();
    for (const char* name : {"A", "B", "C"}) AddSoldTitle(robot, name, Proposal::DEVELOP_POLICY_FREE);
    // Prepares the counters so that the sale ended next makes a ceremony due.
    World().save_->ints[AppData::SAVEI_CURRENT_GAME_AWARD] = 0;
    World().save_->ints[AppData::SAVEI_GAMES_NUM] = 19;
    EndSale(robot);
    World().SaveOrTell();
    // Taps on only until the play points are on top. The save that follows falls between them and
    // the ceremony.
    robot.WaitUntil([&] { return robot.TopType() == SubForm::TYPE_PLAY_POINT || (robot.TapAnywhere(), false); });
    World().SaveOrTell();  // as the reward for entering the ranking does
  });
  Play([](Robot& robot) {
    robot.Continue();
    const auto isDue = [] {
      // Searches the whole stack and not just its top, since the ceremony's window may lie beneath
      // others.
      return std::ranges::count(SubForm::OnStack(), SubForm::TYPE_ENTRY_GAME_INFO, &SubForm::type_) > 0;
    };
    robot.WaitUntil([&] { return isDue() || (robot.TapAnywhere(), false); });
  });
}

TEST_F(SavesAmidScenesTest, ASecondPowerUpFromThePageLosesNothing) {
  static constexpr int BUN = 0, IDEA_SWEET = 36, JOTTER = 60;
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    EmptyItemBox();
    for (const int id : {BUN, IDEA_SWEET, JOTTER}) Item(id)->Add(1);
    // PowerUp picks items by their cell, so the order in which the box is shown matters here.
    World().save_->ints[AppData::SAVEI_ITEM_LIST_SORT_ORDER] = -1;
    robot.Save();
    const Ref<Staff> staff = MemberAt(robot, 1, 1);
    PowerUp(robot, staff, 1);
    TapUntilShown(robot, "ﾊﾟﾜｰｱｯﾌﾟする");
    // The first power-up used one of the three items. This one takes the two that are left, from
    // the page that the first led back to.
    PowerUp(robot, staff, 2);
    TapUntilShown(robot, "つで進化できます!");
    robot.WaitUntil([&] { return robot.TopType() == SubForm::TYPE_STAFF_STATUS || (robot.TapAnywhere(), false); });
    robot.Step(5);
  });
  Play([](Robot& robot) {
    robot.Continue();
    // The gain in ideas and the eaten sweet belong together: a gain with the item still in the
    // box, or a lost item without a gain, fails.
    EXPECT_EQ(MemberAt(robot, 1, 1)->itemEffectParams_[Staff::PARAM_IDEA] > 0, Item(IDEA_SWEET)->num_ == 0);
  });
}

TEST_F(SavesAmidScenesTest, ARunningTitlesReportIsSavedWithItsProceeds) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Company().ChangePublishGame(0, AddSoldTitle(robot, "A", Proposal::DEVELOP_POLICY_FREE_AND_PUBLISH));
    // Two intervals back, so that reports are due when the game is saved.
    robot.Company().lastPublishGameReportTime_ -= 2 * Balance::UPDATE_PUBLISH_GAME_REPORT_INTERVAL;
    robot.Save();
    robot.Company().RefreshLastPublishGameReportTime();  // as the menu does
    robot.Open(SubForm::CreatePublishGameReport(1, 0, true, 0));
    // The clock has just been reset although the proceeds have not been paid out. A save at this
    // moment must not store the reset alone, so after loading a report has to be due still.
    World().SaveOrTell();  // as when coins arrive
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_GT(robot.Company().GetPublishGameReportCount(), 0);
  });
}

TEST_F(SavesAmidScenesTest, PlansArePaidForOnlyOnceTheyAreBegun) {
  static constexpr int COST = 1000;
  Play([](Robot& robot) {
    robot.Start();
    // Exactly the price, so paying leaves nothing and the full sum after loading shows that the
    // payment was not stored before the plans were begun.
    robot.Company().money_ = COST;
    robot.Save();
    robot.Company().UseMoney(COST);  // as the choice of the platform does
    robot.Open(SubForm::CreateDevelopStart(robot.Company().GetRoom(0)));
    World().SaveOrTell();
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().GetMoney(), COST);
  });
}

TEST_F(SavesAmidScenesTest, AFriendsBonusIsSavedWithItsCoins) {
  static constexpr int FIRST_COINS = 2;
  Play([](Robot& robot) {
    robot.Start();
    MakeFriends({100101});
    robot.Save();
    robot.Tap("受け取る");
    // The queued event marks the end of the bonus scene: once it shows, the coins have been handed
    // over.
    AppData::AddEventForm(SubForm::MakeEvent("News", {}));
    robot.WaitUntil([&] { return robot.Shows("News") || (robot.TapAnywhere(), false); });
    EXPECT_GT(robot.Company().GetNumCoins(), FIRST_COINS);
  });
  Play([](Robot& robot) {
    robot.GoToTitle();
    // Has to be read at the title, before the game starts and could deal with the new friend.
    const bool isDue = !MyFriend::GetInstance()->GetNewFriendList().empty();
    robot.Tap("ゲームスタート");
    robot.Step();
    // With the first 2 coins the friend must still be waiting to be rewarded, and with more the
    // bonus must be used up.
    EXPECT_EQ(robot.Company().GetNumCoins() == FIRST_COINS, isDue);
  });
}

TEST_F(SavesAmidScenesTest, WhoeverLeavesAPresentHasLeft) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    // With an empty box, any item found later is the farewell present.
    EmptyItemBox();
    robot.Save();
    const auto hasPresent = [] { return Tables().itemData_.FindIf([](auto* item) { return item->num_ > 0; }); };
    robot.Open(SubForm::CreateDismissalConfirm(MemberAt(robot, 0, 1)));
    // Stops at the very moment the present is in the box, and the forced save falls there, before
    // the scene is over.
    robot.WaitUntil([&] { return hasPresent() || (robot.TapAnywhere(), false); });
    World().SaveOrTell();
  });
  Play([](Robot& robot) {
    robot.Continue();
    // The present must not have been stored ahead of the departure, so the box is as empty as
    // before.
    for (const ItemData* item : Tables().itemData_) EXPECT_EQ(item->num_, 0) << item->name_;
  });
}

TEST_F(SavesAmidScenesTest, ABoothIsSavedWithItsGameFest) {
  static constexpr int BOOTH = 1;
  Play([](Robot& robot) {
    robot.Start(Companies::Selling);
    World().save_->ints[AppData::SAVEI_GAMES_NUM] = 6;
    World().proposal_->restTime_ = 20000;
    robot.SettleUntil(SubForm::TYPE_GAME_FEST_SELECT);
    // The exact price of the booth, so that choosing it brings the money to 0.
    robot.Company().money_ = Tables().gameFestData_[BOOTH]->cost_;
    robot.Save();
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | BOOTH);
    EXPECT_EQ(robot.Company().GetMoney(), 0);
    World().SaveOrTell();
  });
  Play([](Robot& robot) {
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    robot.SettleUntil(SubForm::TYPE_GAME_FEST_SELECT);
    // The choice of the booth is offered again, so its price must not be gone.
    EXPECT_GT(robot.Company().GetMoney(), 0);
  });
}

// In the last two the save comes from elsewhere, as when plans are ready.

TEST_F(SavesAmidScenesTest, AContractIsSavedWithItsPrice) {
  static constexpr int PLATFORM = 1, MONEY = 100'000;
  Play([](Robot& robot) {
    robot.Start();
    robot.Company().money_ = MONEY;
    robot.Save();
    robot.Open(SubForm::CreatePlatformNegotiation(Tables().platformData_[PLATFORM]));
    robot.Tap("交渉する");
    // Catches the step in which the price is taken. The save is reserved right then and the
    // negotiation plays on.
    robot.WaitUntil([&] { return robot.Company().GetMoney() < MONEY; });
    World().ReserveAutoSave();
    robot.SettleUntil(SubForm::TYPE_PLATFORM_NEGOTIATION);
    robot.Step(5);
  });
  Play([](Robot& robot) {
    robot.Continue();
    // Less money only together with the contract, and the full 100,000 only without it.
    EXPECT_EQ(robot.Company().GetMoney() < MONEY, Tables().platformData_[PLATFORM]->IsContracted());
  });
}

TEST_F(SavesAmidScenesTest, AnActivityOfThePresidentIsSavedWithItsGains) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    OpenPresidentHome(robot);
    OwnAllLooks(robot);
    ScheduleData& schedule = StartActivity(robot, 1);
    // Stores the activity while it is still running. Its completion is then forced and saved again
    // in the middle of the closing scene.
    robot.Save();
    schedule.ForceComplete();
    robot.WaitFor(SubForm::TYPE_SCHEDULE_COMPLETION);
    World().SaveOrTell();
    robot.WaitUntil([&] { return robot.TopType() == SubForm::TYPE_PRESIDENT_HOME || (robot.TapAnywhere(), false); });
    robot.Step(5);
  });
  Play([](Robot& robot) {
    robot.Continue();
    // The activity is still in its slot after loading, so it was not stored as finished halfway
    // through that scene.
    EXPECT_TRUE(robot.Company().GetSchedule(0));
  });
}

}  // namespace
