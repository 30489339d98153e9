/*
 * Holds a management event's table row, whose one number term_ covers three kinds of condition by
 * the range it falls in.
 */
#pragma once

#include "game/data/tables/BaseData.h"

/// A management event, offered in one month, on one weekday or at one time of day.
class ManagementEventData : public BaseData {
 public:
  static constexpr int TERM_NONE = 0;
  // TermIsOk tells the kinds apart by their upper ends, so the ranges must stay in ascending
  // order, and the month values must equal the month numbers.
  static constexpr int TERM_JANUARY = 1, TERM_FEBRUARY = 2, TERM_MARCH = 3, TERM_APRIL = 4, TERM_MAY = 5, TERM_JUNE = 6,
                       TERM_JULY = 7, TERM_AUGUST = 8, TERM_SEPTEMBER = 9, TERM_OCTOBER = 10, TERM_NOVEMBER = 11,
                       TERM_DECEMBER = 12;
  static constexpr int TERM_SUNDAY = 13, TERM_MONDAY = 14, TERM_TUESDAY = 15, TERM_WEDNESDAY = 16, TERM_THURSDAY = 17,
                       TERM_FRIDAY = 18, TERM_SATURDAY = 19;
  // Counted from TERM_MORNING, these are the time zones 0, 1 and 2.
  static constexpr int TERM_MORNING = 20, TERM_EVENING = 21, TERM_NIGHT = 22;

  void Load(StringArrayStream& columns) override;

  bool TermIsOk() const;

  int image_ = 0;
  int term_ = TERM_NONE;
  int successRate_ = 0;  // percent
  Array<int> proceedsEffectRates_;
  int bonusEventId_ = 0;
  int passHelperRank_ = 0;
};
