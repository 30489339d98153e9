#pragma once

#include <string>

class Http {
 public:
  /// The address as it is asked for: over https when the build says so.
  static std::string GetHttpsUrl(std::string url);
};
