#pragma once

class Graphics;

/// The banner that crosses the view when a trophy is earned. It shows the first of the company's trophyEvent_, which
/// counts as achieved when the banner has gone.
struct TrophyBanner {
  /// Once a tick.
  static void Update();
  static void Draw(Graphics& g);
};
