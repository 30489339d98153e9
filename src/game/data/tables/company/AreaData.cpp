/*
 * Answers what an area holds and what its next level asks for. Members and level aren't kept here
 * but looked up in the company's fan segments, so the company must exist before these queries run.
 * Only isAdvanced_ goes into the save.
 */
#include "game/data/tables/company/AreaData.h"

#include "framework/runtime/math/Graph.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/model/company/Fan.h"
#include "game/model/company/Player.h"

namespace {

/// That of its first fan segment.
int LevelOfArea(int areaId) {
  for (const Fan& fan : rows::Company().fans_) {
    if (fan.areaDataId_ == areaId) return fan.GetLv();
  }
  // An area without fans counts as level 1, so it asks for the lowest item numbers.
  return 1;
}

}  // namespace

void AreaData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, difficulty_, cost_, maxFansNum_, maxLv_, charaImgIds_, requireItems_, requireItemMinMaxNum_);
}

void AreaData::NewGame() { isAdvanced_ = false; }
void AreaData::Serialize(SaveWriter& out) const { out.WriteBool(isAdvanced_); }
void AreaData::Deserialize(SaveReader& in) { isAdvanced_ = in.ReadBool(); }

std::int64_t AreaData::GetMembersNum() const {
  std::int64_t members = 0;
  for (const Fan& fan : rows::Company().fans_) {
    if (fan.areaDataId_ == id_) members += fan.GetFansNum();
  }
  return members;
}

int AreaData::GetRequireItemNum(int index) const {
  // Level 1 is step 0. With maxLv_ 5, level 3 is step 2 of 4.
  const Array<int>& range = requireItemMinMaxNum_[index];
  return Graph::Easing(range[0], range[1], maxLv_ - 1, LevelOfArea(id_) - 1, 0);
}

bool AreaData::CheckTermRequireItem() const {
  return rows::HoldsItems(requireItems_, [this](int slot) { return GetRequireItemNum(slot); });
}
