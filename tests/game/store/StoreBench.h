#pragma once

#include "framework/service/ServiceTest.h"
#include "game/store/FakeStore.h"
#include "game/store/billing/ApplyTask.h"
#include "game/store/billing/ConsumeInfo.h"
#include "game/store/billing/MyBilling.h"

/// The game's store and a client of the service inside a small application, without a company or screens.
class StoreBench : public ApplicationTest {
 public:
  static inline const std::string THREE = "coin_3_case0", TEN = "coin_10_case0";

  /// All that outlives the program.
  struct World {
    Bytes systemSave, gameSave;
    FakeStore::Books store;
    std::set<std::string> bookings;      // the service's, by order id
    std::map<std::string, int> records;  // the service's: the highest state of "product,order"
  };

  /// Runs a test in a process of its own: the bench must not leave its singletons to the tests that launch the game.
  static void Isolate(const std::function<void()>& test);

 protected:
  struct Store : MyBilling {
    bool CheckPlayingGame() const override { return isPlaying || BillingManager::CheckPlayingGame(); }
    void ShowReport(const Ref<ApplyTask>& task) override { reports.push_back(task); }

    bool isPlaying = false;
    std::deque<Ref<ApplyTask>> reports;  // open on the screen
  };
  struct Client;
  struct Service;

  StoreBench();
  ~StoreBench() override;

  /// Launches the program anew, up to the store's start. Without `purchasing` it has the fake store.
  void Launch(const World& world = {}, Ref<IPurchasing> purchasing = nullptr);
  /// The store's part of the boot. False when it failed.
  bool StartStore(bool detail = false);
  /// Loads the game save, or begins a new game, and delivers what is due.
  void EnterGame(bool isNew = false);
  /// A first launch, up to the game.
  void Play() { Launch(), StartStore(), EnterGame(); }
  void ConfirmReports();
  /// `answer` acts for the store when it has been asked; without it the purchase is reported.
  bool Buy(const std::string& productId, const std::function<void()>& answer = {});

  /// Runs frames until a worker has done its work, and throws what that threw.
  void Work(const std::function<void()>& work, const std::function<void()>& eachFrame = {});
  void Step(int frames = 4);
  World Now() const;
  /// "O1:10/10" for each entry.
  std::vector<std::string> Ledger() const;
  std::vector<std::string> Dialogs();

  std::optional<engine::Player> player_;
  Ref<FakeStore> fake_;
  std::unique_ptr<Store> store_;
  std::unique_ptr<NuvraBase> client_;
  Ref<ScriptedService> service_;

  ProductTable table_ = MyBilling::GetBillingTable();
  World world_;
  std::vector<World> history_;  // after every save and every request
  bool isOffline_ = false, isDiskFull_ = false;
};

#define STORE_TEST(Name)                                   \
  struct Store##Name : StoreBench {                        \
    void TestBody() override;                              \
  };                                                       \
  TEST(Store, Name) {                                      \
    StoreBench::Isolate([] { Store##Name().TestBody(); }); \
  }                                                        \
  void Store##Name::TestBody()
