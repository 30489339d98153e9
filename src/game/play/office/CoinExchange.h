#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "base/Ref.h"

class MyFormBase;
class SubForm;

/// Turns coins into money that the player lacks. The caller pushes the screens that it returns.
class CoinExchange {
 public:
  /// None when that takes too many.
  static std::optional<int> CoinsFor(std::int64_t shortfall);

  /// The question, or null when too much is lacking of `cost`.
  Ref<SubForm> Offer(std::int64_t cost);
  /// Carries out the last offer and returns its report, or the store when coins are lacking.
  Ref<MyFormBase> Accept();
  static Ref<MyFormBase> CreateStore();

 private:
  int GetMoney() const;

  int needCoin_ = 0;
};

/// The coins that the value of a tapped notification grants, as "coin_30" does; 0 for any other value.
int CoinsOfNotification(std::string_view value);
