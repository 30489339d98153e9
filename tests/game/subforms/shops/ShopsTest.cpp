/*
 * Checks the shops and the works on floors and furniture: what a purchase costs, what it brings,
 * and when it is refused. Money, coins, stock and capacity are set to the edge of a case first,
 * for example to one coin less than the price, so that a wrong charge shows in the balance.
 * Purchases go through the real windows, but a few are also made by direct calls. Works on a floor
 * or a piece of furniture end in the office, so these cases wait for it to be idle before they
 * read the result. The later cases depend on two limits that can overflow, the item box and the
 * stock of plans.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/company/RoomData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/model/office/ObjChip.h"
#include "game/model/office/Room.h"
#include "game/model/projects/Proposal.h"
#include "game/model/staff/Staff.h"
#include "game/play/office/GameForm.h"
#include "game/screens/AppData.h"
#include "game/screens/surfaces/GameView.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/shops/FloorWorks.h"
#include "game/subforms/shops/ShopGoods.h"
#include "robot/Developing.h"
#include "robot/GameTest.h"
#include "robot/Shopping.h"
#include "robot/Staffing.h"

namespace {

// Shared steps for shops and works. They change the tables that the whole game shares, so they
// belong inside a Play.
class ShopsTest : public GameTest {
 protected:
  static GameForm& Office() { return *AppData::GetInstance()->frmGame_; }
  static void AwaitOffice(Robot& robot) {
    // Being on top isn't enough: the office is also on top while a piece is being placed, in
    // another state.
    robot.SettleUntil([&] { return robot.Top().get() == &Office() && Office().GetState() == GameForm::STATE_NORMAL; });
  }
  static RoomData* FirstDesign(bool remodels) {
    // Takes the first design in table order, for a remodelling or for a new floor. Callers use the
    // result without a check, so the tables must hold one of the wanted kind.
    for (RoomData* design : DataManager::GetInstance()->roomData_) {
      if (design->IsForEvolution() == remodels) return design;
    }
    return nullptr;
  }
  /// Leaves only so many units of one item in the shop. No delivery adds more.
  static ItemData* StockOnly(int currency, int units) {
    // The shop has to be filled before its list is read, as the first entry of that list becomes
    // the item that is kept.
    FillShop();
    ItemData* kept = GetSaleItemList()[0];
    for (ItemData* item : DataManager::GetInstance()->itemData_) item->stocksNum_ = item == kept ? units : 0;
    // The highest stock is lowered along with the stock. A delivery then finds no room for this
    // item.
    kept->stockMax_ = units;
    kept->currency_ = currency;
    kept->price_ = 10;
    return kept;
  }
};

TEST_F(ShopsTest, ACoinPurchaseTakesItsExactPriceOnceAndClosesWithItsThanks) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    Player& company = robot.Company();
    IdeaData* genre = GetSaleGenreList()[0];
    // Uses some stamina before the table below is built, since the expected gain is what is
    // missing at that moment.
    company.UseStamina(5);
    const struct {
      SubForm::PurchaseKind kind;
      int price, gain;
      std::function<int()> amount;
    } cases[]{
        {SubForm::PURCHASE_STAMINA, Balance::RECOVER_STAMINA_COIN_NUM, company.GetStaminaMax() - company.GetStamina(),
         [&] { return company.GetStamina(); }},
        {SubForm::PURCHASE_ITEM_BOX, Balance::EXPAND_ITEM_CAPACITY_COIN_NUM, Balance::EXPAND_ITEM_CAPACITY_NUM,
         [&] { return company.GetItemCapacity(); }},
        {SubForm::PURCHASE_GENRE, genre->GetPrice(), genre->IsInfinity() ? 1 : Balance::GENRE_PLUS_NUM_BY_BUY,
         [&] { return genre->GetNum(); }},
        {SubForm::PURCHASE_SPEED_DEVELOP, Balance::SPEED_DEVELOP_COIN_NUM, Balance::SPEED_DEVELOP_CHARGES,
         [&] { return company.GetSpeedDevelopNum(); }},
    };
    for (const auto& [kind, price, gain, amount] : cases) {
      SCOPED_TRACE(kind);
      const int before = amount();
      // One coin too few: the purchase must fail and leave the amount as it was.
      SetCoins(robot, price - 1);
      EXPECT_FALSE(PurchaseWithCoins(kind, genre->id_));
      EXPECT_EQ(amount(), before);

      // With exactly the price, the balance must end at zero and the amount rise by one gain, not
      // by two.
      SetCoins(robot, price);
      robot.Open(SubForm::CreateBuyDialog(kind, genre->id_));
      robot.Tap("実行!");
      robot.WaitFor(SubForm::TYPE_SHOP_BUY);
      robot.TapAnywhere();
      AwaitOffice(robot);
      EXPECT_EQ(amount(), before + gain);
      EXPECT_EQ(company.GetNumCoins(), 0);
    }

    SetCoins(robot, 10);
    for (const auto& [window, button] : {std::pair{SubForm::CreateBuyDialog(SubForm::PURCHASE_STAMINA), "実行!"},
                                         {SubForm::CreateSubForm(SubForm::TYPE_STAMINA_DIALOG), "すぐ回復"}}) {
      robot.Open(window);
      // Stamina fills up while the window is open. Its button must then take none of the 10 coins.
      company.RecoverStaminaFull();
      robot.Tap(button);
      robot.Leave();
      EXPECT_EQ(company.GetNumCoins(), 10) << "stamina has refilled meanwhile";
    }
  });
}

TEST_F(ShopsTest, TheCounterStaysBehindTheGreeting) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    EnterShop(robot, SubForm::CreateSubForm(SubForm::TYPE_ITEM_SHOP_MENU));
    robot.Tap("アイテムを買う");
    robot.WaitFor(SubForm::TYPE_TALK);
    EXPECT_TRUE(robot.Shows("いらっしゃいませ"));
    robot.SettleUntil(SubForm::TYPE_ITEM_SHOP);
    // The greeting belongs to a talk before the shop. Once the counter is there, its words must be
    // gone.
    EXPECT_FALSE(robot.Shows("いらっしゃいませ"));
  });
}

TEST_F(ShopsTest, GoodsArriveOnceAlsoUnderAMenu) {
  Play([](Robot& robot) {
    constexpr int DELIVERY = 5000;
    const auto expectUnits = [](int units) {
      for (const ItemData* item : DataManager::GetInstance()->itemData_) {
        // Only goods with this reload time are counted, as others would have had a different
        // number of deliveries.
        if (item->GetReloadTime() != DELIVERY) continue;
        EXPECT_EQ(item->stocksNum_, std::min(units, item->stockMax_)) << item->name_;
      }
    };
    const auto spendTwoDeliveriesInAMenu = [&] {
      robot.Open(SubForm::CreateSubForm(SubForm::TYPE_SHOP_MENU));
      robot.Skip(2 * DELIVERY);
    };
    robot.Start();
    // Starts halfway between two deliveries. From 2500, the 10,000 frames in the menu end at
    // 12,500 and pass 5000 and 10,000, so exactly two fall due and neither lies on the edge.
    robot.Company().frame_ = DELIVERY / 2;
    FillShop();
    spendTwoDeliveriesInAMenu();
    // The shop is emptied after the two deliveries have passed. If leaving the menu brought them
    // in late, the stock would no longer be zero.
    EmptyShop();
    robot.Save();
    robot.Leave();
    expectUnits(0);

    spendTwoDeliveriesInAMenu();
    expectUnits(2);
    // Saving and leaving must not deliver again what has already arrived: it stays at two units,
    // or at the highest stock where that is lower.
    robot.Save();
    robot.Leave();
    expectUnits(2);
  });
}

TEST_F(ShopsTest, TheLastUnitsAreBoughtFromTheEndOfTheList) {
  Play([](Robot& robot) {
    robot.Start();
    EmptyItemBox();
    ItemData* item = StockOnly(ItemData::CURRENCY_MONEY, 2);
    const std::int64_t money = robot.Company().GetMoney();
    EnterShop(robot, SubForm::CreateSubForm(SubForm::TYPE_ITEM_SHOP));
    // Two units fill two entries. Buying the last one first shortens the list under the selection,
    // which has to move back to entry 0. The second purchase leaves the list empty.
    for (const int cell : {1, 0}) {
      ConfirmEntry(robot, cell);
      robot.WaitFor(SubForm::TYPE_SHOP_BUY);
      robot.TapAnywhere();
      robot.WaitFor(SubForm::TYPE_ITEM_SHOP);
      EXPECT_EQ(RefCast<SubForm>(robot.Top())->select_, 0);
    }
    EXPECT_TRUE(robot.Shows("アイテムが品切れです"));
    EXPECT_EQ(item->num_, 2);
    EXPECT_EQ(robot.Company().GetMoney(), money - 2 * item->GetPrice());
  });
}

TEST_F(ShopsTest, AFullBoxCostsNothingAndOffersToGrow) {
  Play([](Robot& robot) {
    robot.Start();
    EmptyItemBox();
    ItemData* item = StockOnly(ItemData::CURRENCY_COIN, 1);
    // Fills the box exactly to its capacity, so that one more unit finds no room.
    item->Add(robot.Company().GetItemCapacity());
    SetCoins(robot, 50);
    EnterShop(robot, SubForm::CreateSubForm(SubForm::TYPE_ITEM_SHOP));
    ConfirmEntry(robot, 0);
    robot.Tap("はい");
    // Lets the first question give way to the offer of a larger box, so that the second yes
    // answers the offer.
    robot.Step(20);
    robot.Tap("はい");
    robot.WaitFor(SubForm::TYPE_BUY_DIALOG);
    EXPECT_EQ(robot.Company().GetNumCoins(), 50);
    EXPECT_EQ(item->stocksNum_, 1);

    // At the highest capacity the purchase is refused before coins are taken, and the window for a
    // full box can only say that there is no more to gain.
    robot.Company().itemCapacity_ = Balance::ITEM_CAPACITY_MAX;
    EXPECT_FALSE(PurchaseWithCoins(SubForm::PURCHASE_ITEM_BOX));
    EXPECT_EQ(robot.Company().GetNumCoins(), 50);
    item->Add(Balance::ITEM_CAPACITY_MAX, true);
    robot.Open(SubForm::CreateItemBoxFull());
    robot.Tap("ｱｲﾃﾑﾎﾞｯｸｽ 拡張");
    robot.WaitUntil([&] { return robot.Shows("ｱｲﾃﾑﾎﾞｯｸｽの容量が最大です。"); }, 20);
  });
}

TEST_F(ShopsTest, APreciousItemIsSoldOnlyAfterAYesAndTheOverflowEndsWithIt) {
  Play([](Robot& robot) {
    robot.Start();
    EmptyItemBox();
    Player& company = robot.Company();
    ItemData* item = Item(0);
    item->rank_ = 3;
    // One unit more than the box holds, so a single sale is enough to end the overflow.
    item->Add(company.GetItemCapacity() + 1, true);
    const std::int64_t money = company.GetMoney();
    const Ref<SubForm> overflow = SubForm::CreateItemBoxFull();
    robot.Open(overflow);
    robot.Tap("ｱｲﾃﾑを売却");
    // The no comes first. The money is checked at the start of each pass, so the second pass
    // proves that the refusal sold nothing.
    for (const int answer : {AppData::NO, AppData::YES}) {
      robot.WaitFor(SubForm::TYPE_SELL_ITEM);
      EXPECT_EQ(company.GetMoney(), money);
      ConfirmEntry(robot, 0);
      robot.WaitFor(SubForm::TYPE_ATTENTION_DIALOG);
      robot.Step(5);
      // The yes is selected when the question opens, so a no needs one move to the right.
      if (answer == AppData::NO) robot.Press("right");
      robot.Press("return");
    }
    robot.WaitFor(SubForm::TYPE_SELL_ITEM);
    EXPECT_EQ(company.GetMoney(), money + item->GetSellPrice());
    robot.Back();
    AwaitOffice(robot);
    // The window is held by a reference from the start, so its result can be read after it has
    // closed.
    EXPECT_EQ(overflow->GetResult(), 1);
  });
}

TEST_F(ShopsTest, GenresAreOnSaleByStockAndHistory) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    IdeaData* genre = GetSaleGenreList()[0];
    // The genre is on sale at this moment, so its own term serves as one that is valid today.
    const int today = genre->dayOfWeek_, afterGotten = IdeaData::TERM_SALE_AFTER_GOTTEN;
    // Without this flag, only the refined mark set in each row decides whether the genre is
    // infinite.
    genre->flag_ &= ~IdeaData::FLAG_INFINITY;
    // A limited genre is sold up to a stock of 9 and no longer at 10. An infinite one is sold only
    // until it has been found. The term for after it was gotten turns this round: there the genre
    // must have been found.
    const struct {
      bool isInfinite;
      int held;
      bool isFound;
      int term;
      bool isOnSale;
    } cases[]{{false, 9, true, today, true},         {false, 10, true, today, false},
              {true, 0, false, today, true},         {true, 0, true, today, false},
              {false, 0, false, afterGotten, false}, {false, 0, true, afterGotten, true}};
    for (const auto& row : cases) {
      genre->refinedInfinity_ = row.isInfinite;
      genre->num_ = row.held;
      genre->find_ = row.isFound;
      genre->dayOfWeek_ = row.term;
      // The row is taken by reference, so its distance from the start of the array is the number
      // of the case.
      EXPECT_EQ(std::ranges::count(GetSaleGenreList(), genre) == 1, row.isOnSale) << "case " << &row - cases;
    }
  });
}

TEST_F(ShopsTest, ANewFloorIsPaidForAndDropsIn) {
  Play([](Robot& robot) {
    robot.Start();
    const RoomData& design = *FirstDesign(false);
    // The company owns exactly the price in money and in coins. Both must end at zero.
    robot.Company().money_ = design.costMoney_;
    SetCoins(robot, design.costCoin_);
    EnterShop(robot, SubForm::CreateSubForm(SubForm::TYPE_ROOM_DECORATION));
    robot.Tap("ﾌﾛｱを追加");
    robot.Step(5);
    robot.SettleUntil(SubForm::TYPE_ADDITION_FLOOR);
    robot.Tap("決定");
    robot.Tap("はい");
    robot.WaitUntil([&] { return robot.Company().GetRoomsNum() == 2; });
    EXPECT_EQ(robot.Company().GetMoney(), 0);
    EXPECT_EQ(robot.Company().GetNumCoins(), 0);
    AwaitOffice(robot);
    robot.Settle();
    // The floor exists as soon as it is paid for, but it is seen only after it has dropped in,
    // hence the wait before this check.
    EXPECT_TRUE(robot.Company().GetRoom(1)->visible_);
  });
  Play([](Robot& robot) {
    robot.Continue();
    EXPECT_EQ(robot.Company().GetRoomsNum(), 2);
  });
}

TEST_F(ShopsTest, AFloorIsRemodelledOnlyWhileItIsNotPlanning) {
  Play([](Robot& robot) {
    robot.Start();
    Room& room = *robot.Company().GetRoom(0);
    // A piece that raises the limit for plans. The remodelling takes that rise away, which is what
    // makes a full stock overflow.
    PlaceSmallPiece(robot, [](const FurnitureData& piece) { return piece.stockMaxUpValue_ > 0; });
    const RoomData* design = FirstDesign(true);
    robot.Company().money_ = design->costMoney_;
    SetCoins(robot, design->costCoin_);
    EnterShop(robot, SubForm::CreateAdditionFloor(SubForm::ADDITION_FLOOR_MODE_EVOLUTION, 0));
    // Either kind of work on the floor is enough to refuse. The talk explains it and the choice of
    // designs comes back.
    for (const int work : {Room::FLAG_PLANNING, Room::FLAG_PLATFORM_DEVELOP}) {
      room.BitOn(work);
      robot.Tap("決定");
      robot.WaitFor(SubForm::TYPE_TALK);
      robot.SettleUntil(SubForm::TYPE_ADDITION_FLOOR);
      room.BitOff(work);
    }

    // Fills the stock of plans to the limit that still includes the piece. After the first yes a
    // second question must warn of the plans that would be lost, with the floor still unchanged.
    Player& company = robot.Company();
    while (company.GetProposalStocksNum() < company.GetProposalStockMaxNum()) company.AddProposalStock(New<Proposal>());
    robot.Tap("決定");
    robot.Tap("はい");
    robot.WaitUntil([&] { return robot.Shows("あふれた企画書は消えます。"); }, 20);
    EXPECT_NE(room.roomData_, design);
    robot.Tap("いいえ");
    // With one plan fewer the rest fits, so this time a single yes starts the work.
    company.RemoveProposalStock(company.proposalStock_.FirstElement());
    robot.Tap("決定");
    robot.Tap("はい");
    robot.WaitUntil([&] { return room.roomData_ == design; });
    EXPECT_EQ(company.GetMoney(), 0);
    AwaitOffice(robot);
  });
}

TEST_F(ShopsTest, ARemodelWithTooFewDesksKeepsEverybodyAndTheirWork) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    Room& room = *robot.Company().GetRoom(1);
    RoomData* small = robot.Company().GetRoom(0)->roomData_;
    const int members = room.GetStaffsNum();
    // The case makes sense only if the new design has fewer desks than the floor has members.
    ASSERT_GT(members, small->deskNum_);
    room.OnStartReinforce();
    RemodelFloor(room, small);
    int seated = 0;
    for (const Ref<Staff>& staff : room.GetStaffsVector()) {
      // A member without a desk has -1 here. For the others both sides must agree: the desk names
      // the member who names the desk.
      if (staff->deskId_ == -1) continue;
      EXPECT_EQ(room.GetObjChip(staff->deskId_)->staffId_, staff->id_);
      ++seated;
    }
    // All desks of the smaller design must be taken, so nobody stands while a desk is free.
    EXPECT_EQ(seated, small->deskNum_);
    robot.Skip(300);
    EXPECT_EQ(room.GetStaffsNum(), members);
    // Those without a desk have to keep working too, not only those who were seated.
    for (const Ref<Staff>& staff : room.GetStaffsVector()) EXPECT_TRUE(staff->IsDash() && staff->IsTyping());
  });
}

TEST_F(ShopsTest, FurnitureIsHandedToTheOfficeAndTheShopComesBack) {
  Play([](Robot& robot) {
    robot.Start(Companies::Grown);
    EnterShop(robot, SubForm::CreateSubForm(SubForm::TYPE_FURNITURE_SHOP));
    robot.Tap("収納");
    ConfirmEntry(robot, 0);
    robot.WaitUntil([] { return Office().GetState() == GameForm::STATE_INSTALL; });
    // The chosen piece reaches the office through this shared field, so it must be set by the time
    // the office is placing furniture.
    EXPECT_EQ(FurnitureData::selectFurnitureData_->category_, FurnitureData::CATEGORY_STORAGE);
    robot.Step(10);
    robot.Back();
    robot.WaitFor(SubForm::TYPE_FURNITURE_SHOP);
    // Going back without placing the piece must open the shop on the category that was left, not
    // on its first page.
    EXPECT_EQ(RefCast<SubForm>(robot.Top())->page_, FurnitureData::CATEGORY_STORAGE);
  });
}

TEST_F(ShopsTest, APieceThatHoldsPlansIsRemovedAfterTwoQuestions) {
  Play([](Robot& robot) {
    robot.Start();
    // A piece that raises the limit for plans, because removing such a piece asks a second time.
    ObjChip* tile = PlaceSmallPiece(robot, [](const FurnitureData& piece) { return piece.stockMaxUpValue_ > 0; });
    robot.Open(SubForm::CreateEquipMenu(tile));
    ConfirmEntry(robot, 0);
    robot.Tap("はい");
    // Waits for the second question, so that the next yes doesn't fall on the first. Until it is
    // answered the piece must still stand.
    robot.Step(20);
    EXPECT_TRUE(tile->HasObj());
    robot.Tap("はい");
    AwaitOffice(robot);
    EXPECT_FALSE(tile->HasObj());
  });
}

}  // namespace
