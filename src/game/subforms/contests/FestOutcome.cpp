/*
 * Works out how a company's exhibition booth fares. The average selling power of its games and a
 * share of its fans give the visitors, scaled by the booth's rank. Measured against the number
 * expected at that rank, they become a ratio, which picks the text and a bonus on top of the
 * rank's own boost.
 */
#include "game/subforms/contests/FestOutcome.h"

#include <algorithm>
#include <array>
#include <limits>

#include "base/Numbers.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/screens/toolkit/Lib.h"

namespace {

// By the booth's rank
constexpr std::array GAME_FEST_VISITORS_RATE{20, 30, 40, 50, 60, 80, 100};
constexpr std::array GAME_FEST_BASE_VISITORS{10000, 30000, 80000, 100000, 150000, 200000, 300000};
constexpr std::array GAME_FEST_DOWNLOADS_BOOST_RATIOS{110, 120, 130, 140, 150, 200, 280};

struct FestResult {
  int borderRatio;  // the highest visitor ratio that gets it
  int bonus;
  std::string_view text;
};
// The borders must rise for the search in Of. The last one is the largest int, so every ratio
// finds a result.
constexpr std::array<FestResult, 4> GAME_FEST_RESULTS{{
    {30, 5, "来客がまばらで効果が薄かった…"},
    {60, 10, "来客はそこそこでした。"},
    {99, 15, "来客数は満足いく数でした。"},
    {std::numeric_limits<int>::max(), 25, "大流行ともいえるほどの盛況ぶり!"},
}};

constexpr int FEST_RECENT_GAMES = 5, FEST_SELL_STATUS_MAX = 9999;
constexpr int FEST_GAME_VISITORS_MIN = 1000, FEST_GAME_VISITORS_RANGE = 149000;
constexpr int FEST_FANS_PER_VISITOR = 10;

std::int64_t GetRecentSellStatus(const Player& company) {
  // With fewer than five games the average is taken over those there are, so a short list does not
  // lower it.
  const int games = std::min(company.gameRecordList_.Size(), FEST_RECENT_GAMES);
  std::int64_t sum = 0;
  for (const Ref<GameRecord>& game : company.gameRecordList_.Elements().first(games)) {
    sum += game->GetGameStatus(GameRecord::GAME_STATUS_TYPE_SELL);
  }
  return Div(sum, games);
}

// The sums run in 64 bits and are capped here, as a plain cast could turn a huge count negative.
int ClampFestCount(std::int64_t count) {
  return static_cast<int>(std::min<std::int64_t>(count, std::numeric_limits<int>::max()));
}

}  // namespace

// The rank must be 0 to 6; beyond that, at() throws.
FestOutcome FestOutcome::Of(const Player& company, int rank) {
  const std::int64_t sellStatus = GetRecentSellStatus(company);
  // A selling power of 0 still brings 1000 visitors, and 9999 brings 150000.
  const std::int64_t fromGames = sellStatus * FEST_GAME_VISITORS_RANGE / FEST_SELL_STATUS_MAX + FEST_GAME_VISITORS_MIN;
  const std::int64_t fromFans = company.GetTotalFansNum({}, false) / FEST_FANS_PER_VISITOR;
  const int visitors = ClampFestCount(GAME_FEST_VISITORS_RATE.at(rank) * (fromGames + fromFans) / 100);
  const int ratio = ClampFestCount(std::int64_t{visitors} * 100 / GAME_FEST_BASE_VISITORS.at(rank));
  // A border belongs to its own result: 30 gets the first, 31 the second.
  const FestResult& result = *std::ranges::lower_bound(GAME_FEST_RESULTS, ratio, {}, &FestResult::borderRatio);

  Lib::Log("売れる力平均 = " + std::to_string(sellStatus));
  Lib::Log("ゲームパラメータによる来客数 = " + std::to_string(fromGames));
  Lib::Log("ファン数からの来客数 = " + std::to_string(fromFans));
  Lib::Log("合計来客数 = " + std::to_string(visitors));
  Lib::Log("来客率 = " + std::to_string(ratio));
  Lib::Log("結果 = " + std::string(result.text));
  return {visitors, ratio, result.bonus + GAME_FEST_DOWNLOADS_BOOST_RATIOS.at(rank), result.text};
}
