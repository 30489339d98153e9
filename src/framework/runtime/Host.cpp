/*
 * Supplies the behaviour that applies while no application is installed, and the access point to
 * whichever host is current. The pointer is not owned: an installed host must outlive its use.
 */
#include "framework/runtime/Host.h"

#include "engine/system/Clock.h"
#include "engine/system/Files.h"
#include "framework/runtime/JThread.h"

namespace {
Host* current = nullptr;
}

Host& Host::Get() {
  static Host plain;
  return current ? *current : plain;
}

void Host::Set(Host* host) { current = host; }

// The task has finished on return, so the wait flag makes no difference.
void Host::RunOnUiThread(std::function<void()> task, bool) { task(); }

bool Host::CheckUiThread() { return true; }

bool Host::Wait(const std::function<bool()>& condition, std::int64_t interval, std::int64_t timeout) {
  const std::int64_t start = engine::Clock::SteadyNanos();
  // The condition is tested before the time limit, so it is asked at least once.
  while (!condition()) {
    if (timeout > 0 && engine::Clock::SteadyNanos() - start >= timeout * 1'000'000) return false;
    JThread::Sleep(interval);
  }
  return true;
}

bool Host::Terminating() { return false; }

std::string Host::DataPath() { return engine::Files::DataFolder(); }

std::string Host::Translate(const std::string& text, const std::string&) { return text; }

void Host::PutPreference(const std::string& key, const Bytes&) { throw IOException("no store for preference " + key); }

std::int64_t Host::GetClockTime() { return engine::Clock::NowMillis(); }
