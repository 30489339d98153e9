#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class BillingItem;
class InputStream;
class OutputStream;

/// An entry of the ledger of purchased coins: one pack that was delivered.
class ConsumeInfo {
 public:
  static constexpr int FLAG_LOG_ADDED = 2;       // its expiry is in the coin history
  static constexpr int FLAG_LOG_SEVER_DATA = 4;  // it has ids, and what is spent of it is reported

  ConsumeInfo(BillingItem* parent, int bonus, std::int64_t purchaseTime);

  /// The pack held coins.
  bool IsConsume() const;
  /// The coins that it held, and those that are left.
  int GetConsumeMax() const;
  int GetConsumeLife(bool invalidIsZero = true) const;
  /// Spends from it and answers what it could not cover.
  int SubConsumeLife(int sub);

  /// In ms since 1970.
  std::int64_t GetPurchaseTime() const;
  /// The seconds that are left of it.
  std::int64_t GetValidityPeriod() const;
  bool IsValidityPeriod() const { return GetValidityPeriod() > 0; }
  std::string GetValidityPeriodStr() const;

  void BitOn(int flag);
  bool Check(int flag) const;
  std::string GetProductId() const;
  std::string GetOrderId() const;
  void SetOrderId(std::string_view orderId);
  /// It has an order id, or needs none.
  bool IsSetOrderId() const;

  void Serialize(OutputStream& stream) const;
  void Deserialize(InputStream& stream);

  BillingItem* parent_;  // owns the entry
};
