/*
 * Takes finished projects through the completion screens to a release or to another round of
 * debugging. OpenCompletion ends the fight with a given number of bugs, ReachReleaseButton passes
 * the screens in between, and ConfirmEntry picks an entry of the list. The tests then compare the
 * new game record with the project and check that counters rise once per title, however often it
 * was debugged or loaded.
 */
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/Battles.h"
#include "robot/Developing.h"
#include "robot/GameTest.h"
#include "robot/MainRoad.h"

namespace {

class CompletionTest : public GameTest {
 protected:
  // Positions in the list at the end of the completion; DEBUG is offered only while there are
  // bugs.
  static constexpr int RELEASE = 0, DEBUG = 1;

  static Proposal& Project() { return *AppData::GetInstance()->proposal_; }
  static int& Saved(int slot) { return AppData::GetInstance()->save_->ints[slot]; }

  static void PassBanner(Robot& robot) {
    // The banner gets some steps to appear before the tap that sends it away.
    robot.Step(20);
    robot.TapAnywhere();
  }
};

TEST_F(CompletionTest, AFirstTitleIsPlayedFromItsBattleToItsRelease) {
  setup_.language = "en";
  Play([](Robot& robot) {
    robot.Start();
    StartBattle(robot);
    MainRoad::Develop(robot);

    EXPECT_EQ(Saved(AppData::SAVEI_GAMES_NUM), 1);
    const Ref<GameRecord> record = robot.Company().GetLastGameRecord();
    EXPECT_EQ(record->name_, Project().gameName_);
    EXPECT_EQ(record->params_, Project().params_);
    EXPECT_EQ(record->contentId_, Saved(AppData::SAVEI_LAST_CONTENT));
    EXPECT_EQ(record->methodId_, Saved(AppData::SAVEI_LAST_METHOD));
    // The author of the proposal is found through the id kept in the project and is credited with
    // one title.
    EXPECT_EQ(robot.Company().GetStaffByUniqueId(Project().staffUniqueId_)->proposalChoiceCount_, 1);
  });
}

TEST_F(CompletionTest, ATypedNameIsReleasedAndBestValuesOnlyRise) {
  Play([](Robot& robot) {
    robot.Start();
    // Set far above what this title reaches, so the release must leave it alone while the best
    // fits value still rises.
    Saved(AppData::SAVEI_BEST_IMPACT) = 90000;
    StartFight(robot);
    OpenCompletion(robot, 0);
    PassBanner(robot);
    robot.SettleUntil(SubForm::TYPE_GAME_NAME_EDIT);
    // The text is laid ready before the tap, since the input asks for it as soon as it opens.
    robot.WillType("Moon Cats");
    robot.Tap("入力");
    robot.WaitUntil([&] { return robot.Shows("Moon Cats"); });
    ReachReleaseButton(robot);
    // Without bugs there is nothing to debug, so the list has no second entry.
    EXPECT_FALSE(robot.Has(GameView::ID_LIST, GameView::VALUE_SELECT | DEBUG));

    ConfirmEntry(robot, RELEASE);
    EXPECT_TRUE(robot.Company().GetLastGameRecord()->name_.starts_with("Moon Cats"));
    EXPECT_EQ(Saved(AppData::SAVEI_BEST_FITS), Project().params_[DevelopForm::PARAM_FITS]);
    EXPECT_EQ(Saved(AppData::SAVEI_BEST_IMPACT), 90000);
  });
}

TEST_F(CompletionTest, ASequelKeepsItsNameAndContinuesTheSeries) {
  Play([](Robot& robot) {
    robot.Start(Companies::Selling);
    Player& company = robot.Company();
    const Ref<GameRecord> first = company.GetLastGameRecord();
    StartFight(robot, company.AddSeriesProposal(first, company.GetLeader()->uniqueId_, 100));
    OpenCompletion(robot, 3);
    PassBanner(robot);
    // A first title would be asked for its name here; the sequel takes over the name of the series
    // and goes straight on.
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_DEVELOP_COMPLETE);
    ReachReleaseButton(robot);
    ConfirmEntry(robot, RELEASE);

    EXPECT_TRUE(first->isMadeSeries_);
    EXPECT_EQ(company.GetLastGameRecord()->name_, first->name_);
    // The first title counts as number one of the series.
    EXPECT_EQ(company.GetLastGameRecord()->seriesCount_, 2);
    EXPECT_EQ(Project().bugsNum_, 3);
  });
}

TEST_F(CompletionTest, EachDebuggingCostsStaminaButTheAuthorIsCreditedOnce) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    StartFight(robot);
    Project().GetIdea(IdeaData::TYPE_GENRE)->RankUp(1);
    OpenCompletion(robot, 30);
    ReachReleaseButton(robot);
    const std::string name = Project().gameName_;
    const HardwareData& hardware = *Project().hardware_;

    for (int round = 0; round < 2; ++round) {
      // Refilled in each round, so the cost can be read off as exactly 3 below the maximum.
      company.RecoverStaminaFull();
      ConfirmEntry(robot, DEBUG);
      EXPECT_EQ(company.GetStamina(), company.GetStaminaMax() - 3);
      ReachBattleState(robot, DevelopForm::STATE_ENEMY_WAIT);
      // Lets the debugging time run out at once, which brings the completion back without playing
      // the round.
      Battle().remainingTime_ = 0;
      robot.SettleUntil(SubForm::TYPE_TIMEOUT);
      ReachReleaseButton(robot);
    }

    ConfirmEntry(robot, RELEASE);
    EXPECT_EQ(company.GetLastGameRecord()->name_, name);
    // The title was completed three times, once by the fight and twice after debugging, but the
    // author and the hardware count it once.
    EXPECT_EQ(company.GetLeader()->proposalChoiceCount_, 1);
    EXPECT_EQ(hardware.developCount_, 1) << "one title";
  });
}

TEST_F(CompletionTest, ATitleThatWasSavedWhenFinishedCountsOnce) {
  Play([](Robot& robot) {
    robot.Start();
    StartFight(robot);
    OpenCompletion(robot, 0);
    // The save is made when the title is finished but not released, so the second run completes it
    // again from that state.
    World().SaveOrTell();  // as when coins arrive
  });
  Play([](Robot& robot) {
    ContinueBattle(robot);
    ReachReleaseButton(robot);
    const HardwareData& hardware = *Project().hardware_;
    ConfirmEntry(robot, RELEASE);
    EXPECT_EQ(hardware.developCount_, 1);
  });
}

TEST_F(CompletionTest, WithoutStaminaTheDebuggingDoesNotStart) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    StartFight(robot);
    OpenCompletion(robot, 30);
    ReachReleaseButton(robot);
    // Uses up whatever is there, so that debugging, the entry to the right of the release, cannot
    // be paid.
    company.UseStamina(company.GetStamina());
    robot.Press("right");
    robot.Press("return");
    robot.SettleUntil(SubForm::TYPE_STAMINA_DIALOG);
    robot.Back();
    ReachReleaseButton(robot);
    EXPECT_EQ(Battle().debugCount_, 1);
    // The author is credited at the release, which has not happened yet.
    EXPECT_EQ(company.GetLeader()->proposalChoiceCount_, 0);
  });
}

}  // namespace
