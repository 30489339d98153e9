#pragma once

#include <cstdint>

/// The time that the game goes by: the machine's until the service has told its own. From then on the device counts, or
/// else a clock that neither changes of the machine's time nor a suspended machine can move.
class ClockTime {
 public:
  /// `time` in ms since 1970 UTC, `precision` in ms.
  static void SetTime(std::int64_t time, int precision);
  static std::int64_t GetTime();

  /// Asks the service again, on a thread of its own and until it answers. Does nothing while the device counts.
  static void UpdateServerTime();
  static void Destroy();
};
