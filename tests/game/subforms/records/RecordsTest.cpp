/*
 * Plays the records screens through the robot: prizes that wait to be taken, trophies with their
 * marks for new ones, talks that an opening screen starts, and the history of coins. Each case
 * runs inside Play and starts a company. It then sets tables or company fields directly, so that a
 * rare state is there at once. The checks read both the screen and the model behind it, as a
 * screen can look right and still leave a wrong mark or queue.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/data/tables/events/EventData.h"
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/screens/FormManager.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/records/PrizeRecords.h"
#include "robot/Bonuses.h"
#include "robot/GameTest.h"

namespace {

using RecordsTest = GameTest;

TEST_F(RecordsTest, LostFurnitureIsAlwaysReplacedAndALostMemberOnce) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    PrizeData* member = EarnPrize(robot, PrizeData::PRIZE_CHARA);
    PrizeData* furniture = EarnPrize(robot, PrizeData::PRIZE_FURNITURE);
    ReplaceLostPrizes();
    EXPECT_EQ(company.prizeEvent_.Size(), 2) << "prizes that are due for the first time count as lost";
    // Emptying the queue by hand leaves both prizes earned but not taken, and the next call must
    // not queue them again.
    company.prizeEvent_.RemoveAllElements();  // the player takes them later
    ReplaceLostPrizes();
    EXPECT_TRUE(company.prizeEvent_.IsEmpty()) << "what was put off counts as lost";

    // The order matters: the first pass uses up the one replacement that a member gets, so in the
    // second only the furniture comes back and the queue holds one prize in place of two.
    for (const bool replacesMember : {true, false}) {
      company.prizeEvent_.RemoveAllElements();
      // Complete, not taken and no longer queued is what makes a prize lost. Replacing it clears
      // the complete mark, which is how the checks below tell the two prizes apart.
      for (PrizeData* prize : {member, furniture}) prize->SetComplete(true), prize->get_ = false;
      ReplaceLostPrizes();
      company.ExeEvent();
      EXPECT_FALSE(furniture->IsComplete());
      EXPECT_EQ(member->IsComplete(), !replacesMember);
      EXPECT_EQ(company.prizeEvent_.Size(), replacesMember ? 2 : 1);
    }
  });
}

TEST_F(RecordsTest, AMemberWhoWasPutOffAsksAgainAtTheNextVisit) {
  Play([](Robot& robot) {
    robot.Start();
    EarnPrize(robot, PrizeData::PRIZE_CHARA);
    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_SYSTEM_MENU));  // which keeps the office from queueing prizes
    for (int visit = 0; visit < 2; ++visit) {
      FormManager::GetInstance()->Push(SubForm::CreateSubForm(SubForm::TYPE_HISTORY));
      robot.SettleUntil(SubForm::TYPE_GET_PRIZE);
      robot.Tap("あとで");
      robot.WaitFor(SubForm::TYPE_HISTORY);
      // The queue is empty after each refusal, so the question on the second visit can't come from
      // an entry left over from the first.
      EXPECT_TRUE(robot.Company().prizeEvent_.IsEmpty());
      robot.Back();
      robot.WaitFor(SubForm::TYPE_SYSTEM_MENU);
    }
  });
}

TEST_F(RecordsTest, OnlyTrophiesOnVisitedPagesCountAsSeen) {
  Play([](Robot& robot) {
    robot.Start();
    const DataManager& tables = *DataManager::GetInstance();
    // The indices are places in the prize table. The trophy is found through the first term of its
    // prize, so 0, 1 and 5 follow the order of prizes, not of trophies.
    const auto trophyOf = [&](int prize) { return tables.trophyData_[tables.prizeData_[prize]->terms_[0]]; };
    constexpr int LAST = 5;
    for (const int prize : {0, 1, LAST}) trophyOf(prize)->SetComplete(true);
    OpenHistory(robot);
    // One press to the left of the opening page turns straight to the last trophy. The page of
    // trophy 1 is never shown, so its mark must survive.
    robot.Tap(GameView::ID_ARROWPRESS, GameView::KEYID_LEFT);
    robot.Step(5);
    EXPECT_TRUE(robot.Shows(trophyOf(LAST)->explain_));
    EXPECT_TRUE(trophyOf(LAST)->new_) << "the mark stays while the screen is open";
    robot.Leave();
    EXPECT_FALSE(trophyOf(0)->new_);
    EXPECT_TRUE(trophyOf(1)->new_);
    EXPECT_FALSE(trophyOf(LAST)->new_);
  });
}

TEST_F(RecordsTest, TalksThatAnOpeningScreenStartsKeepTheirOrder) {
  Play([](Robot& robot) {
    robot.Start();
    const DataManager& tables = *DataManager::GetInstance();
    constexpr int FIRST = 128, SECOND = 130;
    tables.talkData_[FIRST]->strDat_ = {"Welcome"};
    tables.talkData_[SECOND]->strDat_ = {"Goodbye"};
    // Puts two talks into the event of the first visit. If the second were stacked over the first,
    // "Goodbye" would show first and the wait for "Welcome" would run out.
    tables.eventData_[EventData::EV_FIRST_HISTORY_SELECT]->execScript_ = {{EventData::SCR_TALK, FIRST},
                                                                          {EventData::SCR_TALK, SECOND}};
    FormManager::GetInstance()->Push(SubForm::CreateSubForm(SubForm::TYPE_HISTORY));
    for (const char* line : {"Welcome", "Goodbye"}) {
      // Both halves are needed: a line can be on the screen before its talk takes a press, and a
      // tap at that moment wouldn't turn to the next talk.
      robot.WaitUntil([&] { return robot.Shows(line) && RefCast<MyFormBase>(robot.Top())->WaitsForPress(); }, 60);
      robot.Tap(GameView::ID_DLGCMD, 0);
    }
    robot.WaitFor(SubForm::TYPE_HISTORY);
  });
}

TEST_F(RecordsTest, EveryTrophyTellsItsProgress) {
  Play([](Robot& robot) {
    robot.Start();
    for (const TrophyData* trophy : DataManager::GetInstance()->trophyData_) {
      // A '<' that is left in the text counts as a placeholder that no value has filled. The id in
      // the message names the trophy.
      EXPECT_EQ(GetTrophyProgressText(*trophy).find('<'), std::string::npos) << trophy->id_;
    }
  });
}

TEST_F(RecordsTest, TheCoinHistoryDatesOlderChangesAndTurnsToItsEmptyPage) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    company.coinHistory_.clear();
    const std::int64_t now = company.GetCurrentTime(), yesterday = now - 24 * 3'600'000;
    // Entry 0 is from now and the other 29 are from exactly 24 hours earlier, so the list must
    // show a time of day for the one and a date for the rest. The loop number serves as both
    // amounts, which makes each entry recognizable.
    for (int i = 0; i < 30; ++i) company.AddCoinHistory(i == 0 ? now : yesterday, CoinHistoryType::NET, i, i, false);
    robot.Open(SubForm::CreateCoinHistory(0));
    EXPECT_TRUE(robot.Shows(AppData::GetCalendar(now).GetString("[H]:[mm]")));
    EXPECT_TRUE(robot.Shows(AppData::GetCalendar(yesterday).GetString("[M]/[DD]")));
    // Up from the start goes round to the far end, where entry 29 is. Its two amounts are equal,
    // so its change reads +0.
    robot.Press("up");
    EXPECT_TRUE(robot.Shows("29⇒29"));
    robot.WaitUntil([&] { return robot.Shows("+0"); }, 45);

    robot.Tap(GameView::ID_ARROWPRESS, GameView::KEYID_RIGHT);
    // A move on a page without entries must do no harm, and the way back must still lead to the
    // filled page.
    robot.Press("down");
    EXPECT_TRUE(robot.Shows("コインの購入履歴はありません"));
    robot.Press("left");
    EXPECT_TRUE(robot.Shows(AppData::GetCalendar(now).GetString("[H]:[mm]")));
  });
}

}  // namespace
