#pragma once

#include <initializer_list>

#include "base/Array.h"

class Robot;

/// Applies to these players of the local service, lets them accept, and fetches the list. Their bonuses are still due.
void MakeFriends(std::initializer_list<int> friendIds);
/// Reports enough play time for a first applicant, and fetches the list.
void AttractApplicant();
/// Runs the steps `modes` of the friend-data exchange to their end; answers its result.
int RunExchange(Robot& robot, int modes, Array<int> info = {});
