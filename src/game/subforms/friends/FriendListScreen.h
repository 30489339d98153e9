#pragma once

#include <string_view>

#include "game/subforms/friends/SubForm2.h"

/// The base of the screens on which a president is chosen from a list of companies.
class FriendListScreen : public SubForm2 {
 protected:
  static constexpr int MEETING_FRIEND_SELECT_BOX_W = 208, MEETING_FRIEND_SELECT_BOX_H = 44;
  static constexpr int LIST_X = 12, LIST_Y = 28, ROW_PITCH = MEETING_FRIEND_SELECT_BOX_H + 1, VISIBLE_ROWS = 4;
  static constexpr int LIST_H = VISIBLE_ROWS * ROW_PITCH - 1;

  using SubForm2::SubForm2;

  /// Returns false for a row that takes no touch.
  virtual bool DrawRow(Graphics& g, const FriendCompany& company, int y) = 0;

  /// The world's friends and strangers that can be shown.
  Array<Ref<FriendCompany>> OtherCompanies() const;
  void SetRows(Array<Ref<FriendCompany>> companies);
  /// Scrolls, and animates the other presidents.
  void UpdateRows();
  /// Null when the cursor is on no row.
  Ref<FriendCompany> SelectedCompany() const;
  bool IsOwn(const FriendCompany& company) const;

  /// Leaves the origin at the panel's corner.
  void DrawList(Graphics& g, std::string_view title, std::string_view hint);
  void DrawRowCursor(Graphics& g, int y) const;
  /// The card with president, level, type and nickname, and a named value at its upper right.
  void DrawCard(Graphics& g, const FriendCompany& company, int y, std::string_view label, std::string_view value) const;

  Array<Ref<FriendCompany>> friendCompanyList_;
};
