#pragma once

#include "game/data/tables/BaseData.h"

/// The text of an event's message screen.
class EventMessageData : public BaseData {
 public:
  static constexpr int ID_GET_MONEY = 2, ID_GET_COIN = 3, ID_GET_ITEM = 7, ID_GET_MEETING_POINT = 64,
                       ID_GET_MEETING_POINT_PLUS = 65;

  void Load(StringArrayStream& columns) override;

  int type_ = 0;  // the scene that the screen shows
  std::string text_;
};
