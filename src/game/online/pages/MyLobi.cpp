/*
 * Opens a chat page or the score ranking. For the ranking, Open first submits the scores from
 * GetScoreList, then shows the table.
 */
#include "game/online/pages/MyLobi.h"

#include "game/online/pages/AccountPages.h"
#include "game/online/pages/RankingForm.h"
#include "game/screens/AppData.h"

MyLobi* MyLobi::GetInstance() {
  if (!instance_) instance_ = new MyLobi;
  return static_cast<MyLobi*>(instance_);
}

LobiManager::ScoreLists MyLobi::GetScoreList() {
  // Each entry is a ranking number and its score, in the order Open reads them.
  return {Array<std::int64_t>{RANKING_NUMBER_PLAY_POINT, AppData::GetInstance()->GetHighScore()}};
}

void MyLobi::Open(int type, int number) {
  // An empty address opens nothing.
  if (type == TYPE_CHAT && !CHAT_URL.at(number).empty()) AccountPages::Open(CHAT_URL.at(number));
  if (type != TYPE_RANKING) return;
  for (const Array<std::int64_t>& score : GetScoreList()) {
    RankingForm::DoProcRanking(RankingForm::PROC_TYPE_SET, std::to_string(score[0]), std::to_string(score[1]));
  }
  RankingForm::DoProcRanking(RankingForm::PROC_TYPE_OPEN, std::to_string(RANKING_NUMBER_PLAY_POINT), "0");
}
