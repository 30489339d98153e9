#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

class InputStream;
class OutputStream;
class Purchase;

/// An entry of the log of purchases: when an order was bought, consumed and delivered.
class PurchaseRecord {
 public:
  static constexpr int NONE = -1, PURCHASE = 0, CONSUME = 1, PROVISION = 2;

  PurchaseRecord() = default;
  PurchaseRecord(std::string productId, std::string orderId)
      : productId_(std::move(productId)), orderId_(std::move(orderId)) {}

  /// Stamps the state with the present time; PURCHASE with that of the purchase.
  void ChangeState(int state, const std::optional<Purchase>& purchase);

  const std::string& GetProductId() const { return productId_; }
  const std::string& GetOrderId() const { return orderId_; }
  int GetState() const { return state_; }
  /// It has been in this state at some time.
  bool HasReached(int state) const { return timestamp_.at(static_cast<std::size_t>(state)) != NEVER; }
  /// Its receipt is used up and its goods are still owed.
  bool IsOpenOrder() const { return HasReached(CONSUME) && !HasReached(PROVISION); }

  // In local time, "2026-01-05 09:03:07" and "2026-01-05". Empty without a stamp.
  std::string GetTimeStamp(int state) const { return FormatStamp(state, "[YYYY]-[MM]-[DD] [HH]:[mm]:[ss]"); }
  std::string GetTimeStampNengappi(int state) const { return FormatStamp(state, "[YYYY]-[MM]-[DD]"); }
  std::string ToString() const;
  /// As the game service is told: product id, order id, state and the three stamps, with commas.
  std::string ToLine() const;

  /// Product id, order id, three int32 stamps, int8 state, bool to be sent.
  void Serialize(OutputStream& stream) const;
  void Deserialize(InputStream& stream);

  bool send_ = false;  // changed since the game service was told

 private:
  static constexpr std::int32_t NEVER = -1;

  std::string FormatStamp(int state, std::string_view format) const;

  std::string productId_, orderId_;
  std::array<std::int32_t, 3> timestamp_{NEVER, NEVER, NEVER};  // seconds since 1970, by state
  int state_ = NONE;
};
