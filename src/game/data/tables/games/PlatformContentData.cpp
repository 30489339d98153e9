/*
 * Follows each content from work on its gauge to the users it brings. The quality in param_ picks
 * a grade, the grade and the number of developments set the gain of users, and PlusTotalUsersNum
 * adds that gain to a running total. Serialize and Deserialize must handle the fields in the same
 * order, and both go through TotalUsersSlot for the total.
 */
#include "game/data/tables/games/PlatformContentData.h"

#include <algorithm>

#include "framework/runtime/math/Graph.h"
#include "game/data/SaveContext.h"
#include "game/data/tables/RowSupport.h"
#include "game/data/tables/StringArrayStream.h"
#include "resources/ResCom.h"

namespace {

constexpr int VERSION_DEVELOP_GAUGE = 20, VERSION_CONTENT_LOCK = 25;
/// Added to an old save's 32-bit total that had overflowed.
constexpr std::int64_t OVERFLOWED_TOTAL = 4'294'967'294;
/// The gain of users is divided by this percentage for each earlier development.
constexpr int WEAR_PER_DEVELOPMENT = 60;
constexpr int PLUS_USERS_MIN = 100;

// Ids run on from the slot of content 0. An id past the last slot throws, so that its total can't
// land in a long behind the block.
int TotalUsersSlot(int contentId) {
  const int slot = GameWorld::SAVEL_TOTAL_USERS_NUM_0 + contentId;
  if (slot > GameWorld::SAVEL_TOTAL_USERS_NUM_19) {
    throw IndexOutOfRangeException("the save has no place for platform content " + std::to_string(contentId));
  }
  return slot;
}

}  // namespace

void PlatformContentData::Load(StringArrayStream& columns) {
  columns.Read(id_, name_, cost_, iconU_, iconV_, unlockRank_, difficulty_, difficultyType_, ageGroups_, explain_,
               plusUsersNum_, plusGameDevelopCost_, myPlatformIntimacy_, developTime_);
}

void PlatformContentData::NewGame() {
  param_ = totalUsersNum_ = developCount_ = developGauge_ = 0;
  totalUsersNumL_ = 0;
  find_ = false;
}

void PlatformContentData::Serialize(SaveWriter& out) const {
  out.WriteInt(param_);
  out.WriteInt(totalUsersNum_);
  out.WriteInt(developCount_);
  rows::World().save_->lngs[TotalUsersSlot(id_)] = totalUsersNumL_;
  out.RaiseVersion(VERSION_DEVELOP_GAUGE);
  out.WriteInt(developGauge_);
  out.RaiseVersion(VERSION_CONTENT_LOCK);
  out.WriteBool(find_);
}

void PlatformContentData::Deserialize(SaveReader& in) {
  param_ = in.ReadInt();
  totalUsersNum_ = in.ReadInt();
  developCount_ = in.ReadInt();
  totalUsersNumL_ = rows::SavedLong(TotalUsersSlot(id_));
  // A slot of -1 means that no 64-bit total was stored, so the old int supplies it.
  if (totalUsersNumL_ == -1) totalUsersNumL_ = totalUsersNum_ + (totalUsersNum_ < 0 ? OVERFLOWED_TOTAL : 0);
  // Has to be read before find_, whose fallback for older saves looks at the gauge and the count.
  if (in.Version() >= VERSION_DEVELOP_GAUGE) developGauge_ = in.ReadInt();
  // Before contents were locked, those that were worked on count as unlocked.
  find_ = in.Version() >= VERSION_CONTENT_LOCK ? in.ReadBool() : developGauge_ > 0 || developCount_ > 0;
}

// Climbs while the next threshold is reached: a quality of 300 passes 100 and 250 but not 450,
// which gives grade 2. The top grade is 6, from 5000.
int PlatformContentData::GetGrade() const {
  int grade = 0;
  while (grade + 1 < GRADE_LIST.Length() && param_ >= GRADE_LIST[grade + 1]) ++grade;
  return grade;
}

std::int64_t PlatformContentData::GetPlusUsersNum() const {
  const std::int64_t users = Graph::Easing(plusUsersNum_[0], plusUsersNum_[1], GRADE_LIST.Length() - 1, GetGrade(), 0);
  // The lower bound of 100 keeps the gain whole at counts 0 and 1 and rules out a division by
  // zero. At count 2 the wear is 120, so 1000 users become 833.
  const int wear = std::max(developCount_ * WEAR_PER_DEVELOPMENT, 100);
  return std::max<std::int64_t>(users * 100 / wear, PLUS_USERS_MIN);
}

// The gain depends on the present param_ and developCount_, so changing either before this call
// changes what is added.
void PlatformContentData::PlusTotalUsersNum() { totalUsersNumL_ += GetPlusUsersNum(); }

void PlatformContentData::AddDevelopGauge(int value) {
  developGauge_ = std::clamp(developGauge_ + value, 0, DEVELOP_GAUGE_MAX);
  find_ = true;
}

void PlatformContentData::DrawIcon(Graphics& g, int x, int y) const {
  rows::DrawCell(g, RESCOM_IMG_ICON_PLATFORM_CONTENT, iconU_, iconV_, ICON_WIDTH, x, y);
}
