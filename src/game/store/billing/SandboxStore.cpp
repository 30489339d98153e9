/*
 * Imitates a store with play money: Buy asks in a dialog, Sell books the payment, and Report hands
 * the receipt to the listener. Each change is made on a copy of the books, which replaces books_
 * once the file is written. A transaction is saved before it is reported and stays until the
 * listener answers PURCHASE_COMPLETE, so one left open is reported again by the next Initialize.
 * Initialize has to come before Buy, since it sets the listener and loads the books, and the
 * products must be added by the time its reports run.
 */
#include "game/store/billing/SandboxStore.h"

#include <algorithm>
#include <random>

#include "framework/app/IApplication.h"
#include "framework/app/dialogs/Dialog.h"
#include "framework/io/storage/Storage.h"
#include "framework/language/Language.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/text/StringEx.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/runtime/time/JCalendar.h"
#include "framework/runtime/time/JTimeZone.h"
#include "framework/service/client/Attempt.h"
#include "game/data/NumberTexts.h"
#include "game/data/SaveFile.h"
#include "game/store/billing/BillingItem.h"
#include "game/store/billing/StoreBase.h"
#include "game/store/billing/receipts/Json.h"
#include "game/store/service/PostLater.h"

namespace {

constexpr std::int64_t YEN_MICROS = 1'000'000;
constexpr int DAYS_PAID_AT_FIRST = 3;  // the pocket money to begin with
/// In one payment. A clock that was wrong at the last one may have made decades of a night.
constexpr std::int64_t MOST_DAYS_PAID = 365;

struct PackPrice {
  int coins, yen;
};
constexpr PackPrice PACK_PRICES[] = {{3, 100}, {10, 300}, {30, 850}, {60, 1'600}, {150, 3'700}, {300, 6'800}};

// A pack of 300 yen is held as 300,000,000 micros and comes back as 300.
std::int64_t PriceOf(const StoreProduct& product) { return product.micros / YEN_MICROS; }

int CoinsOf(const std::string& productId) { return Provision::OfWords(StringUtil::Split(productId, "_")).value; }

/// With a sign that nobody takes for real money.
std::string PlayMoney(std::int64_t yen) { return "♪" + NumberTexts::CommaSeparate(yen); }

/// By the clocks of the device's zone.
int Today() {
  constexpr std::int64_t dayMillis = 86'400'000;
  // The offset is added before the division, so the day changes at local midnight. At 01:00 in a
  // zone nine hours ahead, UTC alone would still give the day before.
  return static_cast<int>((JSystem::CurrentTimeMillis() + JTimeZone::GetDefault().UtcOffset()) / dayMillis);
}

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
  // At 09:03:07 this gives 32587.
  return (now.Get(JCalendar::HOUR_OF_DAY) * 60 + now.Get(JCalendar::MINUTE)) * 60 + now.Get(JCalendar::SECOND);
}

}  // namespace

void SandboxStore::AddProduct(const std::string& id, int kind) {
  // The price hangs on the coins in the id: "coin_10_case0" holds 10, which costs 300 yen.
  const auto pack = std::ranges::find(PACK_PRICES, CoinsOf(id), &PackPrice::coins);
  // Anything else is still listed, but at price 0 and as unavailable, so Find doesn't return it
  // and Buy refuses it.
  const bool isSold = kind == StoreBase::TYPE_CONSUMABLE && pack != std::end(PACK_PRICES);
  const int yen = isSold ? pack->yen : 0;
  products_.push_back({.id = id,
                       .kind = kind,
                       .available = isSold,
                       .price = PlayMoney(yen),
                       .currency = "JPY",
                       .micros = yen * YEN_MICROS});
}

void SandboxStore::Initialize(IStoreListener* listener) {
  listener_ = listener;
  books_ = Load();
  // Needs the loaded paidDay. If the payment can't be saved, the store starts all the same with
  // the old sum.
  service::Attempt(FILE_NAME, [this] { PayPocketMoney(); });
  PostLater([this] {
    listener_->OnInitialized();
    // Walks a copy, because Report replaces books_ when a transaction is finished.
    for (const Transaction& transaction : std::vector(books_.unfinished)) Report(transaction);
  });
}

const StoreProduct* SandboxStore::Find(const std::string& id) const {
  const auto product = std::ranges::find(products_, id, &StoreProduct::id);
  // The pointer leads into products_, so a later AddProduct can make it dangle.
  return product != products_.end() && product->available ? &*product : nullptr;
}

void SandboxStore::Buy(const std::string& id, const std::string& payload) {
  const StoreProduct* const product = Find(id);
  if (!product) return Refuse(id, IStoreListener::REASON_UNAVAILABLE);
  // Paid before the sum is checked, so that a program left open overnight has the new day's money.
  service::Attempt(FILE_NAME, [this] { PayPocketMoney(); });
  const std::string money = PlayMoney(books_.money);
  const bool canPay = books_.money >= PriceOf(*product);
  Dialog question(canPay ? Dialog::DIALOG_YESNO : Dialog::DIALOG_INFO, Language::LT("ｺｲﾝ <0>枚", CoinsOf(id)));
  question.SetText(canPay
                       ? Language::LT("おこづかいから<0>払いますか?\n今は<1>あります。", product->price + "\t" + money)
                       : Language::LT("おこづかいが足りません。\n今は<0>です。\n毎日<1>もらえます。",
                                      money + "\t" + PlayMoney(DAILY_MONEY)));
  // The id and the payload are copied, since the answer may come after Buy has returned.
  question.Show([this, id, payload](int answer) {
    if (answer != Dialog::BUTTON_YES) return Refuse(id, IStoreListener::REASON_CANCELLED);
    // When the books can't be written, nothing has been taken and the purchase is refused.
    if (!service::Attempt(FILE_NAME, [&] { Sell(id, payload); })) Refuse(id, IStoreListener::REASON_OTHER);
  });
}

void SandboxStore::Restore(std::function<void(bool)> done) {
  // There is nothing to fetch here: Initialize reports the unfinished transactions.
  PostLater([done = std::move(done)] { done(true); });
}

void SandboxStore::Sell(const std::string& id, const std::string& payload) {
  // An exception while saving drops this copy, so the money, the order number and the list stay as
  // they were.
  Books books = books_;
  const Transaction transaction{id, MakeSandboxReceipt(++books.lastOrder, id, payload)};
  // Buy has found the product already, and products are neither removed nor made unavailable, so
  // Find can't answer null.
  books.money -= PriceOf(*Find(id));
  books.unfinished.push_back(transaction);
  Save(std::move(books));
  PostLater([this, transaction] { Report(transaction); }, REPORT_DELAY_MILLIS);
}

void SandboxStore::Refuse(const std::string& id, int reason) {
  // Posted, so that Buy can return before the listener hears of the refusal.
  PostLater([this, id, reason] { listener_->OnPurchaseFailed(id, reason); });
}

void SandboxStore::Report(const Transaction& transaction) {
  const StoreProduct* const known = Find(transaction.productId);
  // A pack that is no longer sold isn't reported, but its transaction stays in the books.
  if (!known) return;
  StoreProduct product = *known;
  product.receipt = transaction.receipt;
  service::Attempt(FILE_NAME, [&] {
    // After any other answer, or an exception, the transaction stays and is reported again at the
    // next start.
    if (listener_->ProcessPurchase(product) != IStoreListener::PURCHASE_COMPLETE) return;
    // Copied after the listener has answered, so that a change to books_ during its call isn't
    // undone.
    Books books = books_;
    std::erase(books.unfinished, transaction);
    Save(std::move(books));
  });
}

void SandboxStore::PayPocketMoney() {
  const std::int64_t days = std::int64_t{Today()} - books_.paidDay;
  if (days == 0 || days == -1) return;  // the date repeats when the clock goes back over midnight
  Books books = books_;
  // Three days pay 300 yen, and a gap of years pays 36,500. A paidDay further ahead than tomorrow
  // pays nothing, but is still set back to today below.
  if (days > 0) books.money += std::min(days, MOST_DAYS_PAID) * DAILY_MONEY;
  books.paidDay = Today();
  Save(std::move(books));
}

SandboxStore::Books SandboxStore::Load() {
  // The paid day lies three days back, so the first payment is 300 yen.
  Books books{.lastOrder = SecondOfToday(), .paidDay = Today() - DAYS_PAID_AT_FIRST};
  const Bytes content = SaveFile::ReadOrRefuse(
      [] { return Storage::Read(Storage::MEDIA_DATAFOLDER, false, FILE_NAME).value_or(Bytes()); });
  // A missing file reads as empty and gives new books. When Parse throws, books has not been
  // assigned and still holds the new ones.
  if (content.empty() || service::Attempt(FILE_NAME, [&] { books = Parse(content, books); })) return books;
  // Keeps the damaged content under another name before the next Save writes over the file. If
  // that fails too, the store still opens.
  service::Attempt(DAMAGED_NAME, [&] { Storage::Write(Storage::MEDIA_DATAFOLDER, false, DAMAGED_NAME, content); });
  return books;
}

SandboxStore::Books SandboxStore::Parse(const Bytes& content, Books books) {
  // The content must not be empty here; Load has seen to that.
  if (content.back() != '\n') throw EOFException("the last line is cut");  // a cut day would pay for decades
  const Array<std::string> lines = StringUtil::LoadStringArray(content, true);
  for (const std::string& line : lines) {
    const Array<std::string> fields = StringUtil::Split(line, "\t");
    // The first line has one field in older files and three in newer ones, so it isn't taken for a
    // transaction.
    if (fields.Length() == 2) books.unfinished.push_back({fields[0], fields[1]});
  }
  const Array<int> numbers = StringUtil::SplitIntegers(lines[0], "\t");
  books.lastOrder = numbers[0];
  if (numbers.Length() < 3) return books;  // older files only have the order
  books.money = numbers[1];
  books.paidDay = numbers[2];
  return books;
}

void SandboxStore::Save(Books books) {
  // The line break at the end of each line is needed: Parse takes a file without a last one as
  // cut.
  std::string text = StringUtil::Join("\t", books.lastOrder, books.money, books.paidDay) + "\n";
  for (const auto& [productId, receipt] : books.unfinished) text += productId + "\t" + receipt + "\n";
  Storage::Write(Storage::MEDIA_DATAFOLDER, false, FILE_NAME, StringEx::GetBytes(text));
  books_ = std::move(books);
}
