/*
 * Forwards clock, device and exit requests to the engine and the runtime, and holds the range
 * check that Arraycopy runs on both arrays before it moves an element.
 */
#include "framework/runtime/JSystem.h"

#include "engine/device/Device.h"
#include "engine/system/Clock.h"
#include "framework/runtime/JRuntime.h"

std::int64_t JSystem::CurrentTimeMillis() { return engine::Clock::NowMillis(); }

std::optional<std::string> JSystem::GetProperty(std::string_view key) {
  if (key != "microedition.platform" && key != "Platform") return std::nullopt;
  return engine::Device::Get().Model();
}

void JSystem::Exit(int status) { JRuntime::GetRuntime().Exit(status); }

void JSystem::CheckRange(std::size_t size, int position, int length) {
  // In 64 bits the subtraction can't overflow as position + length could: size 10 and position 8
  // leave 2, so length 3 throws.
  const auto available = static_cast<std::int64_t>(size) - position;
  if (position >= 0 && length >= 0 && length <= available) return;
  throw ArgumentException("range " + std::to_string(position) + " + " + std::to_string(length) + " of " +
                          std::to_string(size));
}
