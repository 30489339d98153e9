#pragma once

class Graphics;

/// The slot window that spins through what may happen to a title on sale, stops on one event and starts it. It shows
/// the first of the company's releaseEvent_.
struct ReleaseRoulette {
  /// Once a tick.
  static void Update();
  static void Draw(Graphics& g);
  /// This week's event isn't known yet. Its boost would take the place of one that is paid for now.
  static bool IsTelling();
};
