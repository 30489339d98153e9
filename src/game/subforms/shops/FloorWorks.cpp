/*
 * Changes the company's floors and uses up the gift that a high floor costs; money and coins are
 * left to the caller.
 */
#include "game/subforms/shops/FloorWorks.h"

#include "game/data/tables/Balance.h"
#include "game/model/company/Player.h"
#include "game/model/office/Camera.h"
#include "game/model/office/ObjChip.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/play/office/GameForm.h"
#include "game/subforms/Screen.h"

bool NeedsGiftForFloor(int floor) { return floor + 1 >= Balance::REQUIRE_GIFT_FLOOR; }

bool LacksGiftForFloor(int floor) {
  return NeedsGiftForFloor(floor) && AppData::GetInstance()->player_->GetGiftNum() < 1;
}

void RemodelFloor(Room& room, RoomData* design) {
  room.RemoveAllFurnitures();
  room.Remodel(design);
  room.PlaceDesk(room.GetStaffsNum());
  // Marking the desk with staffId_ takes it out of the empty ones, so the next member gets
  // another. A member for whom no desk is left gets -1.
  for (const Ref<Staff>& staff : room.GetStaffsVector()) {
    ObjChip* desk = room.GetStaffEmptyObjTypeOf(ObjChip::OBJ_TYPE_DESK);
    staff->deskId_ = desk ? desk->GetId() : -1;
    if (desk) desk->staffId_ = staff->id_;
  }
  room.PlaceAllStaffsToDoor();
}

void RaiseFloor(RoomData* design) {
  AppData& world = *AppData::GetInstance();
  Player& player = *world.player_;
  // Asked before AddRoom(), while the number of rooms is still the index of the new floor: with 4
  // rooms that is 4. Afterwards it would be one too high.
  if (NeedsGiftForFloor(player.GetRoomsNum())) player.UseGift();
  player.AddRoom(design)->visible_ = false;
  world.frmGame_->ChangeState(GameForm::STATE_ADD_FLOOR);

  Camera& camera = *Camera::GetInstance();
  camera.ChangeState(Camera::STATE_AUTO);
  camera.SetTargetPos(-80, player.GetRoomsNum() * Room::FLOOR_HEGIHT - 70);
}
