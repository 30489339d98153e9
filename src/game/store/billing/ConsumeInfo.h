#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/io/masked/SecureInt.h"
#include "framework/io/masked/SecureString.h"

class BillingItem;
class InputStream;
class OutputStream;

/// An entry of the ledger of purchased coins: one pack that was delivered.
class ConsumeInfo {
 public:
  static constexpr int FLAG_LOG_ADDED = 2;       // its expiry is in the coin history
  static constexpr int FLAG_LOG_SEVER_DATA = 4;  // it has ids, and what is spent of it is reported
  static constexpr std::int64_t DAY_SECONDS = 86'400, VALIDITY_SECONDS = 180 * DAY_SECONDS;
  /// Takes the place of VALIDITY_SECONDS in developers' builds.
  static inline std::int64_t debugValiditySeconds_ = VALIDITY_SECONDS;

  ConsumeInfo(BillingItem* parent, int bonus, std::int64_t purchaseTime);

  /// The pack held coins.
  bool IsConsume() const { return consumeLifeMax_ > 0; }
  /// The coins that it held, and those that are left. They expire only in languages that show the validity.
  int GetConsumeMax() const { return consumeLifeMax_; }
  int GetConsumeLife(bool invalidIsZero = true) const;
  /// Spends from it and answers what it could not cover.
  int SubConsumeLife(int sub);
  /// Takes the state that it has in `saved`, the entries of an older save. One that came later is full again.
  void Restore(const Array<Ref<ConsumeInfo>>& saved);

  /// In ms since 1970.
  std::int64_t GetPurchaseTime() const;
  /// The seconds that are left of it.
  std::int64_t GetValidityPeriod() const;
  bool IsValidityPeriod() const { return GetValidityPeriod() > 0; }
  std::string GetValidityPeriodStr() const;

  void BitOn(int flag) { flag_ |= flag; }
  bool Check(int flag) const { return (flag_ & flag) != 0; }
  std::string GetProductId() const { return productId_; }
  std::string GetOrderId() const { return orderId_; }
  void SetOrderId(std::string_view orderId) { orderId_ = orderId; }
  /// It has an order id, or needs none.
  bool IsSetOrderId() const { return !Check(FLAG_LOG_SEVER_DATA) || orderId_.Length() > 0; }

  /// int32 coins left, delivered and of a bonus; int64 time; int32 flags; with FLAG_LOG_SEVER_DATA the two ids.
  void Serialize(OutputStream& stream) const;
  void Deserialize(InputStream& stream);
  // An int32 count and the entries
  static void WriteList(OutputStream& stream, const Array<Ref<ConsumeInfo>>& entries);
  static Array<Ref<ConsumeInfo>> ReadList(InputStream& stream, BillingItem* parent);

  BillingItem* parent_;  // owns the entry

 private:
  SecureInt consumeLifeNow_, consumeLifeMax_, bonusValue_, flag_;
  SecureLong purchaseTime_;
  SecureString productId_, orderId_;
};
