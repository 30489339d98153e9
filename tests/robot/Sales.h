#pragma once

#include <string>

#include "base/Ref.h"

class GameRecord;
class Proposal;
class Robot;

/// Adds the leader's plan for the company's first genre to the list of proposals, for the first platform.
Ref<Proposal> PlanTitle(Robot& robot, int planQuality = 100);
/// Makes a developed `title` the current one and gives it its record, as the release does. Its sale has not started.
void ReleaseTitle(Robot& robot, const Ref<Proposal>& title);
/// The same for a new plan, developed to 120 in each parameter.
Ref<Proposal> ReleaseTitle(Robot& robot, int developPolicy);

/// What a title has achieved when its sale ends.
struct SaleResults {
  int rank = 7, review = 432, weeklyRank = 12;
  int proceeds = 123456, downloads = 1234567;
};
/// Releases a free title whose sale has just run out. The office opens its report within a few seconds.
Ref<Proposal> EndSale(Robot& robot, const SaleResults& results = {});
/// Adds the record of a title whose sale is long over.
Ref<GameRecord> AddSoldTitle(Robot& robot, const std::string& name, int developPolicy);
