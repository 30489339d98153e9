/*
 * Plays through the friend screens: choosing a nickname, searching and asking, approving, refusing
 * and deleting, bonuses, and failures of the service. Steps follow one pattern, a tap followed by
 * a wait for the next screen type, because answers of the service arrive some steps later.
 * TamperedService replaces or breaks the answer of single scripts, and MyFriend and the company
 * are read afterwards to see that the data agrees with the screen.
 */
#include "engine/device/DesktopDevice.h"
#include "engine/gui/Dialogs.h"
#include "framework/runtime/JSystem.h"
#include "game/data/tables/Balance.h"
#include "game/model/company/Player.h"
#include "game/online/TamperedService.h"
#include "game/online/friends/Friend.h"
#include "game/online/friends/FriendForm.h"
#include "game/online/friends/MyFriend.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Friendships.h"
#include "robot/GameTest.h"

namespace {

// The cast gives null while another form is on top, so the wait goes on until a FriendForm of the
// wanted type is there and the robot is ready.
void AwaitFriendMode(Robot& robot, int type) {
  robot.WaitUntil([&] {
    const Ref<FriendForm> form = RefCast<FriendForm>(robot.Top());
    return form && form->type_ == type && robot.IsReady();
  });
  robot.Step(2);
}

// The explanation comes up first, and going back from it leads on to the list.
void OpenListOfFriends(Robot& robot) {
  AppData::Push(MyFriend::GetInstance()->GetCurrentForm());
  AwaitFriendMode(robot, FriendForm::TYPE_ABOUT_FRIEND);
  robot.Back();
  AwaitFriendMode(robot, FriendForm::TYPE_FRIEND_LIST);
}

// The row number is combined with the select flag in one value, so row 0 is the flag alone.
void TapFriendRow(Robot& robot, int row) { robot.Tap(GameView::ID_DLGSEL, GameView::VALUE_SELECT | row); }

void ExpectComplaint(Robot& robot, std::string_view text) {
  robot.WaitUntil([&] { return robot.TopType() == SubForm::TYPE_DIALOG && robot.Shows(text); });
  robot.Settle();
}

// The text has to be prepared before row 0 is tapped, as that tap asks for it. Row 1 starts the
// search and is tapped only once the id is on the screen.
void SearchFor(Robot& robot, const std::string& id) {
  robot.WillType(id);
  TapFriendRow(robot, 0);
  robot.WaitUntil([&] { return robot.Shows(id); });
  robot.Tap(GameView::ID_DLGSEL, GameView::VALUE_SELECT | 1);
}

TEST_F(GameTest, TheFirstStartAsksForANicknameUntilTheServiceHasOne) {
  Play([](Robot& robot) {
    AwaitFriendMode(robot, FriendForm::TYPE_INPUT_NAME);
    robot.Tap("OK");
    ExpectComplaint(robot, "ニックネームを入力してください");

    const auto service = TamperedService::Install();
    // Only the registration fails; the other scripts keep working.
    service->breaks = [](const std::string& script) { return script == "regist_friend.php"; };
    robot.ExpectFailure("");
    robot.WillType("Ada");
    robot.Tap("ここをタッチ");
    robot.WaitUntil([&] { return robot.Shows("Ada"); });
    robot.Tap("OK");
    AwaitFriendMode(robot, FriendForm::TYPE_ERROR_MSG);
    // A failed registration must not count as done, or the player would stay without a name at the
    // service.
    EXPECT_FALSE(MyFriend::GetInstance()->CheckRegistFriend());

    service->breaks = nullptr;
    robot.Back();
    // Nothing is typed this time, so the name entered before the failure must still be there.
    robot.Tap("OK");
    robot.WaitUntil([&] { return !RefCast<FriendForm>(robot.Top()); });
  });
  // The second run shows that the name was saved and not just held in memory. It carries the
  // closing \b.
  Play([](Robot& robot) {
    robot.GoToTitle();
    EXPECT_EQ(MyFriend::GetInstance()->GetFriendName(), "Ada\b");
  });
}

TEST_F(GameTest, AFriendIsSearchedAndAsked) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    OpenListOfFriends(robot);
    TapFriendRow(robot, 0);
    AwaitFriendMode(robot, FriendForm::TYPE_SEARCH);
    SearchFor(robot, "5");
    ExpectComplaint(robot, "見つかりませんでした");

    // The same search now has a hit. The request sent here is also what makes the service refuse
    // the second one further down.
    SearchFor(robot, "100207");
    robot.Tap("申請する");
    AwaitFriendMode(robot, FriendForm::TYPE_APPLY_CONFIRM);
    robot.Tap("閉じる");
    AwaitFriendMode(robot, FriendForm::TYPE_SEARCH);

    // The service's refusal is no failure to log, and is cut before the nickname is put in.
    const auto service = TamperedService::Install();
    // Only the search answer is replaced. The name holds an escaped &, so the complaint shows
    // whether it was decoded before use.
    service->answers["friend_search.php"] = "OK\n100207|R%26D|0|1|0";
    robot.Tap(GameView::ID_DLGSEL, GameView::VALUE_SELECT | 1);
    robot.Tap("申請する");
    ExpectComplaint(robot, "R&Dさんには申請済みです");
    AwaitFriendMode(robot, FriendForm::TYPE_APPLY);
  });
}

TEST_F(GameTest, AnApplicantStandsAboveTheFriendsUntilApproved) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    MyFriend& friends = *MyFriend::GetInstance();
    MakeFriends({100101});
    AttractApplicant();
    // The id is noted now, because approval takes the applicant out of this list.
    const int applicant = friends.GetApplyList()[0]->GetFriendIdInt();
    OpenListOfFriends(robot);

    // The applicant takes row 0, which moves the only friend to row 1.
    TapFriendRow(robot, 1);
    robot.Tap("削除する");
    AwaitFriendMode(robot, FriendForm::TYPE_REFUSE2);
    robot.Tap(GameView::ID_DLGSEL, GameView::VALUE_SELECT);
    AwaitFriendMode(robot, FriendForm::TYPE_FRIEND_LIST);
    EXPECT_TRUE(friends.GetFriendList().empty());

    TapFriendRow(robot, 0);
    // Refusing is broken off with the back button, so the applicant must still be there to be
    // approved.
    robot.Tap("拒否する");
    robot.Tap("もどる");
    robot.Tap("承認する");
    AwaitFriendMode(robot, FriendForm::TYPE_APPROVE2);
    robot.Step(24);
    robot.TapAnywhere();
    AwaitFriendMode(robot, FriendForm::TYPE_FRIEND_LIST);
    EXPECT_TRUE(friends.GetFriendByFriendId(applicant));
    EXPECT_TRUE(friends.GetApplyList().empty());
  });
}

TEST_F(GameTest, TheFriendListClosesWhenItCannotBeFetched) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    // Kept to compare the form itself at the end: the same title must be on top again, not a new
    // one.
    const Ref<FormBase> title = robot.Top();
    TamperedService::Install()->answers["friend_get.php"] = "NG\n6\nno";
    robot.ExpectFailure("");
    AppData::Push(MyFriend::GetInstance()->GetCurrentForm());
    // Leaving the explanation leads to the error instead of the list, and leaving the error closes
    // the friend screens.
    for (const int type : {FriendForm::TYPE_ABOUT_FRIEND, FriendForm::TYPE_ERROR_MSG}) {
      AwaitFriendMode(robot, type);
      robot.Back();
    }
    robot.WaitUntil([&] { return robot.Top() == title; });
  });
}

TEST_F(GameTest, NewFriendsPayTheirBonusOnlyWhileThePurseHasRoom) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    // Leaves room for exactly 3 coins.
    company.AddCoin(Balance::COIN_MAX_NUM - 3 - company.GetNumCoins());
    MakeFriends({100101, 100302, 100503});
    robot.Tap("受け取る");
    robot.Leave();
    robot.Step(40);

    EXPECT_FALSE(RefCast<FriendForm>(robot.Top())) << "the offer waits for the next start";
    // One friend brought 2 coins, which leaves room for 1. The next bonus does not fit, so two of
    // the three friends stay new and only one is counted as paid.
    EXPECT_EQ(company.GetNumCoins(), Balance::COIN_MAX_NUM - 1);
    EXPECT_EQ(MyFriend::GetInstance()->GetNewFriendList().Length(), 2);
    EXPECT_EQ(MyFriend::GetInstance()->friSave_.ints[FriendData::FRISAVEI_NEW_FRIEND_COUNT], 1);
  });
}

TEST_F(GameTest, EscapeNeverLeavesTheGameFromGoodNews) {
  Play([](Robot& robot) {
    robot.Start();
    // Each of these types is opened directly with a made-up friend, without playing up to it.
    for (const int type : {FriendForm::TYPE_APPROVE2, FriendForm::TYPE_PLAY_BONUS1, FriendForm::TYPE_PLAY_BONUS2,
                           FriendForm::TYPE_NEW_FRIEND_BONUS1, FriendForm::TYPE_NEW_FRIEND_BONUS2}) {
      const auto news = New<FriendForm>(type, New<Friend>("100207", "Marguerite", Friend::STATE_FRIEND, 600, 0));
      robot.Open(news);
      engine::Dialogs::AnswerNext(0);  // "Quit Vantro?"
      robot.Press("escape");
      robot.Step(5);
      EXPECT_EQ(robot.Top(), news);
      // The form is closed by hand, since escape left it open and the next one would lie on top of
      // it.
      news->Pop(0);
      robot.Step(5);
    }
  });
}

TEST_F(GameTest, ThePlayersIdIsMailedAndCopied) {
  // Mail address and clipboard text go into one list, so their order can be checked as well: the
  // mail first, then the copy.
  struct NotingDevice : engine::DesktopDevice {
    explicit NotingDevice(std::vector<std::string>& calls) : calls_(calls) {}
    bool OpenUrl(const std::string& url) override { return calls_.push_back(url), true; }
    void SetClipboard(const std::string& text) override { calls_.push_back(text); }
    std::vector<std::string>& calls_;
  };
  Play([](Robot& robot) {
    robot.GoToTitle();
    OpenListOfFriends(robot);
    std::vector<std::string> calls;
    engine::Device::Set(std::make_unique<NotingDevice>(calls));
    robot.Tap("IDをｺﾋﾟｰ");
    // Waits for both calls, as they need not come in the step of the tap.
    robot.WaitUntil([&] { return calls.size() == 2; });
    EXPECT_TRUE(calls[0].starts_with("mailto:") && calls[0].ends_with(FriendData::GetFriendID())) << calls[0];
    EXPECT_EQ(calls[1], FriendData::GetFriendID());
  });
}

TEST_F(GameTest, TheLastStartIsToldInRoundSteps) {
  Play([](Robot& robot) {
    robot.GoToTitle();
    // Ages in seconds, chosen at the edges of the steps: 299 is the last that reads 5 minutes and
    // 300 the first that reads 30. 950400 is 11 days of 86400 seconds, so one second less still
    // counts as 10 days.
    const std::pair<int, const char*> cases[] = {{299, "5分前"},        {300, "30分前"},  {1800, "1時間前"},
                                                 {7200, "2時間前"},     {86400, "1日前"}, {950399, "10日前"},
                                                 {950400, "10日以上前"}};
    for (const auto& [age, text] : cases)
      EXPECT_EQ(FriendForm::GetBootTime(JSystem::CurrentTimeMillis() / 1000 - age), text);
  });
}

}  // namespace
