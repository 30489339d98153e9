/*
 * Checks the tags put before a notification's text, the list of tapped notifications and the
 * registration of the push token. Tapped values travel from the device, as frames pass, into a
 * text in PlayerPrefs with one value a line, so a second manager reads the same list. The token
 * test lets ServiceStub answer and looks at what is stored afterwards.
 */
#include "engine/system/Percent.h"
#include "framework/forms/DeviceGame.h"
#include "framework/io/storage/PlayerPrefs.h"
#include "framework/platform/NotifyManager.h"
#include "framework/platform/ServiceStub.h"

using testing::ElementsAre;

namespace {

struct GameNotify : NotifyManager {
  // Makes this the current manager; the destructor withdraws it, so that no pointer to a dead one
  // is left for the next test.
  GameNotify() { instance_ = this; }
  ~GameNotify() override { instance_ = nullptr; }
  void OnReceiveValue() override { ++received; }
  int received = 0;
};

}  // namespace

using NotifyManagerTest = DeviceGameTest;

TEST_F(NotifyManagerTest, TagsGetALevelUnlessTheyHaveOne) {
  GameNotify manager;
  manager.SendString(5, 1000, "a", "");
  manager.SendString(5, 1000, "b", "@level 2");
  // Neither x@level nor @levels counts as the tag, so @level 0 is still put in front.
  manager.SendString(1000, "c", "x@level 2 @levels 3");
  manager.SendText(7, 1000, "d", "@level 2");
  EXPECT_THAT(TakeCalls(), ElementsAre("notify: a: @id 5 @level 0 ", "notify: b: @id 5 @level 2",
                                       "notify: c: @id 0 @level 0 x@level 2 @levels 3",
                                       "notify: d: @id 0 @id 7 @multiline on @level 2"));
}

TEST_F(NotifyManagerTest, TappedValuesArriveWithTheFrameAndStayUntilTheyAreRemoved) {
  PlayerPrefs::SetString(NotifyManager::NOTIFY_DATA_PREFS, "a\n\nb\n");
  GameNotify manager;
  device_.tappedNotifications = {"c", "coin_5", "e"};
  Step(3);
  EXPECT_EQ(manager.received, 1);
  EXPECT_EQ(NotifyManager().GetValuesNum(), 5);
  // Indices mean the list before the removal: of a, b, c, coin_5, e the values at 0 and 2 go,
  // while the repeated 2 and the outlying 7 and -1 change nothing.
  manager.RemoveValues({2, 0, 2, 7, -1});
  EXPECT_EQ(PlayerPrefs::GetString(NotifyManager::NOTIFY_DATA_PREFS), "b\ncoin_5\ne");
  EXPECT_EQ(manager.GetValue(1), "coin_5");
  EXPECT_EQ(manager.GetValue(3), std::nullopt);
}

TEST_F(NotifyManagerTest, ThePushTokenIsSentUnmarkedAndKeptOnlyWhenThatWorked) {
  ServiceStub service;
  const auto regist = [this] {
    NotifyManager::RegistFcmToken();
    Step(20);
    return PlayerPrefs::GetString("@GCM_ID");
  };
  EXPECT_EQ(regist(), "");
  EXPECT_TRUE(service.requests.empty()) << "there is no token";

  device_.pushToken = "first";
  EXPECT_EQ(regist(), "first");
  ASSERT_EQ(service.requests.size(), 1u);
  EXPECT_THAT(service.requests[0].url, testing::HasSubstr("/android/notification/cgi/notification.php?"));
  EXPECT_THAT(engine::PercentDecode(service.requests[0].body).value_or(""),
              testing::MatchesRegex("fcm=first&adid=&country=[A-Za-z-]+&pkg=jp.nuvrawerk.vantro&pid=25&lang=[a-z]+"));

  device_.pushToken = "second";
  // A refused token is not stored, so the earlier one stays.
  service.reply.status = 404;
  EXPECT_EQ(regist(), "first");
}
