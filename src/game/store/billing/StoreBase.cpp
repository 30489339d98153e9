/*
 * Runs purchases through the platform's purchasing package and turns its reports into receipts.
 * Init registers the products, and OnInitialized then opens the product lookups.
 * LaunchPurchaseFlow, on a worker, posts the purchase to the UI thread and polls until
 * ProcessPurchase or OnPurchaseFailed ends it through EndPurchase, which hands back the result.
 * Reports that no worker waits for take the same path, so their receipts are kept and saved too.
 * The receipts and the awaited purchase are shared under data_, which is recursive because the
 * locked methods call each other.
 */
#include "game/store/billing/StoreBase.h"

#include <algorithm>
#include <random>

#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/NuvraBase.h"
#include "framework/service/client/Attempt.h"
#include "game/store/billing/BillingItem.h"
#include "game/store/billing/SandboxStore.h"
#include "game/store/billing/receipts/Inventory.h"
#include "game/store/billing/receipts/Receipt.h"
#include "game/store/bonus/MyOfferWall.h"
#include "game/store/service/ServiceSaves.h"

namespace {

/// An unguessable text that the store copies into the receipt. Only stores of the Android kind take one.
std::string MakePurchasePayload() {
  constexpr std::string_view alphabet = "0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ_";
  // With the leading letter the payload is 41 characters long.
  constexpr int randomCharacters = 40;
  if (Config::APPLI_TYPE != Config::APPLITYPE_ANDROID) return "";
  std::random_device source("/dev/urandom");
  std::string payload = "C";
  for (int count = 0; count < randomCharacters; ++count) payload += alphabet[source() % 256 % alphabet.size()];
  return payload;
}

}  // namespace

// Start

void StoreBase::Init(const ProductTable& table, const std::string& paymentProduct) {
  {
    // The list is static, so the latest Init decides for all stores. The lock covers only this
    // assignment and is released before the purchasing package is started.
    const std::lock_guard lock(data_);
    PAYMENT_PRODUCTS = StringUtil::Split(paymentProduct, ",");
  }
  if (!purchasingStarted_) InitializePurchasing(table, paymentProduct);
}

void StoreBase::InitializePurchasing(const ProductTable& table, const std::string& paymentProduct) {
  if (!purchasing_) purchasing_ = New<SandboxStore>();
  // Rows that aren't for sale are never registered, so FindProduct doesn't know them and
  // GetProductType throws for them.
  for (const Array<std::string>& columns : table) {
    const ProductRow row(columns);
    if (row.flags & BillingItem::FLAG_NOTSALE) continue;
    const int kind = row.flags & BillingItem::FLAG_CONSUME ? TYPE_CONSUMABLE : TYPE_NON_CONSUMABLE;
    if (CheckPaymentProduct_NonConsumable(kind, row.productId, paymentProduct)) {
      throw Exception("非消費型の資金決済アイテムが存在します。" + row.productId);
    }
    purchasing_->AddProduct(row.productId, kind);
  }
  // Set only after the loop: an exception for a bad row leaves it false, and a later Init tries
  // again. Once it is true, Init only replaces the words of the payment products.
  purchasingStarted_ = true;
  purchasing_->Initialize(this);
}

void StoreBase::OnInitialized() {
  initialized_ = true;
  Log::Info("store: initialised");
}

// Leaves initialized_ false, so FindProduct goes on returning null and no purchase can start.
void StoreBase::OnInitializeFailed(int reason, const std::string& message) {
  Log::Info("store: not initialised, reason " + std::to_string(reason) + ": " + message);
}

void StoreBase::WaitForInitialized() const {
  while (!IsInitialized()) JThread::Sleep(POLL_MILLIS);
}

// Null for an unknown id, and for every id before the store has answered. QueryInventory and
// LaunchPurchaseFlow therefore need no check of their own for the start.
const StoreProduct* StoreBase::FindProduct(const std::string& productId) const {
  if (!IsInitialized()) return nullptr;
  const std::vector<StoreProduct>& products = purchasing_->Products();
  const auto product = std::ranges::find(products, productId, &StoreProduct::id);
  return product == products.end() ? nullptr : &*product;
}

int StoreBase::GetProductType(const std::string& productId) const {
  if (const StoreProduct* const product = FindProduct(productId)) return product->kind;
  throw Exception("[ 存在しないproductID : " + productId + " ]");
}

// Purchases

std::optional<Purchase> StoreBase::LaunchPurchaseFlow(const std::string& productId) {
  const StoreProduct* const product = FindProduct(productId);
  if (!product || !product->available) {
    Log::Info("store: " + productId + " can't be bought");
    return std::nullopt;
  }
  // The wish for a restore is stored before any money can move. If the app ends in the middle of
  // the purchase, the preference still says that something may be missing. When it can't be
  // stored, no purchase is started.
  if (!service::Attempt("store: start of a purchase", [] { SetRestoreRequest(RESTORE_WANTED); })) return std::nullopt;

  // An exception out of Buy brings no report from the package, so it is turned into a failed
  // purchase here. Otherwise the worker below would wait forever.
  const auto buy = [this, productId] {
    if (service::Attempt("store: purchase", [&] { purchasing_->Buy(productId, MakePurchasePayload()); })) return;
    OnPurchaseFailed(productId, REASON_OTHER);
  };
  {
    // Both are set before the purchase is posted, because the report may come at once and
    // IsAwaited has to recognise it. Despite its name, isPurchaseProcessed_ is true while the
    // purchase is still running.
    const std::lock_guard lock(data_);
    awaitedProductId_ = productId;
    isPurchaseProcessed_ = true;
  }
  Host::Get().RunOnUiThread(buy, false);
  while (isPurchaseProcessed_) JThread::Sleep(POLL_MILLIS);
  const std::lock_guard lock(data_);
  // Takes the result out and leaves none behind, so that a later purchase can't pick up this one.
  return std::exchange(processPurchaseResult_, std::nullopt);
}

// Keeps the receipt, saves it and only then tells the store that the transaction is complete. If
// keeping throws, the service isn't initialised or the save fails, the answer is PURCHASE_PENDING
// and the restore request stays as it is. A worker that waits for this product is released in
// either case.
int StoreBase::ProcessPurchase(const StoreProduct& product) {
  std::optional<Purchase> result;
  const bool isKept = service::Attempt("store: report of a purchase", [&] {
    const Ref<Receipt> receipt = Keep(New<Receipt>(product));
    // An order that was used up before is reported as complete again, but yields no purchase, so
    // it can't be delivered twice.
    if (receipt->IsConsume()) return;
    result = receipt->GetPurchase();
    // Payment products are left out here, since CompletePayment tracks them once the service has
    // booked them.
    if (IsAwaited(product.id) && !IsPaymentProduct(product.id)) SendPurchaseTracking(*receipt, "item");
  });
  // The store forgets a completed transaction, so the receipt has to be on disk first.
  const bool isSaved = isKept && NuvraBase::GetInstance().IsInit() && ServiceSaves::TrySave();
  EndPurchase(product.id, std::move(result), isSaved);
  return isSaved ? PURCHASE_COMPLETE : PURCHASE_PENDING;
}

void StoreBase::OnPurchaseFailed(const std::string& id, int reason) {
  Log::Info("store: purchase of " + id + " failed, reason " + std::to_string(reason));
  // Counts as settled, since a failed purchase leaves nothing to restore.
  EndPurchase(id, std::nullopt, true);
}

// An order that is already held keeps its old receipt, with its marks for consumed and booked.
// Otherwise the new receipt is appended only if no held one equals it, so receipts_ stays in order
// of arrival.
Ref<Receipt> StoreBase::Keep(const Ref<Receipt>& receipt) {
  const std::string orderId = receipt->GetPurchase().GetOrderId();  // throws for a receipt that is of no use
  const std::lock_guard lock(data_);
  // Stores change the text of a receipt when they report it again.
  if (const Ref<Receipt> held = FindReceiptOfOrder(orderId)) return held;

  Ref<Receipt> same;
  for (const Ref<Receipt>& held : GetReceipts()) {
    // A non-consumable is owned once, so a new report updates the held receipt of that product.
    // The copy comes before Equals, which thus compares the updated receipt.
    if (!receipt->IsConsumable() && held->GetProductID() == receipt->GetProductID()) held->Copy(*receipt);
    if (held->Equals(*receipt)) same = held;
  }
  return same ? same : receipts_.emplace_back(receipt);
}

bool StoreBase::IsAwaited(const std::string& productId) const {
  const std::lock_guard lock(data_);
  return isPurchaseProcessed_ && productId == awaitedProductId_;
}

// Called for every report, awaited or not. Only the awaited one stores a result and wakes the
// worker.
void StoreBase::EndPurchase(const std::string& productId, std::optional<Purchase> result, bool settled) {
  const bool isAwaited = IsAwaited(productId);
  // While a worker waits for A, a report for B must not clear the request, because A can still be
  // lost. With no purchase running, any settled report clears it. This happens outside the lock,
  // as the preference is written on the UI thread.
  if (settled && (isAwaited || !isPurchaseProcessed_)) {
    service::Attempt(RESTORE_KEY, [] { SetRestoreRequest(RESTORE_NONE); });
  }
  if (!isAwaited) return;
  const std::lock_guard lock(data_);
  processPurchaseResult_ = std::move(result);
  // Cleared last: the worker then finds the result in place, and the RESTORE_WANTED of its next
  // purchase can't be overwritten by the RESTORE_NONE above.
  isPurchaseProcessed_ = false;
}

void StoreBase::SendPurchaseTracking(const Receipt& receipt, const std::string& occasion) const {
  Log::Info("store: purchase tracking, " + occasion);
  // Takes its own copy of the text, so the task doesn't depend on the receipt. Errors end inside
  // Attempt, and failed tracking never fails a purchase.
  const auto track = [this, text = receipt.GetReceipt()] {
    service::Attempt("store: purchase tracking", [&] {
      const std::optional<Json::Tracking> fields = Json::GetSendPurchaseTracking(text, purchasing_->Products());
      if (!fields) return;
      const auto& [details, purchase, signature] = *fields;
      MyOfferWall::GetInstance()->GetKit().TrackPurchase(details, purchase, signature);
    });
  };
  Host::Get().RunOnUiThread(track, true);
}

// What is owned

Inventory StoreBase::QueryInventory(const Array<std::string>& productIds) const {
  Inventory inventory;
  for (const std::string& id : productIds) {
    const StoreProduct* const product = FindProduct(id);
    if (!product) continue;
    // A product that the store no longer offers has no details, but can still show up as owned
    // below.
    if (product->available) inventory.AddSkuDetails(SkuDetails(Json::GetDetailJson(*product)));
    const std::optional<std::string> json = FindOwnedJson(*product);
    if (json) inventory.AddPurchase(Purchase::FromJson(*json));
  }
  return inventory;
}

// A consumable is owned as long as one of its receipts is ready to be consumed. For other products
// the store's own receipt goes first, and the held ones are the fallback.
std::optional<std::string> StoreBase::FindOwnedJson(const StoreProduct& product) const {
  const std::lock_guard lock(data_);
  if (product.kind == TYPE_CONSUMABLE) {
    const Ref<Receipt> receipt = FindUnconsumedReceipt(product.id);
    return receipt ? std::optional(receipt->GetJson()) : std::nullopt;
  }
  if (product.receipt) return Json::AdjustJson(product);
  for (const Ref<Receipt>& receipt : GetReceipts()) {
    if (!receipt->IsConsumable() && receipt->GetProductID() == product.id) return receipt->GetJson();
  }
  return std::nullopt;
}

bool StoreBase::ConsumeItem(const Purchase& purchase) {
  // One lock spans the search and the mark, so of two callers with the same purchase only one gets
  // true.
  const std::lock_guard lock(data_);
  const Ref<Receipt> receipt = SearchReceipt(purchase.GetOriginalJson());
  if (!receipt || receipt->IsConsume()) return false;
  receipt->Consume();
  return true;
}

Array<Ref<Receipt>> StoreBase::GetReceipts() const {
  const std::lock_guard lock(data_);
  // Only the copy is filtered. Unreadable receipts stay in receipts_ and are written again by
  // SaveReceipts.
  Array<Ref<Receipt>> readable = receipts_;
  std::erase_if(readable, [](const Ref<Receipt>& receipt) { return !receipt->IsReadable(); });
  return readable;
}

Ref<Receipt> StoreBase::FindReceipt(const std::function<bool(const Receipt&)>& fits) const {
  const std::lock_guard lock(data_);
  for (const Ref<Receipt>& receipt : receipts_) {
    if (receipt->IsReadable() && fits(*receipt)) return receipt;
  }
  return nullptr;
}

Ref<Receipt> StoreBase::SearchReceipt(const std::string& json) const {
  return FindReceipt([&](const Receipt& receipt) { return receipt.GetJson() == json; });
}

Ref<Receipt> StoreBase::FindReceiptOfOrder(const std::string& orderId) const {
  return FindReceipt([&](const Receipt& receipt) { return !orderId.empty() && receipt.GetOrderId() == orderId; });
}

Ref<Receipt> StoreBase::FindUnconsumedReceipt(const std::string& productId) const {
  // A ticket product has to be booked first: while paymentComplete_ is false its receipt is passed
  // over, and it counts from CompletePayment on. Other products are ready at once.
  return FindReceipt([&](const Receipt& receipt) {
    return !receipt.IsConsume() && receipt.GetProductID() == productId &&
           (receipt.paymentComplete_ || !receipt.IsTicketProduct());
  });
}
