/*
 * Asks the player to confirm one coin purchase and carries it out. The select key tries to pay:
 * success stores the thanks screen in form_ and pushes it, while failure pushes the billing form
 * and leaves form_ null. UpdateBuyDialog closes the dialog as soon as it finds form_ set, so a
 * failed payment leads back here and a paid one does not. The title, picture and price height all
 * follow from kind_.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/model/company/Player.h"
#include "game/model/staff/Staff.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/shops/ShopGoods.h"
#include "game/subforms/shops/ShopParts.h"
#include "game/subforms/widgets/Boxes.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"
#include "resources/ResGame.h"
#include "resources/ResHuman.h"

/// Confirms a purchase with coins, makes it, and closes with its thanks.
class SubFormBuyDialog final : public SubForm {
 public:
  SubFormBuyDialog(PurchaseKind kind, int genreId) : SubForm(TYPE_BUY_DIALOG), kind_(kind), genreId_(genreId) {}

 private:
  static constexpr int BUY_DIALOG_WIN_W = 200, CENTER_X = BUY_DIALOG_WIN_W / 2, BUYERS_NUM = 4;

  void InitMode() override { InitBuyDialog(); }
  void UpdateMode() override { UpdateBuyDialog(); }
  void DrawMode(Graphics& g) override { DrawBuyDialog(g); }

  void InitBuyDialog() {
    wipeFrame_ = 0;
    // Emptied first, so that a repeated init does not add a second group to the figures already
    // standing there.
    buyers_.clear();
    for (int i = 0; i < BUYERS_NUM; ++i) {
      const bool isRight = i % 2 == 0;
      // Figures go alternately right and left of x 98 and move outwards in pairs: i = 0 to 3 gives
      // x 124, 72, 147 and 49.
      const int distance = 26 + i / 2 * 23;
      const Ref<Staff> buyer =
          AddRandomFigure(buyers_, apdat_->player_->GetRoom(0), isRight ? 98 + distance : 98 - distance, 69,
                          isRight ? RESHUMAN_SEB_WAIT_DOWN : RESHUMAN_SEB_WAIT_RIGHT);
      // Without another figure the row simply stays shorter; those added before remain.
      if (!buyer) return;
    }
  }

  void UpdateBuyDialog() {
    // form_ is only set after a successful payment, so this never closes a dialog that is still
    // waiting for an answer.
    if (form_) {
      Pop();
      return;
    }
    EaseWipe(wipeFrame_, 0);
    AdvanceFigures(buyers_);
    CommonSeb(RESCOM_SEB_COIN).Frame();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      Buy();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void Buy() {
    if (PurchaseWithCoins(kind_, genreId_)) {
      // Reserved only once the coins have been spent, so a refused purchase asks for no save.
      ReserveAutoSave();
      form_ = CreateShopBuy(kind_, genreId_);
      Push(form_);
    } else {
      Push(New<BillingForm>(BillingForm::TYPE_GET_COIN_CHOICE));
    }
  }

  void DrawBuyDialog(Graphics& g) const {
    AppData::DrawMiniWindow(g, BUY_DIALOG_WIN_W, 152, wipeRatio_);
    // This method pushes no clip itself; the pop balances the one DrawMiniWindow leaves open, and
    // the guard runs it after the last draw.
    const Finally unclip([&] { g.PopClip(); });
    Lib::DrawRepeatImageW(g, apdat_->resCom_->img[RESCOM_IMG_OFFICE_BACK01], 2, 32, BUY_DIALOG_WIN_W - 4);
    DrawFigures(g, buyers_, 2, 32);
    DrawShopPlate(g, Title());
    DrawGoods(g);

    const int price = GetPurchaseCoins(kind_, genreId_);
    const int y = kind_ == PURCHASE_SPEED_DEVELOP ? 83 : kind_ == PURCHASE_GENRE ? 98 : 101;
    // Centres coin and number as one block, with 15 pixels for the coin. A number 25 wide gives
    // (25 + 15) / 2 = 20, so the coin starts at x 80 and the number ends at 120.
    const int halfWidth = (AppData::NumImageWidth(price, RESCOM_SEB_NUM_BLUE) + 15) / 2;
    DrawShopCoin(g, CENTER_X - halfWidth, y, true);
    AppData::DrawPrice(g, price, CENTER_X + halfWidth, y + 1, Graphics::ANCHOR_RIGHT, AppData::CURRENCY_COIN);
    DrawButton(g, LT("実行!"), CENTER_X, 115, 80, 0, true);
  }

  std::string Title() const {
    switch (kind_) {
      case PURCHASE_ITEM:
        break;
      case PURCHASE_STAMINA:
        return LT("スタミナを回復");
      case PURCHASE_ITEM_BOX:
        return LT("ｱｲﾃﾑﾎﾞｯｸｽ +<0>個拡張", Balance::EXPAND_ITEM_CAPACITY_NUM);
      case PURCHASE_GENRE:
        // The inner text builds the genre's label, which then fills the placeholder of the outer
        // one.
        return LT("<0>の購入", LT("ｼﾞｬﾝﾙ <0>", dataMan_->ideaData_.NameOf(genreId_)));
      case PURCHASE_SPEED_DEVELOP:
        return LT("スピード開発の補充");
    }
    // Reached for PURCHASE_ITEM, which gets an empty title.
    return {};
  }

  // Kinds without a branch here show just the background, the figures and the price.
  void DrawGoods(Graphics& g) const {
    if (kind_ == PURCHASE_ITEM_BOX) {
      DrawBox(g, CENTER_X - 34, 43, 68, 16, AppData::Rgb(189, 190, 189), AppData::Rgb(239, 239, 239));
      DrawItemStock(g, CENTER_X, 46);
    } else if (kind_ == PURCHASE_GENRE) {
      AppData::DrawIdeaCard(g, genreId_, 84, 47, true);
    } else if (kind_ == PURCHASE_SPEED_DEVELOP) {
      apdat_->resGame_->DrawSebAnchor(g, CENTER_X, 48, RESGAME_SEB_SPEED_DEVELOP_BUTTON, 0, Graphics::ANCHOR_CENTER);
      AppData::DrawNumImage(g, "×" + std::to_string(Balance::SPEED_DEVELOP_CHARGES), RESCOM_SEB_NUM4, 117, 58,
                            Graphics::ANCHOR_LEFT);
    }
  }

  const PurchaseKind kind_;
  const int genreId_;
  int wipeFrame_ = 0;
  Figures buyers_;
};

Ref<SubForm> SubFormFactories::CreateBuyDialog(PurchaseKind kind, int genreId) {
  return New<SubFormBuyDialog>(kind, genreId);
}
