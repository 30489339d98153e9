#pragma once

#include <cstdint>

#include "base/Array.h"
#include "framework/io/masked/SecureProperty.h"

/// What the game remembers of the daily bonus from the maker's companion app. The game's own is MyInstall.
class InstallManager {
 public:
  static constexpr int YES = 0, NO = 1;
  static constexpr int STATE_NONE = -1, STATE_RECEIVE = 0, STATE_PROVISION = 1;
  // The slots of installSave_
  static constexpr int INSTALLSAVEB_INSTALL_BONUS = 0, INSTALLSAVEB_GAME_APPLI_STATE_LIST = 1, INSTALLSAVEB_END = 4;

  /// An install record of the companion whose bonus was received, and when, in ms since 1970.
  struct InstallDataInfo {
    int gid_;
    std::int64_t gottenTime_;
  };
  /// The companion's flags for one game, which are only handed back to it.
  struct GameAppliState {
    int gid_, flag_;
  };

  /// Null until MyInstall::GetInstance has made it.
  static InstallManager* GetInstance() { return instance_; }
  virtual ~InstallManager() = default;
  /// As if no bonus had ever been received.
  virtual void Init();

  // Its blocks in the service's state record and in the game save, where it keeps nothing
  /// Throws for a damaged block, which changes nothing.
  void Load(const Bytes& data);
  Bytes Write();
  Bytes WriteGame() const { return {}; }

 protected:
  InstallManager();

  static inline InstallManager* instance_ = nullptr;

 private:
  struct Bonuses {
    int hasReceivedToday = NO;
    std::int64_t lastReceivedTimeMillis = 0;  // 0: never
    int state = STATE_NONE;
    Array<InstallDataInfo> installList;
  };

  static Bonuses ReadBonuses(InputStream& stream);
  Bytes WriteBonuses() const;
  Bytes WriteGameStates() const;

  SecureProperty installSave_;
  Bonuses bonuses_;
  Array<GameAppliState> gameAppliStateList_;
};
