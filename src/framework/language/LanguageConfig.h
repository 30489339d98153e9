#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

/// Which languages a build offers, and in which order. Its file, "config.inf":
///
///     ; a comment
///     [config]
///     version = 1
///     [global settings]         the flags of every language that has none
///     flag = switch|create
///     [language settings.mu]    with .ja, .en or .mu a section is for that kind of build only
///     code = fr                 "!fr" disables it
///     priority = 1              give one to every language that is listed, or to none
///     flag = switch
class LanguageConfig {
 public:
  enum Flag { Switch = 1, Create = 2, Disable = 4, Empty = 255 };

  struct Settings {
    bool Check(Flag flag) const { return (flag_ & flag) != 0; }

    std::string code_;   // in lower case
    int priority_ = -1;  // higher first; -1: not set
    int flag_ = Empty;
  };

  /// Throws FormatException at the first faulty line; what was read before it stays.
  void Load(std::span<const std::uint8_t> content);
  /// Settings missing from the file get the defaults of the build, which favour the current language.
  Settings GetLanguageSettings(const std::string& code) const;

  int version_ = 0;
  /// The build has "language.dat". Without it there is one language only.
  bool enable_ = false;

 private:
  enum class Section { Skipped, Config, Global, Language };

  /// False for a faulty line.
  bool ReadValue(Section section, std::string_view line);
  bool ReadLanguageValue(const std::string& key, std::string_view value);
  Settings GetDefaults(const std::string& base) const;

  int flag_ = Empty;
  std::vector<Settings> settings_;
};
