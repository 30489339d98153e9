#pragma once

#include "base/Array.h"

class IdeaData;

inline constexpr int MATCHING_SCORE_PER_GRADE = 20, MATCHING_GRADE_MAX = 6;
/// Stand among the ids of a row of idea cards for the cards that open a meeting.
inline constexpr int CARD_TYPE_MEETING_NORMAL = 1000, CARD_TYPE_MEETING_REAL = 1001;
inline constexpr int SORT_IDEA_LIST_ORDER_RANK = 0, SORT_IDEA_LIST_ORDER_DIFFICULTY = 1,
                     SORT_IDEA_LIST_ORDER_KNOWHOW = 2;

/// How well an idea suits a genre: 0 to 120 in steps of 20. A method is rated together with the project's content.
int GetMatchingScore(IdeaData* genre, IdeaData* idea);
/// The frame of the grade sprite that stands for an idea's ranking difficulty.
int GetDifficultyGrade(int difficulty);
/// Sorts each page of cards, the highest first. Meeting cards stay, and ideas of different types never change places.
/// An unknown order, such as the result of a cancelled sort menu, changes nothing.
void SortIdeaList(Array<Array<int>>& pages, int order);
