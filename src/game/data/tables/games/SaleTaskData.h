#pragma once

#include "game/data/tables/BaseData.h"

/// One level of the sales targets. The levels that the company has reached are ints of the game save.
class SaleTaskData : public BaseData {
 public:
  static constexpr int TYPE_DOWNLOADS = 0, TYPE_GENRE_RANK = 1, TYPE_PROCEEDS = 2, TYPE_REVIEW = 3,
                       TYPE_WEEKLY_RANK = 4, TYPE_END = 5;
  static constexpr int TASK_VALUE = 0, TASK_BONUS_TYPE = 1, TASK_BONUS_VALUE = 2, TASK_END = 3;
  static constexpr int BONUS_TYPE_MONEY = 0, BONUS_TYPE_COIN = 1;
  static constexpr int MAX_LEVEL = 20;
  static inline const Array<std::string> TYPE_NAMES{"ダウンロード数", "ｼﾞｬﾝﾙﾗﾝｷﾝｸﾞ", "売上", "レビュー", "週間ランク"};

  void Load(StringArrayStream& columns) override;

  // Of the title on sale.
  static std::int64_t GetCurrentValue(int type);
  /// Whether it meets the target of that level. The downloads task is never met.
  static bool CheckTerm(int type, int level);
  /// How far it has come through all levels, in percent.
  static int GetGaugeRatio(int type);
  /// The target of the last level.
  static std::int64_t GetHardMaxLevelValue(int type);

  int level_ = 0;
  Array<Array<std::int64_t>> values_;  // by TYPE_*, then TASK_*
};
