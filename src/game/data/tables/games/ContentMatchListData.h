#pragma once

#include "game/data/tables/BaseData.h"

/// How well a content goes with each genre.
class ContentMatchListData : public BaseData {
 public:
  void Load(StringArrayStream& columns) override;

  int contentId_ = 0;
  Array<int> list_;  // by genre id
};
