#pragma once

#include "game/data/tables/BaseData.h"

/// A job: how it raises the parameters over its levels, and what it evolves into.
class JobData : public BaseData {
 public:
  static constexpr int ATTRIBUTE_PLANNER = 0, ATTRIBUTE_PROGRAMMER = 1, ATTRIBUTE_DESIGNER = 2, ATTRIBUTE_SOUND = 3,
                       ATTRIBUTE_NETWORK = 4, ATTRIBUTE_END = 5;
  static constexpr int PARAM_IDEA = 0, PARAM_PROGRAM = 1, PARAM_GRAPHIC = 2, PARAM_SOUND = 3, PARAM_NETWORK = 4,
                       PARAM_END = 5;
  static inline const Array<std::string> ATTRIBUTE_STRS{"企画系", "ﾌﾟﾛｸﾞﾗﾏ系", "ﾃﾞｻﾞｲﾅ系", "ｻｳﾝﾄﾞ系", "ﾈｯﾄﾜｰｸ系"};

  void Load(StringArrayStream& columns) override;

  // `type` is a staff parameter, HP included. One that the row doesn't have gives 0.
  int GetBaseParam(int type, int lv) const;
  int GetMasterLvBonusParam(int type) const;
  /// With the bonus of the top level.
  int GetParam(int type, int lv) const;

  int type_ = 0;
  int jobGroup_ = 0;  // ATTRIBUTE_*
  int evolutionJob_ = -1, evolutionCost_ = 0;
  int maxLv_ = 0;
  int speed_ = 0;
  Array<Array<int>> params_;  // for each parameter: at level 1, at the top level
  Array<int> bonus_;
  int icon_ = 0;
  Array<int> evolutionItems_;
};
