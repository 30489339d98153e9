#pragma once

#include <string>

namespace engine {

enum class Orientation { Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4, Auto = 5 };

/// The window as the application sees it: constant within a frame, in pixels, never 0.
class Screen {
 public:
  static int Width();
  static int Height();
  /// Exactly this size from the next frame on.
  static void SetResolution(int width, int height, bool fullscreen);

  static bool Fullscreen();
  static void SetFullscreen(bool on);
  static Orientation GetOrientation();
  static void SetOrientation(Orientation orientation);
  static bool AutorotateToPortrait();

  /// Frames a second that the player keeps; 0 or less: as many as the display shows.
  static int TargetFrameRate();
  static void SetTargetFrameRate(int framesPerSecond);
  static int VSync();
  static void SetVSync(int interval);

  static void KeepAwake();
  static int AntiAliasSamples() { return 0; }
  static int QualityLevel() { return 0; }
};

}  // namespace engine
