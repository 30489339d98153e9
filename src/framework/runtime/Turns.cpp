/*
 * Passes one turn between the UI thread and the workers, under one mutex and one condition
 * variable. Give hands the turn to a due worker and blocks until it comes back, which happens in
 * the worker's Sleep or End. A worker has to be enlisted before its thread calls Begin, where it
 * waits for its first turn.
 */
#include "framework/runtime/Turns.h"

#include <algorithm>
#include <atomic>
#include <condition_variable>
#include <limits>
#include <mutex>
#include <vector>

#include "engine/system/Clock.h"

struct Turns::Worker {
  // Due once the clock has reached this; 0 makes it due at the next Give.
  std::int64_t dueMillis = 0;
};

namespace {

struct Rota {
  std::mutex mutex;
  std::condition_variable changed;
  // Atomic, because IsEnabled and the first test in Give read it without the mutex.
  std::atomic<bool> enabled = false;
  std::vector<Turns::Handle> workers;
  Turns::Handle running;  // null: the UI thread
};

Rota& TheRota() {
  // Never destroyed: a thread may still end while the program's statics go.
  static Rota& rota = *new Rota;
  return rota;
}

thread_local Turns::Handle ownTurn;

void HandTo(Rota& rota, Turns::Handle next) {
  rota.running = std::move(next);
  // All waiters share one condition, so all are woken and those whose turn it isn't go back to
  // waiting.
  rota.changed.notify_all();
}

void AwaitTurn(Rota& rota, std::unique_lock<std::mutex>& lock) {
  // On the UI thread ownTurn is null, which equals running when the turn has come back.
  rota.changed.wait(lock, [&] { return rota.running == ownTurn || !rota.enabled; });
}

}  // namespace

void Turns::Enable(bool on) {
  Rota& rota = TheRota();
  const std::lock_guard lock(rota.mutex);
  rota.enabled = on;
  rota.workers.clear();
  HandTo(rota, nullptr);
}

bool Turns::IsEnabled() { return TheRota().enabled; }

bool Turns::Give() {
  Rota& rota = TheRota();
  if (!rota.enabled) return false;
  std::unique_lock lock(rota.mutex);
  bool given = false;
  // A copy, for AwaitTurn lets go of the mutex and workers may enlist or end meanwhile. New ones
  // wait for the next Give.
  for (const Handle& worker : std::vector(rota.workers)) {
    if (!rota.enabled || worker->dueMillis > engine::Clock::BootMillis()) continue;
    HandTo(rota, worker);
    AwaitTurn(rota, lock);
    given = true;
  }
  return given;
}

void Turns::Sleep(std::int64_t millis) {
  // At least a millisecond, or a loop that polls would never let the clock go on.
  millis = std::clamp<std::int64_t>(millis, 1, std::numeric_limits<int>::max());
  if (!ownTurn) {
    engine::Clock::Advance(millis * 1'000'000);
    Give();
    return;
  }
  Rota& rota = TheRota();
  std::unique_lock lock(rota.mutex);
  // Set before the turn is handed back, so that the next Give already sees the new time.
  ownTurn->dueMillis = engine::Clock::BootMillis() + millis;
  HandTo(rota, nullptr);
  AwaitTurn(rota, lock);
}

void Turns::Wake(const Handle& worker) {
  if (!worker) return;
  const std::lock_guard lock(TheRota().mutex);
  worker->dueMillis = 0;
}

Turns::Handle Turns::Enlist() {
  Rota& rota = TheRota();
  const std::lock_guard lock(rota.mutex);
  // With null, Begin returns at once and leaves ownTurn null, so End does nothing either.
  return rota.enabled ? rota.workers.emplace_back(std::make_shared<Worker>()) : nullptr;
}

void Turns::Begin(const Handle& worker) {
  if (!worker) return;
  ownTurn = worker;
  Rota& rota = TheRota();
  std::unique_lock lock(rota.mutex);
  AwaitTurn(rota, lock);
}

void Turns::End() {
  if (!ownTurn) return;
  Rota& rota = TheRota();
  const std::lock_guard lock(rota.mutex);
  std::erase(rota.workers, ownTurn);
  if (rota.running == ownTurn) HandTo(rota, nullptr);
}

Turns::Handle Turns::Current() { return ownTurn; }
