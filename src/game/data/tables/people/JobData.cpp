/*
 * Works out a job's parameters at a given level, on a straight line between two table values, plus
 * a bonus from the top level on.
 */
#include "game/data/tables/people/JobData.h"

#include "base/Numbers.h"
#include "game/data/tables/StringArrayStream.h"

void JobData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, type_, jobGroup_, evolutionJob_, evolutionCost_, maxLv_, speed_, params_, bonus_, icon_,
               evolutionItems_);
}

int JobData::GetBaseParam(int type, int lv) const {
  if (type >= params_.Length()) return 0;
  const int first = params_[type][0], top = params_[type][1];
  // From 10 to 50 over 5 levels, level 3 gives 10 + 2 * 40 / 4 = 30.
  return first + Div((lv - 1) * (top - first), maxLv_ - 1);
}

int JobData::GetMasterLvBonusParam(int type) const { return type < bonus_.Length() ? bonus_[type] : 0; }

int JobData::GetParam(int type, int lv) const {
  return GetBaseParam(type, lv) + (lv >= maxLv_ ? GetMasterLvBonusParam(type) : 0);
}
