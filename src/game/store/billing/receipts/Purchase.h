#pragma once

#include <cstdint>
#include <string>

/// One purchase at the store. Texts that it doesn't have are empty.
class Purchase {
 public:
  Purchase() = default;
  /// Throws FormatException unless the JSON has a time and a state.
  Purchase(std::string itemType, std::string json, std::string signature);
  /// From what Json::AdjustJson gives, which holds the signature.
  static Purchase FromJson(const std::string& json);
  /// One of which only the order id is known.
  static Purchase OfOrder(std::string orderId);

  const std::string& GetItemType() const { return itemType_; }
  const std::string& GetOrderId() const { return orderId_; }
  const std::string& GetPackageName() const { return packageName_; }
  const std::string& GetSku() const { return sku_; }
  /// In ms since 1970; 0 when unknown.
  std::int64_t GetPurchaseTime() const { return purchaseTime_; }
  void SetPurchaseTime(std::int64_t time) { purchaseTime_ = time; }
  int GetPurchaseState() const { return purchaseState_; }
  const std::string& GetDeveloperPayload() const { return developerPayload_; }
  const std::string& GetToken() const { return token_; }
  const std::string& GetOriginalJson() const { return originalJson_; }
  const std::string& GetSignature() const { return signature_; }
  std::string ToString() const { return "PurchaseInfo(type:" + itemType_ + "):" + originalJson_; }

 private:
  std::string itemType_, originalJson_, signature_;
  std::string orderId_, packageName_, sku_, developerPayload_, token_;
  std::int64_t purchaseTime_ = 0;
  int purchaseState_ = 0;
};
