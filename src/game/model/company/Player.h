#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/io/masked/SecureInt.h"
#include "framework/runtime/containers/FastVector.h"
#include "framework/runtime/containers/Vector.h"
#include "game/model/company/CoinHistory.h"
#include "game/model/company/Fan.h"
#include "game/model/company/OfficeEvents.h"
#include "game/model/company/PlayerConstants.h"
#include "game/model/company/PopupMessage.h"

class Astar;
class Avatar;
class AwardData;
class CoinLogRecord;
class Company;
class DelayEvent;
class FormBase;
class FriendLocalData;
class FurnitureData;
class GameRecord;
class Graphics;
class HelperData;
class IdeaData;
class ItemData;
class JCalendar;
class Meeting;
class Outsourcing;
class PlatformContentData;
class PlatformData;
class PrizeData;
class Proposal;
class Reinforce;
class ReleaseEventData;
class Room;
class RoomData;
class SaveReader;
class SaveWriter;
class ScheduleData;
class Staff;

/// The player's company. A new game or a load replaces it, so reach it through GameWorld and never keep it. It belongs
/// to the UI thread. Times are milliseconds, and dates count from 1970 UTC.
class Player : public PlayerConstants {
 public:
  // Player.cpp
  Player();
  ~Player();
  static std::string GenerateCompanyName();
  void NewGame(std::string companyName);
  /// Null when the table has no platform of the company's own.
  PlatformData* GetMyPlatformData() const;

  void BitOn(int bit) { flag_ |= bit; }
  void BitOff(int bit) { flag_ &= ~bit; }
  bool Check(int bit) const { return (flag_ & bit) != 0; }

  void AddMenu(int menu);
  /// The entry was opened: one that was newly unlocked loses its mark.
  void NoteMenuSeen(int menu);
  /// Its screen was left: one that was marked again loses the mark.
  void NoteMenuLeft(int menu);
  bool IsMenuDrawNew(int menu) const;
  /// Whether the entry of the main menu is unlocked.
  bool CheckMenu(int menu) const;

  /// The step of every office tick.
  void Update();
  /// What goes on under screens that cover the office, too: the tick counter, and the goods that the shop gets by it.
  void Frame();
  bool IsAnnounceDevelop() const { return develop_announce_frame_ >= DEVELOP_ANNOUNCE_TIME; }

  // PlayerCurrencies.cpp. Every Use... returns false and changes nothing when there is too little.
  std::int64_t GetMoney() const { return money_; }
  bool CheckMoney(std::int64_t amount) const { return amount == 0 || money_ >= amount; }
  void AddMoney(std::int64_t add);
  void NoteMoneyRecord();
  /// Without `check` the money may become negative.
  bool UseMoney(std::int64_t amount, bool check = true);

  /// Earned and purchased coins together.
  int GetNumCoins() const;
  int GetNumGameCoins() const { return numCoins_; }
  int GetNumPurchaseCoins() const;
  bool CheckCoin(std::int64_t usage) const;
  /// True when `add` more coins still fit.
  bool CheckCoinOverflow(int add) const;
  /// A gain that doesn't fit is refused whole.
  bool AddCoin(int add, int type = CoinHistoryType::IN_GAME);
  bool UseCoin(int usage, int type = CoinHistoryType::IN_GAME);
  /// Logs the change from oldCoinNum_ to the present total.
  void AddCoinHistory(int type, bool prepend);
  void AddCoinHistory(std::int64_t time, int type, int oldNum, int newNum, bool prepend);
  /// Newest first.
  Array<CoinLogRecord> EnumerateCoinLog() const;

  int GetStamina() const { return stamina_; }
  /// Seconds until stamina is full.
  std::int64_t GetStaminaTimer() const { return staminaTime_; }
  int GetStaminaMax() const { return GetStaminaMax(rank_); }
  static int GetStaminaMax(int rank);
  bool IsMaxStamina() const { return stamina_ >= GetStaminaMax(); }
  bool CheckStamina(int value) const { return stamina_ >= value; }
  bool UseStamina(int value);
  void RecoverStamina(int recovery, bool updatesStaminaTime);
  void RecoverStaminaFull();

  int GetRank() const { return rank_; }
  void SetRank(int rank);
  int GetRankExp() const { return rankExp_; }
  /// The experience that leads to `rank` from the rank below.
  int GetRankExp(int rank) const;
  int GetRankExpRatio() const;
  void AddRankExp(int exp);
  bool IsRankUpOk() const { return rankExp_ >= GetRankExp(rank_ + 1); }
  void RankUp();

  int GetInspirationPoint() const { return inspirationPoint_; }
  int GetInspirationPointMax() const;
  /// True when the gauge filled and gave a meeting point. `limited` drops meeting points above the maximum.
  bool AddInspirationPoint(int point, bool limited);
  void UpdateInspirationPoint();
  /// Includes the points that overflowed the maximum.
  int GetMeetingPoint() const;
  void AddMeetingPoint(int value, bool limited);
  bool UseMeetingPoint(int usage);

  // PlayerStocks.cpp
  int GetItemCapacity() const { return itemCapacity_; }
  bool ExpandItemCapacity(int size);
  int GetItemStock() const;
  /// True when there is room for one more item.
  bool IsItemBoxEmpty() const { return GetItemStock() < itemCapacity_; }
  bool ItemboxIsOverflowing() const { return GetItemStock() > itemCapacity_; }
  int GetIdeaCapacity() const { return ideaCapacity_; }
  int GetIdeaFreeCapacity() const;
  // Presents and finds
  /// The box takes one more even when it is full.
  void AddItem(int itemId);
  void AddIdea(int ideaId, int num);

  // `id` is a TREASURE_BOX_ kind
  void AddTreasureBox(int id, Array<int> treasure) { treasureBoxList_[id].AddElement(std::move(treasure)); }
  void RemoveTreasureBoxAt(int id, int index) { treasureBoxList_[id].RemoveElementAt(index); }
  void RemoveAllTreasureBoxesAt(int id) { treasureBoxList_[id].RemoveAllElements(); }
  Array<int>& GetTreasureBoxAt(int id, int index) { return treasureBoxList_[id].ElementAt(index); }
  FastVector<Array<int>>& GetTreasureBoxList(int id) { return treasureBoxList_[id]; }
  int GetTreasureBoxesNumAt(int id) const { return treasureBoxList_[id].Size(); }

  int GetGiftState(int index) const { return giftStates_[index]; }
  void SetGiftState(int index, int state) { giftStates_[index] = state; }
  void SetGiftStates(const Array<int>& states);
  /// Gifts that were received and not yet used.
  int GetGiftNum() const;
  void UseGift();
  int GetGiftSendCount() const { return giftSendCount_; }
  void AddGiftSendCount();

  int GetLoginRouletteCount() const { return loginRouletteCount_; }
  void AddLoginRouletteCount(int value);
  void SubLoginRouletteCount(int value) { AddLoginRouletteCount(-value); }

  // `event` is a RELEASE_OPTION_EVENT_ kind
  int GetReleaseOptionEventNum(int event) const;
  void AddReleaseOptionEvent(int event, int num);
  void ExecReleaseOptionEvent(int event);

  int GetFriendMeetingBonusPoint() const;
  static int GetFriendMeetingBonusPointMax();
  int GetFriendOutsourcingBonusPoint() const;
  static int GetFriendOutsourcingBonusPointMax();

  void AddHelper(HelperData* helperData);
  int GetHelpersNum() const;

  // PlayerTime.cpp
  /// The step of every frame: moves the game clock and all that runs on it.
  void RealTimeProcess();
  void AdvancePlayTiem(std::int64_t time) { playTime_ += time; }
  void UpdateRealTimeData(std::int64_t time);
  void UpdateStamina(std::int64_t time);
  void UpdatePlatformDevelop(std::int64_t time);

  /// Waits for the network and throws when it fails.
  static std::int64_t GetServerTime();
  /// Fetches the server time and applies it on the UI thread; a worker may call it. False when the fetch failed.
  bool RefreshServerInfo(bool isBoot = false);
  /// Sets the game clock to serverTime_, counts the login day and catches up.
  void UpdateCurrentTime();

  std::int64_t GetCurrentTime() const { return currentTime_; }
  std::int64_t GetPlayTime() const { return playTime_; }
  bool IsFailedToGetTime() const { return currentTime_ == -1 || currentTime_ == 0; }
  /// The day of the month.
  int GetRealDate() const;
  /// The first day boundary (04:00) after `time`.
  static JCalendar GetNextDay4Hour(std::int64_t time);
  /// Milliseconds from the game clock to that boundary, negative once it has passed. For the time of what is due once a
  /// day: one that a wrong clock has put into the far future counts as passed.
  std::int64_t GetNextDay4HourSec(std::int64_t time) const;
  // For debug builds
  void SetUpdateTime(std::int64_t time);
  void AddAdjustTime(std::int64_t time) { adjustTime_ += time; }

  // PlayerPlanning.cpp
  void StartPlanning();
  void UpdatePlanning(std::int64_t elapsedTime);
  void Replan();
  std::int64_t GetPlanningTimeMillis() const;
  bool IsCompletedPlanning() const { return planningElapsedTime_ >= GetPlanningTimeMillis(); }
  bool IsWaitingPlan() const { return planningElapsedTime_ >= 0 || planPauseFrame_ >= 0; }
  int GetPlanningProgressRate() const;
  std::int64_t GetRemainingPlanningTime() const;
  bool IsSelling() const;

  bool IsSpeedDevelop() const { return Check(FLAG_SPEED_DEVELOP); }
  int GetSpeedDevelopNum() const { return speedDevelopNum_; }
  void ChargeSpeedDevelop(int num) { speedDevelopNum_ += num; }
  void UseSpeedDevelop();

  Ref<Proposal> AddProposal(int genreId, int staffUniqueId, int planQuality);
  Ref<Proposal> AddSeriesProposal(const Ref<GameRecord>& game, int staffUniqueId, int planQuality);
  void InsertProposal(const Ref<Proposal>& proposal);
  void RemoveProposalByStaffUniqueId(int staffUniqueId);
  void RemoveAllProposals() { proposalList_.RemoveAllElements(); }
  /// Replaces the staff's proposals by random ones.
  void CreateProposalList();
  /// A random game that can have a sequel, or null.
  Ref<GameRecord> GetSeriesLastGameByRandom() const;

  int GetProposalStocksNum() const { return proposalStock_.Size(); }
  int GetProposalStockMaxNum() const;
  void AddProposalStock(const Ref<Proposal>& proposal);
  void RemoveProposalStock(Ref<Proposal> proposal) { proposalStock_.RemoveElement(proposal); }
  /// Drops the oldest proposals that no longer fit.
  void AdjustProposalStock();

  // PlayerProjects.cpp: schedules, reinforcements and the company's own platform
  void SetSchedule(int scheduleDataId, int index);
  int ScheduleIndexOf(const ScheduleData* schedule) const;
  /// Null for an empty slot or a bad index.
  ScheduleData* GetSchedule(int index) const;
  void RemoveSchedule(int index);
  void CancelSchedule(int index) { RemoveSchedule(index); }
  int GetEmptySchedulesNum() const;
  void UpdateSchedule(std::int64_t elapsedTime);
  bool CheckcompletedScheduleStock(const ScheduleData* schedule) const;

  /// Floors whose staff can develop games. One that plans counts: it will soon be free again.
  int CountFreeTeams() const;
  /// Null when the floor already reinforces an idea.
  Ref<Reinforce> StartReinforce(IdeaData* idea, int floor, ItemData* item);
  int GetReinforceTeamSuccessRate(int floor) const;
  Ref<Reinforce> GetReinforce(int floor) const { return reinforces_[floor]; }
  bool CheckIdeaIsReinforcing(const IdeaData* idea) const;
  void UpdateReinforce(std::int64_t time);

  void StartPlatformDevelop(FastVector<PlatformContentData*> contents, int floor, int platformKnowledgeValue);
  bool IsInPlatformDevelop() const { return platformDevelopFrame_ >= 0; }
  std::int64_t GetPlatformDevelopTotalTimeMillis() const;
  bool IsCompletedPlatformDevelop() const { return GetRemainingPlatformDevelopTime() <= 0; }
  int GetPlatformDevelopProgressRate() const { return GetPlatformDevelopProgressRate(platformDevelopElapsedTime_); }
  int GetPlatformDevelopProgressRate(std::int64_t now) const;
  std::int64_t GetRemainingPlatformDevelopTime() const;
  /// The index of the content that is being developed.
  int GetPlatformContentCount() const;
  int GetPlatformKnowledgeEffectRatio() const;

  // PlayerReleases.cpp
  void AddGameRecord(const Ref<GameRecord>& record);
  /// Each sequel that waits, among the plans or in stock, continues the newest title of its series.
  void UpdateWaitingSequels();
  Ref<GameRecord> GetLastGameRecord() const;
  Ref<GameRecord> GetPrevGameRecord(const Ref<GameRecord>& game) const;
  /// The listed record with that id, or null.
  Ref<GameRecord> FindGameRecord(int id) const;
  std::int64_t GetBestDownloads() const;
  bool IsSaleDay() const;
  /// Announces a release. Comes again after a restart when the program was closed before its ceremony.
  void OnStartSelling();

  Ref<GameRecord> GetPublishGame(int index) const;
  /// Null empties the slot. A game that is published already is refused.
  bool ChangePublishGame(int index, const Ref<GameRecord>& game);
  bool RemovePublishGame(int index) { return ChangePublishGame(index, nullptr); }
  bool IsPublishing(const Ref<GameRecord>& game) const;
  int GetPublishGamesNum() const;
  void RefreshLastPublishGameReportTime() { lastPublishGameReportTime_ = currentTime_; }
  std::int64_t GetPublishGameReportElapsedTime() const {
    return GetPublishGamesNum() > 0 ? currentTime_ - lastPublishGameReportTime_ : 0;
  }
  /// The number of reports that are due.
  int GetPublishGameReportCount() const;
  /// In seconds.
  int GetTimeToNextReport() const;
  /// Opens the report that was due at the last full half hour but hasn't come, for the device slept or the list was
  /// covered; false without one. Asked before a title leaves its slot.
  bool OpenMissedPublishGameReport();
  int GetPublishGameProceedsMax() const;

  /// True when a game was entered.
  bool TryEntryGameAwards();
  static int GetGameScore(const Ref<GameRecord>& record, int paramType);
  static int GetWinningRate(AwardData* award, int score);
  int GetClearedAwardsNum() const;

  // PlayerEvents.cpp
  void PrepareReleaseEvent();
  void DecideReleaseEvents();
  void DecideCurrentReleaseEvent(int count);
  void ExeReleaseEvent(int count);
  void ExeUserReview(int review);
  void ExeTrophyEvent();
  void ExeEvent();
  /// Screens are queued for the office to show. They aren't saved.
  bool HasWaitingScreens() const { return !eventFormStock_.IsEmpty() || !delayEventFormStock_.IsEmpty(); }
  /// True when it pushed the screen of the first pending prize.
  bool UpdatePrizeEvent();
  void CheckJustDownLoads(std::int64_t downloads);

  // PlayerRoster.cpp
  /// Null when there is no such floor.
  Room* GetRoom(int floor) const;
  int GetRoomsNum() const { return rooms_.Length(); }
  Room* AddRoom(RoomData* roomData);
  /// The first floor whose staff cost more than it allows, or -1.
  int SearchCostOverRoom() const;
  int GetFurnituresNum() const;
  int GetFurnituresNum(FurnitureData* furniture) const;
  bool HasEquip(int furnitureDataId) const;

  // Over the floors only
  Ref<Staff> GetStaffByUniqueId(int id) const;
  /// True when the id is free.
  bool CheckUniqueId(int id) const;
  int GetStaffsNum() const;
  int GetStaffsAverageLv() const;
  /// True when some floor has a free slot.
  bool IsEmptyOfStaff() const;
  // Over the floors and the waiting room
  bool IsExistStaff(int staffDataId) const { return GetSameIdStaffsNum(staffDataId) > 0; }
  int GetSameIdStaffsNum(int staffDataId) const;
  void RecoveryAllStaffsHpMax();
  /// Everybody joins by this, also from a save: the staff album shows who ever did. Their place is given elsewhere.
  void Employ(const Ref<Staff>& staff);

  int GetSubStaffCapacity() const { return subStaffCapacity_; }
  Ref<Staff> GetSubStaff(int index) const { return subStaffs_[index]; }
  /// `clampMax` leaves out the overflow places.
  int GetSubStaffsNum(bool clampMax = true) const;
  int GetEmptySubStaffNum() const { return SUB_STAFFS_BASE_MAX_NUM - GetSubStaffsNum(); }
  int SearchEmptySubStaff() const;
  bool SubStaffRoomIsFull() const { return GetSubStaffsNum(false) >= SUB_STAFFS_BASE_MAX_NUM; }
  bool SubStaffRoomCapacityIsOver() const { return GetSubStaffsNum(false) > SUB_STAFFS_BASE_MAX_NUM; }
  bool AddSubStaff(const Ref<Staff>& staff);
  void RemoveSubStaff(int id);
  void RemoveSubStaff(Ref<Staff> staff);
  /// Counts occupied places only, from 1.
  int GetSubStaffWhatNumber(const Ref<Staff>& staff) const;
  FastVector<Ref<Staff>> GetSubStaffList(int staffDataId) const;
  int GetSubStaffsNumMatchStaffDataId(int staffDataId) const;
  /// Moves staff from overflow places to free regular ones.
  void AdjustSubStaffs();

  /// Appoints the first member of the ground floor when nobody leads. Null without one.
  Ref<Staff> GetLeader();
  void SetLeader(Ref<Staff> newLeader);
  void AppointNewLeader();
  void DrawLeader(Graphics& g, int x, int y, int sebId, int frameCount);
  void DrawAvatar(Graphics& g, int x, int y);

  std::int64_t GetFansNum() const;
  /// `ageGroup` weights the segments: a row for each age band and one for overseas, a column for each gender. An empty
  /// table counts all fans in full.
  int GetTotalFansNum(const Array<Array<int>>& ageGroup, bool multiplyFriend) const;
  std::int64_t GetMyPlatformUsersNum() const;

  // PlayerWeather.cpp
  void DecideWeather();
  void UpdateWeather();
  void DrawWeather(Graphics& g) const;

  // PlayerSave.cpp
  void Serialize(SaveWriter& out) const;
  /// For a company that was just constructed.
  void Deserialize(SaveReader& in);
  /// After all blocks of the save are read.
  void DeserializeFinal();
  /// The clock of a company that isn't loaded, from its block: when it was played last.
  static std::int64_t SavedTime(std::span<const std::uint8_t> block);

  // The company
  std::string companyName_;
  Ref<Avatar> avatar_;
  Array<Array<bool>> avatarPartList_;  // by part kind and part: whether it is owned
  int flag_ = 0;
  int frame_ = 0;
  Array<int> menuStates_;  // 0 locked, 1 and 2 new, else unlocked
  int staffListLastPage_ = -1;
  int lastDevelopPolicyMenu_ = 1;

  // Currencies and stocks
  SecureLong money_;
  SecureInt numCoins_;                   // earned; the store keeps the purchased ones
  int oldCoinNum_ = 0;                   // the total before the last change
  std::deque<CoinHistory> coinHistory_;  // newest first
  SecureInt stamina_;
  std::int64_t staminaTime_ = 0;  // seconds until full
  int rank_ = RANK_DEFAULT, rankExp_ = 0;
  int inspirationPoint_ = 0, meetingPoint_ = 0;
  int itemCapacity_ = 0, ideaCapacity_ = 0;
  int speedDevelopNum_ = 0;
  int loginRouletteCount_ = 1;
  Array<int> releaseOptionEventsNum_;
  Array<FastVector<Array<int>>> treasureBoxList_;  // by kind; a box is {type, value, rank, ...}
  FastVector<Array<int>> helpers_;                 // as old saves had them; never filled

  // The clock
  std::int64_t currentTime_ = -1;            // the game clock; -1 until the first fetch
  std::int64_t serverTime_ = 0;              // 0 after a failed fetch
  std::int64_t updateTime_ = 0;              // since the last fetch
  std::int64_t realTime_ = 0, oldTime_ = 0;  // device time of the last frame and of the last whole second; 0 = unset
  std::int64_t adjustTime_ = 0;
  SecureLong playTime_;
  bool suspend_ = false;  // stops the clock until the next fetch
  std::atomic<int> getTimeStep_ = GET_TIME_STEP_GET_TIME;

  // Login days
  std::int64_t loginTime_ = -1;
  int loginDays_ = 0;  // consecutive days minus one
  int totalPlayDays_ = 0;
  bool rouletteLevelUp_ = false;
  std::int64_t lastLoginRouletteTime_ = 0, lastInstallBonusGetTime_ = 0;

  // Floors and staff
  std::unique_ptr<Astar> astar_;
  FastVector<Ref<Staff>> staffs_;  // on floors and in the waiting room
  Array<std::unique_ptr<Room>> rooms_;
  Array<Ref<Staff>> subStaffs_;  // the waiting room; null for an empty place
  int subStaffCapacity_ = SUB_STAFFS_MAX_NUM;
  Ref<Staff> leader_;  // cache of GetLeader()
  int weather_ = WEATHER_FINE, weatherAlpha_ = 0, rainbowAlpha_ = 0;

  // Planning
  std::int64_t planningElapsedTime_ = -1;    // -1: no planning
  int planPauseFrame_ = -1;                  // ticks since planning completed
  int planFrame_ = -1;                       // only saved
  int develop_announce_frame_ = 0;           // ticks without planning or sale
  bool continueDevelop_ = false;             // a suspended battle was loaded
  FastVector<Ref<Proposal>> proposalList_;   // by genre id, then grade, both descending
  FastVector<Ref<Proposal>> proposalStock_;  // oldest first
  Ref<Meeting> meeting_;

  // Timed projects
  struct CompletedSchedule {
    int id_ = -1, slot_ = -1;
    bool operator==(const CompletedSchedule&) const = default;
  };
  Array<ScheduleData*> schedules_;
  FastVector<CompletedSchedule> completedScheduleStock_;  // not yet reported
  Array<Ref<Reinforce>> reinforces_;                      // by floor
  Ref<Outsourcing> outsourcing_;

  // The company's own platform
  std::string platformName_;
  FastVector<PlatformContentData*> platformContents_;
  Array<Array<int>> platformAgeGroup_;  // by age band (4 = overseas) and gender
  int platformDevelopFrame_ = -1;       // -1: not in development
  std::int64_t platformDevelopElapsedTime_ = -1;
  int oldPlatformDevelopProgressRate_ = 0;
  int platformKnowledgeValue_ = 0;

  // Released games
  FastVector<Ref<GameRecord>> gameRecordList_;  // newest first
  Array<Ref<GameRecord>> publishGameList_;
  std::int64_t lastPublishGameReportTime_ = -1;
  Array<Array<Ref<GameRecord>>> winningGameList_;  // by group and category; rows are empty before the first award
  FastVector<Ref<GameRecord>> entryGameList_;
  FastVector<ReleaseEventData*> releaseEventList_;  // groups, each opened by a null entry; one more ends the list
  FastVector<ReleaseEventData*> currentReleaseEvents_;
  Array<Fan> fans_;  // 8 age segments at age * 2 + gender, then 12 overseas at 8 + area * 2 + gender

  // Events and popups. The screens that show them remove them.
  Vector<Ref<DelayEvent>> delayEventStock_;
  FastVector<Ref<DelayEvent>> avatarEventStock_;
  Vector<Ref<FormBase>> eventFormStock_;
  FastVector<Ref<FormBase>> delayEventFormStock_;
  FastVector<PopupMessage> popupMessages_;
  int popupMessageWipeRatio_ = 0;
  FastVector<TrophyEvent> trophyEvent_;
  FastVector<PrizeData*> prizeEvent_;
  FastVector<ReleaseEvent> releaseEvent_;
  FastVector<UserReview> userReview_;
  std::optional<Array<int>> eventStringsOffsetY_;

  // Partners and friends
  Vector<Ref<Company>> companyList_;  // the contracted ones
  Vector<Ref<FriendLocalData>> friendLocalDataList_;
  std::map<int, std::int64_t> friendMeetingRevivalTimes_;  // by friend id: the wait until the next meeting, in ms
  std::int64_t lastNetUserReceivedTime_ = 0;
  Array<int> giftStates_;
  int giftSendCount_ = 0;
  // Since the program started
  int friendMeetingNum_ = 0, friendOutsorcingNum_ = 0, friendMailNum_ = 0, outsourcingCount_ = 0;
  bool giftReceived_ = false, friendReport_ = false, hasCheckedGift_ = false;
  int ban_ = 0;  // as the game service reported it
};
