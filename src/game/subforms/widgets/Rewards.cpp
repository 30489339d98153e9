#include "game/subforms/widgets/Rewards.h"

#include <algorithm>

#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/screens/AppData.h"
#include "game/subforms/SubForm.h"

bool CheckRoomForCoins(int add) {
  if (AppData::GetInstance()->player_->CheckCoinOverflow(add)) return true;
  AppData::Push(SubForm::CreateDialog(MyFormBase::LT("コインがいっぱいで\n受け取れません。")));
  return false;
}

bool GrantCoins(int add, int type) {
  return CheckRoomForCoins(add) && AppData::GetInstance()->player_->AddCoin(add, type);
}

bool CheckPlaceFor(FurnitureData* piece) {
  const auto hasPlace = [piece](const auto& room) { return room->HasPlaceFor(piece); };
  if (std::ranges::any_of(AppData::GetInstance()->player_->rooms_, hasPlace)) return true;
  AppData::Push(SubForm::CreateDialog(
      MyFormBase::LT("この大きさの置き場は満杯です。\n天井も見てきました。\n先にどれか空けましょう。")));
  return false;
}
