/*
 * Checks that the time set from a server runs on by itself, whatever the machine's clock is set
 * to, and how the server is asked again after a failure. The fixture is itself the Host whose
 * ConnectTime the clock calls from another thread, and the answer_ text decides whether that call
 * throws.
 */
#include <gtest/gtest.h>

#include <atomic>

#include "base/Exceptions.h"
#include "engine/system/Clock.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/time/ClockTime.h"

namespace {

constexpr std::int64_t HOUR_MILLIS = 3'600'000, NANOS = 1'000'000, NOW = 1'700'000'000'000,
                       SERVER = NOW + 5 * HOUR_MILLIS;

class ClockTimeTest : public testing::Test, public Host {
 protected:
  ClockTimeTest() {
    Host::Set(this);
    engine::Clock::Freeze(NOW);
  }
  // The threads have to end before the object goes, since they call its ConnectTime. Abort wakes
  // one that still waits for its next try, and is then taken back for the next test.
  ~ClockTimeTest() override {
    JThread::SetAbort(true);
    EXPECT_TRUE(JThread::JoinAll(10'000));
    JThread::SetAbort(false);
    engine::Clock::Release();
    Host::Set(nullptr);
  }

  void ConnectTime() override {
    ++asked_;
    if (!answer_.empty()) throw IOException(answer_);
    ClockTime::SetTime(SERVER, 10);
  }

  std::string answer_;
  std::atomic<int> asked_ = 0;
};

TEST_F(ClockTimeTest, IgnoresChangesOfTheMachinesClock) {
  ClockTime::SetTime(SERVER, 10);
  for (const std::int64_t machine : {NOW, NOW - HOUR_MILLIS, NOW + HOUR_MILLIS}) {
    engine::Clock::Freeze(machine);
    EXPECT_EQ(ClockTime::GetTime(), SERVER);
  }
  // Unlike Freeze, Advance lets time really pass, so two hours are added.
  engine::Clock::Advance(2 * HOUR_MILLIS * NANOS);
  EXPECT_EQ(ClockTime::GetTime(), SERVER + 2 * HOUR_MILLIS);
}

TEST_F(ClockTimeTest, AsksTheServiceUntilItAnswers) {
  ClockTime::SetTime(NOW, 10);
  ClockTime::UpdateServerTime();
  ASSERT_TRUE(JThread::JoinAll(10'000));
  EXPECT_EQ(ClockTime::GetTime(), SERVER);

  answer_ = "404 not found";
  ClockTime::UpdateServerTime();
  ASSERT_TRUE(JThread::JoinAll(10'000)) << "a service without a clock isn't asked again";
  EXPECT_EQ(asked_, 2);

  // Changed only after JoinAll, because the asking thread reads this string without a lock.
  answer_ = "500";
  ClockTime::UpdateServerTime();
  while (asked_ < 3) JThread::Sleep(1);
  ClockTime::UpdateServerTime();
  EXPECT_FALSE(JThread::JoinAll(20)) << "waits for the next try";
  EXPECT_EQ(asked_, 3);
}

}  // namespace
