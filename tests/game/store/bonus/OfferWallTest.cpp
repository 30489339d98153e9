/*
 * Drives the offer wall and the push receiver through fake kits, so that the test decides when the
 * outside world answers. Calls to a kit are recorded, and its answers are played by calling the
 * listeners in `events` or `onToken` by hand. The local wall gets its answers from the device's
 * dialogs instead.
 */
#include "framework/app/dialogs/Dialog.h"
#include "game/store/StoreBench.h"
#include "game/store/bonus/LocalWall.h"
#include "game/store/bonus/MyOfferWall.h"
#include "game/store/service/FCMReceiver.h"

namespace {

/// Raises no event by itself.
struct SilentWall : IOfferWall {
  void Connect(const std::string&) override {}
  int Placement(const std::string&) override { return 0; }
  void Request(int) override {}
  void Show(int) override {}
  void QueryBalance() override {}
  void Spend(int units) override { spendings.push_back(units); }
  void SetDeviceToken(const std::string& text) override { token = text; }

  std::vector<int> spendings;
  std::string token;
};

struct UsablePush : IPush {
  std::string PushKey() const override { return "key"; }
  void AutoRegister(bool) override {}
  void Check(std::function<void(int)> done) override { done(STATUS_USABLE); }
  void SetOnToken(OnToken listener) override { onToken = std::move(listener); }

  OnToken onToken;
};

}  // namespace

STORE_TEST(UnitsThatTheWallFailsToSpendAreNotPaidTwice) {
  const Ref<SilentWall> kit = New<SilentWall>();
  std::optional<OfferWallWrapper> wall;
  // Each launch replaces the wrapper but keeps the kit, like a restart of the game. Until
  // onConnect(true) arrives, ShowOffers refuses.
  const auto launch = [&] {
    wall.emplace(kit, "key", "wall").Start();
    EXPECT_FALSE(wall->ShowOffers());
    kit->events.onConnect(true);
  };
  launch();
  kit->events.onBalance("coin", 7);
  kit->events.onSpendFailed();
  launch();
  // The 7 units of the failed spending are still on the wall and so are part of these 9: the
  // balance is 9, not 16.
  kit->events.onBalance("coin", 9);
  EXPECT_EQ(wall->GetBalance(), 9);
  kit->events.onSpent(9);
  kit->events.onBalance("coin", 2);
  EXPECT_EQ(wall->GetBalance(), 11);
  EXPECT_THAT(kit->spendings, ElementsAre(7, 9, 2));
  // Taking 20 from a balance of 11 leaves 0 rather than -9, also after the next launch.
  wall->SubBalance(20);
  launch();
  EXPECT_EQ(wall->GetBalance(), 0);

  EXPECT_TRUE(wall->ShowOffers());
  kit->events.onRequest(0, true, false);
  EXPECT_EQ(wall->GetOfferState(), OfferWallWrapper::OfferState::Failed);
}

STORE_TEST(TheLocalWallGivesOneCoinADay) {
  MyOfferWall& wall = *MyOfferWall::GetInstance();
  wall.Start();
  Step();
  const auto visit = [&](int answer) {
    device_->answer = answer;
    EXPECT_TRUE(wall.ShowOffers());
    Step(20);
    EXPECT_EQ(wall.GetOfferState(), OfferWallWrapper::OfferState::None);
    return wall.GetBalance();
  };
  EXPECT_EQ(visit(Dialog::BUTTON_NO), 0);
  EXPECT_EQ(visit(Dialog::BUTTON_YES), 1);
  EXPECT_EQ(visit(Dialog::BUTTON_OK), 1);
  EXPECT_THAT(Dialogs().back(), HasSubstr("また明日"));
  // 24 hours in nanoseconds, after which the next coin is due.
  engine::Clock::Advance(86'400'000'000'000);
  EXPECT_EQ(visit(Dialog::BUTTON_YES), 2);
}

STORE_TEST(APushTokenOfAnotherThreadReachesTheWall) {
  const Ref<SilentWall> kit = New<SilentWall>();
  const Ref<UsablePush> push = New<UsablePush>();
  MyOfferWall::GetInstance()->SetKit(kit);
  FCMReceiver::GetInstance()->SetKit(push);
  FCMReceiver::GetInstance()->Start();
  Work([&] { push->onToken("secret"); });
  // The token is raised inside Work, so the main loop gets a step before the kit is checked.
  Step();
  EXPECT_EQ(kit->token, "secret");
  // Quit has to take the listener back, which leaves the std::function empty.
  FCMReceiver::GetInstance()->Quit();
  EXPECT_FALSE(push->onToken);
}
