/*
 * Opens shop screens and sets up what they depend on: the stock of the items, the company's coins
 * and a piece of furniture in the office. All but EnterShop change the model directly and play no
 * frames.
 */
#include "robot/Shopping.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/model/company/Player.h"
#include "game/model/office/ObjChip.h"
#include "game/model/office/Room.h"
#include "game/screens/FormManager.h"
#include "game/subforms/SubForm.h"

void EnterShop(Robot& robot, const Ref<SubForm>& shop) {
  FormManager::GetInstance()->Push(shop);
  robot.Step(5);
  robot.SettleUntil(shop->type_);
}

void FillShop() {
  for (ItemData* item : DataManager::GetInstance()->itemData_) item->ReloadStock(item->stockMax_);
}

// A negative amount, as large as the most the shop can hold, takes the stock away.
void EmptyShop() {
  for (ItemData* item : DataManager::GetInstance()->itemData_) item->ReloadStock(-item->stockMax_);
}

void SetCoins(Robot& robot, int coins) { robot.Company().numCoins_ = coins; }

ObjChip* PlaceSmallPiece(Robot& robot, bool (*fits)(const FurnitureData&)) {
  Room& room = *robot.Company().GetRoom(0);
  for (ObjChip& tile : room.objChips_) {
    if (tile.type_ != ObjChip::OBJ_TYPE_EQUIP) continue;
    // The first equipment tile is cleared if something stands on it, even when no piece turns out
    // to fit.
    if (tile.HasObj()) tile.RemoveObj(false);
    for (FurnitureData* piece : DataManager::GetInstance()->furnitureData_) {
      if (piece->type_ != ObjChip::OBJ_TYPE_EQUIP || !fits(*piece)) continue;
      tile.PlaceObj(piece, true);
      return &tile;
    }
  }
  robot.Fail("no such piece, or no tile for it");
}
