/*
 * Holds a candidate's table data, saves whether the player has found them, and computes their
 * recruiting weight. GetHitRate builds on GetHitBonusRate, which asks CheckBonusTerm about the
 * current day, so the weight can change from day to day.
 */
#include "game/data/tables/people/StaffData.h"

#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"

namespace {

constexpr int VERSION_STAFF_FOUND = 8;

}  // namespace

void StaffData::Load(StringArrayStream& columns) {
  columns.Read(id_, lastName_, firstName_, sortId_, img_, rank_, jobId_, favorite_, hobby_, defParams_,
               employmentFukidashi_, dismissalFukidashi_, area_, extraRate_, flag_, evolveMaxNum_, cost_, skill_,
               hitRate_, bonusTerms_, bonusRate_);
}

void StaffData::NewGame() { find_ = false; }

void StaffData::Serialize(SaveWriter& out) const {
  out.RaiseVersion(VERSION_STAFF_FOUND);
  out.WriteMark(find_);
}

void StaffData::Deserialize(SaveReader& in) {
  // An older save has no mark here, so find_ keeps the value it had.
  if (in.Version() >= VERSION_STAFF_FOUND) find_ = in.ReadMark();
}

bool StaffData::CheckBonusTerm() const {
  return rows::AllTermsHold(bonusTerms_, [](const Array<int>& term) -> std::optional<bool> {
    if (term[0] == TERM_DAY_OF_WEEK) return GameWorld::CheckDayOfWeek(term[1]);
    if (term[0] == TERM_DAY) return GameWorld::CheckDay(term[1]);
    // No answer for an unknown kind of term; AllTermsHold decides what that means.
    return std::nullopt;
  });
}

int StaffData::GetHitRate(int hitRateType) const {
  // With a rate of 10 and a bonus of 5, a special meeting gives 15 on a lucky day and 10
  // otherwise.
  return hitRate_[hitRateType] + (hitRateType == HIT_RATE_SPECIAL_MEETING ? GetHitBonusRate() : 0);
}

int StaffData::GetHitBonusRate() const { return CheckBonusTerm() ? bonusRate_ : 0; }
