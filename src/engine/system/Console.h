#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {

/// The program's text output, from any thread. Never fails.
class Console {
 public:
  static void Line(std::string_view text);
  static void Error(std::string_view text);
  /// Receives every line instead of the terminal; none gives it back. For tests.
  static void Redirect(std::function<void(std::string_view)> receiver);
};

}  // namespace engine
