#pragma once

#include <cstdint>
#include <initializer_list>
#include <iterator>
#include <tuple>

namespace localservice {

/// The service's random numbers (SplitMix64). They are its own so that equal seeds give the same player whatever the
/// game has set for JRandom, and so that the state file can keep a sequence going.
class Dice {
 public:
  Dice() = default;
  Dice(std::initializer_list<std::int64_t> seeds);

  /// Both ends included.
  int Between(int least, int most);
  bool OneIn(int count) { return Between(1, count) == 1; }
  /// Of a list that is not empty.
  template <class List>
  auto Pick(const List& list) {
    return list[Between(0, static_cast<int>(std::size(list)) - 1)];
  }

  static auto Fields(auto& self) { return std::tie(self.state_); }
  bool operator==(const Dice&) const = default;

 private:
  std::uint64_t Next();

  std::uint64_t state_ = 0;
};

}  // namespace localservice
