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
  const int expensive = rows::Company().GetRoomsNum() - 2;
  if (expensive < 0) return costMoney_;
  return costMoney_ + Balance::FLOOR_PLUS_COSTS[std::min<int>(expensive, Balance::FLOOR_PLUS_COSTS.size() - 1)];
}
