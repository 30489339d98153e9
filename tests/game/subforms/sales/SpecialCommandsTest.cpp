/*
 * Checks the commands that a company can spend during a sale: a rest for its staff, an improvement
 * of the title and an advert. Each is opened from its button in the office or directly as a
 * screen, and its effect is read from the staff, the stock of the command or the download ratio of
 * the title. That ratio is 100 without a boost, so a rise is what lies above 100. Improvements and
 * adverts depend on chance, so their cases run several rounds and compare the results with the
 * allowed ones.
 */
#include <map>

#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"
#include "robot/Staffing.h"

namespace {

// Its helpers need a title on sale, so the cases start with a company that is selling.
class SpecialCommandsTest : public GameTest {
 protected:
  // Follows the pointer to the current proposal without a check, so there must be one.
  static Proposal& Title() { return *AppData::GetInstance()->proposal_; }

  /// With a stock of two, by its button in the office.
  static void OpenCommand(Robot& robot, int command) {
    // With two in stock, one use leaves one. This tells a command that was spent from one that was
    // refused, and shows that a button is gone for another reason than an empty stock.
    robot.Company().releaseOptionEventsNum_[command] = 2;
    robot.Tap(GameView::ID_DLGCMD, GameForm::DLGCMD_VALUE_RELEASE_EVENT_REST + command);
    robot.WaitFor(SubForm::TYPE_SPECIAL_COMMAND);
  }

  /// Opens the screen and presses select until it has closed. Gives its rise of the downloads, in place of the boost
  /// before.
  static int Watch(Robot& robot, const Ref<SubForm>& screen, int frames) {
    robot.Open(screen);
    Title().restTime_ = Proposal::SALES_TIME;  // a new period would end the boost
    // An earlier boost of 140 is there to be replaced. If the new one were added to it or dropped,
    // the result would be too high: a ratio of 103 must come back as 3.
    Title().BoostDownloads(140);
    robot.Skip(frames);
    while (robot.Top() == screen) robot.Press("return");
    return Title().downloadRatio_ - 100;
  }
};

TEST_F(SpecialCommandsTest, ARestIsSpentOnlyOnTiredStaff) {
  Play([](Robot& robot) {
    robot.Start(Companies::Selling);
    Player& company = robot.Company();
    OpenCommand(robot, Player::SPECIAL_COMMAND_REST);
    company.RecoveryAllStaffsHpMax();
    // The only tired member sits on the bench and doesn't count, so the command is refused and its
    // stock stays at two.
    Hire(robot, 0, BENCH)->SetHp(1);  // the rest is for the floors
    robot.Tap("実施");
    robot.WaitUntil([&] { return robot.Shows("全員の体力が最大です。"); });
    robot.Settle();
    EXPECT_EQ(company.GetReleaseOptionEventNum(Player::SPECIAL_COMMAND_REST), 2);

    const Ref<Staff> tired = company.GetLeader();
    tired->SetHp(1);
    robot.Tap("実施");
    // This tap must not bring the recovery forward. The full strength and the spent command are
    // checked only after the screen is left.
    robot.TapAnywhere();
    EXPECT_EQ(tired->GetHp(), 1) << "too early";
    robot.Leave();
    EXPECT_EQ(tired->GetHpRatio(), 100);
    EXPECT_EQ(company.GetReleaseOptionEventNum(Player::SPECIAL_COMMAND_REST), 1);
  });
}

TEST_F(SpecialCommandsTest, ImprovementAndAdvertRunOnceInASaleAndAfterTheNewsFromTown) {
  Play([](Robot& robot) {
    robot.Start(Companies::Selling);
    const std::pair<int, int> commands[] = {{Player::SPECIAL_COMMAND_IMPROVEMENT, SubForm::TYPE_STAFF_STATUS},
                                            {Player::SPECIAL_COMMAND_AD, SubForm::TYPE_RELEASED_GAME_DETAIL}};
    for (const auto& [command, information] : commands) {
      // Queues news that is still waiting when the command runs. The boost is read first and
      // compared again once the queue is empty, so news that ended or changed it would be noticed.
      robot.Company().ExeReleaseEvent(0);
      OpenCommand(robot, command);
      Title().restTime_ = Proposal::SALES_TIME;  // a new period would end the boost
      // Moves from the command to the information beside it: the staff for an improvement, the
      // title for an advert. The way back must lead to the command again.
      robot.Press("right");
      robot.Press("return");
      robot.SettleUntil(information);
      robot.Back();
      robot.Tap("実施");
      robot.Leave();
      const int boost = Title().downloadRatio_;
      EXPECT_GT(boost, 100);
      robot.SettleUntil([&] { return robot.Company().releaseEvent_.IsEmpty(); });
      EXPECT_EQ(Title().downloadRatio_, boost);
      EXPECT_EQ(robot.Company().GetReleaseOptionEventNum(command), 1);
      // One is still in stock, but the button is gone: each of the two runs only once in a sale.
      EXPECT_FALSE(robot.Has(GameView::ID_DLGCMD, GameForm::DLGCMD_VALUE_RELEASE_EVENT_REST + command));
    }
  });
}

TEST_F(SpecialCommandsTest, AnImprovementRaisesAllParametersOrTheLeadersStrongOne) {
  Play([](Robot& robot) {
    robot.Start(Companies::Selling);
    robot.Company().GetLeader()->AddItemEffectParam(Staff::PARAM_PROGRAM, 5000);  // which raises the third
    const Array<int> before{0, 5, 200, 1000, 40};
    // By the rise of the downloads
    const std::map<int, Array<Array<int>>> outcomes{
        {3, {before}},
        {5, {{0, 6, 210, 1050, 42}, {0, 5, 210, 1000, 40}, {0, 5, 206, 1000, 40}}},
        {8, {{0, 6, 220, 1100, 44}, {0, 5, 220, 1000, 40}}},
        {15, {{0, 6, 230, 1150, 46}, {0, 5, 230, 1000, 40}}},
    };
    std::set<Array<int>> seen;
    for (int round = 0; round < 20; ++round) {
      // Set back in each round, as the outcomes are worked out from these values and improvements
      // would add up.
      Title().params_ = before;
      const int rise = Watch(robot, SubForm::CreateImprovement(AppData::GetInstance()->proposal_), 187);
      // A rise that isn't in the table makes at() throw, so an unknown boost fails the case as
      // well.
      EXPECT_EQ(std::ranges::count(outcomes.at(rise), Title().params_), 1) << round;
      seen.insert(Title().params_);
      robot.Settle();
    }
    // The table allows eight different results. Four of them within 20 rounds show that chance
    // really chooses.
    EXPECT_GE(seen.size(), 4u);
  });
}

TEST_F(SpecialCommandsTest, AdvertsGrowWithThePresident) {
  Play([](Robot& robot) {
    robot.Start(Companies::Selling);
    // Gives the different rises of six adverts. The set is sorted, so its first element is the
    // smallest rise and its last the largest.
    const auto rises = [&](int param) {
      robot.Company().avatar_->params_ = {param, param, param, param, 5};
      std::set<int> seen;
      for (int round = 0; round < 6; ++round) {
        seen.insert(Watch(robot, SubForm::CreateSubForm(SubForm::TYPE_ADVERT), 20));
        robot.Settle();
      }
      return seen;
    };
    const std::set<int> weak = rises(0), strong = rises(9999);
    EXPECT_EQ(*weak.begin(), 1) << "the web always catches on";
    EXPECT_LE(*weak.rbegin(), 11);
    EXPECT_GE(*strong.begin(), 40);
    EXPECT_EQ(*strong.rbegin(), 155);
  });
}

}  // namespace
