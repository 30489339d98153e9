#pragma once

#include <chrono>
#include <cstdint>

/// One instant between the years 1 and 9999, to 100 ns. Outside of them operations throw ArgumentOutOfRangeException.
class JDate {
 public:
  using DateTime = std::chrono::sys_time<std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>>;
  static constexpr DateTime UNIX_TIME{};

  /// Now.
  JDate();
  explicit JDate(std::int64_t millis) { SetTime(millis); }
  explicit JDate(DateTime date) { SetTime(date); }

  /// Milliseconds since 1970 UTC, cut toward zero.
  std::int64_t GetTime() const;
  void SetTime(std::int64_t millis);
  DateTime GetDateTime() const { return date_; }
  void SetTime(DateTime date);

  /// By the whole millisecond.
  bool operator==(const JDate& other) const { return GetTime() == other.GetTime(); }

 private:
  DateTime date_;
};
