/*
 * Ranks the caller's scores among generated ones. Only the caller's own scores are stored; a
 * ScoreBoard is built anew for each answer, adds the generated entries, sorts them and then gives
 * a place or a page. Registering a score updates the stored scores first, so that the places in
 * its answer already include it.
 */
#include "localservice/scripts/Rankings.h"

#include <algorithm>

#include "base/Numbers.h"
#include "framework/io/codecs/Base64.h"
#include "framework/runtime/text/StringUtil.h"
#include "localservice/world/Person.h"

namespace localservice {
namespace {

/// The periods are today, week, month and all time. Today is answered with the week, the month with all time.
constexpr int PERIOD_WEEK = 1, PERIODS = 4;
constexpr int ROWS_PER_PAGE = 10, SCORE_SPREAD_PERMILLE = 30;

/// Made-up scores: each is `ratio` times the one before, give or take the spread.
struct ScoreCurve {
  int count;
  double best, ratio;
};
constexpr ScoreCurve WEEK_CURVE = {120, 30'000, 0.94}, ALL_TIME_CURVE = {300, 100'000, 0.97};

class ScoreBoard {
 public:
  ScoreBoard(Call& call, int period) {
    const bool isWeekly = period <= PERIOD_WEEK;
    const Account& player = call.Caller();
    const int week = WeekOf(call.now);
    // A weekly best from an earlier week counts as 0, which means no entry on the board.
    own_ = !isWeekly ? player.scores.best : player.scores.week == week ? player.scores.bestOfWeek : 0;
    if (own_ > 0) entries_.push_back({own_, player.nickname});
    // The dice get the week number, or 0 for all time, and nothing about the caller, so that
    // separately requested pages fit together.
    AddMadeUp(isWeekly ? WEEK_CURVE : ALL_TIME_CURVE, Dice{isWeekly ? week : 0}, call.request.IsJapanese());
    std::ranges::stable_sort(entries_, std::greater(), &Entry::score);
  }

  // Without a score the caller is counted as one more player behind the rest: 120 weekly entries
  // give "121|121".
  std::string OwnPlace() const { return StringUtil::Join("|", RankOf(own_), entries_.Length() + (own_ > 0 ? 0 : 1)); }

  std::string Page(int page) const {
    // The curves keep the board from being empty, so the last page is at least 0. With 121 entries
    // it is (121 - 1) / 10 = 12.
    const int lastPage = (entries_.Length() - 1) / ROWS_PER_PAGE;
    page = std::clamp(page, 0, lastPage);
    Array<std::string> rows;
    for (int index = page * ROWS_PER_PAGE; index < entries_.Length() && rows.Length() < ROWS_PER_PAGE; ++index) {
      const auto& [score, name] = entries_[index];
      // Base64 keeps "|" and "," in a name from breaking up the row.
      rows.push_back(StringUtil::Join("|", RankOf(score), score, Base64::Encode(std::string_view(name))));
    }
    return StringUtil::Join(",", page, page < lastPage ? page + 1 : -1) + "\n" + StringUtil::Join(",", rows);
  }

 private:
  struct Entry {
    std::int64_t score;
    std::string name;
  };

  void AddMadeUp(const ScoreCurve& curve, Dice dice, bool japanese) {
    double score = curve.best;
    // The spread applies to each entry alone and does not build up in `score`. The all-time steps
    // are as small as the spread, so neighbours can change places and need the sort.
    for (int left = curve.count; left > 0; --left, score *= curve.ratio) {
      const int permille = 1000 + dice.Between(-SCORE_SPREAD_PERMILLE, SCORE_SPREAD_PERMILLE);
      const int level = dice.Between(Person::LEAST_LEVEL, Person::MOST_LEVEL);
      entries_.push_back({ToLong(score * permille / 1000), Person::Of(level, 0).Nickname(japanese)});
    }
  }

  /// Equal scores share a rank.
  int RankOf(std::int64_t score) const {
    return 1 + static_cast<int>(std::ranges::count_if(entries_, [=](const Entry& each) { return each.score > score; }));
  }

  Array<Entry> entries_;
  std::int64_t own_;
};

}  // namespace

std::string Rankings::RegisterScore(Call& call) {
  Scores& scores = call.Caller().scores;
  const std::int64_t score = call.request.Long("s");
  // A new week drops bestOfWeek but keeps best. This must come before the maximum below, or last
  // week's score would carry over.
  if (scores.week != WeekOf(call.now)) scores = {.best = scores.best, .week = WeekOf(call.now)};
  scores.best = std::max(scores.best, score);
  scores.bestOfWeek = std::max(scores.bestOfWeek, score);

  Array<std::string> places;
  for (int period = 0; period < PERIODS; ++period) places.push_back(ScoreBoard(call, period).OwnPlace());
  return StringUtil::Join(",", places) + "\n" + std::to_string(scores.best);
}

std::string Rankings::Page(Call& call) { return ScoreBoard(call, call.request.Int("r")).Page(call.request.Int("p")); }

}  // namespace localservice
