/*
 * Seeds three generators from one number and lets the shared Logic choose, draw by draw, which of
 * them answers. Only the chosen one moves on, so after a change of Logic the next one continues
 * from its own state. Equal draws therefore need the same seed, the same Logic and the same order
 * of calls.
 */
#include "framework/runtime/math/JRandom.h"

#include <cstdlib>
#include <limits>

#include "base/Exceptions.h"
#include "base/Numbers.h"
#include "framework/runtime/JSystem.h"

namespace {

constexpr int MBIG = std::numeric_limits<int>::max();
constexpr int MSEED = 161803398;

// Brings a negative difference back into range: -1 becomes 2147483646.
constexpr int Wrap(int difference) { return difference < 0 ? difference + MBIG : difference; }

// Read only while seeding, so a change of fix_ leaves existing instances as they are until their
// next SetSeed.
int EffectiveSeed(std::int64_t seed) { return JRandom::fix_ ? 0 : static_cast<int>(seed); }

}  // namespace

std::atomic<JRandom::Logics> JRandom::Logic = Logics::Default;
std::atomic<bool> JRandom::fix_ = false;

JRandom::JRandom() : JRandom(JSystem::CurrentTimeMillis()) {}

JRandom::JRandom(std::int64_t seed)
    : random_(EffectiveSeed(seed), 21), random2018_(EffectiveSeed(seed)), randomXor_(EffectiveSeed(seed)) {}

int JRandom::ClockSeed() { return static_cast<int>(JSystem::CurrentTimeMillis()); }

void JRandom::SetSeed(std::int64_t seed) { *this = JRandom(seed); }

int JRandom::NextInt() {
  switch (Logic) {
    case Logics::Xorshift128:
      return randomXor_.NextInt();
    case Logics::Fenro2018:
      return random2018_.NextInt();
    case Logics::Default:
      break;
  }
  return random_.NextInt();
}

int JRandom::NextInt(int n) { return Rem(NextInt(), n); }

JRandom::Subtractive::Subtractive(int seed, int distance) : inextp_(static_cast<std::size_t>(distance)) {
  // The smallest int has no positive counterpart, so std::abs could not take it.
  int last = MSEED - (seed == std::numeric_limits<int>::min() ? MBIG : std::abs(seed));
  state_[55] = last;
  int next = 1;
  for (std::size_t i = 1; i < 55; ++i) {
    // 21 and 55 share no factor, so the places 21, 42, 8 and so on reach each of 1 to 54 once.
    const std::size_t place = 21 * i % 55;
    state_[place] = next;
    next = Wrap(last - next);
    last = state_[place];
  }
  for (int round = 0; round < 4; ++round) {
    // Subtracts the value 31 places further on, going round from 55 to 1: place 1 uses 32, place
    // 25 uses 1.
    for (std::size_t i = 1; i < 56; ++i) state_[i] = Wrap(state_[i] - state_[1 + (i + 30) % 55]);
  }
}

int JRandom::Subtractive::NextInt() {
  if (++inext_ == 56) inext_ = 1;
  if (++inextp_ == 56) inextp_ = 1;
  int draw = state_[inext_] - state_[inextp_];
  // Keeps MBIG itself out of the results and out of the state.
  if (draw == MBIG) --draw;
  draw = Wrap(draw);
  state_[inext_] = draw;
  return draw;
}

JRandom::Xorshift128::Xorshift128(int seed)
    : Xorshift128(static_cast<std::uint32_t>(seed & MBIG), 362436069, 521288629, 88675123) {}

JRandom::Xorshift128::Xorshift128(std::uint32_t x, std::uint32_t y, std::uint32_t z, std::uint32_t w)
    : x_(x), y_(y), z_(z), w_(w) {
  if ((x | y | z | w) == 0) throw ArgumentException("a seed of zeros only");
}

int JRandom::Xorshift128::NextInt() {
  // Needs the old x_, so it comes before the words move up.
  const std::uint32_t t = x_ ^ (x_ << 11);
  x_ = y_;
  y_ = z_;
  z_ = w_;
  w_ ^= (w_ >> 19) ^ t ^ (t >> 8);
  return static_cast<int>(w_);
}
