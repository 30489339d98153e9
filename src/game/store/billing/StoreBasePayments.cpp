/*
 * Takes payment products from a held receipt to delivery. ProcessIncompletePayments goes through
 * the receipts that aren't booked yet and finds the item of each. ProcessIncompletePayment then
 * has the service book the order, marks the receipt through CompletePayment and calls OnPaid. The
 * state that connects these steps is paymentComplete_ on the receipt: while it is false, the order
 * is found again by the next run.
 */
#include <algorithm>

#include "framework/app/dialogs/Dialog.h"
#include "framework/runtime/Log.h"
#include "framework/service/Http.h"
#include "framework/service/NuvraBase.h"
#include "game/store/billing/BillingItem.h"
#include "game/store/billing/StoreBase.h"
#include "game/store/billing/receipts/Receipt.h"
#include "game/store/service/ServiceSaves.h"

// Underscores around both sides make a word match whole parts of an id only. With the word "gem",
// "shop_gem_10" becomes "_shop_gem_10_" and matches, while "shop_gems_10" doesn't.
bool StoreBase::IsPaymentProduct(const std::string& productId) {
  const std::string words = "_" + productId + "_";
  return std::ranges::any_of(PAYMENT_PRODUCTS,
                             [&](const std::string& key) { return words.find("_" + key + "_") != words.npos; });
}

bool StoreBase::CheckPaymentProduct_NonConsumable(int productType, const std::string& productId,
                                                  const std::string& paymentProduct) const {
  return productType != TYPE_CONSUMABLE && productId.find(paymentProduct) != productId.npos;
}

void StoreBase::CheckPaymentMaintenance() const {
  // The value -1 stands for no answer; any other amount, zero included, passes.
  if (NuvraBase::GetInstance().GetPaymentMoney() != -1) return;
  // After a request that went through there is no error text to show, so the general message is
  // used.
  const std::string reason = Http::GetErrorCode() == Http::HTTP_OK ? "" : Http::GetErrorText();
  ShowError(reason.empty() ? "通信に失敗しました" : reason);
  throw IOException("the service's bookkeeping doesn't answer");
}

void StoreBase::ShowError(const std::string& text) {
  Dialog dialog(Dialog::DIALOG_ERROR, "ｴﾗｰ");
  dialog.SetText(text);
  dialog.Show();
}

// Reports none while a restore is running, which keeps ProcessIncompletePayments from starting in
// the middle of one.
bool StoreBase::HasIncompletePayments() const { return !isRestoreProcessed_ && !GetIncompletePayments().empty(); }

Array<Ref<Receipt>> StoreBase::GetIncompletePayments() const {
  const std::lock_guard lock(data_);
  Array<Ref<Receipt>> receipts = GetReceipts();
  std::erase_if(receipts, [](const Ref<Receipt>& held) { return held->paymentComplete_ || !held->IsTicketProduct(); });
  return receipts;
}

bool StoreBase::IsCompletePayment(const Purchase& purchase) const {
  const std::lock_guard lock(data_);
  const Ref<Receipt> receipt = FindReceiptOfOrder(purchase.GetOrderId());
  return receipt && receipt->IsTicketProduct() && receipt->paymentComplete_;
}

void StoreBase::BookPayment(const BillingItem& item, const Purchase& purchase) {
  const bool isBooked =
      NuvraBase::GetInstance().AddPaymentMoney(item.GetProductId(), purchase.GetOrderId(), purchase.GetToken(),
                                               item.GetProvisionValue(), PaymentDataRecord::ACT_NORMAL_BUY, false);
  // Thrown before the receipt is marked, so the order stays incomplete and can be booked later.
  if (!isBooked) throw IOException("the service hasn't confirmed order " + purchase.GetOrderId());
  CompletePayment(purchase);
}

void StoreBase::CompletePayment(const Purchase& purchase) {
  if (purchase.GetPurchaseTime() == 0) throw Exception("order " + purchase.GetOrderId() + " has no time");
  // Goes through incomplete receipts only, so a second call for the same order changes nothing and
  // sends no second tracking.
  for (const Ref<Receipt>& receipt : GetIncompletePayments()) {
    if (receipt->GetOrderId() != purchase.GetOrderId()) continue;
    // Comes before the lock, because tracking is handed to the UI thread and data_ must not be
    // held across that.
    SendPurchaseTracking(*receipt, "medal");
    const std::lock_guard lock(data_);
    receipt->paymentComplete_ = true;
  }
}

void StoreBase::ProcessIncompletePayments() {
  if (!HasIncompletePayments()) return;
  std::exception_ptr firstFailure;
  // The list is a copy, so receipts that get booked on the way don't disturb the loop.
  for (const Ref<Receipt>& receipt : GetIncompletePayments()) {
    const auto item = std::ranges::find_if(GetItems(), [&](const Ref<BillingItem>& slot) {
      return slot && slot->GetProductId() == receipt->GetProductID();
    });
    // Without an item there is nothing to deliver; the receipt stays incomplete.
    if (item == GetItems().end()) continue;
    try {
      ProcessIncompletePayment(*item, receipt->GetPurchase());
    } catch (const ThreadAbortException&) {
      throw;
    } catch (const IllegalPurchaseException& refusal) {
      Log::Info("store: order " + receipt->GetOrderId(), refusal);
    } catch (const Exception& failure) {
      // If order 1 fails, order 2 is refused and order 3 fails, then 2 and 3 are logged and the
      // failure of 1 is thrown at the end.
      if (firstFailure) Log::Info("store: order " + receipt->GetOrderId(), failure);
      if (!firstFailure) firstFailure = std::current_exception();
    }
  }
  if (firstFailure) std::rethrow_exception(firstFailure);
}

void StoreBase::ProcessIncompletePayment(const Ref<BillingItem>& item, const Purchase& purchase) {
  if (!IsPaymentProduct(item->GetProvisionType())) return;
  // The order matters: BookPayment throws unless the service confirms, and OnPaid is then never
  // reached, so nothing is delivered unbooked.
  ServiceSaves::RunAndSave([&] {
    ClearProvision(*item);
    BookPayment(*item, purchase);
    OnPaid(item, purchase);
  });
}

void StoreBase::ClearProvision(BillingItem& item) const {
  // Locks for the flag alone, since the booking that follows is a request.
  const std::lock_guard lock(data_);
  item.SetProvision(false);
}
