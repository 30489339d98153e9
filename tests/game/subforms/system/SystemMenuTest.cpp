/*
 * Works through the system menu and the screens behind it by touch and by key: friends, mail,
 * help, links, settings, notifications, news, the day's notice and the developers' tools. Most
 * tests need one session; those on settings and on quitting use a second to see what was kept.
 * Calls to the device go to a fake that records them, so opening a link shows up as an entry in
 * its list. Developer features are switched through Config::DEBUG before their screen is opened.
 */
#include <gmock/gmock.h>

#include "framework/resources/sound/SoundBase.h"
#include "framework/resources/sound/SoundPlayer.h"
#include "framework/runtime/Config.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/NewsData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/mail/MailForm.h"
#include "game/platform/Notifier.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"
#include "support/FakeDevice.h"

namespace {

using testing::Contains, testing::HasSubstr, testing::Not;
using SystemMenuTest = GameTest;

// Needs the office with its main menu. Returns only when the system menu is on top and has
// settled, so callers can tap or press at once.
void OpenMenu(Robot& robot) {
  robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_SYSTEM);
  robot.SettleUntil(SubForm::TYPE_SYSTEM_MENU);
}

TEST_F(SystemMenuTest, ATopButtonOpensItsScreenOnceAndOnlyWhenReleasedOnIt) {
  Play([](Robot& robot) {
    constexpr int FRIENDS = SubForm::VALUE_SELECT2 | 2;
    robot.Start();
    OpenMenu(robot);
    // Pressed on the button but released 80 away from it, which must open nothing.
    robot.Drag(GameView::ID_DLGCMD, FRIENDS, 0, -80);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_SYSTEM_MENU);

    // Counted with the menu already open, so the difference covers just what the tap adds.
    const int forms = FormManager::GetInstance()->GetFormsNum();
    robot.Tap(GameView::ID_DLGCMD, FRIENDS);
    robot.WaitFor<FriendForm>();
    EXPECT_EQ(FormManager::GetInstance()->GetFormsNum(), forms + 2) << "the list and its introduction, nothing else";
    while (robot.TopType() != SubForm::TYPE_SYSTEM_MENU) robot.Back(), robot.Settle();

    robot.Tap("過去のゲーム");  // not the button again
    robot.WaitUntil([&] { return robot.Shows("作品がありません。"); }, 20);
    robot.Leave();
    // Leaving a screen opened from the menu must close the menu's own form as well.
    EXPECT_FALSE(FormManager::GetInstance()->menuForm_->IsOpen());
  });
}

TEST_F(SystemMenuTest, UpAndDownReachEveryEntry) {
  Play([](Robot& robot) {
    robot.Start();
    OpenMenu(robot);
    const auto press = [&](std::initializer_list<const char*> keys) {
      for (const char* key : keys) robot.Press(key);
    };
    // Its label cannot be tapped yet, but the keys must still reach the entry further down.
    EXPECT_FALSE(robot.Shows("スタッフ図鑑")) << "it lies below the list's window";
    press({"up", "return"});
    robot.WaitFor<MailForm>();
    robot.Back();
    robot.SettleUntil(SubForm::TYPE_SYSTEM_MENU);
    press({"down", "return"});
    robot.WaitFor(SubForm::TYPE_EQUIP_LIST);
    robot.Back();
    press({"down", "down", "down", "return"});
    robot.WaitFor(SubForm::TYPE_STAFF_PICTURE_BOOK);
    robot.Back();
    press({"down", "down", "return"});
    robot.WaitFor(SubForm::TYPE_CONFIG);
    robot.Back();
    press({"down"});
    robot.Tap("会社情報");  // not the button that the keys have reached
    robot.WaitFor(SubForm::TYPE_COMPANY_INFO);
  });
}

// No site is configured here, in contrast to the test of the links, so the buttons for it must be
// missing and the fake device must record no opened address, even after paging through the help.
TEST_F(SystemMenuTest, WithoutASiteNothingLeadsThere) {
  Play([](Robot& robot) {
    robot.Start();
    EXPECT_FALSE(robot.Shows("ﾎﾞｰﾅｽ"));
    OpenMenu(robot);
    EXPECT_FALSE(robot.Shows("ｻｲﾄ"));
    const FakeDevice* device = FakeDevice::Install();
    robot.Tap("遊び方");
    EXPECT_FALSE(robot.Shows("規約"));
    const Array<std::string>& tips = World().dataMan_->helpTexts_;
    // Rebuilds the expected headings from the help texts, whose chapter is the part before the
    // first tab, or the whole text without one. Pages in a row with the same chapter count once:
    // chapters A, A, B give the titles "A 1/3" and "B 3/3".
    Array<std::string> chapters, titles;  // the titles of their first pages
    for (int page = 0; page < tips.Length(); ++page) {
      const std::string chapter = tips[page].substr(0, tips[page].find('\t'));
      if (!chapters.empty() && chapters.back() == chapter) continue;
      chapters.push_back(chapter);
      titles.push_back(chapter + " " + std::to_string(page + 1) + "/" + std::to_string(tips.Length()));
    }
    robot.Tap(chapters.at(2));
    robot.TapAgain();
    EXPECT_TRUE(robot.Shows(titles[2]));
    robot.Press("right");
    robot.Back();
    for (const char* key : {"right", "down", "return"}) robot.Press(key);
    // The keys must lead to the chapter at index 9. With fewer chapters at() throws instead of
    // reading past the end.
    EXPECT_TRUE(robot.Shows(titles.at(9)));
    // One step back from the page to the chapters, one more to the menu.
    for (int i = 0; i < 2; ++i) robot.Back();
    robot.WaitFor(SubForm::TYPE_SYSTEM_MENU);
    EXPECT_THAT(device->calls, Not(Contains(HasSubstr("open: "))));
  });
}

TEST_F(SystemMenuTest, LinksOpenOnlyWhenAsked) {
  // Set before Play, so that the session starts in this language; the help's address must then
  // contain /en/. The robot still finds buttons by their Japanese labels.
  setup_.language = "en";
  Play([](Robot& robot) {
    robot.Start();
    // Set before the menu opens, because without a site the menu has no such button.
    Config::HOST_SITE = "https://site.example";
    OpenMenu(robot);
    const FakeDevice* device = FakeDevice::Install();
    robot.Tap("ｻｲﾄ");
    robot.Tap("いいえ");
    robot.Settle();
    EXPECT_THAT(device->calls, Not(Contains(HasSubstr("open: "))));
    robot.Tap("ｻｲﾄ");
    robot.Tap("はい");
    robot.Settle();
    // Exactly one entry: the refusal before must have left none, and the consent must not open the
    // page twice.
    EXPECT_THAT(device->calls, Contains(HasSubstr("open: " + Config::URL_SITE)).Times(1));

    robot.Tap("遊び方");
    robot.Tap("遊び方はここをタッチ!!");
    EXPECT_THAT(device->calls, Contains(HasSubstr("/en/howto/howto_gm99_en.html")).Times(1));
  });
}

// The money is changed without asking for a save, so the second session can find 333 only if
// quitting wrote it.
TEST_F(SystemMenuTest, ADevelopersQuitSavesFirst) {
  Play([](Robot& robot) {
    robot.Start();
    Config::DEBUG = true;
    OpenMenu(robot);
    robot.Company().money_ = 333;
    robot.Drag(GameView::ID_LIST, GameView::VALUE_SELECT | 6, 0, -100);  // to the last entry
    robot.Tap("ゲームを終了");
    robot.ExpectQuit();
    // Switched off only now, after the entry has been tapped, and before the answer that starts
    // the save.
    Config::DEBUG = false;  // which the save would note
    robot.Tap("はい");
    robot.WaitUntil([&] { return robot.HasQuit(); }, 100);
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().GetMoney(), 333);
  });
}

// Levels run from 0 to 5 and wrap at both ends. For the music, the drag gives 0, left wraps to 5
// and minus gives 4; for the effects, the drag goes to the upper end and plus wraps to 0, which
// mutes them. The second session expects 4 and 0.
TEST_F(SystemMenuTest, SettingsWrapFollowTouchesAndOutliveTheProgram) {
  const auto level = [](int slot) { return AppData::GetInstance()->sysSave_->ints[slot]; };
  Play([&](Robot& robot) {
    robot.Start();
    OpenMenu(robot);
    robot.Tap("設定変更");
    robot.Tap("速度優先");
    EXPECT_FALSE(AppData::IsDrawingPriority());
    // With only two choices, right goes past the last one and returns to the first.
    robot.Press("right");
    EXPECT_TRUE(AppData::IsDrawingPriority());

    robot.Drag(GameView::ID_TRACKBAR, GameView::VALUE_BGM_VOLUME, -100, 0);
    EXPECT_EQ(level(AppData::SYSSAVEI_BGM_LEVEL), 0);
    robot.Press("left");
    EXPECT_EQ(level(AppData::SYSSAVEI_BGM_LEVEL), 5);
    robot.Tap(GameView::ID_MINUS, GameView::VALUE_SELECT | 1);

    robot.Drag(GameView::ID_TRACKBAR, GameView::VALUE_SE_VOLUME, 60, 0);
    robot.Tap(GameView::ID_PLUS, GameView::VALUE_SELECT | 2);
    robot.Back();
  });
  Play([&](Robot& robot) {
    // The title is enough, without continuing a company: these levels are in the system's save,
    // not in the company's.
    robot.GoToTitle();
    EXPECT_EQ(level(AppData::SYSSAVEI_BGM_LEVEL), 4);
    EXPECT_EQ(level(AppData::SYSSAVEI_SE_LEVEL), 0);
    EXPECT_TRUE(SoundPlayer::GetInstance().IsMute(SoundBase::TYPE_SE));
    EXPECT_FALSE(SoundPlayer::GetInstance().IsMute(SoundBase::TYPE_BGM));
  });
}

TEST_F(SystemMenuTest, NotificationSwitchesCountOnceConfirmed) {
  Play([](Robot& robot) {
    robot.Start();
    // A reference that shows later changes, while the two numbers below are copies of the values
    // at the start.
    const auto& saved = AppData::GetInstance()->save_->ints;
    const int stamina = saved[AppData::SAVEI_NOTIFICATION_STAMINA];
    const int platform = saved[AppData::SAVEI_NOTIFICATION_PLATFORM_DEV];
    const AppData& world = *AppData::GetInstance();
    EXPECT_FALSE(world.IsNotificationEnabled(Notifier::TYPE_STANIMA)) << "a new company's are off";
    EXPECT_TRUE(world.IsNotificationEnabled(Notifier::TYPE_PLATFORM_DEV));
    const Ref<SubForm> settings = SubForm::CreateSubForm(SubForm::TYPE_NOTIFICATION_CONFIG);
    robot.Open(settings);
    settings->SetTouchValue(GameView::VALUE_SELECT, 4);  // a finger came down on the button and slid off
    // The present value picks the opposite entry: with platform 1, entry 4 + 1 = 5 is tapped, and
    // confirming stores 1 - 1 = 0. Until then the saved value must stay as it was.
    robot.Tap(GameView::ID_LIST, GameView::VALUE_FOCUS | (4 + platform));
    EXPECT_EQ(saved[AppData::SAVEI_NOTIFICATION_PLATFORM_DEV], platform);
    robot.Tap("決定");
    EXPECT_EQ(saved[AppData::SAVEI_NOTIFICATION_PLATFORM_DEV], 1 - platform);
    EXPECT_EQ(saved[AppData::SAVEI_NOTIFICATION_STAMINA], stamina);

    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_NOTIFICATION_CONFIG));
    // The same by keys: the first return flips the stamina switch, the second confirms. A top type
    // of -1 then shows that the screen has closed.
    for (const char* key : {"down", "return", "up", "return"}) robot.Press(key);
    robot.Settle();
    EXPECT_EQ(saved[AppData::SAVEI_NOTIFICATION_STAMINA], 1 - stamina);
    EXPECT_EQ(robot.TopType(), -1);
  });
}

TEST_F(SystemMenuTest, AnArticleHasAPageForEverySixLines) {
  Play([](Robot& robot) {
    robot.Start();
    // Pages are the lines divided by six and rounded up, but at least one: 13 lines need 3 pages,
    // and an empty text still has 1.
    for (const auto& [lines, pages] : {std::pair{0, 1}, {6, 1}, {7, 2}, {13, 3}}) {
      std::string& text = DataManager::GetInstance()->newsData_[0]->text_;
      text = lines > 0 ? "line" : "";
      // Starts at 1 because the first line is already there; n lines take n - 1 breaks.
      for (int line = 1; line < lines; ++line) text += "<br>line";
      const Ref<SubForm> paper = SubForm::CreateNews(0, "");
      robot.Open(paper);
      // Left on the first page wraps to the last, so page_ gives the number of pages less one.
      robot.Press("left");
      EXPECT_EQ(paper->page_, pages - 1) << lines;
      // Odd counts, 7 and 13, close the paper by key; 0 and 6 close it by touch.
      lines % 2 ? robot.Press("return") : robot.TapAt(120, 160);
      EXPECT_NE(robot.Top(), paper) << lines;
    }
  });
}

TEST_F(SystemMenuTest, TodaysNoticeGreetsOnTheBirthdayOnly) {
  Play([](Robot& robot) {
    robot.Start();
    for (const bool isBirthday : {false, true}) {
      // For the other case the birthday lies in the next month on the same day, so a check of the
      // day alone would fail. The remainder turns December into January: 12 % 12 + 1 = 1.
      const int month = isBirthday ? AppData::GetMonth() : AppData::GetMonth() % 12 + 1;
      robot.Company().avatar_->SetBirthday(1990, month, AppData::GetDay());
      const Ref<SubForm> notice = SubForm::CreateSubForm(SubForm::TYPE_TODAY_EVENT);
      robot.Open(notice);
      robot.Press("return");  // ends the opening
      robot.Press("return");  // and the flash
      EXPECT_TRUE(robot.Shows("通算ﾌﾟﾚｲ 1日目"));
      EXPECT_EQ(robot.Shows("お誕生日おめでとう!"), isBirthday);
      // Also covers two ways to close the notice, by touching its text and by touching the arrow.
      isBirthday ? robot.Tap("通算ﾌﾟﾚｲ 1日目") : robot.TapAt(204, 215);  // the arrow
      robot.Step();
      EXPECT_NE(robot.Top(), notice);
    }
  });
}

TEST_F(SystemMenuTest, OnlyDevelopersCanShiftTheClock) {
  Play([](Robot& robot) {
    robot.Start();
    // Pushed directly and given two frames, as the form is expected not to stay on top.
    FormManager::GetInstance()->Push(SubForm::CreateSubForm(SubForm::TYPE_TIME_DIALOG));
    robot.Step(2);
    EXPECT_NE(robot.TopType(), SubForm::TYPE_TIME_DIALOG);

    Config::DEBUG = true;
    const std::int64_t fetched = robot.Company().serverTime_;
    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_TIME_DIALOG));
    for (const char* key : {"right", "up", "up", "right", "down", "return"}) robot.Press(key);
    // Two ups in one field add 2 hours, and the down after the second right takes off a minute:
    // 7,140,000 ms in all. The tolerance of 1000 ms allows for the clock running on meanwhile.
    EXPECT_NEAR(robot.Company().GetCurrentTime() - fetched, std::chrono::milliseconds(2h - 1min).count(), 1000);
  });
}

}  // namespace
