#pragma once

#include "game/data/tables/BaseData.h"

/// A slot of the login roulette.
class RouletteData : public BaseData {
 public:
  static constexpr int TYPE_MONEY = 0, TYPE_COIN = 1, TYPE_GENRE_IDEA = 2, TYPE_HELPER = 3, TYPE_MEETING_POINT = 4,
                       TYPE_SPECIAL_COMMAND = 5, TYPE_ITEM = 6;
  static inline const Array<std::string> SPECIAL_COMMAND_STR{"回復", "改良", "広告", "ｽﾋﾟｰﾄﾞUP"};

  void Load(StringArrayStream& columns) override;

  std::string GetPrizeName() const;

  int rareLevel_ = 0;
  int type_ = 0;
  int prize_ = 0;  // an amount, a row or a special command
};
