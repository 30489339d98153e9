#pragma once

class Graphics;
class MyFormBase;

/// What the two mini-games share: an upright screen, one area for drags, and the right soft key to leave.
struct MiniGames {
  static void Open(MyFormBase& game);
  static bool Update(MyFormBase& game);
  /// With `idleFlags` over the view; once a drag has begun on it, with `dragFlags` and without bounds.
  static void AddDragArea(Graphics& g, int idleFlags, int dragFlags);
};
