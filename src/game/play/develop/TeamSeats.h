#pragma once

#include "game/model/office/Vector2D.h"

/// Where the members of a team sit in the battle's staff area, seen from its top left. Up to six share one centred row,
/// larger teams fill two. `index` is the position in a team of `count`.
class TeamSeats {
 public:
  static constexpr int ROW_LENGTH = 6;

  /// The corner from which effects are placed.
  static Vector2D Origin(int index, int count);
  /// The corner of the member's box. In a large team the back row is drawn a little above its origin.
  static Vector2D Box(int index, int count);
};
