/*
 * Books what clients report about purchases and coins in the caller's ledger, and hands out gift
 * codes. A body is first split into lines and fields, and each line is then entered under a key
 * made from its own fields. Since a repeated line has the same key, sending it again finds the
 * existing entry instead of adding one.
 */
#include "localservice/scripts/Store.h"

#include <algorithm>

#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/ErrorCode.h"
#include "framework/service/NuvraBase.h"
#include "localservice/Wire.h"

namespace localservice {
namespace {

enum PurchaseField { PURCHASE_PRODUCT, PURCHASE_ORDER, PURCHASE_STATE, PURCHASE_FIELDS = 6 };
enum PaymentField { PAYMENT_MODE, PAYMENT_ORDER, PAYMENT_AMOUNT = 4, PAYMENT_TIME = 6, PAYMENT_FIELDS = 8 };

Array<Array<std::string>> BodyLines(const Request& request, int leastFields) {
  Array<Array<std::string>> lines;
  for (const std::string& line : StringUtil::Split(request.Body(), "\t")) {
    lines.push_back(StringUtil::Split(line, ","));
    // The callers index fields without further checks, so a short line is refused here, before any
    // line of the body is booked.
    if (lines.back().Length() < leastFields) throw Refusal::BadValue();
  }
  return lines;
}

}  // namespace

std::string Store::RegisterPurchases(Call& call) {
  std::map<std::string, int>& purchases = call.Caller().ledger.purchases;
  for (const Array<std::string>& line : BodyLines(call.request, PURCHASE_FIELDS)) {
    const int state = JInteger::ParseInt(line[PURCHASE_STATE]);
    int& known = purchases.try_emplace(line[PURCHASE_PRODUCT] + "," + line[PURCHASE_ORDER], state).first->second;
    // Reports may arrive late or out of order: if 2 is known and 1 comes in, 2 stays.
    known = std::max(known, state);
  }
  return {};
}

std::string Store::ListPurchases(Call& call) {
  const int asked = call.request.Int("state");
  Array<std::string> lines;
  for (const auto& [productAndOrder, state] : call.Caller().ledger.purchases) {
    if (state == asked) lines.push_back(productAndOrder);
  }
  return StringUtil::Join("\n", lines);
}

std::string Store::BookCoins(Call& call) {
  Ledger& ledger = call.Caller().ledger;
  for (const Array<std::string>& line : BodyLines(call.request, PAYMENT_FIELDS)) {
    const int mode = JInteger::ParseInt(line[PAYMENT_MODE]), amount = JInteger::ParseInt(line[PAYMENT_AMOUNT]);
    if (mode == NuvraBase::PAY_MODE_ADD) {
      ledger.bought.try_emplace(line[PAYMENT_ORDER], amount);
    } else if (mode == NuvraBase::PAY_MODE_USE) {
      // Spending needs the time in its key as well, because one order can be used up in several
      // steps. A purchase of coins is known by its order alone.
      ledger.spent.try_emplace(line[PAYMENT_ORDER] + "," + line[PAYMENT_TIME], amount);
    } else if (mode != NuvraBase::PAY_MODE_GET) {
      throw Refusal::BadValue();
    }
  }
  return "accepted";
}

std::string Store::RedeemCode(Call& call) {
  const auto gift = call.settings.giftCodes.find(call.request.Text("pw"));
  if (gift == call.settings.giftCodes.end()) {
    throw Refusal(ErrorCode::ERROR_GIFT_NOT_FOUND, "このｺｰﾄﾞは使えません", "This code is not valid.");
  }
  // The insertion is both check and mark: it reports false if the player's set already holds the
  // code.
  if (!call.Caller().ledger.usedCodes.insert(gift->first).second) {
    throw Refusal(ErrorCode::ERROR_GIFT_NOT_FOUND, "このｺｰﾄﾞは使用済みです", "This code was already used.");
  }
  return gift->second;
}

}  // namespace localservice
