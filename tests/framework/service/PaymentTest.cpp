/*
 * Checks how purchases, spending and the coin log become request lines, and what stays queued when
 * a request can't be settled. The fixture starts with a logged-in client; a test plans answers in
 * the ledger, then compares the request body or the task count. A purchase that needs its answer
 * runs through RunWorker, since on the UI thread the call is queued instead.
 */
#include "framework/runtime/FrameworkExceptions.h"
#include "framework/service/ServiceTest.h"

namespace {

class PaymentTest : public ServiceTest {
 protected:
  PaymentTest() { LogIn(); }
  bool Buy() {
    return client_.AddPaymentMoney("coins", "order", "token", 100, PaymentDataRecord::ACT_NORMAL_BUY, false);
  }
  // Counts the tasks in the last save by loading it into a second client, so a task that was
  // queued but not saved does not count.
  int SavedTasks() const {
    GameClient next;
    next.Load(client_.saved);
    return next.GetAsyncConnectNum();
  }

  std::deque<std::string>& ledger_ = answers_[NuvraBase::PAYMENT_CGI];
};

}  // namespace

TEST_F(PaymentTest, SendsALineForEachFlaggedRecord) {
  Array<PaymentDataRecord> records = {{"p1", "o1", 5, 2}, {"p2", "o2", 6, 2}, {"", "", 7, 2}};
  EXPECT_EQ(client_.ConnectPaymemtMoney(NuvraBase::PAY_MODE_USE, records, false), -1);
  records[0].SetSendFlags(true);
  records[0].SetTimeStamp(1000);
  records[0].SetPurchaseToken("ex");
  records[2].SetSendFlags(true);
  NuvraBase::ConnectAsync("older.php", {});
  ledger_ = {"OK\naccepted"};
  EXPECT_EQ(client_.ConnectPaymemtMoney(NuvraBase::PAY_MODE_USE, records, false), 1);
  EXPECT_EQ(Last().body, "3,o1,p1,a.b,5,2,1000,ex\t3,,,a.b,7,2,-1, NUVR");
  EXPECT_THAT(service_->TakeScripts(), ElementsAre("older.php", NuvraBase::PAYMENT_CGI));

  // Two bytes are too short for an int32, so the request is repeated and the second answer gives
  // 300.
  ledger_ = {"OK\nab", "OK\n" + Ints({300})};
  RunWorker([&] { EXPECT_EQ(client_.GetPaymentMoney(), 300); });
  EXPECT_EQ(Last().body, "1,get_order,get_product,a.b,0,0,-1, NUVR");
}

TEST_F(PaymentTest, APurchaseIsBookedRefusedOrQueued) {
  RunWorker([&] {
    ledger_ = {ScriptedService::DROPPED, "OK\naccepted"};
    EXPECT_TRUE(Buy());
    EXPECT_THAT(Last().body, testing::MatchesRegex("2,order,coins,a.b,100,1,[0-9]{13},token,1NUVR"));
    for (const int code : {2, 3, 10}) {
      ledger_ = {"OK\n" + Ints({code})};
      EXPECT_THROW(Buy(), IllegalPurchaseException);
    }
    ledger_ = {"NG\n1\nProcess pending purchases"};
    EXPECT_THROW(Buy(), NuvraException);
    EXPECT_EQ(client_.GetAsyncConnectNum(), 0);

    // Code 5 neither books nor refuses: the purchase stays queued. Below, nine drops are planned,
    // but the call gives up after three requests and leaves a second task.
    ledger_ = {"OK\n" + Ints({5})};
    EXPECT_FALSE(Buy());
    EXPECT_EQ(SavedTasks(), 1);
    service_->requests.clear();
    ledger_.assign(9, ScriptedService::DROPPED);
    EXPECT_FALSE(Buy());
    EXPECT_EQ(service_->requests.size(), 3u);
    EXPECT_EQ(SavedTasks(), 2);
  });
}

TEST_F(PaymentTest, TheUiThreadOnlyQueues) {
  EXPECT_FALSE(Buy());
  EXPECT_TRUE(client_.UsePaymentMoney(5, PaymentDataRecord::ACT_NORMAL_USE, true));
  EXPECT_THAT(service_->requests, IsEmpty());
  EXPECT_EQ(SavedTasks(), 2);
  client_.ExecuteConnectTask();
  EXPECT_THAT(Last().url, HasSubstr("&sus=1"));
}

TEST_F(PaymentTest, TheCoinLogSumsUpDaysInTokyo) {
  constexpr int midnight = 1'735'743'600;  // 15:00 UTC
  const auto at = [](int seconds) { return (midnight + seconds) * std::int64_t{1000}; };
  Array<CoinChange> log = {{at(-120), 5}, {at(-60), -2}, {at(60), 3}, {at(70), 2'500'000'000}, {at(80), 0}};
  answers_["coin.php"] = {ScriptedService::DROPPED};
  EXPECT_THROW(client_.SendCoinLog(log, false), IOException);
  client_.SendCoinLog(log, false);
  // Days change at midnight in Tokyo: 5 and -2 share one triple of first time, gain and loss,
  // while 3 starts another. 2,500,000,000 does not fit an int32 and is split into pieces of at
  // most 1,000,000,000; the zero gives no triple.
  EXPECT_EQ(Last().body, Ints({midnight - 120, 5, 2, midnight + 60, 3, 0, midnight + 70, 1'000'000'000, 0,
                               midnight + 70, 1'000'000'000, 0, midnight + 70, 500'000'000, 0}) +
                             "NUVR");

  client_.SendCoinLog(log, true);
  log.push_back({at(90), -1});
  client_.SendCoinLog(log, true);
  EXPECT_EQ(client_.GetAsyncConnectNum(), 1);
  EXPECT_EQ(client_.connectTaskList_.Get()[0].send_, ToBytes(Ints({midnight + 90, 0, 1})));
}
