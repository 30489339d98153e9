#pragma once

#include "game/data/tables/BaseData.h"

/// What may happen to a title after its release.
class ReleaseEventData : public BaseData {
 public:
  static constexpr int TYPE_GOOD_EVENT = 0, TYPE_BAD_EVENT = 1;
  static constexpr int FLAG_MANNERISM = 1;

  void Load(StringArrayStream& columns) override;

  /// Its weight in the draw at this company rank.
  int GetHitRate(int rank) const;

  int upRate_ = 0;       // downloads in percent; 100 changes nothing
  Array<int> termRank_;  // first and last company rank
  Array<int> hitRate_;   // the weights at those ranks
  int type_ = 0;
  int execEvent_ = 0;
  int mannerismCount_ = 0;  // releases in a row with the same ideas that it needs
};
