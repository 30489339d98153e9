#pragma once

#include <string>

/// The sign-in of consoles.
class XboxManager {
 public:
  /// From a worker: tells that the start failed, and returns a second after the player has asked to try again.
  static void ShowErrorDialog(const std::string& title, int code);
};
