#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "base/Array.h"
#include "framework/platform/social/KeyedBook.h"

/// The leaderboards of the platform's game service. UI thread only, but for the polling of a query.
class Leaderboard {
 public:
  // Answers of IsEndRankingLoad. Above 0: the result is ready.
  static constexpr int RESULT_CONNECTING = -1, RESULT_ERROR = -2, RESULT_ERROR_OS = -3, RESULT_ERROR_NODATA = -4,
                       RESULT_ERROR_CLOSE = -5;

  struct LeaderboardData {
    /// Id and key, then optionally 0 for one that is off and the title, with tabs between.
    void Load(const std::string& line);

    int id_ = 0;
    std::string key_, title_;
    int score_ = 0, ranking_ = 0;
    std::int64_t date_ = -1;
    bool enable_ = true;
  };

  /// None: nothing changes.
  static void SetData(const std::optional<Array<std::string>>& leaderboards);
  static std::optional<Array<LeaderboardData>>& GetData() { return book_.records; }
  /// Empty when there is no such record, or when it is off.
  static std::string GetKey(int leaderboardId);
  /// Of those that are on, joined by "|".
  static std::string GetAllKey();

  static bool IsLogin();
  static void Show();
  static void Send(int leaderboardId, std::int64_t score);

  // The query for the player's ranks. Where the platform has no game service it never ends.
  /// False when there is nothing to ask for.
  static bool StartRankingLoad();
  static int IsEndRankingLoad();
  static std::string GetResultRankingLoad();

 private:
  static inline KeyedBook<LeaderboardData> book_{"Leaderboard"};
};
