/*
 * Gives the outsourcing screens the job they share, a common backdrop and helpers that place
 * windows and figures. The backdrop is rendered into an off-screen image and then only copied,
 * until there is no such image of the view's size.
 */
#include "game/subforms/outsourcing/OutsourcingScreen.h"

#include "game/data/tables/people/StaffData.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/staff/Staff.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

// The fallback is settled once, here. Since friendCompany_ is const, an open screen keeps its
// company even if AppData later points to another.
OutsourcingScreen::OutsourcingScreen(int type, ItemData* ideaPiece, const Ref<FriendCompany>& company)
    : SubForm(type), item_(ideaPiece), friendCompany_(company ? company : AppData::GetInstance()->friendCompany_) {}

void OutsourcingScreen::DrawBackdrop(Graphics& g) {
  if (!HasOffScreenOfViewSize()) RenderBackdrop();
  g.DrawImage(imgOffScreen_, 0, 0);
}

void OutsourcingScreen::RenderBackdrop() {
  CreateOffScreen();
  Offscreen::Render(imgOffScreen_, [this](Graphics& g, Offscreen&) {
    Lib::DrawRepeatImageW(g, apdat_->resCom_->img[RESCOM_IMG_ITEM_THROW_BACK], 0, 0, VIEW_W);
    DrawLightRays(g);
    return true;
  });
}

void PlaceTitledWindow(Graphics& g, int width, int height, int titleHeight) {
  AppData::SetOffsetPosCenter(g, width, height);
  // After this shift y = 0 is the window's own top edge, and the title is drawn at negative y.
  Lib::AddOriginY(g, titleHeight);
}

void DrawFriendPresident(Graphics& g, const FriendCompany& company, int x, int y, int scale) {
  Avatar& president = *company.avatar_;
  president.headFlip_ = president.bodyFlip_ = Graphics::FLIP_NONE;  // the office mirrors its guests
  president.Draw(g, x, y, scale);
}

void DrawFriendLeader(Graphics& g, const FriendCompany& company, int x, int y, int seb, int frame, int scale) {
  if (company.leader_) Staff::DrawStaffScale(g, x, y, seb, scale, company.leader_->staffData_->id_, frame);
}
