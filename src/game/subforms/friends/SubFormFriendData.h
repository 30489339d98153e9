#pragma once

#include "game/subforms/friends/FriendExchange.h"
#include "game/subforms/friends/SubForm2.h"

/// Exchanges game data with friends and strangers while it shows the connecting window.
class SubFormFriendData final : public SubForm2 {
 public:
  SubFormFriendData(int modes, Array<int> info)
      : SubForm2(TYPE_FRIEND_DATA), modes_(modes), exchange_(std::move(info)) {}

  /// A WorkerState.
  int ThreadState() const { return threadState_; }
  /// The friend held three gifts already: none was sent.
  bool GiftRefused() const { return exchange_.GiftRefused(); }

 private:
  void InitMode() override { InitFriendData(); }
  void UpdateMode() override { UpdateFriendData(); }
  void DrawMode(Graphics& g) override;

  void InitFriendData();
  void UpdateFriendData();
  void StartNextStep();
  void OnStepFailed(int mode);
  void OnStepDone(int mode);
  void PayDeliveries();
  void CountSentGift();
  void LinkFriendCompanies();
  void FavourChosenFriends();

  const int modes_;  // FriendDataMode bits, which run from the lowest on
  int waitingModes_ = 0;
  int mode_ = 0;  // the step whose outcome is awaited; 0: none
  FriendExchange exchange_;
};
