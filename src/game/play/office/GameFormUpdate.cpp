/*
 * Runs one frame of the office screen: waiting coins, prizes and login notices come first, then
 * the answer of the last dialog, the music, the soft keys and at last the ticks. A notice or a
 * wait ends the frame early, while a dialog's answer mostly lets it go on, and the tick loop stops
 * by itself once another form is on top. Flags and answers are cleared as they are read, so each
 * acts once. Coins from notifications are paid by a method of their own, as far as the purse has
 * room.
 */
#include "framework/app/IApplication.h"
#include "framework/app/screen/Canvas.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JSystem.h"
#include "game/data/tables/events/EventIds.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/staff/Staff.h"
#include "game/online/friends/MyFriend.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/store/bonus/OfferWallForm.h"
#include "game/store/service/MyNotify.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/bonus/SubFormGetCoin.h"
#include "resources/ResSound.h"

// What happens once a frame, however many ticks it runs.

namespace {

/// The coin history lists them with the coins of the offer wall.
constexpr int NOTIFICATION_COIN_HISTORY = 5;

}  // namespace

bool GameForm::Update() {
  MyFormBase::Update();
  // The chain stops at the first that returns true, so the later ones keep their flags and
  // counters for another frame.
  if (OfferWallForm::AcquireBalance() || DeliverCoins() || WaitAfterPrize() || ShowLoginNotices()) return true;
  if (ReadDialog()) return true;
  PlayBgm();

  const int ticks = CountTicks();
  if (AppData::IsPushSoftLabel(AppData::SOFT_SAVE)) return Push(SubForm::CreateSubForm(SubForm::TYPE_SAVE));
  if (AppData::IsPushSoftLabel(AppData::SOFT_BONUS)) return AppData::OpenBonus();
  // The top form is checked before each tick: a form pushed by a dialog's answer or by the tick
  // before keeps the remaining ticks from running beneath it.
  for (int tick = 0; tick < ticks && AppData::IsTopForm(this); ++tick) {
    if (!_update(tick)) break;
  }

  if (state_ != STATE_NORMAL || !CheckUsable()) return true;
  MyFriend::GetInstance()->UpdatePlayTime();
  // The save screen goes directly above this one, so it runs after all that the ticks have pushed.
  if (apdat_->IsReservedAutoSave()) apdat_->AutoSave();
  return true;
}

bool GameForm::DeliverCoins() {
  if (apdat_->getCoinType_ >= SubForm::GET_COIN_TYPE::MAX) return false;
  // Until the counter runs out the result is false and the frame goes on as usual. From 3, the
  // form is pushed in the third frame.
  return --apdat_->frameCounterForWaitGetCoin <= 0 && Push(New<SubFormGetCoin>());
}

bool GameForm::WaitAfterPrize() {
  // Holds up the whole frame while wait_ runs, including the one in which it reaches 0 and
  // furniture mode may end.
  if (wait_ <= 0) return false;
  if (--wait_ == 0 && Check(FLAG_FROM_GET_PRIZE)) {
    result_ = 0;
    LeaveFurnitureMode();
  }
  return true;
}

bool GameForm::ShowLoginNotices() {
  Player& player = *apdat_->player_;
  if (player.Check(Player::FLAG_TODAYS_FIRST_LOGIN)) {
    player.BitOff(Player::FLAG_TODAYS_FIRST_LOGIN);
    apdat_->ReserveAutoSave();
    player.RecoveryAllStaffsHpMax();
    if (player.continueDevelop_) {
      for (const Ref<Staff>& member : apdat_->frmDevelop_->staffs_) member->RecoverHpMax();
    }
    Push(SubForm::CreateLoginNotice(true));
    if (player.avatar_->IsBirthday()) Push(SubForm::CreateSubForm(SubForm::TYPE_TODAY_EVENT));
    return true;
  }
  // The report goes before the gift. When it is shown, giftReceived_ stays set and its turn comes
  // in a later frame.
  if (std::exchange(player.friendReport_, false)) return Push(SubForm::CreateLoginNotice(false));
  return std::exchange(player.giftReceived_, false) && Push(SubForm::CreateSubForm(SubForm::TYPE_GIFT_GET));
}

bool GameForm::ReadDialog() {
  result_ = 0;
  // Emptying dialog_ here lets an answer act once, not again in every following frame.
  const Ref<SubForm> dialog = std::exchange(dialog_, nullptr);
  if (!dialog) return false;
  // Tested before the answer, so the app ends whichever button was pressed.
  if (dialog->dialogId_ == DLGID_GET_TIME_FAILED) {
    app_->Terminate();
    return true;
  }
  if (dialog->GetResult() != AppData::YES) return false;

  switch (dialog->dialogId_) {
    case DLGID_GOTO_COIN_SHOP:
      Push(New<BillingForm>(BillingForm::TYPE_COIN_SHOP));
      break;
    case DLGID_USE_COIN:
      Push(GetDialogExchangeMoneyFromCoin());
      break;
    case DLGID_SITE_BANNER:
      canvas_->OpenBrowser(Config::URL_SITE);
      break;
    case DLGID_STOCK_DOWN: {
      const auto [floor, ix, iy] = furnitureDestroyObj_;
      Room& room = *apdat_->player_->rooms_[floor];
      room.DestroyObj(ix, iy, true);
      room.AddExplosionEffect(ix, iy);
      apdat_->PlaySe(RESSOUND_SND_SE_BOMB_B);
      break;
    }
    case DLGID_SCRAP_DESK:
      PlacePiece(furnitureDestroyObj_, true);
      break;
  }
  // Also false after a YES, so music and soft keys are still handled in this frame.
  return false;
}

void GameForm::PlayBgm() {
  AppData::PlayBgm(apdat_->proposal_ ? RESSOUND_SND_BGM_GAMESHOW_USHIRO : RESSOUND_SND_BGM_MAIN_A);
}

int GameForm::CountTicks() {
  constexpr int fastForward = 20, fastestForward = 400;
  // With the debug keys the frame isn't counted, so fast-forwarding leaves the measured frame rate
  // as it was.
  if (Config::DEBUG && canvas_->CheckKeyState(Canvas::KEY_4)) {
    return canvas_->CheckKeyState(Canvas::KEY_6) ? fastestForward : fastForward;
  }
  // Counting may rebuild the list that Next reads, so it comes first.
  tickList_.CountFrame(JSystem::CurrentTimeMillis());
  return tickList_.Next();
}

/// Pays the coins that came with tapped notifications. Those that the purse has no room for wait.
void GameForm::UpdateNotifyValue() {
  NotifyManager& notifications = *MyNotify::GetInstance();
  int sum = 0;
  // Backwards, because removing entry i moves only those behind it, which have been seen already.
  for (int i = notifications.GetValuesNum() - 1; i >= 0; --i) {
    const int coins = CoinsOfNotification(*notifications.GetValue(i));
    // Tested together with what has been accepted so far; a smaller amount further on may still
    // fit. With room for 10 and the amounts 3, 8, 4, it takes 4, leaves 8 and takes 3. Entries
    // without coins skip the test and are removed.
    if (coins > 0 && !apdat_->player_->CheckCoinOverflow(sum + coins)) continue;
    sum += coins;
    notifications.RemoveValues(Array<int>(1, i));
  }
  if (sum > 0) {
    apdat_->AddTicket(sum, NOTIFICATION_COIN_HISTORY);
    apdat_->SaveOrTell();
    AppData::Push(SubForm::MakeEvent(LT("ﾌﾟｯｼｭ通知により<br><0>ゲット"), LT("ｺｲﾝ<0>枚", sum)));
  }
  const bool overflows = notifications.GetValuesNum() > 0;
  // Starts the event only when coins begin to be left over, not at each call while they stay. Once
  // none are left, the flag falls and the event can come again.
  if (!std::exchange(coinOverflowShown_, overflows) && overflows) StartEvent(EventIds::EV_COIN_OVERFLOW);
}
