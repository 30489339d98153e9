/*
 * Loads a prize row, resets and saves its progress marks, and decides when the prize is due. The
 * marks carry no names in the save, so Deserialize must read them in the order Serialize writes
 * them.
 */
#include "game/data/tables/company/PrizeData.h"

#include <algorithm>

#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/data/tables/company/TrophyData.h"

void PrizeData::Load(StringArrayStream& columns) { columns.Read(id_, name_, type_, prizeId_, terms_, flag_); }

void PrizeData::NewGame() {
  new_ = true;
  isComplete_ = newDelete_ = nextTiem_ = get_ = false;
  find_ = Check(FLAG_INITIAL);
}

void PrizeData::Serialize(SaveWriter& out) const {
  out.WriteMark(new_);
  out.WriteMark(isComplete_);
  out.WriteMark(find_);
}

void PrizeData::Deserialize(SaveReader& in) {
  new_ = in.ReadMark();
  isComplete_ = in.ReadMark();
  find_ = in.ReadMark();
}

// The empty check matters because all_of over no trophies is true: a prize without terms would
// otherwise be due as soon as it is found.
bool PrizeData::CheckTerm() const { return !terms_.empty() && find_ && !IsComplete() && CheckTrophy(); }

bool PrizeData::CheckTrophy() const {
  return std::ranges::all_of(terms_, [](int id) { return rows::Tables().trophyData_[id]->IsComplete(); });
}
