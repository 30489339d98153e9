/*
 * Drives the program through a robot that taps, types and waits as a player would, and checks what
 * reaches the disk and what the server's clock does to the company. Each Play is one run of the
 * program; a test about saving sets values in one Play and reads them back after Continue in a
 * later one, so only what was written in between can pass. The disk tests fill the disk at
 * different moments and look for a message and an unharmed old save. The clock tests replace the
 * service and count its requests, change its answers or note the thread it is called on.
 */
#include "engine/gui/Dialogs.h"
#include "framework/runtime/Host.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/events/MailData.h"
#include "game/data/tables/games/AwardData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/online/TamperedService.h"
#include "game/online/mail/Mail.h"
#include "game/online/mail/MailForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/store/bonus/MyOfferWall.h"
#include "game/store/bonus/OfferWallForm.h"
#include "game/store/support/LanguageForm.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"
#include "robot/Plans.h"
#include "robot/Presidents.h"
#include "robot/Reinforcements.h"
#include "robot/Sales.h"
#include "robot/Shopping.h"
#include "robot/Staffing.h"
#include "support/FullDisk.h"

namespace {

using SavingScreensTest = GameTest;
using ServerTimeTest = GameTest;

// Keys both the request counters and the prepared answers of TamperedService.
constexpr const char* TIME_SCRIPT = "get_time.php";

// Two ways of saving are told apart by their amounts: 111 must come from the save screen, 222 from
// the auto-save that a dialog has reserved. Each following session reads the amount of the one
// before.
TEST_F(SavingScreensTest, BothScreensWriteTheSave) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Company().money_ = 111;
    robot.Tap("セーブ");
    robot.WaitUntil([&] { return robot.Shows("ゲームセーブ完了"); });
    robot.Tap("了解");
    EXPECT_NE(robot.TopType(), SubForm::TYPE_SAVE);
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().GetMoney(), 111);
    robot.Company().money_ = 222;
    const Ref<SubForm> notice = SubForm::CreateDialog("Paid");
    robot.Open(notice);
    // The session asks for no other save, so the 222 that the third one expects depends on this
    // reservation being carried out while the robot settles.
    notice->ReserveAutoSave();
    robot.Settle();
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().GetMoney(), 222);
  });
}

// Every decision is carried out alone and must move the time of the last auto-save. The second
// session then checks that the effects themselves were in the save, since a save made just before
// the effect would also move that time.
TEST_F(SavingScreensTest, WhatThePlayerDecidesIsSavedAtOnce) {
  static constexpr int LIST = GameView::ID_LIST, COMMAND = GameView::ID_DLGCMD, SELECT = GameView::VALUE_SELECT;
  static constexpr int AWARD = 3;
  // REST stands last on purpose: a later order would save again and hide a REST that was saved
  // before its effect.
  static constexpr int ORDERS[]{Player::SPECIAL_COMMAND_IMPROVEMENT, Player::SPECIAL_COMMAND_AD,
                                Player::SPECIAL_COMMAND_REST};
  // Changes the table's row 0 in memory and returns a letter made from it. The second session
  // calls it only to give the row its present again, and drops the letter.
  const auto letterWithMoney = [] {
    MailData& row = *DataManager::GetInstance()->mailData_[0];
    row.present_ = {{MailData::PRESENT_MONEY, 500}};
    return New<Mail>(row.id_, Mail::TYPE_FAN_LETTER, 0);
  };
  Play([&](Robot& robot) {
    robot.Start(Companies::Grown);
    constexpr int bench = 5, leader = 6;  // entries of the staff menu
    Player& company = robot.Company();
    ObjChip* const piece = PlaceSmallPiece(robot, [](const FurnitureData& row) { return row.stockMaxUpValue_ == 0; });
    const HistoryData& question = PresidentQuestion(true);
    OpenPresidentHome(robot);
    StartActivity(robot, 95);
    robot.Leave();
    company.GetMyPlatformData()->Find();
    // Fills publishing slot 0, so that the decision about that slot has a title to remove and the
    // second session can see that it is gone.
    company.ChangePublishGame(0, AddSoldTitle(robot, "A", Proposal::DEVELOP_POLICY_FREE_AND_PUBLISH));
    // Two proposals are stocked and one of them is the subject of a decision below; the second
    // session expects exactly 1 to be left.
    const Ref<Proposal> plan = Plans::Stock(robot, 2)[0];
    company.StartPlanning();
    robot.Step(60);  // until its button has slid in
    // Both texts are queued before any screen asks for them. The second session looks for the
    // first in the platform's name and for the second in the avatar's.
    robot.WillType("Porch");
    robot.WillType("Kim");

    // One decision: the screen to open, the touches to make in order, and the label of the button
    // that confirms. An empty answer means that the touches are enough.
    struct Decision {
      Ref<MyFormBase> screen;  // null: the office
      std::vector<std::pair<int, int>> touches;
      std::string_view answer;
    };
    // All screens are created here, before the first decision is carried out, so each is built
    // from the state prepared above and not from what the earlier decisions leave behind.
    const std::vector<Decision> decisions{
        {SubForm::CreateEquipMenu(piece), {{LIST, SELECT}}, "はい"},
        {SubForm::CreateIdeaMenu(HoldPlainIdea(IdeaData::TYPE_GENRE)),
         {{COMMAND, GameView::VALUE_FOCUS | 1}},
         "閉じる"},
        {SubForm::CreateSelectAnswer(question.id_, question.profileId_, true, 0), {{LIST, SELECT}}, "はい"},
        {SubForm::CreateStaffMenu(MemberAt(robot, 1, 0)), {{LIST, SELECT | leader}}, "はい"},
        {SubForm::CreateStaffMenu(MemberAt(robot, 1, 1)), {{COMMAND, SELECT | bench}}, "はい"},
        {SubForm::CreateStaffMenu(MemberAt(robot, BENCH, 0)), {{COMMAND, SELECT | bench}}, "はい"},
        {SubForm::CreateSubForm(SubForm::TYPE_PRESIDENT_HOME), {{LIST, SELECT}}, "はい"},
        {SubForm::CreatePublishGameMenu(0, false), {{LIST, SELECT | 2}}, "はい"},
        {SubForm::CreateSubForm(SubForm::TYPE_PLATFORM_DEVELOP_MENU), {{LIST, SELECT | 2}}, ""},
        {SubForm::CreateSubForm(SubForm::TYPE_NAME_INPUT), {{LIST, SELECT | 1}, {LIST, SELECT | 2}}, "はい"},
        {SubForm::CreateProposalSelectMenu(plan, true), {{LIST, SELECT | 1}}, "はい"},
        {MailForm::CreateMailMessageWindow(letterWithMoney()), {{COMMAND, MailForm::VALUE_SELECT2 | 1}}, ""},
        {SubForm::CreateGameAwardsRegister(DataManager::GetInstance()->awardData_[AWARD], company.GetRoom(0)),
         {},
         "決定"},
        {nullptr, {{COMMAND, GameForm::DLGCMD_VALUE_SPEED_DEVELOP_BUTTON}}, ""},
    };
    // A reference, so that each reading gives the present time of the last save, while carryOut
    // keeps a copy of the earlier one to compare with.
    const std::int64_t& lastSave = AppData::GetInstance()->sysSave_->lngs[AppData::SYSSAVEL_LAST_AUTO_SAVE_TIME];
    const auto carryOut = [&](const Decision& decision) {
      const std::int64_t before = lastSave;
      if (decision.screen) robot.Open(decision.screen);
      for (const auto& [area, value] : decision.touches) {
        robot.Tap(area, value);
        robot.Settle();
      }
      if (!decision.answer.empty()) robot.Tap(decision.answer);
      robot.Leave();
      // Strictly later than before, so a save made by the previous decision does not count for
      // this one.
      EXPECT_GT(lastSave, before) << (decision.screen ? decision.screen->ToString() : "office");
    };
    for (const Decision& decision : decisions) carryOut(decision);

    Companies::Selling(robot);
    // With 1 HP left the effect of REST cannot be missed: the second session expects a ratio of
    // 100.
    company.GetLeader()->SetHp(1);
    for (const int order : ORDERS) {
      // One use is granted and spent at once. If the save came before the spending, the second
      // session would find 1 instead of 0.
      company.AddReleaseOptionEvent(order, 1);
      carryOut({SubForm::CreateSpecialCommand(order), {{COMMAND, SELECT}}, ""});
    }
  });
  Play([&](Robot& robot) {
    robot.Continue();
    Player& company = robot.Company();
    EXPECT_FALSE(company.GetSchedule(0));
    EXPECT_FALSE(company.GetPublishGame(0));
    // Only the beginning is compared, as a typed name may be stored with a character after it; the
    // new game's test finds "Acme\b" for "Acme".
    EXPECT_TRUE(company.platformName_.starts_with("Porch"));
    EXPECT_TRUE(company.avatar_->name_.starts_with("Kim"));
    EXPECT_EQ(company.GetProposalStocksNum(), 1);
    letterWithMoney();
    EXPECT_FALSE(DataManager::GetInstance()->mailData_[0]->CheckPresent());
    EXPECT_EQ(World().save_->ints[AppData::SAVEI_CURRENT_GAME_AWARD], AWARD);
    EXPECT_TRUE(company.IsSpeedDevelop());
    for (const int order : ORDERS) EXPECT_EQ(company.GetReleaseOptionEventNum(order), 0);
    EXPECT_EQ(company.GetLeader()->GetHpRatio(), 100) << "the last order is saved with its effect";
  });
}

// With "Unsaved" in memory and the disk full, saving is tried from the save screen and by
// auto-save, then coins are paid out and the language screen is run. The second session must still
// load "Saved".
TEST_F(SavingScreensTest, AFullDiskIsReportedAndLeavesTheOldSaveWhole) {
  Play([&](Robot& robot) {
    robot.Start();
    robot.Company().companyName_ = "Saved";
    robot.Save();
    robot.Company().companyName_ = "Unsaved";
    FillDisk();
    robot.ExpectFailure("");

    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_SAVE));
    robot.WaitUntil([&] { return robot.Shows("了解"); }, 5);
    EXPECT_TRUE(robot.Shows("ディスクがいっぱいです。"));
    EXPECT_NE(AppData::GetInstance()->sysSave_->strs[AppData::SYSSAVES_SAVE_ERROR], "") << "for our support";
    robot.Leave();

    AppData::GetInstance()->AutoSave();
    robot.WaitUntil([&] { return robot.Shows("セーブに失敗しました"); }, 20);
    robot.Leave();

    // The payout must go through although nothing can be written: the coin arrives once and the
    // balance drops to 0, so it is not there to be paid again.
    const int coins = robot.Company().GetNumCoins();
    MyOfferWall::GetInstance()->AddBalance(1);
    robot.WaitFor<OfferWallForm>();
    robot.Leave();
    EXPECT_EQ(robot.Company().GetNumCoins(), coins + 1);
    EXPECT_EQ(MyOfferWall::GetInstance()->GetBalance(), 0);

    // Set before the form is pushed, because it answers the next dialog. After that the form has
    // to end by itself.
    engine::Dialogs::AnswerNext(-1);
    const Ref<LanguageForm> languages = New<LanguageForm>();
    AppData::Push(languages);
    robot.WaitUntil([&] { return !languages->IsAlive(); });
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().companyName_, "Saved");
  });
}

TEST_F(SavingScreensTest, AFullDiskIsReportedAtTheStartAndHindersNoLoad) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Company().companyName_ = "Saved";
    robot.Save();
  });
  // The title is reached while there is still room, so this session tests the load alone on a full
  // disk.
  Play([](Robot& robot) {
    robot.GoToTitle();
    FillDisk();
    robot.ExpectFailure("");
    robot.Continue();
    EXPECT_EQ(robot.Company().companyName_, "Saved");
  });
  // Here the disk is full before the robot takes a step, and nothing is tapped: the message has to
  // come from the start itself.
  Play([](Robot& robot) {
    FillDisk();
    robot.ExpectFailure("");
    robot.WaitUntil([&] { return robot.Shows("ディスクがいっぱいです。"); });
  });
}

// The second absence falls into a running fetch. A new request must follow it, and the company's
// clock must move on afterwards instead of waiting for the lost one.
TEST_F(ServerTimeTest, APauseDuringTheFetchDoesNotStopTheCompany) {
  Play([](Robot& robot) {
    robot.Start();
    const Ref<TamperedService> service = TamperedService::Install();
    robot.Away(1s);
    robot.WaitUntil([&] { return service->requests[TIME_SCRIPT] == 1; });
    // An assertion that ends the session: without the fetch on top, the next absence would
    // interrupt nothing.
    ASSERT_EQ(robot.TopType(), SubForm::TYPE_GET_SERVER_TIME);
    robot.Away(1s);
    robot.Settle();
    EXPECT_EQ(service->requests[TIME_SCRIPT], 2);

    const std::int64_t before = robot.Company().GetCurrentTime();
    robot.Step(20);
    EXPECT_GT(robot.Company().GetCurrentTime(), before);
  });
}

// The same unusable answer is met three times: silently during play, with a dialog at the start,
// and with a quit when the company has no valid time either.
TEST_F(ServerTimeTest, AFailureIsSilentLaterButReportedAtTheStart) {
  Play([](Robot& robot) {
    robot.Start();
    TamperedService::Install()->answers[TIME_SCRIPT] = "no number";
    robot.ExpectFailure("");
    const auto fetch = [&](bool isBoot) {
      robot.Open(SubForm::CreateGetServerTime(isBoot));
      robot.WaitUntil([&] { return robot.TopType() != SubForm::TYPE_GET_SERVER_TIME; });
    };

    // The silent case goes first, since the fetch at the start sets isFailedToGetTime_ and nothing
    // here clears it.
    fetch(false);
    EXPECT_NE(robot.TopType(), SubForm::TYPE_DIALOG);
    EXPECT_FALSE(AppData::GetInstance()->isFailedToGetTime_);

    fetch(true);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_DIALOG);
    EXPECT_TRUE(AppData::GetInstance()->isFailedToGetTime_);
    robot.Leave();

    robot.Company().currentTime_ = -1;
    fetch(true);
    // Announced before the tap, which is what sets off the quit.
    robot.ExpectQuit();
    robot.Tap(GameView::ID_DLGCMD, 0);
    robot.WaitUntil([&] { return robot.HasQuit(); }, 100);
  });
}

TEST_F(ServerTimeTest, OutsideTheOfficeTheFetchHoldsNoFrame) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Open(SubForm::CreateDialog("Busy"));
    const Ref<TamperedService> service = TamperedService::Install();
    bool isOnUiThread = false;
    // Used only to look at the calling thread. Returning false lets the request through, and |=
    // keeps a single call on the UI thread from being forgotten.
    service->breaks = [&](const std::string&) {
      isOnUiThread |= Host::Get().CheckUiThread();
      return false;
    };

    Player& company = robot.Company();
    const std::int64_t before = company.currentTime_;
    // Set back by 60,000 ms: a clock that merely ticked on would need a minute to pass its old
    // value, so getting there sooner shows that the fetched time was taken.
    company.currentTime_ -= 60'000;
    company.updateTime_ = 4 * 3'600'000;  // the next fetch is due
    robot.WaitUntil([&] { return company.currentTime_ > before; }, 20);
    // Further frames give a needless second request the chance to appear before the count is
    // checked.
    robot.Step(20);
    EXPECT_EQ(service->requests[TIME_SCRIPT], 1);
    EXPECT_FALSE(isOnUiThread);
  });
}

}  // namespace
