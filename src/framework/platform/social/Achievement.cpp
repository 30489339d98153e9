/*
 * Translates the game's achievement ids into the platform's keys and sends progress and requests
 * to the plugin under them. SetData has to fill the book first, or lookups find nothing and Unlock
 * sends nothing. Unlock times are kept in the records in memory: Unlock sets them, ResetAll clears
 * them and a new SetData replaces them.
 */
#include "framework/platform/social/Achievement.h"

#include <algorithm>

#include "framework/platform/NuvraPlugin.h"
#include "framework/runtime/JSystem.h"
#include "framework/runtime/Log.h"
#include "framework/runtime/text/NumberText.h"
#include "framework/runtime/text/StringUtil.h"

void Achievement::AchievementData::Load(const std::string& line) {
  const Array<std::string> fields = StringUtil::Split(line, "\t");
  // The parsed id is only stored: lookups go by the line's position in the table.
  id_ = JInteger::ParseInt(fields[0]);
  key_ = fields[1];
}

void Achievement::SetData(const std::optional<Array<std::string>>& achievements) {
  if (achievements) book_.Load(*achievements);
}

std::string Achievement::GetKey(int achievementId) {
  const AchievementData* const achievement = book_.Find(achievementId);
  return achievement ? achievement->key_ : "";
}

bool Achievement::IsLogin() { return NuvraPlugin::IsAuthenticateNativeUser(); }

void Achievement::Show() { NuvraPlugin::AchievementShow(); }

void Achievement::LoadAll() { NuvraPlugin::AchievementLoad(); }

void Achievement::ResetAll() {
  if (book_.records) {
    for (AchievementData& achievement : *book_.records) achievement.getDate_ = -1;
  }
  NuvraPlugin::AchievementResetAll();
}

void Achievement::Unlock(int achievementId, int progress, bool checkOnetime) {
  constexpr int complete = 100;
  AchievementData* const achievement = book_.Find(achievementId);
  if (!achievement || achievement->key_.empty()) return;
  // Stays true after partial progress: 40 is sent again even with `checkOnetime`, while after a
  // 100 such a call stops here.
  const bool isLocked = achievement->getDate_ == -1;
  if (checkOnetime && !isLocked) {
    Log::Info("Achievement.Unlock( " + achievement->key_ + " )    ALREADY");
    return;
  }
  // A progress of 250 counts as 100 and unlocks; -5 is sent as 0.
  progress = std::clamp(progress, 0, complete);
  if (isLocked && progress == complete) achievement->getDate_ = JSystem::CurrentTimeMillis();
  Log::Info("Achievement.Unlock( " + achievement->key_ + " / " + std::to_string(progress) + " )");
  NuvraPlugin::AchievementSend(achievement->key_, progress);
}

int Achievement::GetUnlockPoint(int achievementId) {
  if (!book_.records) {
    Log::Info("Achievement._getUnlockPoint(" + std::to_string(achievementId) + ")    [ERROR]Not Set Data");
  }
  return 0;
}
