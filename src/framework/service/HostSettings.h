#pragma once

#include <string>
#include <string_view>

/// The file in the data folder that names real servers. Each line is "name = value"; "#" begins a comment. The values
/// go into the HOST_ keys of Config. HostSettings.cpp lists the names.
class HostSettings {
 public:
  static constexpr const char* FILE_NAME = "hosts.txt";

  /// The web app that publishes translators' sheets, for debug builds. Empty unless the file names it.
  static inline std::string sheetHost;

  /// At start, before addresses are built from the hosts. Nothing when there is no such file.
  static void Load();
  /// Throws IllegalFileException, which names the line, for any mistake; nothing has changed then.
  static void Apply(std::string_view text);

  /// "host:8443/folder" of "https://host:8443/folder", for callers that add the scheme themselves.
  static std::string WithoutScheme(const std::string& address);
};
