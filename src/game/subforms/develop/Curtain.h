#pragma once

#include <string_view>

class Graphics;
class MyFormBase;

// The curtain that falls over the battle between its steps, and the banner that slides in over it.

/// In this many frames the curtain falls, or rises.
inline constexpr int CURTAIN_FRAMES = 10;

/// Hanging at `frame` of its fall. Counting the frames backward raises it.
void DrawFallingCurtain(Graphics& g, int frame);
/// At `frame` of a rise that starts fast.
void DrawRisingCurtain(Graphics& g, int frame);

class CurtainBanner {
 public:
  /// True when select dismisses it. A press while it slides only brings it in.
  bool Update(bool pressed);
  /// With the mark of the screen, which waits for a press all the while.
  void Draw(Graphics& g, std::string_view text, const MyFormBase& screen) const;

 private:
  static constexpr int SLIDE_FRAMES = 5;

  int frame_ = 0;
};
