#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "base/Array.h"
#include "framework/platform/social/KeyedBook.h"

/// The achievements of the platform's game service. UI thread only.
class Achievement {
 public:
  static constexpr int ACHIEVEMENT_GRADE_BRONZE = 0, ACHIEVEMENT_GRADE_SILVER = 1, ACHIEVEMENT_GRADE_GOLD = 2,
                       ACHIEVEMENT_GRADE_MAX = 3;

  struct AchievementData {
    /// Id, a tab, the key.
    void Load(const std::string& line);

    int id_ = 0;
    std::string key_;
    std::int64_t getDate_ = -1;  // ms; -1 while locked
  };

  /// None: nothing changes.
  static void SetData(const std::optional<Array<std::string>>& achievements);
  static const std::optional<Array<AchievementData>>& GetData() { return book_.records; }
  /// Empty when there is no such record.
  static std::string GetKey(int achievementId);

  static bool IsLogin();
  static void Show();
  static void LoadAll();
  static void ResetAll();
  /// `progress` is in percent; 100 unlocks.
  static void Unlock(int achievementId, int progress, bool checkOnetime);
  /// Achievements are worth no points.
  static int GetUnlockPoint(int achievementId = -1);

 private:
  static inline KeyedBook<AchievementData> book_{"Achievement"};
};
