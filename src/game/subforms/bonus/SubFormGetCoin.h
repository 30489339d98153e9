#pragma once

#include "game/subforms/SubForm.h"

/// Delivers the coins for a screenshot or a review: those that AppData::getCoinType_ names.
class SubFormGetCoin final : public SubForm {
 public:
  SubFormGetCoin();
  bool Update() override;
  bool Finish() override;

 private:
  void InitMode() override;
  void DrawMode(Graphics& g) override;
  void PayOut();

  int getCoinType_ = GET_COIN_TYPE::MAX;
  int balance_ = 0;
  Ref<ResourceManager> resBilling_;
};
