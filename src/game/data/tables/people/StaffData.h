#pragma once

#include "game/data/tables/BaseData.h"

/// Somebody who can join the company.
class StaffData : public BaseData {
 public:
  static constexpr int PARAM_IDEA = 0, PARAM_PROGRAM = 1, PARAM_GRAPHIC = 2, PARAM_SOUND = 3, PARAM_NETWORK = 4,
                       PARAM_HP = 5, PARAM_END = 6;
  static constexpr int FLAG_SPECIAL = 1, FLAG_INIT_FIND = 2, FLAG_RECRUIT = 4;
  static constexpr int HIT_RATE_SPECIAL_MEETING = 0, HIT_RATE_ETC = 1, HIT_RATE_END = 2;
  static constexpr int TERM_DAY_OF_WEEK = 0, TERM_DAY = 1;
  static constexpr int PROFILE_TYPE_OCCUPATION = 0, PROFILE_TYPE_FAVORITE = 1, PROFILE_TYPE_HOBBY = 2;
  static inline const Array<std::string> PARAM_NAMES{"発想力", "ﾌﾟﾛｸﾞﾗﾑ", "ｸﾞﾗﾌｨｯｸ", "ｻｳﾝﾄﾞ", "ﾈｯﾄﾜｰｸ", "体力"};

  void Load(StringArrayStream& columns) override;
  void NewGame() override;
  void Serialize(SaveWriter& out) const override;
  void Deserialize(SaveReader& in) override;

  int GetCost() const { return cost_; }
  int GetSkill() const { return skill_; }
  /// Whether today is one of its lucky days.
  bool CheckBonusTerm() const;
  /// Its weight in a recruiting draw.
  int GetHitRate(int hitRateType) const;
  int GetHitBonusRate() const;

  std::string lastName_, firstName_;
  int sortId_ = 0;
  int img_ = 0;
  int rank_ = 0;
  int jobId_ = 0;
  int favorite_ = 0, hobby_ = 0;                          // rows of the favourite table
  Array<int> defParams_;                                  // by PARAM_*
  std::string employmentFukidashi_, dismissalFukidashi_;  // speech balloons
  int area_ = 0;
  int extraRate_ = 0;
  int evolveMaxNum_ = 0;
  int cost_ = 0;
  int skill_ = 0;
  Array<int> hitRate_;            // by HIT_RATE_*
  Array<Array<int>> bonusTerms_;  // [TERM_*, value]
  int bonusRate_ = 0;

  bool find_ = false;  // was met in the street or has worked here: the staff album shows it
};
