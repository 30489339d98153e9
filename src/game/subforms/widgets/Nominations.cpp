/*
 * Turns a game's winning rate into a grade, after rejecting genres the award doesn't judge.
 */
#include "game/subforms/widgets/Nominations.h"

#include "game/data/tables/games/AwardData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"

int GetNominateEval(AwardData& award, const GameRecord& game) {
  constexpr int HIGHEST_BAD_RATE = 50, HIGHEST_GOOD_RATE = 80;
  if (!award.Judges(game.genreId_)) return NOMINATE_EVAL_REJECT;
  const int rate = Player::GetWinningRate(&award, game.bestEntryScore_);
  // Both limits belong to the lower grade: 50 is bad, 80 good, 81 very good.
  if (rate <= HIGHEST_BAD_RATE) return NOMINATE_EVAL_BAD;
  return rate <= HIGHEST_GOOD_RATE ? NOMINATE_EVAL_GOOD : NOMINATE_EVAL_VERY_GOOD;
}
