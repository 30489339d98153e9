/*
 * Draws the modes of the mail screen and registers their touch areas along the way, so a part that
 * is skipped in drawing gets no area either. An area's value joins a kind with a number, and
 * MailForm's touch methods turn it back into a choice or a cursor position. The free functions
 * draw the boxes of a mail, a word or an addressee; the methods place them in centred panels and
 * move the rows by the scrolling of list_. Later drawing covers earlier drawing, so the order of
 * calls matters.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/events/MailData.h"
#include "game/data/tables/events/MailWordData.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/online/mail/MailForm.h"
#include "game/online/mail/MailManager.h"
#include "game/online/mail/MailTexts.h"
#include "game/subforms/Screen.h"
#include "game/subforms/dialogs/FacingAvatar.h"
#include "game/subforms/widgets/ConnectWindow.h"
#include "game/subforms/widgets/CursorFrame.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResMail.h"

namespace {

constexpr int MAIL_BLACK = AppData::Rgb(30, 30, 30), MAIL_WHITE = AppData::Rgb(255, 255, 255);
constexpr int MAIL_CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;
constexpr int MAIL_PANEL_WIDTH = 235;
// Buttons follow each other at 59 + 4 = 63, and n of them take 63n - 4, since no gap follows the
// last.
constexpr int MAIL_BUTTON_SIZE = 59, MAIL_BUTTON_GAP = 4;
constexpr int FAN_LETTER_CHARA_WIDTH = 18, FAN_LETTER_CHARA_HEIGHT = 24, FAN_LETTER_CHARA_WIDTH_NUM = 10;

/// By the type of mail.
constexpr std::array BUTTON_NAMES{"ﾌﾚﾝﾄﾞ", "ﾌｧﾝﾚﾀｰ", "お知らせ"};

// Registers under ID_DLGCMD, the id for which OnTouchEvent sets the choice itself and runs the
// select step on a click.
void AddMailButtonTouch(Graphics& g, int x, int y, int w, int h, int value, const std::array<int, 4>& margin) {
  GameView::AddTouch(
      g, GameView::ID_DLGCMD, x, y, w, h, value,
      TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY).Margin(margin[0], margin[1], margin[2], margin[3]));
}

// A fan letter shows a figure cut from a sheet, another mail with a row a talking character, and a
// mail without a row the avatar of its friend company. When neither is known the place stays
// empty.
void DrawMailSender(Graphics& g, const Mail& mail, int x, int y) {
  const MailData* const row = GetMailRow(mail);
  if (mail.type_ == Mail::TYPE_FAN_LETTER) {
    // The sheet holds 10 figures to a row, each 18 by 24: number 23 lies in column 3 of row 2, so
    // it is cut out at (54, 48).
    g.DrawImage(MailForm::resMail_->img[RESMAIL_IMG_CHARA], x + 13, y + 14,
                row->charaImg_ % FAN_LETTER_CHARA_WIDTH_NUM * FAN_LETTER_CHARA_WIDTH,
                row->charaImg_ / FAN_LETTER_CHARA_WIDTH_NUM * FAN_LETTER_CHARA_HEIGHT, FAN_LETTER_CHARA_WIDTH,
                FAN_LETTER_CHARA_HEIGHT);
  } else if (row) {
    // A negative picture number falls back to character 0.
    DrawTalkChara(g, x + 11, y + 41, std::max(row->charaImg_, 0), 0, 1);
  } else if (mail.friendCompany_) {
    DrawFacingAvatar(g, *mail.friendCompany_->avatar_, x + 21, y + 40, false);
  }
}

void DrawMailMarks(Graphics& g, const Mail& mail, int x, int y) {
  ResourceManager& set = *MailForm::resMail_;
  // True for types 2 and 3, notices and install mails, whose opened mark sits at (19, 28) instead
  // of (13, 3).
  const bool isNotice = mail.type_ >= Mail::TYPE_NOTICE;
  set.DrawSeb(g, x + (isNotice ? 19 : 13), y + (isNotice ? 28 : 3), RESMAIL_SEB_OPEN_STATE, mail.IsOpened());
  set.DrawSeb(g, x + 187, y + 4, RESMAIL_SEB_LOCK_STATE, mail.IsLocked());
  if (const MailData* const row = GetMailRow(mail)) {
    // An install mail counts as holding a present until its bonus is taken; the other rows are
    // asked for a present directly.
    const bool hasPresent = mail.type_ == Mail::TYPE_INSTALL ? !row->IsGottenInstallBonus() : row->CheckPresent();
    if (hasPresent) set.DrawSeb(g, x + 172, y + 21, RESMAIL_SEB_PRESENT_BOX);
  } else if (mail.friendCompany_) {
    set.DrawSebAnchor(g, x + 22, y + 32, RESMAIL_SEB_FRIEND, Graphics::ANCHOR_CENTER);
  }
}

void DrawMailListBox(Graphics& g, const Mail& mail, int x, int y, int width, int height) {
  MailForm::resMail_->DrawSeb(g, x, y, RESMAIL_SEB_MAIL_LIST_BOX, mail.type_);
  DrawMailSender(g, mail, x, y);
  g.SetColor(MAIL_BLACK);
  {
    // The clip cuts a long subject off at the field's edge, before it reaches the lock mark at x +
    // 187.
    const ClipGuard subjectField(g, x + 45, y + 8, 118, 12);
    g.DrawText(GetMailSubject(mail), x + 45, y + 8, 120);
  }
  {
    const FontGuard small(g, 9);
    // The mail's time is in ms and is passed on in seconds: 90000 becomes 90.
    g.DrawString(FriendForm::GetBootTime(mail.timestamp_ / 1000), x + 45, y + 29);
    g.DrawString(MyFormBase::LF(",-1,"), GetMailSender(mail), x + 203, y + 29, Graphics::ANCHOR_RIGHT);
  }
  // Shaded before the marks are drawn, so that these stay bright on an opened mail.
  if (mail.IsOpened()) Lib::FillRectAlpha(g, x, y, width, height, Lib::BLACK, 64);
  DrawMailMarks(g, mail, x, y);
}

// Two frames of one pixel lie around the fill: a box of 208 by 124 leaves 204 by 120 for the
// gradient.
void DrawTextAreaBox(Graphics& g, int x, int y, int w, int h) {
  g.DrawRect2(x, y, w, h, AppData::Rgb(42, 42, 42));
  g.DrawRect2(x + 1, y + 1, w - 2, h - 2, AppData::Rgb(255, 252, 245));
  Lib::FillGradationRectV(g, x + 2, y + 2, w - 4, h - 4, AppData::Rgb(255, 254, 253), AppData::Rgb(255, 246, 214), 2);
}

void DrawWordBox(Graphics& g, int id, const std::string& text, int x, int y, int width, int height) {
  constexpr int TEXT_X = 38;
  Lib::FillGradationRect2(g, x, y, width, height, AppData::Rgb(42, 42, 42), AppData::Rgb(255, 254, 253),
                          AppData::Rgb(255, 243, 195));
  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawStringBold(MyFormBase::LT("#<0>", id), x + 3, y + height / 2, AppData::DEF_COLOR_BLACK,
                   Graphics::ANCHOR_MIDDLE);
  g.SetColor(AppData::DEF_COLOR_BLACK);
  // The text starts right of the number and keeps 2 pixels free at the end: a box 208 wide leaves
  // it 208 - 38 - 2 = 168.
  Lib::DrawString2(g, MyFormBase::LT(text), x + TEXT_X, y + 2, width - TEXT_X - 2, height - 4, Graphics::ANCHOR_MIDDLE,
                   1);
}

void DrawAddresseeBox(Graphics& g, const FriendCompany& company, int x, int y) {
  MailForm::resMail_->DrawSeb(g, x, y, RESMAIL_SEB_MAIL_LIST_BOX, 1);
  DrawFacingAvatar(g, *company.avatar_, x + 21, y + 41, false);
  g.SetColor(AppData::DEF_COLOR_BLACK);
  g.DrawStringBold(MyFormBase::LT("Lv<0>", company.avatar_->GetLv()), x + 22, y, AppData::Rgb(202, 226, 255),
                   Graphics::ANCHOR_CENTER);
  MailForm::resMail_->DrawSeb(g, x - 11, y + 31, RESMAIL_SEB_FRIEND, 0);
  // Someone missing from the friend list still gets a box, only without the time.
  if (const Ref<Friend> known = MyFriend::GetInstance()->GetFriendByFriendId(company.friend_->friendId_)) {
    // Unlike a mail's timestamp, updated_ is passed without the division by 1000.
    g.DrawString(FriendForm::GetBootTime(known->updated_), x + 45, y + 29);
  }
  g.DrawString(MyFormBase::LT("<0>さん", company.friend_->name_), x + 205, y + 29, Graphics::ANCHOR_RIGHT);
}

}  // namespace

// The mailbox

void MailForm::DrawMailBox(Graphics& g) {
  constexpr int HEIGHT = 223;
  const int viewHeight = view_->GetGameHeight();
  // The backdrop's image is found through the texture of the first sprite of RESMAIL_SEB_BACK.
  const Ref<Image>& strip = resMail_->img[resMail_->seb[RESMAIL_SEB_BACK]->GetSprite(0, 0).TexId];
  const int stripWidth = strip->GetDesignWidth();
  // Repeats the strip sideways until the view is filled. Its width must be above 0, or the loop
  // would not end.
  for (int x = 0; x < view_->GetGameWidth(); x += stripWidth) g.DrawImage(strip, x, 0, 0, 0, stripWidth, viewHeight);
  // Behind another form only the backdrop is drawn, and no touch area of the mailbox is added.
  if (!AppData::IsTopForm(this)) return;

  {
    // Confines the panel's shift to this block, because DrawCommands below places its buttons by
    // the edges of the view.
    const OriginGuard panel(g);
    AppData::SetOffsetPosCenter(g, MAIL_PANEL_WIDTH, HEIGHT, 17, viewHeight);
    AppData::DrawInfoBar(g, 0, 0, MAIL_PANEL_WIDTH, HEIGHT);
    g.FillRect(6, 8, 223, 207, AppData::Rgb(0, 140, 217));
    AppData::DrawInfoBar(g, 9, -13, 216, 23, AppData::INFO_BAR_COLOR_ORANGE5);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawStringBold(LT("メールボックス"), 86, -2, AppData::DEF_COLOR_WHITE, MAIL_CENTRED);
    g.DrawString(LT("最大<0>通", MailManager::MAIL_LOCAL_MAX), 218, -2,
                 Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_MIDDLE, AppData::DEF_COLOR_DARK_BROWN);
    DrawMailList(g);
    // Three toggles serve four types: the one for notices also switches the install mails.
    for (int kind = 0; kind < std::ssize(BUTTON_NAMES); ++kind) {
      if (IsOffered(VALUE_SELECT4 | kind)) DrawKindToggle(g, kind);
    }
  }
  DrawCommands(g);
  if (IsConnecting()) DrawConnect(g, LT("通信中"), true, frame_);
}

void MailForm::DrawMailList(Graphics& g) const {
  constexpr int X = 12, TOP = 13, MARK_X = X - 14, MARK_SIZE = 17;
  const int height = list_.GetAreaHeight(), bottom = TOP + height;
  list_.DrawScrollBar(g, 222, TOP);
  // The clip starts at MARK_X = 12 - 14 = -2, left of the rows, so that the mark boxes are not cut
  // off.
  const ClipGuard rows(g, MARK_X, TOP, 223, height);
  list_.AddAreaTouch(g, X, TOP, MAIL_LIST_BOX_WIDTH);

  const Array<int> listed = GetListedMails();
  for (int row = 0; row < listed.Length(); ++row) {
    const int y = TOP + list_.GetScrollY() + row * list_.GetElementHeight(), markY = y + 14;
    // Rows wholly out of view are skipped; those partly in view are drawn and trimmed by the clip.
    if (y > bottom || y + MAIL_LIST_BOX_HEIGHT < TOP) continue;
    const Mail& mail = *mailMan_->mailList_[listed[row]];
    DrawMailListBox(g, mail, X, y, MAIL_LIST_BOX_WIDTH, MAIL_LIST_BOX_HEIGHT);
    resMail_->DrawSeb(g, MARK_X, markY, RESMAIL_SEB_SELECT_STATE, mail.IsSelected());
    // A row can be partly in view while its mark box is not. At y = -24 the row still reaches down
    // to 20, past TOP = 13, but the box ends at -10 + 17 = 7 and gets no touch area.
    if (markY < bottom && markY + MARK_SIZE > TOP) {
      GameView::AddTouch(g, GameView::ID_LIST, MARK_X, markY, MARK_SIZE, MARK_SIZE, VALUE_SELECT2 | listed[row],
                         TouchOption::Create().Margin(10, 10, 10, 10));
    }
    // The value is the position in the whole mailbox, which SetTouchValue turns back into a listed
    // row.
    list_.AddElementTouch(g, X, y, MAIL_LIST_BOX_WIDTH, MAIL_LIST_BOX_HEIGHT, TOP, height, listed[row]);
    // The frames belong to the cursor's row alone; of the two calls below at most one draws,
    // depending on keyPart_.
    if (row != list_.select_) continue;
    DrawKeyFrame(g, GameView::VALUE_SELECT, X, y, MAIL_LIST_BOX_WIDTH, MAIL_LIST_BOX_HEIGHT);
    DrawKeyFrame(g, VALUE_SELECT2, MARK_X, markY, MARK_SIZE, MARK_SIZE);
  }
  if (listed.empty()) {
    g.SetColor(MAIL_WHITE);
    g.DrawStringBold(LT("メールはありません"), 117, 106, MAIL_BLACK, MAIL_CENTRED);
  }
}

void MailForm::DrawKindToggle(Graphics& g, int kind) const {
  constexpr int Y = 195, WIDTH = 75, HEIGHT = 23, BOB_FRAMES = 12;
  constexpr int LABEL_Y = Y + HEIGHT / 2 + 4;  // clear of the count
  constexpr int TICK_X = WIDTH - 18;           // clear of the next kind's count; the label makes room
  // The centres lie at 41, 117 and 193, so the toggles start at 4, 80 and 156. With a width of 75
  // one pixel stays free between them.
  const int center = 41 + 76 * kind, x = center - WIDTH / 2;
  AppData::DrawInfoBar(g, x, Y, WIDTH, HEIGHT);
  if (IsListed(kind)) Lib::FillAlpha(g, Lib::BLACK, x, Y, WIDTH, HEIGHT);  // pressed
  g.DrawString(LT(BUTTON_NAMES.at(kind)), center - 4, LABEL_Y, MAIL_CENTRED, MAIL_WHITE);
  resMail_->DrawSeb(g, x + TICK_X, Y - 4, RESMAIL_SEB_SELECT_STATE, IsListed(kind) ? 1 : 0);
  DrawKeyFrame(g, VALUE_SELECT4 | kind, x, Y, WIDTH, HEIGHT);
  // A hidden kind counts all its mails: with 5 mails, 2 of them unread, the number is 2 while
  // listed and 5 while hidden.
  const int count = mailMan_->GetMailsNum(kind, IsListed(kind));  // of a listed kind the unread ones
  // The number moves down and up by one pixel: y is 189 for frames 0 to 11 and 190 for frames 12
  // to 23.
  if (count > 0) AppData::DrawNumberOverEllipse(g, count, center - 40, 189 + frame_ / BOB_FRAMES % 2);
  AddMailButtonTouch(g, x, Y, WIDTH, HEIGHT, VALUE_SELECT4 | kind, {10, 10, 0, 10});
}

void MailForm::DrawCommands(Graphics& g) const {
  const std::int64_t wait = apdat_->sysSave_->lngs[AppData::SYSSAVEL_MAIL_BOX_UPDATE_WAIT], seconds = wait / 1000;
  std::string reload = LT("更新する");
  // A wait of 125000 ms is 125 seconds and reads 2:05. Below one second it reads 0:00, and the
  // button stays dimmed until the wait has run out.
  if (wait > 0) reload += " " + std::to_string(seconds / 60) + ":" + Format(seconds % 60, 2, '0');
  DrawMenuButton(g, COMMAND_MENU_UPDATE, reload, 3, Graphics::ANCHOR_LEFT);

  const int right = view_->GetGameWidth();
  // Drawn before the lock button, whose place depends on this width. The two end up 2 pixels
  // apart.
  const int width = DrawMenuButton(g, COMMAND_MENU_DELETE, LT("削除"), right - 1, Graphics::ANCHOR_RIGHT);
  DrawMenuButton(g, COMMAND_MENU_LOCK, LT("保護"), right - width - 3, Graphics::ANCHOR_RIGHT);
}

int MailForm::DrawMenuButton(Graphics& g, int command, const std::string& name, int x, int anchor) const {
  constexpr int Y = 1, HEIGHT = 20;
  const int value = VALUE_SELECT3 | command;
  const int width = g.StringWidth(name) + 12;
  // For the right anchor x comes in as the right edge and becomes the left one, which the rest of
  // the method uses.
  if (anchor == Graphics::ANCHOR_RIGHT) x -= width;
  g.FillRect(x, Y, width, HEIGHT, AppData::Rgb(26, 32, 143));
  g.DrawString(name, x + width / 2, Y + HEIGHT / 2, MAIL_CENTRED, MAIL_WHITE);
  // A dimmed button gets no touch area, so it cannot be chosen by touch.
  if (IsOffered(value)) {
    AddMailButtonTouch(g, x, Y, width, HEIGHT, value, {5, 5, 5, 5});
  } else {
    Lib::FillAlpha(g, Lib::BLACK, x, Y, width, HEIGHT);
  }
  DrawKeyFrame(g, value, x, Y, width, HEIGHT);
  return width;
}

// Callers can pass every part they draw, since only the one equal to keyPart_ is framed. After a
// touch keyPart_ is 0, which matches none of them.
void MailForm::DrawKeyFrame(Graphics& g, int part, int x, int y, int w, int h) const {
  if (part == keyPart_) DrawCursorFrame(g, x + 1, y + 1, w - 3, h - 3, frame_, false);
}

// The message window

void MailForm::DrawMailMessageWindow(Graphics& g) {
  constexpr int HEIGHT = 238, PITCH = MAIL_BUTTON_SIZE + MAIL_BUTTON_GAP;
  if (!AppData::IsTopForm(this)) return;
  // The shift is not undone here; the guard in MailForm::Draw restores the origin once the mode
  // has been drawn.
  AppData::SetOffsetPosCenter(g, MAIL_PANEL_WIDTH, HEIGHT, 0, view_->GetGameHeight());
  AppData::DrawInfoBar(g, 0, 0, MAIL_PANEL_WIDTH, HEIGHT);
  DrawMailListBox(g, *mail_, 14, 3, MAIL_LIST_BOX_WIDTH, MAIL_LIST_BOX_HEIGHT);
  DrawTextAreaBox(g, 14, 49, MAIL_LIST_BOX_WIDTH, 124);
  DrawMessageLines(g);
  AppData::DrawScrollBar(g, 223, 57, 5, 108, layouts_.Length(), list_.Getheight(), list_.scrollValue_,
                         list_.GetScrollBarAlpha());
  // Drawn after the lines, as the band from 147 to 171 lies over the lower end of the text box,
  // which spans 49 to 173.
  if (HasPresent()) {
    Lib::FillBox2(g, 16, 147, 204, 24, AppData::Rgb(175, 248, 255), AppData::Rgb(60, 215, 231));
    resMail_->DrawSeb(g, 45, 168, RESMAIL_SEB_PRESENT_BOX);
    g.DrawString(LT("ﾌﾟﾚｾﾞﾝﾄがあります"), 118, 159, MAIL_CENTRED, AppData::DEF_COLOR_BLACK);
  }
  const int count = static_cast<int>(GetButtons().size());
  // Centres the row of buttons. Three take 63 * 3 - 4 = 185, so the first starts at 117 - 92 = 25
  // and the others at 88 and 151.
  const int left = MAIL_PANEL_WIDTH / 2 - (PITCH * count - MAIL_BUTTON_GAP) / 2;
  for (int position = 0; position < count; ++position) DrawMessageButton(g, position, left + PITCH * position);
}

void MailForm::DrawMessageLines(Graphics& g) {
  constexpr int X = 27, TOP = 60;
  const int pitch = list_.GetElementHeight(), height = pitch * list_.Getheight();
  const ClipGuard textField(g, 22, TOP, 193, height);
  list_.AddAreaTouch(g, X, TOP, MESSAGE_WIDTH);
  for (int line = 0; line < layouts_.Length(); ++line) {
    const int y = TOP + list_.GetScrollY() + pitch * line;
    // Only lines wholly outside the field are skipped; a line that is half scrolled out is trimmed
    // by the clip.
    if (y >= TOP + height || y + pitch <= TOP) continue;
    // English text is centred on 118 as a plain string, while other languages let the layout draw
    // itself from the left edge.
    if (AppData::IsEn()) {
      g.DrawString(layouts_[line].GetText(), 118, y, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
    } else {
      layouts_[line].Draw(g, X, y);
    }
  }
}

void MailForm::DrawMessageButton(Graphics& g, int position, int x) const {
  constexpr int Y = 175;
  const int center = x + MAIL_BUTTON_SIZE / 2;
  // The position in the row, not the Button value, is what select2_ and the touch value hold. The
  // Button value picks the icon and the label.
  const Button button = GetButtons()[position];
  // Only the button that takes something can be spent: for an install mail once the bonus is
  // taken, otherwise once there is no present.
  const bool isSpent =
      button == MESSAGE_WINDOW_BUTTON_GET &&
      (mail_->type_ == Mail::TYPE_INSTALL ? GetMailRow(*mail_)->IsGottenInstallBonus() : !HasPresent());
  // A notice keeps its usual icon when spent and is merely faded.
  const int icon = isSpent && mail_->type_ != Mail::TYPE_NOTICE ? MESSAGE_WINDOW_BUTTON_GOTTEN : button;
  // Any button not named here gets the label of the lock, which tells what pressing it will do:
  // release a locked mail or lock an open one.
  const char* const label = button == MESSAGE_WINDOW_BUTTON_GET       ? "受取る"
                            : button == MESSAGE_WINDOW_BUTTON_CLOSE   ? "閉じる"
                            : button == MESSAGE_WINDOW_BUTTON_INSTALL ? "ｲﾝｽﾄｰﾙ"
                            : mail_->IsLocked()                       ? "解除"
                                                                      : "保護";

  const int alpha = isSpent ? 112 : 255;
  // The two weights add up to 255: a spent button is drawn with 112 over 143 of the background.
  // The guard lasts to the end of the method, so icon and label fade as well.
  const RenderModeGuard faded(g, Graphics::OP_ADD, alpha, 255 - alpha);
  resMail_->DrawSeb(g, x, Y, RESMAIL_SEB_BUTTON00, position == select2_);
  apdat_->resCom_->DrawSebAnchor(g, center, Y + 6, RESCOM_SEB_MAIL_BUTTON_ICON, icon, Graphics::ANCHOR_CENTER);
  g.SetColor(AppData::DEF_COLOR_BLACK);
  g.DrawStringBold(LT(label), center, Y + 38, AppData::DEF_COLOR_WHITE, Graphics::ANCHOR_CENTER);
  AddMailButtonTouch(g, x, Y, MAIL_BUTTON_SIZE, MAIL_BUTTON_SIZE, VALUE_SELECT2 | position, {});
}

// The new mail

void MailForm::DrawNewMail(Graphics& g) {
  constexpr int HEIGHT = 238, PITCH = MAIL_BUTTON_SIZE + MAIL_BUTTON_GAP;
  // Comes before the panel's shift, so it keeps its place in the view.
  AppData::DrawMiniStatus(g, MAIL_PANEL_WIDTH);
  AppData::SetOffsetPosCenter(g, MAIL_PANEL_WIDTH, HEIGHT, 0, view_->GetGameHeight());
  AppData::DrawInfoBar(g, 0, 0, MAIL_PANEL_WIDTH, HEIGHT);
  DrawAddressee(g);
  DrawTextAreaBox(g, 14, 49, MAIL_LIST_BOX_WIDTH, 124);
  if (texts_) {
    DrawPreview(g);
    // With the fourth word the box for another line goes, and with it the way to add one by touch.
    if (words_.Length() < MAX_LINE) DrawNextLineBox(g);
  } else {
    g.DrawString(LT("本文を作成する"), 118, 111, MAIL_CENTRED, AppData::DEF_COLOR_BLACK);
    // Until the body is begun the whole text area acts as one button.
    GameView::AddTouch(g, GameView::ID_DLGSEL, 14, 49, MAIL_LIST_BOX_WIDTH, 124, VALUE_SELECT3 | PART_BODY);
  }
  AppData::DrawScrollBar(g, 223, 57, 5, 108, list_.elementsNum_, list_.Getheight(), list_.scrollValue_,
                         list_.GetScrollBarAlpha());
  // Two buttons take 63 * 2 - 4 = 122, which puts them at 117 - 61 = 56 and at 119.
  const int count = std::ssize(NEW_MAIL_BUTTONS), left = MAIL_PANEL_WIDTH / 2 - (PITCH * count - MAIL_BUTTON_GAP) / 2;
  for (int position = 0; position < count; ++position) DrawNewMailButton(g, position, left + PITCH * position);
}

void MailForm::DrawAddressee(Graphics& g) const {
  resMail_->DrawSeb(g, 14, 3, RESMAIL_SEB_MAIL_LIST_BOX, 0);
  // A reply gets no touch area here, which keeps its addressee fixed.
  if (mode_ == NEW_MAIL_MODE_NEW) {
    GameView::AddTouch(g, GameView::ID_DLGSEL, 14, 3, MAIL_LIST_BOX_WIDTH, MAIL_LIST_BOX_HEIGHT,
                       VALUE_SELECT3 | PART_ADDRESSEE);
  }
  if (!friend_) {
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawString("???", 36, 25, MAIL_CENTRED);
    g.DrawText(LT("送る相手を指定してね"), 61, 25, 157, MAIL_CENTRED);
    return;
  }
  DrawFacingAvatar(g, *friend_->avatar_, 35, 43, false);
  g.SetColor(AppData::DEF_COLOR_BLACK);
  g.DrawString(LT("<0>さんに送信", friend_->friend_->name_), 59, 12);
  // The first preview line stands in for the subject. texts_ is present but empty right after the
  // body is begun, so both are tested before front().
  if (texts_ && !texts_->empty()) {
    const ClipGuard subjectField(g, 59, 29, 159, 12);
    g.DrawString(texts_->front(), 59, 29);
  }
  resMail_->DrawSebAnchor(g, 36, 6, RESMAIL_SEB_OPEN_STATE, 0, Graphics::ANCHOR_CENTER);
  resMail_->DrawSebAnchor(g, 36, 35, RESMAIL_SEB_FRIEND, Graphics::ANCHOR_CENTER);
}

void MailForm::DrawPreview(Graphics& g) const {
  constexpr int X = 27, TOP = 60;
  const int pitch = list_.GetElementHeight(), height = pitch * list_.Getheight();
  const ClipGuard textField(g, X, TOP, MESSAGE_WIDTH, height);
  const FontGuard font(g, MESSAGE_FONT_SIZE);
  list_.AddAreaTouch(g, X, TOP, MESSAGE_WIDTH);
  for (int line = 0; line < texts_->Length(); ++line) {
    const int y = TOP + list_.GetScrollY() + pitch * line;
    if (y >= TOP + height || y + pitch <= TOP) continue;
    g.DrawString((*texts_)[line], 118, y, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_BLACK);
    // Lines out of view were skipped above, so touch areas exist only for the lines shown.
    list_.AddElementTouch(g, X, y, MESSAGE_WIDTH, pitch, TOP, height, line);
  }
}

void MailForm::DrawNextLineBox(Graphics& g) const {
  constexpr int X = 51, WIDTH = 134, HEIGHT = 31;
  // The box moves down with the text: 60 with no lines, 102 with three. From six lines on it stays
  // at 49 + 90 = 139 and ends at 170, within the text area.
  const int y = 49 + std::min(14 * texts_->Length() + 11, 90);
  g.DrawString(LT("<0>行目 追加する", words_.Length() + 1), 118, y + 15, MAIL_CENTRED, AppData::Rgb(23, 108, 255));
  // Three frames of one pixel inside each other make a border 3 pixels thick; the widths are 134,
  // 132 and 130.
  for (int inset = 0; inset < 3; ++inset) {
    g.DrawRect2(X + inset, y + inset, WIDTH - 2 * inset, HEIGHT - 2 * inset, AppData::Rgb(66, 255, 41));
  }
  GameView::AddTouch(g, GameView::ID_DLGSEL, X, y, WIDTH, HEIGHT, VALUE_SELECT3 | PART_NEXT_LINE);
}

void MailForm::DrawNewMailButton(Graphics& g, int position, int x) const {
  constexpr int Y = 175;
  const int center = x + MAIL_BUTTON_SIZE / 2;
  const Button button = NEW_MAIL_BUTTONS[position];
  const std::string label =
      button == MESSAGE_WINDOW_BUTTON_SEND ? LT("送信\n(ｽﾀﾐﾅ <0>)", Balance::SEND_MAIL_STAMINA) : LT("取消し");
  resMail_->DrawSeb(g, x, Y, RESMAIL_SEB_BUTTON00, position == select2_);
  apdat_->resCom_->DrawSebAnchor(g, center, Y + 6, RESCOM_SEB_MAIL_BUTTON_ICON, button, Graphics::ANCHOR_CENTER);
  g.SetColor(AppData::DEF_COLOR_BLACK);
  Lib::DrawString2(g, "<bo=fefefe>" + label + "</bo>", center, Y + 38, MAIL_CENTRED, 5);
  // Registered under ID_LIST, so OnTouchEvent does not handle it as a command; the choice arrives
  // through SetTouchValue.
  GameView::AddTouch(g, GameView::ID_LIST, x, Y, MAIL_BUTTON_SIZE, MAIL_BUTTON_SIZE, VALUE_SELECT2 | position,
                     TouchOption::Create(TouchOption::FLAG_MARKER).Margin(0, 0, 0, 0));
}

// Its choices, and the sending

void MailForm::DrawWordSelect(Graphics& g) {
  constexpr int WIDTH = 216, X = 5, TOP = 24;
  // Fills the view before the origin is shifted, hiding everything drawn behind this choice.
  Lib::FillView(g, Lib::BLACK);
  AppData::SetOffsetPosCenter(g, WIDTH, 232, 0, view_->GetGameHeight());
  Lib::FillGradationRect3(g, 0, 0, WIDTH, 23, AppData::Rgb(112, 48, 27), AppData::Rgb(255, 230, 222),
                          AppData::Rgb(255, 158, 82), AppData::Rgb(245, 124, 27));
  g.SetColor(AppData::DEF_COLOR_WHITE);
  g.DrawStringBold(LT("<0>行目の選択", lineNumber_), WIDTH / 2, 11, AppData::DEF_COLOR_BLACK, MAIL_CENTRED);

  const int height = list_.GetAreaHeight();
  AppData::DrawScrollBar(g, 214, TOP + 1, 5, height - 2, list_.elementsNum_, list_.Getheight(), list_.scrollValue_,
                         list_.GetScrollBarAlpha());
  const ClipGuard rows(g, X, TOP, MAIL_LIST_BOX_WIDTH, height);
  list_.AddAreaTouch(g, X, TOP, MAIL_LIST_BOX_WIDTH);
  // words_ may still hold the last opened group after going back to the groups, so the step
  // decides what is listed, not whether words_ is empty.
  const bool listsGroups = processStep_ == WORD_SELECT_STEP_GROUP;
  // ListWords sets elementsNum_ to the size of the array shown in the current step, which keeps
  // row within WORD_GROUP_LIST or words_.
  for (int row = 0; row < list_.elementsNum_; ++row) {
    const int y = TOP + list_.GetScrollY() + row * list_.GetElementHeight();
    if (y >= TOP + height || y + WORD_BOX_HEIGHT <= TOP) continue;
    // A group is numbered by its row, a word by its id_, so the numbers within a group need not
    // run on from 0.
    DrawWordBox(g, listsGroups ? row : words_[row]->id_, listsGroups ? WORD_GROUP_LIST.at(row) : words_[row]->word_, X,
                y, MAIL_LIST_BOX_WIDTH, WORD_BOX_HEIGHT);
    list_.AddElementTouch(g, X, y, MAIL_LIST_BOX_WIDTH, WORD_BOX_HEIGHT, TOP, height, row,
                          TouchOption::FLAG_THROUGH | (listsGroups ? 0 : TouchOption::FLAG_MARKER));
  }
}

void MailForm::DrawFriendSelect(Graphics& g) {
  constexpr int X = 12, TOP = 28;
  AppData::SetOffsetPosCenter(g, MAIL_PANEL_WIDTH, 238, 0, view_->GetGameHeight());
  AppData::DrawInfoBar(g, 0, 15, MAIL_PANEL_WIDTH, 223);
  g.FillRect(6, 23, 223, 207, AppData::Rgb(0, 140, 217));
  AppData::DrawInfoBar(g, 3, 0, 229, 27);
  g.DrawString(LT("宛先ﾌﾚﾝﾄﾞの選択"), 117, 13, MAIL_CENTRED, AppData::DEF_COLOR_WHITE);
  list_.DrawScrollBar(g, 222, TOP);
  {
    const int height = list_.GetAreaHeight();
    const ClipGuard rows(g, -3, TOP, 223, height);
    list_.AddAreaTouch(g, X, TOP, MAIL_LIST_BOX_WIDTH);
    // Every row is drawn, also those scrolled out; the clip trims them, and the touch areas are
    // given the visible range.
    for (int row = 0; row < friendCompanyList_.Length(); ++row) {
      const int y = TOP + list_.GetScrollY() + row * list_.GetElementHeight();
      DrawAddresseeBox(g, *friendCompanyList_[row], X, y);
      list_.AddElementTouch(g, X, y, MAIL_LIST_BOX_WIDTH, MAIL_LIST_BOX_HEIGHT, TOP, height, row);
    }
  }
  // Drawn after the block has ended the clip, which would cut this bar off at x = 220; it reaches
  // 232.
  AppData::DrawInfoBar(g, 3, 208, 229, 27);
  g.DrawString(LT("メールを送る相手を選んで下さい"), 117, 221, MAIL_CENTRED, AppData::DEF_COLOR_WHITE);
}

// Has no panel of its own: the result appears afterwards as a message from FinishSending.
void MailForm::DrawSendMail(Graphics& g) { DrawConnect(g, LT("通信中"), true, frame_); }
