/*
 * Pays the daily bonus in coins: ExecuteApplyBonus pushes the message event first, then
 * Provisioning credits the player and passes the item to the base class. player_ must be set by
 * then.
 */
#include "game/store/bonus/MyInstall.h"

#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/subforms/SubForm.h"

MyInstall::MyInstall() { BONUS_NAME = MyFormBase::LT("ｺｲﾝ"); }

void MyInstall::ExecuteApplyBonus(BonusItem& item) {
  constexpr int COINS_MESSAGE = 3;
  AppData::Push(SubForm::CreateEvent(COINS_MESSAGE, AppData::CommaSeparate(item.bonusValue_)));
  Provisioning(item);
}

void MyInstall::Provisioning(const BonusItem& item) {
  AppData::GetInstance()->player_->AddCoin(item.bonusValue_, CoinHistoryType::NUVRA_CLUB);
  InstallManager::Provisioning(item);
}
