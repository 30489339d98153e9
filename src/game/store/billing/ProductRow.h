#pragma once

#include <string>

#include "base/Array.h"

/// A row of a product table. Its columns: index, flags, product id, name, price, item type, explanation, and
/// optionally the platforms that sell it, such as "and|ios". A "1" at place i of the flags sets bit i.
struct ProductRow {
  /// A row for other platforms gets BillingItem::FLAG_NOTSALE.
  explicit ProductRow(const Array<std::string>& columns);

  int index, flags;
  std::string productId, name, price;
  int type;
  std::string explain;
};

using ProductTable = Array<Array<std::string>>;
