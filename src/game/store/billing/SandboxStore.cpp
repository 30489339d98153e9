#include "game/store/billing/SandboxStore.h"

#include <algorithm>
#include <random>

#include "framework/app/IApplication.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/io/storage/Storage.h"
#include "framework/language/Language.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/time/JCalendar.h"
#include "framework/service/client/Attempt.h"
#include "game/store/billing/BillingItem.h"
#include "game/store/billing/StoreBase.h"
#include "game/store/billing/receipts/Json.h"
#include "game/store/service/PostLater.h"

namespace {

/// It begins with letters, so that it never reads as a number.
std::string MakeSandboxToken() {
  constexpr int digits = 32;
  std::random_device source;
  std::string token = "sbx-";
  for (int digit = 0; digit < digits; ++digit) token += "0123456789abcdef"[source() % 16];
  return token;
}

std::string MakeSandboxReceipt(int order, const std::string& productId, const std::string& payload) {
  const std::string orderId = JCalendar().GetString("SBX.[YYYY][MM][DD]-") + StringUtil::Format(order, 6, '0');
  return Json::MakeJson({
      Json::Record("orderId", orderId),
      Json::Record("packageName", IApplication::GetPackageName()),
      Json::Record("productId", productId),
      Json::Record("purchaseTime", std::to_string(JSystem::CurrentTimeMillis())),
      Json::Record("purchaseState", "0"),
      Json::Record("developerPayload", payload),
      Json::Record("purchaseToken", MakeSandboxToken()),
      Json::Record("signature", "sandbox"),
  });
}

/// Where the order numbers of a new file begin: those of a file that was lost earlier in the day don't come again.
int SecondOfToday() {
  const JCalendar now;
  return (now.Get(JCalendar::HOUR_OF_DAY) * 60 + now.Get(JCalendar::MINUTE)) * 60 + now.Get(JCalendar::SECOND);
}

}  // namespace

void SandboxStore::AddProduct(const std::string& id, int kind) {
  const int coins = Provision::OfWords(StringUtil::Split(id, "_")).value;
  products_.push_back({.id = id,
                       .kind = kind,
                       .available = kind == StoreBase::TYPE_CONSUMABLE,
                       .price = "¥0",
                       .currency = "JPY",
                       .title = Language::LT("ｺｲﾝ <0>枚", coins)});
}

void SandboxStore::Initialize(IStoreListener* listener) {
  listener_ = listener;
  service::Attempt(FILE_NAME, [this] { Load(); });
  PostLater([this] {
    listener_->OnInitialized();
    for (const Transaction& transaction : std::vector(unfinished_)) Report(transaction);
  });
}

const StoreProduct* SandboxStore::Find(const std::string& id) const {
  const auto product = std::ranges::find(products_, id, &StoreProduct::id);
  return product != products_.end() && product->available ? &*product : nullptr;
}

void SandboxStore::Buy(const std::string& id, const std::string& payload) {
  const StoreProduct* const product = Find(id);
  if (!product) return Refuse(id, IStoreListener::REASON_UNAVAILABLE);
  Dialog question(Dialog::DIALOG_YESNO, product->title);
  question.SetText("お金はかかりません。受け取りますか?");
  question.Show([this, id, payload](int answer) {
    if (answer != Dialog::BUTTON_YES) return Refuse(id, IStoreListener::REASON_CANCELLED);
    if (!service::Attempt(FILE_NAME, [&] { Sell(id, payload); })) Refuse(id, IStoreListener::REASON_OTHER);
  });
}

void SandboxStore::Restore(std::function<void(bool)> done) {
  PostLater([done = std::move(done)] { done(true); });
}

void SandboxStore::Sell(const std::string& id, const std::string& payload) {
  const int order = lastOrder_.value_or(SecondOfToday()) + 1;
  const Transaction transaction{id, MakeSandboxReceipt(order, id, payload)};
  std::vector<Transaction> unfinished = unfinished_;
  unfinished.push_back(transaction);
  Save(order, unfinished);
  PostLater([this, transaction] { Report(transaction); }, REPORT_DELAY_MILLIS);
}

void SandboxStore::Refuse(const std::string& id, int reason) {
  PostLater([this, id, reason] { listener_->OnPurchaseFailed(id, reason); });
}

void SandboxStore::Report(const Transaction& transaction) {
  const StoreProduct* const known = Find(transaction.productId);
  if (!known) return;
  StoreProduct product = *known;
  product.receipt = transaction.receipt;
  service::Attempt(FILE_NAME, [&] {
    if (listener_->ProcessPurchase(product) != IStoreListener::PURCHASE_COMPLETE) return;
    std::vector<Transaction> unfinished = unfinished_;
    std::erase(unfinished, transaction);
    Save(lastOrder_.value_or(SecondOfToday()), unfinished);
  });
}

void SandboxStore::Load() {
  const Bytes content = Storage::Read(Storage::MEDIA_DATAFOLDER, false, FILE_NAME).value_or(Bytes());
  const Array<std::string> lines = StringUtil::LoadStringArray(content, true);
  for (const std::string& line : lines) {
    const Array<std::string> fields = StringUtil::Split(line, "\t");
    if (fields.Length() == 2) unfinished_.push_back({fields[0], fields[1]});
  }
  if (!lines.empty()) lastOrder_ = JInteger::ParseInt(lines[0]);
}

/// The fields change only when the file has.
void SandboxStore::Save(int lastOrder, const std::vector<Transaction>& unfinished) {
  std::string text = std::to_string(lastOrder) + "\n";
  for (const auto& [productId, receipt] : unfinished) text += productId + "\t" + receipt + "\n";
  Storage::Write(Storage::MEDIA_DATAFOLDER, false, FILE_NAME, StringEx::GetBytes(text));
  lastOrder_ = lastOrder;
  unfinished_ = unfinished;
}
