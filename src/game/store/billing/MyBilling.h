#pragma once

#include "base/Array.h"
#include "base/Ref.h"
#include "game/store/billing/BillingManager.h"

class ConsumeInfo;

/// The game's store: its packs of coins, and the ledger of the coins that were bought. The company's coins are its
/// earned ones plus what is left in the ledger.
class MyBilling : public BillingManager {
 public:
  /// The provision type of a pack of coins.
  static constexpr const char* TICKET_PRODUCT = "coin";

  static MyBilling* GetInstance();
  void Init();

  // The ledger
  int GetPurchaseCoin() const;
  /// Spends the oldest coins first and answers what the ledger could not cover.
  int SubPurchaseCoin(int sub);
  /// Once a frame: notes the entries whose validity has run out.
  void UpdateConsumeInfo();
  /// The entries in spending order. A copy of the list, since workers deliver at any time.
  Array<Ref<ConsumeInfo>> GetConsumeInfoList() const;
  /// Reports the coins that were spent since the last call.
  void SendPaymentRecord(bool async);

  bool CheckPlayingGame() const override;
  void Load(const Bytes& data) override;
  void NewGame(bool take) override;
  // The block of the game save with the spendings that are still to be reported
  void LoadGameEx(const Bytes& data);
  Bytes WriteGameEx() const;

 private:
  MyBilling();
};
