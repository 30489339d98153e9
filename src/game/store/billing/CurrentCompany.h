#pragma once

#include <cstdint>
#include <optional>

#include "game/data/GameWorld.h"
#include "game/model/company/Player.h"

/// The company as the ledger sees it: the store also works before there is one.
struct CurrentCompany {
  /// Null when there is none.
  static Player* Find() { return GameWorld::Exists() ? GameWorld::GetInstance()->player_.get() : nullptr; }

  /// Its clock in ms since 1970; none until it has been set.
  static std::optional<std::int64_t> Time() {
    const std::int64_t time = Find() ? Find()->GetCurrentTime() : 0;
    return time == 0 || time == -1 ? std::nullopt : std::optional(time);
  }
};
