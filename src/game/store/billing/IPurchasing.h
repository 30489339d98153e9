#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

/// A product as the platform's store describes it.
struct StoreProduct {
  std::string id;
  int kind = 0;            // StoreBase::TYPE_CONSUMABLE or TYPE_NON_CONSUMABLE
  bool available = false;  // else the store has no details of it
  std::string price, currency, title, description;
  std::int64_t micros = 0;  // the price in millionths of the currency
  /// Set in the report of a purchase, and in the list of products for an owned non-consumable.
  std::optional<std::string> receipt;
};

/// Called on the UI thread, one call at a time, and never from inside a call to IPurchasing.
class IStoreListener {
 public:
  static constexpr int PURCHASE_COMPLETE = 0, PURCHASE_PENDING = 1;
  static constexpr int REASON_UNAVAILABLE = 0, REASON_CANCELLED = 4, REASON_OTHER = 7;

  virtual ~IStoreListener() = default;
  virtual void OnInitialized() = 0;
  virtual void OnInitializeFailed(int reason, const std::string& message) = 0;
  /// PURCHASE_COMPLETE closes the transaction. After any other answer, or a throw, the next start reports it again.
  virtual int ProcessPurchase(const StoreProduct& product) = 0;
  virtual void OnPurchaseFailed(const std::string& id, int reason) = 0;
};

/// The platform's in-app purchasing. Order ids are never empty and never reused. Checking the signature of a receipt
/// is the duty of whoever adapts a real store.
class IPurchasing {
 public:
  virtual ~IPurchasing() = default;
  virtual void AddProduct(const std::string& id, int kind) = 0;
  /// Answered by OnInitialized and then one ProcessPurchase for each unfinished transaction.
  virtual void Initialize(IStoreListener* listener) = 0;
  /// In the order of AddProduct. Read from any thread once the store is initialised.
  virtual const std::vector<StoreProduct>& Products() const = 0;
  /// Answered exactly once, by ProcessPurchase or OnPurchaseFailed.
  virtual void Buy(const std::string& id, const std::string& payload) = 0;
  virtual void Restore(std::function<void(bool succeeded)> done) = 0;
  virtual bool TakesRealMoney() const { return true; }
};
