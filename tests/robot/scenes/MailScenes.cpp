/*
 * Shows the mail box, single mails and the form for a new mail, along with an idea reward and the
 * stamina dialog. Received mails are made here and put straight into the MailManager, whose list
 * the helper replaces before it opens the box. A new mail is written by taps on its parts and on
 * list rows, and its scenes build on each other from the blank form to the written text.
 */
#include "game/model/company/Player.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/mail/MailForm.h"
#include "game/online/mail/MailManager.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/friends/SubForm2.h"
#include "robot/Scene.h"

namespace {

Ref<Mail> SceneMail(Robot& robot, int id, int type, std::optional<Array<int>> words = {}) {
  return New<Mail>(id, type, robot.Company().GetCurrentTime(), std::move(words));
}

Ref<Mail> SceneFriendMail(Robot& robot, Array<int> words) {
  // For a friend's mail the id is that of the sender. The last company of the list is taken, so
  // the list must not be empty.
  return SceneMail(robot, AppData::GetInstance()->friendCompanyList_.back()->friend_->friendId_, Mail::TYPE_FRIEND,
                   words);
}

void ShowMailBox(Robot& robot, Array<Ref<Mail>> mails) {
  MailManager::GetInstance()->mailList_ = std::move(mails);
  robot.Open(New<MailForm>(MailForm::TYPE_MAIL_BOX));
  // The title alone is not enough, as the notice of a running connection can be shown with it.
  robot.WaitUntil([&] { return robot.Shows("メールボックス") && !robot.Shows("通信中"); });
}

void ShowFullMailBox(Robot& robot) {
  const Ref<Mail> read = SceneMail(robot, 1, Mail::TYPE_FAN_LETTER);
  read->On(Mail::STATE_OPENED | Mail::STATE_LOCKED);
  // The same mail object fills the last two rows, so a change to its state shows in both.
  ShowMailBox(robot, {SceneFriendMail(robot, {-1}), SceneMail(robot, 0, Mail::TYPE_FAN_LETTER),
                      SceneMail(robot, 44, Mail::TYPE_NOTICE), read, read});
  MailManager::GetInstance()->SelectMail(1);
  robot.Step(2);
}

void ShowMail(Robot& robot, const Ref<Mail>& mail) {
  // The box is opened first and holds just this mail, and the message window then lies on top of
  // it.
  ShowMailBox(robot, {mail});
  robot.Open(MailForm::CreateMailMessageWindow(mail));
  robot.Step(40);
}

void TapNewMailPart(Robot& robot, int part) {
  // The part is packed into the command value together with the marker for this kind of selection,
  // and both have to match what the form registers for touch.
  robot.Tap(GameView::ID_DLGSEL, MailForm::VALUE_SELECT3 | part);
  robot.Step(4);
}

void TapMailListRow(Robot& robot, int row) {
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | row);
  robot.Step(4);
}

void ShowNewMail(Robot& robot) { robot.Open(MailForm::CreateNewMail(nullptr)); }

void ShowAddressees(Robot& robot) {
  ShowNewMail(robot);
  TapNewMailPart(robot, MailForm::PART_ADDRESSEE);
}

void ShowWrittenMail(Robot& robot) {
  // An addressee is chosen before the body is opened, and this needs a company with friends.
  ShowAddressees(robot);
  TapMailListRow(robot, 0);
  TapNewMailPart(robot, MailForm::PART_BODY);
  // Each round adds a line, picks a word group by its row and then takes the second row of the
  // words in it. The result is three lines, from groups 0, 1 and 3.
  for (const int group : {0, 1, 3}) {
    TapNewMailPart(robot, MailForm::PART_NEXT_LINE);
    TapMailListRow(robot, group);
    TapMailListRow(robot, 1);
  }
}

const Scenes MAIL_SCENES{
    {"mail-new-blank", Companies::New, ShowNewMail},
    {"mail-new-addressees", Companies::WithFriends, ShowAddressees},
    {"mail-new-groups", Companies::New, [](Robot& robot) { robot.Open(MailForm::CreateWordSelect(1)); }},
    {"mail-new-words", Companies::New,
     [](Robot& robot) { robot.Open(MailForm::CreateWordSelect(2)), TapMailListRow(robot, 1); }},
    {"mail-new-written", Companies::WithFriends, ShowWrittenMail},
    {"mail-box-empty", Companies::New, [](Robot& robot) { ShowMailBox(robot, {}); }},
    {"mail-box-full", Companies::WithFriends, ShowFullMailBox},
    {"mail-box-keyboard", Companies::WithFriends, [](Robot& robot) { ShowFullMailBox(robot), robot.Press("down"); }},
    {"mail-fan-letter", Companies::Grown,
     [](Robot& robot) { ShowMail(robot, SceneMail(robot, 0, Mail::TYPE_FAN_LETTER)); }},
    {"mail-from-friend", Companies::WithFriends,
     [](Robot& robot) {
       ShowMail(robot, SceneFriendMail(robot, {0, 30, 60}));
     }},
    {"mail-from-stranger", Companies::New,
     [](Robot& robot) { ShowMail(robot, SceneMail(robot, 100998, Mail::TYPE_FRIEND, Array<int>{-1})); }},
    {"mail-idea-reward", Companies::New,
     [](Robot& robot) {
       robot.Open(SubForm2::CreateGetEvent({SubForm2::GET_EVENT_TYPE_IDEA, 2, 3})), robot.Step(20);
     }},
    {"stamina-short", Companies::New,
     [](Robot& robot) {
       // Spends exactly what is left, so that the dialog opens with no stamina.
       robot.Company().UseStamina(robot.Company().GetStamina());
       robot.Open(SubForm::CreateSubForm(SubForm::TYPE_STAMINA_DIALOG));
     }},
};

}  // namespace
