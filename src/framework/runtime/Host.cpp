#include "framework/runtime/Host.h"

#include "engine/Clock.h"
#include "engine/Files.h"

namespace {
Host* current = nullptr;
}

Host& Host::Get() {
  static Host plain;
  return current ? *current : plain;
}

void Host::Set(Host* host) { current = host; }

void Host::RunOnUiThread(std::function<void()> task, bool) { task(); }

bool Host::CheckUiThread() { return true; }

bool Host::Wait(const std::function<bool()>& condition, std::int64_t, std::int64_t) { return condition(); }

bool Host::Terminating() { return false; }

std::string Host::DataPath() { return engine::Files::DataFolder(); }

std::string Host::Translate(const std::string& text, const std::string&) { return text; }

std::int64_t Host::GetClockTime() { return engine::Clock::NowMillis(); }
