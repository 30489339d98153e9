/*
 * Chooses what to push on the opener: the item list if anything is held, else a question if the
 * item shop is open to the player, else a plain notice.
 */
#include "game/subforms/staff/PowerUpOffer.h"

#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/widgets/PowerUps.h"

void OfferPowerUp(SubForm& opener, const Ref<Staff>& staff) {
  if (!GetItemList(ITEM_LIST_TYPE_HAVE).empty()) {
    opener.Push(SubForm::CreatePowerUpItemList(SubForm::FLAG_SELECTABLE, staff));
  } else if (opener.apdat_->player_->CheckMenu(Player::MENU_ITEM_SHOP)) {
    opener.Push(AppData::LT("アイテムを持っていません。\n買いに行きますか？"), AppData::LT("はい\tいいえ"));
    // The tag needs the dialog that Push has just left in dialog_.
    opener.dialog_->dialogId_ = DIALOG_GO_SHOPPING;
  } else {
    opener.Push(AppData::LT("アイテムがありません。"));
  }
}
