#pragma once

#include "game/data/tables/BaseData.h"

/// The name of the bonus for one day of a login streak.
class LoginBonusData : public BaseData {
 public:
  void Load(StringArrayStream& columns) override;
};
