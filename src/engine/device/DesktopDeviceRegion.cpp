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

}  // namespace

std::int64_t DesktopDevice::FreeMemory() { return std::int64_t{sysconf(_SC_AVPHYS_PAGES)} * sysconf(_SC_PAGESIZE); }
std::int64_t DesktopDevice::TotalMemory() { return std::int64_t{sysconf(_SC_PHYS_PAGES)} * sysconf(_SC_PAGESIZE); }

std::array<std::string, 2> DesktopDevice::Locale() {
  for (const char* variable : {"LC_ALL", "LANG"}) {
    const char* const value = std::getenv(variable);
    const std::string locale = value ? value : "";
    if (locale.size() >= 5 && locale[2] == '_') return {locale.substr(0, 2), locale.substr(3, 2)};
  }
  return {"ja", "JP"};
}

std::string DesktopDevice::TimeZoneId() {
  const char* const variable = std::getenv("TZ");
  std::string zone = variable ? variable : "";
  if (zone.starts_with(':')) zone.erase(0, 1);
  if (!zone.empty()) return zone;

  std::error_code error;
  const std::string place = std::filesystem::read_symlink("/etc/localtime", error).string();
  const std::size_t folder = place.find("zoneinfo/");
  return folder == place.npos ? "Asia/Tokyo" : place.substr(folder + 9);
}

std::optional<int> DesktopDevice::RawOffsetMillis(const std::string& zoneId) {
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

}  // namespace engine
