/*
 * Checks that queued connect tasks are sent by a single worker, and that nothing is sent without a
 * login or with an empty list. SlowClient holds its sender until the test clears busy, so the
 * second request meets a worker that can't have finished. The test then steps the player until the
 * save has arrived.
 */
#include <thread>

#include "framework/app/ApplicationTest.h"
#include "framework/app/services/AsyncConnects.h"
#include "framework/service/NuvraBase.h"

using engine::Player;

namespace {

struct SlowClient : NuvraBase {
  SlowClient() {
    instance_ = this;
    connectTaskList_.Set(Array<ConnectTask>(2));
  }
  ~SlowClient() override { instance_ = nullptr; }

  // Adds 1 only on the UI thread, so a count of 1 also proves where the save ran.
  void Save() override { saves += IApplication::GetCurrentApp().CheckUiThread(); }
  void SaveAll() override {}
  void ExecuteConnectTask() override {
    ++sends;
    while (busy) std::this_thread::yield();
    // Emptied before the failure, so the last request of the test finds nothing to send.
    connectTaskList_.Set({});
    throw IOException("no connection");
  }

  using NuvraBase::login_;
  std::atomic<int> sends = 0, saves = 0;
  std::atomic<bool> busy = true;
};

}  // namespace

using AsyncConnectsTest = ApplicationTest;

TEST_F(AsyncConnectsTest, OneWorkerSendsWhatIsQueued) {
  SlowClient client;
  Player player(options_, Factory());
  IApplication& application = IApplication::GetCurrentApp();
  application.StartAsyncConnectThread();
  EXPECT_EQ(client.sends, 0) << "nobody is logged in";
  client.login_ = true;
  application.StartAsyncConnectThread();
  application.StartAsyncConnectThread();
  client.busy = false;
  for (int frame = 0; frame < 1000 && client.saves == 0; ++frame) {
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    player.Step();
  }
  EXPECT_EQ(client.sends, 1);
  EXPECT_EQ(client.saves, 1);
  application.StartAsyncConnectThread();
  EXPECT_EQ(client.sends, 1) << "nothing is left";
}
