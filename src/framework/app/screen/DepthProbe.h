#pragma once

/// Finds out how finely the device tells depths apart, by drawing with it.
class DepthProbe {
 public:
  /// With the application's next update.
  static void Queue();

 private:
  /// Tells Offscreen.
  static void Run();
  static bool TellsRowsApart();
};
