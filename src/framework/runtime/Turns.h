#pragma once

#include <cstdint>
#include <memory>

/// Makes a headless run with workers repeatable: while turns are on, one thread runs at a time. A worker runs until it
/// sleeps or ends, and its sleep is measured by the stepped clock. JThread does all that a worker needs of this.
class Turns {
 public:
  struct Worker;
  using Handle = std::shared_ptr<Worker>;

  /// Switching off lets all workers run freely at once.
  static void Enable(bool on);
  static bool IsEnabled();

  /// On the UI thread: gives a turn to each worker that is due, in the order of their start. False when none was.
  static bool Give();
  /// A worker hands its turn back; the UI thread advances the clock and gives turns.
  static void Sleep(std::int64_t millis);
  /// Makes a sleeping worker due. Does nothing for null.
  static void Wake(const Handle& worker);

  /// Called by whoever starts a worker. Null while turns are off.
  static Handle Enlist();
  /// The first and the last call on the worker's thread.
  static void Begin(const Handle& worker);
  static void End();
  /// Null on the UI thread.
  static Handle Current();
};
