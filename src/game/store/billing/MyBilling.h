#pragma once

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/service/PaymentDataRecord.h"
#include "game/store/billing/BillingManager.h"

class ConsumeInfo;

/// The game's store: its packs of coins, and the ledger of the coins that were bought. The company's coins are its
/// earned ones plus what is left in the ledger. The packs belong to the installation; what was spent of them is
/// undone when an older state of the company is loaded.
class MyBilling : public BillingManager {
 public:
  /// The provision type of a pack of coins.
  static constexpr const char* TICKET_PRODUCT = "coin";

  static MyBilling* GetInstance();
  static ProductTable GetBillingTable();
  using BillingManager::Init;
  void Init();

  // Delivery (MyBilling.cpp)
  /// A game's screen is at the bottom, or a new game is being prepared.
  bool CheckPlayingGame() const override;
  /// Opens the report, whose screen calls Provisioning. A gift of coins waits until they fit.
  bool ExecuteApplyTask(const Ref<ApplyTask>& task) override;
  /// On the UI thread.
  void Provisioning(const Ref<ApplyTask>& task) override;

  // The ledger (MyBillingLedger.cpp)
  int GetPurchaseCoin() const;
  /// Spends the oldest coins first and answers what the ledger could not cover.
  int SubPurchaseCoin(int sub);
  /// Once a frame: notes the entries whose validity has run out.
  void UpdateConsumeInfo();
  /// The entries in spending order. A copy of the list, since workers deliver at any time.
  Array<Ref<ConsumeInfo>> GetConsumeInfoList() const;
  /// Reports the coins that were spent since the last call.
  void SendPaymentRecord(bool async);

  void Load(const Bytes& data) override;
  void NewGame(bool take) override;
  // The block of the game save with the spendings that are still to be reported, and the ledger as it was then
  void LoadGameEx(const Bytes& data);
  Bytes WriteGameEx() const;

 protected:
  MyBilling() = default;

  /// Pushes the screen that reports a delivery.
  virtual void ShowReport(const Ref<ApplyTask>& task);

 private:
  Ref<BillingItem> CreateItem() const override;
  bool ExecuteOnUiThread(const Ref<ApplyTask>& task);

  void Credit(BillingItem& item, const std::optional<Purchase>& order) override;
  /// Gives it the newest order of its product that no other entry has.
  void RestoreOrderId(ConsumeInfo& entry) const;
  void RebuildLedger();

  Array<Ref<ConsumeInfo>> consumeInfoList_;  // those of all products, the oldest first
  Array<PaymentDataRecord> paymentBuffer_;
};
