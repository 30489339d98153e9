#pragma once

#include "base/Ref.h"

class AwardData;
class GameRecord;

enum NominateEval : int {
  NOMINATE_EVAL_VERY_GOOD,
  NOMINATE_EVAL_GOOD,
  NOMINATE_EVAL_BAD,
  NOMINATE_EVAL_REJECT,
  NOMINATE_EVAL_END
};
/// What the jury has made of a game: its chance at the award, as a NominateEval.
int GetNominateEval(AwardData& award, const Ref<GameRecord>& game);
