#include "game/data/tables/Balance.h"
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/platform/Notifier.h"
#include "game/screens/toolkit/DirectionKeys.h"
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

  void SetTouchValue(int type, int value) override {
    SubForm2::SetTouchValue(type, value);
    // A finger that slid off the button must not make the switch spend coins.
    if (GameView::TypeOf(type) == GameView::VALUE_FOCUS) select_ = SELECT_SWITCH;
  }

 private:
  enum Choice : int { SELECT_SWITCH, SELECT_RECOVER, CHOICES_NUM };
  static constexpr int CENTRED = Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE;

  bool IsNotified() const { return apdat_->IsNotificationEnabled(Notifier::TYPE_STANIMA); }

  void InitMode() override { select_ = SELECT_SWITCH; }

  void UpdateMode() override {
    CommonSeb(RESCOM_SEB_COIN).Frame();
    EaseWipe(wipeFrame_);
    StepSelection(*canvas_, select_, CHOICES_NUM, Canvas::KEY_UP, Canvas::KEY_DOWN);
    if (canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) {
      select_ == SELECT_RECOVER ? Recover() : ToggleNotification();
    } else if (AppData::IsPushSoftLabel(AppData::SOFT_MODORU)) {
      Pop();
    }
  }

  void Recover() {
    if (!PurchaseWithCoins(PURCHASE_STAMINA)) {
      Push(New<BillingForm>(BillingForm::TYPE_GET_COIN_CHOICE));
      return;
    }
    ReserveAutoSave();
    Push(LT("スタミナが全快しました!"));
    Pop();
  }

  void ToggleNotification() {
    apdat_->SetNotificationEnabled(Notifier::TYPE_STANIMA, !IsNotified());
    Notifier::SetNotificationEnable(Notifier::TYPE_STANIMA, IsNotified());
  }

  void DrawMode(Graphics& g) override {
    AppData::DrawMiniWindow(g, 200, 152, wipeRatio_);
    const Finally endWindow([&] { g.PopClip(); });
    g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], 16, 5);
    g.DrawString(LT("スタミナが足りません…"), 100, 18, CENTRED, AppData::Rgb(255, 240, 0));
    Lib::FillGradationRect2(g, 4, 35, 192, 75, AppData::Rgb(193, 229, 255), AppData::Rgb(125, 224, 255),
                            AppData::Rgb(71, 141, 255));
    DrawTimeLeft(g);
    DrawSwitchButton(g, LT("通知"), 25, 75, IsNotified(), 0);
    if (select_ == SELECT_SWITCH) DrawFinger(g, 172, 82);
    DrawRecoveryButton(g);
    apdat_->player_->DrawAvatar(g, 22, 144);
    DrawTalkChara(g, 187, 144, TalkData::TYPE_OPERATOR, 0, 0);
  }

  void DrawTimeLeft(Graphics& g) const {
    const std::int64_t seconds = apdat_->player_->GetStaminaTimer();
    const std::string time = std::to_string(seconds / 60) + "\t" + Format(seconds % 60, 2, '0');
    const FontGuard large(g, 18);
    g.SetColor(AppData::DEF_COLOR_WHITE);
    Lib::DrawString2(g, LT("<bo=02146f>あと<co=fff000><0>分<1>秒</co>で全快</bo>", time), 4, 41, 192, 28, CENTRED);
  }

  void DrawRecoveryButton(Graphics& g) const {
    DrawButton(g, 55, 116, 90, select_ == SELECT_RECOVER, true, GameView::VALUE_SELECT | SELECT_RECOVER);
    g.SetColor(AppData::DEF_COLOR_BLACK);
    g.DrawStringBold(LT("すぐ回復"), 88, AppData::IsEn() ? 128 : 129, AppData::DEF_COLOR_WHITE, CENTRED);
    apdat_->resCom_->DrawSeb(g, 118, 123, RESCOM_SEB_COIN);
    AppData::DrawPrice(g, Balance::RECOVER_STAMINA_COIN_NUM, 139, 124, Graphics::ANCHOR_RIGHT, AppData::CURRENCY_COIN);
  }

  int wipeFrame_ = 0;
};

Ref<SubForm> NewSubFormStaminaDialog() { return New<SubFormStaminaDialog>(); }
