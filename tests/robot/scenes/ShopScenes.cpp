/*
 * Visits the shops for items, genres, furniture and floors, with their dialogs for buying and
 * selling. ShopScene enters the shop through EnterShop with a screen that is made when the scene
 * runs. Scenes that need another tap, or open a screen without entering a shop, are written out in
 * full.
 */
#include "game/data/tables/company/FurnitureData.h"
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/games/IdeaData.h"
#include "game/model/company/Player.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/shops/ShopGoods.h"
#include "robot/Scene.h"
#include "robot/Shopping.h"
#include "robot/Staffing.h"

namespace {

// The maker is called inside the scene, after the company is ready, because it may read current
// data, such as the first genre on sale.
Scene ShopScene(std::string name, std::function<Ref<SubForm>()> create, CompanyMaker company = Companies::Grown) {
  return {std::move(name), company, [=](Robot& robot) { EnterShop(robot, create()); }};
}

// For screens that need nothing but their type. It wraps the type in a maker and hands over to the
// other ShopScene.
Scene ShopScene(std::string name, int type, CompanyMaker company = Companies::Grown) {
  return ShopScene(
      std::move(name), [=] { return SubForm::CreateSubForm(type); }, company);
}

// Where FillShop, EmptyShop or EmptyItemBox is passed, it takes the place of Companies::Grown and
// doesn't run in addition to it.
const Scenes SHOP_SCENES{
    ShopScene("shops-counter", SubForm::TYPE_ITEM_SHOP_MENU),
    ShopScene("shops-items", SubForm::TYPE_ITEM_SHOP, [](Robot&) { FillShop(); }),
    {"shops-item-boxes", [](Robot&) { FillShop(); },
     [](Robot& robot) {
       EnterShop(robot, SubForm::CreateSubForm(SubForm::TYPE_ITEM_SHOP));
       // The "switch" button changes the view, so it can be tapped only once the shop is open.
       robot.Tap("切替");
     }},
    ShopScene("shops-sold-out", SubForm::TYPE_ITEM_SHOP, [](Robot&) { EmptyShop(); }),
    ShopScene("shops-sell", SubForm::TYPE_SELL_ITEM),
    ShopScene("shops-sell-nothing", SubForm::TYPE_SELL_ITEM, [](Robot&) { EmptyItemBox(); }),
    ShopScene("shops-genres", SubForm::TYPE_GENRE_SHOP),
    ShopScene("shops-buy-genre",
              [] { return SubForm::CreateBuyDialog(SubForm::PURCHASE_GENRE, GetSaleGenreList()[0]->id_); }),
    ShopScene(
        "shops-buy-box", [] { return SubForm::CreateBuyDialog(SubForm::PURCHASE_ITEM_BOX); }, Companies::New),
    ShopScene(
        "shops-buy-speed", [] { return SubForm::CreateBuyDialog(SubForm::PURCHASE_SPEED_DEVELOP); }, Companies::New),
    {"shops-thanks", Companies::New,
     [](Robot& robot) { robot.Open(SubForm::CreateShopBuy(SubForm::PURCHASE_ITEM, 0)); }},
    ShopScene("shops-decorate", SubForm::TYPE_ROOM_DECORATION),
    ShopScene("shops-furniture", SubForm::TYPE_FURNITURE_SHOP),
    ShopScene(
        "shops-add-floor", [] { return SubForm::CreateAdditionFloor(SubForm::ADDITION_FLOOR_MODE_ADD, 1); },
        Companies::New),
    ShopScene("shops-remodel", [] { return SubForm::CreateAdditionFloor(SubForm::ADDITION_FLOOR_MODE_EVOLUTION, 0); }),
    ShopScene("shops-equip-list", SubForm::TYPE_EQUIP_LIST),
    {"shops-equip-menu", Companies::New,
     [](Robot& robot) {
       // The condition accepts any furniture, so the choice is left to PlaceSmallPiece.
       robot.Open(SubForm::CreateEquipMenu(PlaceSmallPiece(robot, [](const FurnitureData&) { return true; })));
     }},
    {"shops-box-full", Companies::New,
     [](Robot& robot) {
       SetCoins(robot, 4);
       // Adds one more than fits. With room for 50 and 20 in stock, 50 - 20 + 1 = 31 are added,
       // which makes 51.
       Item(0)->Add(robot.Company().GetItemCapacity() - robot.Company().GetItemStock() + 1, true);
       robot.Open(SubForm::CreateItemBoxFull());
     },
     [](Robot& robot) {
       // Leaves by way of the offer to enlarge the box and confirms it with "yes", as the box
       // holds too much.
       robot.Tap("ｱｲﾃﾑﾎﾞｯｸｽ 拡張");
       robot.Tap("はい");
       robot.Leave();
     }},
};

}  // namespace
