/*
 * Builds a purchase record by picking single members out of the store's JSON, which is kept whole
 * beside them.
 */
#include "game/store/billing/receipts/Purchase.h"

#include "framework/runtime/text/NumberText.h"
#include "game/store/billing/receipts/IabHelper.h"
#include "game/store/billing/receipts/Json.h"

Purchase::Purchase(std::string itemType, std::string json, std::string signature)
    : itemType_(std::move(itemType)), originalJson_(std::move(json)), signature_(std::move(signature)) {
  const auto read = [this](const char* key) { return Json::ReadMember(originalJson_, key).value_or(""); };
  orderId_ = read("orderId");
  packageName_ = read("packageName");
  sku_ = read("productId");
  // A missing time or state arrives here as an empty text, which doesn't parse, so the constructor
  // throws instead of taking 0.
  purchaseTime_ = JLong::ParseLong(read("purchaseTime"));
  purchaseState_ = JInteger::ParseInt(read("purchaseState"));
  developerPayload_ = read("developerPayload");
  // "token" wins if both names are present; "purchaseToken" is looked up either way but counts
  // only without it.
  token_ = Json::ReadMember(originalJson_, "token").value_or(read("purchaseToken"));
}

Purchase Purchase::FromJson(const std::string& json) {
  return {IabHelper::ITEM_TYPE_INAPP, json, Json::ReadJSon(json, "signature").value_or("")};
}

Purchase Purchase::OfOrder(std::string orderId) {
  Purchase purchase;
  purchase.orderId_ = std::move(orderId);
  return purchase;
}
