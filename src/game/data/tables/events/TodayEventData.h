#pragma once

#include "game/data/tables/BaseData.h"

/// A text of the day.
class TodayEventData : public BaseData {
 public:
  static constexpr int TERM_DAY_OF_WEEK = 0, TERM_DAY = 1, TERM_TIME_ZONE = 2;
  static constexpr int SUNDAY = 1, MONDAY = 2, TUESDAY = 3, WEDNESDAY = 4, THURSDAY = 5, FRIDAY = 6, SATURDAY = 7;

  void Load(StringArrayStream& columns) override;

  /// False without terms.
  bool CheckTerms() const;

  std::string text_;
  Array<Array<int>> terms_;  // [TERM_*, value]
};
