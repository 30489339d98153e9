#pragma once

#include "game/data/tables/BaseData.h"

/// A platform's festival: one hour on one day of each month.
class FestivalData : public BaseData {
 public:
  void Load(StringArrayStream& columns) override;

  /// Whether it is on now.
  bool IsWanted() const;
  /// The end of its hour on today's date, in seconds of the game clock.
  std::int64_t GetDeadLineTimeSec() const;
  std::int64_t GetRemainingTimeSec() const;
  std::string GetStrTimeToDeadLineStr() const;

  int day_ = 0, hour_ = 0;
  int platformId_ = 0;
  int rareRate_ = 0;
};
