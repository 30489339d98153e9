#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/platform/Notifier.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm2.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"

/// A switch for each kind of notification. Nothing changes until the player confirms.
class SubFormNotificationConfig final : public SubForm2 {
 public:
  SubFormNotificationConfig() : SubForm2(TYPE_NOTIFICATION_CONFIG) {}

  void SetTouchValue(int type, int value) override {
    SubForm2::SetTouchValue(type, value);
    // A finger that slid off the button must not make a switch close the screen.
    if (GameView::TypeOf(type) == GameView::VALUE_FOCUS) select_ = SELECT_SWITCH;
  }

 private:
  /// By the types of Notifier.
  static constexpr std::array NOTIFICATION_NAMES{"ｽﾀﾐﾅ", "企画", "PF開発", "社長"};
  static constexpr int SWITCHES_NUM = NOTIFICATION_NAMES.size();
  static constexpr int SELECT_SWITCH = 0, SELECT_DECIDE = 1000;
  static constexpr int CENTER_X = 100;

  void InitMode() override { InitNotificationConfig(); }
  void UpdateMode() override { UpdateNotificationConfig(); }
  void DrawMode(Graphics& g) override { DrawNotificationConfig(g); }

  int& SavedSwitch(int type) const { return apdat_->save_->ints[AppData::SAVEI_NOTIFICATION_STAMINA + type]; }

  void InitNotificationConfig() {
    select_ = SELECT_SWITCH;
    wipeRatio_ = wipeFrame_ = 0;
    for (int type = 0; type < SWITCHES_NUM; ++type) switches_[type] = SavedSwitch(type);
  }

  void UpdateNotificationConfig() {
    EaseWipe(wipeFrame_);
    apdat_->player_->avatar_->Frame();
    if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return;
    if (select_ == SELECT_DECIDE) return Decide();
    // The touched switch has put twice its index and its present state into `focus_`.
    switches_.at(focus_ / 2) = 1 - focus_ % 2;
  }

  void Decide() {
    select_ = SELECT_SWITCH;
    for (int type = 0; type < SWITCHES_NUM; ++type) {
      SavedSwitch(type) = switches_[type];
      Notifier::SetNotificationEnable(type, switches_[type] == AppData::YES);
    }
    Pop();
  }

  void DrawNotificationConfig(Graphics& g) const {
    constexpr int BUTTON_W = 90;
    {
      AppData::DrawMiniWindow(g, 2 * CENTER_X, 152, wipeRatio_);
      const Finally endWindow([&] { g.PopClip(); });
      for (int type = 0; type < SWITCHES_NUM; ++type) {
        DrawSwitchButton(g, LT(NOTIFICATION_NAMES[type]), 25, 9 + 27 * type, switches_[type], type);
      }
      DrawMeetingButton(g, LT("決定"), CENTER_X, 116, BUTTON_W, SELECT_DECIDE, true);
      apdat_->player_->DrawAvatar(g, 22, 146);
      DrawTalkChara(g, 187, 146, TalkData::TYPE_OPERATOR, 0, 0);
    }
    g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], 16, -19);
    g.DrawString(LT("通知の設定"), CENTER_X, -6, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE,
                 AppData::DEF_COLOR_WHITE);
  }

  std::array<int, SWITCHES_NUM> switches_{};  // YES: on
  int wipeFrame_ = 0;
};

Ref<SubForm> NewSubFormNotificationConfig() { return New<SubFormNotificationConfig>(); }
