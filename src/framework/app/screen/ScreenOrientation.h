#pragma once

/// How the screen is held: 0 portrait, 1 landscape right, 2 upside down, 3 landscape left.
class ScreenOrientation {
 public:
  static int Get();
  /// Takes degrees as well; any other value turns with the device.
  static void Set(int orientation);
  static bool IsSide();
  static bool IsAuto();
  /// Called at start: Reset returns to the orientation of that moment.
  static void Remember();
  static void Reset();
};
