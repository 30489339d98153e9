#pragma once

#include "base/Array.h"

class IdeaData;

/// How well an idea suits a genre: 0 to 120 in steps of 20.
int GetMatchingScore(IdeaData* genre, IdeaData* idea);
/// Sorts each page of idea ids, by one of the orders that the sort menu offers for ideas.
void SortIdeaList(Array<Array<int>>& pages, int order);
