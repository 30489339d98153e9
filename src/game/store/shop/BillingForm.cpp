/*
 * Runs several store screens in one form, with type_ choosing what Init prepares and which handler
 * Update calls. Slow work goes to a worker, and while threadState_ shows one, Update first has to
 * collect it before keys count again. Touches write to the same selection and scroll fields that
 * the handlers use, or are turned into key clicks, so both kinds of input end in the same code.
 */
#include "game/store/shop/BillingForm.h"

#include "framework/app/screen/Canvas.h"
#include "framework/forms/touch/TouchEvent.h"
#include "framework/runtime/Config.h"
#include "game/screens/AppData.h"
#include "game/screens/Counter.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/store/billing/MyBilling.h"
#include "game/store/bonus/OfferWallForm.h"
#include "game/store/service/CoinReport.h"
#include "game/store/service/NuvraService.h"
#include "game/store/service/NuvraText.h"
#include "game/store/service/ServiceSaves.h"
#include "game/store/service/StoreScreens.h"
#include "game/subforms/SubForm.h"
#include "resources/ResCom.h"

namespace {

std::string GetTermsUrl() {
  return (Config::DEBUG ? Config::HOST_PORTAL_TEST : Config::HOST_SITE) +
         (Config::APPLI_TYPE == Config::APPLITYPE_IPHONE ? "/iphone/" : "/android/") + (MyFormBase::Jp() ? "" : "en/") +
         "policy/app_gm" + std::to_string(Config::PID) + "_kiyaku.html";
}

}  // namespace

BillingForm::BillingForm(int type, Ref<ApplyTask> provide)
    : MyFormBase(FORMID_BILLING), type_(type), task_(std::move(provide)) {
  list_.flingDamping_ = 1.75f;
}

// After a failed load resBilling_ stays null, so whatever draws from it has to allow for that.
void BillingForm::LoadResource() { StoreScreens::LoadSetOnce(resBilling_, "billing.dat"); }

bool BillingForm::Init() {
  MyFormBase::Init();
  LoadResource();
  UpdateSoftLabels();
  if (type_ == TYPE_MARKET_NOTES) return ShowTerms();
  if (type_ == TYPE_BILLING_ITEM) InitProduct();
  return true;
}

// This type has no screen of its own: the form closes itself during Init, whether the browser
// opened or a dialog reports the failure.
bool BillingForm::ShowTerms() {
  if (!canvas_->OpenBrowser(GetTermsUrl())) Push(SubForm::MakeDialog(NuvraText::LT("通信に失敗しました")));
  return Pop();
}

// Outside a running game nothing is bought here; the sales list is fetched unless skipUpdateSales_
// is set. In a game, the confirm flag decides: when it is set the purchase starts at once,
// otherwise it is set now and UpdateType starts the purchase later.
void BillingForm::InitProduct() {
  if (!MyBilling::GetInstance()->CheckPlayingGame()) {
    if (!skipUpdateSales_) ThreadStart(THTYPE_GETLIST);
    select_ = 1;
    return;
  }
  NuvraService& client = *NuvraService::GetInstance();
  if (client.Check(NuvraService::FLAG_BILLING_CONFIRM)) return ThreadStart(THTYPE_PURCHASE);
  // The first purchase waits for the keeper's warning.
  client.On(NuvraService::FLAG_BILLING_CONFIRM);
  // A failed save is only logged and doesn't hold up the purchase.
  ServiceSaves::TrySave();
}

void BillingForm::UpdateSoftLabels() {
  // No soft key is offered while a worker runs, so the player can't leave in the middle of it.
  if (threadState_ != THSTATE_NONE) return SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
  SetSoftLabel(type_ == TYPE_COIN_SHOP ? AppData::SOFT_RIREKI : AppData::SOFT_NONE, AppData::SOFT_MODORU);
}

// Updates

bool BillingForm::Update() {
  MyFormBase::Update();
  if (OfferWallForm::AcquireBalance()) return true;
  untilActiveHide_ = false;
  // Until the worker has been collected the pass ends here. Otherwise UpdateType would call
  // ThreadStart again on each pass for TYPE_BILLING_ITEM.
  if (threadState_ != THSTATE_NONE && !CollectWorker()) return true;

  DropClashingDirections(*canvas_);
  CountUp(loopCounter_);
  CommonSet()->seb[RESCOM_SEB_FINGER_L]->Frame();
  CommonSet()->seb[RESCOM_SEB_ROW_CURSOR]->Frame();
  UpdateType();
  // Comes after UpdateType, so that a request made by a handler takes effect in the same pass; the
  // exchange clears it.
  if (std::exchange(bRequestUpdateLabel_, false)) UpdateSoftLabels();
  return true;
}

bool BillingForm::IsConfirmedOrLeft() const {
  return canvas_->CheckKeyPulse(Canvas::KEY_SELECT) || AppData::IsPushSoftLabel(AppData::SOFT_MODORU);
}

void BillingForm::UpdateType() {
  switch (type_) {
    case TYPE_COIN_SHOP:
      return UpdateCoinShop();
    case TYPE_BILLING_ITEM:
      return ThreadStart(THTYPE_PURCHASE);  // once the keeper's talk above has been read
    case TYPE_RECEIVED_MARKET:
      return UpdateReport();
    case TYPE_SHOP_CHOICE:
      return UpdateShopChoice();
    case TYPE_GET_COIN_CHOICE:
      return UpdateCoinShortage();
    default:
      // The remaining types only show something, and either key closes them.
      if (IsConfirmedOrLeft()) Pop();
  }
}

void BillingForm::UpdateReport() {
  CoinReport::Advance(frame_);
  if (!CoinReport::TakePress(*this, frame_)) return;
  // The task is handed over only once the press has been taken, so until then it stays with this
  // form.
  MyBilling::GetInstance()->Provisioning(task_);
  Pop();
}

void BillingForm::UpdateShopChoice() {
  // Flips between the two entries, 0 and 1, so up and down do the same and the cursor wraps round.
  // It relies on select_ being one of these.
  if (canvas_->CheckKeyPulse(Canvas::KEY_UP) || canvas_->CheckKeyPulse(Canvas::KEY_DOWN)) select_ = 1 - select_;
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    select_ == 0 ? Push(SubForm::CreateSubForm(SubForm::TYPE_ITEM_SHOP)) : Push(New<BillingForm>(TYPE_COIN_SHOP));
    // Either choice also closes this form, so leaving the shop doesn't lead back to the question.
    Pop();
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    Pop();
  }
}

// Touch

int BillingForm::GetTouchValue(int type, int index) {
  if (GameView::TypeOf(type) == GameView::VALUE_SCROLL) return list_.scrollValue_;
  if (GameView::TypeOf(type) == GameView::VALUE_SELECT) return select_;
  return MyFormBase::GetTouchValue(type, index);
}

void BillingForm::SetTouchValue(int type, int value) {
  switch (GameView::TypeOf(type)) {
    case GameView::VALUE_SCROLL:
      list_.scrollValue_ = value;
      break;
    case GameView::VALUE_SELMENU:
      // Without a menu form the value is dropped.
      if (formMan_->menuForm_) formMan_->menuForm_->SetTouchValue(type, value);
      break;
    case GameView::VALUE_SELECT:
      // Both are set together, so that the list's cursor and the selection name the same row after
      // a touch.
      select_ = list_.cursorY_ = value;
      break;
    default:
      MyFormBase::SetTouchValue(type, value);
  }
}

// Answers false for the components handled here, even when the kind of event changes nothing, and
// true for the others. A key click outside the coin shop is among those others.
bool BillingForm::OnTouchEvent(const TouchEvent& e) {
  const int id = e.component->id, value = e.component->value;
  if (id == GameView::ID_KEYCLICK && type_ == TYPE_COIN_SHOP) {
    // Entering a component only moves the selection. Letting go sets it too, before the key click
    // is sent, so whoever handles that key finds the touched entry selected.
    if (e.type == TouchEvent::TYPE_UP || e.type == TouchEvent::TYPE_ENTER) select2_ = value;
    if (e.type == TouchEvent::TYPE_UP) canvas_->KeyClick(Canvas::KEY_POUND);
  } else if (id == GameView::ID_CAMERA) {
    list_.OnTouchEvent(e.type, value, e);
  } else if (id == GameView::ID_SHORTCUT) {
    if (e.type == TouchEvent::TYPE_CLICK && value == AppData::SHORTCUT_INSTALL_BONUS) AppData::OpenBonus();
  } else {
    return true;
  }
  return false;
}
