#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "base/Array.h"
#include "game/store/billing/IPurchasing.h"

/// The store of a desktop. It sells packs of coins for pocket money: play money that comes every day and exists only
/// here. UI thread only.
class SandboxStore : public IPurchasing {
 public:
  /// In the data folder: `last order TAB pocket money TAB day up to which it was paid`, then `product id TAB receipt`
  /// for each unfinished transaction. Days are counted from 1970.
  static constexpr const char *FILE_NAME = "sandbox_store.tsv", *DAMAGED_NAME = "sandbox_store.damaged";
  static constexpr int REPORT_DELAY_MILLIS = 300;
  static constexpr int DAILY_MONEY = 100;  // yen

  void AddProduct(const std::string& id, int kind) override;
  /// A damaged file is moved aside. Throws when it can't be read: it must not be written over.
  void Initialize(IStoreListener* listener) override;
  const std::vector<StoreProduct>& Products() const override { return products_; }
  void Buy(const std::string& id, const std::string& payload) override;
  void Restore(std::function<void(bool succeeded)> done) override;
  bool TakesRealMoney() const override { return false; }

 private:
  struct Transaction {
    std::string productId, receipt;
    bool operator==(const Transaction&) const = default;
  };
  struct Books {
    int lastOrder = 0, paidDay = 0;
    std::int64_t money = 0;
    std::vector<Transaction> unfinished;
  };

  const StoreProduct* Find(const std::string& id) const;
  /// The pocket money of the days since the last time. After the clock was ahead, they count from today.
  void PayPocketMoney();
  void Sell(const std::string& id, const std::string& payload);
  void Refuse(const std::string& id, int reason);
  void Report(const Transaction& transaction);
  static Books Load();
  /// `books` keep what an older file lacks.
  static Books Parse(const Bytes& content, Books books);
  /// The books change only when the file has.
  void Save(Books books);

  std::vector<StoreProduct> products_;
  IStoreListener* listener_ = nullptr;
  Books books_;
};
