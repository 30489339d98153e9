#pragma once

/// Finds out how finely the device tells depths apart, by drawing with it.
class DepthProbe {
 public:
  /// Tells Offscreen.
  static void Run();

 private:
  static bool TellsRowsApart();
};
