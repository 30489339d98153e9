#pragma once

#include "game/subforms/SubForm.h"

/// The base of the screens that show one job: an idea piece and the company that works on it.
class OutsourcingScreen : public SubForm {
 protected:
  /// Without a company, the one that is being asked.
  OutsourcingScreen(int type, ItemData* ideaPiece, const Ref<FriendCompany>& company);

  void DrawBackdrop(Graphics& g);

  ItemData* const item_;
  const Ref<FriendCompany> friendCompany_;

 private:
  void RenderBackdrop();
};

/// Centres a window whose title stands above it by `titleHeight`.
void PlaceTitledWindow(Graphics& g, int width, int height, int titleHeight);
/// The company's president, facing right.
void DrawFriendPresident(Graphics& g, const FriendCompany& company, int x, int y, int scale = 100);
/// Nothing for a company without a leader.
void DrawFriendLeader(Graphics& g, const FriendCompany& company, int x, int y, int seb, int frame, int scale = 100);
