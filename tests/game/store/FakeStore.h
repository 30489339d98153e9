/*
 * Stands in for a real store and lets a test decide when and how it answers. Buy just notes the
 * product in `asked`; the test then calls Report or Fail, which go to the listener given to
 * Initialize. A reported order stays in Books::unfinished until the listener calls it complete,
 * and Open delivers again what is left there. A test can carry the Books over to a new FakeStore
 * and so play a restart. Restore is an exception and answers within the call.
 */
#pragma once

#include <algorithm>

#include "base/Exceptions.h"
#include "framework/runtime/JSystem.h"
#include "game/store/billing/IPurchasing.h"

/// A store that answers only when it is told to, on the UI thread. Its orders are "O1", "O2" and so on.
class FakeStore : public IPurchasing {
 public:
  /// What outlives the program.
  struct Books {
    int orders = 0;
    std::vector<StoreProduct> unfinished;
  };

  // Two receipts of the same order differ when their tokens do, which is how ReportAgain makes a
  // second one.
  static std::string ReceiptText(const std::string& order, const std::string& id, const std::string& token = "t") {
    return R"({"orderId":")" + order + R"(","productId":")" + id + R"(","purchaseTime":)" +
           std::to_string(JSystem::CurrentTimeMillis()) + R"(,"purchaseState":0,"purchaseToken":")" + token + R"("})";
  }

  void AddProduct(const std::string& id, int kind) override {
    products.push_back({.id = id, .kind = kind, .available = true, .price = "$1", .description = "about " + id});
  }
  void Initialize(IStoreListener* listener) override { listener_ = listener; }
  const std::vector<StoreProduct>& Products() const override { return products; }
  void Buy(const std::string& id, const std::string& /*payload*/) override {
    if (throwsOnBuy_) throw InvalidOperationException("the store is broken");
    asked = id;
  }
  void Restore(std::function<void(bool)> done) override { done(true); }

  /// Answers Initialize.
  void Open() {
    listener_->OnInitialized();
    // Goes through a copy, because Deliver removes completed entries from books.unfinished.
    for (const StoreProduct& transaction : std::vector(books.unfinished)) Deliver(transaction);
  }
  /// A new order.
  void Report(const std::string& id) {
    // The counter belongs to the books, so order numbers go on after a restart and don't repeat.
    const std::string order = "O" + std::to_string(++books.orders);
    // The order is noted before it is delivered: if the listener doesn't complete it, the next
    // Open finds it.
    books.unfinished.push_back(WithReceipt(id, ReceiptText(order, id)));
    Deliver(books.unfinished.back());
  }
  void ReportAgain(const std::string& order, const std::string& id) {
    Deliver(WithReceipt(id, ReceiptText(order, id, "another")));
  }
  void Fail(const std::string& id, int reason) { listener_->OnPurchaseFailed(id, reason); }
  void ThrowOnBuy() { throwsOnBuy_ = true; }
  // The id must have been added before, as the search result is used without a check.
  StoreProduct& Product(const std::string& id) { return *std::ranges::find(products, id, &StoreProduct::id); }

  std::vector<StoreProduct> products;
  Books books;
  std::string asked;  // by the last Buy

 private:
  StoreProduct WithReceipt(const std::string& id, const std::string& receipt) {
    StoreProduct product = Product(id);
    product.receipt = receipt;
    return product;
  }
  // Takes a copy on purpose. Report passes an element of books.unfinished, which the erase below
  // would move or destroy while its receipt is still being compared.
  void Deliver(const StoreProduct transaction) {
    if (listener_->ProcessPurchase(transaction) != IStoreListener::PURCHASE_COMPLETE) return;
    std::erase_if(books.unfinished, [&](const StoreProduct& other) { return other.receipt == transaction.receipt; });
  }

  IStoreListener* listener_ = nullptr;
  bool throwsOnBuy_ = false;
};
