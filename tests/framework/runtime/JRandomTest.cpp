/*
 * Pins the exact numbers that the generators produce, so that a change to seeding or to an
 * algorithm shows up as a changed sequence. The Draws helpers collect numbers from a fresh
 * generator, and the tests compare whole sequences. The algorithm and the replay switch are static
 * state, so tests that change them put them back through Finally.
 */
#include <gtest/gtest.h>

#include <limits>
#include <vector>

#include "base/Exceptions.h"
#include "base/Finally.h"
#include "framework/runtime/math/JRandom.h"

namespace {

std::vector<int> Draws(JRandom random, int count = 3) {
  std::vector<int> draws;
  for (int i = 0; i < count; ++i) draws.push_back(random.NextInt());
  return draws;
}

std::vector<int> Draws(JRandom::Logics logic) {
  const Finally restore([] { JRandom::Logic = JRandom::Logics::Default; });
  // Chosen before the generator is built, so that seeding and drawing both run under this logic.
  JRandom::Logic = logic;
  return Draws(JRandom(0));
}

}  // namespace

TEST(JRandom, EachLogicHasItsOwnSequence) {
  EXPECT_EQ(Draws(JRandom::Logics::Default), (std::vector{1559595546, 1755192844, 1649316166}));
  EXPECT_EQ(Draws(JRandom::Logics::Fenro2018), (std::vector{1976681210, 551155468, 2145952487}));
  EXPECT_EQ(Draws(JRandom::Logics::Xorshift128), (std::vector{88675226, -1027908693, 1291460570}));
}

// Adding 2^32 leaves the low 32 bits alone, and a negative seed counts as its positive twin. The
// lowest int has no such twin and shares the sequence of the highest.
TEST(JRandom, SeedCountsByItsLow32BitsWithoutSign) {
  const std::vector<int> draws = Draws(JRandom(12345), 200);
  EXPECT_EQ(Draws(JRandom(12345 + (std::int64_t{1} << 32)), 200), draws);
  EXPECT_EQ(Draws(JRandom(-12345), 200), draws);
  EXPECT_NE(Draws(JRandom(12346), 200), draws);
  const int lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
  EXPECT_EQ(Draws(JRandom(lowest), 200), Draws(JRandom(highest), 200));
}

TEST(JRandom, ReplaysDrawTheSequenceOfSeed0) {
  const Finally restore([] { JRandom::fix_ = false; });
  JRandom::fix_ = true;
  EXPECT_EQ(Draws(JRandom(12345))[0], 1559595546);
  EXPECT_EQ(Draws(JRandom())[0], 1559595546);
}

TEST(JRandom, RemainderOfADraw) {
  const int draw = JRandom(0).NextInt();
  EXPECT_EQ(JRandom(0).NextInt(100), draw % 100);
  // A bound of 0 returns the raw draw instead of dividing by it.
  EXPECT_EQ(JRandom(0).NextInt(0), draw);
  EXPECT_EQ(JRandom(0).NextInt(-1), 0);
}

// Shifts and exclusive ors of zeros give only zeros, so this state would repeat forever.
TEST(JRandom, XorshiftRefusesAStateThatNeverChanges) {
  EXPECT_THROW(JRandom::Xorshift128(0, 0, 0, 0), ArgumentException);
}
