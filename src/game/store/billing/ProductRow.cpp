/*
 * Turns the text columns of a product table into typed fields, and takes a product off sale where
 * its row names only other platforms.
 */
#include "game/store/billing/ProductRow.h"

#include <algorithm>

#include "framework/runtime/Config.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"
#include "game/store/billing/BillingItem.h"

namespace {

constexpr int PLATFORMS_COLUMN = 7;

int ParseProductFlags(std::string text) {
  // Place 0 has to end up as the lowest bit, so the last place is shifted in first: "1100" is read
  // as 0, 0, 1, 1 and gives 3.
  std::ranges::reverse(text);
  int flags = 0;
  for (const char digit : text) flags = flags << 1 | (digit == '1');
  return flags;
}

// Where neither type applies, no name matches, and a row with platforms is not sold.
bool NamesThisPlatform(const std::string& platforms) {
  return std::ranges::any_of(StringUtil::Split(platforms, "|"), [](const std::string& platform) {
    return (platform == "and" && Config::APPLI_TYPE == Config::APPLITYPE_ANDROID) ||
           (platform == "ios" && Config::APPLI_TYPE == Config::APPLITYPE_IPHONE);
  });
}

}  // namespace

ProductRow::ProductRow(const Array<std::string>& columns)
    : index(JInteger::ParseInt(columns[0])),
      flags(ParseProductFlags(columns[1])),
      productId(columns[2]),
      name(columns[3]),
      price(columns[4]),
      type(JInteger::ParseInt(columns[5])),
      explain(columns[6]) {
  const std::string platforms = columns.Length() > PLATFORMS_COLUMN ? columns[PLATFORMS_COLUMN] : "";
  // This can only add the flag; one that the flags column has set stays.
  if (!platforms.empty() && !NamesThisPlatform(platforms)) flags |= BillingItem::FLAG_NOTSALE;
}
