#pragma once

#include "game/data/tables/BaseData.h"

/// A booth at the game exhibition.
class GameFestData : public BaseData {
 public:
  static constexpr int ICON_WIDTH = 30, ICON_HEIGHT = 30;
  /// The lowest and highest rank of the items found, by the exhibition's rank.
  static inline const Array<Array<int>> ITEM_RANK_RANGE_TABLE{{1, 3}, {1, 3}, {2, 3}, {2, 3}, {3, 4}, {4, 5}, {5, 5}};

  void Load(StringArrayStream& columns) override;

  void DrawIcon(Graphics& g, int x, int y) const;

  int rank_ = 0;
  int cost_ = 0, currency_ = 0;
  Array<Array<int>> guests_;
  Array<int> helperRates_;
};
