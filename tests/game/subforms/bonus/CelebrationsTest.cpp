/*
 * Plays through the screens that celebrate something: a new rank, a request for a review, prizes
 * from the history and download milestones. The robot taps as a player would, and the tests then
 * read the company, the tables and the save data to see what was given. Much of it is about doing
 * things once: a reward put off or declined must come back, and one that was taken must not. Where
 * saving matters, a second Play continues the game of the first.
 */
#include <gmock/gmock.h>

#include "framework/app/screen/Canvas.h"
#include "framework/runtime/Config.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/events/DownloadEventData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Camera.h"
#include "game/model/office/ObjChip.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Bonuses.h"
#include "robot/GameTest.h"
#include "robot/Staffing.h"
#include "support/FakeDevice.h"

namespace {

using CelebrationsTest = GameTest;

// Refers straight into the system save. It reads 0 while nothing is settled, 1 after a paid review
// and 2 once requests are declined for good.
int& ReviewFlag() { return AppData::GetInstance()->sysSave_->ints[AppData::SYSSAVEI_JUMP_REVIEW]; }
int CountOpen(int type) { return FormManager::GetInstance()->CountSubFormTypeOf(type); }

PrizeData* ReachPrizeOffer(Robot& robot, int type) {
  PrizeData* prize = EarnPrize(robot, type);
  OpenHistory(robot);
  // The offer opens by itself on top of the history, so no tap is needed here.
  robot.WaitFor(SubForm::TYPE_GET_PRIZE);
  return prize;
}

/// The first tap moves the cursor, the second places the piece.
void PlaceOnFreeTile(Robot& robot) {
  const Vector2D tile = robot.Company().GetRoom(0)->GetEmptyObjTypeOf(ObjChip::OBJ_TYPE_EQUIP)->index_;
  Camera& camera = *Camera::GetInstance();
  // Brings the tile to about 60, 150 on the screen, so that a tap can reach it wherever it lies in
  // the room.
  camera.SetPosition(60 - Room::GetXbyIndex(tile), 150 - Room::GetYbyIndex(tile));
  camera.ResetCursorPos();
  robot.Step(20);
  // Reads the camera again after the steps instead of relying on 60 and 150. If it has stayed in
  // place, the tap goes to 60, 148.
  const int x = camera.GetX() + Room::GetXbyIndex(tile), y = camera.GetY() + Room::GetYbyIndex(tile) - 2;
  robot.TapAt(x, y), robot.TapAt(x, y);
}

TEST_F(CelebrationsTest, ARankUpRefillsStaminaAndEachMessageNeedsAPress) {
  Play([](Robot& robot) {
    robot.Start();
    // Rank 2 brings two messages, rank 3 a third one because the maximum of stamina rises too.
    for (const auto& [rank, messages] : {std::pair{2, 2}, {3, 3}}) {
      SCOPED_TRACE(rank);
      robot.Company().SetRank(rank);
      // Uses up some stamina first, as a full gauge couldn't show the refill. It is refilled when
      // the screen opens, before a message is pressed away.
      robot.Company().UseStamina(5);
      robot.Open(SubForm::CreateSubForm(SubForm::TYPE_RANK_UP));
      EXPECT_TRUE(robot.Company().IsMaxStamina());
      robot.Skip(140);
      // Taps one time less than there are messages, so the last one is still up for the check; the
      // tap after it closes the screen.
      for (int i = 1; i < messages; ++i) robot.TapAnywhere();
      robot.Skip(60);
      EXPECT_TRUE(robot.Shows(messages == 2 ? "ｽﾀﾐﾅが回復した" : "ｽﾀﾐﾅの最大値ｱｯﾌﾟ"));
      robot.TapAnywhere();
      robot.Skip(60);
      EXPECT_EQ(CountOpen(SubForm::TYPE_RANK_UP), 0);
      robot.Leave();
    }
  });
}

TEST_F(CelebrationsTest, ARankUpThatIsHurriedAsksOnceForAReviewIfThereIsASite) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    robot.Company().SetRank(18);
    // The same rank is celebrated twice, and just the address of the site differs. An invalid host
    // must lead to no request, a usable one to a single request.
    for (const auto& [site, requests] : {std::pair{"https://site.invalid", 0}, {"https://site.example", 1}}) {
      Config::HOST_SITE = site;
      robot.Open(SubForm::CreateSubForm(SubForm::TYPE_RANK_UP));
      robot.Skip(140);
      robot.TapAnywhere(), robot.TapAnywhere(), robot.TapAnywhere();
      // The key stays down while the screen closes, so that a held key is covered as well as quick
      // taps.
      Canvas::GetInstance().KeyDown(Canvas::KEY_SELECT, false);
      robot.WaitUntil([] { return CountOpen(SubForm::TYPE_RANK_UP) == 0; }, 15);
      EXPECT_EQ(CountOpen(SubForm::TYPE_JUMP_REVIEW), requests);
      EXPECT_EQ(CountOpen(SubForm::TYPE_GIFT_PRESENT_CHANCE), 0);
      Canvas::GetInstance().KeyUp(Canvas::KEY_SELECT);
      robot.Leave();
    }
  });
}

TEST_F(CelebrationsTest, AReviewIsPaidOnlyWhenTheCoinsFit) {
  Play([](Robot& robot) {
    robot.Start();
    const FakeDevice* device = FakeDevice::Install();
    Config::HOST_SITE = "https://site.example";
    // The purse holds 9999 coins: 9995 + 5 is too much and pays nothing, 9994 + 5 just fits. The
    // refused case comes first, since it must leave the flag at 0.
    for (const auto& [coins, paid] : {std::pair{9995, 0}, {9994, 5}}) {
      robot.Company().numCoins_ = coins;
      robot.Open(SubForm::CreateJumpReviewDialog());
      robot.Tap("レビューをする");
      robot.WaitFor(SubForm::TYPE_GET_COIN);
      robot.TapAnywhere();
      EXPECT_EQ(robot.Company().GetNumCoins(), coins) << "the first press only completes the report";
      robot.TapAnywhere();
      EXPECT_EQ(robot.Company().GetNumCoins(), coins + paid);
      EXPECT_EQ(ReviewFlag(), paid > 0 ? 1 : 0);
      robot.Leave();
    }
    EXPECT_THAT(device->calls, testing::Contains(testing::HasSubstr("https://site.example/appli/?gid=99&lh=en")));
  });
}

TEST_F(CelebrationsTest, DecliningReviewsForGoodNeedsAConfirmation) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Open(SubForm::CreateJumpReviewDialog());
    // "No" comes first because it leaves the request open, and the second round then declines in
    // the same dialog.
    for (const auto& [answer, flag] : {std::pair{"いいえ", 0}, {"はい", 2}}) {
      robot.Tap("表示しない");
      robot.Step(8);
      robot.Tap(answer);
      robot.Step(3);
      EXPECT_EQ(ReviewFlag(), flag);
      EXPECT_EQ(CountOpen(SubForm::TYPE_JUMP_REVIEW), flag == 0 ? 1 : 0);
    }
  });
}

TEST_F(CelebrationsTest, APrizeThatWasPutOffComesBackAndIsGivenOnce) {
  // Looked up again on each call, so that no pointer into the tables is carried from one Play to
  // the next.
  const auto prizeItem = [] { return DataManager::GetInstance()->prizeData_[0]; };
  const auto held = [&] {
    return static_cast<int>(DataManager::GetInstance()->itemData_[prizeItem()->prizeId_]->num_);
  };
  Play([&](Robot& robot) {
    robot.Start();
    // The helpers above read the first row of the table, so the prize on offer has to be that one.
    ASSERT_EQ(ReachPrizeOffer(robot, PrizeData::PRIZE_ITEM), prizeItem());
    robot.Tap("あとで");
    robot.SettleUntil(SubForm::TYPE_HISTORY);
    robot.Leave();
    EXPECT_EQ(held(), 0);

    OpenHistory(robot);
    robot.Tap("うけとる");
    robot.SettleUntil(SubForm::TYPE_HISTORY);
  });
  Play([&](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(held(), 1);
    OpenHistory(robot);
    // With the prize taken and saved, the history must stay on top without another offer.
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_HISTORY);
  });
}

TEST_F(CelebrationsTest, AStaffPrizeThatIsDeclinedIsOfferedAgain) {
  Play([](Robot& robot) {
    robot.Start();
    const PrizeData* prize = ReachPrizeOffer(robot, PrizeData::PRIZE_CHARA);
    robot.Tap("うけとる");
    robot.SettleUntil(SubForm::TYPE_STAFF_STATUS);
    robot.Tap(GameView::ID_SHORTCUT, AppData::SHORTCUT_DECLINE);
    robot.Step(8);
    EXPECT_EQ(AppData::GetInstance()->shortcutsOnFlag_, 0) << "the sign stays pale";
    robot.Tap("はい");
    robot.SettleUntil(SubForm::TYPE_GET_PRIZE);
    robot.Step(15);
    // Accepting the offer isn't enough: the prize is complete once the person has been hired, so
    // declining on the status screen leads back to the offer.
    EXPECT_FALSE(prize->IsComplete());

    robot.Tap("うけとる");
    robot.SettleUntil(SubForm::TYPE_STAFF_STATUS);
    robot.Tap("採用!!");
    WelcomeNewcomer(robot);
    robot.SettleUntil(SubForm::TYPE_HISTORY);
    EXPECT_TRUE(prize->IsComplete());
    EXPECT_EQ(robot.Company().GetSameIdStaffsNum(prize->prizeId_), 1);
  });
}

TEST_F(CelebrationsTest, AFurniturePrizeIsReceivedWhenItIsPlaced) {
  Play([](Robot& robot) {
    robot.Start();
    const PrizeData* prize = ReachPrizeOffer(robot, PrizeData::PRIZE_FURNITURE);
    // The office must go on being drawn behind the offer, although the history is hidden.
    EXPECT_FALSE(AppData::ExistsFullScreenInFront(World().frmGame_.get()))
        << "the trophies are hidden, the office isn't";
    const std::int64_t money = robot.Company().GetMoney();
    robot.Tap("うけとる");
    robot.WaitFor<GameForm>();
    // Leaving the placement without putting the piece down gives the offer back, still incomplete.
    robot.Back();
    robot.SettleUntil(SubForm::TYPE_GET_PRIZE);
    robot.Step(15);
    EXPECT_FALSE(prize->IsComplete());

    robot.Tap("うけとる");
    robot.WaitFor<GameForm>();
    PlaceOnFreeTile(robot);
    robot.SettleUntil(SubForm::TYPE_HISTORY);
    robot.Step(15);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_HISTORY);
    EXPECT_TRUE(prize->IsComplete());
    // Placing furniture from a prize costs nothing, unlike a purchase.
    EXPECT_EQ(robot.Company().GetMoney(), money);
    robot.Back();
    robot.SettleUntil(SubForm::TYPE_SYSTEM_MENU);
    EXPECT_TRUE(robot.Shows("設定変更"));
  });
}

TEST_F(CelebrationsTest, AMilestoneIsSharedWithTheNameOfTheTitle) {
  Play([](Robot& robot) {
    robot.Start(Companies::Selling);
    const FakeDevice* device = FakeDevice::Install();
    robot.Open(SubForm::CreateDownloadEvent(DataManager::GetInstance()->downloadEventData_[1]));
    robot.Tap("友達にお知らせ");
    // The expected text is built from the company's own title, so it holds whatever name the
    // proposal has.
    const std::string title = AppData::GetInstance()->proposal_->GetName(1);
    EXPECT_THAT(device->calls, testing::Contains(testing::StartsWith("clipboard: 「" + title + "」が30,000DL")));
    robot.Step(3);
    EXPECT_TRUE(robot.Shows("おめでとう!")) << "sharing turns no page";
  });
}

}  // namespace
