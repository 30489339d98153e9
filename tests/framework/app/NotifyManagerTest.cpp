#include "framework/app/ApplicationTest.h"
#include "framework/platform/NotifyManager.h"
#include "framework/service/NuvraBase.h"

using engine::Player;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Client : NuvraBase {
  Client() { instance_ = this; }
  ~Client() override { instance_ = nullptr; }
  void Save() override {}
  void SaveAll() override {}
};

class Notifications : public NotifyManager {
 public:
  explicit Notifications(Script& script) : script_(script) { instance_ = this; }
  ~Notifications() override { instance_ = nullptr; }

 protected:
  // Marks the moment of planning, which must fall between the cancelling and the "background"
  // call.
  void OnNotify() override { script_.Run("plans"); }

 private:
  Script& script_;
};

/// Needs three frames to find the id.
class SlowDevice : public engine::DesktopDevice {
 public:
  void StartAdvertisingId() override { frames_ = 3; }
  // Answers 2 while searching and 1 when done: from 3 the calls give 2, 2, 1. The count is then 0,
  // hence the expected "id-0".
  int CheckAdvertisingId() override { return --frames_ > 0 ? 2 : 1; }
  std::string GetAdvertisingId() override { return "id-" + std::to_string(frames_); }

 private:
  int frames_ = 0;
};

}  // namespace

using NotifyManagerTest = ApplicationTest;

TEST_F(NotifyManagerTest, TellsOfTheGameOnlyWhileItIsAway) {
  Player player(options_, Factory());
  Client client;
  const Notifications notifications(script_);
  script_.Take();
  NotifyManager::EnterBackground();
  EXPECT_THAT(script_.Take(), ElementsAre("background")) << "no game is being played";

  client.SetGameState(true);
  // Repeating the same state must add no second cancelling to the calls.
  client.SetGameState(true);
  EXPECT_THAT(script_.Take(), ElementsAre("cancels shown pending"));
  NotifyManager::EnterBackground();
  EXPECT_THAT(script_.Take(), ElementsAre("cancels pending", "plans", "background"));
  NotifyManager::EnterForeground();
  EXPECT_THAT(script_.Take(), ElementsAre("cancels shown pending", "foreground"));
}

TEST_F(NotifyManagerTest, TheAdvertisingIdComesLater) {
  engine::Device::Set(std::make_unique<SlowDevice>());
  // Creating the player carries this entry over into the static setting, which the test has to
  // reset at its end.
  module_.configuration.push_back({"USE_ADVERTISING_ID", true});
  Player player(options_, Factory());
  player.Step();
  EXPECT_EQ(IApplication::GetCurrentApp().GetAdvertisingId(), "");
  for (int frame = 0; frame < 5; ++frame) player.Step();
  EXPECT_EQ(IApplication::GetCurrentApp().GetAdvertisingId(), "id-0");
  Config::USE_ADVERTISING_ID = false;
}
