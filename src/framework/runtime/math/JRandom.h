#pragma once

#include <array>
#include <atomic>
#include <cstdint>

/// The random numbers behind the rules of the game: a seed gives the same draws on every machine. Used by one thread at
/// a time.
class JRandom {
 public:
  enum class Logics { Default, Fenro2018, Xorshift128 };

  /// Seeded by the clock.
  JRandom();
  /// Only the low 32 bits of a seed count.
  explicit JRandom(std::int64_t seed);
  void SetSeed(std::int64_t seed);

  /// From 0 to 2,147,483,646; Xorshift128 gives any int.
  int NextInt();
  /// The remainder by `n`, which keeps the sign of the draw. For 0 it is the draw itself.
  int NextInt(int n);
  /// One draw of 32 bits.
  std::int64_t NextLong() { return NextInt(); }

  /// The algorithm that all instances use.
  static std::atomic<Logics> Logic;
  /// Makes each new seed 0, so that a replay draws what its recording drew.
  static std::atomic<bool> fix_;

  /// Knuth's subtractive method. The distance of its two indexes makes the sequence.
  class Subtractive {
   public:
    Subtractive(int seed, int distance);
    int NextInt();

   private:
    std::array<int, 56> state_{};  // [0] stays unused
    std::size_t inext_ = 0, inextp_;
  };

  class Random2018 : public Subtractive {
   public:
    explicit Random2018(int seed = ClockSeed()) : Subtractive(seed, 31) {}
  };

  /// Marsaglia's generator with 128 bits of state.
  class Xorshift128 {
   public:
    explicit Xorshift128(int seed = ClockSeed());
    /// Throws ArgumentException for four zeros, which would draw nothing else.
    Xorshift128(std::uint32_t x, std::uint32_t y, std::uint32_t z, std::uint32_t w);
    void SetSeed(int seed) { *this = Xorshift128(seed); }
    void SetSeed(std::uint32_t x, std::uint32_t y, std::uint32_t z, std::uint32_t w) { *this = {x, y, z, w}; }
    int NextInt();

   private:
    std::uint32_t x_, y_, z_, w_;
  };

 private:
  static int ClockSeed();

  Subtractive random_;
  Random2018 random2018_;
  Xorshift128 randomXor_;
};
