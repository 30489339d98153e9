#include "framework/runtime/JRuntime.h"

#include <cstdio>
#include <cstdlib>

#include "framework/runtime/JavaPlugin.h"

JRuntime& JRuntime::GetRuntime() {
  static JRuntime instance;
  return instance;
}

std::int64_t JRuntime::FreeMemory() const { return JavaPlugin::FreeMemory(); }

std::int64_t JRuntime::TotalMemory() const { return JavaPlugin::TotalMemory(); }

void JRuntime::Exit(int status) const {
  std::fflush(nullptr);
  std::_Exit(status);  // workers may still run: nothing of theirs is destroyed under them
}
