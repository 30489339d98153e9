#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "base/Array.h"
#include "framework/io/masked/SecureProperty.h"
#include "game/store/bonus/IbHelper.h"

/// Fetches the daily bonus from our companion app and remembers it. The game's own is MyInstall.
class InstallManager {
 public:
  static constexpr int STATE_NONE = -1, STATE_RECEIVE = 0, STATE_PROVISION = 1;
  static constexpr int REQUEST_CODE = 11000, BONUS_MAX = 100;
  static constexpr int LAYOUT_TYPE_ONEDAY_ONCE = 0;
  // The slots of installSave_
  static constexpr int INSTALLSAVEB_INSTALL_BONUS = 0, INSTALLSAVEB_GAME_APPLI_STATE_LIST = 1, INSTALLSAVEB_END = 4;

  /// An install record of the companion whose bonus was received, and when, in ms since 1970.
  struct InstallDataInfo {
    int gid_;
    std::int64_t gottenTime_;
  };
  using RateTable = Array<Array<int>>;

  /// Null until MyInstall::GetInstance has made it.
  static InstallManager* GetInstance() { return instance_; }
  virtual ~InstallManager() = default;
  /// As if no bonus had ever been received.
  virtual void Init();

  /// No bonus has been received on this day of the local calendar.
  bool EnableTodayBonus() const;
  /// The record's bonus has never been applied.
  bool EnableBonusItemData(const Ref<BonusItem>& item) const;
  /// Null when there is none.
  const InstallDataInfo* SearchInstallDataInfo(int gid) const;
  /// Of the linked account; empty without one.
  static std::string GetUserObjectId();

  // The exchange (InstallManagerFlow.cpp)
  /// On a worker. Returns when a bonus has been applied, and throws IOException "code,message" when none was granted.
  void LaunchBonusFlow();
  /// What the companion is told.
  Bytes WriteSendData(const std::optional<std::string>& objId) const;

  // For the companion's screen
  static inline int LAYOUT_ID = LAYOUT_TYPE_ONEDAY_ONCE;
  static inline std::string BONUS_NAME = "ﾎﾞｰﾅｽ";

  // Its blocks in the service's state record and in the game save, where it keeps nothing
  /// Throws for a damaged block, which changes nothing.
  void Load(const Bytes& data);
  Bytes Write();
  Bytes WriteGame() const { return {}; }

 protected:
  InstallManager();

  virtual std::optional<RateTable> GetBonusItemRateTable() const { return RateTable{{0, 100}, {100, 300}}; }
  // On the UI thread; everything is saved afterwards
  virtual void ExecuteApplyBonus(BonusItem& item);
  virtual void Provisioning(const BonusItem& item);

  static inline InstallManager* instance_ = nullptr;

 private:
  struct Bonuses {
    bool hasReceivedToday = false;
    std::int64_t lastReceivedTimeMillis = 0;  // 0: never
    int state = STATE_NONE;
    Array<InstallDataInfo> installList;
  };

  static Bonuses ReadBonuses(InputStream& stream);
  Bytes WriteBonuses() const;
  Bytes WriteGameStates() const;
  void WriteInstalls(OutputStream& stream) const;
  void WriteGameStates(OutputStream& stream) const;
  void Exchange();

  SecureProperty installSave_;
  Bonuses bonuses_;
  Array<GameAppliState> gameAppliStateList_;
};
