/*
 * Composes a mail from words of the word table and sends it. The new mail opens the choice of an
 * addressee or a word as a separate form, keeps it in form_ and takes its result over in a later
 * update. Sending needs stamina, an addressee and at least two words, then a confirmed question;
 * UpdateNewMail then spends the stamina and hands over to the sending form. That form sends on a
 * worker, and FinishSending reports the outcome and closes it.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/MailWordData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/friends/MyFriend.h"
#include "game/online/mail/MailForm.h"
#include "game/online/mail/MailManager.h"
#include "game/online/mail/MailTexts.h"
#include "game/store/service/NuvraService.h"
#include "game/subforms/Screen.h"

namespace {

constexpr int LEAST_MAIL_WORDS = 2;
constexpr int PREVIEW_LINES_IN_VIEW = 8, WORDS_IN_VIEW = 9, ADDRESSEES_IN_VIEW = 4;

}  // namespace

Ref<MailForm> MailForm::CreateNewMail(const Ref<FriendCompany>& addressee) {
  const Ref<MailForm> form = New<MailForm>(TYPE_NEW_MAIL);
  form->friend_ = addressee;
  form->mode_ = addressee ? NEW_MAIL_MODE_REPLY : NEW_MAIL_MODE_NEW;
  return form;
}

Ref<MailForm> MailForm::CreateWordSelect(int lineNumber) {
  const Ref<MailForm> form = New<MailForm>(TYPE_WORD_SELECT);
  form->lineNumber_ = lineNumber;
  return form;
}

Ref<MailForm> MailForm::CreateSendMail(const Ref<FriendGameData>& addressee, Array<MailWordData*> words) {
  const Ref<MailForm> form = New<MailForm>(TYPE_SEND_MAIL);
  form->friendGameData_ = addressee;
  form->words_ = std::move(words);
  return form;
}

// The new mail

void MailForm::InitNewMail() { list_ = ScrollList(1, PREVIEW_LINES_IN_VIEW, 0, 0, MESSAGE_LINE_HEIGHT, 5); }

void MailForm::UpdateNewMail() {
  if (const Ref<SubForm> question = std::exchange(dialog_, nullptr);
      question && question->GetResult() == AppData::YES) {
    if (askedButton_ == MESSAGE_WINDOW_BUTTON_SEND) {
      // Spent before the sending starts; FinishSending does not give it back after a failure.
      apdat_->player_->UseStamina(Balance::SEND_MAIL_STAMINA);
      Push(CreateSendMail(friend_->friend_, words_));
    }
    Pop();
    return;
  }
  if (const Ref<MailForm> choice = std::exchange(form_, nullptr)) TakeChoice(*choice);
  list_.Update();
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    OnKeySelect();
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    Pop();
  }
}

void MailForm::TakeChoice(const MailForm& choice) {
  // A choice closed without an addressee has none here, so the earlier one stays.
  if (choice.friend_) friend_ = choice.friend_;
  if (choice.type_ != TYPE_WORD_SELECT || choice.GetResult() == NO_CHOICE) return;
  // The result is the word's id_, which serves as its row in the table.
  words_.push_back(apdat_->dataMan_->mailWordData_[choice.GetResult()]);
  const int ownId = NuvraService::GetInstance()->GetFriendIdInt();
  std::ranges::copy(CreatePreviewLines(*words_.back(), ownId, apdat_->player_->GetRank()), std::back_inserter(*texts_));
  // The list scrolls by lines, not by words, so the lines are counted.
  list_.elementsNum_ = list_.elementsMaxNum_ = texts_->Length();
}

void MailForm::OnNewMailKeySelect() {
  switch (select3_) {
    case PART_ADDRESSEE:
      if (MyFriend::GetInstance()->GetFriendList().empty()) return Cover(SubForm::MakeDialog(LT("ﾌﾚﾝﾄﾞがいません")));
      form_ = New<MailForm>(TYPE_FRIEND_SELECT);
      return Cover(form_);
    case PART_BODY:
      // Present but empty, texts_ makes DrawNewMail show the preview in place of the prompt, and
      // TakeChoice needs it present to append lines.
      texts_.emplace();
      return words_.clear();
    case PART_NEXT_LINE:
      if (words_.Length() >= MAX_LINE) return;
      form_ = CreateWordSelect(words_.Length() + 1);
      return Cover(form_);
    case NO_CHOICE:
      // Also ends here when neither field is set, as NO_CHOICE is no valid index.
      if (!Lib::CheckLength(NEW_MAIL_BUTTONS, select2_)) return;
      if (NEW_MAIL_BUTTONS[select2_] == MESSAGE_WINDOW_BUTTON_SEND) return AskToSend();
      return Confirm(MESSAGE_WINDOW_BUTTON_CANCEL, "メールを取り消しますか？");
  }
}

void MailForm::AskToSend() {
  // The first unmet condition is the one reported: without stamina a missing addressee is not
  // mentioned.
  if (!apdat_->player_->CheckStamina(Balance::SEND_MAIL_STAMINA)) {
    return Cover(SubForm::CreateSubForm(SubForm::TYPE_STAMINA_DIALOG));
  }
  if (!friend_) return Cover(SubForm::MakeDialog(LT("送る相手を指定してね")));
  if (words_.Length() < LEAST_MAIL_WORDS) return Cover(SubForm::MakeDialog(LT("本文を2行以上入力してね")));
  Confirm(MESSAGE_WINDOW_BUTTON_SEND, "メールを送信しますか？");
}

void MailForm::Confirm(Button button, const char* question) {
  // Both questions come back through dialog_; this tells UpdateNewMail which one a yes belongs to.
  askedButton_ = button;
  darken_ = true;
  Push(LT(question), "はい\tいいえ", AppData::NO);
}

// The choice of a word

void MailForm::InitWordSelect() { ListWords(WORD_SELECT_STEP_GROUP, std::ssize(WORD_GROUP_LIST)); }

void MailForm::ListWords(int step, int rows) {
  processStep_ = step;
  // A new list puts the cursor and the scrolling back to the top for each step.
  list_ = ScrollList(1, WORDS_IN_VIEW, rows, rows, WORD_BOX_HEIGHT, 1);
  view_->ClearMarker();
}

void MailForm::UpdateWordSelect() {
  list_.Update();
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    if (processStep_ == WORD_SELECT_STEP_GROUP) return OpenWordGroup(list_.select_);
    // In an empty group the key does nothing.
    if (Lib::CheckLength(words_, list_.select_)) Pop(words_[list_.select_]->id_);
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    // Going back from the words leads to the groups; from the groups it closes with -1, which
    // TakeChoice ignores.
    if (processStep_ == WORD_SELECT_STEP_WORD) return InitWordSelect();
    Pop(NO_CHOICE);
  }
}

void MailForm::OpenWordGroup(int group) {
  words_.clear();
  for (MailWordData* const word : apdat_->dataMan_->mailWordData_) {
    if (word->group_ == group && word->IsDisplay()) words_.push_back(word);
  }
  ListWords(WORD_SELECT_STEP_WORD, words_.Length());
}

// The choice of the addressee

void MailForm::InitFriendSelect() {
  for (const Ref<FriendCompany>& company : apdat_->friendCompanyList_) {
    // Leaves out empty places, companies that are no registered friends and the player's own,
    // known by its sharing the player's avatar.
    if (!company || !company->isRegisteredFriend_ || company->avatar_ == apdat_->player_->avatar_) continue;
    friendCompanyList_.push_back(company);
  }
  const int rows = friendCompanyList_.Length();
  list_ = ScrollList(1, ADDRESSEES_IN_VIEW, rows, rows, MAIL_LIST_BOX_HEIGHT, 1);
}

void MailForm::UpdateFriendSelect() {
  list_.Update();
  for (const Ref<FriendCompany>& company : friendCompanyList_) company->avatar_->Frame();
  if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
    if (!Lib::CheckLength(friendCompanyList_, list_.select_)) return;
    friend_ = friendCompanyList_[list_.select_];
    Pop();
  } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
    Pop();
  }
}

// Sending

void MailForm::InitSendMail() {
  // The worker gets its own copy of the addressee and the words already turned into bytes, so it
  // does not read those fields of the form.
  const auto send = [this, addressee = *friendGameData_, words = MailManager::ConvertWordsToBytes(words_)] {
    result_ = mailMan_->SendMail(addressee, words, false);
    Log::Info("メール送信完了");
  };
  StartRequest(send, [this] { FinishSending(); });
}

void MailForm::FinishSending() {
  // result_ counts only when the worker succeeded, so its state is tested first.
  if (threadState_ != SubFormTypes::THSTATE_SUCCESS) {
    Push(networkErr_.empty() ? LT("エラーが発生しました") : networkErr_);
  } else if (result_ == MailManager::SEND_MAIL_RESULT_MAIL_BOX_FULL) {
    Push(LT("相手のﾒｰﾙﾎﾞｯｸｽが満タンでした"));
  } else {
    Push(LT("<0>さんに\nメールを送信しました", friendGameData_->name_));
    Lib::ConnectAccessCounter("mail", Lib::COUNT_STATE_NUVRA_SERVICE);
  }
  Pop();
  apdat_->AutoSave();  // the stamina is spent
}
