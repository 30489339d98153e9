#include "localservice/Dice.h"

namespace localservice {

Dice::Dice(std::initializer_list<std::int64_t> seeds) {
  for (const std::int64_t seed : seeds) state_ = Next() ^ static_cast<std::uint64_t>(seed);
}

int Dice::Between(int least, int most) {
  return least + static_cast<int>(Next() % static_cast<std::uint64_t>(most - least + 1));
}

std::uint64_t Dice::Next() {
  std::uint64_t bits = state_ += 0x9E3779B97F4A7C15;
  bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
  bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
  return bits ^ bits >> 31;
}

}  // namespace localservice
