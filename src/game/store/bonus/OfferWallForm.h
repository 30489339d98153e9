#pragma once

#include <string>

#include "game/screens/MyFormBase.h"

class ResourceManager;

/// Waits while the offer wall is shown, or turns what was earned there into coins.
class OfferWallForm : public MyFormBase {
 public:
  static constexpr int FORMID_OFFERWALL = 907;
  static constexpr int TYPE_GET_BALANCE = 0, TYPE_OFFERWALL = 1;

  /// Opens the wall unless it is open.
  static void ShowOfferwall();
  /// Pushes the screen that pays out an earned balance, once the company has room for it. True when it did: the
  /// caller's update ends then.
  static bool AcquireBalance();

  explicit OfferWallForm(int type);
  void SetBalance(int balance) { balance_ = balance; }
  std::string GetTypeName() const override { return "OfferWallForm"; }
  bool Init() override;
  bool Update() override;
  void Draw(Graphics& g) override;
  bool Finish() override;
  bool CheckMainWindow() const override { return false; }

  const int type_;

 private:
  static bool IsOpen(int type);
  bool UpdateOfferWall();
  bool UpdateBalance();
  void PayOut();

  int balance_ = 0, frame_ = 0;
  Ref<ResourceManager> resBilling_;
};
