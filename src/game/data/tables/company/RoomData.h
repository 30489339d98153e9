/*
 * Holds one floor design: prices, slot counts, layout and images. The price to charge comes from
 * GetCostMoney, which may exceed costMoney_, while the coin price is the loaded value as it
 * stands.
 */
#pragma once

#include "game/data/tables/BaseData.h"

/// The design of an office floor.
class RoomData : public BaseData {
 public:
  static constexpr int DIR_LEFT = 0, DIR_RIGHT = 1, DIR_UP = 2, DIR_DOWN = 3;
  static constexpr int FLAG_EVOLUTION = 1;

  void Load(StringArrayStream& columns) override;

  bool IsForEvolution() const { return Check(FLAG_EVOLUTION); }
  int GetCostMoney(bool isEvolution) const;
  int GetCostCoin() const { return costCoin_; }

  int costMoney_ = 0, costCoin_ = 0;
  int deskNum_ = 0, equipSmallNum_ = 0, equipBigNum_ = 0;
  Array<Array<int>> objMap_, objDir_;  // [y][x]
  int floorImgId_ = 0, wallImgId_ = 0, doorImgId_ = 0;
  int costMax_ = 0;
};
