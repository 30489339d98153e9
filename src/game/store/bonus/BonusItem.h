#pragma once

#include <algorithm>
#include <cstdint>
#include <string_view>

#include "base/Array.h"

class InputStream;

/// The companion's flags for one game, which are only handed back to it.
struct GameAppliState {
  static constexpr int FLAG_INSTALL_NCP_RECEIVED = 1;
  /// int32 count, of each int32 id and int32 flags.
  static Array<GameAppliState> ReadList(InputStream& stream);

  int gid_, flag_;
};

/// A bonus that our companion app has granted. Both constructors throw for a damaged record.
struct BonusItem {
  /// As it travels: see IntentUtil.
  explicit BonusItem(std::string_view packed);
  explicit BonusItem(const Bytes& record);

  void ClampBonusValue(int max) { bonusValue_ = std::min(bonusValue_, max); }

  // In the order of the record
  int gid_ = 0;
  int bonusValue_ = 0;  // coins
  std::int64_t receivedTimeMillis_ = 0;
  int state_ = 0;  // the InstallManager state that the companion asks for
  int installDataGid_ = 0;
  Array<GameAppliState> gameAppliStateList_;
};
