#pragma once

#include "game/data/tables/BaseData.h"

/// A liking or hobby in a staff member's profile.
class FavoriteData : public BaseData {
 public:
  void Load(StringArrayStream& columns) override;

  int type_ = 0;
  Array<int> fitItem_;
};
