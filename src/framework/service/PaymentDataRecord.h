#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "base/Exceptions.h"
#include "framework/io/streams/Serializable.h"

/// The service refuses to book a purchase.
DECLARE_EXCEPTION(IllegalPurchaseException, Exception);

/// Coins that were bought or spent, as the service's ledger is told.
class PaymentDataRecord : public ISerializable {
 public:
  static constexpr int ACT_NONE = 0, ACT_NORMAL_BUY = 1, ACT_NORMAL_USE = 2;

  PaymentDataRecord() = default;
  PaymentDataRecord(std::string productId, std::string orderId, int amount, int actCode)
      : productId_(std::move(productId)), orderId_(std::move(orderId)), amount_(amount), actCode_(actCode) {}

  const std::string& GetProductId() const { return productId_; }
  const std::string& GetOrderId() const { return orderId_; }
  int GetAmount() const { return amount_; }
  int GetActionCode() const { return actCode_; }
  /// "2024-01-31", and " 23:59:07" unless `dayOnly`. Empty when it has no time.
  std::string GetTimeStamp(bool dayOnly) const;
  void SetTimeStamp(std::int64_t millis) { timestamp_ = millis; }
  void SetSendFlags(bool send) { send_ = send; }
  void SetPurchaseToken(const std::string& token) { purchaseToken_ = token; }

  void Serialize(OutputStream& stream) const override;
  void Deserialize(InputStream& stream) override;
  std::string ToString() const;

  std::string productId_, orderId_, purchaseToken_ = " ";
  std::int64_t timestamp_ = -1;  // ms since 1970 UTC
  bool send_ = false;            // requests leave it out otherwise
  int amount_ = 0, actCode_ = ACT_NONE;
};
