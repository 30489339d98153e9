/*
 * Follows a pack from the store's report through its booking at the service and its delivery to
 * the player, and breaks that path at many points: a killed program, a lost connection, a full
 * disk, a refused booking. A World holds what outlives the program, so launching with Now() or
 * with a moment from history_ is a restart from that state. After a purchase the coins wait in a
 * report until ConfirmReports, and only then does Ledger() show them. The rule behind most tests
 * is that an order is delivered once, however often it is reported or the program restarted.
 */
#include <random>

#include "engine/system/Clock.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/io/storage/Storage.h"
#include "framework/service/client/Attempt.h"
#include "game/store/StoreBench.h"
#include "game/store/billing/SandboxStore.h"
#include "game/store/billing/receipts/Receipt.h"

using testing::Pair;

STORE_TEST(APackIsBookedReportedAndDelivered) {
  Play();
  EXPECT_TRUE(Buy(TEN));
  EXPECT_THAT(world_.bookings, ElementsAre("O1"));
  // The transaction is closed at the store as soon as the order is booked, before the player has
  // the coins. From here on the program's own saves must carry them.
  EXPECT_THAT(fake_->books.unfinished, IsEmpty());
  EXPECT_EQ(StoreBase::GetRestoreRequest(), StoreBase::RESTORE_NONE);
  EXPECT_EQ(store_->reports.size(), 1u);
  EXPECT_THAT(Ledger(), IsEmpty()) << "the coins wait for the player";

  ConfirmReports();
  EXPECT_THAT(Ledger(), ElementsAre("O1:10/10"));
  EXPECT_THAT(world_.records, ElementsAre(Pair(TEN + ",O1", PurchaseRecord::PROVISION)));
  EXPECT_TRUE(client_->reserveSaveEnable);
  EXPECT_THAT(Dialogs(), IsEmpty());
}

STORE_TEST(CoinsArriveOnceWhereverTheProgramIsKilled) {
  Play();
  Buy(TEN);
  ConfirmReports();
  client_->SaveAll();
  // These are the states in which the program could have been killed during the purchase, its
  // delivery and the final save.
  std::vector<World> moments = history_;
  // The last moment before the store's report, with the money taken.
  moments.push_back(*std::ranges::find_if(moments.rbegin(), moments.rend(), [](auto& m) { return !m.store.orders; }));
  // The copy gets a store that has already taken the order and holds its receipt, while the
  // program knows nothing of it yet.
  moments.back().store = {1, {{.id = TEN, .available = true, .receipt = FakeStore::ReceiptText("O1", TEN)}}};
  // Before the order exists there are no coins to expect, so those moments would fail the checks
  // below.
  std::erase_if(moments, [](const World& world) { return world.store.orders == 0; });
  // Without enough moments the loops below would pass and prove little.
  ASSERT_GT(moments.size(), 10u);

  enum Way { CONTINUES, OFFLINE_FIRST, NEW_GAME };
  for (std::size_t moment = 0; moment < moments.size(); ++moment) {
    for (const Way way : {CONTINUES, OFFLINE_FIRST, NEW_GAME}) {
      SCOPED_TRACE("moment " + std::to_string(moment) + ", way " + std::to_string(way));
      World world = moments[moment];
      // The way changes only the first life. The second and third start from what the one before
      // left behind, so a delivery that is repeated after a restart shows up as a second entry.
      for (const int life : {1, 2, 3}) {
        isOffline_ = way == OFFLINE_FIRST && life == 1;
        Launch(world);
        EXPECT_EQ(StartStore(), !isOffline_);
        EnterGame(way == NEW_GAME && life == 1);
        ConfirmReports();
        world = Now();
        // Without a connection the order cannot be booked yet, so the ledger is checked from the
        // next life on.
        if (isOffline_) continue;
        EXPECT_THAT(Ledger(), ElementsAre("O1:10/10"));
        EXPECT_THAT(world.bookings, ElementsAre("O1"));
      }
    }
  }
}

STORE_TEST(EveryPackArrivesOnceInARandomLife) {
  std::mt19937 random;
  const auto draw = [&](unsigned below) { return random() % below; };
  const auto launch = [&](const World& world, bool isNew) { Launch(world), StartStore(), EnterGame(isNew); };
  const auto buy = [&](int packs, bool losesConnection) {
    const std::string& id = draw(3) == 0 ? THREE : TEN;
    Buy(id, [&] {
      // The connection goes before the store reports. An offline state set by an earlier event
      // stays, since |= never clears it.
      isOffline_ |= losesConnection;
      while (packs-- > 0) fake_->Report(id);
    });
  };
  const std::function<void()> events[] = {
      [&] { buy(1, false); },
      [&] { buy(2, false); },
      [&] { buy(1, true); },
      [&] { ConfirmReports(); },
      [&] { isOffline_ = draw(3) == 0; },
      [&] { isDiskFull_ = draw(3) == 0; },
      [&] {
        // One odd but successful answer and one lost one are queued for the next bookings.
        service_->answers[NuvraBase::PAYMENT_CGI] = {"OK\naccepted", ScriptedService::DROPPED};
      },
      [&] { StartStore(true), Work([&] { store_->UpdateApplyTask(true); }); },
      [&] {
        // Picks one of the latest eight moments. The remainder is never larger than the drawn
        // number, so the index stays in range with a short history too: with 3 moments the draw is
        // 0 to 2 and the index 2 to 0.
        const World killed = history_.empty() ? Now() : history_[history_.size() - 1 - draw(history_.size()) % 8];
        launch(killed, draw(4) == 0);
      },
  };
  for (unsigned seed = 0; seed < 16; ++seed) {
    SCOPED_TRACE("seed " + std::to_string(seed));
    // A fixed seed gives the same events on each run, so the seed in the trace is enough to repeat
    // a failure.
    random.seed(seed);
    launch({}, true);
    history_.clear();
    // An event may well fail, for example a purchase without a connection. Attempt keeps such a
    // failure from ending the test.
    for (int step = 0; step < 14; ++step) service::Attempt("event", events[draw(std::size(events))]);

    // All obstacles are removed, and one confirmation and one clean restart must be enough for
    // everything still pending to arrive.
    isOffline_ = isDiskFull_ = false;
    service_->answers.clear();
    ConfirmReports();
    launch(Now(), false), ConfirmReports();
    std::vector<std::string> bought, delivered;
    for (int order = 1; order <= fake_->books.orders; ++order) bought.push_back("O" + std::to_string(order));
    for (const Ref<ConsumeInfo>& entry : store_->GetConsumeInfoList()) delivered.push_back(entry->GetOrderId());
    // Delayed packs may overtake each other, so the order is left open, but a missing or doubled
    // one fails.
    EXPECT_THAT(delivered, testing::UnorderedElementsAreArray(bought));
  }
}

STORE_TEST(ATaskOfALostLogIsServedOnce) {
  Play();
  Buy(TEN);
  World world = Now();
  // Without the system save the task in the game's save is the only trace of the pack. It is still
  // served, but its entry has no order id.
  world.systemSave.clear();
  for (int life = 0; life < 2; ++life) {
    Launch(world), StartStore(), EnterGame(), ConfirmReports();
    EXPECT_THAT(Ledger(), ElementsAre(":10/10"));
    // The next life loads the old game, where the task still waits, together with the new system
    // save. That save alone must stop a second delivery.
    world.systemSave = world_.systemSave;
  }
}

STORE_TEST(TwoPacksThatWereBookedBeforeTheGameBothArrive) {
  Launch();
  fake_->Report(TEN), fake_->Report(TEN);
  // The store is started before a game is entered, so both packs have to wait for the player.
  StartStore(), EnterGame(), ConfirmReports();
  EXPECT_THAT(Ledger(), testing::UnorderedElementsAre("O1:10/10", "O2:10/10"));
}

STORE_TEST(OnlyTheAwaitedProductEndsTheWait) {
  Play();
  EXPECT_TRUE(Buy(THREE, [&] {
    // This report becomes O1 and the awaited one O2. Neither the report nor the failure of the
    // other product ends the wait, but a restore is asked for so that O1 is not forgotten.
    fake_->Report(TEN);
    fake_->Fail(TEN, IStoreListener::REASON_OTHER);
    Step();
    EXPECT_EQ(StoreBase::GetRestoreRequest(), StoreBase::RESTORE_WANTED);
    fake_->Report(THREE);
  }));
  ConfirmReports();
  EXPECT_THAT(Ledger(), ElementsAre("O2:3/3"));
  // The next start of the store brings O1 in, behind O2, because entries stand in the order of
  // delivery.
  StartStore(), ConfirmReports();
  EXPECT_THAT(Ledger(), ElementsAre("O2:3/3", "O1:10/10"));

  // The report names an order that has already been delivered, so the purchase fails and the 13
  // coins stay as they are.
  EXPECT_FALSE(Buy(THREE, [&] { fake_->ReportAgain("O2", THREE); })) << "that order is used up";
  StartStore(), ConfirmReports();
  EXPECT_EQ(store_->GetReceipts().size(), 2u);
  EXPECT_EQ(store_->GetPurchaseCoin(), 13);
}

STORE_TEST(APurchaseThatDoesNotHappenCostsNothing) {
  Play();
  EXPECT_FALSE(Buy(TEN, [&] { fake_->Fail(TEN, IStoreListener::REASON_CANCELLED); }));
  fake_->ThrowOnBuy();
  EXPECT_FALSE(Buy(TEN));
  EXPECT_EQ(StoreBase::GetRestoreRequest(), StoreBase::RESTORE_NONE);
  // Neither a cancelled purchase nor a store that throws shows the player a dialog; only the lost
  // connection below does.
  EXPECT_THAT(Dialogs(), IsEmpty());

  isOffline_ = true;
  EXPECT_THROW(Buy(TEN), IOException);
  EXPECT_THAT(Dialogs(), ElementsAre(HasSubstr("ｴﾗｰ: 通信")));
  EXPECT_THAT(world_.bookings, IsEmpty());
}

STORE_TEST(TheStoreKeepsATransactionThatCouldNotBeSaved) {
  Play();
  isDiskFull_ = true;
  EXPECT_THROW(Buy(TEN), IOException);
  // The transaction must stay open at the store, because no save holds the purchase. After a
  // restart it is what brings the coins back.
  EXPECT_EQ(fake_->books.unfinished.size(), 1u);
  EXPECT_EQ(StoreBase::GetRestoreRequest(), StoreBase::RESTORE_WANTED);
  EXPECT_THAT(store_->reports, IsEmpty()) << "nothing is consumed without a save";

  isDiskFull_ = false;
  Launch(Now()), StartStore(), EnterGame(), ConfirmReports();
  EXPECT_THAT(Ledger(), ElementsAre("O1:10/10"));
  EXPECT_THAT(fake_->books.unfinished, IsEmpty());
}

STORE_TEST(AnUnconfirmedBookingIsNotPaidOut) {
  Play();
  const std::string closed = "NG\n2\nサーバーメンテナンス中です。";
  EXPECT_THROW(Buy(TEN,
                   [&] {
                     // The answers are queued inside the purchase so that the booking meets them.
                     // Once all three are used up, the later StartStore gets a normal answer.
                     service_->answers[NuvraBase::PAYMENT_CGI] = {closed, closed, closed};
                     fake_->Report(TEN);
                   }),
               IOException);
  EXPECT_THAT(Dialogs(), ElementsAre(HasSubstr("購入履歴から復元")));
  // The order stays known as unpaid and no report goes out, so the next start can book it again
  // without paying twice.
  EXPECT_TRUE(store_->HasIncompletePayments());
  EXPECT_THAT(store_->reports, IsEmpty());

  StartStore(), ConfirmReports();
  EXPECT_THAT(Ledger(), ElementsAre("O1:10/10"));
}

STORE_TEST(OneBadEntryStopsNoOtherDelivery) {
  Play();
  for (int order = 0; order < 4; ++order) fake_->Report(TEN);
  fake_->Product(THREE).available = false;
  const std::string refused = "OK\n" + Ints({2}), dropped = ScriptedService::DROPPED;
  // O1 meets the refusal, and O2 uses up the three lost answers in its repeated tries. O3 and O4
  // find the script empty and are booked normally.
  service_->answers[NuvraBase::PAYMENT_CGI] = {refused, dropped, dropped, dropped};
  const auto update = [&] { Work([&] { store_->UpdateBillingItems(false); }); };
  // The failure is thrown only after the remaining entries have had their turn, as the delivery of
  // O3 and O4 shows.
  EXPECT_THAT(update, testing::ThrowsMessage<IOException>(HasSubstr("O2")));
  ConfirmReports();
  EXPECT_THAT(Ledger(), ElementsAre("O3:10/10", "O4:10/10"));

  // One more refusal costs one more pack, so three of the four have arrived, which makes 30 coins.
  // With no booking lost this time, the unavailable product is the failure that is thrown.
  service_->answers[NuvraBase::PAYMENT_CGI] = {refused};
  EXPECT_THAT(update, testing::ThrowsMessage<IOException>("存在しないサービスID:" + THREE));
  ConfirmReports();
  EXPECT_EQ(store_->GetPurchaseCoin(), 30);
  EXPECT_EQ(store_->GetItem(TEN)->GetPrice(), "$1");
  EXPECT_EQ(store_->GetItem(THREE)->GetPrice(), "価格を見る");
}

STORE_TEST(TheServicesListRecoversOnlyUnknownOrders) {
  Play();
  Buy(TEN), ConfirmReports();
  World world = Now();
  // O1 is already in the ledger and must not be paid again, "lost" is unknown here and is
  // delivered, and "gone" names no product of the table and is passed over.
  world.records = {{TEN + ",O1", 0}, {THREE + ",lost", 0}, {"gone,O9", 0}};
  Launch(world), StartStore(), EnterGame(), ConfirmReports();
  EXPECT_THAT(Ledger(), ElementsAre("O1:10/10", "lost:3/3"));
  EXPECT_EQ(world_.records[TEN + ",O1"], PurchaseRecord::PROVISION) << "is sent again";
  EXPECT_EQ(world_.records[THREE + ",lost"], PurchaseRecord::CONSUME);

  // A 404 does not stop the store from starting, but a 500 does. The status is set after Launch
  // and put back at the end of each round, so that only StartStore meets it.
  for (const auto& [status, starts] : {std::pair(404, true), std::pair(500, false)}) {
    Launch();
    service_->status = status;
    EXPECT_EQ(StartStore(), starts) << status;
    service_->status = 200;
  }
}

STORE_TEST(ARecordThatChangesDuringItsReportIsSentAgain) {
  Play();
  const auto log = [&](const char* order, int state) { store_->AddPurchaseLog(TEN, state, Purchase::OfOrder(order)); };
  const auto send = [&] {
    Work([&] { store_->ConnectRegistMarketPurchase(); });
    return service_->requests.back().body;
  };
  log("A", PurchaseRecord::PURCHASE), log("B", PurchaseRecord::PURCHASE);
  service_->answers["regist_market_purchase.php"] = {ScriptedService::DROPPED};
  // A lost request marks nothing as sent, so the next one carries both records again.
  EXPECT_THROW(send(), IOException);
  // B changes while its old state is on the way. The success of that request must not count for
  // the new state, so B is sent once more and A is not.
  service_->meanwhile = [&] { log("B", PurchaseRecord::CONSUME); };
  EXPECT_THAT(send(), testing::StartsWith(TEN + ",A,0,0,-1,-1\t" + TEN + ",B,0,0,-1,-1"));
  EXPECT_THAT(send(), testing::StartsWith(TEN + ",B,1,0,17"));
  // Emptied so that the check below sees only what the next call sends, which is nothing.
  service_->requests.clear();
  Work([&] { store_->ConnectRegistMarketPurchase(); });
  EXPECT_THAT(service_->requests, IsEmpty());
}

STORE_TEST(TheUiThreadDoesNotWaitForADeliveringWorker) {
  Launch(), StartStore();
  Buy(TEN);
  // Set by hand after the purchase, so that the delivery is left to the worker below.
  store_->isPlaying = true;
  // The UI thread asks for the delivery while the worker is in the middle of it. It has to return
  // at once and leave a retry request, and the pack must still be reported only once.
  service_->meanwhile = [&] { Host::Get().RunOnUiThread([&] { store_->UpdateApplyTask(true); }, true); };
  Work([&] { store_->UpdateApplyTask(true); });
  EXPECT_TRUE(store_->TakeRetryRequest());
  EXPECT_EQ(store_->reports.size(), 1u);
}

STORE_TEST(TheTableDecidesWhatIsSoldAndOwned) {
  table_ = {{"0", "0000", "skin_on_x_2_case0", "b", "-", "0", ""},
            {"1", "0000", "skin_on_x_1_case0", "a", "-", "0", ""},
            {"2", "1100", TEN, "", "-", "0", "", "ios|and"},
            {"3", "1100", THREE, "", "-", "0", "", "ios"},
            {"4", "1000", "coin_5_base0", "", "-", "0", ""}};
  const auto ids = [](const BillingManager::Items& items) {
    std::vector<int> result;
    for (const Ref<BillingItem>& item : items) result.push_back(item->GetId());
    return result;
  };
  Launch();
  EXPECT_EQ(fake_->products.size(), 4u);
  // A group is sorted by the number in the series, so skin_on_x_1 comes before skin_on_x_2, while
  // the sales keep the order of the table.
  EXPECT_THAT(ids(store_->GetItemGroup()[0]), ElementsAre(1, 0));
  EXPECT_THAT(ids(store_->GetSales()), ElementsAre(0, 1));
  // Coins are on sale only during a game. Row 3, which is marked for ios alone, and row 4 do not
  // appear even then.
  store_->isPlaying = true;
  EXPECT_THAT(ids(store_->GetSales()), ElementsAre(0, 1, 2));

  const Ref<BillingItem> skin = store_->GetItem(0);
  fake_->products[0].receipt = FakeStore::ReceiptText("S", skin->GetProductId());
  EXPECT_TRUE(StartStore(true));
  EXPECT_TRUE(skin->CheckProvision(true));
  EXPECT_EQ(skin->GetExplain(), "about skin_on_x_1_case0") << "a series shares the texts of its first member";
  fake_->products[0].receipt.reset();
  StartStore();
  EXPECT_FALSE(skin->CheckProvision(true)) << "a refund takes it back";

  // An id that cannot be read stops the launch and is named in the message.
  table_.push_back({"5", "0000", "coin_for_ever", "", "", "0", ""});
  EXPECT_THAT([&] { Launch(); }, testing::ThrowsMessage<Exception>(HasSubstr("coin_for_ever")));
}

STORE_TEST(TheSandboxSellsAndRemembersAnUnfinishedTransaction) {
  const auto buy = [&](int answer) {
    device_->answer = answer;
    return Buy(THREE);
  };
  Launch({}, New<SandboxStore>()), StartStore(true), EnterGame();
  EXPECT_EQ(store_->GetItem(THREE)->GetPrice(), "♪100");
  EXPECT_FALSE(buy(Dialog::BUTTON_NO));
  EXPECT_THAT(Dialogs(), ElementsAre("dialog ｺｲﾝ 3枚: おこづかいから♪100払いますか?\n今は♪300あります。"));
  EXPECT_TRUE(buy(Dialog::BUTTON_YES));
  ConfirmReports();
  EXPECT_THAT(store_->GetReceipts()[0]->GetReceipt(),
              testing::MatchesRegex(R"(\{"orderId":"SBX\.[0-9]{8}-[0-9]{6}","packageName":"a.b",)"
                                    R"("productId":"coin_3_case0","purchaseTime":[0-9]{13},"purchaseState":0,)"
                                    R"("developerPayload":"C\w{40}","purchaseToken":"sbx-[0-9a-f]{32}",)"
                                    R"("signature":"sandbox"\})"));

  isDiskFull_ = true;
  // The sandbox has taken the money and kept the transaction although the sale throws. The
  // restarts below deliver it once, which makes 6 coins and 2 bookings.
  EXPECT_THROW(buy(Dialog::BUTTON_YES), IOException);
  isDiskFull_ = false;
  for (int life = 0; life < 2; ++life) {
    Launch(Now(), New<SandboxStore>()), StartStore(), EnterGame(), ConfirmReports();
    EXPECT_EQ(store_->GetPurchaseCoin(), 6);
    EXPECT_EQ(world_.bookings.size(), 2u);
  }
  // This is the third sale at 100, counting the one that threw, so it uses up the last of the 300.
  EXPECT_TRUE(buy(Dialog::BUTTON_YES));
  // Empties the list of dialogs, so that the next check sees only its own.
  Dialogs();
  EXPECT_FALSE(buy(Dialog::BUTTON_OK));
  EXPECT_THAT(Dialogs(), ElementsAre(HasSubstr("おこづかいが足りません。\n今は♪0です。")));
}

STORE_TEST(PocketMoneyComesEveryDayEvenAfterTheClockWasWrong) {
  device_->answer = Dialog::BUTTON_NO;
  const std::int64_t start = engine::Clock::NowMillis();
  const auto setDay = [&](int day) {
    const std::int64_t steady = engine::Clock::SteadyNanos();
    // The 64-bit factor is needed because 9'000 days in milliseconds are far beyond the range of
    // an int.
    engine::Clock::Freeze(start + day * std::int64_t{86'400'000});
    engine::Clock::Advance(steady);
  };
  const auto expectMoney = [&](const std::string& money) {
    // The world is empty each time, so the money can only come from the sandbox's own file. The
    // answer stays BUTTON_NO, so nothing is ever spent.
    Launch({}, New<SandboxStore>()), StartStore(), EnterGame();
    EXPECT_FALSE(Buy("coin_300_case0"));
    EXPECT_THAT(Dialogs(), ElementsAre(HasSubstr("今は♪" + money)));
  };
  // Each new day brings 100. One day back and forth (4, 3, 4) pays nothing, but two days back make
  // day 2 the new start, so 3 and 4 pay again. After the jump from -9'000 to 5 only 365 days are
  // paid: 900 + 36'500 = 37'400.
  const std::pair<int, const char*> days[] = {{0, "300"}, {1, "400"}, {4, "700"}, {3, "700"},      {4, "700"},
                                              {2, "700"}, {3, "800"}, {4, "900"}, {-9'000, "900"}, {5, "37,400"}};
  for (const auto& [day, money] : days) {
    SCOPED_TRACE("day " + std::to_string(day));
    setDay(day);
    expectMoney(money);
  }
  const auto write = [](const char* file) {
    Storage::Write(Storage::MEDIA_DATAFOLDER, false, SandboxStore::FILE_NAME, BytesOf(file));
  };
  for (const char* file : {"", "7\n"}) write(file), expectMoney("300");
  for (const char* file : {"7\t800\tx\n", "7\t800\t20", "damaged\tfile\n"}) {
    write(file), expectMoney("300");
    // A file that cannot be read is kept under another name before the money starts again at 300.
    EXPECT_EQ(Storage::Read(Storage::MEDIA_DATAFOLDER, false, SandboxStore::DAMAGED_NAME), ToBytes(file));
  }
}
