/*
 * Tests purchases, coins and the online service inside the launched game, with its real forms and
 * saves. Each Play is one life of the program, and what a second Play finds comes from the files
 * the first one left. Coins are bought through BuyAndReceive, which skips the shop's screens.
 * TamperedService replaces answers or breaks requests, and Later moves the date between two lives.
 */
#include <gmock/gmock.h>

#include "engine/device/DesktopDevice.h"
#include "engine/gui/Dialogs.h"
#include "framework/app/IApplication.h"
#include "framework/runtime/JThread.h"
#include "game/data/MyConfig.h"
#include "game/data/SaveFile.h"
#include "game/data/tables/Balance.h"
#include "game/model/company/Player.h"
#include "game/online/TamperedService.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/store/billing/ApplyTask.h"
#include "game/store/billing/MyBilling.h"
#include "game/store/bonus/MyOfferWall.h"
#include "game/store/bonus/OfferWallForm.h"
#include "game/store/service/ConnectForm.h"
#include "game/store/service/GameBanner.h"
#include "game/store/service/HttpForm.h"
#include "game/store/service/NuvraService.h"
#include "game/store/support/SpForm.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"

namespace {

using StoreInGame = GameTest;

constexpr int YES_BUTTON = 0;

MyBilling& Store() { return *MyBilling::GetInstance(); }

/// From the sandbox, without the shop's screens.
void BuyAndReceive(Robot& robot, const std::string& productId) {
  const Ref<BillingItem> pack = Store().GetItem(productId);
  bool isPaid = false;
  // The answer is planned before the purchase starts, because the dialog opens while the worker is
  // blocked in LaunchPurchaseFlow. The robot meanwhile runs the frames that the dialog needs.
  engine::Dialogs::AnswerNext(YES_BUTTON);
  JThread([&] { isPaid = Store().LaunchPurchaseFlow(pack); }).Start();
  robot.WaitUntil([&] { return isPaid; });
  // Hands over the coins directly, as a confirmed report would.
  Store().Provisioning(New<ApplyTask>(pack, ApplyTask::TYPE_PROVISION, false));
}

/// The pack is bought at the title, and the company begun afterwards.
void StartWithTenCoins(Robot& robot) {
  // At the title there is no company yet, so the purchase has to wait for one and is taken over at
  // the start.
  robot.GoToTitle();
  BuyAndReceive(robot, "coin_10_case0");
  robot.Start();
}

}  // namespace

TEST_F(StoreInGame, BoughtCoinsCountAreSpentFirstAndOutliveADamagedRecord) {
  Play([](Robot& robot) {
    StartWithTenCoins(robot);
    Player& company = robot.Company();
    // The company's number includes the bought coins. Spending 4 must lower the bought ones from
    // 10 to 6 and leave the earned ones as they are.
    const int earned = company.GetNumCoins() - 10;
    EXPECT_FALSE(Store().CheckNextConsume()) << "entering the office has consumed the receipt";
    EXPECT_TRUE(company.UseCoin(4));
    EXPECT_EQ(Store().GetPurchaseCoin(), 6);
    EXPECT_EQ(company.GetNumCoins(), earned + 6);
    robot.Save();

    Property save = SaveFile::System().Parse(SaveFile::System().Read());
    // Cuts the service's record short, so that reading it runs into its end at the next launch.
    // The 6 coins must then come from somewhere else.
    save.bins[AppData::SYSSAVEB_NUVRA_SERVICE]->resize(100);
    SaveFile::System().Repair(save.ToByteArray());
  });
  Play([](Robot& robot) {
    robot.ExpectFailure("EOFException");
    robot.Continue();
    EXPECT_EQ(Store().GetPurchaseCoin(), 6);
  });
}

TEST_F(StoreInGame, CoinsComeBackTogetherWithWhatTheyPaidFor) {
  const auto refillStamina = [](Player& company) {
    EXPECT_TRUE(company.UseCoin(4));
    company.RecoverStaminaFull();
  };
  Play([&](Robot& robot) {
    StartWithTenCoins(robot);
    robot.Company().UseStamina(10);
    robot.Save();
    refillStamina(robot.Company());
    // Writes the system save alone. The refill and its 4 coins are missing from the game save, so
    // after the restart both are undone: the stamina is not full, and there are 10 coins again.
    World().SaveSystem();
  });
  Play([&](Robot& robot) {
    robot.Continue();
    EXPECT_FALSE(robot.Company().IsMaxStamina());
    EXPECT_EQ(Store().GetPurchaseCoin(), 10);

    refillStamina(robot.Company());
    // The opposite case: the game save knows the refill, the system save doesn't. The game save
    // decides, so the stamina is full and 6 coins are left, not 10.
    const Bytes before = SaveFile::System().Read();
    robot.Save();
    SaveFile::System().Write(before);  // as if the program had died between the two saves
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_TRUE(robot.Company().IsMaxStamina());
    EXPECT_EQ(Store().GetPurchaseCoin(), 6);
  });
}

TEST_F(StoreInGame, StaminaAndMoneyForCoinsAreSavedAtOnce) {
  setup_.language = "en";
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    company.AddCoin(50);
    company.UseStamina(10);
    // The last save the test asks for. What the second life finds beyond it was saved by the
    // purchases themselves.
    robot.Save();
    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_STAMINA_DIALOG));
    // Buttons are found by their Japanese texts even though the game runs in English.
    robot.Tap("すぐ回復");
    robot.Settle();

    GameForm& office = *World().frmGame_;
    // Asks for 700 more than the company has. The exchange brings 1000, so it isn't cut to the
    // missing amount.
    robot.Open(office.GetDialogExchangeMoney(company.GetMoney() + 700));
    robot.Tap("はい");
    robot.Open(office.GetDialogExchangeMoneyFromCoin());
    robot.Settle();
    EXPECT_EQ(company.GetMoney(), Balance::MONEY_DEFAULT + 1000);
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_TRUE(robot.Company().IsMaxStamina());
    EXPECT_EQ(robot.Company().GetMoney(), Balance::MONEY_DEFAULT + 1000);
  });
}

TEST_F(StoreInGame, WhatTheServiceHasNotHeardIsSentAfterARestart) {
  Play([](Robot& robot) {
    StartWithTenCoins(robot);
    // Every request fails from here on, so the use of the coins reaches the save but not the
    // service.
    TamperedService::Install()->breaks = [](const std::string&) { return true; };
    EXPECT_TRUE(robot.Company().UseCoin(4));
    robot.Save();
  });
  Play([](Robot& robot) {
    const Ref<TamperedService> service = TamperedService::Install();
    robot.GoToTitle();
    // Exactly one request of each kind: what was kept is sent, and not sent twice. No connection
    // may be left open afterwards.
    EXPECT_EQ(service->requests["virtual_currency.php"], 1);
    EXPECT_EQ(service->requests["coin.php"], 1);
    EXPECT_EQ(NuvraService::GetInstance()->GetAsyncConnectNum(), 0);
  });
}

TEST_F(StoreInGame, ExpiredCoinsEnterTheHistoryOnce) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    for (int pack = 0; pack < 2; ++pack) BuyAndReceive(robot, "coin_3_case0");
    robot.Start();
    // Empties one of the two packs of 3. After 181 days only the other has something to lose, so
    // there is one entry, with a difference of 3.
    robot.Company().UseCoin(3);  // of an empty pack nothing can expire
    robot.Save();
  });
  Later(181 * 24h);
  Play([](Robot& robot) {
    robot.Continue();
    const auto& history = robot.Company().coinHistory_;
    ASSERT_EQ(std::ranges::count(history, +CoinHistoryType::VALIDITY_PERIOD_OUT, &CoinHistory::type_), 1);
    const CoinHistory& entry = *std::ranges::find(history, +CoinHistoryType::VALIDITY_PERIOD_OUT, &CoinHistory::type_);
    EXPECT_EQ(entry.before_ - entry.after_, 3);
    EXPECT_EQ(Store().GetPurchaseCoin(), 0);
  });
}

TEST_F(StoreInGame, InEnglishAnExpiryIsOnlyReported) {
  setup_.language = "en";
  Play(StartWithTenCoins);
  Later(181 * 24h);
  Play([](Robot& robot) {
    robot.Continue();
    // In English the coins stay. The expiry shows only as a flag in the system save.
    EXPECT_EQ(Store().GetPurchaseCoin(), 10);
    EXPECT_EQ(SaveFile::System().Parse(SaveFile::System().Read()).ints[AppData::SYSSAVEI_VALIDITY_PERIOD_OUT], 1);
  });
}

TEST_F(StoreInGame, CoinsWaitUntilTheyFit) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    // Fills the company up to the limit, so that not a single coin fits.
    company.AddCoin(Balance::COIN_MAX_NUM - company.GetNumCoins());
    Store().AddApplyTask(New<ApplyTask>("coin_5"), true);
    Store().AddApplyTask(New<ApplyTask>("99\tこんにちは"), true);
    Store().UpdateApplyTask(true);
    robot.WaitFor(SubForm::TYPE_TALK);
    robot.Settle();
    // The talk was shown although it came second: a task that has to wait doesn't hold up those
    // behind it. The one left is the 5 coins.
    EXPECT_EQ(Store().GetApplyTaskList(true).size(), 1u);

    engine::Dialogs::AnswerNext(YES_BUTTON);
    OfferWallForm::ShowOfferwall();
    robot.WaitUntil([] { return MyOfferWall::GetInstance()->GetBalance() == 1; });
    robot.Settle();
    // The offer wall's coin has arrived but can't be taken, so no form may open for it.
    EXPECT_TRUE(RefCast<GameForm>(robot.Top()));

    // Room for one coin is enough for the offer wall's, and the form now opens by itself. The 5
    // coins still don't fit.
    company.UseCoin(1);
    robot.WaitFor<OfferWallForm>();
    robot.Leave();
    EXPECT_EQ(MyOfferWall::GetInstance()->GetBalance(), 0);
  });
  // The test never saved, so the coin and its history entry are there because receiving them saved
  // the game.
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().GetNumCoins(), Balance::COIN_MAX_NUM);
    EXPECT_EQ(robot.Company().coinHistory_.front().before_, Balance::COIN_MAX_NUM - 1);
    EXPECT_EQ(robot.Company().coinHistory_.front().type_, +CoinHistoryType::TAPJOY);
    EXPECT_EQ(MyOfferWall::GetInstance()->GetBalance(), 0);
  });
}

TEST_F(StoreInGame, NothingIsDeliveredIntoAGameThatHasFailed) {
  Play([](Robot& robot) {
    robot.Start();
    // With the office gone and only this form left, no game counts as being played. The task must
    // neither be delivered nor put a form on top.
    FormManager::GetInstance()->RemoveAllForms();
    robot.Open(New<SpForm>());
    Store().AddApplyTask(New<ApplyTask>("coin_5"), true);
    Store().UpdateApplyTask(true);
    robot.Step(5);
    EXPECT_TRUE(RefCast<SpForm>(robot.Top()));
    EXPECT_FALSE(Store().CheckPlayingGame());
  });
}

TEST_F(StoreInGame, WaitingScreensCloseWhenTheirWorkerHasEnded) {
  Play([](Robot& robot) {
    robot.Start();
    // Pushes a form, waits at most 20 frames until it is no longer usable, and gives the manager
    // two more to finish with it.
    const auto pass = [&](const Ref<FormBase>& form) {
      FormManager::GetInstance()->Push(form);
      robot.WaitUntil([&] { return !form->CheckUsable(); }, 20);
      robot.Step(2);
    };
    ConnectForm::close_ = true;  // the worker has ended before the form's Init
    pass(New<ConnectForm>(std::make_shared<std::atomic<bool>>(true)));

    std::vector<bool> results;
    const auto note = [&](HttpForm&, HttpForm::ResultData& data) { results.push_back(data.Succeed); };
    const auto fail = [](HttpForm&, HttpForm::ResultData&) { throw IOException("no luck"); };
    robot.ExpectFailure("no luck");
    pass(New<HttpForm>(nullptr, note));
    const Ref<HttpForm> quiet = New<HttpForm>(fail, note);
    // With ProcessError off, the failure goes to the callback as a result. Left on, as in the next
    // form, it opens a dialog and the callback isn't called, which is why three forms give two
    // results.
    quiet->ProcessError = false;
    pass(quiet);
    pass(New<HttpForm>(fail, note));
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_DIALOG);
    EXPECT_THAT(results, testing::ElementsAre(true, false));
  });
}

TEST_F(StoreInGame, ANewerVersionOpensItsPageAndEndsTheProgram) {
  // Static because a local class can't use the function's ordinary variables.
  static std::string opened;
  struct Browsing : engine::DesktopDevice {
    bool OpenUrl(const std::string& url) override { return opened = url, true; }
  };
  const auto follow = [](Robot& robot) {
    robot.WaitFor(SubForm::TYPE_DIALOG);
    engine::Device::Set(std::make_unique<Browsing>());
    // Announced before the tap, since the answer to this dialog ends the program.
    robot.ExpectQuit();
    robot.Tap(GameView::ID_DLGCMD, 0);
    robot.WaitUntil([&] { return robot.HasQuit(); }, 100);
    EXPECT_THAT(opened, testing::HasSubstr("details?id=" + IApplication::GetPackageName()));
  };
  Play([&](Robot& robot) {
    robot.Start();
    NuvraService::GetInstance()->VersionUp();  // the same version: nothing happens
    TamperedService::Install()->answers["get_latest_version.php"] = "OK\n252";
    // Needs a thread of its own: the call waits for the dialog, and the robot has to run the
    // frames in which it is answered.
    JThread([] { NuvraService::GetInstance()->VersionUp(); }).Start();
    follow(robot);
  });
  Play([&](Robot& robot) {
    // Here the login's reply names the newer version itself, so the dialog comes without a call of
    // VersionUp.
    TamperedService::Install()->answers["login.php"] = "OK\n252\n1767564000000\n7\n7\n1";
    follow(robot);
  });
}

TEST_F(StoreInGame, TheFriendBannerComesFirstAndGivesWayToOthers) {
  Play([](Robot& robot) {
    // Switched on before the title, where the banner first appears.
    MyConfig::ADVERTS = true;
    robot.GoToTitle();
    const auto shown = [] { return GameBanner::GetInstance()->GetComponentId(0)->value; };
    EXPECT_EQ(shown(), 0);
    robot.Picture("banner");
    // Twenty seconds' worth of frames, after which another banner must have taken the place of
    // number 0.
    robot.Skip(20 * FormManager::GAME_FPS);
    EXPECT_GT(shown(), 0);
  });
}
