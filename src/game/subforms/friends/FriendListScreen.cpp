/*
 * Keeps a scrolling list of companies and tells which one the cursor is on. SetRows takes the
 * companies and sets the counts that scrolling and drawing rely on; until then the list is empty
 * and DrawList shows only the panel with its bars and texts. UpdateRows moves the list and the
 * avatars, while DrawList hands the rows in view to the derived screen's DrawRow, for which
 * DrawCard offers a ready layout.
 */
#include "game/subforms/friends/FriendListScreen.h"

#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/mail/MailForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/dialogs/FacingAvatar.h"
#include "resources/ResCom.h"
#include "resources/ResMail.h"

Array<Ref<FriendCompany>> FriendListScreen::OtherCompanies() const {
  Array<Ref<FriendCompany>> companies = apdat_->friendCompanyList_;
  // The null tests must precede IsOwn, which needs a real company. Companies without an avatar
  // have to go because SetRows, UpdateRows and DrawCard use avatar_ unchecked.
  std::erase_if(companies, [&](const auto& company) { return !company || !company->avatar_ || IsOwn(*company); });
  return companies;
}

void FriendListScreen::SetRows(Array<Ref<FriendCompany>> companies) {
  friendCompanyList_ = std::move(companies);
  for (const Ref<FriendCompany>& company : friendCompanyList_) company->avatar_->ResetFrame();
  numElements_ = numMaxElements_ = friendCompanyList_.Length();
  numMaxViewW_ = 1;
  numMaxViewH_ = VISIBLE_ROWS;
  MailForm::LoadResource();
}

void FriendListScreen::UpdateRows() {
  if (!friendCompanyList_.empty()) ScrollList(MEETING_FRIEND_SELECT_BOX_H, 1);
  for (const Ref<FriendCompany>& company : friendCompanyList_) {
    // The own company holds the player's Avatar object itself, so a step here would advance the
    // player's animation too.
    if (!IsOwn(*company)) company->avatar_->Frame();
  }
}

Ref<FriendCompany> FriendListScreen::SelectedCompany() const {
  return Lib::CheckLength(friendCompanyList_, select_) ? friendCompanyList_[select_] : nullptr;
}

bool FriendListScreen::IsOwn(const FriendCompany& company) const { return company.avatar_ == apdat_->player_->avatar_; }

void FriendListScreen::DrawList(Graphics& g, std::string_view title, std::string_view hint) {
  constexpr int CENTERED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
  AppData::SetOffsetPosCenter(g, 235, 238);
  AppData::DrawInfoBar(g, 0, 15, 235, 223);
  g.FillRect(6, 23, 223, 207, AppData::Rgb(0, 140, 217));
  AppData::DrawInfoBar(g, 3, 0, 229, 27);
  g.DrawString(title, 117, 13, CENTERED, AppData::DEF_COLOR_WHITE);
  AppData::DrawInfoBar(g, 3, 208, 229, 27);
  g.DrawString(hint, 117, 221, CENTERED, AppData::DEF_COLOR_WHITE);
  if (friendCompanyList_.empty()) return;
  AppData::DrawScrollBar(g, 222, LIST_Y, 5, LIST_H, GetLinesNum(), VISIBLE_ROWS, scrollValue_, scrollBarAlpha_);

  const ClipGuard clip(g, -3, LIST_Y, 226, LIST_H);
  AddScrollListAreaTouch(g, LIST_X, LIST_Y, MEETING_FRIEND_SELECT_BOX_W, LIST_H);
  // touchScroll_ goes negative as the list moves up. At -100 the top row is 100 / 45 = 2, drawn at
  // y = 28 + 90 - 100 = 18 and so partly clipped. One row more than VISIBLE_ROWS is then needed:
  // row 6 starts at 198, still above the list's lower edge at 207. The max keeps the index valid
  // when the list is pulled below its top.
  const int topRow = std::max(-touchScroll_ / ROW_PITCH, 0);
  for (int row = topRow; row < std::min(topRow + VISIBLE_ROWS + 1, numElements_); ++row) {
    const int y = LIST_Y + ROW_PITCH * row + touchScroll_;
    if (DrawRow(g, *friendCompanyList_[row], y)) {
      AddScrollListTouch(g, LIST_X, y, MEETING_FRIEND_SELECT_BOX_W, MEETING_FRIEND_SELECT_BOX_H, LIST_Y, LIST_H, row);
    }
    // Comes after DrawRow so that the cursor lies on top of the card.
    if (row == select_) DrawRowCursor(g, y);
  }
}

void FriendListScreen::DrawRowCursor(Graphics& g, int y) const {
  DrawCursorRect(g, LIST_X, y, MEETING_FRIEND_SELECT_BOX_W - 1, MEETING_FRIEND_SELECT_BOX_H - 1, false);
}

void FriendListScreen::DrawCard(Graphics& g, const FriendCompany& company, int y, std::string_view label,
                                std::string_view value) const {
  constexpr int x = LIST_X;
  Avatar& president = *company.avatar_;
  const Ref<ResourceManager> cards = MailForm::resMail_;
  // Without the mail resource the box and the friend mark are left out, but the avatar and the
  // texts still appear.
  if (cards) cards->DrawSeb(g, x, y, RESMAIL_SEB_MAIL_LIST_BOX, company.isRegisteredFriend_ ? 1 : 0);
  DrawFacingAvatar(g, president, x + 21, y + 41, false);
  if (cards && company.isRegisteredFriend_) cards->DrawSeb(g, x - 11, y + 31, RESMAIL_SEB_FRIEND);

  g.SetColor(Graphics::BLACK);
  g.DrawStringBold(LT("Lv<0>", president.GetLv()), x + 22, y, AppData::Rgb(202, 226, 255), Graphics::ANCHOR_CENTER);
  g.SetColor(AppData::DEF_COLOR_DARK_BROWN);
  // The label ends at x + 170 and the type starts at x + 45. A label 40 wide begins at x + 130 and
  // leaves the type 83, up to x + 128, a gap of 2 pixels.
  const int typeWidth = 123 - g.StringWidth(label);  // up to the label
  g.DrawText(LT(Avatar::TYPE_NAMES.at(president.GetTypeA())), x + 45, y + 8, typeWidth);
  g.DrawString(label, x + 170, y + 9, Graphics::ANCHOR_RIGHT, AppData::DEF_COLOR_BLUE2);
  AppData::DrawNumImage(g, value, RESCOM_SEB_NUM_BLUE, x + 205, y + 9, Graphics::ANCHOR_RIGHT);
  if (!IsOwn(company)) g.DrawString(company.friend_->name_, x + 202, y + 29, Graphics::ANCHOR_RIGHT, Graphics::BLACK);
}
