/*
 * Reads memory, language and time zone from the system: sysconf, environment variables and the
 * link at /etc/localtime. The zone's name and its offset belong together, as UtcOffsetMillis knows
 * only the zone that TimeZoneId reports.
 */
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <filesystem>

#include "engine/device/DesktopDevice.h"
#include "engine/system/Clock.h"

namespace engine {

namespace {

int PresentOffsetMillis() {
  const std::time_t now = Clock::NowMillis() / 1000;
  std::tm local{};
  // localtime_r need not read TZ by itself.
  tzset();
  localtime_r(&now, &local);
  // Calendars take whole minutes, and no more than all zones of the world need.
  constexpr int FARTHEST = 14 * 60;
  // Whole minutes, then milliseconds: 20,700 seconds, or 5:45 hours, are 345 minutes and give
  // 20,700,000.
  return std::clamp(static_cast<int>(local.tm_gmtoff / 60), -FARTHEST, FARTHEST) * 60'000;
}

std::string FirstVariable(std::initializer_list<const char*> names) {
  for (const char* name : names) {
    const char* const value = std::getenv(name);
    // A variable that is set but empty counts as not set.
    if (value && *value) return value;
  }
  return {};
}

/// Language and country of "ja_JP.UTF-8" or "de:en". Empty for "C", "POSIX" and the like.
std::optional<std::array<std::string, 2>> ParseLocale(const std::string& locale) {
  const std::string name = locale.substr(0, locale.find_first_of(".@:"));
  const std::string language = name.substr(0, name.find('_'));
  // "C" has one letter and "POSIX" five, so both fall out here.
  if (language.size() != 2 && language.size() != 3) return std::nullopt;
  return std::array{language, name.size() > language.size() ? name.substr(language.size() + 1) : ""};
}

}  // namespace

std::int64_t DesktopDevice::FreeMemory() { return std::int64_t{sysconf(_SC_AVPHYS_PAGES)} * sysconf(_SC_PAGESIZE); }
std::int64_t DesktopDevice::TotalMemory() { return std::int64_t{sysconf(_SC_PHYS_PAGES)} * sysconf(_SC_PAGESIZE); }

std::array<std::string, 2> DesktopDevice::Locale() {
  const std::string locale = FirstVariable({"LC_ALL", "LC_MESSAGES", "LANG"});
  const auto messages = ParseLocale(locale);
  if (!messages) return {"en", "US"};
  // As with gettext, LANGUAGE goes first, but only where a locale is set.
  const auto wanted = ParseLocale(FirstVariable({"LANGUAGE"}));
  // LANGUAGE "ja" beside LANG "ja_JP.UTF-8" would lose the country, so the fuller one wins.
  if (!wanted || ((*wanted)[0] == (*messages)[0] && (*wanted)[1].empty())) return *messages;
  return *wanted;
}

std::string DesktopDevice::TimeZoneId() {
  if (const char* const variable = std::getenv("TZ")) {
    // Skips the colon that may lead the value.
    const std::string zone = variable + (*variable == ':');
    return zone.empty() ? "UTC" : zone;
  }
  std::error_code error;
  const std::string place = std::filesystem::read_symlink("/etc/localtime", error).string();
  const std::size_t folder = place.find("zoneinfo/");
  // 9 is the length of "zoneinfo/". When the file is no link, `place` is empty and "localtime"
  // answers.
  return folder == place.npos ? "localtime" : place.substr(folder + 9);
}

std::optional<int> DesktopDevice::UtcOffsetMillis(const std::string& zoneId) {
  // Comes first to spare the environment and the link on repeated calls.
  if (zoneId == knownZone_) return knownOffset_;
  if (zoneId != TimeZoneId()) return std::nullopt;
  knownZone_ = zoneId;
  knownOffset_ = PresentOffsetMillis();
  return knownOffset_;
}

}  // namespace engine
