#pragma once

namespace engine {

class Window;

enum class Orientation { Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4, Auto = 5 };

/// The window as the application sees it: constant within a frame, in pixels, never 0.
class Screen {
 public:
  static int Width();
  static int Height();
  /// Exactly this size from the next frame on. The flag is only kept: the window stays a window.
  static void SetResolution(int width, int height, bool fullscreen);
  /// Called by the player: takes over what was asked for and how big the window is now.
  static void BeginFrame(Window& window);

  static bool Fullscreen();
  static void SetFullscreen(bool on);
  static Orientation GetOrientation();
  static void SetOrientation(Orientation orientation);
  static bool AutorotateToPortrait();

  /// Frames a second that the player keeps; 0 or less: as many as the display shows.
  static int TargetFrameRate();
  static void SetTargetFrameRate(int framesPerSecond);
  /// Refreshes of the display that a frame waits for.
  static int VSync();
  static void SetVSync(int interval);

  /// Whether the display stays on although no key is pressed.
  static void KeepAwake(bool on);
};

}  // namespace engine
