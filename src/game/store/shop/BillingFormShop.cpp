/*
 * Runs the coin shop and the window for lacking coins. Both call PrepareSales on each update and
 * handle choices only once it returns true: it lets one update pass for the greeting, then has the
 * worker fetch the catalogue unless that is fresh. RebuildSales turns the catalogue into sales_,
 * and Choose opens the purchase of one product as a form of its own, remembered in bform_.
 */
#include <algorithm>

#include "framework/app/screen/Canvas.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/math/Graph.h"
#include "game/screens/AppData.h"
#include "game/screens/Counter.h"
#include "game/screens/toolkit/CommonSet.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/store/billing/MyBilling.h"
#include "game/store/billing/PurchaseLogView.h"
#include "game/store/service/InputPanel.h"
#include "game/store/service/NuvraText.h"
#include "game/store/shop/BillingForm.h"
#include "game/store/shop/SaleList.h"
#include "game/store/shop/ShopKeeper.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/bonus/AppLinks.h"
#include "resources/ResCom.h"

// The two screens that sell coins: the shop, and the window that opens when coins are lacking.

bool BillingForm::PrepareSales() {
  CountUp(frame_);
  CommonSet()->seb[RESCOM_SEB_COIN]->Frame();
  // Set by Choose, so this is the first update after a purchase form was opened. The product may
  // be sold out by now, so the list is picked anew, once.
  if (std::exchange(bform_, nullptr)) RebuildSales();

  if (mode_ == Step::Greeting) {
    mode_ = Step::Refresh;
    if (type_ == TYPE_COIN_SHOP) ShopKeeper::Greet(*this);
    return false;
  }
  // The exchange moves on to Step::Running in either case and looks at the step before it. So the
  // list is fetched at most once for each form, and later calls return true.
  if (std::exchange(mode_, Step::Running) == Step::Running || skipUpdateSales_) return true;
  ThreadStart(THTYPE_GETLIST);
  return false;
}

void BillingForm::RebuildSales() {
  sales_ = PickSales(MyBilling::GetInstance()->GetSales());
  std::erase_if(*sales_, [](const auto& item) { return item->GetProvisionType() != MyBilling::TICKET_PRODUCT; });
  list_.elementsNum_ = list_.elementsMaxNum_ = sales_->Length();
  // Keeps the selection inside a list that may have shrunk: with 3 products, 5 becomes 2. An empty
  // list gives -1, which is why the cursor is held at 0 separately.
  select_ = std::min(std::max(select_, 0), sales_->Length() - 1);
  list_.cursorY_ = std::max(select_, 0);
}

Ref<BillingItem> BillingForm::GetOffer() const { return sales_ && sales_->Length() > 1 ? (*sales_)[1] : nullptr; }

void BillingForm::UpdateCoinShop() {
  constexpr int purchasesPage = 1;
  if (!PrepareSales()) return;
  if (sales_) {
    list_.Update();
    select_ = list_.select_;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (select_ < sales_->Length()) return Choose((*sales_)[select_]);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      ShopKeeper::SayFarewell(*this);
      Pop();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_RIREKI)) {
      Push(SubForm::CreateCoinHistory(purchasesPage));
    }
  }
  if (AppData::IsPushSoftLabel(AppData::SOFT_SUPPORT)) AskForShopCode();
  if (Config::DEBUG && canvas_->CheckKeyPulse(Canvas::KEY_POUND)) ShowPurchaseLog();
}

void BillingForm::UpdateCoinShortage() {
  constexpr int wipeFrames = 3;
  wipeRatio_ = Graph::Easing(0, 100, wipeFrames, frame2_, 0);
  frame2_ = std::min(frame2_ + 1, wipeFrames);
  if (!PrepareSales()) return;

  // The bonus choice has to stay the last one: its index 2 serves as the count when there is no
  // bonus page, leaving the choices 0 and 1.
  const int choices = HasAppPage() ? GET_COIN_CHOICE_NUM : GET_COIN_CHOICE_SELECT_INSTALL_BONUS;
  StepSelection(*canvas_, select_, choices, Canvas::KEY_UP, Canvas::KEY_DOWN);
  StepSelection(*canvas_, select_, choices, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
  if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  } else if (select_ == GET_COIN_CHOICE_SELECT_INSTALL_BONUS) {
    Pop();
    AppData::OpenBonus();
  } else if (select_ == GET_COIN_CHOICE_SELECT_COIN_SHOP) {
    Push(New<BillingForm>(TYPE_COIN_SHOP));
    Pop();
  } else if (const Ref<BillingItem> offer = GetOffer()) {
    Choose(offer);
  }
}

void BillingForm::Choose(const Ref<BillingItem>& item) {
  if (IsSoldOut(*item)) return ShopKeeper::RegretSoldOut(*this);
  ShopKeeper::ExplainPayment(*this);
  bform_ = New<BillingForm>(TYPE_BILLING_ITEM);
  // The new form draws from item_ and skipUpdateSales_, so both are set before it is pushed.
  bform_->item_ = item;
  bform_->skipUpdateSales_ = true;
  Push(bform_);
}

void BillingForm::AskForShopCode() {
  constexpr int codeLength = 12;
  SetSoftLabel(AppData::SOFT_NONE, AppData::SOFT_NONE);
  canvas_->UpdateSoftLabel();
  New<InputPanel>(NuvraText::LT("サポート専用\nｼｮｯﾌﾟｺｰﾄﾞを入力して下さい"), "", codeLength, InputPanel::ALPHA,
                  NuvraText::LT("ｼｮｯﾌﾟｺｰﾄﾞ"))
      ->Show(*canvas_, [this, self = shared_from_this()](const InputPanel::Result& code) {
        // Comes before the check of the code, so the soft keys cleared above return after a
        // cancelled or empty input as well.
        bRequestUpdateLabel_ = true;
        if (!code || code->empty()) return;
        password_ = *code;
        ThreadStart(THTYPE_GIFT);
      });
}

void BillingForm::ShowPurchaseLog() const {
  const MyBilling& store = *MyBilling::GetInstance();
  const bool showsLog = select2_ == 0;
  std::string text;
  int entries = 0;
  const auto add = [&](const std::string& entry) { text += (entries++ > 0 ? "\n\n" : "") + entry; };
  if (showsLog) {
    for (const PurchaseRecord& record : store.GetPurchaseLog()) add(record.ToString());
  } else {
    for (const Ref<BillingItem>& item : store.GetItemListAll()) {
      // Lists what is owned at present: a sold-out product without a purchase record has no order
      // to show and is skipped.
      if (IsSoldOut(*item) && item->GetPurchase()) add(item->GetProductId() + "\n" + item->GetPurchase()->GetOrderId());
    }
  }
  PurchaseLogView view(showsLog ? "過去の購入履歴" : "現在の購入状態");
  view.SetLog(entries, text, showsLog);
  view.Show();
}
