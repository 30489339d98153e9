#pragma once

#include <string>

#include "localservice/Call.h"

namespace localservice {

/// The service's books of purchases and coins. Clients repeat what may not have arrived, so nothing counts twice.
class Store {
 public:
  /// The body has the lines "product,order,state,three times", joined by tabs. A state never falls.
  static std::string RegisterPurchases(Call& call);
  /// A line "product,order" for each purchase in the state that is asked for.
  static std::string ListPurchases(Call& call);
  /// The body has the lines of NuvraBasePayment.cpp.
  static std::string BookCoins(Call& call);
  /// What a gift code delivers, once for each player.
  static std::string RedeemCode(Call& call);
};

}  // namespace localservice
