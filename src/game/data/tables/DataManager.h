#pragma once

#include <string>

#include "base/Array.h"
#include "game/data/tables/Table.h"
#include "game/data/tables/games/IdeaTable.h"

class JarInflater;

// The row classes, by the folder of their headers.
// tables/company/
class AreaData;
class CompanyData;
class FurnitureData;
class Install;
class ItemData;
class LoginBonusData;
class ManagementData;
class PrizeData;
class RoomData;
class RouletteData;
class TrophyData;
// tables/events/
class AvatarEventData;
class DownloadEventData;
class EventData;
class EventMessageData;
class FestivalData;
class MailData;
class MailWordData;
class ManagementEventData;
class NewsData;
class ReleaseEventData;
class TalkData;
class TodayEventData;
// tables/games/
class AwardData;
class ContentMatchListData;
class EnemySkillData;
class GameFestData;
class HardwareData;
class IdeaData;
class MethodMatchListData;
class PlatformContentData;
class PlatformData;
class SaleTaskData;
// tables/people/
class AvatarTalkData;
class FavoriteData;
class HelperData;
class HistoryData;
class JobData;
class ProfileData;
class ScheduleData;
class SkillData;
class StaffData;

/// Owns the master tables. They are read at each boot. Until the next, a row keeps its address and only the player's
/// progress in it changes.
class DataManager {
 public:
  static DataManager* GetInstance();

  /// Reads every table from the packaged archive. Throws when anything in it is missing or malformed.
  void Load();
  void Load(const JarInflater& archive);

  // In the order of the archive's list of files.
  Table<TalkData> talkData_;
  Table<EventMessageData> eventMessageData_;
  Table<NewsData> newsData_;
  Table<EventData> eventData_;  // by event id, with gaps
  Array<std::string> helpTexts_;
  Table<ItemData> itemData_;
  Table<StaffData> staffData_;
  IdeaTable ideaData_;
  Table<TrophyData> trophyData_;
  Table<ScheduleData> scheduleData_;
  Table<LoginBonusData> loginBonusData_;
  Table<ProfileData> profileData_;
  Table<HistoryData> historyData_;
  Table<AvatarTalkData> avatarTalkData_;
  Table<AvatarEventData> avatarEventData_;
  Table<RoomData> roomData_;
  Table<FurnitureData> furnitureData_;
  Table<TodayEventData> todayEventData_;
  Table<PlatformData> platformData_;
  Table<AreaData> areaData_;
  Table<EnemySkillData> enemySkillData_;
  Table<HardwareData> hardwareData_;
  Table<JobData> jobData_;
  Table<FavoriteData> favoriteData_;
  Table<AwardData> awardData_;
  Table<HelperData> helperData_;
  Table<ManagementData> managementData_;
  Table<PrizeData> prizeData_;
  Table<CompanyData> companyData_;
  Table<GameFestData> gameFestData_;
  Table<ContentMatchListData> contentMatchListData_;
  Table<MethodMatchListData> methodMatchListData_;
  Table<PlatformContentData> platformContentData_;
  Table<ReleaseEventData> releaseEventData_;
  Table<Install> installData_;
  Table<SkillData> skillData_;
  Table<DownloadEventData> downloadEventData_;
  Table<SaleTaskData> saleTaskData_;
  Table<RouletteData> rouletteData_;
  Table<MailData> mailData_;
  Table<MailWordData> mailWordData_;
  Table<FestivalData> festivalData_;
  Table<ManagementEventData> managementEventData_;
};
