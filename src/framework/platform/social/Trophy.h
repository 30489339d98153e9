#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>

#include "base/Array.h"

/// The trophies of consoles and desktop stores, kept in memory only; the game's own trophies are another thing. On
/// other platforms nothing is ever unlocked. UI thread only.
class Trophy {
 public:
  static constexpr int TROPHY_GRADE_BRONZE = 0, TROPHY_GRADE_SILVER = 1, TROPHY_GRADE_GOLD = 2,
                       TROPHY_GRADE_PLATINUM = 3, TROPHY_GRADE_MAX = 4;
  static constexpr int PLATINUM_UNKNOWN = -1, PLATINUM_DISABLE = 0, PLATINUM_ENABLE = 1;

  struct TrophyData {
    /// The id alone, or id, grade, 1 for hidden, title and explanation with tabs between.
    void Load(const std::string& line);

    int id_ = 0, grade_ = TROPHY_GRADE_BRONZE;
    bool hide_ = false;
    std::string title_, explain_;
    std::int64_t getDate_ = -1;  // ms; -1 while locked
  };

  static bool IsEnable();
  static void Initialise();
  static void Terminate();

  // The set
  /// So many locked bronze trophies, numbered from 0. Below 1: nothing changes.
  static void SetData(int trophyMax);
  /// Empty before SetData.
  static Array<TrophyData>& GetData() { return trophyDatas_; }
  /// The set includes a platinum trophy.
  static bool IsPlatinum(bool reCheck);
  /// Ids from here on count as unlocked.
  static int LimitNum();

  // Unlocking. An id without a record is locked and stays so.
  static void Unlock(int trophyId, bool checkOnetime);
  static bool shouldUnlock(int trophyId) { return IsEnable() && !IsUnlock(trophyId); }
  static bool IsUnlock(int trophyId);

  // Points
  /// One for each grade; any other number of them is refused.
  static void SetPoints(const Array<int>& points);
  static int GetGradePoint(int grade);
  /// 0 while it is locked.
  static int GetUnlockPoint(int trophyId);
  /// Of all trophies.
  static int GetUnlockPoint();

  // The desktop store's names of the trophies, by id
  static void StartAchievementSystem(const Array<std::optional<std::string>>& achievementIds);
  static std::optional<std::string> GetAchievementId(int trophyId);
  /// -1 when no trophy has that name.
  static int GetAchievementIndex(const std::string& id);

  // For platforms that keep the trophies themselves; no effect here.
  static void Update() {}
  static void Clear() {}
  static void Lock(int /*trophyId*/) {}

 private:
  /// Null when there is no such record. Logs the `operation` when there are none at all.
  static TrophyData* Find(int trophyId, const char* operation);

  static inline Array<int> trophyPoints_{3, 6, 18, 36};
  static inline int platinumState_ = PLATINUM_UNKNOWN;
  static inline Array<TrophyData> trophyDatas_;
  static inline std::array<std::optional<std::string>, 100> STEAM_ACHIEVEMENT_IDS;
};
