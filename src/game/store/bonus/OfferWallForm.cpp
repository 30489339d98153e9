#include "game/store/bonus/OfferWallForm.h"

#include "framework/app/screen/Canvas.h"
#include "framework/resources/ResourceManager.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/store/billing/MyBilling.h"
#include "game/store/bonus/MyOfferWall.h"
#include "game/store/service/CoinReport.h"
#include "game/store/service/ConnectForm.h"
#include "game/store/service/StoreScreens.h"
#include "game/subforms/SubForm.h"

OfferWallForm::OfferWallForm(int type) : MyFormBase(FORMID_OFFERWALL), type_(type) {}

bool OfferWallForm::IsOpen(int type) {
  return std::ranges::any_of(FormManager::GetInstance()->EnumerateForms(), [type](const Ref<FormBase>& form) {
    const Ref<OfferWallForm> wall = RefCast<OfferWallForm>(form);
    return wall && wall->type_ == type;
  });
}

void OfferWallForm::ShowOfferwall() {
  if (!IsOpen(TYPE_OFFERWALL)) FormManager::GetInstance()->Push(New<OfferWallForm>(TYPE_OFFERWALL));
}

bool OfferWallForm::AcquireBalance() {
  const int balance = MyOfferWall::GetInstance()->GetBalance();
  if (balance < 1 || IsOpen(TYPE_GET_BALANCE)) return false;
  // Sub-screens also open over the title, where the coins would go to a company that isn't played.
  const AppData& world = *AppData::GetInstance();
  const Ref<Player>& company = world.player_;
  if (!company || !MyBilling::GetInstance()->CheckPlayingGame() || !company->CheckCoinOverflow(balance)) return false;
  if (world.IsAmidScene()) return false;  // they are saved at once
  return FormManager::GetInstance()->Push(New<OfferWallForm>(TYPE_GET_BALANCE));
}

bool OfferWallForm::Init() {
  MyFormBase::Init();
  if (type_ == TYPE_OFFERWALL) {
    MyOfferWall::GetInstance()->ShowOffers();
    return true;
  }
  balance_ = MyOfferWall::GetInstance()->GetBalance();
  if (balance_ < 1) return Pop();
  resBilling_ = StoreScreens::LoadSet("billing.dat");
  return true;
}

bool OfferWallForm::Update() {
  MyFormBase::Update();
  return type_ == TYPE_OFFERWALL ? UpdateOfferWall() : UpdateBalance();
}

bool OfferWallForm::UpdateOfferWall() {
  using enum OfferWallWrapper::OfferState;
  const OfferWallWrapper::OfferState state = MyOfferWall::GetInstance()->GetOfferState();
  if (state == Start || state == Disp) return true;
  Pop();
  return state == None || formMan_->Push(SubForm::MakeDialog(LT("通信に失敗しました")));
}

bool OfferWallForm::UpdateBalance() {
  CoinReport::Advance(frame_);
  if (!CoinReport::TakePress(*this, frame_)) return true;
  PayOut();
  return Pop();
}

void OfferWallForm::PayOut() {
  // Other coins can have taken the room while the report was open: the balance waits then.
  if (!apdat_->player_->CheckCoinOverflow(balance_)) return;
  apdat_->AddTicket(balance_, CoinHistoryType::TAPJOY);
  // The balance leaves the preferences at once, so the coins have to be on disk first. Should the disk refuse, it goes
  // all the same: else this report would come back and pay again.
  apdat_->SaveOrTell();
  MyOfferWall::GetInstance()->SubBalance(balance_);
}

void OfferWallForm::Draw(Graphics& g) {
  MyFormBase::Draw(g);
  if (type_ == TYPE_OFFERWALL) {
    const bool isConnecting = MyOfferWall::GetInstance()->GetOfferState() == OfferWallWrapper::OfferState::Start;
    if (isConnecting) ConnectForm::DrawConnect(g);
    return;
  }
  if (!resBilling_) return;
  const auto origin = StoreScreens::CentreWindow(g);
  CoinReport::Draw(g, *this, *resBilling_, LT("ｺｲﾝ <0>枚", balance_), frame_);
}

bool OfferWallForm::Finish() {
  MyFormBase::Finish();
  if (resBilling_) std::exchange(resBilling_, nullptr)->Dispose();
  return true;
}
