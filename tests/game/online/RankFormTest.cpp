/*
 * Tests the registration of a score and the lists of the best ones. A form is pushed with a given
 * high score, the helpers wait until its request has ended in a page or a dialog, and the tests
 * compare the screen with the answer they prepared. The ranks last stored serve as the base for
 * the next change, so the order of the prepared answers matters.
 */
#include "game/online/TamperedService.h"
#include "game/online/pages/RankForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/screens/toolkit/Lib.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"

namespace {

void AwaitRanks(Robot& robot) {
  robot.Step(3);
  // Accepts a dialog as well as the finished page, so the same wait serves for requests that fail.
  robot.WaitUntil([&] { return robot.Shows("戻る") || robot.TopType() == SubForm::TYPE_DIALOG; });
  robot.Step(15);
}

Ref<RankForm> OpenRanks(Robot& robot, std::int64_t highScore) {
  AppData::GetInstance()->SetHighScore(highScore);
  const Ref<RankForm> form = New<RankForm>();
  AppData::Push(form);
  AwaitRanks(robot);
  return form;
}

TEST_F(GameTest, ARegistrationStoresTheRanksAndShowsTheirChange) {
  Play([](Robot& robot) {
    robot.Start();
    const auto service = TamperedService::Install();
    // A score of 0 isn't sent at all, and dashes stand for the ranks.
    EXPECT_FALSE(OpenRanks(robot, 0)->registered_);
    EXPECT_EQ(service->requests["regist_score.php"], 0);
    EXPECT_TRUE(robot.Shows("---位/---位"));
    robot.Leave();

    // The second line holds four pairs of a rank and a total, the third a score. From the first
    // answer to the second one rank goes from 120 to 95, which is 25 up; then the last one goes
    // from 7 to 9, which is 2 down. The first answer has nothing to be compared with.
    const struct {
      const char *answer, *change;
      bool isUp;
    } steps[] = {{"OK\n1|1,120|500,1|1,7|900\n100", nullptr, false},
                 {"OK\n1|1,95|500,1|1,7|900\n100", "前回から 25 アップ!", true},
                 {"OK\n1|1,95|500,1|1,9|900\n4000", "前回から 2 ダウン!", false}};
    for (const auto& [answer, change, isUp] : steps) {
      service->answers["regist_score.php"] = answer;
      const Ref<RankForm> form = OpenRanks(robot, 100);
      EXPECT_TRUE(form->registered_);
      EXPECT_EQ(form->rankUp_, isUp) << answer;
      // Without an expected change, not even the beginning of such a message may show.
      EXPECT_EQ(robot.Shows(change ? change : "前回から"), change != nullptr) << answer;
      robot.Leave();
    }
    robot.Save();
  });
  Play([](Robot& robot) {
    robot.GoToTitle();
    const AppData& world = *AppData::GetInstance();
    EXPECT_EQ(world.GetHighScore(), 4000) << "the service knew a better one";
    // The fourth pair of the last answer, read back after a new start.
    EXPECT_EQ(world.sysSave_->lngs[AppData::SYSSAVEL_ALL_RANK], 9);
  });
}

TEST_F(GameTest, OnlyAFailureOfItsOwnRequestCostsTheRegistration) {
  Play([](Robot& robot) {
    robot.Start();
    robot.ExpectFailure("");
    const auto service = TamperedService::Install();
    // A refusal shows the service's own text. Two pairs instead of four, or a rank that is no
    // number, give the general error.
    for (const auto& [answer, message] : {std::pair{"NG\n6\nclosed today", "closed today"},
                                          {"OK\n1|1,2|2\n5", "エラーが発生しました"},
                                          {"OK\n1|1,x|2,1|1,1|1\n5", "エラーが発生しました"}}) {
      service->answers["regist_score.php"] = answer;
      EXPECT_FALSE(OpenRanks(robot, 5)->registered_) << answer;
      EXPECT_TRUE(robot.Shows(message)) << answer;
      robot.Leave();
    }

    service->answers = {{"counter.php", "NG\n6\nno counting"}};
    Lib::ConnectAccessCounter("test", Lib::COUNT_STATE_FULL);
    // Cleared after the first attempt at counting, so a count above 0 below means that the counter
    // was tried again with the form open. Its failure must not stop the registration.
    service->requests.clear();
    EXPECT_TRUE(OpenRanks(robot, 5)->registered_);
    EXPECT_GT(service->requests["counter.php"], 0);
  });
}

TEST_F(GameTest, TheRankingsTurnTheirPagesWithinTheirEnds) {
  Play([](Robot& robot) {
    robot.Start();
    const auto service = TamperedService::Install();
    OpenRanks(robot, 999'999);
    robot.Tap("上位のスコア");
    AwaitRanks(robot);
    EXPECT_TRUE(robot.Shows("1週間のランキング") && robot.Shows("Robo") && robot.Shows("999,999pt"));
    // The first page has nothing above it, so this must not send a second request.
    robot.Press("up");
    AwaitRanks(robot);
    EXPECT_EQ(service->requests["ranking.php"], 1);

    robot.Tap(GameView::ID_KEYCLICK, GameView::KEYID_DOWN);
    AwaitRanks(robot);
    EXPECT_TRUE(robot.Shows("20位") && !robot.Shows("Robo"));
    robot.Tap(GameView::ID_KEYCLICK, GameView::KEYID_UP);
    AwaitRanks(robot);
    EXPECT_TRUE(robot.Shows("Robo"));

    // A list with a single entry, whose name travels encoded and is shown as Ann. It offers no key
    // for a further page.
    service->answers["ranking.php"] = "OK\n0,-1\n1|5|QW5u";
    robot.Tap("歴代");
    AwaitRanks(robot);
    EXPECT_TRUE(robot.Shows("歴代のランキング") && robot.Shows("Ann"));
    EXPECT_FALSE(robot.Has(GameView::ID_KEYCLICK, GameView::KEYID_DOWN));

    robot.ExpectFailure("");
    // The second entry lacks a field. The list is dropped as a whole, so its sound first entry
    // doesn't show either.
    service->answers["ranking.php"] = "OK\n0,-1\n1|7|Qm9i,2|x";
    robot.Tap("1週間");
    AwaitRanks(robot);
    robot.Settle();
    EXPECT_TRUE(robot.Shows("Ann")) << "a malformed list leaves the last one";

    service->answers["ranking.php"] = "NG\n6\nclosed today";
    robot.Tap("歴代");
    AwaitRanks(robot);
    robot.Settle();
    // After a refusal the page with the player's own ranks is back, from which the lists were
    // opened.
    EXPECT_TRUE(robot.Shows("上位のスコア"));
  });
}

}  // namespace
