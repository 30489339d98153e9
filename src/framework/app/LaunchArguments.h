#pragma once

#include <string>
#include <string_view>
#include <vector>

/// The text with which the program was launched, in words. Double quotes keep blanks together.
class LaunchArguments {
 public:
  static std::vector<std::string> Split(std::string_view text);
};
