#pragma once

#include "game/data/tables/BaseData.h"

/// How well a method goes with each genre.
class MethodMatchListData : public BaseData {
 public:
  void Load(StringArrayStream& columns) override;

  int methodId_ = 0;
  Array<int> list_;  // by genre id
};
