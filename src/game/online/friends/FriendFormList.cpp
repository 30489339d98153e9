/*
 * Runs and draws the paged screen of friends, free places and waiting applications. A position
 * counts on through the pages as page_ * FRIEND_LIST_MAX + select_, and PlayerAt turns it into a
 * friend, an applicant or null for both drawing and key handling, so a row opens what it shows.
 * When select_ equals FRIEND_LIST_MAX the cursor is on the commands below the rows, and select2_
 * holds the chosen one. InitFriendList requests a fresh list; UpdateFriendList moves the cursor
 * first and then acts on the new selection.
 */
#include "framework/service/NuvraBase.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/FriendPanels.h"
#include "game/online/friends/MyFriend.h"
#include "game/subforms/Screen.h"
#include "resources/ResCom.h"

// The list of friends.

namespace {

constexpr int COMMAND_COPY_ID = 0, COMMAND_TELL_ID = 1, LIST_COMMANDS = 3;  // the third is none
constexpr int ANNOUNCED_BONUSES = 10;
constexpr int ROW_W = 196, ROW_H = 32;

/// Who stands at a position of the list: a friend, the first applicant, or null where it is free.
Ref<Friend> PlayerAt(int position, int pageRows) {
  const MyFriend& manager = *MyFriend::GetInstance();
  const FriendData::Friends friends = manager.GetFriendList(), applicants = manager.GetApplyList();
  // A full list shows no applicant, because the extra row would push the last friend past the
  // limit.
  if (!applicants.empty() && friends.Length() < manager.FRIEND_MAX) {
    // On the first page in either case
    const int applicantPosition = manager.FRIEND_MAX <= pageRows ? manager.FRIEND_MAX - 1 : 0;
    if (position == applicantPosition) return applicants[0];
    // The applicant's row moves the friends behind it down by one. With a limit of 10, pages of 5
    // and 3 friends, the applicant has position 0, the friends have 1 to 3, and position 4 becomes
    // 3, which is past the end and so null.
    if (position > applicantPosition) --position;
  }
  return position < friends.Length() ? friends[position] : nullptr;
}

/// Null while the game doesn't know the friend's company.
Ref<Avatar> PresidentOf(const Friend& player) {
  const Ref<FriendCompany> company = AppData::GetInstance()->GetFriendCompanyByFriendId(player.GetFriendIdInt());
  return company ? company->avatar_ : nullptr;
}

void DrawFriendEntry(Graphics& g, const Friend& player, int left, int right, int y) {
  if (const Ref<Avatar> president = PresidentOf(player)) {
    // The flips are fields of the avatar itself, so they are reset before drawing, whatever was
    // set earlier.
    president->headFlip_ = president->bodyFlip_ = Graphics::FLIP_NONE;
    president->Draw(g, left + 22, y + 30, 100);
  }
  g.DrawString(MyFormBase::LF(FriendPanels::SMALL_TEXT), MyFormBase::LT("<0>さん", player.name_.Get()), left + 40,
               y + 10, Graphics::ANCHOR_LEFT, FriendPanels::COLOR_BLACK);
  g.DrawString(FriendForm::GetBootTime(player.updated_), right - 10, y + 10, Graphics::ANCHOR_RIGHT,
               FriendPanels::COLOR_RED);
}

void DrawApplicantEntry(Graphics& g, const Friend& player, int left, int right, int y) {
  const TextFormat format = MyFormBase::LF(FriendPanels::SMALL_TEXT);
  // The applicant shown is not counted: one application gives 0 and no text, three give 2.
  const int others = MyFriend::GetInstance()->GetApplyList().Length() - 1;
  g.SetColor(FriendPanels::COLOR_BLACK);
  g.DrawString(format, MyFormBase::LT("<0>さん", player.name_.Get()), left + 10, y + 2);
  g.DrawString(format, FriendForm::GetBootTime(player.updated_), right - 10, y + 2, Graphics::ANCHOR_RIGHT);
  g.DrawString(format, MyFormBase::LT("から申請があります。"), left + 10, y + 18);
  if (others > 0) g.DrawString(format, MyFormBase::LT("他<0>件", others), right - 10, y + 18, Graphics::ANCHOR_RIGHT);
}

}  // namespace

void FriendForm::InitFriendList() {
  // A reference into the save data: setting the flag here makes the introduction appear only once.
  // The Save that opens the request below then stores it.
  SecureInt& flags = friendData_->friSave_.ints[FriendData::FRISAVEI_FLAG];
  if (!Check(flags, FriendData::FRISAVE_FLAG_ABOUT_FRIEND)) {
    flags |= FriendData::FRISAVE_FLAG_ABOUT_FRIEND;
    Push(New<FriendForm>(TYPE_ABOUT_FRIEND));
  }
  const auto refresh = [friends = friendData_] {
    NuvraBase::GetInstance().Save();
    friends->ReportPlayTime();
    friends->RefreshFriendList();
    Player::GetServerTime();
  };
  // Nothing is left to do after the request, as DrawFriendList reads friendData_ anew at each
  // call.
  const Step showList = [] {};
  StartRequest(refresh, showList, ErrorText::General);
}

void FriendForm::UpdateFriendList() {
  MoveListCursor();
  if (IsSelectPressed()) {
    select_ == FRIEND_LIST_MAX ? RunListCommand() : OpenRow(page_ * FRIEND_LIST_MAX + select_);
  } else if (IsBackPressed()) {
    apdat_->RefreshFriendGameData();
    Pop();
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_RENAME)) {
    Push(New<FriendForm>(TYPE_RENAME));
  } else {
    // Reached only when no key above was taken. Friends on other pages are animated too,
    // applicants are not.
    for (const Ref<Friend>& player : friendData_->GetFriendList()) {
      if (const Ref<Avatar> president = PresidentOf(*player)) president->Frame();
    }
  }
}

void FriendForm::MoveListCursor() {
  constexpr int COMMAND_ROW = FRIEND_LIST_MAX, ROWS = FRIEND_LIST_MAX + 1;
  const int limit = friendData_->FRIEND_MAX;
  // The last page can be shorter than the others. With a limit of 7 and 5 rows a page, page 1
  // holds positions 5 and 6, so select_ 2 there would be position 7 and is beyond the list.
  const auto isBeyondList = [&] { return select_ != COMMAND_ROW && page_ * FRIEND_LIST_MAX + select_ >= limit; };

  if (canvas_->CheckKeyPulse(Canvas::KEY_UP)) {
    // Adding ROWS - 1 steps back without a negative remainder, so row 0 leads to the command line.
    select_ = (select_ + ROWS - 1) % ROWS;
  } else if (canvas_->CheckKeyPulse(Canvas::KEY_DOWN)) {
    select_ = (select_ + 1) % ROWS;
    // Going down from the last row of a short page skips the missing rows.
    if (isBeyondList()) select_ = COMMAND_ROW;
  }
  // Right minus left, so both keys together cancel out.
  const int step = canvas_->CheckKeyPulse(Canvas::KEY_RIGHT) - canvas_->CheckKeyPulse(Canvas::KEY_LEFT);
  if (select_ == COMMAND_ROW) {
    select2_ = (select2_ + LIST_COMMANDS + step) % LIST_COMMANDS;
  } else {
    // CountPages() is added so that a step left from page 0 gives the last page, not -1.
    page_ = (page_ + CountPages() + step) % CountPages();
  }
  // Needed after going up from the commands, or turning to a short page: the cursor then lands on
  // the last place. With a limit of 7 and 5 rows, 6 % 5 gives row 1.
  if (isBeyondList()) select_ = (limit - 1) % FRIEND_LIST_MAX;
}

void FriendForm::OpenRow(int position) {
  const Ref<Friend> player = PlayerAt(position, FRIEND_LIST_MAX);
  // An existing friend leads to the form that can remove him, an applicant to the approval, a free
  // place to the search.
  const int type = !player ? TYPE_SEARCH : player->state_ == Friend::STATE_FRIEND ? TYPE_REFUSE : TYPE_APPROVE;
  Push(New<FriendForm>(type, player));
}

void FriendForm::RunListCommand() {
  // The third command matches neither test, so pressing select on it does nothing.
  if (select2_ == COMMAND_COPY_ID) OpenMailer(LT("フレンド ID"), FriendData::GetFriendID());
  if (select2_ == COMMAND_TELL_ID) OpenMailer(MyFriend::IntroductionSubject(), MyFriend::IntroductionText());
}

// Rounds up, so that a partly filled page counts: 7 places with 5 rows give 11 / 5 = 2.
int FriendForm::CountPages() const { return (friendData_->FRIEND_MAX + FRIEND_LIST_MAX - 1) / FRIEND_LIST_MAX; }

void FriendForm::DrawFriendList(Graphics& g) {
  const WindowLayout window =
      DrawWindow(g, 224, 224, friendData_->GetFriendName(), 11, 2, 21, WNDFLAG_BOX, page_, CountPages());
  const int top = window[WNDRET_BOX_TOP];
  g.DrawString(LT("ID:<0>", AppData::CommaSeparate(FriendData::GetFriendID())), window[WNDRET_BOX_LEFT] + 6, top + 5,
               Graphics::ANCHOR_LEFT, AppData::Rgb(39, 39, 39));
  g.DrawString(LT("前回の起動"), window[WNDRET_BOX_RIGHT] - 5, top + 5, Graphics::ANCHOR_RIGHT,
               FriendPanels::COLOR_BLUE);

  const int rows = std::min(FRIEND_LIST_MAX, friendData_->FRIEND_MAX - page_ * FRIEND_LIST_MAX);
  for (int row = 0; row < rows; ++row) DrawRow(g, window, row);
  // On the command line select_ is FRIEND_LIST_MAX, which is never below rows, so no finger is
  // drawn there. DrawRow starts the rows 20 below the top of the box, so 34 puts the finger 14
  // into its row.
  if (Active() && select_ < rows) {
    apdat_->resCom_->DrawSeb(g, window[WNDRET_BOX_LEFT] + 199, top + ROW_H * select_ + 34, RESCOM_SEB_FINGER_L);
  }
  DrawListFooter(g, window);
}

void FriendForm::DrawRow(Graphics& g, const WindowLayout& window, int row) {
  const int left = window[WNDRET_BOX_LEFT], right = window[WNDRET_BOX_RIGHT];
  const int y = window[WNDRET_BOX_TOP] + 20 + ROW_H * row;
  const Ref<Friend> player = PlayerAt(page_ * FRIEND_LIST_MAX + row, FRIEND_LIST_MAX);
  const int fill = player ? FriendPanels::COLOR_WHITE : AppData::Rgb(89, 167, 153);
  FriendPanels::FillFramed(g, left + 3, y, ROW_W, ROW_H, {AppData::Rgb(31, 80, 75), fill});
  if (!player) {
    g.DrawString(LF(FriendPanels::SMALL_TEXT), LT("フレンドを探す"), CENTER, y + 10, Graphics::ANCHOR_CENTER,
                 FriendPanels::COLOR_WHITE);
  } else if (player->state_ == Friend::STATE_FRIEND) {
    DrawFriendEntry(g, *player, left, right, y);
  } else {
    DrawApplicantEntry(g, *player, left, right, y);
  }
  // Rows use the values from 0, and the commands in DrawListFooter go on from FRIEND_LIST_MAX, so
  // a touch value names exactly one of them.
  AddSelectTouch(g, {left + 3, y, ROW_W, ROW_H}, GameView::VALUE_SELECT | row, {5, 5, 0, 0});
}

void FriendForm::DrawListFooter(Graphics& g, const WindowLayout& window) {
  const int width = window[WNDRET_BOX_WIDTH], bottom = window[WNDRET_BOX_BOTTOM];
  const auto drawCommand = [&](std::string_view label, int x, int command) {
    // select2_ keeps its value while the cursor is on a row, so select_ has to be tested as well.
    const bool active = select_ == FRIEND_LIST_MAX && select2_ == command;
    g.SetColor(FriendPanels::COLOR_BLACK);
    const Area area = DrawCommand(g, label, window[WNDRET_BOX_LEFT] + x, bottom + 4, active, 10, active);
    AddSelectTouch(g, area, GameView::VALUE_SELECT | (FRIEND_LIST_MAX + command), {20, 20, 10, 10});
  };
  drawCommand("IDをｺﾋﾟｰ", width / 3 - 16, COMMAND_COPY_ID);
  drawCommand("IDを教える", 2 * width / 3 + 16, COMMAND_TELL_ID);

  const int paid = friendData_->friSave_.ints[FriendData::FRISAVEI_NEW_FRIEND_COUNT];
  DrawMiniBox(g, window[WNDRET_LEFT] + 5, bottom + 21, 214);
  // A count of 4 shows 6 left; from 10 on it stays at 0.
  g.DrawString(LT("ﾌﾚﾝﾄﾞ成立ﾎﾞｰﾅｽ　残り<0>回", std::max(ANNOUNCED_BONUSES - paid, 0)), window[WNDRET_LEFT] + 112,
               bottom + 24, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
}
