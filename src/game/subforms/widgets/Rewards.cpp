/*
 * Checks the purse before coins are given, and explains a refusal with a dialog.
 */
#include "game/subforms/widgets/Rewards.h"

#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/subforms/SubForm.h"

bool CheckRoomForCoins(int add) {
  // Despite its name, CheckCoinOverflow returns true when the coins fit.
  if (AppData::GetInstance()->player_->CheckCoinOverflow(add)) return true;
  AppData::Push(SubForm::CreateDialog(MyFormBase::LT("コインがいっぱいで\n受け取れません。")));
  return false;
}

bool GrantCoins(int add, int type) {
  return CheckRoomForCoins(add) && AppData::GetInstance()->player_->AddCoin(add, type);
}
