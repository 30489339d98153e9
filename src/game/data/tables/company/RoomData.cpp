/*
 * Loads a floor design and prices it, adding a surcharge that depends on how many floors the
 * company has.
 */
#include "game/data/tables/company/RoomData.h"

#include <algorithm>

#include "game/data/tables/Balance.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/model/company/Player.h"

void RoomData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, costMoney_, costCoin_, deskNum_, equipSmallNum_, equipBigNum_, objMap_, objDir_, floorImgId_,
               wallImgId_, doorImgId_, flag_, costMax_);
}

int RoomData::GetCostMoney(bool isEvolution) const {
  if (isEvolution) return costMoney_;
  constexpr int PLAIN_FLOORS = 2;
  // With 2 floors the index is 0 and the first surcharge applies; with 1 it is -1 and the plain
  // price holds.
  const int index = rows::Company().GetRoomsNum() - PLAIN_FLOORS;
  if (index < 0) return costMoney_;
  return costMoney_ + Balance::FLOOR_PLUS_COSTS[std::min<int>(index, Balance::FLOOR_PLUS_COSTS.size() - 1)];
}
