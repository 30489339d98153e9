/*
 * Plays the upgrade list, the level-up screen, the screen of new fans and the world map, and
 * checks what each purchase takes and gives. Prices, stock, levels and ranks are written straight
 * into the tables and the company, usually to the exact amount, so that a second charge or a
 * missing item shows at once. Refusals are set up with one cause at a time. Two tests then load
 * the game in a second session to see that the purchase was kept.
 */
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/AreaData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/company/ManagementData.h"
#include "game/data/tables/events/EventData.h"
#include "game/model/company/Player.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "robot/GameTest.h"

class UpgradesTest : public GameTest {
 protected:
  // Table ids, each one more than the row in the list: STICKERS is id 2 and sits in row 1.
  static constexpr int FLYERS = 1, STICKERS = 2, NOODLES = 3;

  static DataManager& Tables() { return *DataManager::GetInstance(); }
  static ManagementData& Upgrade(int id) { return *Tables().managementData_[id]; }
  static AreaData& Area(int id) { return *Tables().areaData_[id]; }
  // The first eight entries are skipped, then each area has two. Area 3 with gender 1 is entry 8 +
  // 6 + 1 = 15.
  static Fan& FansAbroad(Robot& robot, int area, int gender) { return robot.Company().fans_[8 + area * 2 + gender]; }
  static void Choose(Robot& robot, int index) { robot.Tap(GameView::ID_LIST, GameView::VALUE_SELECT | index); }

  /// Taps an item that the row's next level takes, and sees its name.
  static void AskForItem(Robot& robot, const auto& row, int slot) {
    // The slot must hold an item, because the id of an empty one, -1, can't index the table.
    robot.Tap(GameView::ID_LIST, SubForm::VALUE_SELECT2 | slot);
    robot.WaitUntil([&] { return robot.Shows(Tables().itemData_[row.requireItems_[slot]]->name_); });
  }

  /// Just what the row's next level takes, and `spare` more of each.
  static void StockFor(const auto& row, int spare) {
    // Clearing everything first makes GetItemStock count the required items alone. A `spare` of -1
    // leaves each of them one short, and slots with id -1 are empty.
    for (ItemData* item : Tables().itemData_) item->num_ = 0;
    for (int slot = 0; slot < row.requireItems_.Length(); ++slot) {
      const int id = row.requireItems_[slot];
      if (id != -1) Tables().itemData_[id]->num_ = row.GetRequireItemNum(slot) + spare;
    }
  }

  static void OpenList(Robot& robot, int rank) {
    robot.Company().SetRank(rank);
    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_MANAGEMENT_LIST));
  }

  /// The first tap only marks it.
  static void TapLevelUp(Robot& robot) {
    Choose(robot, 0);
    // Taps again only while the level-up screen is still on top; otherwise the tap would go to
    // whatever the first one opened.
    if (robot.TopType() == SubForm::TYPE_MANAGEMENT_LVUP) Choose(robot, 0);
  }

  /// Through the talk about the money and the offer of an exchange, back to that screen.
  static void DeclineExchange(Robot& robot, int type) {
    // Waits for whichever comes first, the screen itself or an offer with a "no" button, and
    // answers only if the screen isn't back yet.
    robot.SettleUntil([&] { return robot.IsReady() && (robot.TopType() == type || robot.Shows("いいえ")); });
    if (robot.TopType() != type) robot.Tap("いいえ");
    robot.SettleUntil(type);
  }
};

TEST_F(UpgradesTest, AFanUpgradeIsPaidOnceWinsFansAndIsSaved) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    const Fan& girls = company.fans_[1];
    const int fans = girls.GetFansNum();
    // Set before the stock and the price are worked out, since they belong to the step from level
    // 3 to 4.
    Upgrade(STICKERS).lv_ = 3;
    OpenList(robot, 5);
    StockFor(Upgrade(STICKERS), 1);
    // Exactly the price, so the balance must end at 0. The one item left over is the spare from
    // StockFor.
    company.money_ = Upgrade(STICKERS).GetCost();
    Choose(robot, 1);
    robot.WaitFor(SubForm::TYPE_MANAGEMENT_LVUP);
    TapLevelUp(robot);
    robot.SettleUntil(SubForm::TYPE_MANAGEMENT_LVUP_POPUP);
    robot.TapAnywhere();
    robot.WaitFor(SubForm::TYPE_MANAGEMENT_FAN_UP);
    // The office isn't drawn behind the fan screen, and drawing has to be on again once the list
    // is back.
    EXPECT_FALSE(AppData::GetInstance()->isDrawGameForm_);
    // The comma makes each check tap first, so the taps go on until the fan screen has gone.
    robot.WaitUntil([&] { return robot.TapAnywhere(), robot.TopType() != SubForm::TYPE_MANAGEMENT_FAN_UP; });
    robot.SettleUntil(SubForm::TYPE_MANAGEMENT_LIST);

    EXPECT_TRUE(AppData::GetInstance()->isDrawGameForm_);
    EXPECT_EQ(company.GetMoney(), 0);
    EXPECT_EQ(company.GetItemStock(), 1);
    EXPECT_EQ(girls.GetFansNum(), fans + Upgrade(STICKERS).GetEffectValueByOneLv());
  });
  Play([](Robot& robot) {
    robot.Continue();
    // The test asks for no save itself, so the level must have been stored as part of the upgrade.
    EXPECT_EQ(Upgrade(STICKERS).lv_, 4);
    EXPECT_EQ(robot.Company().fans_[1].GetLv(), 2);
    // The number of fans before the upgrade belongs to the first session, so only the gain is
    // checked, as a lower bound.
    EXPECT_GE(robot.Company().fans_[1].GetFansNum(), Upgrade(STICKERS).GetEffectValueByOneLv());
  });
}

TEST_F(UpgradesTest, ALevelUpIsRefusedWithoutItemsWithoutMoneyAndAtTheTop) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    Upgrade(STICKERS).lv_ = Upgrade(STICKERS).maxLv_;
    OpenList(robot, 5);
    Choose(robot, 1);
    robot.WaitUntil([&] { return robot.Shows("最大レベルに達しています。"); });
    robot.SettleUntil(SubForm::TYPE_MANAGEMENT_LIST);
    Choose(robot, 0);
    robot.WaitFor(SubForm::TYPE_MANAGEMENT_LVUP);

    const int cost = Upgrade(FLYERS).GetCost();
    company.money_ = cost;
    // Enough money but each item one short, so the items alone can be the cause.
    StockFor(Upgrade(FLYERS), -1);
    AskForItem(robot, Upgrade(FLYERS), 0);
    robot.Press("return");  // the keys have stayed on the button
    robot.WaitUntil([&] { return robot.Shows("必要なアイテムが不足しています。"); });
    robot.SettleUntil(SubForm::TYPE_MANAGEMENT_LVUP);
    EXPECT_EQ(company.GetMoney(), cost);

    // Now the reverse: all the items, but one coin too little.
    company.money_ = cost - 1;
    StockFor(Upgrade(FLYERS), 0);
    const int items = company.GetItemStock();
    TapLevelUp(robot);
    DeclineExchange(robot, SubForm::TYPE_MANAGEMENT_LVUP);
    EXPECT_EQ(Tables().eventData_[EventData::EV_NO_MONEY]->exeNum_, 1);
    EXPECT_EQ(company.GetItemStock(), items);
    EXPECT_EQ(Upgrade(FLYERS).lv_, 1);

    company.money_ = 100000;
    StockFor(Upgrade(STICKERS), 0);
    // The arrow leads from FLYERS to STICKERS, which is at its top level, so even ample money must
    // stay untouched.
    robot.Tap(GameView::ID_ARROWPRESS, GameView::KEYID_RIGHT);
    TapLevelUp(robot);
    robot.WaitFor(SubForm::TYPE_DIALOG);
    EXPECT_EQ(company.GetMoney(), 100000);
  });
}

TEST_F(UpgradesTest, PagingStartsAtTheChosenUpgradeAndSkipsLockedOnes) {
  Play([](Robot& robot) {
    robot.Start();
    // One rank above the company's 5, which locks this upgrade: row 2 doesn't open.
    Upgrade(NOODLES).unlockRank_ = 6;
    OpenList(robot, 5);
    Choose(robot, 2);
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_MANAGEMENT_LIST);
    Choose(robot, 0);
    robot.WaitFor(SubForm::TYPE_MANAGEMENT_LVUP);

    // The second slot is empty on the next page.
    AskForItem(robot, Upgrade(FLYERS), 1);
    robot.Press("right");
    robot.Press("return");
    robot.SettleUntil(SubForm::TYPE_MANAGEMENT_LVUP);
    EXPECT_TRUE(robot.Shows(Upgrade(STICKERS).name_));

    // Starting at 2, right skips the locked 3 and reaches 4, left skips it again back to 2 and
    // then 1, and one more left wraps round to 8.
    const std::pair<int, int> turns[] = {
        {GameView::KEYID_RIGHT, 4}, {GameView::KEYID_LEFT, 2}, {GameView::KEYID_LEFT, 1}, {GameView::KEYID_LEFT, 8}};
    for (const auto& [arrow, id] : turns) {
      robot.Tap(GameView::ID_ARROWPRESS, arrow);
      EXPECT_TRUE(robot.Shows(Upgrade(id).name_)) << id;
    }
    robot.Leave();
    // FLYERS has lost its mark. NOODLES was skipped and keeps it, and so does 8, although its page
    // was the last one turned to.
    EXPECT_FALSE(Upgrade(FLYERS).new_);
    EXPECT_TRUE(Upgrade(NOODLES).new_);
    EXPECT_TRUE(Upgrade(8).new_);
  });
}

TEST_F(UpgradesTest, TheOfficeComesBackWhenTheFansAreClosedFromOutside) {
  Play([](Robot& robot) {
    robot.Start();
    robot.Open(SubForm::CreateManagementFanUp(&robot.Company().fans_[0], 10, nullptr));
    // Takes the fan screen away before it can finish. If that left the drawing flag off, the
    // office would stay hidden.
    AppData::GetInstance()->RemoveAllSubForms(false);
    robot.Step(2);
    EXPECT_TRUE(AppData::GetInstance()->isDrawGameForm_);
  });
}

TEST_F(UpgradesTest, AnAreaIsOpenedThenRaisedToItsTopAndSaved) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    AreaData& area = Area(3);
    // With a top of 2, opening the area and raising it once is all there is to buy.
    area.maxLv_ = 2;
    area.requireItems_.push_back(0);  // more than the first area has
    // Added along with the item id, so that both arrays keep the same slots.
    area.requireItemMinMaxNum_.push_back({1, 1});
    OpenList(robot, 14);
    // At rank 14 row 0 leads to the world map, whereas at rank 5 it is FLYERS.
    Choose(robot, 0);
    robot.SettleUntil(SubForm::TYPE_WORLD_MAP);
    const auto confirm = [&] { robot.Tap(GameView::ID_SHORTCUT, AppData::SHORTCUT_KETTEI); };

    company.money_ = area.cost_;
    StockFor(area, -1);
    Choose(robot, 3);
    confirm();
    robot.WaitUntil([&] { return robot.Shows("必要なアイテムが不足しています。"); });
    robot.SettleUntil(SubForm::TYPE_WORLD_MAP);

    StockFor(area, 0);
    confirm();
    // Read with no frame in between: the price is taken at the confirmation, before the area
    // counts as open.
    EXPECT_EQ(company.GetMoney(), 0);
    EXPECT_EQ(company.GetItemStock(), 0);
    // Refills money and items while the opening is still playing. "return" and Back must then
    // neither pay a second time nor leave the map, so the full price is still there when the
    // button returns.
    company.money_ = area.cost_;
    StockFor(area, 0);
    robot.Press("return");
    robot.Back();
    EXPECT_FALSE(area.isAdvanced_);
    robot.WaitUntil([&] { return robot.Has(GameView::ID_SHORTCUT, AppData::SHORTCUT_KETTEI); });
    EXPECT_EQ(company.GetMoney(), area.cost_);
    EXPECT_TRUE(FansAbroad(robot, 3, 1).IsFind());
    EXPECT_FALSE(FansAbroad(robot, 2, 1).IsFind());

    confirm();
    robot.WaitFor(SubForm::TYPE_MANAGEMENT_LVUP_POPUP);
    robot.TapAnywhere();
    StockFor(area, 0);
    confirm();
    EXPECT_EQ(robot.TopType(), SubForm::TYPE_WORLD_MAP);
    // The raise costs a quarter of the price, so 1000 would leave 750. The confirmation after it
    // meets the top level and takes nothing.
    EXPECT_EQ(company.GetMoney(), area.cost_ - area.cost_ / 4);
    robot.Back();
    robot.SettleUntil(SubForm::TYPE_MANAGEMENT_LIST);
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_TRUE(Area(3).isAdvanced_);
    EXPECT_EQ(FansAbroad(robot, 3, 0).GetLv(), 2);
    EXPECT_EQ(FansAbroad(robot, 3, 1).GetLv(), 2);
  });
}

TEST_F(UpgradesTest, TheMapCopesWithHugePricesAndAreasOfOneLevel) {
  Play([](Robot& robot) {
    robot.Start();
    Player& company = robot.Company();
    Area(0).cost_ = 100'000'000;
    Area(0).maxLv_ = 40;
    Area(0).isAdvanced_ = true;
    FansAbroad(robot, 0, 0).lv_ = FansAbroad(robot, 0, 1).lv_ = 30;
    robot.Open(SubForm::CreateSubForm(SubForm::TYPE_WORLD_MAP));
    StockFor(Area(0), 0);
    // A quarter of the price for each of 30 levels would be 25,000,000 × 30 = 750,000,000, one
    // more than the company has. Multiplying first gives 3,000,000,000, which no longer fits a
    // signed 32-bit int.
    company.money_ = 749'999'999;
    robot.Tap(GameView::ID_SHORTCUT, AppData::SHORTCUT_KETTEI);
    DeclineExchange(robot, SubForm::TYPE_WORLD_MAP);
    EXPECT_EQ(company.GetMoney(), 749'999'999);
    EXPECT_TRUE(Area(0).CheckTermRequireItem());

    // Opening this area already brings it to its top level.
    Area(5).maxLv_ = 1;
    StockFor(Area(5), 0);
    Choose(robot, 5);
    robot.Tap(GameView::ID_SHORTCUT, AppData::SHORTCUT_KETTEI);
    robot.WaitUntil([&] { return Area(5).isAdvanced_; });
    robot.Leave();
  });
}
