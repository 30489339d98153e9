/*
 * Follows a title through its sale, from the release to the report and its bonuses, then covers
 * published titles, special commands and treasure boxes. Many functions continue where another
 * stops: the report leads to the gauges, and the gauges to the bonuses, so a change to an early
 * step also moves the later pictures. The rest put data into the company and open one screen on
 * it.
 */
#include "game/data/tables/games/SaleTaskData.h"
#include "game/model/company/GameRecord.h"
#include "game/model/company/Player.h"
#include "game/model/office/Room.h"
#include "game/model/people/Avatar.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/develop/Treasure.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/sales/SaleTasks.h"
#include "game/subforms/treasure/SubFormTreasureDiscover.h"
#include "robot/Sales.h"
#include "robot/Scene.h"

namespace {

void ShowRelease(Robot& robot) {
  // The title has to be released before the screen that starts its sale is made for room 0.
  ReleaseTitle(robot, Proposal::DEVELOP_POLICY_FREE);
  robot.Open(SubForm::CreateSellingStart(robot.Company().GetRoom(0)));
  robot.Step(50);
}

void ShowSaleReport(Robot& robot) {
  // The flag and the levels are set before the robot settles, so the report finds them when it
  // opens.
  EndSale(robot)->BitOn(Proposal::FLAG_NEW_RECORD);
  SaleTaskLevel(SaleTaskData::TYPE_GENRE_RANK) = 3;
  // One above the highest level, while the weekly rank stops exactly at it and the genre rank
  // stays at 3. The report so shows a level past the limit, one at it and a fixed low one.
  SaleTaskLevel(SaleTaskData::TYPE_REVIEW) = SaleTaskData::MAX_LEVEL + 1;
  SaleTaskLevel(SaleTaskData::TYPE_WEEKLY_RANK) = SaleTaskData::MAX_LEVEL;
  robot.SettleUntil(SubForm::TYPE_SELLING_END);
}

void ShowSaleGauges(Robot& robot) {
  ShowSaleReport(robot);
  // Holds the key value for 45 frames before the tap that moves the report on to its gauges.
  robot.Hold(GameView::ID_KEYPRESS, 0, 45);
  robot.TapAnywhere();
  robot.Step(30);
}

// One tap past the gauges starts the way to the bonus screen. SettleUntil deals with what comes
// between, and the 50 frames count from the arrival of the bonuses.
void ShowSaleBonuses(Robot& robot) {
  ShowSaleGauges(robot);
  robot.TapAnywhere();
  robot.SettleUntil(SubForm::TYPE_SALE_TASK_BONUS);
  robot.Step(50);
}

/// Five titles, of which two are published.
void HasPublishedTitles(Robot& robot) {
  constexpr int RUNS = Proposal::DEVELOP_POLICY_FREE_AND_PUBLISH;
  Player& company = robot.Company();
  AddSoldTitle(robot, "Tiny Farm", Proposal::DEVELOP_POLICY_PAY);
  AddSoldTitle(robot, "Cat Cafe", Proposal::DEVELOP_POLICY_FREE);
  // The slots 0 and 2 are filled and slot 1 is left out, so the list shows a gap between two
  // titles. The titles are added to the company in the same statement, as a slot needs an existing
  // one.
  company.ChangePublishGame(0, AddSoldTitle(robot, "Dungeon Delivery Service", RUNS));
  company.ChangePublishGame(2, AddSoldTitle(robot, "Moon Golf", RUNS));
  // Has the same policy as the two published titles but gets no slot.
  AddSoldTitle(robot, "Robo Quest", RUNS)->review_ = 468;
}

void ShowSlots(Robot& robot) { robot.Open(SubForm::CreatePublishGameList(false)); }

void ShowSlotMenu(Robot& robot) {
  ShowSlots(robot);
  // The first slot holds a title when the company comes from HasPublishedTitles, so its menu
  // opens.
  robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | 0);
  robot.Step(5);
}

void ShowReleasedTitles(Robot& robot) { robot.Open(SubForm::CreateReleasedGameList(0, 0, false)); }

void ShowWeekendReport(Robot& robot) {
  using namespace std::chrono_literals;
  // The clock of the company counts milliseconds: 3 * 24h is 72 hours, or 259,200,000. It is moved
  // before the report for those 3 days is made.
  robot.Company().currentTime_ += std::chrono::milliseconds(3 * 24h).count();
  // 95 minutes are passed as 5,700,000 milliseconds.
  robot.Open(SubForm::CreatePublishGameReport(3, std::chrono::milliseconds(95min).count(), true, 2));
  // Waits for the word for "gained", so the picture doesn't depend on how long the report takes to
  // reach it.
  robot.WaitUntil([&] { return robot.Shows("獲得"); });
}

// The command is added to the company first, so that there is one to use, and the leader is left
// with 1 hp before the screen is made.
void ShowCommand(Robot& robot, int command) {
  robot.Company().AddReleaseOptionEvent(command, 2);
  robot.Company().GetLeader()->SetHp(1);
  robot.Open(SubForm::CreateSpecialCommand(command));
  robot.Step(5);
}

// Confirms the command with the "carry out" button. Callers step on from here, as nothing is
// waited for after the tap.
void RunCommand(Robot& robot, int command) {
  ShowCommand(robot, command);
  robot.Tap("実施");
}

void ShowAdverts(Robot& robot) {
  // The values run from one digit to three, and they are set before the advert starts and reads
  // them.
  robot.Company().avatar_->params_ = {500, 999, 100, 999, 5};
  RunCommand(robot, Player::SPECIAL_COMMAND_AD);
  robot.Step(25);
}

/// Of the awards, which no other screen follows. The office would open them in its next frame.
void StoreBoxes(Robot& robot) {
  const Array<TreasureBox> boxes{{Treasure::TYPE_ITEM, 3, 2},           {Treasure::TYPE_MONEY, 1200, -1},
                                 {Treasure::TYPE_MEETING_POINT, 20, 1}, {Treasure::TYPE_SPEED_DEVELOP, 1, -1},
                                 {Treasure::TYPE_COIN, 1, -1},          {Treasure::TYPE_SPECIAL_COMMAND, 2, -1}};
  // Six kinds of boxes are dealt out in turn: 17 is 6 + 6 + 5, so the last kind comes twice and
  // the others three times.
  for (int i = 0; i < 17; ++i) robot.Company().AddTreasureBox(Player::TREASURE_BOX_GAME_AWARDS, boxes[i % 6]);
}

void ShowTreasureBanner(Robot& robot) {
  StoreBoxes(robot);
  robot.Open(SubForm::CreateTreasureList(robot.Company().GetRoom(0), Player::TREASURE_BOX_GAME_AWARDS));
  robot.Step(12);
}

// The tap sends the banner away, and the frames count from there: 60 catch the boxes lining up,
// 400 the finished list.
void ShowTreasures(Robot& robot, int frames) {
  ShowTreasureBanner(robot);
  robot.TapAnywhere();
  robot.Step(frames);
}

void ShowDiscovery(Robot& robot, SubFormTreasureDiscover::Mode mode, int frames) {
  StoreBoxes(robot);
  const auto screen = New<SubFormTreasureDiscover>(robot.Company().GetRoom(0), Player::TREASURE_BOX_GAME_AWARDS);
  // The mode is set before the screen opens, so its first frame already runs in the chosen one.
  screen->mode_ = mode;
  robot.Open(screen);
  robot.Step(frames);
}

// The box is handed straight to the screen, so nothing has to be stored in the company first.
void ShowNewFind(Robot& robot) {
  robot.Open(SubForm::CreateNewTreasureFind({Treasure::TYPE_ITEM, 3, 2}, robot.Company().GetRoom(0)));
  robot.Step(70);
}

// The command scenes start from a company that is selling. Those called "empty" use a new company
// in place of HasPublishedTitles, so the same function shows the list without titles.
const Scenes SALES_SCENES{
    {"selling-start", Companies::New, ShowRelease},
    {"selling-end", Companies::New, ShowSaleReport},
    {"selling-end-gauges", Companies::New, ShowSaleGauges},
    {"sale-bonus", Companies::New, ShowSaleBonuses},
    {"sale-bonus-paid", Companies::New,
     [](Robot& robot) { ShowSaleBonuses(robot), robot.TapAnywhere(), robot.TapAnywhere(); }},
    {"publish-slots", HasPublishedTitles, ShowSlots},
    {"publish-slots-empty", Companies::New, ShowSlots},
    {"publish-menu", HasPublishedTitles, ShowSlotMenu},
    {"publish-report", HasPublishedTitles, ShowWeekendReport},
    {"released-list", HasPublishedTitles, ShowReleasedTitles},
    {"released-list-params", HasPublishedTitles, [](Robot& robot) { ShowReleasedTitles(robot), robot.Tap("切替"); }},
    {"released-list-empty", Companies::New, ShowReleasedTitles},
    {"released-detail", HasPublishedTitles, [](Robot& robot) { robot.Open(SubForm::CreateReleasedGameDetail(0)); }},
    {"special-command", Companies::Selling, [](Robot& robot) { ShowCommand(robot, Player::SPECIAL_COMMAND_AD); }},
    {"all-rest", Companies::Selling,
     [](Robot& robot) { RunCommand(robot, Player::SPECIAL_COMMAND_REST), robot.Step(35), robot.TapAnywhere(); }},
    {"improvement", Companies::Selling, [](Robot& robot) { RunCommand(robot, Player::SPECIAL_COMMAND_IMPROVEMENT); }},
    {"advert", Companies::Selling, ShowAdverts},
    {"advert-summary", Companies::Selling,
     [](Robot& robot) { ShowAdverts(robot), robot.TapAnywhere(), robot.Step(55); }},
    {"treasure-banner", Companies::New, ShowTreasureBanner},
    {"treasure-line-up", Companies::New, [](Robot& robot) { ShowTreasures(robot, 60); }},
    {"treasure-list", Companies::New, [](Robot& robot) { ShowTreasures(robot, 400); }},
    {"treasure-discover", Companies::New,
     [](Robot& robot) { ShowDiscovery(robot, SubFormTreasureDiscover::TREASURE_DISCOVER_MODE_FINDED, 60); }},
    {"treasure-discover-new", Companies::New,
     [](Robot& robot) { ShowDiscovery(robot, SubFormTreasureDiscover::TREASURE_DISCOVER_MODE_NEW, 60); }},
    {"treasure-find", Companies::New, ShowNewFind},
};

}  // namespace
