/*
 * Loads a release event and works out its draw weight from the company rank.
 */
#include "game/data/tables/events/ReleaseEventData.h"

#include "framework/runtime/math/Graph.h"
#include "game/data/tables/StringArrayStream.h"

void ReleaseEventData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, upRate_, termRank_, hitRate_, type_, execEvent_, mannerismCount_);
}

int ReleaseEventData::GetHitRate(int rank) const {
  if (rank < termRank_[0]) return 0;
  // With ranks 3 to 8, rank 5 lies at step 2 of 5.
  return Graph::Easing(hitRate_[0], hitRate_[1], termRank_[1] - termRank_[0], rank - termRank_[0], 0);
}
