/*
 * Lists the items the company holds and turns them into money one piece at a time. A selected item
 * is sold at once or, from a certain rank up, after a YES to a dialog kept in form_. Both ways end
 * in Sell, which lowers the count, pays, and takes one cell out of the grid.
 */
#include "game/data/tables/company/ItemData.h"
#include "game/model/company/Player.h"
#include "game/subforms/Screen.h"
#include "game/subforms/shops/ItemGridSubForm.h"
#include "game/subforms/shops/ShopParts.h"
#include "game/subforms/training/Bills.h"
#include "game/subforms/widgets/PowerUps.h"
#include "resources/ResCom.h"
#include "resources/ResEffect.h"

/// Buys the company's items back for money.
class SubFormSellItem final : public ItemGridSubForm {
 public:
  SubFormSellItem() : ItemGridSubForm(TYPE_SELL_ITEM) {}

 private:
  void InitMode() override { InitSellItem(); }
  void UpdateMode() override { UpdateSellItem(); }
  void DrawMode(Graphics& g) override { DrawSellItem(g); }

  void InitSellItem() {
    Array<ItemData*> units;
    // Each piece gets its own cell, so a count of 3 inserts the same pointer three times. The max
    // keeps a negative count from turning into a huge insert.
    for (ItemData* item : GetItemList(ITEM_LIST_TYPE_HAVE)) units.insert(units.end(), std::max(item->num_, 0), item);
    SetUnits(std::move(units), COLUMNS);
  }

  void UpdateSellItem() {
    // Taken out of form_ so that one YES sells one piece.
    const Ref<MyFormBase> answer = std::exchange(form_, nullptr);
    if (answer && answer->GetResult() == AppData::YES) return Sell(*SelectedItem());
    ScrollGrid();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (ItemData* item = SelectedItem()) item->rank_ >= ItemData::PRECIOUS_RANK ? AskFirst(*item) : Sell(*item);
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    } else {
      CommonSeb(RESCOM_SEB_FINGER).Frame();
    }
  }

  void AskFirst(ItemData& item) {
    form_ = CreateAttentionDialog(ATTENTION_DIALOG_TYPE_SELL_ITEM, LT("アイテムの売却"),
                                  LT("<co=ff0000>☆３以上のアイテムです。\nよろしいですか？</co>"), &item);
    Push(form_);
  }

  void Sell(ItemData& item) {
    item.Sub(1);
    apdat_->player_->AddMoney(item.GetSellPrice());
    ReserveAutoSave();
    // The effect is placed before RemoveUnit, while select_ still stands for the cell being sold.
    apdat_->AddEffect(effects::FireFlower{CellX(select_) + 17, CellY(select_) + 15, RESEFFECT_SEB_EFFECT00},
                      AppData::FORMID_SUB);
    RemoveUnit(&item);
    // Once the remaining pieces fit exactly one page, the grid returns to its unscrolled start
    // with the first cell selected.
    if (numElements_ == ROWS * COLUMNS) cursorPos_.x = cursorPos_.y = select_ = scrollValue_ = touchScroll_ = 0;
    apdat_->PlayChime();
  }

  void DrawSellItem(Graphics& g) {
    DrawShopWindow(g, 196, AppData::INFO_BAR_COLOR_BLUE);
    DrawShopTitle(g, LT("売却する"));
    DrawGrid(g, 38);
    AppData::DrawInfoBar(g, -3, 158, 230, 39);

    const ItemData* item = SelectedItem();
    if (!item) return DrawEmptyNotice(g, LT("アイテムはありません"));
    const std::string effect = DescribeEffect(*item);
    // The note on reinforcing ideas fills in only where the item has no effect text of its own.
    DrawItemDetails(g, *item, effect.empty() && item->Check(ItemData::FLAG_REINFORCE) ? LT("ｱｲﾃﾞｱ強化に使用") : effect);
    DrawBill(g, item->GetSellPrice(), 221, 165);
  }
};

Ref<SubForm> NewSubFormSellItem() { return New<SubFormSellItem>(); }
