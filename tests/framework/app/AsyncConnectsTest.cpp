#include <thread>

#include "framework/app/ApplicationTest.h"
#include "framework/app/AsyncConnects.h"
#include "framework/service/NuvraBase.h"

using engine::Player;

namespace {

struct Client : NuvraBase {
  Client() { instance_ = this; }
  ~Client() override { instance_ = nullptr; }

  void Save() override { saves += IApplication::GetCurrentApp().CheckUiThread(); }
  void Finish() override {}
  int GetAsyncConnectNum() override { return queued; }
  void ExecuteAsyncConnects() override {
    ++sends;
    while (busy) std::this_thread::yield();
    queued = 0;
    throw IOException("no connection");
  }

  std::atomic<int> queued = 2, sends = 0, saves = 0;
  std::atomic<bool> busy = true;
};

}  // namespace

using AsyncConnectsTest = ApplicationTest;

TEST_F(AsyncConnectsTest, OneWorkerSendsWhatIsQueued) {
  Client client;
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
