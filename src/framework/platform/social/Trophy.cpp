/*
 * Keeps a set of trophies in memory, with their unlock times, grades and points, beside a table of
 * store names by id. SetData creates the records, and the size of the set or the store names
 * decide whether it has a platinum trophy. That answer sets the id limit which Unlock, IsUnlock
 * and the points check first. Unlocking writes a time and a log line; the plugin is called just to
 * initialise and terminate.
 */
#include "framework/platform/social/Trophy.h"

#include <algorithm>

#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/Config.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"

namespace {

constexpr int PLATINUM_SET_SIZE = 19;
constexpr int PLATINUM_LIMIT = 128, XBOX_LIMIT = 100, PLAIN_LIMIT = 6;

void LogTrophyCall(const std::string& operation, int trophyId, const std::string& remark = {}) {
  Log::Info("Trophy." + operation + "(" + std::to_string(trophyId) + ")" + (remark.empty() ? "" : "    " + remark));
}

}  // namespace

void Trophy::TrophyData::Load(const std::string& line) {
  const Array<std::string> fields = StringUtil::Split(line, "\t");
  id_ = JInteger::ParseInt(fields[0]);
  // An id alone keeps the defaults: bronze, not hidden, no texts.
  if (fields.Length() < 2) return;
  grade_ = JInteger::ParseInt(fields[1]);
  hide_ = JInteger::ParseInt(fields[2]) == 1;
  title_ = fields[3];
  explain_ = fields[4];
}

bool Trophy::IsEnable() {
  return Config::Platform() == Config::Platforms::PS4 || Config::Platform() == Config::Platforms::x86;
}

void Trophy::Initialise() { NuvraPlugin::TrophyInitialise(); }

void Trophy::Terminate() { NuvraPlugin::TrophyTerminate(); }

// The set

void Trophy::SetData(int trophyMax) {
  if (trophyMax < 1) return;
  // New records replace the old ones, so earlier unlock times are gone.
  trophyDatas_ = Array<TrophyData>(trophyMax);
  for (int id = 0; id < trophyMax; ++id) trophyDatas_[id].id_ = id;
  // Forced, because the cached answer may come from a set of another size.
  IsPlatinum(true);
}

bool Trophy::IsPlatinum(bool reCheck) {
  if (reCheck || platinumState_ == PLATINUM_UNKNOWN) {
    // The desktop store has no platinum trophy: a set with one leaves its name, the first, out.
    const bool skipsFirst = !STEAM_ACHIEVEMENT_IDS[0] && GetAchievementId(1);
    // Either sign is enough: a set of 19 records, or a name for id 1 with none for id 0.
    platinumState_ = trophyDatas_.Length() == PLATINUM_SET_SIZE || skipsFirst ? PLATINUM_ENABLE : PLATINUM_DISABLE;
  }
  return platinumState_ == PLATINUM_ENABLE;
}

// A set of 19 gives 128 on every platform; without a platinum trophy Xbox gives 100 and the others
// 6.
int Trophy::LimitNum() { return IsPlatinum(false) ? PLATINUM_LIMIT : Config::IsXbox() ? XBOX_LIMIT : PLAIN_LIMIT; }

Trophy::TrophyData* Trophy::Find(int trophyId, const char* operation) {
  if (trophyDatas_.empty()) LogTrophyCall(operation, trophyId, "[ERROR]Not Set Data");
  // Without records the length is 0, so this returns null after the log line above. A bad id in a
  // filled set gives null without a log line.
  return trophyId >= 0 && trophyId < trophyDatas_.Length() ? &trophyDatas_[trophyId] : nullptr;
}

// Unlocking

void Trophy::Unlock(int trophyId, bool checkOnetime) {
  if (trophyId >= LimitNum() || !IsEnable()) return;
  TrophyData* const trophy = Find(trophyId, "Unlock");
  if (!trophy) return;
  const bool isLocked = trophy->getDate_ == -1;
  if (checkOnetime && !isLocked) return LogTrophyCall("Unlock", trophyId, "ALREADY");
  // A repeated call without `checkOnetime` is logged again but keeps the first time.
  if (isLocked) trophy->getDate_ = JSystem::CurrentTimeMillis();
  LogTrophyCall("Unlock", trophyId);
}

bool Trophy::IsUnlock(int trophyId) {
  // Tested before the platform, so such ids count as unlocked everywhere. With a limit of 6,
  // IsUnlock(6) is true and shouldUnlock(6) false.
  if (trophyId >= LimitNum()) return true;
  if (!IsEnable()) return false;
  const TrophyData* const trophy = Find(trophyId, "IsUnlock");
  return trophy && trophy->getDate_ != -1;
}

// Points

void Trophy::SetPoints(const Array<int>& points) {
  // GetGradePoint takes the grade modulo this number as an index, so the table must have exactly
  // that many entries.
  if (points.Length() == TROPHY_GRADE_MAX) {
    trophyPoints_ = points;
  } else {
    Log::Info("Trophy.SetPoints[ERROR]    points.Length = " + std::to_string(points.Length()) + "(MISMATCH)");
  }
}

// A grade of 5 wraps to 1, worth 6 points in the initial table.
int Trophy::GetGradePoint(int grade) { return trophyPoints_[grade % TROPHY_GRADE_MAX]; }

int Trophy::GetUnlockPoint(int trophyId) {
  // Ids past the limit count as unlocked but earn nothing.
  if (trophyId >= LimitNum()) return 0;
  const TrophyData* const trophy = Find(trophyId, "_getUnlockPoint");
  return trophy && trophy->getDate_ != -1 ? GetGradePoint(trophy->grade_) : 0;
}

int Trophy::GetUnlockPoint() {
  if (trophyDatas_.empty()) LogTrophyCall("_getUnlockPoint", -1, "[ERROR]Not Set Data");
  int total = 0;
  // With the initial table, one unlocked bronze and one unlocked gold trophy give 3 + 18 = 21.
  for (int id = 0; id < trophyDatas_.Length(); ++id) total += GetUnlockPoint(id);
  return total;
}

// The desktop store

void Trophy::StartAchievementSystem(const Array<std::optional<std::string>>& achievementIds) {
  // Of 120 names the first 100 are taken; a shorter list leaves the remaining slots as they were.
  std::copy_n(achievementIds.begin(), std::min(achievementIds.size(), STEAM_ACHIEVEMENT_IDS.size()),
              STEAM_ACHIEVEMENT_IDS.begin());
  // The names of ids 0 and 1 bear on the platinum answer, so it is worked out anew.
  IsPlatinum(true);
}

std::optional<std::string> Trophy::GetAchievementId(int trophyId) {
  if (trophyId < 0 || trophyId >= std::ssize(STEAM_ACHIEVEMENT_IDS)) return std::nullopt;
  const std::optional<std::string>& id = STEAM_ACHIEVEMENT_IDS[static_cast<std::size_t>(trophyId)];
  return id == "" ? std::nullopt : id;
}

int Trophy::GetAchievementIndex(const std::string& id) {
  // A slot without a name equals no string, so it is never found.
  const auto slot = std::find(STEAM_ACHIEVEMENT_IDS.begin(), STEAM_ACHIEVEMENT_IDS.end(), id);
  return slot == STEAM_ACHIEVEMENT_IDS.end() ? -1 : static_cast<int>(slot - STEAM_ACHIEVEMENT_IDS.begin());
}
