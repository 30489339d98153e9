#pragma once

#include <string>

#include "framework/runtime/geometry/Point.h"

class Graphics;

/// The sign-in of consoles.
class XboxManager {
 public:
  static void Create() {}
  static void Initialize() {}
  static void Update() {}
  static void Finish() {}
  static void DrawGamerTag(Graphics& /*g*/, Point /*offset*/ = {}) {}

  /// From a worker: tells that the start failed, and returns a second after the player has asked to try again.
  static void ShowErrorDialog(const std::string& title, int code);
};
