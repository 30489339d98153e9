#pragma once

#include "game/subforms/SubForm.h"

/// Delivers the coins for a screenshot or a review: those that AppData::getCoinType_ names.
class SubFormGetCoin final : public SubForm {
 public:
  SubFormGetCoin();
};
