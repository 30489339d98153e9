/*
 * Rates ideas against a genre and orders rows of idea cards. Scores come from matching grades, and
 * a method's score also depends on the content in the current proposal. Sorting looks up each
 * card's idea and works on runs of neighbouring cards of one type.
 */
#include "game/subforms/widgets/IdeaScores.h"

#include <algorithm>
#include <functional>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/AppData.h"

namespace {

const IdeaData* IdeaOfCard(int card) {
  const bool isMeeting = card == CARD_TYPE_MEETING_NORMAL || card == CARD_TYPE_MEETING_REAL;
  return isMeeting ? nullptr : DataManager::GetInstance()->ideaData_[card];
}

int IdeaSortKey(const IdeaData& idea, int order) {
  switch (order) {
    case SORT_IDEA_LIST_ORDER_RANK:
      return idea.GetRank();
    case SORT_IDEA_LIST_ORDER_DIFFICULTY:
      return idea.GetRankingDifficulty();
    case SORT_IDEA_LIST_ORDER_KNOWHOW:
      return idea.GetKnowHow();
    default:
      return 0;
  }
}

}  // namespace

int GetMatchingScore(IdeaData* genre, IdeaData* idea) {
  if (idea->type_ == IdeaData::TYPE_CONTENT) return idea->CheckMatching(genre) * MATCHING_SCORE_PER_GRADE;
  if (idea->type_ != IdeaData::TYPE_METHOD) return 0;
  const IdeaData* content = AppData::GetInstance()->proposal_->GetIdea(IdeaData::TYPE_CONTENT);
  // The proposal must already hold a content idea. Grades 3 and 4 give 6, so 120 points; 0 and 0
  // give -1, which the clamp raises to 0.
  const int grade = content->CheckMatching(genre) + idea->CheckMatching(genre) - 1;
  return std::clamp(grade, 0, MATCHING_GRADE_MAX) * MATCHING_SCORE_PER_GRADE;
}

int GetDifficultyGrade(int difficulty) {
  constexpr int DIFFICULTY_PER_GRADE = 20, BEST_GRADE = 6;
  // Whole steps of 20: 45 gives grade 2, and 120 or more gives 6.
  return std::min(difficulty / DIFFICULTY_PER_GRADE, BEST_GRADE);
}

void SortIdeaList(Array<Array<int>>& pages, int order) {
  for (Array<int>& cards : pages) {
    for (auto run = cards.begin(); run != cards.end();) {
      const IdeaData* first = IdeaOfCard(*run);
      const auto end = std::find_if_not(run + 1, cards.end(), [first](int card) {
        const IdeaData* idea = IdeaOfCard(card);
        // A meeting card has no idea, so it fails here at once and forms a run of its own, which
        // also splits ideas of one type on either side of it.
        return first && idea && idea->type_ == first->type_;
      });
      if (first) {
        // Stable, so cards with equal keys keep their order; an unknown order gives each the key
        // 0.
        std::ranges::stable_sort(run, end, std::greater(),
                                 [order](int card) { return IdeaSortKey(*IdeaOfCard(card), order); });
      }
      run = end;
    }
  }
}
