#pragma once

#include <atomic>
#include <cstdint>
#include <optional>
#include <string>

#include "base/Array.h"
#include "base/Ref.h"
#include "game/screens/MyFormBase.h"
#include "game/screens/toolkit/ScrollList.h"

class ApplyTask;
class BillingItem;
class ResourceManager;

/// The store screen. Each of its types is a form of its own.
class BillingForm : public MyFormBase {
 public:
  static constexpr int FORMID_BILLING = 900;
  static constexpr int TYPE_MARKET_NOTES = 0;  // the terms
  static constexpr int TYPE_HTTP_CONNECT_ERR = 1, TYPE_COIN_SHOP = 2, TYPE_BILLING_ITEM = 3, TYPE_RECEIVED_MARKET = 4,
                       TYPE_SHOP_CHOICE = 5;
  static constexpr int TYPE_GET_COIN_CHOICE = 6;  // coins are lacking
  static constexpr int TYPE_CANCELED_PURCHASE = 7;

  /// `provide` is the delivery that TYPE_RECEIVED_MARKET reports.
  explicit BillingForm(int type, Ref<ApplyTask> provide = nullptr);
  /// Loads resBilling_ unless it is there. After a failure it stays null.
  static void LoadResource();

  std::string GetTypeName() const override { return "BillingForm"; }
  std::string ToString() const override { return "BillingForm:" + std::to_string(type_); }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool CheckMainWindow() const override { return false; }
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;
  bool OnTouchEvent(const TouchEvent& e) override;

  /// The hidden soft key for a shop code may be offered.
  bool CheckPassWordState() const { return type_ == TYPE_COIN_SHOP; }

  static inline Ref<ResourceManager> resBilling_;
  const int type_;
  // Set by the opener
  Ref<BillingItem> item_;         // what TYPE_BILLING_ITEM buys
  bool skipUpdateSales_ = false;  // the catalogue is fresh
  bool untilActiveHide_ = true;

 private:
  enum ThreadType { THTYPE_GETLIST, THTYPE_PURCHASE, THTYPE_GIFT };
  enum ThreadState { THSTATE_NONE, THSTATE_RUN, THSTATE_SUCCESS, THSTATE_FAILURE };
  enum class Step { Greeting, Refresh, Running };
  static constexpr int GET_COIN_CHOICE_SELECT_BUY_COIN = 0, GET_COIN_CHOICE_SELECT_COIN_SHOP = 1,
                       GET_COIN_CHOICE_SELECT_INSTALL_BONUS = 2, GET_COIN_CHOICE_NUM = 3;
  static constexpr int SHOW_SALE_H = 6, ROW_HEIGHT = 27, ROW_GAP = 2;

  // The types (BillingForm.cpp)
  bool ShowTerms();
  void InitProduct();
  void UpdateSoftLabels();
  bool IsConfirmedOrLeft() const;
  void UpdateType();
  void UpdateReport();
  void UpdateShopChoice();

  // Selling coins (BillingFormShop.cpp)
  bool SellsCoins() const { return type_ == TYPE_COIN_SHOP || type_ == TYPE_GET_COIN_CHOICE; }
  /// False until the list may be used.
  bool PrepareSales();
  void RebuildSales();
  /// Of the window for lacking coins; null when there is none.
  Ref<BillingItem> GetOffer() const;
  void UpdateCoinShop();
  void UpdateCoinShortage();
  void Choose(const Ref<BillingItem>& item);
  void AskForShopCode();
  void ShowPurchaseLog() const;

  // The worker (BillingFormWorker.cpp)
  void ThreadStart(ThreadType type);
  void Run();
  void Work();
  /// Nothing is paid for that couldn't be kept.
  void RequireSave();
  /// For a pack that is paid for and stays closed until it can be saved.
  void ExplainDelay();
  /// False when this update has nothing more to do.
  bool CollectWorker();
  void HandleFailure();
  void DeliverGifts();

  // Drawing (BillingFormDrawing.cpp)
  void DrawWaiting(Graphics& g);
  void DrawType(Graphics& g);
  void DrawConnectError(Graphics& g);
  void DrawCoinShop(Graphics& g);
  void DrawSales(Graphics& g);
  void DrawProduct(Graphics& g);
  void DrawReport(Graphics& g);
  void DrawShopChoice(Graphics& g);
  void DrawCoinShortage(Graphics& g);
  void DrawCanceled(Graphics& g);
  /// Centred on x. Returns its touch area.
  Area DrawCommand(Graphics& g, std::string_view text, int x, int y, bool active, int margin);

  const Ref<ApplyTask> task_;
  bool bRequestUpdateLabel_ = false;
  int select_ = 0;
  int select2_ = 0;  // for developers: not 0 shows what is owned instead of the log
  int loopCounter_ = 0, frame_ = 0, frame2_ = 0, wipeRatio_ = 0;
  Step mode_ = Step::Greeting;

  std::optional<Array<Ref<BillingItem>>> sales_;
  ScrollList list_{1, SHOW_SALE_H, 0, 0, ROW_HEIGHT, ROW_GAP};
  Ref<BillingForm> bform_;  // the purchase that was opened last

  ThreadType threadType_ = THTYPE_GETLIST;
  std::atomic<ThreadState> threadState_ = THSTATE_NONE;
  std::int64_t threadBeginTime_ = 0;
  int threadFrame_ = 0;  // updates since it was started
  std::string password_;
  // Written by the worker before it ends
  Array<std::string> gift_;
  std::optional<std::string> refusal_;  // why there was no gift or no purchase, for the player
};
