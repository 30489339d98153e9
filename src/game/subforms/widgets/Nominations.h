#pragma once

class AwardData;
class GameRecord;

enum NominateEval : int {
  NOMINATE_EVAL_VERY_GOOD,
  NOMINATE_EVAL_GOOD,
  NOMINATE_EVAL_BAD,
  NOMINATE_EVAL_REJECT,
  NOMINATE_EVAL_END
};
/// A game's chance at an award, as a NominateEval.
int GetNominateEval(AwardData& award, const GameRecord& game);
