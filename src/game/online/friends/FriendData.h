#pragma once

#include <atomic>
#include <cstdint>
#include <mutex>
#include <string>
#include <string_view>

#include "base/Array.h"
#include "base/Ref.h"
#include "framework/io/masked/SecureProperty.h"
#include "game/online/friends/Friend.h"
#include "game/online/friends/FriendPlayTimeData.h"

class FriendForm;

/// The player's nickname, friends and applicants, and the requests about them. The game's own is MyFriend.
/// What is named Cgi... waits for the service, so it belongs on a worker, and throws when the request fails.
class FriendData {
 public:
  using Friends = Array<Ref<Friend>>;

  // The slots of friSave_
  static constexpr int FRISAVEI_FLAG = 0, FRISAVEI_MINUTE_MY = 1, FRISAVEI_MINUTE_PREVIOUS = 2,
                       FRISAVEI_MINUTE_DIFF = 3, FRISAVEI_MINUTE_TOTAL = 4, FRISAVEI_SAVE_VERSION = 5,
                       FRISAVEI_NEW_FRIEND_COUNT = 6, FRISAVEI_END = 7;
  static constexpr int FRISAVES_FRIEND_NAME = 0, FRISAVES_END = 1;
  static constexpr int FRISAVEB_FRIEND_HISTORY = 0, FRISAVEB_NEW_FRIEND = 1, FRISAVEB_END = 2;
  /// The page about friends has been shown.
  static constexpr int FRISAVE_FLAG_ABOUT_FRIEND = 1;

  /// Null until MyFriend::GetInstance has made it.
  static FriendData* GetInstance() { return instance_; }
  virtual ~FriendData() = default;
  FriendData(const FriendData&) = delete;
  FriendData& operator=(const FriendData&) = delete;

  // The player
  /// A nickname is registered.
  bool CheckRegistFriend() const;
  /// Empty when there is none.
  std::string GetFriendName() const;
  void SetFriendName(std::string_view name);
  /// Empty before the first login.
  static std::string GetFriendID();
  /// `max` in characters; -1: any length.
  static bool IsEffectiveRegistName(std::string_view name, int max = -1);

  // The lists. Workers replace them at any time, so these are copies; the entries never change.
  Friends GetFriendList() const;
  Friends GetApplyList() const;
  /// Those whose bonus is still to be paid, oldest first.
  Friends GetNewFriendList() const;
  /// The ids of the friends in the last list that came, be it in an earlier run.
  Array<int> GetKnownFriendIds() const;
  /// The last request for the list has succeeded. Until then, a friend that is missing from it may still be one.
  bool IsListKnown() const;
  /// A stranger to apply to, or null.
  Ref<Friend> GetRandomFriend() const;
  bool ExistRandomFriend() const { return GetRandomFriend() != nullptr; }
  bool IsFriendDataUpdated() const { return friendDataUpdated_; }

  // On a worker
  /// Tells the service the player's minutes, unless it has had these already.
  void ReportPlayTime();
  /// Reloads friends and applicants, notes the new ones and saves. Nothing without a nickname.
  void RefreshFriendList();
  /// False when none came. Never throws.
  bool UpdateRandomFriend();
  /// An empty name and a `minute` of -1 are left as the service has them.
  void CgiRegistFriend(std::string_view name, std::int64_t minute);
  virtual Friends CgiGetFriendList();
  /// Null when there is no such player.
  Ref<Friend> CgiSearchFriend(std::string_view friendId);
  void CgiApplyFriend(std::string_view friendId);
  void CgiApproveFriend(std::string_view friendId);
  /// Also ends a friendship.
  void CgiRefuseFriend(std::string_view friendId);
  Ref<Friend> CgiRandomFriend();

  // Screens and bonuses
  /// The screen to push: the nickname entry while there is none, else the list, or the application to `other`.
  Ref<FriendForm> GetCurrentForm(const Ref<Friend>& other = nullptr) const;
  /// In each frame of play: counts the player's minutes, and opens the bonus for new friends.
  void UpdatePlayTime();
  /// The units that the friends' play time has earned.
  int GetPlayBonus() const;
  virtual void PlayBonus(int value) = 0;
  /// Pays the bonus for one entry of the new-friend list, and takes it off that list.
  void PayNewFriendBonus(const Ref<Friend>& newFriend);
  /// Opens the device's mail composer.
  static void ActionSendMail(std::string_view subject, std::string_view text);

  // Its blocks in the service's state record and in the game save, where it keeps nothing
  /// Throws for damaged data; what could not be read has its default then.
  void Load(const Bytes& data);
  Bytes Write();
  void NewGame(bool /*take*/) { InitializeData(); }
  void LoadGame(const Bytes& /*data*/) { InitializeData(); }
  Bytes WriteGame() const { return {}; }
  /// The bonuses are offered again.
  void InitializeData() { alreadyCheckPlayTimeBonus_ = alreadyCheckNewFriendBonus_ = false; }

  // Set by the subclass
  int FRIEND_MAX = 5;
  int PLAY_NEW_FRIEND_BONUS = 7;                             // coins; 0: no such bonus
  int PLAY_BONUS_INTERVAL_MINUTE = 40, PLAY_BONUS_MAX = 20;  // 0: no such bonus

  SecureProperty friSave_;
  std::atomic<bool> friendDataUpdated_ = false;  // the last list had somebody new
  // The offer was declined since the game was started or loaded
  bool alreadyCheckPlayTimeBonus_ = false, alreadyCheckNewFriendBonus_ = false;

 protected:
  FriendData();

  static inline FriendData* instance_ = nullptr;

 private:
  static SecureProperty DefaultSave();
  void RequireNickname() const;
  void SetLists(Friends friends, Friends applicants, bool known);
  void MergeIntoHistory();
  void CountPlayTime();
  void PackFriendBinalyData();
  void UnpackFriendBinalyData();

  std::atomic<int> previousUpdateMinute_ = -1;  // what ReportPlayTime sent last
  std::int64_t playTimeBegin_ = -1;             // when the last second was counted, in ms
  int playTimeSec_ = 0;

  /// For what follows, and for the nickname and the blocks of friSave_.
  mutable std::mutex lock_;
  Friends friendList_, applyList_, newFriendList_;
  bool listKnown_ = false;
  Ref<Friend> randomFriend_;
  Array<FriendPlayTimeData> friendHistory_;  // everybody who has ever been a friend
};
