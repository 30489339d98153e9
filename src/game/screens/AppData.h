#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/data/GameWorld.h"
#include "game/screens/toolkit/Balloons.h"
#include "game/screens/toolkit/Digits.h"
#include "game/screens/toolkit/Effects.h"
#include "game/screens/toolkit/FormOperations.h"
#include "game/screens/toolkit/Gauges.h"
#include "game/screens/toolkit/Palette.h"
#include "game/screens/toolkit/Popups.h"
#include "game/screens/toolkit/Sounds.h"
#include "game/screens/toolkit/Sprites.h"
#include "game/screens/toolkit/Windows.h"

class BootForm;
class Canvas;
class DevelopForm;
class FormManager;
class Friend;
class GameForm;
class MenuForm;
class RealTimeForm;
class TitleForm;
class TodayEventData;
struct TouchEvent;

/// The world with its long-lived screens, and the toolkit with which all screens draw and sound: one small base for
/// each topic. The rules know GameWorld only.
class AppData : public GameWorld,
                public Palette,
                public Windows,
                public Digits,
                public Gauges,
                public Balloons,
                public Popups,
                public Sounds,
                public FormOperations,
                public Sprites,
                public Effects {
 public:
  static constexpr int ERR_NUM = std::numeric_limits<int>::min();
  static constexpr int REGIST_WAIT = 1, MAX_WAIT_FRAME_FOR_WAIT_COIN = 30;

  /// The first call creates it, on the UI thread.
  static AppData* GetInstance() { return apdat_ ? apdat_ : Create(); }
  /// The packaged file of an RSRES_*, without ".dat".
  static const char* GetResourceFileName(int record);
  /// Of the device.
  static std::string GetCountry();
  static bool IsJp() { return GetCountry() == "JP"; }
  static void Gc() {}

  // Saves and their screens (AppDataSaving.cpp)
  /// Opens the screen that saves: above `lower`, else where every other screen opens. Stays reserved while a scene is
  /// under way that the save can't hold.
  void AutoSave(const FormBase* lower = nullptr);
  /// Within this update. A failure is told to the player, and the game goes on.
  void SaveOrTell();
  /// That a save failed and why, for the player. For use inside a catch block.
  static std::string SaveFailureText();

  // Events (AppDataEvents.cpp). True when a screen was pushed.
  /// Once a tick of the office, with its state.
  bool ExeEvent(int state);
  /// Once an update of the boss's home.
  bool ExeAvatarEvent();

  // Friends (AppDataFriends.cpp)
  /// In the service's list; -1 when absent.
  static int GetFriendIndexInFriendList(int friendId);
  /// Makes the companies follow that list: RemoveFriendGameData, then AddNewFriendGameData.
  void RefreshFriendGameData();
  void RemoveFriendGameData();
  /// May push the screen that fetches the data of new friends.
  void AddNewFriendGameData();
  void OnRefuseFriend(const Friend& refused);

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

  // What the saves ask of the screens
  void OnForgetGame() override;
  bool IsDecidingOnProject() const override;
  bool IsInBattle() const override;
  bool IsAmidScene() const override;
  void WriteBattle(SaveWriter& out) const override;
  void ReadBattle(SaveReader& in) override;
  int CountBoxesOfStep() const override;
  void OnProjectLoaded() override;

  static inline Canvas* canvas_ = nullptr;
  static inline FormManager* formMan_ = nullptr;

  Ref<BootForm> frmBoot_;
  Ref<TitleForm> frmTitle_;
  Ref<GameForm> frmGame_;
  Ref<MenuForm> frmMenu_;
  Ref<RealTimeForm> frmRealTime_;
  Ref<DevelopForm> frmDevelop_;

  // Coins for a shared screenshot or a review
  int getCoinType_ = 0;  // a SubForm::GET_COIN_TYPE; MAX while none are due
  int frameCounterForWaitGetCoin = 0;

  std::array<int, 5> gameParams_{};  // of the title that was just finished
  bool isDrawGameForm_ = true;       // the office is drawn below sub-screens
  std::atomic<bool> isFailedToGetTime_ = false;
  TodayEventData* todayEvent_ = nullptr;

  // For developers
  bool isRunAllAvatarEvents_ = false;
  int plusGameParam_ = 0;

 private:
  AppData() = default;
  static AppData* Create();
  void Init();
  void OnSaveGame(bool automatic) override;

  static inline AppData* apdat_ = nullptr;
};
