/*
 * Follows outsourced jobs from the choice of a contractor and an idea piece to the reward, and
 * checks the formulas behind them. Tests shape the reward by rewriting the script of the first
 * idea piece, and the choice by editing the live list of contractors. Several sessions in a row
 * show that a job cut off halfway resumes and pays once. Other tests break one script of the
 * online service, and the costs in stamina, pieces and money must come out right all the same.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/games/PlatformContentData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/Company.h"
#include "game/model/people/FriendCompany.h"
#include "game/model/people/FriendGameData.h"
#include "game/online/TamperedService.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/outsourcing/OutsourcingRewards.h"
#include "robot/GameTest.h"
#include "robot/Outsourcings.h"

namespace {

using OutsourcingTest = GameTest;

// A reference to the live list, so tests can clear it or erase from it directly.
Array<Ref<FriendCompany>>& Contractors() { return AppData::GetInstance()->friendCompanyList_; }

int ContractorIndex(bool isFriend) {
  const auto found = std::ranges::find(Contractors(), isFriend, &FriendCompany::isRegisteredFriend_);
  // Without a match this is the length of the list and no valid index, so callers need a
  // contractor of that kind.
  return static_cast<int>(found - Contractors().begin());
}

// Finds the first idea piece and replaces its rewards, by default with money alone. The script
// sits in the table, so a later session that depends on it has to set it again.
ItemData& FirstPiece(Array<Array<int>> script = {{ItemData::REWARD_MONEY}}) {
  for (ItemData* item : DataManager::GetInstance()->itemData_) {
    if (item->type_ != ItemData::TYPE_IDEA_PIECE) continue;
    // Moving is fine inside the loop, because the function returns with this first match.
    item->rewardScript_ = std::move(script);
    return *item;
  }
  throw RobotFailure("no idea piece in the table");
}

TEST(OutsourcingRewardTest, ValuesFollowTheDownloadsAndStayAtTheirTop) {
  // The values rise in two straight lines. Halfway from 100 to 1,000,000 downloads is 500,050, and
  // halfway from 200 to 10,000 is 5100; likewise 50,500,000 gives 55,000. Below 100 and above
  // 100,000,000 the ends hold.
  const std::pair<std::int64_t, std::int64_t> cases[] = {{0, 200},
                                                         {100, 200},
                                                         {500'050, 5100},
                                                         {1'000'000, 10'000},
                                                         {50'500'000, 55'000},
                                                         {100'000'000, 100'000},
                                                         {100'000'001, 100'000}};
  for (const auto& [downloads, money] : cases) EXPECT_EQ(GetRewardValue(ItemData::REWARD_MONEY, downloads), money);
}

TEST_F(OutsourcingTest, FriendsSellAndFindMoreThanStrangers) {
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    FriendCompany& company = *Contractors()[0];
    company.leader_ = nullptr;
    AppData::GetInstance()->save_->lngs[AppData::SAVEL_DOWNLOADS_MAX] = 8 * 2100;
    const auto choose = [&](Array<Array<int>> script) {
      return ChooseOutsourcingRewards(FirstPiece(script), company, 100);
    };

    const struct {
      bool isFriend;
      int knowledge, downloads, contents, points;
    } cases[] = {{false, 99, 147, 1, 10}, {true, 7, 200, 1, 20},  {true, 8, 200, 2, 20},
                 {true, 15, 200, 2, 20},  {true, 16, 200, 3, 20}, {true, 99, 200, 3, 20}};
    for (const auto& c : cases) {
      // The row's number, taken from its address. That needs `c` to be a reference into the array
      // and not a copy.
      SCOPED_TRACE(&c - cases);
      company.isRegisteredFriend_ = c.isFriend;
      company.avatar_->platformKnowledge_ = c.knowledge;
      EXPECT_EQ(GetOutsourcingDownloads(company), c.downloads);
      EXPECT_EQ(choose({{ItemData::REWARD_PLATFORM_KNOWLEDGE}}).Length(), c.contents);
      EXPECT_EQ(choose({{ItemData::REWARD_INSPIRATION_POINT}})[0].value, c.points);
    }

    // With the gauges raised, no content is left to give, so the reward turns into points. The
    // company is still a friend from the last row, hence 20.
    for (PlatformContentData* content : DataManager::GetInstance()->platformContentData_) content->AddDevelopGauge(3);
    const Array<OutsourcingReward> fallback = choose({{ItemData::REWARD_PLATFORM_KNOWLEDGE}});
    ASSERT_EQ(fallback.Length(), 1);
    EXPECT_EQ(fallback[0].type, ItemData::REWARD_INSPIRATION_POINT);
    EXPECT_EQ(fallback[0].value, 20);

    robot.Company().AddMeetingPoint(Balance::MEETING_POINT_MAX, true);
    // A full measure of inspiration points is worth one meeting point, and it is added even on top
    // of the maximum.
    GrantOutsourcingReward({ItemData::REWARD_INSPIRATION_POINT, robot.Company().GetInspirationPointMax()});
    EXPECT_EQ(robot.Company().GetMeetingPoint(), Balance::MEETING_POINT_MAX + 1);
  });
}

TEST_F(OutsourcingTest, AJobSurvivesBeingKilledAndIsPaidOnce) {
  static constexpr int MONEY = 5000, LEAST_REWARD = 200;
  Play([](Robot& robot) {
    robot.Start();
    Player& player = robot.Company();
    // Adds the difference, which may be negative, so the player holds exactly MONEY.
    player.AddMoney(MONEY - player.GetMoney());
    // Two pieces, of which the job uses one; the last session expects one left.
    FirstPiece().Add(2, true);
    const int stamina = player.GetStamina();
    OpenOutsourcing(robot);
    PlaceOutsourcing(robot);
    EXPECT_EQ(player.GetStamina(), stamina - 2);
    WatchOutsourcing(robot);
    robot.Step(30);
    robot.TapAnywhere();
    robot.WaitUntil([&] { return robot.TopType() == SubForm::TYPE_FRIEND_DATA; });
    robot.WaitFor(SubForm::TYPE_OUTSOURCING_RESULT);
    robot.Step(5);  // reported, and fading out
    // The result is on the screen but not yet paid when this session ends.
    EXPECT_EQ(player.GetMoney(), MONEY);
  });
  Play([](Robot& robot) {
    // Goes by way of the title, because starting the game has to lead straight back into the
    // unfinished job.
    robot.GoToTitle();
    robot.Tap("ゲームスタート");
    robot.SettleUntil(SubForm::TYPE_OUTSOURCING);
    // The contractor now lives on only through the job itself, and the save below keeps it that
    // way.
    std::erase(Contractors(), AppData::GetInstance()->friendCompany_);  // the next day brings other strangers
    robot.Save();
  });
  Play([](Robot& robot) {
    robot.GoToTitle();
    FirstPiece();
    robot.Tap("ゲームスタート");
    robot.SettleUntil(SubForm::TYPE_OUTSOURCING);
    const Ref<FriendCompany> stranger = AppData::GetInstance()->friendCompany_;
    FinishOutsourcing(robot);
    // The least money reward, 200, paid on top of the unchanged balance.
    EXPECT_EQ(robot.Company().GetMoney(), MONEY + LEAST_REWARD);
    // Finishing the job must not put the stranger back into either list.
    EXPECT_EQ(std::ranges::count(Contractors(), stranger), 0);
    EXPECT_EQ(std::ranges::count(AppData::GetInstance()->friendGameDataList_, stranger->friend_), 0);
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_FALSE(robot.Company().outsourcing_);
    // Loading once more finds no job and the same money, so nothing is paid again.
    EXPECT_EQ(robot.Company().GetMoney(), MONEY + LEAST_REWARD);
    EXPECT_EQ(FirstPiece().GetNum(), 1);
  });
}

TEST_F(OutsourcingTest, TheTenthJobForAFriendMakesAPartnerEvenWhenTheReportFails) {
  Play([](Robot& robot) {
    robot.Start(Companies::WithFriends);
    FirstPiece().Add(2, true);
    const int index = ContractorIndex(true);
    const Ref<FriendGameData> other = Contractors()[index]->friend_;
    const Ref<Company> partner = AppData::GetInstance()->SearchCompany(other->friendId_);
    // Two jobs short of ten: the first makes it 9 and changes nothing, the second reaches 10 and
    // raises the friendship from 0 to 1.
    other->outsourcingRequestCount_ = 8;
    ASSERT_TRUE(Outsource(robot, index));
    EXPECT_EQ(partner->GetFriendly(), 0);

    // Broken from the second job on, the one that has to count even though its report doesn't get
    // through.
    TamperedService::Install()->breaks = [](const std::string& script) { return script == "gamedata.php"; };
    robot.ExpectFailure("");
    ASSERT_TRUE(Outsource(robot, index));
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_GET_COMPANY);
    EXPECT_EQ(partner->GetFriendly(), 1);
    EXPECT_EQ(other->outsourcingRequestCount_, 10);
  });
}

TEST_F(OutsourcingTest, AFirstHelperIsExplainedAndAFullBoxIsShown) {
  Play([](Robot& robot) {
    robot.Start();
    Player& player = robot.Company();
    for (HelperData* helper : DataManager::GetInstance()->helperData_) helper->rate_ = 100;
    FirstPiece({{ItemData::REWARD_HELPER}, {ItemData::REWARD_RARE_ITEM}, {ItemData::REWARD_SKILL_ITEM}})
        .Add(player.GetItemCapacity() - player.GetItemStock(), true);
    robot.Open(SubForm::CreateOutsourcingFriendSelect(0));
    PlaceOutsourcing(robot);
    WatchOutsourcing(robot);
    robot.WaitUntil([&] { return robot.TapAnywhere(), !player.outsourcing_; });
    EXPECT_EQ(player.GetHelpersNum(), 1);
    EXPECT_EQ(player.GetItemStock(), player.GetItemCapacity() + 1);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_ITEM_BOX_FULL);
    // The talk about the helper lies at the bottom of the stack, beneath the notice about the full
    // box.
    EXPECT_EQ(SubForm::OnStack()[0]->type_, SubForm::TYPE_TALK);
  });
}

TEST_F(OutsourcingTest, RefusalsCostNothingAndASearchIsPaidOnce) {
  Play([](Robot& robot) {
    robot.Start();
    Player& player = robot.Company();
    const auto expectRefusal = [&](std::string_view refusal) {
      robot.WaitUntil([&] { return robot.Shows(refusal) && robot.TopType() == SubForm::TYPE_DIALOG; });
      robot.SettleUntil(SubForm::TYPE_OUTSOURCING_FRIEND_SELECT);
    };
    Contractors().clear();
    AppData::GetInstance()->friendGameDataList_.clear();
    // With both lists empty there is nobody to select, and asking for a job is refused.
    robot.Open(SubForm::CreateOutsourcingFriendSelect(-1));
    robot.Tap("依頼する");
    expectRefusal("候補がいません。");

    const int stamina = player.GetStamina();
    // Uses up all the stamina, so the search in row 1 stops at the stamina dialog.
    player.UseStamina(stamina);
    robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 1);
    robot.WaitFor(SubForm::TYPE_STAMINA_DIALOG);
    robot.Back();
    robot.WaitFor(SubForm::TYPE_OUTSOURCING_FRIEND_SELECT);
    player.RecoverStaminaFull();
    robot.Press("down");
    robot.Press("return");
    expectRefusal("候補がいません。");
    const Ref<TamperedService> service = TamperedService::Install();
    service->breaks = [](const std::string& script) { return script == "gamedata.php"; };
    robot.ExpectFailure("");
    robot.Press("up");
    robot.Press("return");
    robot.WaitFor(SubForm::TYPE_DIALOG);
    robot.SettleUntil(SubForm::TYPE_OUTSOURCING_FRIEND_SELECT);
    // A search that fails on the network gives back or never takes its stamina; the one that
    // succeeds below costs 5.
    EXPECT_EQ(player.GetStamina(), stamina);

    service->breaks = nullptr;
    robot.Press("up");
    robot.Press("return");
    robot.SettleUntil([&] { return robot.Shows("会社のリーダー"); });
    // There is a candidate now, so the request gets further and fails for want of an idea piece.
    robot.Press("return");
    expectRefusal("アイデアのカケラがありません。");
    EXPECT_EQ(player.GetStamina(), stamina - 5);
    robot.Leave();

    FirstPiece().Add(1, true);
    // Leaves 1 point, while a job takes 2.
    player.UseStamina(player.GetStamina() - 1);
    robot.Open(SubForm::CreateOutsourcingFriendSelect(0));
    // One step left from the first contractor wraps round to the last, which the check on
    // `friendCompany_` confirms.
    robot.Tap(GameView::ID_ARROWPRESS, GameView::KEYID_LEFT);
    for (const int next :
         {SubForm::TYPE_IDEA_PIECE_SELECT, SubForm::TYPE_OUTSOURCING_REQUEST, SubForm::TYPE_STAMINA_DIALOG}) {
      robot.Press("return");
      robot.WaitFor(next);
    }
    EXPECT_EQ(AppData::GetInstance()->friendCompany_, Contractors().back());
    // Giving up at the stamina dialog has to clear the chosen contractor and leave no job behind.
    robot.Leave();
    EXPECT_FALSE(player.outsourcing_);
    EXPECT_FALSE(AppData::GetInstance()->friendCompany_);
    EXPECT_EQ(player.GetStamina(), 1);
  });
}

}  // namespace
