#pragma once

#include <atomic>
#include <optional>
#include <string>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/service/client/RequestLock.h"
#include "game/store/billing/PurchaseRecord.h"
#include "game/store/billing/StoreBase.h"

class ApplyTask;

/// The store's catalogue, its log of purchases and their delivery. The game's own is MyBilling.
///
/// The log decides what is owed: it is saved in one block with receipts and ledger, so an order is paid out exactly
/// once wherever the program dies. A task in the game save is only a reminder.
class BillingManager : public StoreBase {
 public:
  using Items = Array<Ref<BillingItem>>;
  using Tasks = Array<Ref<ApplyTask>>;
  static constexpr int ITEM_SLOTS = 1000;

  /// Null until MyBilling::GetInstance has made it.
  static BillingManager* GetInstance() { return instance_; }
  ~BillingManager() override;

  // The products (BillingManager.cpp)
  void Init(const ProductTable& table, const std::string& paymentProduct) override;
  const Items& GetItems() const override { return items_; }
  // Null when there is none
  Ref<BillingItem> GetItem(int id) const { return id >= 0 && id < ITEM_SLOTS ? items_[id] : nullptr; }
  Ref<BillingItem> GetItem(const std::string& productId) const;
  /// In the order of the table, as are the lists below.
  const Items& GetItemListAll() const { return itemList_; }
  /// A series by its numbers, or a product alone.
  const Array<Items>& GetItemGroup() const { return itemGroup_; }
  /// Those that are delivered only in a running game, or the others.
  Items GetItemList(bool game) const;
  /// Those that can be bought now.
  Items GetSales() const;
  virtual bool CheckPlayingGame() const { return prepareGame_; }

  // Buying, on a worker
  /// False when it was cancelled or failed at the store. Throws, when the player was told, if the service can't book.
  bool LaunchPurchaseFlow(const Ref<BillingItem>& item);
  /// `message` gets the text for the player.
  bool CallRestoreFlow(std::string& message);

  // On a worker (BillingManagerCatalogue.cpp)
  /// Brings the catalogue in step with the store, and once a run with the service unless `marketPHP` is false; with
  /// `detail` its prices too. Then books what was bought and isn't booked yet.
  virtual void UpdateBillingItems(bool detail, bool marketPHP = true);

  // The log (BillingManagerLog.cpp)
  /// Of that order; without one, of the product's last.
  void AddPurchaseLog(const std::string& productId, int state, const std::optional<Purchase>& purchase);
  Array<PurchaseRecord> GetPurchaseLog() const;
  void ClearPurchaseLog();
  /// Reports what has changed in it. On a worker.
  void ConnectRegistMarketPurchase();
  /// Product id and order id of what the service knows as bought and not consumed. On a worker.
  Array<Array<std::string>> ConnectGetMarketPurchase();
  /// Is appended to the addresses of these two.
  virtual std::string GetMarketPurchaseFooterParam() const { return ""; }

  // Delivery (BillingManagerDelivery.cpp). With `notice` a screen reports each delivery first; only then are
  // consumables consumed. The UI thread never waits for a worker that is delivering: it asks for a retry.
  /// A task of this type is due for the product.
  bool CheckRegistApply(const Ref<BillingItem>& item, int type) const;
  /// A pack is bought and has no task yet.
  bool CheckNextConsume() const;
  /// Makes the tasks that are due. True when their number has changed.
  bool RegistApplyTask(bool notice);
  /// Makes them and carries them out.
  void UpdateApplyTask(bool notice);
  /// Whether a delivery had to be put off since the last call.
  bool TakeRetryRequest() { return retryApply_.exchange(false); }
  /// False: it stays for a later pass.
  virtual bool ExecuteApplyTask(const Ref<ApplyTask>& task);
  /// Hands the goods over, unless its order has been served before, and removes the task.
  virtual void Provisioning(const Ref<ApplyTask>& task);
  virtual void Cancel(const Ref<ApplyTask>& task);
  /// Uses up the receipt of its purchase, or else of the oldest that is paid for.
  bool Consume(BillingItem& item);

  // The tasks. A task is looked for by identity first, then by equality; -1 when there is none.
  int SearchApplyTask(const Ref<BillingItem>& item, int type) const;
  int SearchApplyTask(const Ref<ApplyTask>& task) const;
  /// Without `force` not when an equal one is there.
  bool AddApplyTask(const Ref<ApplyTask>& task, bool force);
  bool RemoveApplyTask(const Ref<BillingItem>& item, int type);
  bool RemoveApplyTask(const Ref<ApplyTask>& task);
  /// Those that belong to the game, or the others.
  Tasks GetApplyTaskList(bool game) const;

  // Its blocks in the service's state record and in the game save (BillingManagerRecord.cpp). On the UI thread.
  /// Throws for a damaged block, which changes nothing.
  virtual void Load(const Bytes& data);
  virtual Bytes Write();
  /// With `take` what is owned counts as delivered in the new game too.
  virtual void NewGame(bool take);
  virtual void TakePurchaseItem(BillingItem& item, bool take);
  virtual void LoadGame(const Bytes& data);
  virtual Bytes WriteGame();

 protected:
  BillingManager();

  virtual Ref<BillingItem> CreateItem() const;
  /// Gives the goods of one order, which may be unknown. Called under the lock, together with the entry in the log.
  virtual void Credit(BillingItem& /*item*/, const std::optional<Purchase>& /*order*/) {}

  static inline BillingManager* instance_ = nullptr;

 private:
  using Orders = Array<Array<std::string>>;

  void GroupItems();
  void BookOrExplain(const BillingItem& item, const Purchase& purchase);
  void OnPaid(const Ref<BillingItem>& item, const Purchase& purchase) override;

  Orders FetchOpenOrders();
  // True when it has changed something that is saved
  bool ReconcileItems(const Orders& orders);
  bool TakeOwnership(const Ref<BillingItem>& item, const Purchase& purchase);
  bool Recover(BillingItem& item, const Orders& orders);
  void DropOwnership(const Ref<BillingItem>& item);
  /// The first product that the store doesn't know.
  std::optional<std::string> UpdateDetails();
  /// Those without details.
  Items UpdateDetailsInBatches();
  Items CopyDetails(const Items& items);

  /// Of that order; with an empty id, the product's last. Null when there is none.
  const PurchaseRecord* FindRecord(const std::string& productId, const std::string& orderId) const;
  PurchaseRecord* FindRecord(const std::string& productId, const std::string& orderId);
  const PurchaseRecord* FindOpenOrder(const BillingItem& item) const;
  /// The oldest open order, else the product's purchase.
  std::optional<Purchase> OrderToServe(const BillingItem& item) const;
  /// A consumable for which the log owes nothing.
  bool IsServed(const BillingItem& item) const;
  /// Tells the service what has changed: from the UI thread on a new worker. Failures are only logged.
  void ReportPurchaseLog();

  /// Doesn't own the lock when the UI thread finds it taken.
  std::unique_lock<RequestLock> BeginDelivery();
  bool RegistDueTasks(bool notice);
  bool NeedsSafetySave() const;
  /// True when a purchase was consumed.
  bool RegistProvision(const Ref<BillingItem>& item, bool notice, bool mayConsume);
  /// When it may not, the product is only marked: the next pass then consumes it without a safety save.
  bool ConsumePurchase(BillingItem& item, bool mayConsume);
  bool ExecuteNextTask(bool isPlaying);
  /// True when it was bought in this run.
  bool Serve(BillingItem& item);
  bool RemoveTaskAt(int index);

  void ReadBlock(const Bytes& data);
  void RemoveGameTasks();

  Items items_ = Items(ITEM_SLOTS), itemList_;
  Array<Items> itemGroup_;
  Tasks applyTaskList_;
  Array<PurchaseRecord> purchaseLog_;
  bool confirm_ = false;  // only carried by the game save

  RequestLock deliveryLock_;  // its holder may wait for a save or a request
  std::atomic<bool> retryApply_ = false, prepareGame_ = false;
  std::atomic<bool> recoveryCheck_ = false, bootCheckRestore_ = false;  // done in this run
};
