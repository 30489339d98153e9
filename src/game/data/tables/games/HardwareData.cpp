/*
 * Turns the number of titles made for a device into know-how, and know-how into bonuses on an
 * idea's HP and power. Only the count and the latest-project mark are saved; the rest is derived
 * anew at each call.
 */
#include "game/data/tables/games/HardwareData.h"

#include <algorithm>

#include "base/Numbers.h"
#include "framework/runtime/math/Graph.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/StringArrayStream.h"

void HardwareData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, staminaCost_, usersNum_, flag_, knowhowDifficulty_, plusIdeaHp_, plusIdeaPower_);
}

void HardwareData::NewGame() {
  developCount_ = 0;
  last_ = false;
}

void HardwareData::Serialize(SaveWriter& out) const {
  out.WriteMark(last_);
  out.WriteInt(developCount_);
}

void HardwareData::Deserialize(SaveReader& in) {
  last_ = in.ReadMark();
  developCount_ = in.ReadInt();
}

// At a difficulty of 4, 25 titles give 6 points; the cap keeps the bonus curves within their end
// value.
int HardwareData::GetKnowHow() const { return std::min(Div(developCount_, knowhowDifficulty_), KNOW_HOW_MAX); }

int HardwareData::GetPlusIdeaHp() const {
  return Graph::Easing(plusIdeaHp_[0], plusIdeaHp_[1], KNOW_HOW_MAX, GetKnowHow(), 0);
}

int HardwareData::GetPlusIdeaPower() const {
  return Graph::Easing(plusIdeaPower_[0], plusIdeaPower_[1], KNOW_HOW_MAX, GetKnowHow(), 0);
}
