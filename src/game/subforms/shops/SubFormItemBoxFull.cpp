/*
 * Holds the player in a menu for as long as the item box overflows. Every update tests the
 * overflow before anything else, so it does not matter whether selling, using or expanding made
 * the room. The back key is not handled, which leaves closing with RESULT_FITS as the one way out.
 * Expanding takes a yes/no question first, and its answer is picked up from dialog_ in a later
 * update.
 */
#include "game/data/tables/Balance.h"
#include "game/model/company/Player.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/shops/ShopGoods.h"
#include "game/subforms/shops/ShopParts.h"
#include "resources/ResCom.h"

/// Stays open until the items fit into the box again, and offers the ways to get there.
class SubFormItemBoxFull final : public SubForm {
 public:
  SubFormItemBoxFull() : SubForm(TYPE_ITEM_BOX_FULL) {}

 private:
  enum Entry : int { ITEM_BOX_FULL_MENU_EXPAND, ITEM_BOX_FULL_MENU_USE, ITEM_BOX_FULL_MENU_SELL_ITEM, ENTRIES_NUM };
  struct Row {
    std::string_view caption, explanation;
  };
  static constexpr int RESULT_FITS = 1, WIPE_FRAMES = 4, CENTER_X = 99, ROW_Y = 38, PITCH = 29;
  // In the order of Entry, since select_ indexes this table too. The placeholder in the first
  // explanation is filled when it is drawn.
  static constexpr Row ITEM_BOX_FULL_STRS[ENTRIES_NUM]{
      {"ｱｲﾃﾑﾎﾞｯｸｽ 拡張", "ﾌﾟﾗｽ<0>個多く保管できます"},
      {"ｱｲﾃﾑを使う", "手持ちのｱｲﾃﾑを使います"},
      {"ｱｲﾃﾑを売却", "手持ちのｱｲﾃﾑを売却します"},
  };

  void UpdateMode() override { UpdateItemBoxFull(); }
  void DrawMode(Graphics& g) override { DrawItemBoxFull(g); }

  void UpdateItemBoxFull() {
    wipeRatio_ = Graph::Easing(0, 100, WIPE_FRAMES, wipeFrame_, 0);
    // Counts up after the ratio was worked out, so frames 0 to 4 are used in the first five
    // updates and the value then stays at 4.
    wipeFrame_ = std::min(wipeFrame_ + 1, WIPE_FRAMES);
    if (!apdat_->player_->ItemboxIsOverflowing()) {
      Pop(RESULT_FITS);
      return;
    }
    // Taken out so that one yes cannot pay twice.
    const Ref<SubForm> answer = std::exchange(dialog_, nullptr);
    if (answer && answer->GetResult() == AppData::YES) return Expand();

    StepSelection(*canvas_, select_, ENTRIES_NUM, Canvas::KEY_UP, Canvas::KEY_DOWN);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      OpenEntry();
    } else if (select_ == ITEM_BOX_FULL_MENU_EXPAND) {
      CommonSeb(RESCOM_SEB_COIN).Frame();
    }
    CommonSeb(RESCOM_SEB_FINGER).Frame();
  }

  void OpenEntry() {
    // The price serves both the coin check and the question, so the player is asked about the same
    // amount that was tested.
    const int coins = GetPurchaseCoins(PURCHASE_ITEM_BOX);
    if (select_ == ITEM_BOX_FULL_MENU_SELL_ITEM) {
      Push(CreateSubForm(TYPE_SELL_ITEM));
    } else if (select_ == ITEM_BOX_FULL_MENU_USE) {
      Push(CreateStaffList(STAFF_LIST_MODE_SELECT_USE_ITEM, nullptr, 0));
    } else if (IsItemBoxAtLimit()) {
      // The limit is tested before the coins, so nobody is sent to buy coins for an expansion that
      // cannot be had.
      Push(LT("ｱｲﾃﾑﾎﾞｯｸｽの容量が最大です。"));
    } else if (apdat_->player_->CheckCoin(coins)) {
      // Only asks; nothing is paid until the answer reaches Expand.
      Push(LT("コインを<0>枚消費して\nアイテム容量を拡張しますか？", coins), LT("はい\tいいえ"));
    } else {
      Push(New<BillingForm>(BillingForm::TYPE_GET_COIN_CHOICE));
    }
  }

  void Expand() {
    // The payment can still fail after the earlier coin check, and then leads to the billing form.
    // After a success this screen does not close by itself: if 7 items were over and the box grew
    // by 5, the next update would still find an overflow and keep the menu open.
    if (PurchaseWithCoins(PURCHASE_ITEM_BOX)) {
      ReserveAutoSave();
      Push(CreateShopBuy(PURCHASE_ITEM_BOX, -1));
    } else {
      Push(New<BillingForm>(BillingForm::TYPE_GET_COIN_CHOICE));
    }
  }

  void DrawItemBoxFull(Graphics& g) const {
    AppData::DrawMiniWindow(g, 198, 147, wipeRatio_);
    // Balances the clip left open by DrawMiniWindow, after the last entry and the explanation are
    // drawn.
    const Finally unclip([&] { g.PopClip(); });
    g.DrawString(LT("ｱｲﾃﾑﾎﾞｯｸｽがいっぱいです。"), CENTER_X, 8, Graphics::ANCHOR_CENTER, AppData::DEF_COLOR_WHITE);
    DrawItemStock(g, CENTER_X, 24, true);
    for (int entry = 0; entry < ENTRIES_NUM; ++entry) DrawEntry(g, entry);
    DrawSubMenuCursor(g, 15, ROW_Y + select_ * PITCH);
    g.DrawString(LT(ITEM_BOX_FULL_STRS[select_].explanation, Balance::EXPAND_ITEM_CAPACITY_NUM), CENTER_X, 127,
                 Graphics::ANCHOR_CENTER, AppData::Rgb(222, 255, 0));
  }

  void DrawEntry(Graphics& g, int entry) const {
    const int y = ROW_Y + entry * PITCH;
    g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], 17, y);
    g.DrawString(LT(ITEM_BOX_FULL_STRS[entry].caption), CENTER_X, y + 8, Graphics::ANCHOR_CENTER,
                 AppData::DEF_COLOR_WHITE);
    if (entry == ITEM_BOX_FULL_MENU_EXPAND) {
      DrawShopCoin(g, 150, y + 8, entry == select_);
      AppData::DrawPrice(g, GetPurchaseCoins(PURCHASE_ITEM_BOX), 163, y + 9, Graphics::ANCHOR_LEFT,
                         AppData::CURRENCY_COIN);
    }
    // Buttons are drawn while the window opens but take no taps until it is fully open.
    if (wipeRatio_ < 100) return;
    GameView::AddTouch(g, GameView::ID_LIST, 17, y, 169, 27, GameView::VALUE_SELECT | entry,
                       TouchOption::Create().Margin(0, 0, 0, 0));
  }

  // Not reset anywhere, so the opening plays once and not again on the return from a pushed
  // screen.
  int wipeFrame_ = 0;
};

Ref<SubForm> SubFormFactories::CreateItemBoxFull() { return New<SubFormItemBoxFull>(); }
