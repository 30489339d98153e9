#pragma once

#include <cstdint>

namespace engine {

/// The two clocks of the program, from any thread. A headless run steps them by exactly one frame time a frame.
class Clock {
 public:
  /// Milliseconds since 1970-01-01 UTC.
  static std::int64_t NowMillis();
  /// The same in steps of 100 ns.
  static std::int64_t NowTicks();
  /// Never goes back, counts from the start of the program.
  static std::int64_t SteadyNanos();
  /// Immune to changes of the wall clock and counts while the machine sleeps.
  static std::int64_t BootMillis();

  /// From here on time stands still but for Advance(); the steady clocks begin at 0. For headless runs and tests.
  static void Freeze(std::int64_t nowMillis);
  /// Also moves clocks that run.
  static void Advance(std::int64_t nanos);
  static void Release();
};

}  // namespace engine
