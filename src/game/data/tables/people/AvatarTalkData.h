#pragma once

#include "game/data/tables/BaseData.h"

/// A topic of the president's talk menu.
class AvatarTalkData : public BaseData {
 public:
  void Load(StringArrayStream& columns) override;

  int profileType_ = 0;
  Array<std::string> strDat_;
};
