/*
 * Reads host addresses from a text, checks them and puts them into effect. It works in two passes:
 * HostLines::Read collects the lines and throws at the first mistake, and HostLines::Apply runs
 * only after the last line has passed. It then changes Config, the replacements of
 * BackgroundRequest and the https names of Http. HOST_SETTINGS ties each name to the string it
 * fills and to the name whose line may stand in for it.
 */
#include "framework/service/HostSettings.h"

#include <algorithm>
#include <cctype>
#include <map>

#include "engine/system/Files.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/text/StringUtil.h"
#include "framework/service/BackgroundRequest.h"
#include "framework/service/Http.h"
#include "framework/service/client/ServiceUrl.h"

namespace {

struct HostSetting {
  std::string_view name;
  std::string* key;
  std::string_view follows;  // without a line of its own it takes the value of this one's line
};

constexpr HostSetting HOST_SETTINGS[] = {
    {"service", &Config::HOST_SERVICE, ""},
    {"common", &Config::HOST_COMMON, "service"},
    {"notification", &Config::HOST_NOTIFICATION, "service"},
    {"account", &Config::HOST_ACCOUNT, "service"},
    {"payment", &Config::HOST_PAYMENT, "service"},
    {"coin-log", &Config::HOST_COIN_LOG, "service"},
    {"backup", &Config::HOST_BACKUP, "service"},
    {"transfer", &Config::HOST_TRANSFER, "service"},
    {"transfer-folder", &Config::TRANSFER_FOLDER, ""},
    {"club-cloud", &Config::HOST_CLUB_CLOUD, "service"},
    {"service-test", &Config::HOST_SERVICE_TEST, ""},
    {"common-test", &Config::HOST_COMMON_TEST, "service-test"},
    {"notification-test", &Config::HOST_NOTIFICATION_TEST, "service-test"},
    {"account-test", &Config::HOST_ACCOUNT_TEST, "service-test"},
    {"download", &Config::HOST_DOWNLOAD, ""},
    {"site", &Config::HOST_SITE, ""},
    {"store", &Config::HOST_STORE, ""},
    {"portal", &Config::HOST_PORTAL, ""},
    {"portal-test", &Config::HOST_PORTAL_TEST, ""},
    {"club-guide", &Config::HOST_CLUB_GUIDE, "site"},
    {"sheets", &HostSettings::sheetHost, ""},
};
/// "https-name = old.example new.example", any number of times: a server that has another name for https.
constexpr std::string_view HTTPS_NAME = "https-name";
constexpr std::string_view LOOPBACK_HOSTS[] = {"localhost", "127.0.0.1", "[::1]"};
constexpr std::size_t FOLDER_LENGTH = 8;

std::string CheckedAddress(std::string address) {
  const std::string host = ServiceUrl::HostOf(address);
  // Plain http is accepted for loopback hosts only. The whole host is compared, so a longer name
  // that merely begins with "localhost" does not pass.
  const bool isLoopback = address.starts_with("http://") && std::ranges::count(LOOPBACK_HOSTS, host) > 0;
  if (!address.starts_with("https://") && !isLoopback) throw FormatException("an address must begin with https://");
  // A path may follow the host, but no query, user name or white space, since callers build longer
  // addresses from this one.
  if (host.empty() || address.find_first_of(" \t?@\\") != address.npos) throw FormatException("not a host's address");
  while (address.ends_with('/')) address.pop_back();
  // Slashes at the end are gone by now, so HostLines::Apply can add exactly one.
  return address;
}

std::string CheckedFolder(const std::string& folder) {
  // The parameter is unsigned because std::isalnum is undefined for negative values, which a plain
  // char can have.
  const auto isLetterOrDigit = [](unsigned char c) { return std::isalnum(c) != 0; };
  if (folder.size() == FOLDER_LENGTH && std::ranges::all_of(folder, isLetterOrDigit)) return folder;
  throw FormatException("the folder must have eight letters and digits");
}

class HostLines {
 public:
  /// Throws FormatException.
  void Read(std::string_view line) {
    // Everything from the first "#" on is dropped, so a value cannot contain one. A line that held
    // only a comment is then empty and skipped.
    line = StringUtil::Trim(line.substr(0, line.find('#')));
    if (line.empty()) return;
    const std::size_t equals = line.find('=');
    if (equals == line.npos) throw FormatException("\"name = value\" expected");
    Add(std::string(StringUtil::Trim(line.substr(0, equals))), std::string(StringUtil::Trim(line.substr(equals + 1))));
  }

  void Apply() const {
    for (const HostSetting& setting : HOST_SETTINGS) {
      // A file with a line for "service" alone also fills HOST_COMMON and the others that follow
      // it. A line of their own goes first, wherever it stands in the file. The step is taken
      // once, not along a chain, and a setting for which no line is found keeps its value.
      const auto line = values_.find(values_.contains(setting.name) ? setting.name : setting.follows);
      if (line != values_.end()) *setting.key = line->second;
    }
    // Requests are turned into https, which a server on this machine need not speak.
    for (const auto& [name, value] : values_) {
      // CheckedAddress lets http through for loopback hosts only, so no other server loses https
      // here.
      if (!value.starts_with("http://")) continue;
      // The slash closes the prefix: without it, a replacement for port 80 would also catch port
      // 8080 on the same host.
      BackgroundRequest::ReplaceAddresses("https://" + HostSettings::WithoutScheme(value) + "/", value + "/");
    }
    // The file's pairs take the place of the whole list. Without such a line the list stays as it
    // is.
    if (!httpsNames_.empty()) Http::HTTP_TO_HTTPS = httpsNames_;
  }

 private:
  void Add(const std::string& name, const std::string& value) {
    // Handled before the table and the check for duplicates, because this name may come many
    // times.
    if (name == HTTPS_NAME) return AddHttpsName(value);
    const auto setting = std::ranges::find(HOST_SETTINGS, name, &HostSetting::name);
    if (setting == std::end(HOST_SETTINGS)) throw FormatException("unknown name \"" + name + "\"");
    if (values_.contains(name)) throw FormatException("\"" + name + "\" is set twice");
    // The key is the table's name and not the argument: the map holds views, and `name` ends with
    // the call while the table's text stays.
    values_[setting->name] = setting->key == &Config::TRANSFER_FOLDER ? CheckedFolder(value) : CheckedAddress(value);
  }

  void AddHttpsName(const std::string& value) {
    const Array<std::string> names = StringUtil::Split(value, " ", true);
    if (names.Length() != 2) throw FormatException("an old and a new name expected");
    httpsNames_.emplace_back(names[0], names[1]);
  }

  std::map<std::string_view, std::string> values_;
  std::vector<std::pair<std::string, std::string>> httpsNames_;
};

}  // namespace

void HostSettings::Load() {
  const std::optional<Bytes> file = engine::Files::Read(engine::Files::DataFolder() + "/" + FILE_NAME);
  if (file) Apply(JString::New(*file));
}

void HostSettings::Apply(std::string_view text) {
  const Array<std::string> lines = StringUtil::Split(text, "\n");
  HostLines settings;
  for (int index = 0; index < lines.Length(); ++index) {
    try {
      settings.Read(lines[index]);
    } catch (const FormatException& mistake) {
      throw IllegalFileException(FILE_NAME + (", line " + std::to_string(index + 1) + ": " + mistake.Message()));
    }
  }
  settings.Apply();
}

std::string HostSettings::WithoutScheme(const std::string& address) {
  // An address without a scheme comes back unchanged.
  const std::size_t scheme = address.find("://");
  return scheme == address.npos ? address : address.substr(scheme + 3);
}
