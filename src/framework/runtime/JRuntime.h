#pragma once

#include <cstdint>

/// The running program as its device sees it.
class JRuntime {
 public:
  static JRuntime& GetRuntime();

  /// Bytes.
  std::int64_t FreeMemory() const;
  std::int64_t TotalMemory() const;
  void Gc() const {}
  /// Ends the process at once, without unwinding any thread.
  [[noreturn]] void Exit(int status) const;
};
