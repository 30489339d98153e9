#pragma once

/// What a box of the development battle holds. Treasure.h tells what the value of each type is.
struct TreasureContents {
  static constexpr int NO_RANK = -1;

  /// Draws the contents of a box of that Treasure::TYPE_ for the project in development; `maxRank` is 1 to 5. When
  /// there is nothing of that type to give, it answers another type.
  static TreasureContents Draw(int type, int maxRank);

  int type, value, rank;
};
