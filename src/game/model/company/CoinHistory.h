#pragma once

#include <cstdint>

/// Why the coin total changed.
struct CoinHistoryType {
  static constexpr int IN_GAME = 0, NET = 1, COIN_SHOP = 2, LOGIN_BONUS = 3, VALIDITY_PERIOD_OUT = 4, TAPJOY = 5,
                       NUVRA_CLUB = 6, SUPPORT = 7, SCREEN_SHOT = 8, REVIEW = 9;
};

/// One entry of the company's coin log.
struct CoinHistory {
  std::int64_t time_ = 0;
  int type_ = CoinHistoryType::IN_GAME;
  int before_ = 0, after_ = 0;  // the coin total
};
