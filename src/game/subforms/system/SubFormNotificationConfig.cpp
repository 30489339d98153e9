/*
 * Loads the notification settings into isOn_, lets the player flip them there, and writes them
 * back on confirming. The keys and the touches meet in select_, which names either a switch or the
 * confirm button and which the drawing reads to place the finger. Decide stores the values and
 * closes the form.
 */
#include "game/data/tables/events/TalkData.h"
#include "game/model/company/Player.h"
#include "game/model/people/Avatar.h"
#include "game/platform/Notifier.h"
#include "game/screens/toolkit/DirectionKeys.h"
#include "game/subforms/Screen.h"
#include "game/subforms/SubForm.h"
#include "game/subforms/widgets/Arrows.h"
#include "game/subforms/widgets/Buttons.h"
#include "game/subforms/widgets/Figures.h"
#include "resources/ResCom.h"

/// A switch for each kind of notification. Nothing changes until the player confirms.
class SubFormNotificationConfig final : public SubForm {
 public:
  SubFormNotificationConfig() : SubForm(TYPE_NOTIFICATION_CONFIG) {}

  void SetTouchValue(int type, int value) override {
    SubForm::SetTouchValue(type, value);
    // Two neighbouring values stand for one switch: 4 and 5 both give switch 2.
    if (GameView::TypeOf(type) == GameView::VALUE_FOCUS) select_ = value / 2;  // as DrawSwitchButton says
  }

 private:
  /// By the types of Notifier.
  static constexpr std::array NOTIFICATION_NAMES{"ｽﾀﾐﾅ", "企画", "PF開発", "社長"};
  // The rows, the settings read and written and the place of the confirm button all follow from
  // the number of names. Four names make switches 0 to 3 and put SELECT_DECIDE at 4.
  static constexpr int SWITCHES_NUM = NOTIFICATION_NAMES.size();
  static constexpr int SELECT_DECIDE = SWITCHES_NUM;  // of `select_`; below it are the types of the switches
  static constexpr int CENTER_X = 100;

  void InitMode() override { InitNotificationConfig(); }
  void UpdateMode() override { UpdateNotificationConfig(); }
  void DrawMode(Graphics& g) override { DrawNotificationConfig(g); }

  void InitNotificationConfig() {
    // The cursor starts on the confirm button, so pressing select straight away leaves the
    // settings as they were.
    select_ = SELECT_DECIDE;
    wipeRatio_ = wipeFrame_ = 0;
    for (int type = 0; type < SWITCHES_NUM; ++type) isOn_[type] = apdat_->IsNotificationEnabled(type);
  }

  void UpdateNotificationConfig() {
    EaseWipe(wipeFrame_);
    apdat_->player_->avatar_->Frame();
    // One place more than there are switches, for the confirm button below them.
    StepSelection(*canvas_, select_, SWITCHES_NUM + 1, Canvas::KEY_UP, Canvas::KEY_DOWN);
    if (!canvas_->CheckKeyPulse(Canvas::KEY_SELECT)) return;
    // This has to come before the flip: isOn_ has no element at SELECT_DECIDE, and at() would
    // throw.
    if (select_ == SELECT_DECIDE) return Decide();
    isOn_.at(select_) = !isOn_.at(select_);
  }

  void Decide() {
    for (int type = 0; type < SWITCHES_NUM; ++type) {
      // The game's own setting and the Notifier get the same value under the same type, so that
      // the two agree. Unchanged switches are written as well.
      apdat_->SetNotificationEnabled(type, isOn_[type]);
      Notifier::SetNotificationEnable(type, isOn_[type]);
    }
    Pop();
  }

  void DrawNotificationConfig(Graphics& g) const {
    constexpr int BUTTON_W = 90, TOP = 9, PITCH = 27;
    {
      AppData::DrawMiniWindow(g, 2 * CENTER_X, 152, wipeRatio_);
      // Takes the window's clip off at the end of this block. The title plate below starts at y
      // -19, above the window, and would be cut off inside it.
      const Finally endWindow([&] { g.PopClip(); });
      for (int type = 0; type < SWITCHES_NUM; ++type) {
        DrawSwitchButton(g, LT(NOTIFICATION_NAMES[type]), 25, TOP + PITCH * type, isOn_[type], type);
      }
      if (select_ != SELECT_DECIDE) DrawFinger(g, 172, TOP + PITCH * select_ + 7);
      DrawMeetingButton(g, LT("決定"), CENTER_X, 116, BUTTON_W, SELECT_DECIDE, select_ == SELECT_DECIDE);
      apdat_->player_->DrawAvatar(g, 22, 146);
      DrawTalkChara(g, 187, 146, TalkData::TYPE_OPERATOR, 0, 0);
    }
    g.DrawImage(apdat_->resCom_->img[RESCOM_IMG_MENU_BUTTON], 16, -19);
    g.DrawString(LT("通知の設定"), CENTER_X, -6, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE,
                 AppData::DEF_COLOR_WHITE);
  }

  // The working copy, by type. It is filled again at each opening, which drops flips that were not
  // confirmed.
  std::array<bool, SWITCHES_NUM> isOn_{};
  int wipeFrame_ = 0;
};

Ref<SubForm> NewSubFormNotificationConfig() { return New<SubFormNotificationConfig>(); }
