/*
 * Runs the furniture modes of the office, in which pieces are placed, swapped or removed, and the
 * drop of a new floor. TickFurniture turns a press into PlacePiece, PickUpPiece or RemovePiece,
 * and the room decides whether the tile will do. A swap takes two presses: SelectReplaceSrc keeps
 * the source tile, then SwapPiece exchanges it with the destination and goes back to picking.
 * Questions go to a dialog, with the tile kept in furnitureDestroyObj_. ResetDropRoom has to come
 * before TickAddFloor, which moves the floor through roomY_ and roomVy_.
 */
#include <algorithm>

#include "base/Numbers.h"
#include "framework/app/screen/Canvas.h"
#include "framework/resources/ResourceManager.h"
#include "framework/resources/sprites/Seb.h"
#include "game/data/tables/Balance.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/model/office/Camera.h"
#include "game/model/office/Room.h"
#include "game/model/staff/Staff.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/subforms/SubForm.h"
#include "resources/ResGame.h"
#include "resources/ResSound.h"

namespace {

constexpr int WAIT_AFTER_PRIZE = 20;
constexpr int DROP_START_Y = -500, DROP_HURRY = 4;
constexpr double DROP_BOUNCE = -0.4;

}  // namespace

bool GameForm::IsPlacingLargePiece() const {
  // IsPlacing comes first, so the selected piece is not read outside placement.
  return IsPlacing() && FurnitureData::selectFurnitureData_->type_ == ObjChip::OBJ_TYPE_BIG_CENTER;
}

GameForm::Tile GameForm::GetTargetTile() const {
  const Tile tile = GetCursorTile();
  if (!IsPlacingLargePiece()) return tile;
  const Vector2D centre = GetSnapBigMapChipIndex(tile.floor, tile.ix, tile.iy);
  return {tile.floor, centre.x, centre.y};
}

GameForm::Tick GameForm::TickFurniture() {
  for (const int sprite : {RESGAME_SEB_CURSOR_SMALL, RESGAME_SEB_CURSOR_LARGE}) apdat_->resGame_->seb[sprite]->Frame();
  messageWait_ = std::max(messageWait_ - 1, 0);

  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    if (state_ == STATE_DESTROY) {
      RemovePiece();
    } else {
      IsPlacing() ? PlacePiece(GetTargetTile()) : PickUpPiece();
    }
    // A second tick would see the same press.
    return Tick::END_FRAME;
  }
  if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    // Read before LeaveFurnitureMode, which clears the flag.
    const bool isPrize = Check(FLAG_FROM_GET_PRIZE);
    LeaveFurnitureMode();
    if (isPrize) {
      result_ = 1;  // not placed
      return Tick::END;
    }
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_COMPLETE)) {
    apdat_->frmMenu_->SelectDevelopMenu();
    // The stocked screens are dropped here, whereas LeaveFurnitureMode pushes them again.
    apdat_->subformStock_.clear();
    ChangeState(STATE_NORMAL);
  }
  return Tick::GO_ON;
}

/// Back to the screens that opened the mode.
void GameForm::LeaveFurnitureMode() {
  messageWait_ = 0;
  // With the flag left on, PlacePiece would charge nothing for the next piece.
  BitOff(FLAG_FROM_GET_PRIZE);
  ChangeState(STATE_NORMAL);
  apdat_->PushStockSubForms();
  // Below the shop the save would wait until the player leaves it.
  if (apdat_->IsReservedAutoSave()) apdat_->AutoSave(formMan_->GetTopForm().get());
}

void GameForm::PlacePiece(const Tile& tile, bool mayScrapDesk) {
  Player& player = *apdat_->player_;
  FurnitureData* const piece = FurnitureData::selectFurnitureData_;
  const bool swaps = state_ == STATE_REPLACE, isPrize = Check(FLAG_FROM_GET_PRIZE);
  // A swap costs the flat replacement fee whatever the piece, and a prize is free. The money is
  // taken further down, once the placement has succeeded.
  const std::int64_t price = swaps ? Balance::REPLACEMENT_COST : isPrize ? 0 : piece->GetPrice();
  if (!player.CheckMoney(price)) {
    StartEvent(EventIds::EV_NO_MONEY);
    dialog_ = GetDialogExchangeMoney(price);
    if (dialog_) Push(dialog_);
    return;
  }
  Room& room = *player.rooms_[tile.floor];
  // TryPlace has to come before FindChip, whose result is used below without a null test.
  if (!room.TryPlace(tile.ix, tile.iy, piece, swaps)) return;

  const FurnitureData* const old = FindChip(tile)->furnitureData_;
  // Asks before a piece on the tile is scrapped, except for a swap, a piece with FLAG_INIT_DESK or
  // a call with mayScrapDesk set.
  if (old && !swaps && !mayScrapDesk && !old->Check(FurnitureData::FLAG_INIT_DESK)) {
    furnitureDestroyObj_ = tile;
    Push(LT("<0>を捨てて、\nこれを置きますか?\n(お金は戻りません)", old->name_), LT("はい\tいいえ"), AppData::NO);
    dialog_->dialogId_ = DLGID_SCRAP_DESK;
    return;
  }
  if (swaps ? SwapPiece(tile) : room.PlaceObj(tile.ix, tile.iy, piece)) {
    player.UseMoney(price);
    apdat_->ReserveAutoSave();
  }
  if (isPrize) wait_ = WAIT_AFTER_PRIZE;
  apdat_->PlaySe(RESSOUND_SND_SE_BOMB_A);
}

bool GameForm::SwapPiece(const Tile& tile) {
  ObjChip* const destination = FindChip(tile);
  // The destination may be empty or hold an installed piece. On refusal replaceState_ stays as it
  // is, so the player can choose another tile.
  if (!destination || (destination->HasObj() && !destination->HasInstalled())) return false;
  if (!ObjChip::Replace(FindChip(replaceSrcObj_.value()), destination)) return false;
  replaceState_ = REPLACE_STATE_SRC;
  return true;
}

void GameForm::PickUpPiece() {
  const Tile tile = GetCursorTile();
  Room& room = *apdat_->player_->rooms_[tile.floor];
  const ObjChip* const piece = FindChip(tile);
  if (room.TryReplacePickUp(tile.ix, tile.iy) && piece->HasInstalled()) SelectReplaceSrc(piece);
}

void GameForm::SelectReplaceSrc(const ObjChip* equip) {
  FurnitureData::selectFurnitureData_ = equip->furnitureData_;
  replaceState_ = REPLACE_STATE_DEST;
  replaceSrcObj_ = Tile{equip->room_->floor_, equip->index_.x, equip->index_.y};
  messageWait_ = MESSAGE_FRAMES;
}

void GameForm::RemovePiece() {
  const Tile tile = GetCursorTile();
  Room& room = *apdat_->player_->rooms_[tile.floor];
  switch (room.DestroyObj(tile.ix, tile.iy)) {
    case Room::DESTROY_RESULT_USED_BY_STAFF:
      Push(LT("この机は<co=0066CC><0></co>さんが\n使っています。",
              room.GetStaff(FindChip(tile)->staffId_)->GetFullName()));
      break;
    case Room::DESTROY_RESULT_STOCK:
      // With this result the piece is still on the tile, for its data is read below. The removal
      // waits for the answer.
      furnitureDestroyObj_ = tile;
      Push(LT("企画書ｽﾄｯｸの最大数が\n<0>減りますがよろしいですか？", FindChip(tile)->furnitureData_->stockMaxUpValue_),
           LT("はい\tいいえ"));
      dialog_->dialogId_ = DLGID_STOCK_DOWN;
      break;
    default:
      apdat_->PlaySe(RESSOUND_SND_SE_BOMB_B);
  }
}

// A new floor drops onto the others

void GameForm::ResetDropRoom() {
  addFloorComplete_ = isStartedDropRoom_ = isFinishedDropRoom_ = false;
  roomY_ = DROP_START_Y;
  roomVy_ = 0;
}

GameForm::Tick GameForm::TickAddFloor() {
  // The stages are tested from last to first, at most one in a tick: the drop ends, the event
  // starts, and then the new floor becomes visible and play resumes.
  if (addFloorComplete_) {
    ChangeState(STATE_NORMAL);
    apdat_->PushStockSubForms();
    ::Camera::GetInstance()->ChangeState(::Camera::STATE_MANUAL);
    apdat_->player_->rooms_.back()->visible_ = true;
  } else if (isFinishedDropRoom_) {
    StartEvent(EventIds::EV_ADD_FLOOR_COMPLETE);
    addFloorComplete_ = true;
  } else if (isStartedDropRoom_) {
    const int steps = canvas_->CheckKeyState(Canvas::KEY_SELECT) ? DROP_HURRY : 1;
    // Stops at the final landing, since a further step would play the sound again.
    for (int step = 0; step < steps && !isFinishedDropRoom_; ++step) UpdateDropRoom();
  }
  return Tick::GO_ON;
}

void GameForm::UpdateDropRoom() {
  // From -500 the speed grows by one a step, so the floor first lands on step 33 at speed 32. That
  // becomes -12.8 before ToInt and throws it up again.
  roomY_ += roomVy_;
  if (roomY_ < 0) {
    ++roomVy_;
    return;
  }
  roomY_ = 0;
  apdat_->PlaySe(RESSOUND_SND_SE_BOMB_A);
  // Tested before the bounce, so a landing at speed 1 or more is not yet the last.
  isFinishedDropRoom_ = roomVy_ <= 0;
  roomVy_ = ToInt(roomVy_ * DROP_BOUNCE);
}
