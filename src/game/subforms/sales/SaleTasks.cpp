/*
 * Measures the title on sale against the sales targets and draws the result as a meter with a
 * marker and a badge. The level for each kind of target lives in the save and is reached through
 * SaleTaskLevel. A SaleTaskGauge takes all its values when it is constructed, so later sales or
 * level changes need a new gauge; drawing only adds the frame.
 */
#include "game/subforms/sales/SaleTasks.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/games/SaleTaskData.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

namespace {

/// In percent of the target; ranks count from the worst one.
std::int64_t SaleTaskProgress(int type, int level) {
  constexpr int WORST_RANK = 999;
  const std::int64_t current = SaleTaskData::GetCurrentValue(type);
  const std::int64_t target = DataManager::GetInstance()->saleTaskData_[level]->values_[type][SaleTaskData::TASK_VALUE];
  const bool isRank = type == SaleTaskData::TYPE_GENRE_RANK || type == SaleTaskData::TYPE_WEEKLY_RANK;
  // A lower rank is better, so ranks are measured by their distance from 999: rank 144 against a
  // target of 99 gives 855 of 900, or 95. Other values are plain, 950 of 1000 being 95 as well.
  return isRank ? Div((WORST_RANK - current) * 100, WORST_RANK - target) : Div(current * 100, target);
}

/// The meter fills from the right.
int SaleTaskMarkerX(int level) {
  constexpr int LENGTH = 80, FIRST_LEVEL = 20;
  const int laterLevels = DataManager::GetInstance()->saleTaskData_.Length() - 1;
  if (level < 1 || laterLevels < 1) return LENGTH;
  // With 5 table entries the step is 60 / 4 = 15, so levels 1 to 4 lie at 60, 45, 30 and 15. Level
  // 0 is at the right end, and the check above also prevents a division by zero.
  return LENGTH - FIRST_LEVEL - (level - 1) * ((LENGTH - FIRST_LEVEL) / laterLevels);
}

}  // namespace

int& SaleTaskLevel(int type) {
  // The levels lie side by side in the save in the order of the types. The caller gets a
  // reference, so assigning to it changes the save.
  return AppData::GetInstance()->save_->ints[AppData::SAVEI_SALE_TASK_DOWNLOADS_LEVEL + type];
}

void StartGenreRankingTalk(int rank) {
  // The general talk, which names the rank, comes only when the first-time event does not start.
  if (!StartEvent(EventIds::EV_FIRST_GENRE_RANKING)) StartEvent(EventIds::EV_GENRE_RANKING, std::to_string(rank));
}

SaleTaskGauge::SaleTaskGauge(int type) : level_(SaleTaskLevel(type)) {
  constexpr int NEAR_PROGRESS = 95;
  // Above the last level there is no target to look up, so the other fields keep their defaults.
  if (level_ > SaleTaskData::MAX_LEVEL) return;
  ratio_ = SaleTaskData::GetGaugeRatio(type);
  markerX_ = SaleTaskMarkerX(level_);
  isReached_ = SaleTaskData::CheckTerm(type, level_);
  isNear_ = SaleTaskProgress(type, level_) >= NEAR_PROGRESS;
}

void SaleTaskGauge::DrawSaleTaskGauge(Graphics& g, int x, int y, int frame) const {
  constexpr int CENTER = Graphics::ANCHOR_CENTER;
  ResourceManager& common = *AppData::GetInstance()->resCom_;
  const int filled = Graph::Easing(0, ratio_, FILL_FRAMES, frame, 80);
  AppData::DrawHorizontalMeter(g, RESCOM_SEB_SALE_TASK_GAUGE, x, y, filled, Graphics::ANCHOR_RIGHT);
  if (level_ > SaleTaskData::MAX_LEVEL) {
    return common.DrawSebAnchor(g, x + 43, y + 6, RESCOM_SEB_TASK_ALL_CLEAR, CENTER | Graphics::ANCHOR_MIDDLE);
  }

  common.DrawSeb(g, x + markerX_, y - 6, RESCOM_SEB_TASK_MARKER);
  AppData::DrawNumImage(g, level_, RESCOM_SEB_NUM01, x + markerX_ + 1, y - 6, 0, CENTER, 1, 1);
  // The badge waits until the meter is full. A reached target usually counts as near as well, so
  // isReached_ decides between the two.
  if (frame < FILL_FRAMES || (!isReached_ && !isNear_)) return;
  common.DrawSebAnchor(g, x + 43, y - 3, isReached_ ? RESCOM_SEB_TASK_CLEAR : RESCOM_SEB_TASK_NEAR, CENTER);
}
