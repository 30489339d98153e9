#pragma once

#include <string>
#include <string_view>

/// Values for query strings and forms. All but "*-._" is percent-encoded, letters and digits too; a blank becomes "+".
class URLEncoder {
 public:
  static std::string Encode(std::string_view text, std::string_view encoding = "UTF-8");
};
