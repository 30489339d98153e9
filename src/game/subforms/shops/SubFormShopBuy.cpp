/*
 * Thanks the player after a purchase with a strip that opens from its middle and closes on select
 * or back. The purchase kind picks the text and decides whether an item icon is shown. The chime
 * is played once on entry, and the strip itself changes no purchase data.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/DataManager.h"
#include "game/data/tables/events/TalkData.h"
#include "game/subforms/Screen.h"
#include "game/subforms/shops/ShopGoods.h"
#include "game/subforms/shops/ShopParts.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"

/// The strip that thanks for a purchase.
class SubFormShopBuy final : public SubForm {
 public:
  SubFormShopBuy(PurchaseKind kind, int boughtId) : SubForm(TYPE_SHOP_BUY), kind_(kind), boughtId_(boughtId) {}

 private:
  static constexpr int WIDTH = 230, HEIGHT = 39;

  void InitMode() override { apdat_->PlayChime(); }
  void UpdateMode() override { UpdateShopBuy(); }
  void DrawMode(Graphics& g) override { DrawShopBuy(g); }

  void UpdateShopBuy() {
    StepWipe();
    CommonSeb(RESCOM_SEB_COIN).Frame();
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT) || AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) Pop();
  }

  void DrawShopBuy(Graphics& g) const {
    AppData::SetOffsetPosCenter(g, WIDTH, HEIGHT);
    {
      const ClipGuard clip(g);
      // Grows the visible band from the centre line. At a ratio of 50 it starts at 19 - 50 * 39 /
      // 200 = 10 and is 50 * 39 / 100 = 19 high; at 100 no clip is needed.
      if (wipeRatio_ < 100) g.ClipRect(0, HEIGHT / 2 - wipeRatio_ * HEIGHT / 200, WIDTH, wipeRatio_ * HEIGHT / 100);
      AppData::DrawInfoBar(g, 0, 0, WIDTH, HEIGHT, AppData::INFO_BAR_COLOR_YELLOW);
      DrawTalkChara(g, 23, 29, TalkData::TYPE_RIRADIVA, 0, Graphics::FLIP_HORIZONTAL);
      if (kind_ == PURCHASE_ITEM) AppData::DrawItemIcon(g, boughtId_, 188, 5);
    }
    // Drawn after the clip guard has ended, so the wipe does not cut the text.
    TextLayout::Draw(g, LT("ありがとうございます") + "<br>" + DescribePurchase(), 30, 5, 170, 29,
                     AppData::DEF_COLOR_BLACK, 1, SHOP_TEXT_CENTERED);
    GameView::AddTouch(GameView::ID_DLGCMD);
  }

  std::string DescribePurchase() const {
    switch (kind_) {
      case PURCHASE_ITEM:
        return LT("<0> GET!!", dataMan_->itemData_.NameOf(boughtId_));
      case PURCHASE_STAMINA:
        return LT("スタミナが全回復しました。");
      case PURCHASE_ITEM_BOX:
        return LT("ｱｲﾃﾑを<0>個多く保管できます。", Balance::EXPAND_ITEM_CAPACITY_NUM);
      case PURCHASE_GENRE:
        return LT("ｼﾞｬﾝﾙ <0> GET!!", dataMan_->ideaData_.NameOf(boughtId_));
      case PURCHASE_SPEED_DEVELOP:
        return LT("スピード開発を<0>回使えます。", Balance::SPEED_DEVELOP_CHARGES);
    }
    // Reached only by a value outside the listed kinds, which leaves just the thanks.
    return {};
  }

  const PurchaseKind kind_;
  // An item id or a genre id depending on kind_; the other kinds do not read it.
  const int boughtId_;
};

Ref<SubForm> SubFormFactories::CreateShopBuy(PurchaseKind kind, int boughtItemIndex) {
  return New<SubFormShopBuy>(kind, boughtItemIndex);
}
