#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "framework/io/masked/SecureInt.h"
#include "framework/io/masked/SecureString.h"
#include "game/store/billing/receipts/Purchase.h"

class InputStream;
class OutputStream;
struct StoreProduct;

/// A purchase that the store has reported, and how far it has come. Its texts are saved in an encoded form.
class Receipt {
 public:
  enum State { STATE_NONE, STATE_CONSUME };

  /// Without `receipt` it takes the product's own.
  explicit Receipt(const StoreProduct& product, const std::optional<std::string>& receipt = std::nullopt);

  /// False when its stored texts are damaged. It is saved again as it came, and the getters below throw.
  bool IsReadable() const { return plain_.has_value(); }
  std::string GetProductID() const { return GetPlain().productId; }
  std::string GetReceipt() const { return GetPlain().receipt; }
  std::string GetJson() const { return GetPlain().json; }
  std::optional<std::string> GetJsonParam(std::string_view tag) const;
  /// Empty when it has none.
  std::string GetOrderId() const { return GetJsonParam("orderId").value_or(""); }
  Purchase GetPurchase() const { return Purchase::FromJson(GetJson()); }
  /// It is of a payment product. The first answer is kept.
  bool IsTicketProduct() const;

  int GetProductType() const { return productType_; }
  bool IsConsumable() const;
  /// Nothing for a non-consumable.
  void Consume();
  bool IsConsume() const { return IsConsumable() && state_ == STATE_CONSUME; }

  /// Product and receipt text are the same.
  bool Equals(const Receipt& other) const { return productID_ == other.productID_ && receipt_ == other.receipt_; }
  /// Takes all but the payment flag and the time.
  void Copy(const Receipt& other);

  void Save(OutputStream& stream) const;
  static Receipt Load(InputStream& stream);

  /// Base64 of the scrambled checksum, lowest byte first, and compressed text. Equal texts give equal results.
  static std::string PasswordEncode(std::string_view text);
  /// None for anything that PasswordEncode didn't make.
  static std::optional<std::string> PasswordDecodeToString(std::string_view encoded);

  bool paymentComplete_ = false;  // the game service has booked it

 private:
  struct Plain {
    SecureString productId, receipt, json;
  };

  Receipt() = default;
  const Plain& GetPlain() const;

  SecureString productID_, receipt_;  // encoded
  std::optional<Plain> plain_;
  SecureInt state_ = STATE_NONE;
  int productType_ = 0;
  SecureLong purchaseTime_;  // ms since 1970; 0 when unknown
  mutable std::optional<bool> isTicketProduct_;
};
