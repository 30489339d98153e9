/*
 * Opens the visitor list and its ranking and checks both what the player sees and which rows of
 * the player table the page writes at the service. One test follows requests that work, the other
 * a refused one.
 */
#include <set>

#include "framework/graphics/images/Image.h"
#include "framework/runtime/JThread.h"
#include "game/online/TamperedService.h"
#include "game/online/pages/MatchForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/store/service/NuvraService.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"

namespace {

Ref<MatchForm> AwaitMatchPage(Robot& robot) {
  robot.Step(3);
  robot.WaitUntil([&] { return robot.Shows("戻る"); });
  return robot.WaitFor<MatchForm>();
}

PlayerRow ReadOwnTableRow(Robot& robot, int number) {
  std::optional<PlayerRow> row;
  std::atomic<bool> isRead = false;
  // The request gets a thread of its own so that WaitUntil can keep the game running meanwhile.
  // The flag is set after the row is stored, and the function waits for it, so the captured locals
  // outlive the thread's use of them.
  JThread([&] {
    row = PlayerRow(NuvraService::GetInstance()->GetFriendIdInt(), number, {"v0", "d0", "d1"}).Send();
    isRead = true;
  }).Start();
  robot.WaitUntil([&] { return isRead.load(); });
  return *row;
}

TEST_F(GameTest, TheVisitorListPublishesAPictureBesideTheRowThatFriendsRead) {
  // The published picture shows the office, so painting has to be on before the session begins.
  setup_.paints = true;
  Play([](Robot& robot) {
    robot.Start();
    const PlayerRow forFriends = ReadOwnTableRow(robot, 0);
    robot.Open(New<MatchForm>());
    std::set<int> hosts;
    for (const auto& user : AwaitMatchPage(robot)->userList_) hosts.insert(user.friendId_);
    EXPECT_EQ(hosts.size(), 3u);

    EXPECT_EQ(ReadOwnTableRow(robot, 0).GetData("d0"), forFriends.GetData("d0"));
    const PlayerRow published = ReadOwnTableRow(robot, MatchForm::RECORD_NUMBER);
    EXPECT_FALSE(published.GetData("d1")) << "the save stays private";
    const std::vector<int> pixels = Image::Load(published.GetData("d0").value())->GetARGBPixels(0, 0, 48, 48);
    // An empty picture would have a single colour, so counting the different pixels tells a drawn
    // one from a blank.
    EXPECT_GT(std::set(pixels.begin(), pixels.end()).size(), 50u) << "it shows the office";

    robot.Tap("ランキング");
    const auto [best, own] = AwaitMatchPage(robot)->rankList_;
    ASSERT_EQ(best.Length(), 7);
    EXPECT_TRUE(std::ranges::is_sorted(best, std::greater(), &MatchForm::UserRecord::visitor_));
    EXPECT_EQ(own[0].name_, "Robo");
    robot.Back();

    const auto service = TamperedService::Install();
    robot.Tap(GameView::ID_DLGSEL, GameView::VALUE_SELECT | 1);
    robot.WaitFor<GameForm>();
    EXPECT_EQ(service->requests["gamedata.php"], 1);
  });
}

TEST_F(GameTest, AFailedRequestClosesTheVisitorRankingButNotTheList) {
  Play([](Robot& robot) {
    robot.Start();
    robot.ExpectFailure("");
    TamperedService::Install()->answers["gamedata.php"] = "NG\n6\nclosed today";
    robot.Open(New<MatchForm>());
    robot.Settle();
    robot.Press("return");  // on a row without a player
    robot.Tap("ランキング");
    robot.WaitUntil([&] { return robot.Shows("closed today"); });
    robot.Settle();
    // Falling back to this type means the list stayed open under the ranking.
    EXPECT_EQ(AwaitMatchPage(robot)->type_, MatchForm::TYPE_MATCHING);
  });
}

}  // namespace
