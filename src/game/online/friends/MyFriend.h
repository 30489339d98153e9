#pragma once

#include "game/online/friends/FriendData.h"

/// The game's friend manager: its limits, bonuses and invitation texts.
class MyFriend : public FriendData {
 public:
  static MyFriend* GetInstance();

  /// Null when that player is no friend.
  Ref<Friend> GetFriendByFriendId(int friendId) const;
  /// Pays `value` coins.
  void PlayBonus(int value) override;

 private:
  MyFriend();
};
