/*
 * Holds the answer of a query as two independent maps, so a product can have details without being
 * owned, or the reverse.
 */
#pragma once

#include <map>
#include <string>

#include "game/store/billing/receipts/Purchase.h"
#include "game/store/billing/receipts/SkuDetails.h"

/// The owned purchases and the details of some products, by product id.
class Inventory {
 public:
  // Null when there is none
  const SkuDetails* GetSkuDetails(const std::string& sku) const { return Find(details_, sku); }
  const Purchase* GetPurchase(const std::string& sku) const { return Find(purchases_, sku); }
  bool HasPurchase(const std::string& sku) const { return purchases_.contains(sku); }

  // A later entry for the same product replaces the earlier one.
  void AddSkuDetails(const SkuDetails& details) { details_.insert_or_assign(details.GetSku(), details); }
  void AddPurchase(const Purchase& purchase) { purchases_.insert_or_assign(purchase.GetSku(), purchase); }

 private:
  // The pointer leads into the map: it outlives the adding of other products, but not the
  // inventory itself.
  template <class T>
  static const T* Find(const std::map<std::string, T>& entries, const std::string& sku) {
    const auto entry = entries.find(sku);
    return entry == entries.end() ? nullptr : &entry->second;
  }

  std::map<std::string, SkuDetails> details_;
  std::map<std::string, Purchase> purchases_;
};
