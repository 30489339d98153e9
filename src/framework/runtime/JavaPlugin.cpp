/*
 * Answers questions about locale, time zone and memory by asking the device on the UI thread, or
 * with fixed values when the program isn't running on one. The UTC offset has a second source, a
 * built-in table that serves whenever the device gave no offset.
 */
#include "framework/runtime/JavaPlugin.h"

#include <algorithm>

#include "engine/device/Device.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/Host.h"

namespace {

bool OnDevice() { return Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::FENRO_EDITOR; }

template <class T>
T AskDevice(T (engine::Device::*question)()) {
  // Only the member pointer travels to the UI thread; the device itself is fetched there.
  return Host::Get().AskOnUiThread([question] { return (engine::Device::Get().*question)(); });
}

/// The zones of one offset, each name between blanks.
struct ZoneGroup {
  int minutes;
  std::string_view names;
};

constexpr ZoneGroup UTC_OFFSETS[] = {
#include "framework/runtime/time/UtcOffsets.inc"
};

int TableOffset(const std::string& timezone) {
  // The blanks let only a whole name match, so a zone whose name is part of a longer one isn't
  // mistaken for it.
  const std::string name = " " + timezone + " ";
  const auto group = std::ranges::find_if(
      UTC_OFFSETS, [&](const ZoneGroup& zones) { return zones.names.find(name) != std::string_view::npos; });
  // The table counts in minutes: 540 become 32,400,000 ms.
  return group == std::end(UTC_OFFSETS) ? 0 : group->minutes * 60'000;
}

}  // namespace

std::array<std::string, 2> JavaPlugin::GetDefaultLocale() {
  if (!OnDevice()) return {"ja", "JP"};
  return AskDevice(&engine::Device::Locale);
}

std::string JavaPlugin::GetDefaultTimeZone() {
  if (!OnDevice()) return "Asia/Tokyo";
  return AskDevice(&engine::Device::TimeZoneId);
}

int JavaPlugin::GetUtcOffset(const std::string& timezone) {
  std::optional<int> offset;
  if (OnDevice()) {
    offset = Host::Get().AskOnUiThread([timezone] { return engine::Device::Get().UtcOffsetMillis(timezone); });
  }
  return offset ? *offset : TableOffset(timezone);
}

std::int64_t JavaPlugin::FreeMemory() { return OnDevice() ? AskDevice(&engine::Device::FreeMemory) : 0; }

std::int64_t JavaPlugin::TotalMemory() { return OnDevice() ? AskDevice(&engine::Device::TotalMemory) : 0; }
