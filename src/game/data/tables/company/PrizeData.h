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
  bool IsComplete() const { return isComplete_; }
  /// Marks it received, or to be received again.
  void SetComplete(bool isComplete) { isComplete_ = isComplete; }

  int type_ = 0;      // PRIZE_*
  int prizeId_ = 0;   // a row of that type's table
  Array<int> terms_;  // trophies

  bool find_ = false, new_ = true;

  // Not saved.
  bool newDelete_ = false;
  bool nextTiem_ = false;  // the player takes it later
  bool get_ = false;       // its screen has been queued since the history was last closed

 private:
  bool isComplete_ = false;
};
