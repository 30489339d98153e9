/*
 * Answers time queries from the system's clocks or, while `frozen` is set, from two stored
 * counters that Advance() moves on. Time skipped while running is added to each system reading, so
 * the running clocks jump together.
 */
#include "engine/system/Clock.h"

#include <atomic>
#include <ctime>

namespace engine {

namespace {

constexpr std::int64_t NANOS_PER_MILLI = 1'000'000;

std::atomic<bool> frozen{false};
std::atomic<std::int64_t> frozenWall{0}, frozenSteady{0};
std::atomic<std::int64_t> skipped{0};  // by the running clocks

std::int64_t Nanos(clockid_t clock) {
  timespec time{};
  clock_gettime(clock, &time);
  return time.tv_sec * 1'000'000'000LL + time.tv_nsec + skipped;
}

const std::int64_t programStart = Nanos(CLOCK_MONOTONIC);

std::int64_t WallNanos() { return frozen ? frozenWall.load() : Nanos(CLOCK_REALTIME); }

}  // namespace

std::int64_t Clock::NowMillis() { return WallNanos() / NANOS_PER_MILLI; }

std::int64_t Clock::NowTicks() { return WallNanos() / 100; }

std::int64_t Clock::SteadyNanos() { return frozen ? frozenSteady.load() : Nanos(CLOCK_MONOTONIC) - programStart; }

std::int64_t Clock::BootMillis() { return (frozen ? frozenSteady.load() : Nanos(CLOCK_BOOTTIME)) / NANOS_PER_MILLI; }

void Clock::Freeze(std::int64_t nowMillis) {
  frozenWall = nowMillis * NANOS_PER_MILLI;
  frozenSteady = 0;
  // Set last, so that a thread which sees it also finds both start values.
  frozen = true;
}

void Clock::Advance(std::int64_t nanos) {
  if (!frozen) skipped += nanos;
  // Without effect while the clocks run, as Freeze() overwrites both counters.
  frozenWall += nanos;
  frozenSteady += nanos;
}

void Clock::Release() { frozen = false; }

}  // namespace engine
