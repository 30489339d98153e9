/*
 * Plays the building of the player's own platform through the game's menus and checks what it
 * costs, grants and refuses. Prepare sets up a grown company with found contents and knowledge;
 * the tests then drive the screens with the robot and read the outcome from the DataManager and
 * AppData singletons, whose records they also change directly to reach rare cases. A later Play
 * continues what an earlier one left behind, so the order of the sessions matters.
 */
#include <gmock/gmock.h>

#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/Company.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/platform/SubFormPlatformContentDialog.h"
#include "robot/Developing.h"
#include "robot/GameTest.h"
#include "robot/Platforms.h"
#include "support/FakeDevice.h"

class OwnPlatformTest : public GameTest {
 protected:
  static constexpr int MONEY = 500000;

  static PlatformContentData& Content(int id) { return *DataManager::GetInstance()->platformContentData_[id]; }
  static int Runs(int eventId) { return DataManager::GetInstance()->eventData_[eventId]->exeNum_; }
  static int LastTeam() { return AppData::GetInstance()->save_->ints[AppData::SAVEI_LAST_PLATFORM_TEAM]; }
  static void SetMoney(Robot& robot, std::int64_t money) {
    // AddMoney takes a difference, so the present balance is subtracted first: holding 500000 and
    // wanting 300 adds -499700.
    robot.Company().AddMoney(money - robot.Company().GetMoney());
  }
  // Runs as the set-up step of Start. Content 19 must stay unfound after this call, since the grid
  // test taps it to get the refusal for unfound contents, and the 25 points of knowledge are the
  // base of later sums.
  static void Prepare(Robot& robot) {
    Companies::Grown(robot);
    Platforms::FindContents(19);
    robot.Company().avatar_->AddPlatformKnowledge(25);
  }
  /// Taps it away.
  static void ExpectNotice(Robot& robot, std::string_view text) {
    // The dialog type alone would also match some other dialog, so the text has to show as well.
    robot.WaitUntil([&] { return robot.TopType() == SubForm::TYPE_DIALOG && robot.Shows(text); }, 60);
    robot.Settle();
  }
};

TEST_F(OwnPlatformTest, IsPaidOnceAndGrantedOnceWheneverTheProgramIsKilled) {
  // Checked again after each reload up to the completion's aftermath, so a second charge would
  // show in the money or the gauge. Content 17 was used and stands at 2, while content 1 was not
  // chosen and stays at 3.
  const auto expectPaid = [](Robot& robot) {
    EXPECT_EQ(robot.Company().GetMoney(), MONEY - Content(0).cost_ - Content(17).cost_);
    EXPECT_EQ(Content(17).GetDevelopGauge(), 2);
    EXPECT_EQ(Content(1).GetDevelopGauge(), 3);
    EXPECT_EQ(LastTeam(), 1);
  };
  Play([&](Robot& robot) {
    robot.Start(Prepare);
    // Known starting values let the last session see what one completion adds: group 0 goes from
    // {3, 1} to {3, 2}, and intimacy from 0 to the sum of both contents.
    robot.Company().platformAgeGroup_[0] = {3, 1};
    robot.Company().GetMyPlatformData()->intimacy_ = 0;
    Platforms::Start(robot, {17, 0}, 1, 3);
    expectPaid(robot);
    // 25 from Prepare less the 3 put in at the start. The next session finds those 3 on the
    // company as platformKnowledgeValue_.
    EXPECT_EQ(robot.Company().avatar_->GetPlatformKnowledge(), 22);
    EXPECT_EQ(Runs(EventData::EV_PLATFORM_DEVELOP_START), 1);
    Platforms::OpenMenu(robot);
    robot.Tap("開発する");
    ExpectNotice(robot, "ﾌﾟﾗｯﾄﾌｫｰﾑを開発中です。");
  });
  Later(1min);
  Play([&](Robot& robot) {
    robot.Continue();
    expectPaid(robot);
    EXPECT_TRUE(robot.Company().GetRoom(1)->IsInPlatformDevelop());
    EXPECT_EQ(robot.Company().platformKnowledgeValue_, 3);
    Platforms::AwaitCompletion(robot);
  });
  Later(4h);
  Play([&](Robot& robot) {
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    Platforms::ReachCompletion(robot);
    EXPECT_GT(Content(0).param_, 0);
    // Read before the key press, because the total afterwards must equal exactly one gain.
    // Granting it on a second pass of the same frame would make it twice as much.
    const std::int64_t gain = Content(0).GetPlusUsersNum();
    robot.Press("return");  // holds select, so the frame has four passes
    robot.Settle();
    EXPECT_EQ(Content(0).GetTotalUsersNum(), gain);
    EXPECT_EQ(Runs(EventData::EV_PLATFORM00), 1);
  });
  Later(5min);
  Play([&](Robot& robot) {
    robot.Continue();
    expectPaid(robot);
    const PlatformData& platform = *robot.Company().GetMyPlatformData();
    EXPECT_FALSE(robot.Company().IsInPlatformDevelop());
    EXPECT_TRUE(platform.IsFind());
    EXPECT_EQ(Content(0).developCount_, 1);
    EXPECT_EQ(Content(17).developCount_, 1);
    EXPECT_EQ(robot.Company().platformAgeGroup_[0], (Array<int>{3, 2}));
    EXPECT_EQ(robot.Company().platformAgeGroup_[1], (Array<int>{1, 2}));
    EXPECT_EQ(platform.intimacy_, Content(0).myPlatformIntimacy_ + Content(17).myPlatformIntimacy_);
  });
}

TEST_F(OwnPlatformTest, TheGridTakesFourContentsThatAreFoundChargedAndAffordable) {
  Play([](Robot& robot) {
    robot.Start(Prepare);
    // Drains the gauge of a found content, so that its refusal differs from that of content 19,
    // which is not found at all.
    Content(4).UseDevelopGauge(3);
    // One short of the price of both: content 0 can be chosen, content 1 then raises the money
    // event and the selection stays at 1/4.
    SetMoney(robot, Content(0).cost_ + Content(1).cost_ - 1);
    Platforms::OpenMenu(robot);
    Platforms::OpenContents(robot);
    robot.Tap("決定");
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_PLATFORM_CONTENT_SELECT);
    Platforms::TapContent(robot, 19);
    ExpectNotice(robot, "発見していません。");
    Platforms::TapContent(robot, 4);
    ExpectNotice(robot, "ゲージが足りません。");
    Platforms::TapContent(robot, 0);
    robot.Settle();
    Platforms::TapContent(robot, 1);
    EXPECT_EQ(Runs(EventData::EV_NO_MONEY), 1);
    robot.Settle();
    // The money event may leave a question open. It is declined so that the grid is on top again
    // for the next taps.
    if (robot.TopType() == SubForm::TYPE_DIALOG) robot.Tap("いいえ"), robot.Settle();
    EXPECT_TRUE(robot.Shows("選択 1/4"));

    SetMoney(robot, MONEY);
    // Content 0 is still selected, so these three make four, and the fourth opens the next dialog
    // without a tap on the confirm button.
    for (const int id : {1, 2, 3}) Platforms::TapContent(robot, id);
    robot.WaitFor(SubForm::TYPE_PLATFORM_CONTENT_DIALOG);
    robot.Back();
    robot.WaitFor(SubForm::TYPE_PLATFORM_CONTENT_SELECT);
    Platforms::TapContent(robot, 5);
    ExpectNotice(robot, "プラットフォーム内容は");
    // Going back kept all four, so content 5 was refused as a fifth. A second tap on 1 releases it
    // and makes room for 5, which leaves 0, 2, 3 and 5 in that order.
    for (const int id : {1, 5}) Platforms::TapContent(robot, id);
    robot.WaitFor(SubForm::TYPE_PLATFORM_CONTENT_DIALOG);
    Platforms::Confirm(robot);
    ConfirmEntry(robot, 0);
    EXPECT_EQ(robot.Company().platformContents_.ToArray(),
              (PlatformContents{&Content(0), &Content(2), &Content(3), &Content(5)}));
    EXPECT_EQ(MONEY - robot.Company().GetMoney(),
              Content(0).cost_ + Content(2).cost_ + Content(3).cost_ + Content(5).cost_);
  });
}

TEST_F(OwnPlatformTest, KnowledgeIsLimitedByTheStockAndByTwenty) {
  Play([](Robot& robot) {
    robot.Start();
    // The stock adds up over the rounds, since answering no spends nothing: it is 0, then 2, then
    // 32. The first two rounds are limited by the stock, the last by twenty.
    for (const auto& [added, most] : {std::pair{0, 0}, {2, 2}, {30, 20}}) {
      robot.Company().avatar_->AddPlatformKnowledge(added);
      const Ref<SubForm> dialog = SubForm::CreatePlatformContentDialog({&Content(0)}, 1);
      const auto putIn = [&] { return dialog->As<SubFormPlatformContentDialog>().KnowledgePutIn(); };
      robot.Open(dialog);
      robot.Tap(GameView::ID_MINUS, 0);
      // Taps plus once more than the limit allows. With a stock of 2, three taps end at 2 and one
      // minus gives 1; with no stock, minus must stay at 0 rather than go below.
      for (int taps = 0; taps <= most; ++taps) robot.Tap(GameView::ID_PLUS, 0);
      EXPECT_EQ(putIn(), most);
      robot.Tap(GameView::ID_MINUS, 0);
      EXPECT_EQ(putIn(), std::max(most - 1, 0));
      robot.Press("right");
      robot.Press("return");
      EXPECT_EQ(dialog->GetResult(), AppData::NO);
      robot.Settle();
    }
  });
}

TEST_F(OwnPlatformTest, KnowledgeLiftsTheWorkOfAModestFloor) {
  Play([](Robot& robot) {
    robot.Start(Prepare);
    Player& company = robot.Company();
    company.platformContents_.AddElement(&Content(0));
    // Runs the same 100 intervals from a param_ of zero, so that knowledge is the only thing set
    // differently between two calls. The contents are put on the company directly, without the
    // paid start.
    const auto build = [&](int knowledge) {
      company.platformKnowledgeValue_ = knowledge;
      Content(0).param_ = 0;
      for (int i = 0; i < 100; ++i) company.GetRoom(1)->OnPlatformDevelopIntervalProgress();
      return Content(0).param_;
    };
    const int plain = build(0);
    // Nine points must lift the result by more than half: if plain were 40, the other build would
    // have to exceed 60.
    EXPECT_GT(build(9), plain * 3 / 2);
  });
}

TEST_F(OwnPlatformTest, NothingStartsOnAnUnfitFloorOrWhenTheMoneyHasGoneMeanwhile) {
  Play([](Robot& robot) {
    robot.Start(Prepare);
    Player& company = robot.Company();
    Platforms::OpenMenu(robot);
    Platforms::ChooseContents(robot, {0});
    Platforms::Confirm(robot, 1);
    // The new room becomes the empty fourth floor, index 3, and the third floor, index 2, goes
    // under reinforcement, so index 4 is still unbuilt. The list counts floors from 0 but the
    // messages from 1.
    company.AddRoom(company.GetRoom(0)->roomData_);
    company.GetRoom(2)->OnStartReinforce();
    for (const auto& [floor, refusal] :
         {std::pair{4, "5階はまだありません"}, {3, "4階には誰もいません"}, {2, "3階はｱｲﾃﾞｱ強化中です"}}) {
      ConfirmEntry(robot, floor);
      ExpectNotice(robot, refusal);
    }
    // Floors 2 and 3 are already unfit, so flagging room 0 leaves room 1 as the last game team,
    // which may not be given away. The flag is cleared again so that the next attempt can fail for
    // money alone.
    company.GetRoom(0)->BitOn(Room::FLAG_REINFORCING);
    ConfirmEntry(robot, 1);
    ExpectNotice(robot, "ｹﾞｰﾑ開発ﾁｰﾑが1ﾁｰﾑは必要です");
    company.GetRoom(0)->BitOff(Room::FLAG_REINFORCING);
    EXPECT_EQ(company.GetMoney(), MONEY);

    // The contents were confirmed while there was enough money, so the price has to be checked
    // again when the floor is chosen. The refusal must also leave the point of knowledge unspent
    // and the last team unset.
    SetMoney(robot, Content(0).cost_ - 1);
    ConfirmEntry(robot, 1);
    EXPECT_EQ(Runs(EventData::EV_NO_MONEY), 1);
    EXPECT_FALSE(company.IsInPlatformDevelop());
    EXPECT_EQ(company.GetMoney(), Content(0).cost_ - 1);
    EXPECT_EQ(company.avatar_->GetPlatformKnowledge(), 25);
    EXPECT_EQ(LastTeam(), 0);
  });
}

TEST_F(OwnPlatformTest, ItIsRenamedAndItsMilestoneSharedOnceItIsBuilt) {
  Play([](Robot& robot) {
    robot.Start(Prepare);
    const FakeDevice* device = FakeDevice::Install();
    Platforms::OpenMenu(robot);
    EXPECT_FALSE(robot.Shows("名前を変える"));
    robot.Leave();

    Content(0).plusUsersNum_ = {100000, 100000};
    Platforms::Start(robot, Platforms::GetBuildable(robot));
    // With content 0's 100000, three times 300000 makes 1000000, the 100万人 that the shared text
    // announces.
    for (const int id : {1, 2, 3}) Content(id).plusUsersNum_ = {300000, 300000};
    Platforms::AwaitCompletion(robot);
    robot.WillType("Porch");
    robot.Tap("入力");
    robot.WaitUntil([&] { return robot.Shows("Porch"); });
    robot.Tap("つぶやく");
    EXPECT_THAT(device->calls,
                testing::Contains(testing::StartsWith("clipboard: Porchの会員数が100万人を突破したよ!")));
    Platforms::CloseCompletion(robot);

    // A friend's company joins by itself.
    AppData::GetInstance()->companyList_[0]->platformId_ = robot.Company().GetMyPlatformData()->id_;
    Platforms::OpenMenu(robot);
    EXPECT_TRUE(robot.Shows("1社"));
    robot.WillType("Veranda");
    robot.Tap("名前を変える");
    ExpectNotice(robot, "変更しました");
    EXPECT_TRUE(robot.Company().platformName_.starts_with("Veranda"));
  });
}

TEST_F(OwnPlatformTest, AnAnnouncementTellsItsLinesOnePressAtATime) {
  Play([](Robot& robot) {
    robot.Start();
    PlatformData& platform = *DataManager::GetInstance()->platformData_[4];
    for (const auto& [users, line] : {std::pair{9999, "9,999人です!"}, {10000, "1万人です!"}}) {
      // Shifts the members by the gap between the wanted and the present user count, so that other
      // parts of the count may stay as they are. With 5000 members and 7000 users, reaching 9999
      // sets the members to 7999.
      platform.membersNum_ = platform.membersNum_.Get() + users - platform.GetUsersNum();
      robot.Open(SubForm::CreateNewPlatformEvent(&platform));
      // A key held down must not run through the lines: the first is still showing afterwards, and
      // two separate taps lead to the figure.
      robot.Hold(GameView::ID_KEYPRESS, 0, 40);
      EXPECT_TRUE(robot.Shows(platform.GetName() + "社から"));
      robot.TapAnywhere();
      robot.TapAnywhere();
      EXPECT_TRUE(robot.Shows(line)) << robot.Describe();
      robot.Leave();
    }
  });
}
