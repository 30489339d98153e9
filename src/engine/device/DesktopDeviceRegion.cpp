#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "engine/device/DesktopDevice.h"
#include "engine/system/Files.h"

namespace engine {

namespace {

constexpr std::string_view ZONE_FOLDER = "/usr/share/zoneinfo/";

/// Seconds east of UTC from the rule that ends a zone file, such as "JST-9" or "<+0545>-5:45".
std::optional<int> OffsetOfRule(const std::string& rule) {
  const std::size_t afterName = rule.starts_with('<') ? rule.find('>') + 1 : rule.find_first_of("+-0123456789");
  if (rule.empty() || afterName == 0 || afterName >= rule.size()) return std::nullopt;
  const bool east = rule[afterName] == '-';
  int parts[3] = {}, part = 0;
  for (std::size_t i = afterName + (east || rule[afterName] == '+'); i < rule.size(); ++i) {
    if (rule[i] == ':' && part < 2) {
      ++part;
    } else if (rule[i] >= '0' && rule[i] <= '9') {
      parts[part] = parts[part] * 10 + rule[i] - '0';
    } else {
      break;
    }
  }
  const int seconds = parts[0] * 3600 + parts[1] * 60 + parts[2];
  return east ? seconds : -seconds;
}

/// Milliseconds; none for an unknown zone.
std::optional<int> FindRawOffset(const std::string& zoneId) {
  if (zoneId == "UTC") return 0;
  if (zoneId == "Asia/Tokyo") return 9 * 3'600'000;
  if (zoneId.empty() || zoneId.find("..") != zoneId.npos) return std::nullopt;
  const std::string file = std::string(ZONE_FOLDER) + zoneId;
  const std::optional<Bytes> content = Files::Size(file) > 0 ? Files::Read(file) : std::nullopt;
  if (!content) return std::nullopt;
  const std::string text(content->begin(), content->end());
  const std::size_t end = text.rfind('\n'),
                    start = end == 0 || end == text.npos ? text.npos : text.rfind('\n', end - 1);
  if (!text.starts_with("TZif") || start == text.npos) return std::nullopt;
  const std::optional<int> seconds = OffsetOfRule(text.substr(start + 1, end - start - 1));
  return seconds ? std::optional(*seconds * 1000) : std::nullopt;
}

std::string FirstVariable(std::initializer_list<const char*> names) {
  for (const char* name : names) {
    const char* const value = std::getenv(name);
    if (value && *value) return value;
  }
  return {};
}

/// Language and country of "ja_JP.UTF-8" or "de:en". Empty for "C", "POSIX" and the like.
std::optional<std::array<std::string, 2>> ParseLocale(const std::string& locale) {
  const std::string name = locale.substr(0, locale.find_first_of(".@:"));
  const std::string language = name.substr(0, name.find('_'));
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
  if (!wanted || ((*wanted)[0] == (*messages)[0] && (*wanted)[1].empty())) return *messages;
  return *wanted;
}

std::string DesktopDevice::TimeZoneId() {
  const char* const variable = std::getenv("TZ");
  std::string zone = variable ? variable : "";
  if (zone.starts_with(':')) zone.erase(0, 1);
  if (!zone.empty()) return zone;

  std::error_code error;
  const std::string place = std::filesystem::read_symlink("/etc/localtime", error).string();
  const std::size_t folder = place.find("zoneinfo/");
  return folder == place.npos ? "UTC" : place.substr(folder + 9);
}

std::optional<int> DesktopDevice::RawOffsetMillis(const std::string& zoneId) {
  if (zoneId != knownZone_) {
    knownOffset_ = FindRawOffset(zoneId);
    knownZone_ = zoneId;
  }
  return knownOffset_;
}

}  // namespace engine
