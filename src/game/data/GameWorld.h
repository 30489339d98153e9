#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/io/saves/Property.h"
#include "framework/io/saves/SaveRecorder.h"
#include "framework/runtime/math/JRandom.h"
#include "game/data/GameCalendar.h"
#include "game/data/NumberTexts.h"
#include "game/data/SaveFile.h"
#include "game/data/SaveSlots.h"

class Company;
class DataManager;
class FriendCompany;
class FriendGameData;
class IdeaData;
class ItemData;
class Player;
class Proposal;
class ResourceManager;
class SaveReader;
class SaveWriter;
class Staff;
class StaffData;
struct SavedTable;

/// The world as the rules know it: the two saves, the company, the other companies, the tables and the resource sets.
/// AppData builds the screens on top of it.
class GameWorld : public SaveRecorder, public SaveSlots, public GameCalendar, public NumberTexts {
 public:
  static constexpr int APPLI_VERSION = 251;
  /// The answers to a question, by their place on the screen: no truth values.
  static constexpr int YES = 0, NO = 1, CANCEL = 2;
  /// By attribute: "pic_icon_" and this is the name of its icon in marked-up text.
  static constexpr std::array<const char*, 5> ATTRIBUTES_PIC{"planner", "programmer", "designer", "sound_engineer",
                                                             "newworker"};

  /// Null until the start of the program has made AppData.
  static GameWorld* GetInstance() { return world_; }
  static bool Exists() { return world_ != nullptr; }

  // The random numbers of the rules. Some draw with Lib::Random instead, whose sequence is another, and keep to it.
  static int Random() { return random_.NextInt(); }
  /// 0 to n - 1.
  static int Random(int n) { return random_.NextInt(n); }
  /// Both ends included.
  static int Random(int min, int max) { return min + Random(max - min + 1); }

  // Bits of SAVEI_FLAG
  void BitOn(int flag) { save_->ints[SAVEI_FLAG] |= flag; }
  void BitOff(int flag) { save_->ints[SAVEI_FLAG] &= ~flag; }
  bool Check(int flag) const { return (save_->ints[SAVEI_FLAG] & flag) != 0; }

  // What the game save holds as 0 for yes
  /// `type` is a Notifier::TYPE_*.
  bool IsNotificationEnabled(int type) const { return save_->ints[SAVEI_NOTIFICATION_STAMINA + type] == 0; }
  void SetNotificationEnabled(int type, bool enabled) {
    save_->ints[SAVEI_NOTIFICATION_STAMINA + type] = enabled ? 0 : 1;
    ReserveAutoSave();
  }
  /// The coins that a company starts with stand in its coin history.
  bool IsFirstCoinLogged() const { return save_->ints[SAVEI_ADDED_INIT_COIN_LOG] != 1; }
  void SetFirstCoinLogged() { save_->ints[SAVEI_ADDED_INIT_COIN_LOG] = 0; }

  // The system save (GameWorldSystemSave.cpp). SaveSystem() writes it.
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

  // A new game (GameWorldNewGame.cpp)
  /// The new staff are made from the rows of `initStaffs`; the first leads.
  bool NewGame(const std::string& companyName, int firstGenreId, const Array<Ref<Staff>>& initStaffs);
  /// A new company, and all master rows as a new game finds them.
  void InitGameData();

  // Saving the game (GameWorldSaving.cpp). SaveGame() writes it.
  /// The office opens the screen that saves at the end of its next ordinary update.
  void ReserveAutoSave();
  bool IsReservedAutoSave() const { return autoSave_; }
  /// The master tables whose rows are saved, in the order of writing. See SavedTable.h.
  std::vector<SavedTable> GetDataList() const;

  // Loading it (GameWorldLoading.cpp)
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

  // Other companies (GameWorldCompanies.cpp). `type`: 0 a partner, 1 a friend's company.
  void InitCompanyList();
  void AddCompany(int type, int id);
  /// Of any type; null when there is none.
  Ref<Company> SearchCompany(int id) const;
  /// Partners stay.
  void RemoveCompany(int type, int id);
  Ref<FriendCompany> GetFriendCompanyByFriendId(int friendId) const;
  void RemoveNullFriendCompany();

  // Lists and draws of master rows (GameWorldLists.cpp)
  /// `type` 3 is every type. Without `all` only those that can be used, with `containsZeroIdea` also used-up ones.
  Array<IdeaData*> GetIdeaList(int type, bool all, bool activeOnly = false, bool containsZeroIdea = false) const;
  /// Those of a type that a new company may begin with.
  Array<IdeaData*> GetStartIdeas(int type) const;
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

  // What the saves ask of the screens
  /// Drops all that refers to the running game.
  virtual void OnForgetGame() = 0;
  /// Some screen has taken something for which it still has to give: the game is saved once that has closed.
  virtual bool IsAmidScene() const = 0;
  /// The project is still a plan, which the player may turn down.
  virtual bool IsDecidingOnProject() const = 0;
  virtual bool IsInBattle() const = 0;
  virtual void WriteBattle(SaveWriter& out) const = 0;
  virtual void ReadBattle(SaveReader& in) = 0;
  /// The newest in the battle's chest, which aren't saved: a restart begins their step again, and it brings its own.
  virtual int CountBoxesOfStep() const = 0;
  /// Company, floors and project have been read.
  virtual void OnProjectLoaded() = 0;

  static inline JRandom random_{0};  // seeded at the start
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

  // Loaded by the boot screen
  Ref<ResourceManager> resCom_, resAvatarBody_, resAvatarHead_, resChip_, resDevelop_, resEffect_, resGame_,
      resMeeting_, resHuman_, resWindow_, resSound_;

  std::atomic<bool> autoSave_ = false;  // reserved
  int saveLine_ = 0;                    // steps that the last save completed

  // Coins for a shared screenshot
  std::int64_t screenShotTime_ = -1;
  int screenShotNum_ = 0;

 protected:
  GameWorld() { world_ = this; }

  void OnSaveGame(bool automatic) override;
  void OnSaveSystem() override;

 private:
  void ForgetGame();
  void _saveGame();
  void WriteBlocks();

  static inline GameWorld* world_ = nullptr;

  std::recursive_mutex SaveSystemLockObj_;
};
