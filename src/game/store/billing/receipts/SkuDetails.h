/*
 * Holds a product's description as the JSON text it came in and looks a member up anew at each
 * getter call, so a missing one shows only as an empty text.
 */
#pragma once

#include <string>
#include <utility>

#include "game/store/billing/receipts/IabHelper.h"
#include "game/store/billing/receipts/Json.h"

/// What the store tells about a product. Texts that it doesn't have are empty.
class SkuDetails {
 public:
  explicit SkuDetails(std::string json) : SkuDetails(IabHelper::ITEM_TYPE_INAPP, std::move(json)) {}
  SkuDetails(std::string itemType, std::string json) : itemType_(std::move(itemType)), json_(std::move(json)) {}

  std::string GetSku() const { return Read("productId"); }
  std::string GetTypeA() const { return Read("type"); }
  std::string GetPrice() const { return Read("price"); }
  std::string GetTitle() const { return Read("title"); }
  std::string GetDescription() const { return Read("description"); }
  std::string ToString() const { return "SkuDetails:" + json_; }

 private:
  // Returns a new string each time, so callers hold no reference into this object.
  std::string Read(const char* key) const { return Json::ReadMember(json_, key).value_or(""); }

  std::string itemType_, json_;
};
