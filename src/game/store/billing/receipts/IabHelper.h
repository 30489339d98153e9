#pragma once

/// The kinds of item that purchases and product details name.
struct IabHelper {
  static constexpr const char* ITEM_TYPE_INAPP = "inapp";
};
