/*
 * Checks two kinds of messages in a running game: popups, which queue up in the company's
 * popupMessages_, and the assistant's announcements. The popup test calls the update itself to
 * count exact frames, whereas the assistant's tests let the robot run the game and look for texts
 * on the screen.
 */
#include "framework/graphics/text/TextLayout.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/screens/AppData.h"
#include "robot/GameTest.h"
#include "robot/Sales.h"

TEST_F(GameTest, AMessageLeavesOnlyAfterItsTextIsComplete) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const auto update = [](int times) {
      while (times-- > 0) AppData::UpdatePopupMessage();
    };
    company.popupMessages_.Clear();
    for (const char* text : {"first", "second"}) AppData::AddPopupMessage(AppData::POPUP_EQUIP, text, -1, 1);
    // Flush completes the text at once. From there the message stays through 97 updates and leaves
    // on the 98th.
    company.popupMessages_.ElementAt(0).layout->Flush();
    update(97);
    EXPECT_EQ(company.popupMessages_.Size(), 2);
    update(1);
    ASSERT_EQ(company.popupMessages_.Size(), 1);

    TextLayout& second = *company.popupMessages_.ElementAt(0).layout;
    second.SetSpeed(1);
    // Waiting alone removes nothing: 200 updates are twice what the first message needed, yet this
    // one hasn't begun to scroll. After its Flush, 31 updates are enough.
    update(200);
    EXPECT_EQ(company.popupMessages_.ElementAt(0).scrollV, 0);
    second.Flush();
    update(11 + 16 + 4);
    EXPECT_TRUE(company.popupMessages_.IsEmpty());
    EXPECT_EQ(company.popupMessageWipeRatio_, 0);
  });
}

TEST_F(GameTest, TheAssistantAsksForTheFirstGameUntilSheIsSentAway) {
  Play([](Robot& robot) {
    robot.Start();
    AppData::GetInstance()->AddAnnounce();
    robot.WaitUntil([&] { return robot.Shows("初めてのゲーム開発ですね！"); });
    robot.WaitUntil([&] { return robot.Shows("さっそく開発をタッチして下さい。"); });
    // Asking for an announcement again doesn't take the request away. ClearAnnounce does, by the
    // next step.
    AppData::GetInstance()->AddAnnounce();
    robot.Skip(100);
    EXPECT_TRUE(robot.Shows("さっそく開発をタッチして下さい。"));
    AppData::GetInstance()->ClearAnnounce();
    robot.Step();
    EXPECT_FALSE(robot.Shows("さっそく開発をタッチして下さい。"));
  });
}

TEST_F(GameTest, TheAssistantSpeaksOfNothingThatIsTooLongOrNotThere) {
  Play([](Robot& robot) {
    robot.Start();
    const std::string name = "かきくけこさしすせそたち";
    AddSoldTitle(robot, name, Proposal::DEVELOP_POLICY_PAY);
    robot.Settle();
    for (int talk = 0; talk < 20; ++talk) {
      // Clearing first makes room for a new talk in each of the 20 rounds, so that more than one
      // choice of words is tried.
      AppData::GetInstance()->ClearAnnounce();
      AppData::GetInstance()->AddAnnounce();
      robot.Skip(60);
      ASSERT_FALSE(robot.Shows(name + "が中々ｸﾘｱ出来てません"));
      ASSERT_FALSE(robot.Shows("ｲﾝｽﾄｰﾙﾎﾞｰﾅｽ"));
    }
  });
}
