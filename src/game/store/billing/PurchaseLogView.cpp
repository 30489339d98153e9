/*
 * Passes a text to the platform's view and, when the answer asks for it, clears the purchase log.
 */
#include "game/store/billing/PurchaseLogView.h"

#include "framework/runtime/text/StringUtil.h"
#include "game/platform/AppPlugin.h"
#include "game/store/billing/BillingManager.h"
#include "game/store/service/ServiceSaves.h"

void PurchaseLogView::SetLog(int num, std::string_view text, bool log) {
  num_ = num;
  text_ = StringUtil::Replace(text, "<br>", "\n");
  log_ = log;
}

void PurchaseLogView::Show() const {
  if (AppPlugin::ShowPurchaseLog(title_, num_, text_, log_) != AppPlugin::PURCHASE_LOG_CLEAR) return;
  BillingManager::GetInstance()->ClearPurchaseLog();
  // Comes after the clearing, so that the emptied log is what gets saved.
  ServiceSaves::TrySave();
}
