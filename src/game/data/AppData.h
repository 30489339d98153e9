#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/io/saves/Property.h"
#include "framework/io/saves/SaveRecorder.h"
#include "framework/runtime/math/JRandom.h"
#include "game/data/GameCalendar.h"
#include "game/data/Palette.h"
#include "game/data/SaveFile.h"
#include "game/data/SaveSlots.h"
#include "game/screens/toolkit/Balloons.h"
#include "game/screens/toolkit/Digits.h"
#include "game/screens/toolkit/Effects.h"
#include "game/screens/toolkit/FormOperations.h"
#include "game/screens/toolkit/Gauges.h"
#include "game/screens/toolkit/NumberTexts.h"
#include "game/screens/toolkit/Popups.h"
#include "game/screens/toolkit/Sounds.h"
#include "game/screens/toolkit/Sprites.h"
#include "game/screens/toolkit/Windows.h"

class BootForm;
class Canvas;
class Company;
class DataManager;
class DevelopForm;
class FormManager;
class Friend;
class FriendCompany;
class FriendGameData;
class GameForm;
class IdeaData;
class ItemData;
class MenuForm;
class Player;
class Proposal;
class RealTimeForm;
class Staff;
class StaffData;
class TitleForm;
struct SavedTable;
struct TouchEvent;

/// The world: the two saves, the company, the other companies, the resource sets and the long-lived screens. Its bases
/// are the toolkit with which the screens draw and sound.
class AppData : public SaveRecorder,
                public SaveSlots,
                public Palette,
                public GameCalendar,
                public Windows,
                public Digits,
                public Gauges,
                public Balloons,
                public Popups,
                public Sounds,
                public FormOperations,
                public Sprites,
                public NumberTexts,
                public Effects {
 public:
  static constexpr int APPLI_VERSION = 251;
  static constexpr int YES = 0, NO = 1, CANCEL = 2;
  /// By attribute: "pic_icon_" and this is the name of its icon in marked-up text.
  static constexpr std::array<const char*, 5> ATTRIBUTES_PIC{"planner", "programmer", "designer", "sound_engineer",
                                                             "newworker"};

  // Start (AppData.cpp)
  /// The first call creates it, on the UI thread.
  static AppData* GetInstance() { return apdat_ ? apdat_ : Create(); }
  static bool Exists() { return apdat_ != nullptr; }
  /// The packaged file of an RSRES_*, without ".dat".
  static const char* GetResourceFileName(int record);

  // The random numbers of the rules
  static int Random() { return random_.NextInt(); }
  /// 0 to n - 1.
  static int Random(int n) { return random_.NextInt(n); }
  /// Both ends included.
  static int Random(int min, int max) { return min + Random(max - min + 1); }

  // Bits of SAVEI_FLAG
  void BitOn(int flag) { save_->ints[SAVEI_FLAG] |= flag; }
  void BitOff(int flag) { save_->ints[SAVEI_FLAG] &= ~flag; }
  bool Check(int flag) const { return (save_->ints[SAVEI_FLAG] & flag) != 0; }

  /// Of the device.
  static std::string GetCountry();
  static bool IsJp() { return GetCountry() == "JP"; }

  // The system save (AppDataSystemSave.cpp). SaveSystem() writes it.
  void InitSystemSaveData();
  /// Throws when `data` are damaged.
  void LoadSystem(std::span<const std::uint8_t> data);
  /// At the start: the newest copy that loads, else a new one that knows of the saved game. What is damaged beyond that
  /// is set aside, and the player is told. True when it came from its own record. When a copy of either save can't be
  /// read it throws, like SaveFile::Read, before anything is written.
  bool LoadSystem();
  std::int64_t GetHighScore() const { return sysSave_->lngs[SYSSAVEL_HIGHSCORE]; }
  std::int64_t GetNetHighScore() const { return sysSave_->lngs[SYSSAVEL_NET_HIGHSCORE]; }
  std::int64_t GetMoneyHighScore() const { return sysSave_->lngs[SYSSAVEL_MONEY_HIGHSCORE]; }
  std::int64_t GettMoneyNetHighScore() const { return sysSave_->lngs[SYSSAVEL_MONEY_NET_HIGHSCORE]; }
  void SetHighScore(std::int64_t score) { sysSave_->lngs[SYSSAVEL_HIGHSCORE] = score; }
  void SetNetHighScore(std::int64_t score) { sysSave_->lngs[SYSSAVEL_NET_HIGHSCORE] = score; }
  void SetMoneyHighScore(std::int64_t score) { sysSave_->lngs[SYSSAVEL_MONEY_HIGHSCORE] = score; }
  void SettMoneyNetHighScore(std::int64_t score) { sysSave_->lngs[SYSSAVEL_MONEY_NET_HIGHSCORE] = score; }

  // A new game (AppDataNewGame.cpp)
  /// The new staff are made from the rows of `initStaffs`; the first leads.
  bool NewGame(const std::string& companyName, int firstGenreId, const Array<Ref<Staff>>& initStaffs);
  /// A new company, and all master rows as a new game finds them.
  void InitGameData();

  // Saving the game (AppDataSaving.cpp). SaveGame() writes it.
  /// The office calls AutoSave at the end of its next ordinary update.
  void ReserveAutoSave();
  bool IsReservedAutoSave() const { return autoSave_; }
  /// Opens the screen that saves, unless auto-saves are off: above `lower`, else where every other screen opens. Stays
  /// reserved while a scene is under way that the save can't hold.
  void AutoSave(const FormBase* lower = nullptr);
  void SetAutoSaveEnable(bool enable) { autoSaveEnable_ = enable; }
  /// Within this update, whether or not auto-saves are on. A failure is told to the player, and the game goes on.
  void SaveOrTell();
  /// That a save failed and why, for the player. For use inside a catch block.
  static std::string SaveFailureText();
  /// The master tables whose rows are saved, in the order of writing. See SavedTable.h.
  std::vector<SavedTable> GetDataList() const;

  // Loading it (AppDataLoading.cpp)
  /// From `data`, else from its record, after InitGameData. Throws when it is damaged and leaves it half loaded.
  void LoadGame(std::optional<std::span<const std::uint8_t>> data = std::nullopt);
  /// Loads the newest copy that loads, which then replaces the record; each attempt starts afresh. Returns where it
  /// lay; none, and no game, when none loads.
  std::optional<SaveFile::Place> LoadGameOrCopy();
  /// When none loads: makes room for a new game. Returns the notice for the player, empty when there was no file at
  /// all.
  std::string SetGameAside();
  /// The loaded save is older than this table's block.
  bool IsSkipDeserialize(int binId) const;

  // Events (AppDataEvents.cpp). True when a screen was pushed.
  /// Once a tick of the office, with its state.
  bool ExeEvent(int state);
  /// Once an update of the boss's home.
  bool ExeAvatarEvent();

  // Other companies (AppDataCompanies.cpp). `type`: 0 a partner, 1 a friend's company.
  void InitCompanyList();
  void AddCompany(int type, int id);
  /// Of any type; null when there is none.
  Ref<Company> SearchCompany(int id) const;
  /// Partners stay.
  void RemoveCompany(int type, int id);
  Ref<FriendCompany> GetFriendCompanyByFriendId(int friendId) const;
  /// In the service's list; -1 when absent.
  static int GetFriendIndexInFriendList(int friendId);
  /// Makes the companies follow that list: RemoveFriendGameData, then AddNewFriendGameData.
  void RefreshFriendGameData();
  void RemoveFriendGameData();
  /// May push the screen that fetches the data of new friends.
  void AddNewFriendGameData();
  void OnRefuseFriend(const Friend& refused);
  void RemoveNullFriendCompany();

  // Lists and draws of master rows (AppDataLists.cpp)
  /// `type` 3 is every type. Without `all` only those that can be used, with `containsZeroIdea` also used-up ones.
  Array<IdeaData*> GetIdeaList(int type, bool all, bool activeOnly = false, bool containsZeroIdea = false) const;
  /// What a meeting with these points yields.
  IdeaData* GetIdea(int totalIdeaPoint, int meetingMode) const;
  IdeaData* GetIdeaOfRange(int minRank, int maxRank) const;
  /// Of the two ranks up to `maxRank`, else of any.
  Array<ItemData*> GetItemList(int flag, int maxRank) const;
  /// Appends those of the three ranks up to `rank`.
  void CreateItemList(Array<ItemData*>& list, int flag, int rank) const;
  /// One entry for each unit in stock.
  Array<ItemData*> GetItemVector(int type) const;
  int GetItemsNum(int type) const;
  int GetTrophiesNum() const;
  int GetTrophiesTotalPoint() const;
  /// By their hit rates; null for an empty list.
  StaffData* ChooseStaffData(const Array<StaffData*>& list, bool isSpecialMeeting) const;
  /// The same, but whoever already works for the company is drawn again, once. Somebody ordinary for an empty list.
  StaffData& ChooseApplicant(const Array<StaffData*>& list, bool isSpecialMeeting) const;
  int ChooseMeetingRecruitStaffDataId() const;
  Array<std::string> CreateTodaysInfoTextList() const;
  static constexpr int PROPOSAL_ORDER_GENRE = 0, PROPOSAL_ORDER_QUALITY = 1, PROPOSAL_ORDER_STAMINA = 2,
                       PROPOSAL_ORDER_BEST_RANK = 3, PROPOSAL_ORDER_BOOM = 4, PROPOSAL_ORDER_KNOW_HOW = 5;
  /// An Array, or the Elements() of a FastVector. Equal ones keep their order.
  static void SortProposalList(std::span<Ref<Proposal>> list, int order);

  // Shortcuts to the company (AppDataPlayer.cpp)
  /// With a floating number at that place of the floor.
  void AddInspirationPoint(int point, int x, int y, int floor);
  int GetCoinsNum() const;
  void AddCoinHistory(std::int64_t time, int type, int oldNum, int newNum);
  // These return the new count of coins. Ask Player::CheckCoinOverflow first: a gain beyond the limit is refused.
  int AddTicket(int add, int type);
  std::int64_t SubTicket(int sub, int type);
  std::int64_t GetGlobalMembersNum() const;
  /// The first floor whose furniture costs more than it may; -1 when there is none.
  int CheckRoomCostOver() const;
  bool CheckRoomCostOver(int index, int cost) const;

  // The server (AppDataServer.cpp). A field without a value is left out.
  using QueryValue = std::optional<std::string_view>;
  static std::string MakeQuery(std::string_view query, QueryValue param);
  static std::string CgiRegistScoreURL(QueryValue m, QueryValue s, QueryValue r);
  static std::string CgiRankingURL(QueryValue m, QueryValue r, QueryValue p);
  static std::string CgiRegistURL(QueryValue cm, QueryValue r);
  static Bytes CgiRegist(QueryValue cm, QueryValue r);
  static std::string PhpDlFileURL(QueryValue dir, std::string_view file);
  static std::vector<Bytes> PhpDlFile(QueryValue dir, std::string_view file);
  static std::string GetHttpErrorText();
  /// Marks the resources as not fetched.
  void ResourceReDownload();
  static bool OpenBonus();
  /// The player has set a server in place of the service inside the program.
  static bool HasServer();
  static bool IsAccountDeleteEnable();
  static void AccountDeleteButton(Graphics& g, int x, int y, int anchor);
  /// True when the event belonged to that button.
  static bool AccountDeleteEvent(const TouchEvent& e);

  static inline Canvas* canvas_ = nullptr;
  static inline FormManager* formMan_ = nullptr;
  static inline JRandom random_{0};  // seeded by Init
  DataManager* dataMan_ = nullptr;
  std::string platform_;

  Ref<Property> sysSave_;  // from the boot screen on
  // Empty before a game, and replaced by every new game and every load
  Ref<Property> save_;
  Ref<Player> player_;
  Ref<Proposal> proposal_;     // in development or on sale
  Array<IdeaData*> ideaList_;  // those that the company holds

  Array<Ref<Company>> companyList_;
  Array<Ref<FriendCompany>> friendCompanyList_;
  Array<Ref<FriendGameData>> friendGameDataList_;  // of those, in the same order
  Ref<FriendCompany> friendCompany_;               // which is being asked for outsourcing

  Ref<BootForm> frmBoot_;
  Ref<TitleForm> frmTitle_;
  Ref<GameForm> frmGame_;
  Ref<MenuForm> frmMenu_;
  Ref<RealTimeForm> frmRealTime_;
  Ref<DevelopForm> frmDevelop_;

  // Loaded by the boot screen
  Ref<ResourceManager> resCom_, resAvatarBody_, resAvatarHead_, resChip_, resDevelop_, resEffect_, resGame_,
      resMeeting_, resHuman_, resWindow_, resSound_;

  std::atomic<bool> autoSave_ = false;  // reserved
  bool autoSaveEnable_ = true;
  int saveLine_ = 0;  // steps that the last save completed

  // Coins for a shared screenshot or a review
  std::int64_t screenShotTime_ = -1;
  int screenShotNum_ = 0;
  int getCoinType_ = 0;  // a SubForm::GET_COIN_TYPE; MAX while none are due
  int frameCounterForWaitGetCoin = 0;

  std::array<int, 5> gameParams_{};  // of the title that was just finished
  bool isDrawGameForm_ = true;       // the office is drawn below sub-screens
  std::atomic<bool> isFailedToGetTime_ = false;

 protected:
  void OnSaveGame(bool automatic) override;
  void OnSaveSystem() override;

 private:
  AppData() = default;
  static AppData* Create();
  void Init();
  /// Drops all that refers to the running game.
  void ForgetGame();
  void _saveGame();
  void WriteBlocks();

  static inline AppData* apdat_ = nullptr;

  std::recursive_mutex SaveSystemLockObj_;
};
