/*
 * Takes plans from the office through the platform, the list, the decision, the hardware and the
 * policy up to development, and checks what each step charges, keeps or undoes. The chosen plan is
 * held in World().proposal_, which is set by deciding and has to be empty again when the player
 * leaves without starting. Plans wait in two places, the staff's list and the stock, and the tests
 * move them between the two or start from either. Many of them write money, ranks or flags
 * directly first, so that a single rule decides the outcome.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/RoomData.h"
#include "game/data/tables/games/HardwareData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/model/company/FestivalManager.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/DevelopForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/MenuForm.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"
#include "robot/MainRoad.h"
#include "robot/Plans.h"

namespace {

class PlanningTest : public GameTest {
 protected:
  static PlatformData& Platform(int id) { return *DataManager::GetInstance()->platformData_[id]; }
  // The screen on top must be a SubForm, since the result of the cast is used unchecked.
  static int Selection(Robot& robot) { return RefCast<SubForm>(robot.Top())->select_; }
  static void TapRow(Robot& robot, int row) { robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | row); }

  // Accepts the plan in the given row. On return the decision screen is up and the plan has become
  // World().proposal_.
  static void Decide(Robot& robot, int row) {
    Plans::OpenMenu(robot, row);
    robot.Tap("これにする");
    robot.SettleUntil(SubForm::TYPE_PROPOSAL_DECIDE);
    robot.Settle();
    robot.Step(15);
  }

  static void ExpectMessage(Robot& robot, std::string_view text) {
    robot.WaitUntil([&] { return robot.Shows(text); }, 60);
    robot.Settle();
  }
};

TEST_F(PlanningTest, ANewCompanyGetsFromTheOfficeIntoItsFirstBattle) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const std::int64_t money = company.GetMoney();
    MainRoad::PlanTitle(robot);
    EXPECT_TRUE(Platform(1).IsContracted());
    // Planning the first title pays for the contract with the maker as well as for the planning
    // itself.
    EXPECT_EQ(company.GetMoney(), money - Platform(1).GetCost() - Platform(1).GetPlanningCost());

    const int stamina = company.GetStamina();
    MainRoad::AdoptPlan(robot);
    const Proposal& project = *World().proposal_;
    EXPECT_EQ(project.platformId_, 1);
    EXPECT_EQ(project.developPolicy_, Proposal::DEVELOP_POLICY_FREE);
    // The chosen hardware adds its own stamina to that of the project.
    EXPECT_EQ(company.GetStamina(), stamina - project.GetStaminaCost() - project.hardware_->staminaCost_);
    EXPECT_TRUE(company.proposalList_.IsEmpty());
    EXPECT_TRUE(SubForm::OnStack().empty());
  });
}

TEST_F(PlanningTest, WhoHasSpentEverythingMakesATitleOnCredit) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    company.money_ = 0;
    company.numCoins_ = 0;
    Platform(1).developCosts_[Proposal::DEVELOP_POLICY_FREE] = {50, 50};  // as other platforms take
    robot.Step(30);
    robot.Settle();
    MainRoad::PlanTitle(robot);
    MainRoad::AdoptPlan(robot);
    // Money and coins started at 0, so the debt is the contract, the planning and the 50 set
    // above.
    EXPECT_EQ(company.GetMoney(), -Platform(1).GetCost() - Platform(1).GetPlanningCost() - 50);
    MainRoad::Develop(robot);
    EXPECT_EQ(company.gameRecordList_.Size(), 1);
  });
}

TEST_F(PlanningTest, ASwipeTurnsThePlatformsAndOnlyShownOnesLoseTheirMark) {
  Play([](Robot& robot) {
    robot.Start();
    // Together with platform 1 this makes four to turn through, at indexes 0 to 3.
    for (const int id : {2, 3, 4}) Platform(id).Find();
    robot.Open(SubForm::CreatePlatformSelect(false));
    const auto swipe = [&](int dx, int restFrames = 0) {
      robot.Drag(GameView::ID_CAMERA, 0, dx, 0, 4, restFrames);
      robot.Step(15);
      return Selection(robot);
    };
    // A long swipe turns one platform: from 0 to 1, back to 0, and round the end to 3. The short
    // one rests before the finger lifts and springs back.
    EXPECT_EQ(swipe(-110), 1);
    EXPECT_EQ(swipe(110), 0);
    EXPECT_EQ(swipe(110), 3);
    EXPECT_EQ(swipe(-60, 5), 3) << "only a look at the next one";
    robot.Leave();
    EXPECT_FALSE(Platform(2).new_);
    // The swipes stopped at indexes 0, 1 and 3. Platform 3, at index 2, never came up, so its mark
    // stays.
    EXPECT_TRUE(Platform(3).new_);
    EXPECT_FALSE(Platform(4).new_);
  });
}

TEST_F(PlanningTest, AMakerWhoseTermsAreNotMetTakesNoFee) {
  Play([](Robot& robot) {
    robot.Start();
    // Ample money, so the fee itself can't be what stops the deal.
    robot.Company().money_ = 1000000;
    robot.Open(SubForm::CreatePlatformNegotiation(&Platform(5)));
    robot.Tap("交渉する");
    robot.Leave();
    EXPECT_FALSE(Platform(5).IsContracted());
    EXPECT_EQ(robot.Company().GetMoney(), 1000000);
  });
}

TEST_F(PlanningTest, TheStockRefusesTheLastPlanAndMoreThanItHolds) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    // Two more than the stock holds, so after filling it two plans remain in the list.
    for (const Ref<Proposal>& plan : Plans::Add(robot, company.GetProposalStockMaxNum() + 2)) {
      plan->BitOn(Proposal::FLAG_SPECIAL_DEVELOP);
    }
    Plans::OpenList(robot, false);
    Plans::OpenMenu(robot, 0);
    TapRow(robot, 1);
    ExpectMessage(robot, "ふつうの");
    // "return" takes the answer that declines, so the plan isn't stocked and its menu comes back.
    robot.Press("return");
    robot.WaitFor(SubForm::TYPE_PROPOSAL_SELECT_MENU);
    EXPECT_EQ(company.GetProposalStocksNum(), 0) << "it would lose its bonus";
    robot.Back();
    while (company.GetProposalStocksNum() < company.GetProposalStockMaxNum()) {
      Plans::OpenMenu(robot, 0);
      TapRow(robot, 1);
      robot.Tap("はい");
    }
    // Agreeing has its price: the stocked plan has lost the special flag, though not its platform.
    EXPECT_FALSE(company.proposalStock_.ElementAt(0)->Check(Proposal::FLAG_SPECIAL_DEVELOP));
    EXPECT_EQ(company.proposalStock_.ElementAt(0)->platformId_, 1);

    Plans::OpenMenu(robot, 0);
    EXPECT_EQ(company.proposalList_.Size(), 2);
    TapRow(robot, 1);
    ExpectMessage(robot, "ストックの空きがありません。");
    // Empties the stock and leaves one plan in the list. Space can't be the reason any more, so
    // this refusal is about the last plan.
    company.proposalStock_.RemoveAllElements();
    company.proposalList_.RemoveElementAt(1);
    TapRow(robot, 1);
    ExpectMessage(robot, "ストックできません。");
    EXPECT_EQ(company.GetProposalStocksNum(), 0);
  });
}

TEST_F(PlanningTest, TheBestOfTheSortedPlansAreInSight) {
  Play([](Robot& robot) {
    robot.Start();
    Plans::Add(robot, 8);
    Plans::OpenList(robot, false);
    robot.Drag(GameView::ID_CAMERA, 0, 0, -150);
    const Ref<SubForm> list = RefCast<SubForm>(robot.Top());
    // Makes sure the drag really scrolled the list; otherwise the check for 0 after sorting would
    // prove nothing.
    ASSERT_LT(list->touchScroll_, 0);
    robot.Tap("並び順");
    robot.Tap("仕上り");
    robot.WaitFor(SubForm::TYPE_PROPOSAL_SELECT);
    EXPECT_EQ(list->touchScroll_, 0);
  });
}

TEST_F(PlanningTest, GoingBackNeverLeavesAProjectBehind) {
  Play([](Robot& robot) {
    robot.Start();
    Plans::Stock(robot, 3);
    Plans::OpenList(robot, true);
    Decide(robot, 0);
    const Ref<Proposal> first = World().proposal_;

    // A second decision over the first
    TapRow(robot, 1);
    Decide(robot, 1);
    EXPECT_NE(World().proposal_, first);
    robot.Back();
    // Closing the upper decision must bring back the project of the lower one, not clear it.
    EXPECT_EQ(World().proposal_, first);

    // The first one's plan is deleted from the upper list.
    robot.Back();
    // Deletes the plan that the lower decision still refers to.
    Plans::OpenMenu(robot, 0);
    TapRow(robot, 1);
    robot.Tap("はい");
    robot.SettleUntil(SubForm::TYPE_PROPOSAL_SELECT);
    robot.Back();
    robot.Settle();
    // The screens for the deleted plan must be gone too, which leaves a single one. Its list had
    // three rows and now has no index 2.
    EXPECT_EQ(SubForm::OnStack().Length(), 1);
    EXPECT_FALSE(robot.Has(GameView::ID_LIST, GameView::VALUE_SELECT | 2));

    Decide(robot, 0);
    robot.Leave();
    robot.Step(5);
    EXPECT_EQ(World().proposal_, nullptr);
  });
}

TEST_F(PlanningTest, TheTabIsStillOpenAfterGoingBackToIt) {
  Play([](Robot& robot) {
    robot.Start();
    Plans::Stock(robot, 1);
    // From the development menu, "right" has to reach the staff list, which shows that the keys
    // still work on the open tab.
    const auto expectNextTabByKey = [&] {
      robot.SettleUntil(SubForm::TYPE_DEVELOP_MAIN_MENU);
      robot.Press("right");
      robot.SettleUntil(SubForm::TYPE_STAFF_LIST, 20);
      robot.Leave();
    };
    robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_DEVELOP);
    robot.SettleUntil(SubForm::TYPE_DEVELOP_MAIN_MENU);
    TapRow(robot, 0);
    robot.SettleUntil(SubForm::TYPE_PLATFORM_SELECT);
    robot.Back();
    expectNextTabByKey();

    robot.Tap(GameView::ID_MAINMENU, MenuForm::MENU_DEVELOP);
    robot.SettleUntil(SubForm::TYPE_DEVELOP_MAIN_MENU);
    TapRow(robot, 1);
    Decide(robot, 0);
    TapRow(robot, 0);
    robot.WaitFor(SubForm::TYPE_HARD_SELECT);
    // The screens in the order in which Back uncovers them, from the hardware down to the menu
    // with the tabs.
    for (const int screen : {SubForm::TYPE_PROPOSAL_DECIDE, SubForm::TYPE_PROPOSAL_SELECT_MENU,
                             SubForm::TYPE_PROPOSAL_SELECT, SubForm::TYPE_DEVELOP_MAIN_MENU}) {
      robot.Back();
      robot.WaitFor(screen);
    }
    expectNextTabByKey();
  });
}

TEST_F(PlanningTest, ASaveBeforeTheBattleHoldsNoProjectAndOffersThePlansAgain) {
  Play([](Robot& robot) {
    robot.Start();
    Plans::Add(robot, 2);
    Plans::OpenList(robot, false);
    Decide(robot, 0);
    robot.Tap("採用!!");
    robot.SettleUntil(SubForm::TYPE_DEVELOP_POLICY);
    robot.Settle();
    robot.Company().money_ = 100000;
    robot.Save();  // as a purchase of coins does

    // The talk about the paid policy would carry this save out.
    TapRow(robot, 1 + Proposal::DEVELOP_POLICY_FREE_AND_PUBLISH);
    robot.WaitFor(SubForm::TYPE_TALK);
    // Asks for an automatic save in the middle of the talk. If it were written now, the next
    // session would find something other than the state saved by hand.
    World().ReserveAutoSave();
    robot.SettleUntil([&] { return RefCast<DevelopForm>(robot.Top()) != nullptr; });
    EXPECT_LT(robot.Company().GetMoney(), 100000);
  });
  Play([](Robot& robot) {
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    robot.WaitFor<GameForm>();
    // The save was made with a plan already adopted, but it must load without a project and with
    // the money from before the policy.
    ASSERT_EQ(World().proposal_, nullptr);
    EXPECT_EQ(robot.Company().GetMoney(), 100000);
    robot.SettleUntil(SubForm::TYPE_PROPOSAL_ARRIVAL);
    // Both plans are offered again, including the one that had been adopted.
    EXPECT_EQ(robot.Company().proposalList_.Size(), 2);
  });
}

TEST_F(PlanningTest, ATitleFromTheStockLeavesThePlansOfTheStaffAlone) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    Plans::Stock(robot, 1);
    // Sets up everything the stocked title must not touch: the festival flag, a round of planning
    // and the two plans it brought.
    FestivalManager::GetInstance()->SetFestivalDevelop(true);
    company.StartPlanning();
    Plans::Add(robot, 2);
    // The planning counts as finished, so its plans are due but not yet announced.
    company.planningElapsedTime_ = company.GetPlanningTimeMillis();
    company.planPauseFrame_ = 1000;  // the office would announce the plans at once
    Plans::OpenList(robot, true);
    MainRoad::AdoptPlan(robot);
    const Ref<Proposal> title = World().proposal_;
    EXPECT_EQ(company.GetProposalStocksNum(), 0);
    MainRoad::Develop(robot);
    MainRoad::StartSale(robot);
    // Still the same title after development and the start of sales, with the two plans and the
    // festival flag as they were.
    EXPECT_EQ(World().proposal_, title);
    EXPECT_EQ(company.proposalList_.Size(), 2);
    EXPECT_TRUE(FestivalManager::GetInstance()->IsFestivalDevelop());
  });
}

TEST_F(PlanningTest, ATypedNameAndTheChosenHardwareOutlastGoingBack) {
  Play([](Robot& robot) {
    robot.Start();
    const Ref<Proposal> plan = Plans::Add(robot, 1)[0];
    // Rank 1 opens hardware rows 0 and 1, so the tap on row 2 below leaves the screen open.
    Platform(1).hardwareRank_ = 1;
    Plans::OpenList(robot, false);
    Decide(robot, 0);
    // Prepared before the tap on row 3, which asks for the name.
    robot.WillType("Moon Farm");
    TapRow(robot, 3);
    robot.WaitUntil([&] { return robot.Shows("Moon Farm"); });

    TapRow(robot, 0);
    robot.WaitFor(SubForm::TYPE_HARD_SELECT);
    TapRow(robot, 2);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_HARD_SELECT);
    TapRow(robot, 1);
    robot.WaitFor(SubForm::TYPE_PROPOSAL_DECIDE);

    // Goes back to the plan's menu and decides again. Name and hardware are kept in the plan, so
    // the second decision must not reset them.
    robot.Back();
    robot.Tap("これにする");
    robot.SettleUntil(SubForm::TYPE_PROPOSAL_DECIDE);
    EXPECT_TRUE(plan->gameName_.starts_with("Moon Farm"));
    EXPECT_EQ(plan->hardware_->id_, 1);
  });
}

TEST_F(PlanningTest, TheHardwareOnTheScreenCountsAsTheLastOne) {
  Play([](Robot& robot) {
    robot.Start();
    Plans::Add(robot, 1);
    Platform(1).hardwareRank_ = Platform(1).lastHardwareId_ = 1;  // since the plan was made
    Plans::OpenList(robot, false);
    Decide(robot, 0);
    robot.Tap("採用!!");
    robot.SettleUntil(SubForm::TYPE_DEVELOP_POLICY);
    for (const HardwareData* hardware : DataManager::GetInstance()->hardwareData_) {
      // The mark must be set on hardware 1 and cleared on all the others.
      EXPECT_EQ(hardware->last_, hardware->id_ == 1);
    }
  });
}

TEST_F(PlanningTest, TheKeysReachWhatTheFingerReaches) {
  Play([](Robot& robot) {
    robot.Start();
    Plans::Add(robot, 2);
    Plans::OpenList(robot, false);
    Plans::OpenMenu(robot, 0);
    // One step down is row 1, which puts the plan into the stock.
    robot.Press("down");
    robot.Press("return");
    robot.SettleUntil(SubForm::TYPE_PROPOSAL_SELECT);
    EXPECT_EQ(robot.Company().GetProposalStocksNum(), 1);

    Decide(robot, 0);
    // Two steps up reach row 0, the hardware.
    robot.Press("up");
    robot.Press("up");
    robot.Press("return");
    robot.WaitFor(SubForm::TYPE_HARD_SELECT);
  });
}

TEST_F(PlanningTest, ThePolicyTakesNothingUntilATeamIsFreeAndPaid) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    RoomData* const design = DataManager::GetInstance()->roomData_[0];
    // Adds an empty room and then one with a staff member, so floor 0 is the first team, 1 has
    // nobody and 2 can work.
    company.AddRoom(design);
    company.AddRoom(design)->AddStaff(Staff::CreateStaff(5));
    const Ref<Proposal> plan = Plans::Add(robot, 1)[0];
    plan->BitOn(Proposal::FLAG_SPECIAL_DEVELOP);
    const std::int64_t cost = Platform(1).GetDevelopCost(Proposal::DEVELOP_POLICY_PAY) + plan->GetSpecialDevelopCost();
    World().proposal_ = plan;
    // Exactly the paid policy and the special surcharge together, so a correct charge ends at 0.
    company.money_ = cost;
    // Makes the first team busy, so the first attempt has to be refused without payment.
    company.GetRoom(0)->BitOn(Room::FLAG_REINFORCING);
    robot.Open(SubForm::CreateDevelopPolicy(false));
    robot.Settle();

    robot.Press("return");
    ExpectMessage(robot, "アイデア強化中です。");
    EXPECT_EQ(company.GetMoney(), cost);

    robot.Press("right");  // past the empty floor
    robot.Press("down");
    robot.Press("return");
    robot.SettleUntil([&] { return RefCast<DevelopForm>(robot.Top()) != nullptr; });
    EXPECT_EQ(company.GetMoney(), 0);
    // Room 2 is remembered as the team, which shows that the empty room 1 was passed over.
    EXPECT_EQ(World().save_->ints[AppData::SAVEI_DEVELOP_ROOM], 2);
    EXPECT_GT(World().save_->lngs[AppData::SAVEL_SPECIAL_CHALLENGE_LAST_TIME], 0);
  });
}

TEST_F(PlanningTest, AListWhosePlannersHaveAllLeftPlansAnew) {
  Play([](Robot& robot) {
    robot.Start();
    // Gives the plan a planner who isn't on the staff.
    Plans::Add(robot, 1)[0]->staffUniqueId_ = -5;
    AppData::Push(SubForm::CreateProposalSelect(false));
    // The list has to give way to the office, with the orphaned plan removed and new planning
    // under way.
    robot.SettleUntil([&] { return robot.Company().IsWaitingPlan() && RefCast<GameForm>(robot.Top()); });
    EXPECT_TRUE(robot.Company().proposalList_.IsEmpty());
  });
}

TEST_F(PlanningTest, TheLastGenreThatCantRunOutStaysOn) {
  Play([](Robot& robot) {
    robot.Start();
    const Array<IdeaData*> genres = World().GetIdeaList(IdeaData::TYPE_GENRE, false);
    // All genres become endless before the first is switched off, so each one but the last still
    // has another endless genre beside it.
    for (IdeaData* genre : genres) genre->Infinite();
    for (IdeaData* genre : genres) {
      robot.Open(SubForm::CreateGenreProposalSwitch(genre->id_, 0));
      robot.Tap(GameView::ID_DLGCMD, GameView::VALUE_FOCUS | 1);
      robot.Leave();
      // With three genres the first two would go off, and the third would stay on because nothing
      // endless would be left.
      EXPECT_EQ(genre->active_, genre == genres.back());
    }
  });
}

}  // namespace
