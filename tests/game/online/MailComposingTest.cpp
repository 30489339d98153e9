/*
 * Drives the form for new mails as a player would, through taps on its areas. One test walks the
 * composing path: addressee, one word per line, the question before sending, and the cost. The
 * other collects reasons for which a mail doesn't go. TamperedService counts or answers the
 * requests and is installed just before the part that needs it.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/MailWordData.h"
#include "game/model/company/Player.h"
#include "game/model/people/FriendCompany.h"
#include "game/online/TamperedService.h"
#include "game/online/mail/MailForm.h"
#include "game/online/mail/MailManager.h"
#include "game/online/mail/MailTexts.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"

namespace {

constexpr int NEXT_LINE_AREA = MailForm::VALUE_SELECT3 | MailForm::PART_NEXT_LINE;

void TapInNewMail(Robot& robot, int id, int value) {
  robot.Tap(id, value);
  robot.Step(4);
}

void TapPartOfMail(Robot& robot, int part) { TapInNewMail(robot, GameView::ID_DLGSEL, MailForm::VALUE_SELECT3 | part); }

// Picks the group's row and then the second word in it; for group 2 that is row 2 and then row 1.
void AddWordOf(Robot& robot, int group) {
  TapPartOfMail(robot, MailForm::PART_NEXT_LINE);
  for (const int row : {group, 1}) TapInNewMail(robot, GameView::ID_LIST, GameView::VALUE_SELECT | row);
}

/// The first tap only marks the button.
void TapSend(Robot& robot) {
  constexpr int SEND = MailForm::VALUE_SELECT2 | 0;
  if (!GameView::GetInstance()->CheckMarker(GameView::ID_LIST, SEND)) TapInNewMail(robot, GameView::ID_LIST, SEND);
  TapInNewMail(robot, GameView::ID_LIST, SEND);
}

void DismissMailMessage(Robot& robot, const char* message) {
  robot.WaitUntil([&] { return robot.Shows(message) && robot.TopType() == SubForm::TYPE_DIALOG; }, 100);
  robot.Settle();
}

TEST_F(GameTest, ANewMailNeedsAnAddresseeAndTwoToFourWords) {
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    robot.Company().RecoverStaminaFull();
    robot.Open(MailForm::CreateNewMail(nullptr));
    TapSend(robot);
    DismissMailMessage(robot, "送る相手を指定してね");
    TapPartOfMail(robot, MailForm::PART_ADDRESSEE);
    TapInNewMail(robot, GameView::ID_LIST, GameView::VALUE_SELECT | 1);
    TapPartOfMail(robot, MailForm::PART_ADDRESSEE);
    robot.Back();  // keeps the addressee

    TapPartOfMail(robot, MailForm::PART_BODY);
    AddWordOf(robot, 0);
    // Goes into a group and backs out without a word: the first Back shows the groups, the second
    // the body, where line two is still free.
    TapPartOfMail(robot, MailForm::PART_NEXT_LINE);
    TapInNewMail(robot, GameView::ID_LIST, GameView::VALUE_SELECT | 2);
    for (const char* const below : {"あいさつ", "2行目 追加する"}) {
      robot.Back();
      robot.WaitUntil([&] { return robot.Shows(below); }, 10);
    }
    TapSend(robot);
    DismissMailMessage(robot, "本文を2行以上入力してね");
    // One word is there already, so these three make four, and the area for a further line is
    // gone.
    for (const int group : {2, 6, 3}) AddWordOf(robot, group);
    EXPECT_FALSE(robot.Has(GameView::ID_DLGSEL, NEXT_LINE_AREA));

    const int stamina = robot.Company().GetStamina();
    const auto service = TamperedService::Install();
    // Saying no first must cost nothing: the stamina and the requests below add up to one sent
    // mail.
    TapSend(robot);
    robot.Tap("いいえ");
    TapSend(robot);
    robot.Tap("はい");
    DismissMailMessage(robot, "メールを送信しました");
    EXPECT_EQ(robot.Company().GetStamina(), stamina - Balance::SEND_MAIL_STAMINA);
    EXPECT_EQ(service->requests["gamedata.php"], 2) << "the count of the box, and the mail";
    EXPECT_TRUE(RefCast<GameForm>(robot.Top()));
  });
  Play([](Robot& robot) {
    // No Save was asked for in the first session, so the spent stamina must have been stored
    // without the test's help.
    robot.Continue();
    EXPECT_FALSE(robot.Company().IsMaxStamina()) << "the mail isn't free";
  });
}

TEST_F(GameTest, AMailThatCannotGoSaysWhy) {
  Play([](Robot& robot) {
    robot.Start();
    const AppData& world = *AppData::GetInstance();
    robot.Company().UseStamina(robot.Company().GetStamina());
    robot.Open(MailForm::CreateNewMail(nullptr));
    TapPartOfMail(robot, MailForm::PART_ADDRESSEE);
    DismissMailMessage(robot, "ﾌﾚﾝﾄﾞがいません");
    // There is still no addressee, yet the stamina is what the game complains about, so it is
    // checked first.
    TapSend(robot);
    robot.WaitFor(SubForm::TYPE_STAMINA_DIALOG);
    robot.Leave();

    robot.ExpectFailure("");
    TamperedService::Install()->answers["gamedata.php"] = "NG\n6\nclosed today";
    AppData::Push(MailForm::CreateSendMail(world.friendCompanyList_[0]->friend_, {world.dataMan_->mailWordData_[0]}));
    DismissMailMessage(robot, "closed today");
    EXPECT_TRUE(RefCast<GameForm>(robot.Top()));

    MailWordData word;
    // The opening tag leaves no trace, the break splits the text, and 123 and 7 fill the two
    // placeholders.
    word.word_ = "<po=m>ID <フレンドID><br><会社ランク>";
    EXPECT_EQ(CreatePreviewLines(word, 123, 7), (Array<std::string>{"ID 123", "7"}));
  });
}

}  // namespace
