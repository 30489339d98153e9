#pragma once

#include <string>

#include "base/Ref.h"
#include "game/screens/MyFormBase.h"

class ApplyTask;
class ResourceManager;

/// The store screen. Each of its types is a form of its own.
class BillingForm : public MyFormBase {
 public:
  static constexpr int FORMID_BILLING = 900;
  static constexpr int TYPE_MARKET_NOTES = 0;  // the terms
  static constexpr int TYPE_HTTP_CONNECT_ERR = 1, TYPE_COIN_SHOP = 2, TYPE_BILLING_ITEM = 3, TYPE_RECEIVED_MARKET = 4,
                       TYPE_SHOP_CHOICE = 5;
  static constexpr int TYPE_GET_COIN_CHOICE = 6;  // coins are lacking
  static constexpr int TYPE_CANCELED_PURCHASE = 7;

  /// `provide` is the delivery that TYPE_RECEIVED_MARKET reports.
  explicit BillingForm(int type, Ref<ApplyTask> provide = nullptr);
  /// Loads resBilling_ unless it is there. After a failure it stays null.
  static void LoadResource();

  std::string GetTypeName() const override { return "BillingForm"; }
  std::string ToString() const override { return "BillingForm:" + std::to_string(type_); }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool CheckMainWindow() const override { return false; }
  int GetTouchValue(int type, int index) override;
  void SetTouchValue(int type, int value) override;
  bool OnTouchEvent(const TouchEvent& e) override;

  /// The hidden soft key for a shop code may be offered.
  bool CheckPassWordState() const { return type_ == TYPE_COIN_SHOP; }

  static inline Ref<ResourceManager> resBilling_;
  const int type_;
};
