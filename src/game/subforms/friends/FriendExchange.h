#pragma once

#include "base/Array.h"
#include "game/online/friends/PlayerRow.h"

/// The steps of the exchange of game data with friends and strangers. They run on a worker and wait for the service;
/// whatever they read or change of the game, they do on the UI thread.
class FriendExchange {
 public:
  /// `info`: see SubForm2::FriendDataMode.
  explicit FriendExchange(Array<int> info) : info_(std::move(info)) {}

  /// One SubForm2::FriendDataMode. Throws when a request fails; what was changed until then stays.
  void Run(int mode);

  bool SendsGift() const;
  bool GiftRefused() const { return giftRefused_; }
  bool GiftTaken() const { return giftTaken_; }

 private:
  static void ReceiveFriends();
  void SendToFriend();
  void ExchangeOwnRow();
  static void ReceiveNewFriends();
  void ChangeNetUser() const;
  static void ReceiveGiftStates();
  static void ReceiveNetUsers();

  void TakeDeliveries(const PlayerRow& row);

  const Array<int> info_;
  bool giftRefused_ = false;  // the friend's slots were all taken
  bool giftTaken_ = false;    // a gift has arrived for the player
};
