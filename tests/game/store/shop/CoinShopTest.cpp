/*
 * Plays the coin shop through the robot, from touch or key to the coins in the company and in the
 * billing record. Each Play is one run of the game, and a later Play in the same test goes on with
 * what the earlier one stored, which is how the tests show that coins are neither lost nor given
 * twice. The helpers wait for a store screen, choose a pack, accept the delivery and type a code;
 * the answers to the device's dialogs are queued before the tap that needs them.
 */
#include "engine/gui/Dialogs.h"
#include "framework/runtime/Config.h"
#include "game/model/company/Player.h"
#include "game/online/TamperedService.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/store/billing/MyBilling.h"
#include "game/store/bonus/InstallForm.h"
#include "game/store/shop/BillingForm.h"
#include "game/store/shop/SaleList.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"
#include "robot/StockRoads.h"
#include "support/FullDisk.h"

namespace {

using CoinShop = GameTest;

constexpr int SANDBOX_YES = 0, SANDBOX_NO = 1;

/// Taps talks away until that screen of the store waits for the player.
void AwaitStoreScreen(Robot& robot, int type) {
  robot.SettleUntil([&] {
    // The type alone is not enough: the screen must also have been updated more than five times in
    // a row and show 戻る (back), or a tap could come before it takes input.
    const Ref<BillingForm> top = RefCast<BillingForm>(robot.Top());
    return top && top->type_ == type && top->ContinuousUpdate() > 5 && robot.Shows("戻る");
  });
}

void EnterStoreScreen(Robot& robot, int type) {
  robot.Open(New<BillingForm>(type));
  AwaitStoreScreen(robot, type);
}

void ChoosePack(Robot& robot, int row, int sandboxAnswer) {
  // Has to be queued before the taps, because the purchase asks its question while they are
  // handled.
  engine::Dialogs::AnswerNext(sandboxAnswer);
  const Ref<FormBase> shop = robot.Top();
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | row);
  if (robot.Top() == shop) robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | row);  // that one only marked it
  // Returns as soon as another form covers or replaces the shop; what comes next is for the caller
  // to await.
  robot.WaitUntil([&] { return robot.Top() != shop; });
}

void AcceptDelivery(Robot& robot) {
  AwaitStoreScreen(robot, BillingForm::TYPE_RECEIVED_MARKET);
  const Ref<FormBase> report = robot.Top();
  robot.TapAnywhere();
  EXPECT_EQ(robot.Top(), report) << "the first tap only ends the animation";
  robot.TapAnywhere();
  robot.WaitUntil([&] { return robot.Top() != report; });
}

void TypeShopCode(Robot& robot, const std::string& code) {
  AwaitStoreScreen(robot, BillingForm::TYPE_COIN_SHOP);
  RefCast<BillingForm>(robot.Top())->SetSoftLabel(AppData::SOFT_SUPPORT, AppData::SOFT_MODORU);
  // The text is queued first, since the tap on the support key opens the input that takes it.
  robot.WillType(code);
  robot.Tap("ｻﾎﾟｰﾄ");
}

}  // namespace

TEST_F(CoinShop, PacksAreBoughtByTouchAndKept) {
  Play([](Robot& robot) {
    robot.Start();
    const int before = robot.Company().GetNumCoins();
    EnterStoreScreen(robot, BillingForm::TYPE_GET_COIN_CHOICE);
    ChoosePack(robot, 0, SANDBOX_YES);
    AcceptDelivery(robot);
    EXPECT_EQ(robot.Company().GetNumCoins(), before + 10);

    AwaitStoreScreen(robot, BillingForm::TYPE_GET_COIN_CHOICE);
    // 他の商品 (other products) leads from the small choice of packs to the full shop.
    robot.Tap("他の商品");
    AwaitStoreScreen(robot, BillingForm::TYPE_COIN_SHOP);
    ChoosePack(robot, 0, SANDBOX_YES);  // to the message that the pocket money is spent
    AwaitStoreScreen(robot, BillingForm::TYPE_COIN_SHOP);
    robot.Leave();
    EXPECT_EQ(robot.Company().GetNumCoins(), before + 10);
  });
  // A day later there is pocket money again, so the same sandbox purchase that was refused above
  // goes through.
  Later(24h);
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(MyBilling::GetInstance()->GetPurchaseCoin(), 10);
    robot.Open(New<BillingForm>(BillingForm::TYPE_COIN_SHOP));
    // After "no" the shop must come back without a sale, as the second round awaits it again; only
    // "yes" leads to the delivery. That adds 3 coins to the 10 of the first day.
    for (const int answer : {SANDBOX_NO, SANDBOX_YES}) {
      AwaitStoreScreen(robot, BillingForm::TYPE_COIN_SHOP);
      ChoosePack(robot, 0, answer);
    }
    AcceptDelivery(robot);
    EXPECT_EQ(MyBilling::GetInstance()->GetPurchaseCoin(), 13);
  });
  Play([](Robot& robot) {  // the last one was killed right after the delivery
    robot.Continue();
    const auto& history = robot.Company().coinHistory_;
    // Two entries for two deliveries: the run that was killed neither lost its purchase nor is it
    // booked again.
    EXPECT_EQ(std::ranges::count(history, +CoinHistoryType::COIN_SHOP, &CoinHistory::type_), 2);
    EXPECT_EQ(MyBilling::GetInstance()->GetPurchaseCoin(), 13);
  });
}

TEST_F(CoinShop, ATalkBelowTheShopHoldsUpNoPurchase) {
  Play([](Robot& robot) {
    robot.Start();
    const int before = robot.Company().GetNumCoins();
    // Opened before the store, so it lies below the shop during the whole purchase and stays
    // unanswered.
    robot.Open(SubForm::CreateTalk("?", std::nullopt));
    EnterStoreScreen(robot, BillingForm::TYPE_GET_COIN_CHOICE);
    ChoosePack(robot, 0, SANDBOX_YES);
    AcceptDelivery(robot);
    EXPECT_EQ(robot.Company().GetNumCoins(), before + 10);
  });
}

TEST_F(CoinShop, NothingIsSoldWhileTheDiskIsFull) {
  Play([](Robot& robot) {
    robot.Start();
    EnterStoreScreen(robot, BillingForm::TYPE_COIN_SHOP);
    // The disk is filled before the pack is chosen, so the purchase must stop before anything is
    // paid. The next run finds 0 purchased coins.
    FillDisk(10'000);  // the pocket money still fits
    robot.ExpectFailure("");
    ChoosePack(robot, 0, SANDBOX_YES);
    robot.SettleUntil([&] { return robot.Shows("ディスクがいっぱいです。"); });
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(MyBilling::GetInstance()->GetPurchaseCoin(), 0);
  });
}

TEST_F(CoinShop, CoinsThatWerePaidForWhileTheDiskRanFullComeLater) {
  Play([](Robot& robot) {
    robot.Start();
    EnterStoreScreen(robot, BillingForm::TYPE_COIN_SHOP);
    TamperedService::Install()->breaks = [](const std::string& script) {
      // Fills the disk only when the purchase is being registered, later than in the test above.
      // Returning false lets the request itself go through, so the coins are paid for but can't be
      // stored.
      if (script == "regist_market_purchase.php") FillDisk(10'000);
      return false;
    };
    robot.ExpectFailure("");
    ChoosePack(robot, 0, SANDBOX_YES);
    // The message tells the player that the coins arrive when the shop is entered again.
    robot.SettleUntil([&] { return robot.Shows("店に入り直すと、コインが届きます。"); });
  });
  Play([](Robot& robot) {
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    // The delivery is made up for right after the start button, before the player opens the shop.
    AcceptDelivery(robot);
    EXPECT_EQ(MyBilling::GetInstance()->GetPurchaseCoin(), 3);
  });
}

TEST_F(CoinShop, ThePacksFollowAChangeOfTheLanguage) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    // The language is changed on the title, before a company is started, so the shop is built
    // afterwards and must show no 枚, the Japanese counter.
    stock_road::TapLanguageButton(robot);
    robot.Tap("English");
    robot.Start();
    EnterStoreScreen(robot, BillingForm::TYPE_COIN_SHOP);
    robot.Picture("shop");
    EXPECT_TRUE(robot.Shows("Coins"));
    EXPECT_FALSE(robot.Shows("枚"));
  });
}

TEST_F(CoinShop, TheWindowForLackingCoinsIsUsedByKeyboard) {
  Play([](Robot& robot) {
    robot.Start();
    EnterStoreScreen(robot, BillingForm::TYPE_GET_COIN_CHOICE);
    robot.Press("down");
    robot.Picture("packs");
    robot.Press("return");
    AwaitStoreScreen(robot, BillingForm::TYPE_COIN_SHOP);
    robot.Leave();

    Config::HOST_SITE = "https://site.example";  // the bonuses are there
    // The window is opened anew after the site is set. Two steps to the right then lead to the
    // bonuses, where the return key opens the InstallForm.
    EnterStoreScreen(robot, BillingForm::TYPE_GET_COIN_CHOICE);
    for (const char* key : {"right", "right"}) robot.Press(key);
    robot.Picture("bonuses");
    robot.Press("return");
    robot.WaitFor<InstallForm>();
  });
}

TEST_F(CoinShop, AGiftCodeWorksOnceAndEqualLinesAllCount) {
  Play([](Robot& robot) {
    robot.Start();
    const int before = robot.Company().GetNumCoins();
    robot.Open(New<BillingForm>(BillingForm::TYPE_COIN_SHOP));
    TypeShopCode(robot, "WELCOME");
    AcceptDelivery(robot);
    EXPECT_EQ(robot.Company().GetNumCoins(), before + 5);

    robot.ExpectFailure("http error");
    // The same code a second time is answered with 使用済み (already used) and brings no coins.
    TypeShopCode(robot, "WELCOME");
    robot.WaitFor(SubForm::TYPE_DIALOG);
    robot.WaitUntil([&] { return robot.Shows("使用済み"); });

    const Ref<TamperedService> service = TamperedService::Install();
    // Two equal lines are two gifts: each has its own delivery, and 5 + 2 + 2 makes the 9 coins
    // expected below.
    service->answers["gift.php"] = "OK\ncoin_2\ncoin_2";
    TypeShopCode(robot, "TWICE");
    AcceptDelivery(robot);
    AcceptDelivery(robot);
    EXPECT_EQ(robot.Company().GetNumCoins(), before + 9);

    robot.ExpectFailure("no connection");
    // Returning true makes the request fail as if there were no connection. The shop must be
    // reachable again after that message.
    service->breaks = [](const std::string& script) { return script == "gift.php"; };
    TypeShopCode(robot, "OFFLINE");
    AwaitStoreScreen(robot, BillingForm::TYPE_HTTP_CONNECT_ERR);
    robot.Tap("了解");
    AwaitStoreScreen(robot, BillingForm::TYPE_COIN_SHOP);
    EXPECT_TRUE(robot.Shows("履歴"));
  });
}

TEST_F(CoinShop, ACodesCoinsAreNotLostWhenItIsTypedOverTheOfferOfAnEvolution) {
  static constexpr int COINS = 10;
  Play([](Robot& robot) {
    robot.Start();
    // The starting amount is set and saved by hand, so that the second run has a known number to
    // compare with.
    robot.Company().numCoins_ = COINS;
    robot.Save();
    robot.Open(SubForm::CreateStaffEvolution(robot.Company().GetLeader(), robot.Company().GetRoom(0)));
    robot.Open(New<BillingForm>(BillingForm::TYPE_COIN_SHOP));
    TypeShopCode(robot, "WELCOME");
    // The run ends here without another save by the test, while the offer of the evolution still
    // lies below the shop.
    AcceptDelivery(robot);
  });
  Play([](Robot& robot) {
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    AcceptDelivery(robot);
    // The coins are delivered anew and count once: 10 + 5, not 10 and not 20.
    EXPECT_EQ(robot.Company().GetNumCoins(), COINS + 5);
  });
}

TEST(SaleList, ASeriesShowsItsLowestProductOnSaleOrElseItsLast) {
  Array<Ref<BillingItem>> products;
  for (const char* id : {"coin_5_case0_1", "coin_9_case0", "coin_5_case0_0"}) {
    products.emplace_back(New<BillingItem>())->Init(0, 0, id, "", "", 0, "");
  }
  using Picks = Array<Ref<BillingItem>>;
  // The two coin_5 packs form one series, shown at the place of its first member. The one ending
  // in _0 wins over the one ending in _1, although it comes later in the list.
  EXPECT_EQ(PickSales(products), (Picks{products[2], products[1]}));
  // With product 2 sold, product 0 is the lowest still on sale. With both sold, product 0 stays as
  // the last of its series, so the result is the same in both rounds.
  for (const int sold : {2, 0}) {
    products[sold]->ChangeState(BillingItem::STATE_PURCHASED);
    EXPECT_EQ(PickSales(products), (Picks{products[0], products[1]}));
  }
}
