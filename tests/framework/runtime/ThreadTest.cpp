/*
 * Checks threads that sleep, are interrupted, aborted, joined and compared, then array copying,
 * two exception classes, and turn-taking by a stepped clock. Workers write to atomics captured by
 * reference from the test's stack, so each test joins them before it reads the result and returns.
 * The abort flag is shared by all threads, the test's own included, and the fixture clears it
 * after every test.
 */
#include <gtest/gtest.h>

#include <atomic>

#include "base/Array.h"
#include "base/Ref.h"
#include "engine/system/Clock.h"
#include "framework/runtime/FrameworkExceptions.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Turns.h"

namespace {

constexpr int LONG = 60'000;

class Threads : public testing::Test {
 protected:
  // Joins before it clears the flag: a thread that hasn't reached its sleep yet would otherwise
  // miss the abort and sleep for the full minute.
  ~Threads() override {
    EXPECT_TRUE(JThread::JoinAll(LONG));
    JThread::SetAbort(false);
  }
};

TEST_F(Threads, InterruptEndsASleepOrTheNextOne) {
  std::atomic<bool> interrupted = false;
  JThread worker([&] {
    try {
      JThread::Sleep(LONG);
    } catch (const ThreadInterruptedException&) {
      interrupted = true;
    }
    JThread::Sleep(1);  // the interrupt was used up
  });
  // The worker isn't running yet, so the interrupt stays pending and its first Sleep throws at
  // once. The second Start below must do no harm.
  worker.Interrupt();
  worker.Start();
  worker.Start();
  ASSERT_TRUE(JThread::JoinAll(LONG));
  EXPECT_TRUE(interrupted);
}

TEST_F(Threads, AbortWakesEverySleeperAndStaysSet) {
  std::atomic<int> asleep = 0, returned = 0;
  for (int i = 0; i < 4; ++i) {
    // The handle is a temporary that is gone after this statement, while the thread runs on
    // without it.
    JThread([&] {
      ++asleep;
      JThread::Sleep(LONG);
      ++returned;
    }).Start();
  }
  while (asleep < 4) JThread::Sleep(1);
  JThread::SetAbort(true);
  // Waits half as long as the threads sleep, so success can only mean that the abort woke them.
  EXPECT_TRUE(JThread::JoinAll(LONG / 2));
  EXPECT_EQ(returned, 0);
  // The flag also holds for the calling thread: even a sleep of 0 throws, while Yield doesn't.
  EXPECT_THROW(JThread::Sleep(0), ThreadAbortException);
  JThread::Yield();
}

TEST_F(Threads, AFailureEndsOnlyItsThread) {
  JThread([] { throw IOException("lost"); }).Start();
  // A thrown int is no exception class, but it too must be caught within its thread, or
  // std::terminate would end the whole program.
  JThread([] { throw 1; }).Start();
  EXPECT_TRUE(JThread::JoinAll(LONG));
}

TEST_F(Threads, KeepWhatTheyRunAlive) {
  struct Worker : JRunnable {
    std::atomic<int>* runs;
    void Run() override { ++*runs; }
  };
  std::atomic<int> runs = 0;
  auto worker = New<Worker>();
  worker->runs = &runs;
  JThread thread(worker);
  // From here on only the thread holds the Worker, which has to live until Run is done.
  worker = nullptr;
  thread.Start();
  ASSERT_TRUE(JThread::JoinAll(LONG));
  EXPECT_EQ(runs, 1);
}

TEST_F(Threads, HandlesNameTheirThread) {
  std::atomic<bool> same = false;
  std::atomic<bool> ready = false;
  // The worker looks at its own handle, so it waits for `ready`, which is set after Start has
  // returned.
  JThread worker([&] {
    while (!ready) JThread::Sleep(1);
    same = JThread::IsCurrentThread(worker) && worker == JThread::CurrentThread();
  });
  worker.Start();
  ready = true;
  ASSERT_TRUE(JThread::JoinAll(LONG));
  EXPECT_TRUE(same);
  EXPECT_FALSE(JThread::IsCurrentThread(worker));
  EXPECT_TRUE(JThread::IsCurrentThread(JThread::CurrentThread()));
  EXPECT_NE(worker, JThread::CurrentThread());

  JThread none;
  none.Start();
  none.Interrupt();
  EXPECT_FALSE(none);
  EXPECT_FALSE(JThread::IsCurrentThread(none));
}

TEST(System, ArraycopyMovesOverlappingRangesAndRefusesWrongOnes) {
  Array<int> numbers{1, 2, 3, 4, 5};
  // Elements 0 to 3 go to 1 to 4. A plain copy from the front would read what it had just written
  // and give five ones; the next call tests the other direction.
  JSystem::Arraycopy(numbers, 0, numbers, 1, 4);
  EXPECT_EQ(numbers, (Array<int>{1, 1, 2, 3, 4}));
  JSystem::Arraycopy(numbers, 2, numbers, 0, 3);
  EXPECT_EQ(numbers, (Array<int>{2, 3, 4, 3, 4}));

  Array<std::int64_t> wide(2);
  JSystem::Arraycopy(numbers, 1, wide, 0, 2);
  EXPECT_EQ(wide, (Array<std::int64_t>{3, 4}));
  // Each triple breaks one bound: `numbers` has 5 elements and `wide` 2, so {4, 0, 2} would end at
  // 6 and {0, 1, 2} at 3. In the last one, to + length exceeds an int.
  for (const auto& [from, to, length] : {std::array{-1, 0, 1}, {4, 0, 2}, {0, 1, 2}, {0, 0, -1}, {0, 2147483647, 1}}) {
    EXPECT_THROW(JSystem::Arraycopy(numbers, from, wide, to, length), ArgumentException);
  }
  EXPECT_EQ(wide, (Array<std::int64_t>{3, 4}));
}

TEST(FrameworkExceptions, NotPermitTellsThePlayerAndReportsItsCause) {
  const auto cause = std::make_exception_ptr(UnauthorizedAccessException("denied"));
  const NotPermitException failure(NotPermitException::PermissionType::Storage, "a.txt", cause);
  EXPECT_EQ(failure.DisplayMessage(),
            "デバイスに設定済みのメインアカウントに切り替えてゲームを再起動してください。<br>a.txt");
  EXPECT_EQ(failure.ToString(), "UnauthorizedAccessException: denied");
  EXPECT_EQ(UIException().GetStatus(), -1);
}

}  // namespace

TEST_F(Threads, TakeTurnsByTheSteppedClock) {
  engine::Clock::Freeze(0);
  Turns::Enable(true);
  std::string order;
  const auto start = [&](char name, int sleep) {
    // Each worker adds its name, sleeps, adds it again and sleeps once more. At time 0 all three
    // write; b writes again at 30 and ends at 60, a writes again at 100, and c would at 60000.
    // Hence "abcb" at 50 and "abcba" at 100.
    JThread worker([&order, name, sleep] {
      for (int round = 0; round < 2; ++round, JThread::Sleep(sleep)) order += name;
    });
    worker.Start();
    return worker;
  };
  start('a', 100);
  start('b', 30);
  start('c', LONG);
  EXPECT_EQ(order, "");
  Turns::Give();
  EXPECT_EQ(order, "abc");
  // All workers are asleep and the frozen clock hasn't moved, so nobody can take a turn.
  EXPECT_FALSE(Turns::Give());
  JThread::Sleep(50);
  EXPECT_EQ(order, "abcb");
  JThread::Sleep(50);
  EXPECT_EQ(order, "abcba");
  JThread::SetAbort(true);  // wakes those that still sleep
  EXPECT_TRUE(JThread::JoinAll(LONG));
  engine::Clock::Release();
}
