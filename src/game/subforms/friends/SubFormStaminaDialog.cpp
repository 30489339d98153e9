/*
 * Shows how long stamina still needs to refill and sells an immediate refill for coins. DrawMode
 * registers the button's touch area with the same value that the arrow keys set in select_, and
 * UpdateMode buys when the select key comes while that value is set. A purchase closes the form;
 * when it does not go through, the form for getting coins is opened and this one stays.
 */
#include "game/data/tables/Balance.h"
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/store/shop/BillingForm.h"
#include "game/subforms/Screen.h"
#include "game/subforms/friends/SubForm2.h"
#include "game/subforms/shops/ShopGoods.h"
#include "game/subforms/widgets/Arrows.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"

/// Stamina is short: says when it will be full again, and offers to fill it for coins.
class SubFormStaminaDialog final : public SubForm2 {
 public:
  SubFormStaminaDialog() : SubForm2(TYPE_STAMINA_DIALOG) {}

 private:
  /// At first nothing is marked: a select key too many must not spend coins.
  enum Choice : int { SELECT_NONE, SELECT_RECOVER };
  static constexpr int CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  void InitMode() override { select_ = SELECT_NONE; }

  void UpdateMode() override {
    CommonSeb(RESCOM_SEB_COIN).Frame();
    EaseWipe(wipeFrame_);
    // There is one thing to mark, so either arrow marks it. In this class only InitMode takes the
    // mark away again.
    if (canvas_->CheckKeyPulse(Canvas::KEY_UP) || canvas_->CheckKeyPulse(Canvas::KEY_DOWN)) select_ = SELECT_RECOVER;
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      if (select_ == SELECT_RECOVER) Recover();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void Recover() {
    if (!PurchaseWithCoins(PURCHASE_STAMINA)) {
      Push(New<BillingForm>(BillingForm::TYPE_GET_COIN_CHOICE));
      return;
    }
    // The save and the message are reached only when the purchase went through.
    ReserveAutoSave();
    Push(LT("スタミナが全快しました!"));
    Pop();
  }

  void DrawMode(Graphics& g) override {
    AppData::DrawMiniWindow(g, 200, 122, wipeRatio_);
    // DrawMiniWindow leaves a clip set. Popping it at the end of the method, not sooner, keeps the
    // content inside the window.
    const Finally endWindow([&] { g.PopClip(); });
    g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], 16, 5);
    g.DrawString(LT("スタミナが足りません…"), 100, 18, CENTRED, AppData::Rgb(255, 240, 0));
    Lib::FillGradationRect2(g, 4, 35, 192, 45, AppData::Rgb(193, 229, 255), AppData::Rgb(125, 224, 255),
                            AppData::Rgb(71, 141, 255));
    DrawTimeLeft(g);
    DrawRecoveryButton(g);
    apdat_->player_->DrawAvatar(g, 22, 114);
    DrawTalkChara(g, 187, 114, TalkData::TYPE_OPERATOR, 0, 0);
  }

  void DrawTimeLeft(Graphics& g) const {
    const std::int64_t seconds = apdat_->player_->GetStaminaTimer();
    // Minutes are not turned into hours: 3725 s give 62 and 05. The tab separates the values for
    // the two placeholders of the text.
    const std::string time = std::to_string(seconds / 60) + "\t" + Format(seconds % 60, 2, '0');
    const FontGuard large(g, 18);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, LT("<bo=02146f>あと<co=fff000><0>分<1>秒</co>で全快</bo>", time), 4, 35, 192, 45, CENTRED);
  }

  void DrawRecoveryButton(Graphics& g) const {
    DrawButton(g, 55, 86, 90, select_ == SELECT_RECOVER, true, GameView::VALUE_SELECT | SELECT_RECOVER);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawStringBold(LT("すぐ回復"), 88, AppData::IsEn() ? 98 : 99, AppData::DEF_COLOR_WHITE, CENTRED);
    apdat_->resCom_->DrawSeb(g, 118, 93, RESCOM_SEB_COIN);
    AppData::DrawPrice(g, Balance::RECOVER_STAMINA_COIN_NUM, 139, 94, Graphics::ANCHOR_RIGHT, AppData::CURRENCY_COIN);
  }

  int wipeFrame_ = 0;
};

Ref<SubForm> NewSubFormStaminaDialog() { return New<SubFormStaminaDialog>(); }
