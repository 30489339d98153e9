#pragma once

#include <cstdint>

#include "game/subforms/friends/FriendListScreen.h"

/// Chooses who chairs a special meeting. The result is 1 when somebody was chosen.
class SubFormMeetingFriendSelect final : public FriendListScreen {
 public:
  SubFormMeetingFriendSelect() : FriendListScreen(TYPE_MEETING_FRIEND_SELECT) {}

  /// Null until a row is chosen. The player's own row has the player's president and no friend data.
  Ref<FriendCompany> ChosenCompany() const { return friendCompany_; }

 private:
  void InitMode() override { InitMeetingFriendSelect(); }
  void UpdateMode() override { UpdateMeetingFriendSelect(); }
  void DrawMode(Graphics& g) override;
  bool DrawRow(Graphics& g, const FriendCompany& company, int y) override;

  void InitMeetingFriendSelect();
  void UpdateMeetingFriendSelect();
  void Choose(const Ref<FriendCompany>& company);
  /// Below the player's own row when that is the only one.
  bool HasSearchRow() const { return numElements_ <= 1; }
  /// For how many ms a friend still rests after a meeting.
  std::int64_t RestTime(const FriendCompany& company) const;
  void DrawFriendBox(Graphics& g, const FriendCompany& company, int y) const;
  void DrawSearchRow(Graphics& g) const;

  Ref<FriendCompany> friendCompany_;
};
