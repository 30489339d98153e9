/*
 * Does the slow work of the store on a thread of its own. ThreadStart resets the shared fields and
 * starts Run, which calls Work and publishes the outcome in threadState_ as its last step.
 * CollectWorker then takes the outcome over on the form's side, where dialogs are opened, forms
 * closed and gifts delivered. A failed delivery doesn't count as a failure of the work around it.
 */
#include <algorithm>
#include <ranges>

#include "framework/runtime/JSystem.h"
#include "framework/runtime/JThread.h"
#include "framework/service/Http.h"
#include "framework/service/client/Attempt.h"
#include "game/screens/AppData.h"
#include "game/store/billing/ApplyTask.h"
#include "game/store/billing/MyBilling.h"
#include "game/store/service/NuvraService.h"
#include "game/store/service/NuvraText.h"
#include "game/store/service/ServiceSaves.h"
#include "game/store/shop/BillingForm.h"
#include "game/store/shop/SaleList.h"
#include "game/store/shop/ShopKeeper.h"
#include "game/subforms/SubForm.h"

namespace {

constexpr int SHOP_CODE_REFUSED = 210;
/// The waiting window doesn't just flash up.
constexpr int SHORTEST_REFRESH_MILLIS = 350;

void TryDelivery() {
  service::Attempt("store: delivery", [] { MyBilling::GetInstance()->UpdateApplyTask(true); });
}

}  // namespace

void BillingForm::ThreadStart(ThreadType type) {
  threadType_ = type;
  threadFrame_ = 0;
  threadBeginTime_ = JSystem::CurrentTimeMillis();
  refusal_.reset();
  // Must be set before the thread starts, or a quick worker's result would be overwritten. The
  // thread also holds a reference to the form, which keeps it alive until Run ends.
  threadState_ = THSTATE_RUN;
  JThread([this, self = shared_from_this()] { Run(); }).Start();
  UpdateSoftLabels();
}

void BillingForm::Run() {
  const bool hasSucceeded = service::Attempt("BillingForm", [this] { Work(); });
  if (threadType_ == THTYPE_PURCHASE && IsSoldOut(*item_)) ExplainDelay();
  // Only this thread can see the error of its request.
  if (!hasSucceeded && threadType_ == THTYPE_GIFT && Http::GetErrorCode() == SHOP_CODE_REFUSED)
    refusal_ = Http::PopErrorText();
  // Must stay last: once the state is no longer THSTATE_RUN, CollectWorker reads refusal_ and
  // gift_, so the worker may not write them any more.
  threadState_ = hasSucceeded ? THSTATE_SUCCESS : THSTATE_FAILURE;
}

void BillingForm::Work() {
  switch (threadType_) {
    case THTYPE_GETLIST:
      MyBilling::GetInstance()->UpdateBillingItems(true);
      if (SellsCoins()) TryDelivery();
      break;
    case THTYPE_PURCHASE:
      ShopKeeper::ExplainPayment(*this);
      // Throws when saving fails, so the purchase flow on the next line isn't started.
      RequireSave();
      MyBilling::GetInstance()->LaunchPurchaseFlow(item_);
      break;
    case THTYPE_GIFT:
      gift_ = NuvraService::GetInstance()->ConnectGift(password_);
      break;
  }
}

void BillingForm::RequireSave() {
  try {
    NuvraService::GetInstance()->SaveAll();
  } catch (const ThreadAbortException&) {
    throw;
  } catch (const Exception&) {
    refusal_ = AppData::SaveFailureText();
    throw;
  }
}

void BillingForm::ExplainDelay() {
  service::Attempt("store: delayed coins", [this] { RequireSave(); });
  if (refusal_) *refusal_ += "\n" + NuvraText::LT("店に入り直すと、コインが届きます。");
}

bool BillingForm::CollectWorker() {
  if (threadState_ == THSTATE_RUN) {
    ++threadFrame_;
    return false;
  }
  const std::int64_t elapsed = JSystem::CurrentTimeMillis() - threadBeginTime_;
  // A list that took 120 ms waits another 230. A negative time, after the clock was set back,
  // isn't waited for.
  if (threadType_ == THTYPE_GETLIST && elapsed >= 0 && elapsed < SHORTEST_REFRESH_MILLIS) {
    JThread::Sleep(SHORTEST_REFRESH_MILLIS - static_cast<int>(elapsed));
  }
  const bool hasFailed = threadState_.exchange(THSTATE_NONE) == THSTATE_FAILURE;
  UpdateSoftLabels();

  // A purchase closes the form whether it succeeded or failed; only a refusal_ is explained.
  if (threadType_ == THTYPE_PURCHASE) {
    if (refusal_) Push(SubForm::MakeDialog(*refusal_));
    Pop();
  } else if (hasFailed) {
    HandleFailure();
  } else if (threadType_ == THTYPE_GIFT) {
    DeliverGifts();
  } else {
    if (SellsCoins()) RebuildSales();
    return true;
  }
  return false;
}

void BillingForm::HandleFailure() {
  const bool isList = threadType_ == THTYPE_GETLIST;
  const bool isExplained = isList && type_ == TYPE_COIN_SHOP && ShopKeeper::ExplainMissingList(*this);
  if (refusal_) {
    Push(SubForm::MakeDialog(*refusal_));
  } else if (!isExplained) {
    Push(New<BillingForm>(TYPE_HTTP_CONNECT_ERR));
  }
  // Without its list the form closes, while a refused shop code leaves it open for another try.
  if (isList) Pop();
}

/// The code is used up, so no line may cost another one: not a bad one, and not an equal one.
void BillingForm::DeliverGifts() {
  for (const std::string& line : gift_ | std::views::reverse) {
    service::Attempt("store: gift", [&] {
      const Ref<ApplyTask> task = New<ApplyTask>(line);
      if (task->Enable()) MyBilling::GetInstance()->AddApplyTask(task, true);
    });
  }
  // Saved before the delivery is tried, so that new gifts don't depend on its success.
  ServiceSaves::TrySaveAll();
  TryDelivery();
}
