/*
 * Chooses the clock that gives the current time: the machine's at first, and after SetTime the
 * device's or an offset on the steady clock. UpdateServerTime asks the service on a second thread,
 * which clears the flag that callers test, so the shared state is atomic.
 */
#include "framework/runtime/time/ClockTime.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <string_view>

#include "base/Finally.h"
#include "engine/system/Clock.h"
#include "framework/runtime/Host.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/JThread.h"
#include "framework/runtime/Log.h"

namespace {

enum class Source { Machine, OwnClock, Device };

constexpr std::array<int, 4> WAIT_SECONDS = {5, 15, 30, 60};

std::atomic<Source> source = Source::Machine;
/// What the own clock showed when the steady clock began to count.
std::atomic<std::int64_t> ownClockStart = 0;
std::atomic<bool> serverTimeUpdating = false;

std::int64_t SteadyMillis() { return engine::Clock::SteadyNanos() / 1'000'000; }

/// Whether there is nothing more to ask: the service has answered, or it has no clock.
bool AskService() {
  try {
    Host::Get().ConnectTime();
    return true;
  } catch (const std::exception& e) {
    // Only an error that mentions 404 ends the asking; after others the caller waits and tries
    // again.
    if (std::string_view(e.what()).find("404") == std::string_view::npos) return false;
    Log::Info("time.php: " + Throwable(e).TextWithPlace());
    return true;
  }
}

void AskServiceUntilAnswered() {
  // Clears the flag even when an exception ends the function; otherwise no later update could
  // start.
  const Finally finished([] { serverTimeUpdating = false; });
  for (std::size_t tries = 0; !AskService(); ++tries) {
    // The index stops at the last entry, so from the fourth wait on it is 60 seconds.
    JThread::Sleep(WAIT_SECONDS[std::min(tries, WAIT_SECONDS.size() - 1)] * 1000);
  }
}

}  // namespace

void ClockTime::SetTime(std::int64_t time, int precision) {
  if (Host::Get().SetClockTime(time, precision)) {
    source = Source::Device;
    return;
  }
  // Stored before the source changes, so a thread that sees OwnClock finds a start to add to.
  ownClockStart = time - SteadyMillis();
  source = Source::OwnClock;
}

std::int64_t ClockTime::GetTime() {
  switch (source) {
    case Source::OwnClock:
      return ownClockStart + SteadyMillis();
    case Source::Device:
      return Host::Get().GetClockTime();
    case Source::Machine:
      break;
  }
  return JSystem::CurrentTimeMillis();
}

void ClockTime::UpdateServerTime() {
  // The exchange tests and sets in one step, so two callers at once start only one thread.
  if (source != Source::OwnClock || serverTimeUpdating.exchange(true)) return;
  JThread(AskServiceUntilAnswered).Start();
}

void ClockTime::Destroy() {
  Source own = Source::OwnClock;
  source.compare_exchange_strong(own, Source::Device);
}
