#pragma once

#include <cstdint>
#include <exception>

/// Why the program could not start. The first failure counts; from then on no screen runs.
class StartFailure {
 public:
  void Set(const std::exception_ptr& failure);
  explicit operator bool() const { return failure_ != nullptr; }

  /// Polled once a frame: whether the program is to end now. Where the failure is shown by Draw the player has 3
  /// seconds to read it.
  bool IsTimeToQuit();
  void Draw() const;

 private:
  std::exception_ptr failure_;
  std::int64_t beginTime_ = 0;
};
