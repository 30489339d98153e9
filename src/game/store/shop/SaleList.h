#pragma once

#include "base/Array.h"
#include "base/Ref.h"
#include "game/store/billing/BillingItem.h"

inline bool IsSoldOut(const BillingItem& item) { return item.GetState() == BillingItem::STATE_PURCHASED; }

/// Keeps one product of each series: the lowest that is still to be had, else the highest.
Array<Ref<BillingItem>> PickSales(const Array<Ref<BillingItem>>& products);
