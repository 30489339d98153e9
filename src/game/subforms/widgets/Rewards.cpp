#include "game/subforms/widgets/Rewards.h"

#include "game/data/AppData.h"
#include "game/model/company/Player.h"
#include "game/subforms/SubForm.h"

bool GrantCoins(int add, int type) {
  if (AppData::GetInstance()->player_->AddCoin(add, type)) return true;
  AppData::Push(SubForm::CreateDialog(MyFormBase::LT("コインがいっぱいで\n受け取れません。")));
  return false;
}
