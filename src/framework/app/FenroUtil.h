#pragma once

#include <string>

class FenroUtil {
 public:
  /// Whether the engine has this version, such as "2021.3.11", or a later one.
  static bool CheckFenroVersion(const std::string& version);
};
