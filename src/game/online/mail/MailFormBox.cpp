/*
 * Lets the player filter, mark, lock, delete and open the mails of the mailbox and fetch new ones
 * from the service. MailManager holds the mails, the marks and the filter, while list_ counts only
 * the rows that pass the filter. Whatever changes their number must therefore be followed by
 * OnChangeDisplayMailsNum, and GetListedMails translates rows into positions. Keyboard and touch
 * both end in the select fields, which OnMailBoxKeySelect reads. A reload downloads on a worker
 * and takes the mails in afterwards, in FinishReload.
 */
#include "game/model/company/Player.h"
#include "game/online/friends/MyFriend.h"
#include "game/online/friends/PlayerRow.h"
#include "game/online/mail/MailForm.h"
#include "game/online/mail/MailManager.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/store/service/NuvraService.h"
#include "game/subforms/Screen.h"

namespace {

// One bit for each type of mail, from TYPE_FRIEND (bit 0) to TYPE_INSTALL (bit 3).
constexpr int ALL_MAIL_TYPES = 0b1111;
constexpr int MAIL_ROWS_IN_VIEW = 4;

/// In the order in which the right key reaches them.
constexpr std::array KEY_PARTS{
    GameView::VALUE_SELECT,
    MailForm::VALUE_SELECT4 | Mail::TYPE_FRIEND,
    MailForm::VALUE_SELECT4 | Mail::TYPE_FAN_LETTER,
    MailForm::VALUE_SELECT4 | Mail::TYPE_NOTICE,
    MailForm::VALUE_SELECT3 | MailForm::COMMAND_MENU_UPDATE,
    MailForm::VALUE_SELECT3 | MailForm::COMMAND_MENU_LOCK,
    MailForm::VALUE_SELECT3 | MailForm::COMMAND_MENU_DELETE,
    MailForm::VALUE_SELECT2,
};

/// Moves the mails that wait on the service to the mailbox's unread bytes.
void DownloadFriendMails() {
  PlayerRow::LogIn();
  const int ownId = NuvraService::GetInstance()->GetFriendIdInt();
  const PlayerRow delivered = PlayerRow(ownId, 0, {PlayerRow::MAILS}).Send();
  if (std::optional<Bytes> mails = delivered.GetData(PlayerRow::MAILS)) MailManager::GetInstance()->SetByteData(*mails);

  // The service's copy is emptied only after the mails were handed to the manager; an exception
  // before this point leaves it untouched.
  PlayerRow emptied(ownId, 0);
  emptied.Add(PlayerRow::MAIL_COUNT, std::int64_t{0});
  emptied.Add(PlayerRow::MAILS, std::optional<Bytes>());
  emptied.Send();
}

}  // namespace

void MailForm::InitMailBox() {
  keyPart_ = GameView::VALUE_SELECT;
  list_ = ScrollList(1, MAIL_ROWS_IN_VIEW, 0, 0, MAIL_LIST_BOX_HEIGHT, 1);
  // A save made while mails were marked brings their marks back, but not the list of them.
  mailMan_->selectList_.clear();
  for (const Ref<Mail>& mail : mailMan_->mailList_) mail->Deselect();
  mailMan_->displayTypes_ = ALL_MAIL_TYPES;
  mailMan_->SortMailList();
  OnChangeDisplayMailsNum();
  StartRequest([] { MyFriend::GetInstance()->RefreshFriendList(); },
               [this] {
                 if (threadState_ == SubFormTypes::THSTATE_SUCCESS) apdat_->AddNewFriendGameData();
               });
}

void MailForm::UpdateMailBox() {
  // Only now that the new mails are saved: an outdated version ends the program.
  if (std::exchange(isVersionCheckDue_, false)) {
    // The empty follow-up still matters: IsConnecting is true only while one is set.
    return StartRequest([] { NuvraService::GetInstance()->VersionUp(); }, [] {});
  }
  if (const Ref<SubForm> question = std::exchange(dialog_, nullptr);
      question && question->GetResult() == AppData::YES) {
    mailMan_->DeleteAllSelectedMails();
    OnChangeDisplayMailsNum();
  }
  MoveKeyPart(list_.Update());
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    ChooseKeyPart();
    OnKeySelect();
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    CloseMailBox();
  }
}

void MailForm::OnMailBoxKeySelect() {
  if (select2_ != NO_CHOICE) return mailMan_->SelectMail(select2_);
  if (select3_ != NO_CHOICE) return RunCommand(select3_);
  if (select4_ != NO_CHOICE) return ToggleKind(select4_);
  OpenRowAtCursor();
}

void MailForm::ToggleKind(int kind) {
  // The notice toggle also rules the install mails: kind 2 gives 4 | 8 = 12, kind 0 just 1.
  const int bits = 1 << kind | (kind == Mail::TYPE_NOTICE ? 1 << Mail::TYPE_INSTALL : 0);
  int& listedTypes = mailMan_->displayTypes_;
  listedTypes = IsListed(kind) ? listedTypes & ~bits : listedTypes | bits;
  OnChangeDisplayMailsNum();
  // Otherwise a command could still act on marked mails that the filter now hides.
  mailMan_->DeselectAllMails();
}

void MailForm::OpenRowAtCursor() {
  const int position = GetPositionAtCursor();
  if (position == NO_CHOICE) return;
  list_.touchScrollSpeed_ = list_.touchScrollDecimal_ = 0;
  Cover(CreateMailMessageWindow(mailMan_->mailList_[position]));
}

void MailForm::RunCommand(int command) {
  if (command == COMMAND_MENU_UPDATE) return StartRequest(DownloadFriendMails, [this] { FinishReload(); });
  if (!IsOffered(VALUE_SELECT3 | command)) return;
  if (command == COMMAND_MENU_LOCK) mailMan_->LockAllSelectedMails();
  if (command == COMMAND_MENU_DELETE) {
    darken_ = true;
    Push(LT("<0>通のメールを削除します。\nよろしいですか?", mailMan_->selectList_.Length()), "はい\tいいえ");
  }
}

void MailForm::FinishReload() {
  // After a failure the wait stays as it was, so the player can try again at once.
  if (threadState_ != SubFormTypes::THSTATE_SUCCESS) return;
  mailMan_->Receive(Mail::TYPE_FRIEND);
  OnChangeDisplayMailsNum();
  apdat_->sysSave_->lngs[AppData::SYSSAVEL_MAIL_BOX_UPDATE_WAIT] = MailManager::MAIL_BOX_UPDATE_TIME;
  // A failure here is only logged, so that AutoSave below still runs for the new mails.
  try {
    apdat_->SaveSystem();
  } catch (const std::exception& failure) {
    Log::Info("MailForm: the wait was not saved", failure);
  }
  apdat_->AutoSave();
  darken_ = isVersionCheckDue_ = true;
}

void MailForm::CloseMailBox() {
  mailMan_->DeselectAllMails();
  if (apdat_->player_->ItemboxIsOverflowing()) Push(SubForm::CreateSubForm(SubForm::TYPE_ITEM_BOX_FULL));
  Pop();
}

// The keyboard

void MailForm::MoveKeyPart(int keys) {
  // After a touch no part is framed until a key is pressed.
  if (keys == 0 && keyPart_ == 0) return;
  Array<int> parts;
  std::ranges::copy_if(KEY_PARTS, std::back_inserter(parts), [this](int part) { return IsOffered(part); });
  int index = static_cast<int>(std::ranges::find(parts, keyPart_) - parts.begin());
  const bool changesRow = Check(keys, Canvas::KEY_UP | Canvas::KEY_DOWN);
  // A part that is no longer offered, such as the friend toggle once the last friend's mail is
  // gone, falls back to the row, which is always offered. Up and down do so too, except from the
  // mark box, so that several rows can be marked in succession.
  if (index == parts.Length() || (changesRow && keyPart_ != VALUE_SELECT2)) index = 0;
  StepSelection(*canvas_, index, parts.Length(), Canvas::KEY_LEFT, Canvas::KEY_RIGHT);
  keyPart_ = parts[index];
}

void MailForm::ChooseKeyPart() {
  int* const choice = ChoiceOf(keyPart_);
  // The row has no field of its own; with all choices empty OnMailBoxKeySelect opens it.
  if (!choice) return;
  *choice = keyPart_ == VALUE_SELECT2 ? GetPositionAtCursor() : GameView::NumberOf(keyPart_);
}

bool MailForm::IsOffered(int part) const {
  switch (part) {
    case VALUE_SELECT2:
      return list_.elementsNum_ > 0;
    case VALUE_SELECT3 | COMMAND_MENU_UPDATE:
      return apdat_->sysSave_->lngs[AppData::SYSSAVEL_MAIL_BOX_UPDATE_WAIT] < 1;
    case VALUE_SELECT3 | COMMAND_MENU_LOCK:
    case VALUE_SELECT3 | COMMAND_MENU_DELETE:
      return !mailMan_->selectList_.empty();
    case VALUE_SELECT4 | Mail::TYPE_FRIEND:
      // Only this toggle can disappear; the other kinds fall through to true below.
      return mailMan_->GetMailsNum(Mail::TYPE_FRIEND, false) > 0;
  }
  return true;
}

// The filter

void MailForm::OnChangeDisplayMailsNum() {
  const int count = GetListedMails().Length();
  list_.elementsNum_ = list_.elementsMaxNum_ = count;
  // The inner max keeps the range valid for an empty list: 0 mails give 0 to 0. With 3 mails left,
  // a cursor at 5 moves to 2.
  list_.select_ = list_.cursorY_ = std::clamp(list_.cursorY_, 0, std::max(count - 1, 0));
}

bool MailForm::IsListed(int type) const { return Check(mailMan_->displayTypes_, 1 << type); }

Array<int> MailForm::GetListedMails() const {
  Array<int> positions;
  for (int i = 0; i < mailMan_->mailList_.Length(); ++i) {
    if (IsListed(mailMan_->mailList_[i]->type_)) positions.push_back(i);
  }
  return positions;
}

int MailForm::GetPositionAtCursor() const {
  const Array<int> listed = GetListedMails();
  return Lib::CheckLength(listed, list_.select_) ? listed[list_.select_] : NO_CHOICE;
}
