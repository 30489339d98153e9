/*
 * Checks the mail box from the text of a letter up to the form. The text tests change a row of the
 * mail table and read the lines built from it; the form tests put mails straight into
 * MailManager's list, open the form over them and work it by taps, keys or a drag. Box, table and
 * company are shared objects of the running game, so effects are read back from them and not from
 * the screen alone. The last test leaves the mails and buys stamina for coins.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/MailData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/FriendGameData.h"
#include "game/model/staff/Staff.h"
#include "game/online/TamperedService.h"
#include "game/online/mail/MailForm.h"
#include "game/online/mail/MailManager.h"
#include "game/online/mail/MailTexts.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/store/service/NuvraService.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"

namespace {

Array<Ref<Mail>>& Inbox() { return MailManager::GetInstance()->mailList_; }

// The first frames give the last action time to change the page; otherwise a box that is about to
// go could pass for the new one.
void AwaitMailBox(Robot& robot) {
  robot.Step(3);
  robot.WaitUntil([&] { return robot.Shows("メールボックス") && !robot.Shows("通信中"); });
  robot.Step(2);
}

/// With the mails of these rows of the table.
void OpenInbox(Robot& robot, std::initializer_list<int> rows) {
  Inbox().clear();
  for (const int id : rows) Inbox().push_back(New<Mail>(id, DataManager::GetInstance()->mailData_[id]->type_, 0));
  robot.Open(New<MailForm>(MailForm::TYPE_MAIL_BOX));
  AwaitMailBox(robot);
}

void TapMailArea(Robot& robot, int id, int value) {
  robot.Tap(id, value);
  robot.Step(3);
}

void TapMailCommand(Robot& robot, int command) {
  TapMailArea(robot, GameView::ID_DLGCMD, MailForm::VALUE_SELECT3 | command);
}

void MarkMail(Robot& robot, int position) { TapMailArea(robot, GameView::ID_LIST, MailForm::VALUE_SELECT2 | position); }

void ReadMailAtCursor(Robot& robot) {
  robot.Press("return");
  robot.Step(3);
  robot.Back();
  AwaitMailBox(robot);
}

int CountIdeaCards() {
  int cards = 0;
  for (const IdeaData* const idea : DataManager::GetInstance()->ideaData_) cards += idea->GetNum();
  return cards;
}

TEST(MailTextsTest, EnglishIsWrappedAtSpacesOrElseCut) {
  const std::string full(26, 'x');
  // A line holds 26 narrow characters or 13 wide ones. A word of 28 letters doesn't fit and has no
  // space, so it is cut after 26, which leaves "yz". An empty text still gives one empty line.
  const std::pair<std::string, Array<std::string>> cases[] = {
      {"", {""}},
      {full, {full}},
      {full + " y", {full, "y"}},
      {"a " + full + "yz", {"a", full, "yz"}},
      {"あいうえおかきくけこさしすせそ", {"あいうえおかきくけこさしす", "せそ"}},
  };
  for (const auto& [text, lines] : cases) EXPECT_EQ(CreateEnTexts(text), lines) << text;
}

TEST_F(GameTest, AFanLetterNamesSomebodyOfTheLowestStaffedFloorOrElseThePresident) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    const Player& company = robot.Company();
    DataManager::GetInstance()->mailData_[0]->text_ = "<staff>";
    const Mail letter(0, Mail::TYPE_FAN_LETTER, 0);
    // The member has to be fetched before every room is emptied. With nobody left the letter falls
    // back on the president's name; putting this one member back into room 1 brings a staff name
    // again.
    const Ref<Staff> member = company.GetRoom(1)->GetStaff(0);
    company.avatar_->SetName("Alex");
    for (const auto& room : company.rooms_) std::ranges::fill(room->staffs_, nullptr);
    EXPECT_EQ(CreateMailLines(letter), Array<std::string>{"Alex"});

    company.GetRoom(1)->staffs_[0] = member;
    EXPECT_EQ(CreateMailLines(letter), Array<std::string>{member->GetLastName()});
  });
}

TEST_F(GameTest, AFanLetterNamesItsTitleEvenWhenNobodyElseRemembersIt) {
  const auto read = [] {
    DataManager::GetInstance()->mailData_[0]->text_ = "<game>";
    return CreateMailLines(*Inbox().back())[0];
  };
  Play([&](Robot& robot) {
    robot.Start();
    const auto release = [&](const std::string& name) {
      const Ref<GameRecord> record = New<GameRecord>();
      record->SetName(name);
      robot.Company().AddGameRecord(record);
    };
    release("First");
    Inbox().push_back(New<Mail>(0, Mail::TYPE_FAN_LETTER, 0));
    // As many further titles as the records hold push "First" out of them, so only the letter
    // itself can still know the name. The second session shows that the name is saved with it.
    for (int title = 0; title < Player::GAME_RECORD_MAX; ++title) release("Next");
    EXPECT_EQ(read(), "First");
    robot.Save();
  });
  Play([&](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(read(), "First");
  });
}

TEST_F(GameTest, MailsAreFilteredProtectedAndDeleted) {
  Play([](Robot& robot) {
    robot.Start();
    // The mails at positions 1 and 3 are the fan letters. Under the filter, taps go on using the
    // position in the whole box, while the keys skip what is hidden: one press down from 1 lands
    // on 3.
    OpenInbox(robot, {0, 44, 1, 45});
    const Array<Ref<Mail>> mails = Inbox();

    // Under a filter the keys count the listed rows.
    TapMailArea(robot, GameView::ID_DLGCMD, MailForm::VALUE_SELECT4 | Mail::TYPE_FAN_LETTER);
    EXPECT_FALSE(robot.Has(GameView::ID_LIST, GameView::VALUE_SELECT | 0));
    robot.Press("down");
    ReadMailAtCursor(robot);
    for (int i = 0; i < mails.Length(); ++i) EXPECT_EQ(mails[i]->IsOpened(), i == 3) << i;

    MarkMail(robot, 1);
    TapMailCommand(robot, MailForm::COMMAND_MENU_LOCK);
    MarkMail(robot, 1);
    MarkMail(robot, 3);
    // Deleting is asked for a protected mail and a plain one; only the plain one, at position 3,
    // goes.
    TapMailCommand(robot, MailForm::COMMAND_MENU_DELETE);
    robot.Tap("はい");
    AwaitMailBox(robot);
    EXPECT_EQ(Inbox(), (Array<Ref<Mail>>{mails[0], mails[1], mails[2]}));
    ReadMailAtCursor(robot);
    EXPECT_TRUE(mails[1]->IsOpened()) << "the cursor has left the deleted row";

    TapMailArea(robot, GameView::ID_DLGCMD, MailForm::VALUE_SELECT4 | Mail::TYPE_NOTICE);
    robot.Press("return");
    robot.Step(3);
    EXPECT_TRUE(robot.Shows("メールはありません"));
  });
}

TEST_F(GameTest, TheKeyboardReachesEverythingInTheMailBox) {
  Play([](Robot& robot) {
    robot.Start();
    OpenInbox(robot, {0, 1});
    const Ref<Mail> first = Inbox()[0];
    const auto press = [&](std::initializer_list<const char*> keys) {
      for (const char* const key : keys) {
        robot.Press(key);
        robot.Step(3);
      }
      AwaitMailBox(robot);
    };
    press({"return", "left", "return", "left", "return"});  // open, protect, close
    EXPECT_TRUE(first->IsLocked());
    EXPECT_TRUE(first->IsOpened());

    press({"left", "return", "down", "return", "left", "return", "return"});  // mark both, delete, yes
    // Both were marked, but the first mail was protected by the keys above and stays.
    EXPECT_EQ(Inbox(), Array<Ref<Mail>>{first});
  });
}

TEST_F(GameTest, ADragScrollsTheMailBoxAndOpensNothing) {
  Play([](Robot& robot) {
    robot.Start();
    OpenInbox(robot, {0, 1, 2, 3, 4, 5});
    robot.Drag(GameView::ID_CAMERA, 0, 0, -90);
    robot.Step(20);
    EXPECT_TRUE(robot.Shows("メールボックス"));
    // Measured from the middle of the screen. That the sixth mail opens shows that the list did
    // scroll.
    robot.TapAt(120, GameView::GetInstance()->GetGameHeight() / 2 + 75);  // the lowest row in view
    robot.Tap("閉じる");
    AwaitMailBox(robot);
    EXPECT_TRUE(Inbox()[5]->IsOpened());
  });
}

TEST_F(GameTest, APresentIsGivenOnce) {
  Play([](Robot& robot) {
    robot.Start();
    MailData& row = *DataManager::GetInstance()->mailData_[0];
    OpenInbox(robot, {0});
    TapMailArea(robot, GameView::ID_LIST, GameView::VALUE_SELECT | 0);
    // Puts a fresh present on the same row and takes it twice; the reset counter makes each
    // present count as untaken. The second tap must give nothing.
    const auto takeTwice = [&](int kind, int value) {
      row.present_ = {{kind, value}};
      row.presentGetCount_ = 0;
      for (int tap = 0; tap < 2; ++tap) {
        TapMailArea(robot, GameView::ID_DLGCMD, MailForm::VALUE_SELECT2 | 1);
        robot.SettleUntil([&] { return RefCast<MailForm>(robot.Top()) != nullptr; });
      }
    };
    const int coins = AppData::GetInstance()->GetCoinsNum(), cards = CountIdeaCards();
    takeTwice(MailData::PRESENT_COIN, 2);
    takeTwice(MailData::PRESENT_IDEA, 2);
    takeTwice(MailData::PRESENT_IDEA, 99);  // no such idea: a coin
    takeTwice(MailData::PRESENT_COIN, 9999);
    EXPECT_TRUE(row.CheckPresent()) << "coins that don't fit stay in the mail";
    // 2 coins and 1 for the unknown idea make 3; the 9999 add none. The known idea gives its 3
    // cards once, not twice.
    EXPECT_EQ(AppData::GetInstance()->GetCoinsNum(), coins + 3);
    EXPECT_EQ(CountIdeaCards(), cards + 3);

    takeTwice(MailData::PRESENT_COIN, 1);
    robot.Press("return");  // closes the letter, as after the key
    AwaitMailBox(robot);
  });
}

TEST_F(GameTest, AReloadBringsMailAndSurvivesABadVersionAnswer) {
  Play([](Robot& robot) {
    robot.Start();
    OpenInbox(robot, {});
    FriendGameData self;
    self.friendId_ = NuvraService::GetInstance()->GetFriendIdInt();
    self.recordNumber_ = 0;
    // Sent to the player's own id, so that a mail waits at the service for the reload to fetch.
    MailManager::GetInstance()->SendMail(self, Bytes{0xFF, 0xFF}, true);
    const auto reload = [&] {
      TapMailCommand(robot, MailForm::COMMAND_MENU_UPDATE);
      robot.Step(60);
      AwaitMailBox(robot);
    };

    const auto service = TamperedService::Install();
    robot.ExpectFailure("");
    // While this script fails nothing arrives, but the mail has to stay at the service for the
    // next try.
    service->breaks = [](const std::string& script) { return script == "gamedata.php"; };
    reload();
    EXPECT_TRUE(Inbox().empty());

    service->breaks = nullptr;
    service->answers["get_latest_version.php"] = "OK\nsoon";
    reload();
    EXPECT_EQ(Inbox().Length(), 1);
    EXPECT_EQ(service->requests["get_latest_version.php"], 1);
    EXPECT_FALSE(robot.Has(GameView::ID_DLGCMD, MailForm::VALUE_SELECT3 | MailForm::COMMAND_MENU_UPDATE));

    // Clears the wait that took the update button away, so a second fetch can follow at once and
    // show that nothing is delivered twice.
    AppData::GetInstance()->sysSave_->lngs[AppData::SYSSAVEL_MAIL_BOX_UPDATE_WAIT] = 0;
    reload();
    EXPECT_EQ(Inbox().Length(), 1) << "the service's copy was cleared";
  });
}

TEST_F(GameTest, StaminaIsBoughtBackForCoins) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    Player& company = robot.Company();
    const AppData& world = *AppData::GetInstance();
    const int coins = world.GetCoinsNum();
    const int stamina = company.GetStamina();
    company.UseStamina(stamina);
    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_STAMINA_DIALOG));
    // The first two keys must leave the dialog open; only after "down" does "return" buy, and just
    // once, for 3 coins.
    for (const char* key : {"return", "return", "down"}) {
      EXPECT_EQ(robot.TopType(), SubForm::TYPE_STAMINA_DIALOG) << "a key too many buys nothing";
      robot.Step(5);
      robot.Press(key);
    }
    robot.Press("return");
    robot.WaitFor(SubForm::TYPE_DIALOG);
    EXPECT_GE(company.GetStamina(), stamina);
    EXPECT_EQ(world.GetCoinsNum(), coins - 3);
  });
}

}  // namespace
