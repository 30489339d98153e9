/*
 * Measures the title in the world's proposal_ against the sales targets. GetCurrentValue fetches
 * the figure for a type, and ReachesTarget compares it with the target in the row of a level, for
 * both the check of a single level and the gauge. Levels are row indexes, and row 0 serves the
 * gauge as the starting point of level 1.
 */
#include "game/data/tables/games/SaleTaskData.h"

#include "base/Numbers.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/model/projects/Proposal.h"

namespace {

// Of the gauge's length the first level takes a fixed part; the other levels share the rest.
constexpr int GAUGE_FIRST_LEVEL = 20, GAUGE_OTHER_LEVELS = 60;

bool IsRankTask(int type) { return type == SaleTaskData::TYPE_GENRE_RANK || type == SaleTaskData::TYPE_WEEKLY_RANK; }

std::int64_t TaskTarget(int type, int level) {
  return rows::Tables().saleTaskData_[level]->values_[type][SaleTaskData::TASK_VALUE];
}

bool ReachesTarget(int type, std::int64_t value, int level) {
  // For ranks a smaller number is better, so the target is an upper limit.
  return IsRankTask(type) ? value <= TaskTarget(type, level) : value >= TaskTarget(type, level);
}

}  // namespace

void SaleTaskData::Load(StringArrayStream& columns) { columns.Read(id_, level_, values_); }

std::int64_t SaleTaskData::GetCurrentValue(int type) {
  const Ref<Proposal>& title = rows::World().proposal_;
  switch (type) {
    case TYPE_DOWNLOADS:
      return title->GetTotalDownloads();
    case TYPE_GENRE_RANK:
      return title->rank_;
    case TYPE_PROCEEDS:
      return title->totalProceeds_;
    case TYPE_REVIEW:
      return title->review_;
    case TYPE_WEEKLY_RANK:
      return title->bestWeeklyRank_;
    default:
      return 0;
  }
}

bool SaleTaskData::CheckTerm(int type, int level) {
  // Refuses before the table is touched. The comparison with TYPE_DOWNLOADS shuts out that type
  // along with negative ones.
  if (level > MAX_LEVEL || type <= TYPE_DOWNLOADS || type >= TYPE_END) return false;
  return ReachesTarget(type, GetCurrentValue(type), level);
}

int SaleTaskData::GetGaugeRatio(int type) {
  const std::int64_t current = GetCurrentValue(type);
  const int levels = rows::Tables().saleTaskData_.Length();
  // Ends as the first level that isn't reached. A later level that happens to be met doesn't
  // count.
  int next = 1;
  while (next < levels && ReachesTarget(type, current, next)) ++next;
  // With every level reached there is no next row to measure against.
  if (next >= levels) return 100;

  const int cleared = next - 1;
  // With 21 rows this is 60 / 20 = 3.
  const int segment = GAUGE_OTHER_LEVELS / (levels - 1);
  const std::int64_t from = TaskTarget(type, cleared), to = TaskTarget(type, next);
  // Also works for ranks, where both differences are negative: from 100 to 50 with a current 80 it
  // is -3000 / -50, so 60 percent remain.
  const std::int64_t remainingRatio = Div((to - current) * 100, to - from);
  // With 21 rows, 3 levels cleared and 60 percent remaining, 26 lie behind and 40 percent of 3
  // adds 1. That length of 27 out of 80 shows as 33 percent.
  const int behind = cleared >= 1 ? GAUGE_FIRST_LEVEL + (cleared - 1) * segment : 0;
  const int ahead = cleared >= 1 ? segment : GAUGE_FIRST_LEVEL;
  const int length = behind + static_cast<int>((100 - remainingRatio) * ahead / 100);
  const int ratio = length * 100 / (GAUGE_FIRST_LEVEL + GAUGE_OTHER_LEVELS);
  rows::Trace("------\none_level_length = ", segment, "\nclearLevel = ", cleared, "\nnextLevel = ", next,
              "\ncurrentValue = ", current, "\nclearLevelValue = ", from, "\nnextLevelValue = ", to,
              "\nremainingValue = ", to - current, "\nvalueToNextLevel = ", to - from,
              "\nremainingRatio = ", remainingRatio, "\ngaugeLength = ", length, "\ngaugeRatio = ", ratio);
  return ratio;
}

std::int64_t SaleTaskData::GetHardMaxLevelValue(int type) {
  // Rows count from 0, so the last level is one less than their number.
  return TaskTarget(type, rows::Tables().saleTaskData_.Length() - 1);
}
