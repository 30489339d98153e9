#pragma once

#include "game/data/tables/BaseData.h"

/// What the company receives for a set of trophies.
class PrizeData : public BaseData {
 public:
  static constexpr int PRIZE_CHARA = 0, PRIZE_IDEA = 1, PRIZE_ITEM = 2, PRIZE_FURNITURE = 3;
  static constexpr int FLAG_INITIAL = 1;
  static inline const Array<std::string> TYPE_STRS{"ｷｬﾗ", "ｱｲﾃﾞｱ", "ｱｲﾃﾑ", "施設"};

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  /// Whether it is due: found, not received yet, and all its trophies complete.
  bool CheckTerm() const;
  bool CheckTrophy() const;
  bool IsComplete() const { return isComplete_ == 0; }
  /// 0 marks it received.
  void SetComplete(std::int8_t isComplete) { isComplete_ = isComplete; }

  std::string name_;
  int type_ = 0;      // PRIZE_*
  int prizeId_ = 0;   // a row of that type's table
  Array<int> terms_;  // trophies

  std::int8_t find_ = 1, isComplete_ = 1, new_ = 0;

  // Not saved.
  std::int8_t newDelete_ = 1;
  std::int8_t nextTiem_ = 1;  // 0: the player takes it later
  std::int8_t get_ = 1;       // 0: its screen is queued
};
