/*
 * Checks the text work beneath the store by calling it directly, without a bench: reading members
 * from JSON, flattening a nested receipt into a Purchase, encoding and saving receipts, and
 * splitting product ids. A receipt goes through AdjustJson first and is then read by
 * Purchase::FromJson. The tests share only constant texts, so they can run in any order.
 */
#include <gmock/gmock.h>

#include <regex>

#include "framework/io/streams/StreamUtil.h"
#include "game/store/billing/BillingItem.h"
#include "game/store/billing/StoreBase.h"
#include "game/store/billing/receipts/Json.h"
#include "game/store/billing/receipts/Receipt.h"

namespace {

// Serves as the yardstick for Json::ReadJSon. It searches the whole text for the key with a colon
// and tries the equals sign only if that fails, so "k"=1,"k":2 gives 2.
std::optional<std::string> ReadByPattern(const std::string& json) {
  for (const std::string separator : {":", "="}) {
    std::smatch match;
    // Outside quotes only digits and dots are taken, and none at all is a match too. So true, -1
    // and a text whose quote never closes all give an empty value, not a missing one.
    if (!std::regex_search(json, match, std::regex(R"("k"\s*)" + separator + R"(\s*("[^"]*"|[0-9.]*))"))) continue;
    std::string value = match[1];
    std::erase(value, '"');
    return value;
  }
  return std::nullopt;
}

// The purchase is JSON in a string that is itself inside a string, so its quotes carry three
// backslashes.
const std::string NESTED_RECEIPT =
    R"({"Payload":"{\"json\":\"{\\\"purchaseState\\\":0,\\\"productId\\\":\\\"coin_3\\\",\\\"packageName\\\":\\\"\\\",)"
    R"(\\\"orderId\\\":\\\"1234567890123456789\\\",\\\"purchaseTime\\\":1767564000000,\\\"token\\\":\\\"t\\\"}\",)"
    R"(\"signature\":\"s\"}"})";

}  // namespace

TEST(StoreJson, ReadsWhatThePatternReads) {
  for (const std::string json :
       {R"({"k":"a b"})", R"("k" :  "a")", "\"k\"\n=\t1.5x", R"("k":true)", R"("k":-1)", R"("k":{"k":2})", R"("k":"")",
        R"("k":"open)", R"("kk":1,"k")", R"("k"=1,"k":2)", R"("k","k":3)", R"("k"k":4)", R"("k":)", R"({"a":1})", ""}) {
    EXPECT_EQ(Json::ReadJSon(json, "k"), ReadByPattern(json)) << json;
  }
}

TEST(StoreJson, OnlyNumbersGoWithoutQuotes) {
  // A value goes without quotes only if it has digits and at most one dot: 0.99 does, while 1.2.3
  // and a lone dot do not. In the last case a backslash followed by n is written as a real line
  // break.
  const std::pair<const char*, const char*> cases[] = {{"120", "120"},  {"0.99", "0.99"},     {"1.2.3", R"("1.2.3")"},
                                                       {".", R"(".")"}, {"", R"("")"},        {"coin_3", R"("coin_3")"},
                                                       {"-", R"("-")"}, {"a\\nb", "\"a\nb\""}};
  for (const auto& [value, member] : cases) EXPECT_EQ(Json::Record("k", value), std::string("\"k\":") + member);
  EXPECT_EQ(Json::MakeJson({}), "{}");
}

TEST(StoreJson, FlattensANestedReceipt) {
  const std::string members =
      R"({"orderId":1234567890123456789,"productId":"coin_3","purchaseTime":1767564000000,"purchaseState":0)";
  // The members come out in a fixed order, the empty packageName is dropped, and token and
  // signature go to the end. The order id loses its quotes because it is all digits, yet none of
  // its 19 digits may change.
  EXPECT_EQ(Json::AdjustJson(NESTED_RECEIPT), members + R"(,"token":"t","signature":"s"})");
  const Purchase purchase = Purchase::FromJson(Json::AdjustJson(NESTED_RECEIPT));
  EXPECT_EQ(std::tuple(purchase.GetOrderId(), purchase.GetPurchaseTime(), purchase.GetToken(), purchase.GetSignature()),
            std::tuple("1234567890123456789", 1767564000000, "t", "s"));
  EXPECT_THROW(Purchase::FromJson(R"({"purchaseState":0})"), FormatException);

  const StoreProduct product{"coin_3", 0, true, "$1", "USD", "Three", "", 990'000};
  // The three texts are the product, the purchase without token and signature, and the signature
  // alone. Without a matching product there is no answer at all.
  EXPECT_THAT(Json::GetSendPurchaseTracking(NESTED_RECEIPT, {product}).value(),
              testing::ElementsAre(R"({"productId":"coin_3","type":"inapp","price":"$1","price_amount_micros":990000,)"
                                   R"("price_currency_code":"USD","title":"Three","description":""})",
                                   members + "}", "s"));
  EXPECT_FALSE(Json::GetSendPurchaseTracking(NESTED_RECEIPT, {}));
}

TEST(StoreJson, FindsAPurchaseInAList) {
  // Both entries have an x, so the value must come from the one with the wanted id. The stray
  // comma in the second entry must not hinder the search.
  const char* json = R"({"a":[{"x":0}],"in_app":[{"transaction_id":"1","x":5},{,"transaction_id":"2","x":6}]})";
  EXPECT_EQ(StoreBase::GetFenroJson(json, "2", "x"), "6");
  EXPECT_EQ(StoreBase::GetFenroJson(json, "3", "x"), std::nullopt);
  EXPECT_EQ(StoreBase::GetFenroJson("{}", "2", "x"), std::nullopt);
}

TEST(Receipt, EncodedTextsComeBackOrNotAtAll) {
  for (const std::string& text : {std::string(), std::string("aaa"), std::string("コイン"), NESTED_RECEIPT}) {
    const std::string encoded = Receipt::PasswordEncode(text);
    EXPECT_EQ(Receipt::PasswordDecodeToString(encoded), text);
    for (std::size_t place = 0; place < encoded.size(); ++place) {
      // A cut text, the empty one included, must give no answer rather than a shortened one.
      EXPECT_EQ(Receipt::PasswordDecodeToString(encoded.substr(0, place)), std::nullopt);
      if (place + 3 >= encoded.size()) continue;  // the last letter has bits that mean nothing
      std::string changed = encoded;
      // An 'A' becomes 'B' and everything else 'A', so the letter is sure to differ.
      changed[place] = changed[place] == 'A' ? 'B' : 'A';
      EXPECT_EQ(Receipt::PasswordDecodeToString(changed), std::nullopt) << place;
    }
  }
}

TEST(Receipt, KeepsItsStateAndHidesItsTexts) {
  for (const int kind : {StoreBase::TYPE_CONSUMABLE, StoreBase::TYPE_NON_CONSUMABLE}) {
    Receipt receipt({.id = "coin_3", .kind = kind, .receipt = NESTED_RECEIPT});
    receipt.Consume();
    // Checked on its own after loading, in addition to Equals.
    receipt.paymentComplete_ = true;
    ByteArrayOutputStream out;
    receipt.Save(out);
    EXPECT_EQ(std::string(out.Data().begin(), out.Data().end()).find("coin_3"), std::string::npos);

    ByteArrayInputStream in(out.ToByteArray());
    const Receipt loaded = Receipt::Load(in);
    EXPECT_TRUE(loaded.Equals(receipt) && loaded.paymentComplete_);
    // Consume() was called for both kinds but holds only for the consumable one.
    EXPECT_EQ(loaded.IsConsume(), kind == StoreBase::TYPE_CONSUMABLE);
    EXPECT_EQ(loaded.GetOrderId(), "1234567890123456789");
  }
}

TEST(BillingItem, TheIdNamesGoodsAndSeries) {
  using Reading = std::tuple<std::string, int, bool, std::string, int>;
  // The reading is type, value, test product, series name and series number. "on" counts as 1, and
  // base0 in place of case0 marks a test product. With a_b_c_2 the number belongs to the series
  // a_b_c, so the value stays 0.
  const std::pair<const char*, Reading> cases[] = {{"coin_300_case0", {"coin", 300, false, "", -1}},
                                                   {"coin_300_base0", {"coin", 300, true, "", -1}},
                                                   {"ads_on", {"ads", 1, false, "", -1}},
                                                   {"coin_case0_7", {"coin", 0, false, "", -1}},
                                                   {"a_b_c_2_case0", {"a", 0, false, "a_b_c", 2}},
                                                   {"", {"", 0, false, "", -1}}};
  for (const auto& [id, reading] : cases) {
    BillingItem item;
    item.Init(0, 0, id, "", "", 0, "");
    EXPECT_EQ(Reading(item.GetProvisionType(), item.GetProvisionValue(), item.CheckTestProduct(), item.GetSeriesName(),
                      item.GetSeriesNumber()),
              reading);
  }
}
