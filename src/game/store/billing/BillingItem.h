#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "framework/io/masked/SecureInt.h"
#include "framework/io/masked/SecureString.h"
#include "game/store/billing/receipts/Purchase.h"

class InputStream;
class OutputStream;

/// The goods that an id such as "coin_10" names.
struct Provision {
  /// The first word is the type and the second the amount: "on" is 1; "off" and what is no number are 0.
  static Provision OfWords(const Array<std::string>& words);

  SecureString type, valueText;
  SecureInt value;
};

/// A product of the store. Its state changes under the store's lock.
class BillingItem {
 public:
  static constexpr int TYPE_INAPP = 0, TYPE_OTHER = 1;
  static constexpr int STATE_SALE = 0, STATE_PURCHASED = 1;
  static constexpr int FLAG_CONSUME = 1;   // can be bought again and again
  static constexpr int FLAG_GAMEONLY = 2;  // delivered only while a game is running
  static constexpr int FLAG_NOTSALE = 4, FLAG_NEW = 8;

  virtual ~BillingItem() = default;
  /// The words of `productId` before one that begins with "case", or "base" for a test product, name the goods. With
  /// four or more words, the first three name a series and the fourth is the place in it.
  virtual void Init(int id, int flag, std::string_view productId, std::string_view name, std::string_view price,
                    int type, std::string_view explain);

  int GetId() const { return id_; }
  std::string GetProductId() const { return productId_; }
  static std::string GetPlatformProductID(std::string productId) { return productId; }
  const std::string& GetName() const { return name_; }
  int GetItemType() const { return type_; }
  const std::string& GetPrice() const { return price_; }
  const std::string& GetExplain() const { return explain_; }
  /// What it provides, "coin" for a pack of coins, and how much.
  std::string GetProvisionType() const { return goods_.type; }
  std::string GetProvisionValueText() const { return goods_.valueText; }
  int GetProvisionValue() const { return goods_.value; }
  /// Empty and -1 outside of a series.
  std::string GetSeriesName() const { return seriesName_; }
  int GetSeriesNumber() const { return seriesNumber_; }
  bool CheckTestProduct() const { return testProduct_; }

  bool Check(int bit) const { return (flag_ & bit) != 0; }
  void On(int bit) { flag_ |= bit; }
  void Off(int bit) { flag_ &= ~bit; }

  int GetState() const { return state_; }
  void ChangeState(int state) { state_ = state; }
  const std::optional<Purchase>& GetPurchase() const { return purchase_; }
  void SetPurchase(std::optional<Purchase> purchase) { purchase_ = std::move(purchase); }
  /// It has been delivered. Without `force`, a game's product counts only while a game is running.
  bool CheckProvision(bool force) const;
  void SetProvision(bool provision) { provision_ = provision; }

  /// int8 state, int8 flags, bool delivered, bool consuming. Of the flags only FLAG_NEW is read back.
  virtual void Serialize(OutputStream& stream) const;
  virtual void Deserialize(InputStream& stream);

  int id_ = 0;  // its slot in the store's table
  SecureString productId_;
  std::string name_;
  Provision goods_;
  // From the table, until the store has told its own
  int type_ = TYPE_INAPP;
  std::string price_, explain_;

  bool purchaseNow_ = false;  // bought in this run
  bool consuming_ = false;
  bool recovery_ = false;  // owned by the word of the game service, without a receipt

 private:
  SecureInt flag_, state_;
  bool provision_ = false, testProduct_ = false;
  std::optional<Purchase> purchase_;
  SecureString seriesName_;
  SecureInt seriesNumber_;
};
