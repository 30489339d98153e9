/*
 * Finds single values in receipt texts by searching for their quoted names, and builds flat
 * objects from them. AdjustJson and GetSendPurchaseTracking first remove the backslashes, so that
 * members inside nested texts look like all others, and then pick the wanted ones. Writing goes
 * through Record for each member and MakeJson for the whole. Nothing here keeps state.
 */
#include "game/store/billing/receipts/Json.h"

#include <algorithm>
#include <initializer_list>

#include "framework/runtime/text/StringUtil.h"
#include "game/store/billing/IPurchasing.h"
#include "game/store/billing/receipts/IabHelper.h"

namespace {

constexpr std::string_view NUMBER_CHARACTERS = "0123456789.";

std::string_view SkipBlanks(std::string_view text) {
  // Text of blanks alone gives npos, which min turns into the length; substr would throw for npos
  // itself.
  return text.substr(std::min(text.find_first_not_of(" \t\n\v\f\r"), text.size()));
}

std::string_view LeadingValue(std::string_view text) {
  // From 12.5} it takes 12.5, and from -1 nothing, since the minus sign isn't among the
  // characters.
  if (!text.starts_with('"')) return text.substr(0, text.find_first_not_of(NUMBER_CHARACTERS));
  const std::size_t end = text.find('"', 1);
  // A quote that is never closed reads as empty.
  return end == text.npos ? "" : text.substr(1, end - 1);
}

bool IsDecimalNumber(std::string_view text) {
  if (text.starts_with('-')) text.remove_prefix(1);
  const auto points = std::ranges::count(text, '.');
  // More characters than points means at least one digit, so an empty text, "-" and "." are no
  // numbers. "-5" and "1.25" are, and "1.2.3" has a point too many.
  return points <= 1 && std::ssize(text) > points && text.find_first_not_of(NUMBER_CHARACTERS) == text.npos;
}

// Turns \"orderId\" into "orderId", however deep the nesting that added the backslashes.
std::string WithoutBackslashes(std::string_view text) { return StringUtil::Replace(text, "\\", ""); }

/// An object of those members that have a value.
std::string PickMembers(std::string_view json, std::initializer_list<const char*> keys) {
  Array<std::string> records;
  for (const char* key : keys) {
    const std::string value = Json::ReadJSon(json, key).value_or("");
    // Missing members and those that read as empty are left out alike.
    if (!value.empty()) records.push_back(Json::Record(key, value));
  }
  return Json::MakeJson(records);
}

}  // namespace

std::optional<std::string> Json::ReadJSon(std::string_view json, std::string_view key) {
  const std::optional<std::string> value = ReadMember(json, key, ':');
  // The other separator is tried only if no member has a colon. A member with a colon and an empty
  // value counts as found.
  return value ? value : ReadMember(json, key, '=');
}

std::optional<std::string> Json::ReadMember(std::string_view json, std::string_view key, char separator) {
  const std::string name = '"' + std::string(key) + '"';
  // The name can also occur as a value. In {"a":"token","token":"x"} the first "token" is followed
  // by a comma, so the search goes on and returns x.
  for (std::size_t start = json.find(name); start != json.npos; start = json.find(name, start + 1)) {
    const std::string_view rest = SkipBlanks(json.substr(start + name.size()));
    if (rest.starts_with(separator)) return std::string(LeadingValue(SkipBlanks(rest.substr(1))));
  }
  return std::nullopt;
}

std::string Json::Record(std::string_view name, std::string_view value) {
  // The digits are copied: an order id can have more of them than a double holds.
  const std::string text = StringUtil::Escape(value);
  // The value 1700 is written bare and abc in quotes. A text made of digits, such as a title, is
  // also written bare, and ReadJSon returns the same digits for both forms.
  return '"' + std::string(name) + "\":" + (IsDecimalNumber(text) ? text : '"' + text + '"');
}

std::string Json::MakeJson(const Array<std::string>& records) { return "{" + StringUtil::Join(",", records) + "}"; }

std::string Json::GetDetailJson(const StoreProduct& product) {
  // QueryInventory asks for the details only after checking this flag.
  if (!product.available) throw InvalidOperationException("the store has no details of " + product.id);
  return MakeJson({
      Record("productId", product.id),
      Record("type", IabHelper::ITEM_TYPE_INAPP),
      Record("price", product.price),
      Record("price_amount_micros", std::to_string(product.micros)),
      Record("price_currency_code", product.currency),
      Record("title", product.title),
      Record("description", product.description),
  });
}

std::string Json::AdjustJson(std::string_view receipt) {
  // The order of the keys is fixed, so receipts with the same values give the same text.
  return PickMembers(WithoutBackslashes(receipt),
                     {"orderId", "packageName", "productId", "purchaseTime", "purchaseState", "developerPayload",
                      "token", "purchaseToken", "signature"});
}

std::optional<std::string> Json::AdjustJson(const StoreProduct& product) {
  if (!product.receipt) return std::nullopt;
  return AdjustJson(*product.receipt);
}

std::optional<Json::Tracking> Json::GetSendPurchaseTracking(std::string_view receipt,
                                                            const std::vector<StoreProduct>& products) {
  const std::string text = WithoutBackslashes(receipt);
  const std::optional<std::string> id = ReadJSon(text, "productId");
  const auto product = id ? std::ranges::find(products, *id, &StoreProduct::id) : products.end();
  // No product id in the receipt and an id that isn't in the list both end here.
  if (product == products.end()) return std::nullopt;
  // The signature is left out of the purchase and returned by itself, empty when the receipt has
  // none.
  const std::string purchase = PickMembers(text, {"orderId", "packageName", "productId", "purchaseTime",
                                                  "purchaseState", "developerPayload", "purchaseToken"});
  return Tracking{GetDetailJson(*product), purchase, ReadJSon(text, "signature").value_or("")};
}
