/*
 * Ranks a game parameter by counting the thresholds it has reached.
 */
#include "game/model/projects/Develop.h"

#include <algorithm>

int Develop::GetRankByParam(int param) {
  // 300 reaches 0, 80 and 250, so its rank is 2; a negative value stays at 0.
  const auto reached = std::ranges::count_if(QUALITY_RANK_TABLE, [=](int least) { return param >= least; });
  return std::max(static_cast<int>(reached) - 1, 0);
}
