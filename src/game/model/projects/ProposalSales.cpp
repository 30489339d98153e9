/*
 * Runs the sale of a title from its release until its time is used up. StartSales() sets the
 * periods' download targets, the price and the first weekly rank; then UpdateSales() works tick by
 * tick, selling batches, paying the player and renewing the ranks. AdvanceTime() drains restTime_
 * separately, and GetPeriod() derives the period from it, so both have to be called as the sale
 * goes on. A new period brings a review and, at some of them, the end of a boost and a chance of a
 * release event.
 */
#include <algorithm>
#include <limits>
#include <numeric>

#include "base/Numbers.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/math/FastMath.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/GameWorld.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ManagementData.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/Counter.h"
#include "game/screens/toolkit/Lib.h"

namespace {

// In ticks
constexpr int PERIOD_TICKS = 80, BATCH_TICKS = 10, SALE_END_TICKS = 60;
constexpr int MILESTONE_TICKS = 100, NEW_RECORD_TICKS = 100, REVIEW_BALLOON_TICKS = 49;

constexpr int BEST_RANK = 1, WORST_RANK = 999;
/// Genres up to this rank have a harder time in the weekly chart and with reviewers.
constexpr int PLAIN_GENRE_RANK_MAX = 3;

// The columns of the table below. A paid title earns 60 more per thousand downloads but gets a
// tenth of them.
constexpr int DEVELOP_POLICY_EFFECT_PRICE = 0, DEVELOP_POLICY_EFFECT_DL = 1;
/// By policy: what it adds to the price, and its downloads in percent.
constexpr std::array<std::array<int, 2>, 3> DEVELOP_POLICY_EFFECTS{{{60, 10}, {0, 100}, {0, 100}}};

/// The share of the peak that a period sells.
float DownloadsRateOf(int period) {
  // The sine becomes a share from 0 to 1: period 2 at 90 degrees is the peak with 1, period 0 has
  // about 0.29 and period 9 about 0.14.
  static const Array<float> DEGREES{-25, 15, 90, 40, 10, -10, -25, -35, -43, -46};
  return (FastMath::Sin(DEGREES[period]) + 1) * 0.5f;
}

/// The first kinds of hardware damp a period's downloads from `start` on: `span` more reach the `limit`.
struct DownloadCeiling {
  int start, limit, span;
};
// Indexed by the hardware's id. For id 0 the damping sets in at a target of 1000000, and 6000000
// comes down to 1500000.
constexpr std::array<DownloadCeiling, 2> DOWNLOAD_CEILINGS{{{1000000, 1500000, 5000000}, {7500000, 8200000, 3000000}}};

struct DownloadMilestone {
  int flag;
  std::int64_t downloads;
  std::string_view text;
};
// Ascending, since CheckMilestones() announces the first one that is due and stops; a title that
// passes two at once shows the second a tick later.
constexpr std::array<DownloadMilestone, 3> DOWNLOAD_MILESTONES{{
    {Proposal::FLAG_MILLION_SELLER, 1000000, "100万DL!!"},
    {Proposal::FLAG_10000000_SELLER, 10000000, "1000万DL!!"},
    {Proposal::FLAG_100000000_SELLER, 100000000, "1億DL!!"},
}};

/// The periods whose start ends each boost and may bring a release event; the chance of one that could also come later.
constexpr std::array<int, 3> RELEASE_EVENT_PERIODS{2, 5, 8};
constexpr int RELEASE_EVENT_RATE = 50;

// A user's review strays from the critics' by one of the values. The rates are percent, for a title that is at least
// as good as the one before and for one that is not.
constexpr int REVIEW_WIN = 0, REVIEW_LOSE = 1;
constexpr std::array<int, 5> REVIEW_RANDOM_VALUES{3, 2, 1, 0, -1};
// Each row has to add up to 100, or the draw in DrawReviewCorrection() could run past its end.
constexpr std::array<std::array<int, 5>, 2> REVIEW_RATES{{{8, 12, 15, 60, 5}, {3, 4, 7, 68, 18}}};
constexpr int REVIEW_POINT_MIN = 1, REVIEW_POINT_MAX = 5;

// The lower bound of 1 keeps the divisor in GetDownloadsRatio() from being zero, the upper one
// keeps the cast in range.
int AsDownloadTarget(std::int64_t downloads) {
  return static_cast<int>(std::clamp<std::int64_t>(downloads, 1, std::numeric_limits<int>::max()));
}

void CountDownTicks(int& ticks) { ticks = std::max(ticks - 1, 0); }

/// The newest record is that of the title on sale.
Ref<GameRecord> PreviousRelease() {
  const Player& player = *GameWorld::GetInstance()->player_;
  return player.GetPrevGameRecord(player.GetLastGameRecord());
}

// Stays a fraction so that close titles can be told apart: a status of 500 gives 3.35. Review()
// makes whole points of it.
float ReviewValueOf(const Array<int>& params) {
  return static_cast<float>(GameRecord::GetGameStatus(GameRecord::GAME_STATUS_TYPE_REVIEW, params)) / 250 + 1.35f;
}

int DrawReviewCorrection(float value) {
  constexpr int WOBBLE_RATE = 10;
  const Ref<GameRecord> previous = PreviousRelease();
  const bool wins = !previous || value >= ReviewValueOf(previous->params_);
  const std::array<int, 5>& rates = REVIEW_RATES[wins ? REVIEW_WIN : REVIEW_LOSE];
  std::size_t drawn = 0;
  // Walks along the row: for a win, a draw of 25 leaves 17 after the 8 and 5 after the 12, which
  // is below 15, so the correction is 1.
  for (int draw = Lib::Random(100); draw >= rates[drawn]; ++drawn) draw -= rates[drawn];
  int correction = REVIEW_RANDOM_VALUES[drawn];
  if (!wins && Lib::Random(100) < WOBBLE_RATE) correction += Lib::Random(2) == 0 ? 1 : -1;
  Log::Info((wins ? "レビュー勝ち: ﾗﾝﾀﾞﾑ補正値 = " : "レビュー負け: ﾗﾝﾀﾞﾑ補正値 = ") + std::to_string(correction));
  return correction;
}

/// Whether a plain genre loses one point of a good review. On the first hardware it runs a second risk.
bool DrawPlainGenrePenalty(int hardwareId) {
  constexpr int RATE = 40, FIRST_HARDWARE_RATE = 20;
  // On the first hardware the risks add up to 52 percent: 40, and 20 percent of the remaining 60.
  if (Lib::Random(100) < RATE) return true;
  return hardwareId == 0 && Lib::Random(100) < FIRST_HARDWARE_RATE;
}

}  // namespace

// The course of the sale

void Proposal::StartSales() {
  GameWorld& world = *GameWorld::GetInstance();
  // Has to come before UpdateWeeklyRank(): with no time left GetPeriod() would answer with the
  // last period instead of the first.
  restTime_ = SALES_TIME;
  for (int period = 0; period < PERIODS_NUM; ++period) {
    periodDownloads_[period] = 0;
    periodMaxDownloads_[period] = GetBasePeriodMaxDownloads(period);
  }
  DecidePrice();
  Log::Info("単価 = " + std::to_string(price_));

  bestWeeklyRank_ = std::numeric_limits<int>::max();
  UpdateWeeklyRank();
  review_ = totalReview_ = reviewsNum_ = 0;
  frame_ = weeklyRankFrame_ = 0;

  world.player_->PrepareReleaseEvent();
  world.save_->ints[GameWorld::SAVEI_RELEASE_EVENT_EXE_COUNT] = 0;
  BitOn(FLAG_SALE_START);
  world.player_->BitOff(Player::FLAG_IMPROVEMENT_EXECUTED | Player::FLAG_ADVERT_EXECUTED);
}

/// By the parameters at the release: a load decides it again, and a tune-up may have raised the title's own since.
void Proposal::DecidePrice() {
  const Array<int>& params = GameWorld::GetInstance()->player_->GetLastGameRecord()->params_;
  price_ = GameRecord::GetGameStatus(GameRecord::GAME_STATUS_TYPE_PRICE, params) +
           DEVELOP_POLICY_EFFECTS.at(developPolicy_)[DEVELOP_POLICY_EFFECT_PRICE];
}

// Downloads tell a finished sale from one that never began, since each batch sells at least one.
// After the end frame_ counts up to the limit that IsSaleEnd() checks.
void Proposal::UpdateSales() {
  CountDownTicks(fukidashiFrame_);
  CountDownTicks(newRecordFrame_);
  if (IsSaling()) return UpdateRunningSale();
  if (GetTotalDownloads() >= 1) {
    frame_ = std::min(frame_ + 1, SALE_END_TICKS);
    return;
  }
  Log::Info("Proposal.updateSales: 販売開始されてなかったので、販売開始");
  StartSales();
}

void Proposal::UpdateRunningSale() {
  const int period = GetPeriod();
  // Sells before the ranks and milestones are updated, so that they see this tick's downloads.
  if (frame2_ % BATCH_TICKS == 0) SellBatch(period);
  UpdateRank();
  CheckMilestones();
  UpdateWeeklyRank();
  ++weeklyRankFrame_;
  // Period 0 isn't greater than the initial oldPeriod_, so it starts without a review; the one
  // that closes the sale comes from AdvanceTime().
  if (period > oldPeriod_) StartPeriod(period);
  oldPeriod_ = period;
  CountDownTicks(reviewPointFukidashiFrame_);
  CountUp(frame2_);
}

void Proposal::SellBatch(int period) {
  GameWorld& world = *GameWorld::GetInstance();
  const int scatter = GameWorld::Random(-5, 5);
  // An eighth of the period's target: 8000 gives about 1000. With a small target the scatter could
  // go below zero, hence the minimum.
  const int downloads = std::max(1, periodMaxDownloads_[period] / (PERIOD_TICKS / BATCH_TICKS) + scatter);
  periodDownloads_[period] = AsDownloadTarget(std::int64_t{periodDownloads_[period]} + downloads);

  std::int64_t& record = world.save_->lngs[GameWorld::SAVEL_DOWNLOADS_MAX];
  if (GetTotalDownloads() > record) {
    record = GetTotalDownloads();
    // The flag limits the notice to the first time, while the record goes on rising with each
    // batch.
    if (!Check(FLAG_NEW_RECORD)) newRecordFrame_ = NEW_RECORD_TICKS;
    BitOn(FLAG_NEW_RECORD);
  }

  // The price is for a thousand downloads: at 65, 1000 of them bring 65, and 10 bring 1 instead of
  // nothing.
  const std::int64_t proceeds = std::max<std::int64_t>(1, std::int64_t{downloads} * price_ / 1000);
  AddProceeds(proceeds);
  world.player_->AddMoney(proceeds);
}

void Proposal::CheckMilestones() {
  for (const DownloadMilestone& milestone : DOWNLOAD_MILESTONES) {
    if (Check(milestone.flag) || GetTotalDownloads() < milestone.downloads) continue;
    BitOn(milestone.flag);
    fukidashiStr_ = GameWorld::LT(milestone.text);
    fukidashiFrame_ = MILESTONE_TICKS;
    return;
  }
}

void Proposal::StartPeriod(int period) {
  weeklyRankFrame_ = 0;
  UpdateWeeklyRank();
  Review(period);

  const auto occasion = std::ranges::find(RELEASE_EVENT_PERIODS, period);
  if (occasion == RELEASE_EVENT_PERIODS.end()) return;
  // Comes before the event, as it would otherwise wipe out a boost that the event sets.
  ResetPeriodMaxDownloads();
  TryReleaseEvent(static_cast<int>(RELEASE_EVENT_PERIODS.end() - occasion));
}

void Proposal::TryReleaseEvent(int occasionsLeft) {
  GameWorld& world = *GameWorld::GetInstance();
  const int done = world.save_->ints[GameWorld::SAVEI_RELEASE_EVENT_EXE_COUNT];
  const int eventsLeft = GameRecord::GetEventExecNum(params_) - done;
  if (eventsLeft <= 0) return;
  const int draw = GameWorld::Random(101);
  // With two events to hold, period 2 leaves it to the draw; if none came then, periods 5 and 8
  // must each hold one, as no occasion is left to spare.
  if (eventsLeft >= occasionsLeft || draw <= RELEASE_EVENT_RATE) world.player_->ExeReleaseEvent(done);
}

void Proposal::AdvanceTime(std::int64_t time) {
  restTime_ -= time;
  if (restTime_ > 0) return;
  // The flag keeps later calls from adding the closing review again. restTime_ may be below zero
  // by now, which GetPeriod() still caps at period 9.
  if (IsStarted() && !Check(FLAG_IS_LAST_PERIOD_REVIEWED)) {
    BitOn(FLAG_IS_LAST_PERIOD_REVIEWED);
    Review(GetPeriod());
    UpdateWeeklyRank();
    GameWorld::GetInstance()->ReserveAutoSave();  // whoever closes the game at the results finds them again
  }
  restTime_ = 0;
}

int Proposal::GetPeriod() const {
  // A period takes 4000: with 36050 left it is still period 0, with 36000 period 1, and 0 would
  // give 10 without the cap.
  return static_cast<int>(std::min<std::int64_t>(PERIODS_NUM - 1, (SALES_TIME - restTime_) / (PERIOD_TIME * 1000)));
}

bool Proposal::IsSaleEnd() const { return frame_ >= SALE_END_TICKS; }

// Downloads

std::int64_t Proposal::GetUsersNum() const {
  const PlatformData* platform = DataManager::GetInstance()->platformData_[platformId_];
  const int fans = GameWorld::GetInstance()->player_->GetTotalFansNum(platform->GetAgeRatio(), true);
  return platform->GetUsersNum() / 1000 + fans + hardware_->GetRealUsersNum();
}

int Proposal::GetBasePeriodMaxDownloads(int period) const {
  const int sell = GameRecord::GetGameStatus(GameRecord::GAME_STATUS_TYPE_SELL, params_);
  const int combinationRatio = combinationScores_[IdeaData::TYPE_METHOD] * 30 / 100 + 100;
  const int upgradeRatio = ManagementData::GetEffectPercent(ManagementData::EFFECT_TYPE_DOWNLOADS_UP);
  const int policyRatio = DEVELOP_POLICY_EFFECTS.at(developPolicy_)[DEVELOP_POLICY_EFFECT_DL];

  // Only the appeal follows the curve; the users' share is the same in each period. With 20000
  // users, a sell status of 300 at the peak, a combination score of 50 and an upgrade of 100
  // percent, the base is 1000 + 345 * 10 = 4450, of which a paid title gets 445.
  const std::int64_t appeal = ToLong(DownloadsRateOf(period) * static_cast<float>(sell));
  const std::int64_t base = GetUsersNum() / 20 + appeal * combinationRatio / 100 * upgradeRatio / 100 * 10;
  int target = AsDownloadTarget(policyRatio * base / 100);
  if (Lib::CheckLength(DOWNLOAD_CEILINGS, hardware_->id_)) {
    const auto [start, limit, span] = DOWNLOAD_CEILINGS[hardware_->id_];
    if (target >= start) target = Graph::Easing(start, limit, span, target - start, 0);
  }
  Log::Info("ハード = " + std::to_string(hardware_->id_));
  Log::Info(std::to_string(period + 1) + "週目 ダウンロード数 = " + std::to_string(target));
  return target;
}

void Proposal::ResetPeriodMaxDownloads() { BoostDownloads(100); }

// Works from a freshly computed base, so boosts don't pile up: 150 and then 120 gives 120 percent,
// not 180. Past periods keep their targets.
void Proposal::BoostDownloads(int ratio) {
  downloadRatio_ = ratio;
  for (int period = GetPeriod(); period < PERIODS_NUM; ++period) {
    periodMaxDownloads_[period] = AsDownloadTarget(std::int64_t{GetBasePeriodMaxDownloads(period)} * ratio / 100);
  }
}

std::int64_t Proposal::GetTotalDownloads() const {
  return std::accumulate(periodDownloads_.begin(), periodDownloads_.end(), std::int64_t{0});
}

int Proposal::GetMaxDownloadsOfPeriods() const { return std::ranges::max(periodMaxDownloads_); }

int Proposal::GetDownloadsRatio() const {
  return static_cast<int>(Div(std::int64_t{periodMaxDownloads_[GetPeriod()]} * 100, GetMaxDownloadsOfPeriods()));
}

// Ranks

void Proposal::UpdateRank() {
  const int difficulty = std::max(1, GetGenre()->GetRankingDifficulty());
  // At a difficulty of 100, a million downloads score 800000, whose root of about 894 leads to
  // rank 105.
  const std::int64_t score = GetTotalDownloads() * 100 / difficulty * 80 / 100;
  rank_ = std::clamp(WORST_RANK - ToInt(FastMath::Sqrt(static_cast<float>(score))), BEST_RANK, WORST_RANK);
}

void Proposal::UpdateWeeklyRank() {
  constexpr float RATE_BEFORE_THE_SALE = 100;  // as far from the peak, on a logarithmic scale, as a hundredth of it
  constexpr int PEAK_BONUS = 10;
  const int period = GetPeriod();
  const float lastRate = period == 0 ? RATE_BEFORE_THE_SALE : DownloadsRateOf(period - 1);
  const float rate = Graph::Easing(lastRate, DownloadsRateOf(period), PERIOD_TICKS, weeklyRankFrame_, 0);
  const float distance = GameWorld::Log10(rate);
  // The squared logarithm grows on both sides of a rate of 1. At the peak it is 0 and only the
  // bonus counts; a rate of 0.14 costs about 50 places, the initial 100 costs 280.
  const int rank = GetWeeklyRankMax() + ToInt(distance * distance * 2 * 35) - PEAK_BONUS;
  weeklyRank_ = std::clamp(rank, BEST_RANK, WORST_RANK);
  bestWeeklyRank_ = std::min(bestWeeklyRank_, weeklyRank_);
}

int Proposal::GetWeeklyRankMax() const {
  constexpr int TOP_RANKS = 100;
  const IdeaData* genre = GetGenre();
  const int review = GameRecord::GetGameStatus(GameRecord::GAME_STATUS_TYPE_REVIEW, params_);
  const int stability = GameRecord::GetGameStatus(GameRecord::GAME_STATUS_TYPE_STABILITY, params_);
  const int strength = ToInt(static_cast<float>(review) * 1.5f + static_cast<float>(stability) * 0.05f) / 2;
  // A review status of 500 and a stability of 400 make a strength of 385; at a boom of 0 that
  // gives 38, then 50 percent, and rank 500. A higher boom lowers the percentage and so worsens
  // the rank.
  const int percent = (100 - 5 * genre->GetBoom()) * strength / 1000 * 100 / 75;

  int rank = std::clamp(WORST_RANK - percent * (WORST_RANK - BEST_RANK) / 100, BEST_RANK, WORST_RANK);
  // Pulls the title towards its predecessor: 500 becomes 525 after a 700 and 475 after a 300.
  if (const Ref<GameRecord> previous = PreviousRelease()) rank = rank * (rank < previous->weeklyRank_ ? 105 : 95) / 100;
  if (rank <= TOP_RANKS && genre->GetRank() <= PLAIN_GENRE_RANK_MAX) {
    // Rank 1 becomes 30; the factor of 30 shrinks as the rank number grows.
    rank = rank * Graph::Easing(3000, 100, TOP_RANKS, rank - 1, 0) / 100;
  }
  return std::clamp(rank, BEST_RANK, WORST_RANK);
}

// Reviews

void Proposal::Review(int period) {
  constexpr int AVERAGE_POINT = 3;
  // True in periods 1, 4 and 7, so the closing review in period 9 gets no random correction.
  const bool isUserReview = period % 3 == 1;
  const float value = ReviewValueOf(params_);
  int point = ToInt(value);
  Log::Info("レビューの力 = " +
            std::to_string(GameRecord::GetGameStatus(GameRecord::GAME_STATUS_TYPE_REVIEW, params_)));
  Log::Info("基準評価(ﾗﾝﾀﾞﾑ補正前) = " + std::to_string(point));

  if (isUserReview) point += DrawReviewCorrection(value);
  const bool isPlainGenre = GetGenre()->GetRank() <= PLAIN_GENRE_RANK_MAX;
  if (isPlainGenre && point > AVERAGE_POINT && DrawPlainGenrePenalty(hardware_->id_)) --point;
  // Clamped last, as the correction can leave the range: a 7 that loses a point to the penalty
  // still ends at 5.
  point = std::clamp(point, REVIEW_POINT_MIN, REVIEW_POINT_MAX);

  AddReviewPoint(point, true);
  if (isUserReview) GameWorld::GetInstance()->player_->ExeUserReview(point);
}

void Proposal::AddReviewPoint(int point, bool isDrawsFukidashi) {
  totalReview_ += point;
  ++reviewsNum_;
  // Taken from the sum each time, so that rounding doesn't build up: points of 4 and 3 give 350.
  review_ = Div(totalReview_ * 100, reviewsNum_);
  if (!isDrawsFukidashi) return;
  lastAddedReviewPoint_ = point;
  reviewPointFukidashiFrame_ = REVIEW_BALLOON_TICKS;
}
