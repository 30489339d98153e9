/*
 * Opens the store's screens over a new company: connections, the coin shop in its several types, a
 * single product and delivered coins. Most openers build a form directly with the type they want,
 * so no real purchase has to lead there. The two connection scenes share the static flag
 * ConnectForm::close_, which their exit raises to end them.
 */
#include "game/store/billing/ApplyTask.h"
#include "game/store/billing/MyBilling.h"
#include "game/store/bonus/MyOfferWall.h"
#include "game/store/bonus/OfferWallForm.h"
#include "game/store/service/ConnectForm.h"
#include "game/store/service/HttpForm.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/SubForm.h"
#include "robot/Scene.h"

namespace {

// Raising the flag also ends the loop of OpenEndlessRequest. The wait then lasts until the top
// form has an id below FORMID_CONNECT, which means that the connection forms are gone.
void EndConnection(Robot& robot) {
  ConnectForm::close_ = true;
  robot.WaitUntil([&] { return robot.Top()->GetId() < ConnectForm::FORMID_CONNECT; });
}

// The request sleeps in steps of 10 ms and returns once close_ is set, so the transmission stays
// on screen until EndConnection runs.
void OpenEndlessRequest(Robot& robot) {
  const auto request = [](HttpForm&, HttpForm::ResultData&) {
    while (!ConnectForm::close_) JThread::Sleep(10);
  };
  robot.Open(New<HttpForm>(request, nullptr));
}

void OpenEarnedCoins(Robot& robot) {
  MyOfferWall::GetInstance()->AddBalance(7);
  robot.WaitFor<OfferWallForm>();
  robot.Step(50);
}

// The type is a template argument so that each instance is a plain function of a robot and fits
// into the scene table.
template <int TYPE>
void OpenStoreScreen(Robot& robot) {
  robot.Open(New<BillingForm>(TYPE));
  // The form being on top is not enough: it must also have had more than 10 continuous updates and
  // show its back button.
  robot.SettleUntil(
      [&] { return RefCast<BillingForm>(robot.Top()) && robot.Top()->ContinuousUpdate() > 10 && robot.Shows("戻る"); });
}

/// In play the purchase begins before this window can be seen.
class ProductWindow : public BillingForm {
 public:
  using BillingForm::BillingForm;
  // Goes past BillingForm's own Update straight to MyFormBase, so the window stays as it was
  // opened.
  bool Update() override { return MyFormBase::Update(); }
};

void OpenProduct(Robot& robot) {
  const Ref<BillingForm> product = New<ProductWindow>(BillingForm::TYPE_BILLING_ITEM);
  // The item and its price are filled in before Open, since no shop answer supplies them here.
  product->untilActiveHide_ = false;
  product->item_ = MyBilling::GetInstance()->GetItem("coin_10_case0");
  product->item_->price_ = "♪300";
  robot.Open(product);
}

void CloseStoreScreen(Robot& robot) {
  robot.Top()->Pop();
  robot.Leave();
}

void OpenDeliveredCoins(Robot& robot) {
  robot.Open(New<BillingForm>(BillingForm::TYPE_RECEIVED_MARKET, New<ApplyTask>("coin_5")));
  robot.Step(60);
}

}  // namespace

static const Scenes STORE_SCENES{
    {"connecting", Companies::New, [](Robot& robot) { robot.Open(New<ConnectForm>()); }, EndConnection},
    {"transmission", Companies::New, OpenEndlessRequest, EndConnection},
    {"earned-coins", Companies::New, OpenEarnedCoins},
    {"coin-store", Companies::New, OpenStoreScreen<BillingForm::TYPE_COIN_SHOP>},
    {"coin-store-shortage", Companies::New, OpenStoreScreen<BillingForm::TYPE_GET_COIN_CHOICE>},
    {"coin-store-error", Companies::New, OpenStoreScreen<BillingForm::TYPE_HTTP_CONNECT_ERR>},
    {"coin-store-choice", Companies::New, OpenStoreScreen<BillingForm::TYPE_SHOP_CHOICE>},
    {"coin-store-canceled", Companies::New, OpenStoreScreen<BillingForm::TYPE_CANCELED_PURCHASE>},
    {"coin-store-product", Companies::New, OpenProduct, CloseStoreScreen},
    {"coin-store-report", Companies::New, OpenDeliveredCoins},
};
