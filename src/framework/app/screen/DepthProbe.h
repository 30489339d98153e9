#pragma once

/// Measures the depth buffer's precision with a test drawing.
class DepthProbe {
 public:
  /// With the application's next update.
  static void Queue();

 private:
  /// Tells Offscreen.
  static void Run();
  static bool TellsRowsApart();
};
