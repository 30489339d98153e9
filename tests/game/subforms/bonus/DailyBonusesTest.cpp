/*
 * Tests the rewards for coming back: the notice and bonus of a new day, the roulette and its reel,
 * the install bonus, the play points with their ranking, and the return from a shared picture. The
 * tests write days, coins and time stamps straight into the company to set the scene, then let the
 * robot play and compare what was gained. Several rewards are checked from three sides: they are
 * paid, not paid twice, and still there when a second Play continues the game.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/company/RouletteData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/data/tables/games/PlatformData.h"
#include "game/data/tables/people/HelperData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/model/people/Company.h"
#include "game/online/pages/RankForm.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/bonus/RouletteReel.h"
#include "robot/Bonuses.h"
#include "robot/GameTest.h"

namespace {

using DailyBonusesTest = GameTest;

// Reduces the roulette to a single row of the lowest rarity, so that chance has no say in what a
// spin wins. It has to run before the roulette is opened, and the table takes over the row.
void LeaveOnePrize(int type, int prize) {
  auto row = std::make_unique<RouletteData>();
  row->rareLevel_ = 1, row->type_ = type, row->prize_ = prize;
  DataManager::GetInstance()->rouletteData_.Clear();
  DataManager::GetInstance()->rouletteData_.Add(std::move(row));
}

void TapTakeButton(Robot& robot) { robot.Tap(GameView::ID_DRUG_CLICK, GameView::VALUE_1 | 1); }

TEST_F(DailyBonusesTest, TheNoticeOfANewDayShowsTheFriendReportOnceAndClosesByKey) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    company.friendReport_ = true;
    company.friendMailNum_ = 2;
    company.loginDays_ = 1;
    robot.Open(SubForm::CreateLoginNotice(true));
    // The day count in the text must follow the company's value and not the one from when the
    // notice was opened.
    company.loginDays_ = 2;  // left open, it sees the next day begin
    // Comes while the boxes are still sliding in and must be ignored. The later presses each go
    // one page on: from the day to the friend report, and from there to the office.
    robot.Press("return");
    robot.Step(55);
    EXPECT_TRUE(robot.Shows("2日目!"));
    EXPECT_TRUE(robot.Shows("連続ﾛｸﾞｲﾝﾙｰﾚｯﾄ")) << "a press while the boxes slide in counted";
    robot.Press("return");
    robot.Step(35);
    EXPECT_TRUE(robot.Shows("メールが2通"));
    robot.Press("return");
    robot.Step(10);
    EXPECT_TRUE(RefCast<GameForm>(robot.Top()));
  });
}

TEST_F(DailyBonusesTest, TheFirstVisitOnABirthdayBringsCongratulations) {
  Play([](Robot& robot) {
    robot.Start();
    // Takes today's month and day from the game's own clock, so the test works on whatever day it
    // runs.
    robot.Company().avatar_->SetBirthday(1990, AppData::GetMonth(), AppData::GetDay());
    robot.Company().BitOn(Player::FLAG_TODAYS_FIRST_LOGIN);
    robot.SettleUntil(SubForm::TYPE_TODAY_EVENT);
  });
}

TEST_F(DailyBonusesTest, TheLoginBonusGrowsWithTheDaysInARow) {
  Play([](Robot& robot) {
    robot.Start();
    // Days in a row, coins before and coins after. Nine days pay 90, twenty-five pay 100, none pay
    // nothing. With 9950 coins the 90 no longer fit below 9999, so the purse stays as it is and a
    // dialog says so.
    for (const auto [days, before, after] : {std::array{0, 5, 5}, {9, 5, 95}, {25, 5, 105}, {9, 9950, 9950}}) {
      SCOPED_TRACE(days);
      robot.Company().loginDays_ = days;
      robot.Company().numCoins_ = before;
      robot.Open(SubForm::CreateLoginBonus(0));
      robot.TapAnywhere(), robot.TapAnywhere();
      robot.Tap("ﾎﾞｰﾅｽをうけとる");
      EXPECT_EQ(robot.Company().GetNumCoins(), after);
      EXPECT_EQ(robot.TopType() == SubForm::TYPE_DIALOG, before == 9950);
      robot.Leave();
    }
  });
}

TEST_F(DailyBonusesTest, TheReelStopsWithTheWonPrizeInTheCursorsSlot) {
  Play([](Robot& robot) {
    robot.Start();
    RouletteReel reel;
    for (int turns = 0; turns < 70; ++turns) {
      // Goes through the levels 1 to 7 ten times. The extra moves before braking grow with the
      // turn, so the brakes are applied at many different positions of the reel.
      const int level = 1 + turns % 7;
      reel.Fill(level);
      for (const RouletteData* row : reel.GetPrizes()) ASSERT_LE(row->rareLevel_, level);
      reel.BeginSpin();
      while (!reel.Accelerate()) reel.Move();
      for (int i = 0; i < turns; ++i) reel.Move();
      reel.BeginBraking();
      // The comma makes each round move the reel before it brakes. A reel that doesn't stop within
      // 100 frames fails instead of looping on.
      for (int frames = 0; reel.Move(), !reel.Brake(); ++frames) ASSERT_LT(frames, 100);
      reel.Move();
      // The won box has to stand exactly in the cursor's slot; being a pixel off would already
      // fail.
      EXPECT_EQ(reel.GetBoxY(reel.GetIndexAtCursor()), RouletteReel::CURSOR_SLOT * RouletteReel::ROULETTE_BOX_H);
    }
  });
}

TEST_F(DailyBonusesTest, ASpinCostsOneTurnAndPaysItsPrizeOnce) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const DataManager& tables = *DataManager::GetInstance();
    // What prize means depends on the type: an amount for money and coins, but the number of a
    // command or an item for the others. That is why item 6 gains 1, and commands 2 and 3 gain 3
    // each.
    const struct {
      int type, prize, gain;
      std::function<std::int64_t()> stock;
    } cases[] = {
        {RouletteData::TYPE_MONEY, 300, 300, [&] { return company.GetMoney(); }},
        {RouletteData::TYPE_COIN, 2, 2, [&] { return company.GetNumCoins(); }},
        {RouletteData::TYPE_SPECIAL_COMMAND, 2, 3, [&] { return company.GetReleaseOptionEventNum(2); }},
        {RouletteData::TYPE_SPECIAL_COMMAND, 3, 3, [&] { return company.GetSpeedDevelopNum(); }},
        {RouletteData::TYPE_ITEM, 6, 1, [&] { return static_cast<int>(tables.itemData_[6]->num_); }},
    };
    for (const auto& [type, prize, gain, stock] : cases) {
      SCOPED_TRACE(type);
      LeaveOnePrize(type, prize);
      // Two turns are given so that the screen can offer another go; the count then has to read
      // one left.
      company.loginRouletteCount_ = 2;
      robot.Open(SubForm::CreateRoulette(0));
      const std::int64_t before = stock();
      robot.Tap("あと2回");
      robot.Tap("ｽﾄｯﾌﾟ!!");
      robot.Skip(160);
      robot.Tap("もう１回");
      robot.SettleUntil([&] { return robot.Shows("あと1回"); });
      // Checked after the screen is ready for the next spin, so a prize paid a second time on the
      // way back would be noticed.
      EXPECT_EQ(stock(), before + gain);
      EXPECT_GT(company.lastLoginRouletteTime_, 0);
      robot.Leave();
    }
  });
}

TEST_F(DailyBonusesTest, APrizeIsSavedOnceItIsInSight) {
  constexpr int HELPER = 1;
  const auto calls = [] { return DataManager::GetInstance()->helperData_[HELPER]->GetNum(); };
  Play([&](Robot& robot) {
    robot.Start();
    LeaveOnePrize(RouletteData::TYPE_HELPER, HELPER);
    robot.Company().loginRouletteCount_ = 1;
    robot.Open(SubForm::CreateRoulette(0));
    robot.Tap("あと1回");
    robot.Tap("ｽﾄｯﾌﾟ!!");
    // Stops as soon as the banner shows, and the game ends without another tap. The prize and the
    // used turn must have been saved by then.
    robot.WaitUntil([&] { return robot.Shows("景品を手に入れた!"); });
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_ROULETTE) << "a talk covers the banner";
  });
  Play([&](Robot& robot) {
    robot.Continue();
    EXPECT_GT(calls(), 0);
    EXPECT_EQ(robot.Company().loginRouletteCount_, 0);
    EXPECT_TRUE(robot.Company().CheckMenu(Player::MENU_HELPER)) << "nobody has told of helpers";
  });
}

TEST_F(DailyBonusesTest, ARouletteWithoutPrizesTakesNoSpin) {
  Play([](Robot& robot) {
    robot.Start();
    LeaveOnePrize(RouletteData::TYPE_GENRE_IDEA, 4);
    // An idea that is refined without limit can't be won any more, and as it is the only row left,
    // the reel has nothing to show. The turn must not be used up for that.
    DataManager::GetInstance()->ideaData_[4]->refinedInfinity_ = true;
    robot.Company().loginRouletteCount_ = 1;
    robot.Open(SubForm::CreateRoulette(0));
    robot.Press("return");
    EXPECT_NE(robot.TopType(), SubForm::TYPE_ROULETTE);
    EXPECT_EQ(robot.Company().GetLoginRouletteCount(), 1);
  });
}

TEST_F(DailyBonusesTest, TheInstallBonusIsPaidOnceADayAndWaitsForRoomInThePurse) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    ListApps(robot, 7, 4);
    // The bonus is 9 coins in total, and 9995 + 9 is beyond 9999. It must be refused without a
    // time stamp, or the player would lose the day's bonus.
    company.numCoins_ = 9995;
    OpenInstallBonus(robot);
    TapTakeButton(robot);
    robot.Tap("今日の分をうけとる");
    robot.WaitFor(SubForm::TYPE_DIALOG);
    robot.SettleUntil(SubForm::TYPE_INSTALL_BONUS_ACCEPT);
    EXPECT_EQ(company.lastInstallBonusGetTime_, 0);

    company.numCoins_ = 100;
    robot.Tap("今日の分をうけとる");
    robot.SettleUntil(SubForm::TYPE_INSTALL_BONUS);
    EXPECT_EQ(company.GetNumCoins(), 100 + 3 + 2 + 1 + 3);
    robot.Press("return");
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_INSTALL_BONUS) << "it can be taken again";

    // Moves the last payment back by a day, 86,400,000 milliseconds, after which the button works
    // again.
    company.lastInstallBonusGetTime_ -= 24 * 3'600'000;
    TapTakeButton(robot);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_INSTALL_BONUS_ACCEPT);
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().GetNumCoins(), 109);
  });
}

TEST_F(DailyBonusesTest, TheInstallBonusCopesWithoutAppsAndWithoutAClock) {
  Play([](Robot& robot) {
    robot.Start();
    OpenInstallBonus(robot);
    // With no app in the list, moving and choosing must do no harm.
    robot.Press("right"), robot.Press("return");
    TapTakeButton(robot);
    robot.Tap("ｵｽｽﾒｹﾞｰﾑを見る");
    robot.Back();
    robot.WaitFor(SubForm::TYPE_INSTALL_BONUS);

    robot.Company().suspend_ = true;
    // Without a valid time the screen can't tell the days apart, so it has to close itself and
    // leave a dialog.
    robot.Company().currentTime_ = 0;
    robot.WaitFor(SubForm::TYPE_DIALOG);
    EXPECT_EQ(FormManager::GetInstance()->CountSubFormTypeOf(SubForm::TYPE_INSTALL_BONUS), 0);
  });
}

TEST_F(DailyBonusesTest, PlayPointsRaiseTheRecordButNotBeyondAnInt) {
  Play([](Robot& robot) {
    robot.Start();
    AppData& world = *AppData::GetInstance();
    // Opens the play points with this number of downloads and returns the record afterwards. Just
    // showing the screen is enough to raise it.
    const auto recordAfter = [&](std::int64_t downloads) {
      world.save_->lngs[AppData::SAVEL_DOWNLOADS_MAX] = downloads;
      const Ref<SubForm> screen = SubForm::CreateSubForm(SubForm::TYPE_PLAY_POINT);
      robot.Open(screen);
      screen->Pop();
      return world.GetHighScore();
    };
    const Ref<Company> partner = New<Company>(Company::TYPE_GAME_DATA, 0);
    partner->platformId_ = robot.Company().GetMyPlatformData()->id_;
    partner->friendly_ = Company::FRIENDLY_MAX;
    world.companyList_.push_back(partner);
    // Makes sure the partner really adds users; otherwise the sums below wouldn't show that they
    // are left out.
    ASSERT_GT(robot.Company().GetMyPlatformUsersNum(), 10'000) << "of a platform that isn't there yet";
    // Money and downloads are both one short of a round number, so rounding up either of them
    // would give 8 instead of 2 + 5.
    robot.Company().money_ = 299'999;
    EXPECT_EQ(recordAfter(59'999), 2 + 5);
    // A worse result leaves the record at 7, and one beyond 2,147,483,647 is held at that value
    // instead of wrapping round.
    EXPECT_EQ(recordAfter(0), 7);
    EXPECT_EQ(recordAfter(30'000'000'000'000), std::numeric_limits<int>::max());
  });
}

TEST_F(DailyBonusesTest, EnteringTheRankingIsRewardedOnceAVisitAndSaved) {
  // Counts a used-up gauge back in. With a maximum of 100, going from 80 to one meeting and 40 is
  // 140 - 80 = 60, not a loss of 40.
  const auto pointsOf = [](const Player& company) {  // a full gauge turns into a meeting
    return company.GetInspirationPoint() + company.meetingPoint_ * company.GetInspirationPointMax();
  };
  Play([&](Robot& robot) {
    robot.Start();
    robot.Company().meetingPoint_ = 0;
    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_PLAY_POINT));
    robot.Skip(260);
    robot.Tap(GameView::ID_DLGCMD, 0);
    const auto gainAfterRanking = [&](bool registers) {
      const int before = pointsOf(robot.Company());
      robot.Tap("ランキングに登録");
      const Ref<RankForm> ranking = robot.WaitFor<RankForm>();
      // Sets the outcome on the form by hand, in place of an entry made by the player.
      ranking->registered_ = ranking->rankUp_ = registers;
      ranking->Pop();
      robot.Step(3);
      robot.SettleUntil(SubForm::TYPE_PLAY_POINT);
      return pointsOf(robot.Company()) - before;
    };
    EXPECT_EQ(gainAfterRanking(false), 0);
    // A visit without an entry pays nothing and doesn't use up the reward. The first entry pays 10
    // + 50, a second one on the same screen nothing.
    EXPECT_EQ(gainAfterRanking(true), 10 + 50);
    EXPECT_EQ(gainAfterRanking(true), 0);
  });
  Play([&](Robot& robot) {
    robot.Continue();
    // At least, because the company may have had points before the reward.
    EXPECT_GE(pointsOf(robot.Company()), 10 + 50);
  });
}

TEST_F(DailyBonusesTest, TheOfficeComesBackAfterItsPictureWasShared) {
  Play([](Robot& robot) {
    robot.Start();
    GameForm& office = *AppData::GetInstance()->frmGame_;
    // Puts the office into the state it has while its picture is being shared. The bonus screen
    // pushed next has to clear captured_ and bring back the normal state by itself.
    office.ChangeState(GameForm::STATE_SCREEN_SHOT);
    office.captured_ = true;
    FormManager::GetInstance()->Push(SubForm::CreateSubForm(SubForm::TYPE_SCREEN_SHOT_BONUS_GET));
    robot.WaitUntil([&] { return !office.captured_; });
    EXPECT_EQ(office.GetState(), GameForm::STATE_NORMAL);
  });
}

}  // namespace
