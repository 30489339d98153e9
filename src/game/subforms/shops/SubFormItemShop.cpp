/*
 * Runs the screen where stocked items are picked and paid for. Each update first takes the answer
 * of the dialog pushed earlier, and a YES goes to Accept before scrolling or keys are looked at.
 * Order carries a purchase through its checks and may stop to ask a question. Accept then calls it
 * again with the confirmation, or opens the coin store or the box purchase. The view mode sits in
 * the save data, and the column count, the grid position and the cell drawing all follow from it.
 */
#include "game/data/tables/company/ItemData.h"
#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/shops/ItemGridSubForm.h"
#include "game/subforms/shops/ShopGoods.h"
#include "game/subforms/shops/ShopParts.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"

/// Sells today's stock of items, shown as icons or as wide boxes.
class SubFormItemShop final : public ItemGridSubForm {
 public:
  SubFormItemShop() : ItemGridSubForm(TYPE_ITEM_SHOP) {}

 private:
  enum View : int { ITEM_SHOP_MODE_ICON_LIST, ITEM_SHOP_MODE_BOX_LIST };
  // Stored in dialogId_ by Ask, so that Accept can tell which question got the YES.
  enum Question : int { ASK_PAY_COINS = 97, ASK_GO_TO_STORE, ASK_EXPAND };

  void InitMode() override { InitItemShop(); }
  void UpdateMode() override { UpdateItemShop(); }
  void DrawMode(Graphics& g) override { DrawItemShop(g); }

  // The mode is read from the save on each call, so nothing in the form has to be kept in step
  // with it except numMaxViewW_ and the scroll values.
  bool ShowsBoxes() const { return apdat_->save_->ints[AppData::SAVEI_ITEM_SHOP_LIST_MODE] == ITEM_SHOP_MODE_BOX_LIST; }
  int ColumnsOfView() const { return ShowsBoxes() ? 1 : COLUMNS; }
  static bool CostsCoins(const ItemData& item) { return item.currency_ == ItemData::CURRENCY_COIN; }
  bool CanPay(const ItemData& item) const {
    return CostsCoins(item) ? apdat_->player_->CheckCoin(item.GetPrice())
                            : apdat_->player_->CheckMoney(item.GetPrice());
  }

  void InitItemShop() {
    SetUnits(GetSaleItemList(), ColumnsOfView());
    // The regular greeting is tried only when the first-visit event did not start.
    if (!StartEvent(EventIds::EV_FIRST_ITEM_SHOP_SELECT)) StartEvent(EventIds::EV_ITEM_SHOP_SELECT);
  }

  void UpdateItemShop() {
    // Emptying dialog_ makes one answer count once; otherwise the same YES would be accepted again
    // on the next update. An answer other than YES falls through to the normal handling.
    const Ref<SubForm> answer = std::exchange(dialog_, nullptr);
    if (answer && answer->GetResult() == AppData::YES) return Accept(answer->dialogId_);
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    CommonSeb(RESCOM_SEB_COIN).Frame();
    ScrollGrid();

    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (ItemData* item = SelectedItem()) Order(*item, false);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      StartEvent(EventIds::EV_ITEM_SHOP_CLOSE);
      Pop();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_CHANGE)) {
      SwitchView();
    }
  }

  void Ask(Question question, std::string_view text) {
    Push(text, LT("はい\tいいえ"));
    dialog_->dialogId_ = question;
  }

  // The dialog keeps just the question id, so paying relies on the selection still resting on the
  // item that was asked about.
  void Accept(int question) {
    if (question == ASK_PAY_COINS) Order(*SelectedItem(), true);
    if (question == ASK_GO_TO_STORE) Push(New<BillingForm>(BillingForm::TYPE_COIN_SHOP));
    if (question == ASK_EXPAND) Push(CreateBuyDialog(PURCHASE_ITEM_BOX));
  }

  // The checks run from cheapest to final: enough funds, then consent for coins, then room in the
  // box. A coin item therefore passes through twice, first with isConfirmed false to ask and then
  // with true to buy, and the funds are checked both times. Money items are bought at once.
  void Order(ItemData& item, bool isConfirmed) {
    if (!CanPay(item)) return CostsCoins(item) ? OpenStoreForLackingCoins() : StartEventNoMoney(item.GetPrice());
    if (CostsCoins(item) && !isConfirmed) return Ask(ASK_PAY_COINS, LT("<0>を\nコインで購入します", item.name_));
    // Buy comes before the charge, so a refusal leads to the offer of a larger box with nothing
    // paid.
    if (!item.Buy()) return OfferLargerBox();
    CostsCoins(item) ? apdat_->player_->UseCoin(item.GetPrice()) : apdat_->player_->UseMoney(item.GetPrice());
    ReserveAutoSave();
    // The grid holds pointers to the items, so item.id_ can still be read after the unit is gone.
    RemoveUnit(&item);
    Push(CreateShopBuy(PURCHASE_ITEM, item.id_));
  }

  // A box at its limit ends with a message. Otherwise the coins decide between two questions,
  // whose YES comes back through Accept.
  void OfferLargerBox() {
    const int coins = GetPurchaseCoins(PURCHASE_ITEM_BOX);
    if (IsItemBoxAtLimit()) {
      Push(LT("ｱｲﾃﾑﾎﾞｯｸｽの容量が最大です。"));
    } else if (apdat_->player_->CheckCoin(coins)) {
      Ask(ASK_EXPAND, LT("容量がいっぱいです。\nコインを<0>枚消費して\nアイテム容量を拡張しますか？", coins));
    } else {
      Ask(ASK_GO_TO_STORE, LT("容量がいっぱいです。\n拡張にはコインが<0>枚必要です。\n買いに行きますか？", coins));
    }
  }

  // Keeps the same item selected while the layout changes. With select_ 7, one column gives cursor
  // x 7 % 1 = 0 and y 7 / 1 = 7, so touchScroll_ starts at -7 * PITCH_Y.
  void SwitchView() {
    apdat_->save_->ints[AppData::SAVEI_ITEM_SHOP_LIST_MODE] =
        ShowsBoxes() ? ITEM_SHOP_MODE_ICON_LIST : ITEM_SHOP_MODE_BOX_LIST;
    // Needs the new mode already written to the save, since ColumnsOfView reads it from there.
    numMaxViewW_ = ColumnsOfView();
    cursorPos_ = {select_ % numMaxViewW_, select_ / numMaxViewW_};
    touchScrollSpeed_ = touchScrollDecimal_ = 0;
    touchScroll_ = -cursorPos_.y * PITCH_Y;
    ClampListScroll();
    // Taken from the clamped pixel offset, so the row scroll agrees with the touch scroll near the
    // end of the list.
    scrollValue_ = -touchScroll_ / PITCH_Y;
  }

  void DrawItemShop(Graphics& g) {
    const ItemData* item = SelectedItem();
    DrawShopWindow(g, 196, AppData::INFO_BAR_COLOR_ORANGE);
    DrawTalkChara(g, AppData::IsEn() ? 17 : 21, 26, TalkData::TYPE_RIRADIVA, 0, Graphics::FLIP_HORIZONTAL);
    g.SetColor(AppData::DEF_COLOR_DARK_BROWN);
    g.DrawString(LT("お得ショップへようこそ"), 112, 3, Graphics::ANCHOR_CENTER);
    if (item && item->IsTimeLimited()) {
      g.DrawString2(LT("ｺﾁﾗ<co=000000><0>限定</co>の商品です", LT(AppData::DATE_TERM_STRS.at(item->terms_))), 112, 19,
                    Graphics::ANCHOR_CENTER);
    }

    DrawGrid(g, 39);
    AppData::DrawInfoBar(g, -3, 158, 230, 39, AppData::INFO_BAR_COLOR_ORANGE);
    if (item) {
      DrawItemDetails(g, *item, DescribeEffect(*item), AppData::DEF_COLOR_DARK_BROWN);
      DrawPriceTag(g, item->GetPrice(), item->currency_, 221, 165);
    } else if (ShowsBoxes()) {
      g.SetColor(AppData::DEF_COLOR_WHITE);
      Lib::DrawString2(g, LT("アイテムが品切れです"), 2, 36, 224, 122, SHOP_TEXT_CENTERED);
    } else {
      DrawEmptyNotice(g, LT("アイテムが品切れです"));
    }
    DrawHoldings(g, item);
  }

  void DrawCell(Graphics& g, ItemData& item, int x, int y, bool isSelected) override {
    // Drawing a cell is what marks its item as found here, so stock that has not been scrolled
    // into view stays unmarked.
    item.find_ = true;
    ItemGridSubForm::DrawCell(g, item, x, y, isSelected);
    if (ShowsBoxes()) DrawItemDataBox(g, item, x + CELL_W, y);
    // The shade covers the whole row in box view and just the icon cell otherwise. It goes over
    // the item but under the time limit mark and the coin price, which stay bright.
    if (!CanPay(item)) Lib::FillRectAlpha(g, x, y, ShowsBoxes() ? GRID_W : CELL_W, CELL_H);
    if (item.IsTimeLimited()) apdat_->resCom_->DrawSeb(g, x - 1, y - 2, RESCOM_SEB_TIME_LIMIT);
    if (isSelected && CostsCoins(item)) DrawPriceTag(g, item.GetPrice(), item.currency_, x + 26, y + 21);
  }

  static void DrawItemDataBox(Graphics& g, const ItemData& item, int x, int y) {
    DrawBox(g, x, y, GRID_W - CELL_W, CELL_H, AppData::Rgb(50, 110, 185), AppData::Rgb(72, 155, 255));
    g.SetColor(AppData::DEF_COLOR_WHITE);
    g.DrawText(item.name_, x + 6, y + 3, 92);
    g.DrawString(LT("所持"), x + 123, y + 19, Graphics::ANCHOR_RIGHT);
    g.DrawString(item.num_, x + 146, y + 19, Graphics::ANCHOR_RIGHT);
    DrawPriceTag(g, item.GetPrice(), item.currency_, x + 146, y + 5);
  }

  static void DrawHoldings(Graphics& g, const ItemData* item) {
    DrawBox(g, -3, 197, 230, 19, AppData::Rgb(189, 190, 189), AppData::Rgb(239, 239, 239));
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawString(LT("所持"), 9, 207, Graphics::ANCHOR_MIDDLE);
    g.DrawString(LT("ｱｲﾃﾑﾎﾞｯｸｽ"), 82, 207, Graphics::ANCHOR_MIDDLE);
    // The held count needs a selected item, while the box stock beside it is shown even with an
    // empty shelf.
    if (item) AppData::DrawNumImage(g, item->num_, RESCOM_SEB_NUM_BLUE, 52, 202, Graphics::ANCHOR_CENTER);
    DrawItemStock(g, 182, 202);
  }
};

Ref<SubForm> NewSubFormItemShop() { return New<SubFormItemShop>(); }
