/*
 * Shows the counter with its five buttons and leads to buying, selling, stamina and box space. One
 * table, BUTTONS, gives each entry its texts, place and handler, so keys, touch areas and drawing
 * share a single index, select_. Glances at the two shelves are taken on entry and again after a
 * shelf was opened, and they decide the new marks and the shading. Entries paid in coins first
 * check their own limit, then the purse, before a purchase dialog or the billing form is pushed.
 */
#include <array>

#include "game/data/tables/events/EventIds.h"
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/shops/ShopGoods.h"
#include "game/subforms/shops/ShopParts.h"
#include "game/subforms/widgets/Balloons.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"

/// The counter of the bargain shop.
class SubFormItemShopMenu final : public SubForm {
 public:
  SubFormItemShopMenu() : SubForm(TYPE_ITEM_SHOP_MENU) {}

 private:
  enum Entry : int { ENTRY_ITEMS, ENTRY_GENRES, ENTRY_STAMINA, ENTRY_ITEM_BOX, ENTRY_SELL, ENTRIES_NUM };
  // Drawing unpacks these fields by position with a structured binding, so their order matters
  // there as well as in the table.
  struct Button {
    std::string_view caption, explanation;
    void (SubFormItemShopMenu::*open)();
    int x, y, height;
  };
  static const std::array<Button, ENTRIES_NUM> BUTTONS;
  static constexpr int WIDTH = 240, HEIGHT = 189, BUTTON_W = 108;

  void InitMode() override { CheckShelves(); }
  void UpdateMode() override { UpdateItemShopMenu(); }
  void DrawMode(Graphics& g) override { DrawItemShopMenu(g); }

  static bool CostsCoins(int entry) { return entry == ENTRY_STAMINA || entry == ENTRY_ITEM_BOX; }
  // Meant for entries that pass CostsCoins; everything except stamina comes out as the item box.
  static PurchaseKind PurchaseOf(int entry) { return entry == ENTRY_STAMINA ? PURCHASE_STAMINA : PURCHASE_ITEM_BOX; }

  // Keeps the results in fields so that drawing can read them each frame without looking through
  // the shelves again.
  void CheckShelves() {
    items_ = GlanceAtItems();
    genres_ = GlanceAtGenres();
  }

  void UpdateItemShopMenu() {
    CommonSeb(RESCOM_SEB_FINGER).Frame();
    CommonSeb(RESCOM_SEB_AVATAR_PARTS_FRAME).Frame();
    // OpenShelf leaves the opened shop in form_. Taking it out here refreshes the glances once per
    // visit, since buying there can empty a shelf or use up its new goods.
    if (std::exchange(form_, nullptr)) CheckShelves();
    // Both key pairs walk the same index through the table, so left and right do not follow the
    // two columns on the screen.
    StepSelection(*canvas_, select_, ENTRIES_NUM, Canvas::KEY_UP, Canvas::KEY_DOWN);
    StepSelection(*canvas_, select_, ENTRIES_NUM, Canvas::KEY_LEFT, Canvas::KEY_RIGHT);

    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      (this->*BUTTONS[select_].open)();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      apdat_->player_->NoteMenuLeft(Player::MENU_ITEM_SHOP);
      Pop();
    } else if (CostsCoins(select_)) {
      // The coin animation advances only while an entry with a coin price is selected.
      CommonSeb(RESCOM_SEB_COIN).Frame();
    }
  }

  void BuyItems() { OpenShelf(TYPE_ITEM_SHOP); }
  void BuyGenres() { OpenShelf(TYPE_GENRE_SHOP); }
  void SellItems() { Push(CreateSubForm(TYPE_SELL_ITEM)); }

  void OpenShelf(int type) {
    form_ = CreateSubForm(type);
    Push(form_);
  }

  // Full stamina starts an event instead of a purchase, so no coins go on a recovery that would
  // add nothing.
  void RecoverStamina() {
    if (!apdat_->player_->IsMaxStamina()) return BuyWithCoins(PURCHASE_STAMINA);
    StartEvent(EventIds::EV_STAMINA_IS_MAX);
  }

  void ExpandItemBox() {
    if (!IsItemBoxAtLimit()) return BuyWithCoins(PURCHASE_ITEM_BOX);
    Push(LT("ｱｲﾃﾑﾎﾞｯｸｽの容量が最大です。"));
  }

  // Expects the caller to have ruled out a full gauge or a box at its limit, because only the
  // coins are checked here.
  void BuyWithCoins(PurchaseKind kind) {
    if (apdat_->player_->CheckCoin(GetPurchaseCoins(kind))) {
      Push(CreateBuyDialog(kind));
    } else {
      Push(New<BillingForm>(BillingForm::TYPE_GET_COIN_CHOICE));
    }
  }

  void DrawItemShopMenu(Graphics& g) const {
    AppData::SetOffsetPosCenter(g, VIEW_W, HEIGHT);
    DrawItemShopMenuBg(g);
    // The background is placed by the full view width, but BUTTONS holds positions inside a
    // centred area 240 wide, so the offset must change before anything else is drawn.
    AppData::SetOffsetPosCenter(g, WIDTH, HEIGHT);
    apdat_->resCom_->DrawSeb(g, 10, 5, RESCOM_SEB_ITEM_SHOP_COUNTER);
    DrawTalkChara(g, 68, 34, TalkData::TYPE_RIRADIVA, 0, Graphics::FLIP_HORIZONTAL);
    DrawFukidashi3(g, LT("いらっしゃいませ"), 28, 13, 69, Graphics::ANCHOR_CENTER, Graphics::FLIP_HORIZONTAL, 46);

    for (int entry = 0; entry < ENTRIES_NUM; ++entry) DrawItemShopMenuButton(g, entry);
    const Button& chosen = BUTTONS[select_];
    // Drawn after all buttons so that no neighbour covers it. The button at 10, 42 with height 51
    // gets a frame at 8, 40 that is 110 wide and 54 high.
    DrawCursorRect(g, chosen.x - 2, chosen.y - 2, BUTTON_W + 2, chosen.height + 3);

    AppData::DrawGradationBox3(g, WIDTH / 2 - 114, 193, 228, 22, {{255, 255, 255}}, {3, 169, 255}, {0, 126, 186});
    g.DrawString(LT(chosen.explanation), WIDTH / 2, 204, SHOP_TEXT_CENTERED, AppData::DEF_COLOR_WHITE);
  }

  // Each fill leaves the edge of the one before it visible: rows 0 and 189 stay pale, rows 1 and
  // 188 brown, and the gradient takes rows 2 to 187.
  void DrawItemShopMenuBg(Graphics& g) const {
    g.FillRect(0, 0, VIEW_W, HEIGHT + 1, AppData::Rgb(241, 247, 255));
    g.FillRect(0, 1, VIEW_W, HEIGHT - 1, AppData::Rgb(159, 94, 43));
    AppData::FillRect(g, 0, 2, VIEW_W, HEIGHT - 3, AppData::Rgb(255, 235, 187), AppData::Rgb(255, 217, 97), 5);
  }

  void DrawItemShopMenuButton(Graphics& g, int entry) const {
    ResourceManager& common = *apdat_->resCom_;
    const auto& [caption, explanation, open, x, y, height] = BUTTONS[entry];
    const bool isSelected = entry == select_;
    const int centerX = x + BUTTON_W / 2;

    common.DrawSeb(g, x, y, RESCOM_SEB_ITEM_SHOP_BUTTON, entry == ENTRY_SELL ? 1 : 0);
    // The entry number doubles as the icon frame, so reordering Entry also changes the pictures.
    // Selling shows the item stock in place of an icon.
    entry == ENTRY_SELL
        ? DrawItemStock(g, centerX, y + 5)
        : common.DrawSebAnchor(g, centerX, y + 5, RESCOM_SEB_ITEM_SHOP_ICON, entry, Graphics::ANCHOR_CENTER);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawStringBold(LT(caption), centerX, y + height - 16, AppData::DEF_COLOR_WHITE, Graphics::ANCHOR_CENTER);
    if (CostsCoins(entry)) {
      DrawShopCoin(g, x + 80, y + 6, isSelected);
      AppData::DrawPrice(g, GetPurchaseCoins(PurchaseOf(entry)), x + 101, y + 7, Graphics::ANCHOR_RIGHT,
                         AppData::CURRENCY_COIN);
    }
    const bool isNew =
        (entry == ENTRY_ITEMS && items_.hasUnknownGoods) || (entry == ENTRY_GENRES && genres_.hasUnknownGoods);
    if (isNew) common.DrawSeb(g, x + 3, y + 4, RESCOM_SEB_MENU_NEW);
    // Shading is only a hint. The touch area is still added, and choosing a shaded entry runs its
    // handler, which can explain the refusal.
    if (!HasOffer(entry)) Lib::FillRectAlpha(g, x, y, entry == ENTRY_STAMINA ? BUTTON_W - 1 : BUTTON_W, height);
    GameView::AddTouch(g, GameView::ID_LIST, x, y, BUTTON_W, height, GameView::VALUE_SELECT | entry,
                       TouchOption::Create().Margin(0, 0, 0, 0));
  }

  // ENTRIES_NUM is listed so that the switch names every enumerator; it ends in false like any
  // value outside the enum.
  bool HasOffer(int entry) const {
    switch (static_cast<Entry>(entry)) {
      case ENTRY_ITEMS:
        return items_.hasGoods;
      case ENTRY_GENRES:
        return genres_.hasGoods;
      case ENTRY_STAMINA:
        return !apdat_->player_->IsMaxStamina();
      case ENTRY_ITEM_BOX:
        return !IsItemBoxAtLimit();
      case ENTRY_SELL:
        return apdat_->player_->GetItemStock() > 0;
      case ENTRIES_NUM:
        break;
    }
    return false;
  }

  ShelfGlance items_, genres_;
};

// Rows must stay in the order of Entry, which indexes them. With BUTTON_W at 108 the columns at 10
// and 121 leave a gap of 3, as do the rows at 42, 96 and 150.
const std::array<SubFormItemShopMenu::Button, SubFormItemShopMenu::ENTRIES_NUM> SubFormItemShopMenu::BUTTONS{{
    {"アイテムを買う", "ステキな商品を販売中", &SubFormItemShopMenu::BuyItems, 10, 42, 51},
    {"ジャンルを買う", "ステキなｱｲﾃﾞｱを販売中", &SubFormItemShopMenu::BuyGenres, 121, 42, 51},
    {"スタミナを回復", "ｺｲﾝを消費してｽﾀﾐﾅ回復", &SubFormItemShopMenu::RecoverStamina, 10, 96, 51},
    {"ｱｲﾃﾑﾎﾞｯｸｽ 拡張", "ｺｲﾝを消費してｱｲﾃﾑ容量拡張", &SubFormItemShopMenu::ExpandItemBox, 121, 96, 51},
    {"売却する", "アイテムを売却します", &SubFormItemShopMenu::SellItems, 121, 150, 34},
}};

Ref<SubForm> NewSubFormItemShopMenu() { return New<SubFormItemShopMenu>(); }
