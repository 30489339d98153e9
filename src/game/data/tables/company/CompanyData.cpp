/*
 * Turns a partner company's table row into the fans, staff demands and visibility of each
 * partnership level. The row doesn't store the level; callers pass it in as `friendly`. Only find_
 * changes during play and is saved.
 */
#include "game/data/tables/company/CompanyData.h"

#include <algorithm>

#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"

namespace {

constexpr int VERSION_COMPANY_SHOWN = 52;
/// An entry begins with this many ints that are no longer used.
constexpr int RETIRED_COMPANY_INTS = 2;

}  // namespace

void CompanyData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, rank_, fans_, cost_, platformId_, requireStaffs_);
  // One int column between the staff demands and the titles is passed over; without this the
  // titles would be read from the wrong column.
  columns.SkipInt();
  gameTitleList_ = columns.GetLines();
  columns.Read(requirePlatformIntimacy_);
}

void CompanyData::NewGame() { find_ = false; }

void CompanyData::Serialize(SaveWriter& out) const {
  for (int i = 0; i < RETIRED_COMPANY_INTS; ++i) out.WriteInt(0);
  out.RaiseVersion(VERSION_COMPANY_SHOWN);
  out.WriteBool(find_);
}

void CompanyData::Deserialize(SaveReader& in) {
  for (int i = 0; i < RETIRED_COMPANY_INTS; ++i) in.ReadInt();
  // Older saves end after the two ints, so find_ keeps the value it had.
  if (in.Version() >= VERSION_COMPANY_SHOWN) find_ = in.ReadBool();
}

std::int64_t CompanyData::GetFansNum(int friendly) const {
  const int least = fans_[FAN_MIN], most = fans_[FAN_MAX];
  // The division below rounds down, so the top level returns the maximum directly. With 100 to 200
  // fans, levels 0 to 3 give 100, 133, 166 and 200.
  if (friendly >= FRIENDLY_MAX) return most;
  return GameWorld::Clamp(least + (most - least) / FRIENDLY_MAX * std::max(friendly, 0), least, most);
}

std::int64_t CompanyData::GetPlusFansNum(int friendly) const {
  // Level 0 brings the whole minimum, as GetFansNum gives that for -1 too and the difference would
  // be 0.
  return friendly == 0 ? fans_[FAN_MIN] : GetFansNum(friendly) - GetFansNum(friendly - 1);
}

bool CompanyData::CheckRequireStaffs(int friendly) const {
  return std::ranges::all_of(requireStaffs_[friendly + 1], [](const Array<int>& need) {
    return rows::Company().GetSubStaffsNumMatchStaffDataId(need[0]) >= need[1];
  });
}

bool CompanyData::IsDisplay(int platformId) {
  const PlatformData* platform = rows::Tables().platformData_[platformId];
  // This way of being shown leaves find_ alone, so it lasts only as long as both conditions hold.
  if (platform->IsContracted() && platform->Check(PlatformData::FLAG_MY_COMPANY)) return true;
  if (std::max(platform->intimacy_, 0) >= requirePlatformIntimacy_) find_ = true;
  return find_;
}
