/*
 * Picks a staff row in three stages: it draws a region, then a rank limit, and strips the staff
 * table down to the rows that may apply, from which AppData makes the choice. The meeting flag
 * changes how the limit is drawn and which rows may apply.
 */
#include "game/subforms/staff/Applicants.h"

#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/AreaData.h"
#include "game/data/tables/people/StaffData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/subforms/Screen.h"

namespace {

/// The regions of staff rows count the world map's areas from 1.
constexpr int HOME_REGION = 0;
constexpr int MEETING_RANK_MIN = 3, MEETING_RANK_MAX = 5, APPLICANT_RANK_MAX = 4;

// Area ids are shifted up by one, so that area 0 becomes region 1 and 0 stays free for home, the
// result when no area is advanced.
int ChooseRegion() {
  Array<AreaData*> areas = DataManager::GetInstance()->areaData_.ToArray();
  std::erase_if(areas, [](const AreaData* area) { return !area->isAdvanced_; });
  if (areas.empty()) return HOME_REGION;
  const int drawn = AppData::Random(areas.Length());
  return areas[drawn]->id_ + 1;
}

int ChooseRankLimit(bool fromMeeting) {
  if (fromMeeting) return Lib::Random(MEETING_RANK_MIN, MEETING_RANK_MAX);
  const int charisma = AppData::GetInstance()->player_->avatar_->GetParam(Avatar::PARAM_CHARISMA);
  // The division is in integers, so charisma counts in steps of 200: at 199 the quotient is 1 and
  // the rank 1, at 200 it is 2 and 1 + 4 * log10(2) gives about 2.2.
  const int usual = ToInt(1 + 4 * AppData::Log10((5 * charisma + 1000) / 1000));
  const int luck = AppData::Random(-1, 1);
  return std::clamp(usual + luck, 1, APPLICANT_RANK_MAX);
}

bool MayApply(const StaffData& row, bool fromMeeting, int region, int rankLimit) {
  if (row.Check(StaffData::FLAG_SPECIAL)) return false;
  if (row.GetHitBonusRate() <= 0 && !row.Check(StaffData::FLAG_RECRUIT)) return false;
  if (fromMeeting) return row.rank_ >= MEETING_RANK_MIN && row.GetHitRate(StaffData::HIT_RATE_SPECIAL_MEETING) > 0;
  return row.area_ == region && row.rank_ <= rankLimit && row.GetHitRate(StaffData::HIT_RATE_ETC) > 0;
}

}  // namespace

int ChooseApplicant(bool fromMeeting) {
  const Table<StaffData>& rows = DataManager::GetInstance()->staffData_;
  int region = ChooseRegion();
  const int rankLimit = ChooseRankLimit(fromMeeting);
  // Asks for a row of exactly the limit's rank, although lower ranks may apply as well; a region
  // without one gives way to home.
  if (!rows.FindIf([&](const StaffData* row) { return row->area_ == region && row->rank_ == rankLimit; })) {
    region = HOME_REGION;
  }

  Array<StaffData*> candidates = rows.ToArray();
  std::erase_if(candidates, [&](const StaffData* row) { return !MayApply(*row, fromMeeting, region, rankLimit); });
  return AppData::GetInstance()->ChooseApplicant(candidates, fromMeeting).id_;
}
