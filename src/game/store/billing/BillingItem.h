#pragma once

#include <string>
#include <string_view>

#include "framework/io/masked/SecureInt.h"
#include "framework/io/masked/SecureString.h"

class InputStream;
class OutputStream;

/// A product of the store.
class BillingItem {
 public:
  static constexpr int TYPE_INAPP = 0;
  static constexpr int STATE_SALE = 0, STATE_PURCHASED = 1;
  static constexpr int FLAG_CONSUME = 1;   // can be bought again and again
  static constexpr int FLAG_GAMEONLY = 2;  // delivered only while a game is running
  static constexpr int FLAG_NOTSALE = 4, FLAG_NEW = 8;

  virtual ~BillingItem() = default;
  virtual void Init(int id, int flag, std::string_view productId, std::string_view name, std::string_view price,
                    int type, std::string_view explain);

  int GetId() const { return id_; }
  std::string GetProductId() const { return productId_; }
  const std::string& GetName() const { return name_; }
  /// What it provides, "coin" for a pack of coins, and how much.
  std::string GetProvisionType() const { return provisionType_; }
  int GetProvisionValue() const { return provisionValueI_; }
  bool Check(int bit) const { return (flag_ & bit) != 0; }

  virtual void Serialize(OutputStream& stream) const;
  virtual void Deserialize(InputStream& stream);

  int id_ = 0;  // its slot in the store's table
  SecureString productId_;
  std::string name_;
  SecureInt flag_;
  SecureString provisionType_;
  SecureInt provisionValueI_;
};
