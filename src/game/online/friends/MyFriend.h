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

  // The mails with which the player invites somebody, and tells of an application; translated
  static std::string IntroductionSubject();
  static std::string IntroductionText();
  static std::string IntroductionApplyText();

 private:
  MyFriend();
};
