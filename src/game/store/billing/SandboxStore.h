#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/store/billing/IPurchasing.h"

/// The store of a desktop: it asks yes or no and charges nothing. It sells consumables only. UI thread only.
class SandboxStore : public IPurchasing {
 public:
  /// In the data folder: the number of the last order, then `product id TAB receipt` for each unfinished transaction.
  static constexpr const char* FILE_NAME = "sandbox_store.tsv";
  static constexpr int REPORT_DELAY_MILLIS = 300;

  void AddProduct(const std::string& id, int kind) override;
  void Initialize(IStoreListener* listener) override;
  const std::vector<StoreProduct>& Products() const override { return products_; }
  void Buy(const std::string& id, const std::string& payload) override;
  void Restore(std::function<void(bool succeeded)> done) override;

 private:
  struct Transaction {
    std::string productId, receipt;
    bool operator==(const Transaction&) const = default;
  };

  const StoreProduct* Find(const std::string& id) const;
  void Sell(const std::string& id, const std::string& payload);
  void Refuse(const std::string& id, int reason);
  void Report(const Transaction& transaction);
  void Load();
  void Save(int lastOrder, const std::vector<Transaction>& unfinished);

  std::vector<StoreProduct> products_;
  IStoreListener* listener_ = nullptr;
  std::optional<int> lastOrder_;
  std::vector<Transaction> unfinished_;
};
