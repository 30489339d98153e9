/*
 * Shows the records of a company: prizes, company information, fans, the staff album and the coin
 * history. The functions in the second place of an entry prepare the data, and those in the third
 * open the screen. RecordListScene covers the plain lists and can scroll down before the picture.
 * The coin purchases are the exception, as they play a purchase at the title before the game
 * starts.
 */
#include "engine/gui/Dialogs.h"
#include "framework/runtime/JThread.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/PrizeData.h"
#include "game/data/tables/company/TrophyData.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/store/billing/ApplyTask.h"
#include "game/store/billing/MyBilling.h"
#include "game/subforms/SubForm.h"
#include "robot/Bonuses.h"
#include "robot/Scene.h"

namespace {

/// The screen of that mode, after so many presses of the down key.
Scene RecordListScene(std::string name, int type, CompanyMaker company, int presses = 0) {
  // The values are captured by copy because the scene runs later. With 0 presses the list stays at
  // its top.
  const auto way = [=](Robot& robot) {
    robot.Open(SubForm::CreateSubForm(type));
    for (int i = 0; i < presses; ++i) robot.Press("down");
  };
  return {std::move(name), company, way};
}

/// The first prize is received, and the second is half earned.
void BeginHistory(Robot& robot) {
  const DataManager& tables = *DataManager::GetInstance();
  EarnPrize(robot, PrizeData::PRIZE_ITEM)->SetComplete(true);
  // Clears the queue of prize events, so that no announcement opens over the history.
  robot.Company().prizeEvent_.RemoveAllElements();
  // The terms of a prize are indices into the trophy table. Completing the trophy of the first
  // term leaves the rest of them open.
  tables.trophyData_[tables.prizeData_[1]->terms_[0]]->SetComplete(true);
}

// The history is emptied through the find_ flags in the shared table, so the robot isn't needed
// here.
void ForgetAllPrizes(Robot&) {
  for (PrizeData* prize : DataManager::GetInstance()->prizeData_) prize->find_ = false;
}

void VaryFans(Robot& robot) {
  Array<Fan>& fans = robot.Company().fans_;
  // The highest level and a number of seven digits show how the row copes with long values.
  fans[6].lv_ = Fan::LV_MAX, fans[6].fansNum_ = 1'234'567;
  fans[8].find_ = true;
}

void MoveCoins(Robot& robot) {
  Player& company = robot.Company();
  for (int type = 0; type <= CoinHistoryType::REVIEW; ++type) {
    // The entries lie 5 hours apart, oldest first: type REVIEW - 2 is 10 hours old, and REVIEW
    // itself is stamped with the current time.
    const std::int64_t time = company.GetCurrentTime() - (CoinHistoryType::REVIEW - type) * 5 * 3'600'000;
    // The last amount rises by 3 with the type, from 990 at type 0 to 999 at type 3, while the one
    // before it stays at 1000.
    company.AddCoinHistory(time, type, 1000, 990 + 3 * type, true);
  }
}

/// At the title, where no report opens.
void StartWithCoinPack(Robot& robot) {
  robot.GoToTitle();
  MyBilling& store = *MyBilling::GetInstance();
  const Ref<BillingItem> pack = store.GetItem("coin_10_case0");
  bool isPaid = false;
  // The answer is queued before the purchase begins, so it is ready when the dialog asks.
  engine::Dialogs::AnswerNext(0);
  // The flow reports its result by returning, so it gets a thread of its own while this one waits.
  // The lambda uses the locals by reference, so this function has to stay until the result is in.
  JThread([&] { isPaid = store.LaunchPurchaseFlow(pack); }).Start();
  robot.WaitUntil([&] { return isPaid; });
  // The purchase is applied while still at the title, before the robot starts the game.
  store.Provisioning(New<ApplyTask>(pack, ApplyTask::TYPE_PROVISION, false));
  robot.Start();
}

// "coin-purchases" has no company maker because its way in starts the game itself.
const Scenes RECORD_SCENES{
    {"history", BeginHistory, OpenHistory},
    {"history-points", BeginHistory, [](Robot& robot) { OpenHistory(robot), robot.Tap("切替"); }},
    {"history-received", BeginHistory, [](Robot& robot) { OpenHistory(robot), robot.Press("left"); }},
    {"history-empty", ForgetAllPrizes, OpenHistory},

    RecordListScene("company-info", SubForm::TYPE_COMPANY_INFO, Companies::New),
    RecordListScene("company-info-end", SubForm::TYPE_COMPANY_INFO, Companies::Grown, 11),
    RecordListScene("fan-list", SubForm::TYPE_FAN_LIST, Companies::New),
    RecordListScene("fan-list-abroad", SubForm::TYPE_FAN_LIST, VaryFans, 8),
    RecordListScene("staff-album", SubForm::TYPE_STAFF_PICTURE_BOOK, Companies::Grown),
    RecordListScene("coin-history", SubForm::TYPE_COIN_HISTORY, MoveCoins),
    {"coin-purchases", nullptr,
     [](Robot& robot) { StartWithCoinPack(robot), robot.Open(SubForm::CreateCoinHistory(1)); }},
    {"coin-purchases-empty", Companies::New, [](Robot& robot) { robot.Open(SubForm::CreateCoinHistory(1)); }},
};

}  // namespace
