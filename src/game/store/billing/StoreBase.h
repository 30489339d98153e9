#pragma once

#include <atomic>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"
#include "game/store/billing/IPurchasing.h"
#include "game/store/billing/ProductRow.h"
#include "game/store/billing/receipts/Purchase.h"

class BillingItem;
class InputStream;
class Inventory;
class OutputStream;
class Receipt;

/// The lowest layer of the store: purchases through the platform's purchasing package, and their receipts.
/// A payment product is one that the game service books as prepaid currency before it may be delivered.
class StoreBase : public IStoreListener {
 public:
  static constexpr int VERSION = 103;  // of the block of receipts
  static constexpr int TYPE_CONSUMABLE = 0, TYPE_NON_CONSUMABLE = 1;
  static constexpr const char* RESTORE_KEY = "_restore_transactions";
  // Values of that preference
  static constexpr int RESTORE_UNKNOWN = -1, RESTORE_NONE = 0, RESTORE_WANTED = 1;
  enum class RestoreResult { Complete, Faild };

  StoreBase(const StoreBase&) = delete;
  StoreBase& operator=(const StoreBase&) = delete;

  // Start (StoreBase.cpp)
  /// Before Init. Without it the store is the sandbox.
  void SetPurchasing(Ref<IPurchasing> purchasing) { purchasing_ = std::move(purchasing); }
  /// `paymentProduct` lists, with commas, the words by which the ids of payment products are known.
  virtual void Init(const ProductTable& table, const std::string& paymentProduct);
  /// The purchasing package has answered.
  bool IsInitialized() const { return initialized_; }
  /// On a worker.
  void WaitForInitialized() const;
  bool TakesRealMoney() const { return purchasing_->TakesRealMoney(); }
  /// By index; most slots are null.
  virtual const Array<Ref<BillingItem>>& GetItems() const = 0;
  /// Throws for a product that isn't registered.
  int GetProductType(const std::string& productId) const;

  // Purchases
  /// On a worker, one at a time. Waits for the store; none when the purchase failed or was cancelled.
  std::optional<Purchase> LaunchPurchaseFlow(const std::string& productId);
  /// Which of these products are owned, and their details.
  Inventory QueryInventory(const Array<std::string>& productIds) const;
  /// Marks its receipt as used up. False when there is none, or it was before.
  bool ConsumeItem(const Purchase& purchase);
  /// By the JSON of its purchase; null when there is none.
  Ref<Receipt> SearchReceipt(const std::string& json) const;
  /// Those that can be read, the oldest first.
  Array<Ref<Receipt>> GetReceipts() const;

  // From the purchasing package
  void OnInitialized() override;
  void OnInitializeFailed(int reason, const std::string& message) override;
  int ProcessPurchase(const StoreProduct& product) override;
  void OnPurchaseFailed(const std::string& id, int reason) override;

  // Payments (StoreBasePayments.cpp). What asks the game service belongs on a worker.
  static bool IsPaymentProduct(const std::string& productId);
  virtual bool CheckPaymentProduct_NonConsumable(int productType, const std::string& productId,
                                                 const std::string& paymentProduct) const;
  /// Tells the player, and throws, when the service's bookkeeping doesn't answer.
  void CheckPaymentMaintenance() const;
  bool HasIncompletePayments() const;
  Array<Ref<Receipt>> GetIncompletePayments() const;
  bool IsCompletePayment(const Purchase& purchase) const;
  /// Marks its receipts as booked. Throws for a purchase without a time.
  void CompletePayment(const Purchase& purchase);
  /// Books and delivers each by itself, and then throws the first failure. A refusal is only logged.
  void ProcessIncompletePayments();
  void ProcessIncompletePayment(const Ref<BillingItem>& item, const Purchase& purchase);

  // Restoring, on a worker (StoreBaseRecord.cpp)
  RestoreResult Restore();
  /// RESTORE_WANTED from the start of a purchase until its report has been saved. From any thread.
  static int GetRestoreRequest();
  static void SetRestoreRequest(int request);

  // Receipts that hold a list of purchases
  /// The objects, without their braces, of the list behind `key`; none without that key.
  static std::optional<Array<std::string>> GetSplitReceipt(std::string_view json, std::string_view key);
  /// A value of the purchase with this order id.
  static std::optional<std::string> GetFenroJson(std::string_view json, const std::string& orderId,
                                                 std::string_view key);

 protected:
  StoreBase() = default;

  /// Has the service book it, and completes the payment. Throws unless the service has confirmed.
  void BookPayment(const BillingItem& item, const Purchase& purchase);
  /// The purchase is paid for: the product is owned and may be delivered.
  virtual void OnPaid(const Ref<BillingItem>& item, const Purchase& purchase) = 0;
  void ClearProvision(BillingItem& item) const;
  static void ShowError(const std::string& text);
  /// The first receipt of a consumable that is ready to be consumed; null when there is none.
  Ref<Receipt> FindUnconsumedReceipt(const std::string& productId) const;
  Ref<Receipt> FindReceiptOfOrder(const std::string& orderId) const;

  void SaveReceipts(OutputStream& stream) const;
  /// On the UI thread. Nothing at the end of the stream.
  void LoadReceipts(InputStream& stream);

  /// Guards products, tasks, log, receipts and ledger. Never held across a request, a save or a wait for the UI thread.
  mutable std::recursive_mutex data_;

 private:
  static constexpr int POLL_MILLIS = 10;

  void InitializePurchasing(const ProductTable& table, const std::string& paymentProduct);
  const StoreProduct* FindProduct(const std::string& productId) const;
  std::optional<std::string> FindOwnedJson(const StoreProduct& product) const;
  Ref<Receipt> FindReceipt(const std::function<bool(const Receipt&)>& fits) const;
  /// The held receipt that stands for this one from now on.
  Ref<Receipt> Keep(const Ref<Receipt>& receipt);
  bool IsAwaited(const std::string& productId) const;
  /// Takes the outcome of a purchase. `settled`: nothing of it can be lost any more.
  void EndPurchase(const std::string& productId, std::optional<Purchase> result, bool settled);
  /// `occasion` is for the log.
  void SendPurchaseTracking(const Receipt& receipt, const std::string& occasion) const;

  static inline Array<std::string> PAYMENT_PRODUCTS;

  Ref<IPurchasing> purchasing_;
  bool purchasingStarted_ = false;
  std::atomic<bool> initialized_ = false, isRestoreProcessed_ = false;
  std::atomic<RestoreResult> restoreResult_ = RestoreResult::Complete;
  Array<Ref<Receipt>> receipts_;

  // The purchase that a worker waits for
  std::atomic<bool> isPurchaseProcessed_ = false;
  std::string awaitedProductId_;
  std::optional<Purchase> processPurchaseResult_;
};
