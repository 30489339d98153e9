#include "game/data/tables/company/PrizeData.h"

#include <algorithm>

#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/data/tables/company/TrophyData.h"

void PrizeData::Load(StringArrayStream& columns) { columns.Read(id_, name_, type_, prizeId_, terms_, flag_); }

void PrizeData::NewGame() {
  new_ = 0;
  isComplete_ = newDelete_ = nextTiem_ = get_ = 1;
  find_ = Check(FLAG_INITIAL) ? 0 : 1;
}

void PrizeData::Serialize(SaveWriter& out) const {
  out.WriteByte(new_);
  out.WriteByte(isComplete_);
  out.WriteByte(find_);
}

void PrizeData::Deserialize(SaveReader& in) {
  new_ = in.ReadByte();
  isComplete_ = in.ReadByte();
  find_ = in.ReadByte();
}

bool PrizeData::CheckTerm() const { return !terms_.empty() && find_ != 1 && !IsComplete() && CheckTrophy(); }

bool PrizeData::CheckTrophy() const {
  return std::ranges::all_of(terms_, [](int id) { return rows::Tables().trophyData_[id]->IsComplete(); });
}
