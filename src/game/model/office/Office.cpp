/*
 * Two lookups with different answers to a miss: no matching furniture row gives null, which
 * callers must check, while an index off the map throws.
 */
#include "game/model/office/Office.h"

#include "game/data/tables/company/FurnitureData.h"

namespace office {

FurnitureData* FindFurniture(int flag) {
  return DataManager::GetInstance()->furnitureData_.FindIf(
      [flag](const FurnitureData* row) { return row->Check(flag); });
}

ObjChip& TileAt(Room& room, Vector2D index) {
  if (ObjChip* tile = room.GetObjChip(index)) return *tile;
  throw IndexOutOfRangeException("no tile " + std::to_string(index.x) + ", " + std::to_string(index.y));
}

}  // namespace office
