/*
 * Builds the table of coin packs and delivers what was bought or given. A task goes to the UI
 * thread first, where it may open a talk or a report; the later call of Provisioning does the
 * crediting. Gifts of coins are checked for room at both steps, because time passes between them,
 * and they go to the company as tickets.
 */
#include "game/store/billing/MyBilling.h"

#include "framework/runtime/Host.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/store/billing/ApplyTask.h"
#include "game/store/billing/CurrentCompany.h"
#include "game/store/billing/MyItem.h"
#include "game/store/shop/BillingForm.h"
#include "game/store/support/SpForm.h"
#include "game/subforms/SubForm.h"

namespace {

struct CoinPack {
  int index;
  const char* productId;
};
// A row is never deleted, since its entries of the ledger would go with it: a pack is retired by FLAG_NOTSALE.
constexpr CoinPack COIN_PACKS[] = {{20, "coin_3_case0"},  {21, "coin_10_case0"},  {22, "coin_30_case0"},
                                   {23, "coin_60_case0"}, {24, "coin_150_case0"}, {25, "coin_300_case0"}};
// ParseProductFlags counts places from the left, so this sets bits 0 and 1.
constexpr const char* CONSUMABLE_IN_GAME = "1100";

bool IsCoinGift(const ApplyTask& task) { return task.IsGift() && task.GetProvisionType() == MyBilling::TICKET_PRODUCT; }

// Without a company there is no room either, so the gift is held back instead of being lost.
bool HasRoomFor(const ApplyTask& gift) {
  const Player* const company = CurrentCompany::Find();
  return company && company->CheckCoinOverflow(gift.GetProvisionValue());
}

}  // namespace

MyBilling* MyBilling::GetInstance() {
  return static_cast<MyBilling*>(instance_ ? instance_ : new MyBilling);  // workers may outlive the program's statics
}

ProductTable MyBilling::GetBillingTable() {
  ProductTable table;
  for (const auto& [index, productId] : COIN_PACKS) {
    // The row ends with the explanation and has no column for platforms, so ProductRow doesn't
    // restrict where the pack is sold.
    table.push_back({std::to_string(index), CONSUMABLE_IN_GAME, productId, "ｺｲﾝ|枚|枚ｾｯﾄ", "価格を見る",
                     std::to_string(BillingItem::TYPE_INAPP), ""});
  }
  return table;
}

void MyBilling::Init() {
  // The ledger is emptied and the products are set up under one hold of the lock, so a reader that
  // takes it can't see the state between.
  const std::lock_guard lock(data_);
  consumeInfoList_.clear();
  Init(GetBillingTable(), TICKET_PRODUCT);
}

// Credit and RebuildLedger cast products to MyItem without a check and rely on this type.
Ref<BillingItem> MyBilling::CreateItem() const { return New<MyItem>(); }

bool MyBilling::CheckPlayingGame() const {
  if (BillingManager::CheckPlayingGame()) return true;
  const FormManagerBase* const forms = FormManagerBase::GetInstance();
  const Ref<FormBase> bottom = forms ? forms->GetDownForm() : nullptr;
  // The support screen stands alone after a failure: a delivery would save the broken game.
  return bottom && bottom->IsAlive() && bottom->GetId() >= AppData::FORMID_GAME && !RefCast<SpForm>(bottom);
}

bool MyBilling::ExecuteApplyTask(const Ref<ApplyTask>& task) {
  // The lambda has its own Ref, which keeps the task alive until the UI thread has run it.
  return Host::Get().AskOnUiThread([this, task] { return ExecuteOnUiThread(task); });
}

bool MyBilling::ExecuteOnUiThread(const Ref<ApplyTask>& task) {
  // Asked before a screen is pushed, so that a gift that doesn't fit opens nothing.
  if (IsCoinGift(*task) && !HasRoomFor(*task)) return false;
  // A talk takes the place of the report, and the task then goes straight on to BillingManager. A
  // report ends the work here, since its screen does the rest.
  if (task->talkText_) {
    FormManager::GetInstance()->Push(SubForm::MakeTalkForm(task->talkCharaId_, task->talkText_->Get(), ""));
  } else if (task->type_ == ApplyTask::TYPE_PROVISION && task->notice_) {
    ShowReport(task);
    return true;
  }
  return BillingManager::ExecuteApplyTask(task);
}

void MyBilling::ShowReport(const Ref<ApplyTask>& task) {
  FormManager::GetInstance()->Push(New<BillingForm>(BillingForm::TYPE_RECEIVED_MARKET, task));
}

void MyBilling::Provisioning(const Ref<ApplyTask>& task) {
  if (IsCoinGift(*task)) {
    // Another gift can have taken the room while this one's report was open.
    if (!HasRoomFor(*task)) return task->lock_.store(false);
    // Bought coins are counted from the ledger, so adding them here as well would count them
    // twice.
    AppData::GetInstance()->AddTicket(task->GetProvisionValue(), CoinHistoryType::SUPPORT);
  }
  BillingManager::Provisioning(task);
}
