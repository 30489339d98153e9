#pragma once

#include "base/Array.h"
#include "game/store/billing/StoreBase.h"

/// The store's catalogue, its log of purchases and their delivery. The game's own is MyBilling.
class BillingManager : public StoreBase {
 public:
  /// Null until MyBilling::GetInstance has made it.
  static BillingManager* GetInstance() { return instance_; }

  // On a worker
  /// Brings the catalogue in step with the store and the service; with `detail` its prices too.
  void UpdateBillingItems(bool detail);
  /// Reports what has changed in the log of purchases.
  void ConnectRegistMarketPurchase();

  // Delivery. With `notice` a screen reports each delivery first.
  /// A pack is bought and not yet consumed.
  bool CheckNextConsume();
  /// Makes the tasks that are due. True when their number has changed.
  bool RegistApplyTask(bool notice);
  /// Makes them and carries them out.
  void UpdateApplyTask(bool notice);
  virtual bool CheckPlayingGame() const;

  // Its blocks in the service's state record and in the game save
  virtual void Load(const Bytes& data);
  virtual Bytes Write();
  virtual void NewGame(bool take);
  virtual void LoadGame(const Bytes& data);
  virtual Bytes WriteGame();

 protected:
  BillingManager();

  static inline BillingManager* instance_ = nullptr;
};
