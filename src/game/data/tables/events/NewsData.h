#pragma once

#include "game/data/tables/BaseData.h"

/// An article of the trade paper.
class NewsData : public BaseData {
 public:
  void Load(StringArrayStream& columns) override;

  std::string headline_, text_;
};
