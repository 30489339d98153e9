/*
 * Names a fan segment, raises its level and counts its fans. A home segment keeps its count in
 * fansNum_, while an overseas one derives it from the level and its area's table row, so the area
 * data must be loaded before such a segment is used.
 */
#include "game/model/company/Fan.h"

#include <algorithm>
#include <cstdint>

#include "framework/runtime/Log.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/GameWorld.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/AreaData.h"

namespace {

// One below the largest 32-bit int.
constexpr std::int64_t FANS_NUM_MAX = 2147483646;

const AreaData& AreaOf(const Fan& fan) { return *DataManager::GetInstance()->areaData_[fan.areaDataId_]; }

/// Of both genders together.
int AreaFansAt(const AreaData& area, int level) { return Graph::Easing(0, area.maxFansNum_, area.maxLv_, level, -88); }

}  // namespace

std::string Fan::GetName() const {
  const std::string gender = GameWorld::LT(GENDER_STRS.at(gender_));
  if (age_ == 0) return GameWorld::LT(gender_ == GENDER_MALE ? "10代 男" : "10代 女");
  // The tab separates the two values for the placeholders: age 1 fills in 20 and the gender.
  if (age_ != -1) return GameWorld::LT("<0>代 <1>", std::to_string(AGES.at(age_)) + '\t' + gender);
  if (IsOverseas()) return AreaOf(*this).name_ + ' ' + gender;
  Log::Info("[Fan.getName] 世代と地域データIDが両方とも未定義");
  return "";
}

int Fan::GetMaxLv() const { return IsOverseas() ? AreaOf(*this).maxLv_ : LV_MAX; }

void Fan::LvUp() {
  if (IsLvMax()) return;
  // Must come before the level rises, because the gain is measured from lv_ to lv_ + 1. At home
  // the gain is 0 and just the level changes.
  PlusFansNum();
  ++lv_;
}

int Fan::GetFansNum() const {
  if (!IsOverseas()) return fansNum_;
  const AreaData& area = AreaOf(*this);
  // The area's number covers both genders, so each segment gets half; an area not yet advanced
  // into has no fans.
  return area.isAdvanced_ ? AreaFansAt(area, lv_) / 2 : 0;
}

int Fan::GetPlusFansByLv() const {
  if (!IsOverseas()) return 0;
  const AreaData& area = AreaOf(*this);
  return (AreaFansAt(area, lv_ + 1) - AreaFansAt(area, lv_)) / 2;
}

void Fan::PlusFansNum(int num) {
  // Added in 64 bits, so that a sum past the int range is clamped instead of overflowing.
  fansNum_ = static_cast<int>(std::clamp<std::int64_t>(std::int64_t{fansNum_} + num, 0, FANS_NUM_MAX));
}

void Fan::AddFriend() { friendsNum_ = std::min(friendsNum_ + 1, FRIENDS_NUM_MAX); }

void Fan::Serialize(SaveWriter& out) const {
  out.WriteInt(age_);
  out.WriteInt(areaDataId_);
  out.WriteInt(gender_);
  out.WriteInt(lv_);
  out.WriteInt(fansNum_);
  out.WriteInt(friendsNum_);
  out.WriteMark(find_);
}

void Fan::Deserialize(SaveReader& in) {
  age_ = in.ReadIntIn(-1, AGE_40);
  areaDataId_ = in.ReadOptionalId(DataManager::GetInstance()->areaData_);
  // Without an area, later lookups would treat the segment as a home one that has no age to name
  // it by.
  if (age_ == -1 && !IsOverseas()) SaveReader::Fail("fans with neither an age nor an area");
  gender_ = in.ReadIntIn(GENDER_MALE, GENDER_FEMALE);
  lv_ = in.ReadInt();
  fansNum_ = in.ReadInt();
  friendsNum_ = in.ReadInt();
  find_ = in.ReadMark();
}
