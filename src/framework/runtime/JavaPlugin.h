#pragma once

#include <array>
#include <cstdint>
#include <string>

/// Questions to the device, asked on the UI thread while the caller waits. In the editor fixed answers stand in.
class JavaPlugin {
 public:
  static void Init() {}

  /// Language and country, such as "ja", "JP".
  static std::array<std::string, 2> GetDefaultLocale();
  static std::string GetDefaultTimeZone();
  /// Milliseconds east of Greenwich: the present ones of the device's zone, of others without daylight saving, 0 for an
  /// unknown zone.
  static int GetUtcOffset(const std::string& timezone);
  /// Bytes.
  static std::int64_t FreeMemory();
  static std::int64_t TotalMemory();
};
