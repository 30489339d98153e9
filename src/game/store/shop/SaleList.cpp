/*
 * Thins out the catalogue in one pass: the first product of a series takes a place in the result,
 * and a better one of that series replaces it there, so the order of first appearance stays.
 */
#include "game/store/shop/SaleList.h"

#include <algorithm>

namespace {

// A series number of -1 means no series, so such products are all kept.
bool AreOfOneSeries(const BillingItem& one, const BillingItem& other) {
  return one.GetSeriesNumber() != -1 && other.GetSeriesNumber() != -1 && one.GetSeriesName() == other.GetSeriesName();
}

bool IsBetterPick(const BillingItem& item, const BillingItem& pick) {
  if (IsSoldOut(item) != IsSoldOut(pick)) return IsSoldOut(pick);
  return IsSoldOut(item) ? item.GetSeriesNumber() > pick.GetSeriesNumber()
                         : item.GetSeriesNumber() < pick.GetSeriesNumber();
}

}  // namespace

Array<Ref<BillingItem>> PickSales(const Array<Ref<BillingItem>>& products) {
  Array<Ref<BillingItem>> picks;
  for (const Ref<BillingItem>& item : products) {
    const auto pick = std::ranges::find_if(picks, [&](const auto& other) { return AreOfOneSeries(*item, *other); });
    if (pick == picks.end()) {
      picks.push_back(item);
    } else if (IsBetterPick(*item, **pick)) {
      *pick = item;
    }
  }
  return picks;
}
