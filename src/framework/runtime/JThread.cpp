/*
 * Runs worker bodies on detached threads and lets them sleep, be interrupted and be told to end.
 * Copies of a handle share one Thread record, and the process-wide Workers holds the mutex, the
 * condition, the number of running threads and the abort flag. A thread is counted before it
 * exists and takes itself off the count as it ends, which is what JoinAll waits for. While Turns
 * is enabled, sleeping and yielding go through it, otherwise through the condition variable and
 * the standard library.
 */
#include "framework/runtime/JThread.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <limits>
#include <mutex>
#include <thread>
#include <utility>

#include "base/Exceptions.h"
#include "engine/Idle.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/Turns.h"

struct JThread::Thread {
  std::function<void()> start;
  // Read and written under the Workers mutex, since the interrupting thread is usually another
  // one.
  bool interrupted = false;
  Turns::Handle turn;
};

namespace {

/// What all threads share. Sleepers and JoinAll wait on `changed`.
struct Workers {
  std::mutex mutex;
  std::condition_variable changed;
  int running = 0;
  bool abort = false;
};

Workers& AllWorkers() {
  // Never destroyed: a thread may still end while the program's statics go.
  static Workers& workers = *new Workers;
  return workers;
}

void AddRunning(int count) {
  Workers& workers = AllWorkers();
  const std::lock_guard lock(workers.mutex);
  workers.running += count;
  workers.changed.notify_all();
}

void RunLogged(const std::function<void()>& body) {
  try {
    body();
  } catch (const ThreadAbortException&) {
    // The usual end of a worker when the program ends.
  } catch (...) {
    Log::Error("thread ended", std::current_exception());
  }
}

std::chrono::milliseconds Duration(std::int64_t millis) {
  // Negative times become 0, and longer ones are cut to 2,147,483,647 ms, nearly 25 days.
  return std::chrono::milliseconds(std::clamp<std::int64_t>(millis, 0, std::numeric_limits<int>::max()));
}

}  // namespace

JThread::JThread(std::function<void()> start) : thread_(std::make_shared<Thread>()) {
  thread_->start = std::move(start);
}

std::shared_ptr<JThread::Thread>& JThread::Self() {
  // A thread that Start didn't launch gets a record of its own on first use, so it can sleep and
  // be compared as well.
  thread_local std::shared_ptr<Thread> self = std::make_shared<Thread>();
  return self;
}

void JThread::Start() {
  if (!thread_ || !thread_->start) return;
  // Counted before the launch, or a JoinAll right after Start could still see 0 and return too
  // early.
  AddRunning(1);
  thread_->turn = Turns::Enlist();
  try {
    // The exchange empties the shared start, so a later Start through any copy of the handle does
    // nothing.
    std::thread([thread = thread_, body = std::exchange(thread_->start, nullptr)]() mutable {
      // From here on Sleep looks at the same record that Interrupt reaches through the handle.
      Self() = std::move(thread);
      Turns::Begin(Self()->turn);
      RunLogged(body);
      body = nullptr;  // destroy the captures before the thread counts as ended
      AddRunning(-1);
      Turns::End();
    }).detach();
  } catch (...) {
    // No thread came to be that could lower the count, and JoinAll would wait out its whole time.
    AddRunning(-1);
    throw;
  }
}

void JThread::Interrupt() {
  if (!thread_) return;
  Workers& workers = AllWorkers();
  const std::lock_guard lock(workers.mutex);
  thread_->interrupted = true;
  Turns::Wake(thread_->turn);
  workers.changed.notify_all();
}

void JThread::Sleep(std::int64_t millis) {
  Thread& self = *Self();
  Workers& workers = AllWorkers();
  std::unique_lock lock(workers.mutex);
  const auto isWoken = [&] { return self.interrupted || workers.abort; };
  if (!Turns::IsEnabled()) {
    constexpr std::int64_t shortestWhileIdle = 100;  // or polling workers keep a minimised game busy
    const bool slowsDown = millis > 0 && engine::isIdle;
    // The predicate is tested before waiting, so an interrupt sent earlier ends this sleep at
    // once. While idle, 16 ms become 100, but 0 stays 0.
    workers.changed.wait_for(lock, Duration(slowsDown ? std::max(millis, shortestWhileIdle) : millis), isWoken);
  } else if (!isWoken()) {
    // Interrupt and SetAbort need this mutex, so they couldn't reach a sleeper that kept it.
    lock.unlock();
    Turns::Sleep(millis);
    lock.lock();
  }
  // Taking the flag back makes one interrupt end one sleep. It goes before an abort, which the
  // next Sleep then reports.
  if (std::exchange(self.interrupted, false)) throw ThreadInterruptedException("sleep interrupted");
  if (workers.abort) throw ThreadAbortException("the program ends");
}

void JThread::Yield() {
  if (Turns::IsEnabled()) return Turns::Sleep(0);
  std::this_thread::yield();
}

JThread JThread::CurrentThread() {
  JThread current;
  current.thread_ = Self();
  return current;
}

bool JThread::IsCurrentThread(const JThread& thread) { return thread && thread == CurrentThread(); }

void JThread::SetAbort(bool abort) {
  Workers& workers = AllWorkers();
  const std::lock_guard lock(workers.mutex);
  workers.abort = abort;
  if (abort) Turns::Enable(false);
  workers.changed.notify_all();
}

bool JThread::JoinAll(std::int64_t millis) {
  Workers& workers = AllWorkers();
  std::unique_lock lock(workers.mutex);
  return workers.changed.wait_for(lock, Duration(millis), [&] { return workers.running == 0; });
}
